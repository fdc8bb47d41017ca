/*
 * Turns a comma-separated list of references into button labels, or into one text to be spoken.
 * buildLabelList() takes references off the front of the text until none is left, and readLabel()
 * finds the text and format of each. joinedAudioText() splits at the commas instead and keeps no
 * formats.
 */
#include "model/language/Labels.h"

#include "model/language/Resolver.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

// Takes the first reference off the text. Blanks end a reference; what follows them counts only after a
// comma.
static QString takeReference(QString& text)
{
    static const Pattern quotedComma("^['\"]\\\\?,['\"]");
    static const Pattern form("^([^\\s,]*)\\s*(?:,(.*))?");
    // Without this case the comma inside the quotes would end the reference. Whatever follows the
    // quoted comma is dropped.
    if (quotedComma.matches(text)) {
        text.clear();
        return u"','"_s;
    }
    const auto match = form.match(text);
    // "a, b" leaves "b", but "a b, c" leaves nothing, as no comma follows the blank.
    text = match ? numbers::trimmed(match->captures[2]) : QString();
    return match ? match->captures[1] : QString();
}

static bool isQuote(QChar character)
{
    return character == u'\'' || character == u'"';
}

static ButtonLabel readLabel(Resolver& resolver, const QString& reference, const DisplayItem& item)
{
    static const Pattern suffix("^(.*?)\\s*:\\s*(text|html|mathml)$");
    static const Pattern size("mathsize\\s*=\\s*['\"]\\d+['\"]");
    QString name = reference;
    ButtonLabel label;
    label.format = item.hasParameter("format"_name) ? item.parameter("format"_name) : u"text"_s;
    // A suffix such as "x:html" overrides the item's own format.
    if (const auto match = suffix.match(reference)) {
        name = match->captures[1];
        label.format = match->captures[2];
    }
    // The length check keeps a single quote character from counting as both ends.
    const bool isQuoted = name.size() > 1 && isQuote(name.front()) && isQuote(name.back());
    label.text = isQuoted ? name.sliced(1, name.size() - 2) : resolver.resolveToValue(name).toText();
    if (item.hasParameter("fontSize"_name) && label.format == "mathml"_L1)
        label.text = size.replace(label.text, u"mathsize='"_s + item.parameter("fontSize"_name) + u'\'',
                                  Pattern::Replace::All);
    return label;
}

QList<ButtonLabel> buildLabelList(Resolver& resolver, const QString& text, const DisplayItem& item)
{
    // The loop below would see only an empty reference here and give no label.
    if (text == ","_L1)
        return {{u","_s, u"text"_s, 0, {}}};
    QList<ButtonLabel> labels;
    for (QString rest = numbers::trimmed(text); !rest.isEmpty();) {
        if (const QString reference = takeReference(rest); !reference.isEmpty())
            labels << readLabel(resolver, reference, item);
    }
    return labels;
}

QString joinedAudioText(Resolver& resolver, const QString& references)
{
    static const Pattern separator("\\s*,\\s*");
    QString text = u""_s;
    for (const QString& reference : separator.split(references)) {
        const QString piece = resolver.resolveToValue(reference).text();
        // The blank depends on the text so far, so empty pieces at the start add none.
        text += (text.isEmpty() ? QString() : u" "_s) + (piece.isNull() ? u"null"_s : piece);
    }
    return text;
}

} // namespace model
