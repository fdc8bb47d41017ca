/*
 * Looks up a text by its key, with each blank turned into an underscore; a key that holds a digit
 * is looked up character by character instead.
 */
#include "player/getLocalText.h"

#include "platform/style/Texts.h"

#include <QRegularExpression>

namespace player {

static constexpr auto BUNDLE = "activity";

QString getLocalText(const QString& key, const QStringList& parameters)
{
    static const QRegularExpression blank("\\s"), digit("[0-9]");
    const style::Texts& texts = style::Texts::application();
    const QString entry = QString(key).replace(blank, "_");
    if (!key.contains(digit))
        return texts.find(BUNDLE, entry, parameters).value_or(key);

    QString spelt;
    // "12" is put together from the entries "1" and "2"; a character without an entry stays as it
    // is.
    for (const QChar character : entry)
        spelt += texts.find(BUNDLE, character).value_or(character);
    return spelt;
}

} // namespace player
