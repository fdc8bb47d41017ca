/*
 * Holds the texts of one locale in bundles and fills in their parameters. application() and the
 * free text() read the one object that current() keeps. changeLocale() replaces its contents, so a
 * reference to it shows the new texts, while strings already fetched stay in the old locale.
 */
#include "platform/style/Texts.h"

#include <QDirIterator>
#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRegularExpression>

namespace style {

static QString withParameters(const QString& text, const QStringList& parameters)
{
    // Numbers count from 0: "{1} of {0}" with "9" and "3" gives "3 of 9". A number without a
    // parameter stays as written, and braces inside a parameter are not replaced in turn.
    static const QRegularExpression placeholder("\\{(\\d{1,3})\\}");
    QString result;
    qsizetype end = 0;
    for (auto matches = placeholder.globalMatch(text); matches.hasNext();) {
        const auto match = matches.next();
        const int index = match.captured(1).toInt();
        result += text.mid(end, match.capturedStart() - end);
        result += index < parameters.size() ? parameters[index] : match.captured();
        end = match.capturedEnd();
    }
    return result + text.mid(end);
}

// A file's name up to its first dot names the bundle. A missing folder gives no texts, which
// changeLocale() recognises by the empty m_bundles, but a file that cannot be used ends the
// program.
Texts Texts::builtIn(const QString& locale)
{
    Texts texts;
    for (QDirIterator files(":/style/texts/" + locale, QDir::Files); files.hasNext();) {
        QFile file(files.next());
        if (!file.open(QFile::ReadOnly) || !texts.add(files.fileInfo().baseName(), file.readAll()))
            qFatal("The texts in %s cannot be used", qPrintable(file.fileName()));
    }
    return texts;
}

Texts& Texts::current()
{
    static Texts texts = builtIn("en_AU");
    return texts;
}

const Texts& Texts::application()
{
    return current();
}

bool Texts::changeLocale(const QString& locale)
{
    Texts texts = builtIn(locale);
    if (texts.m_bundles.isEmpty())
        return false;
    current() = std::move(texts);
    return true;
}

bool Texts::add(const QString& bundle, const QByteArray& json)
{
    const auto document = QJsonDocument::fromJson(json);
    if (!document.isObject())
        return false;
    const auto texts = document.object();
    for (auto text = texts.begin(); text != texts.end(); ++text) {
        // A parsed object holds a key once, so a repeated key comes from an earlier call for the
        // same bundle.
        if (m_bundles[bundle].contains(text.key())) {
            qWarning("The text \"%s\" of the bundle \"%s\" comes twice", qPrintable(text.key()),
                     qPrintable(bundle));
            return false;
        }
        m_bundles[bundle].insert(text.key(), text.value().toString());
    }
    return true;
}

// An empty text is still a result; nullopt means that the bundle or the key is missing.
std::optional<QString> Texts::find(const QString& bundle, const QString& key,
                                   const QStringList& parameters) const
{
    const auto texts = m_bundles.constFind(bundle);
    if (texts == m_bundles.cend() || !texts->contains(key))
        return std::nullopt;
    return withParameters(texts->value(key), parameters);
}

QString Texts::text(const QString& bundle, const QString& key, const QStringList& parameters) const
{
    if (const auto found = find(bundle, key, parameters))
        return *found;
    qWarning("No text \"%s\" in the bundle \"%s\"", qPrintable(key), qPrintable(bundle));
    return "[" + key + "]";
}

QString text(const QString& key, const QStringList& parameters)
{
    return Texts::application().text("Wrenfold", key, parameters);
}

} // namespace style
