/*
 * Rewrites the markup of a text and lets a fixed set of elements through. documentMarkup() walks
 * from tag to tag: the text between them goes through literal(), and each tag through element(),
 * which looks up its name and writes a new tag instead of copying the old one. Attributes are read
 * just for font and paragraph elements, and their values are checked or rebuilt before they enter
 * the result.
 */
#include "platform/controls/Markup.h"

#include "platform/text/Fonts.h"

#include <QColor>
#include <QHash>
#include <QRegularExpression>

namespace controls {

static QHash<QString, QString> attributesIn(const QString& tag)
{
    static const QRegularExpression attribute(R"re(([\w-]+)\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+)))re");
    QHash<QString, QString> attributes;
    for (auto matches = attribute.globalMatch(tag); matches.hasNext();) {
        const auto match = matches.next();
        // One of the three value groups has matched and the others are empty, so joining them
        // gives the value. Of a repeated attribute the last one counts.
        attributes.insert(match.captured(1).toLower(),
                          match.captured(2) + match.captured(3) + match.captured(4));
    }
    return attributes;
}

static QString fontElement(const QHash<QString, QString>& attributes)
{
    QString style;
    // A size that is no number reads as 0 and is left out; 900 becomes 500.
    if (const int size = attributes["size"].toInt(); size > 0)
        style += QString("font-size:%1px;").arg(std::min(size, 500));
    // The parsed colour is written, not the given text, so an unknown name adds nothing.
    if (const QColor colour(attributes["color"]); colour.isValid())
        style += "color:" + colour.name() + ";";
    static const QRegularExpression unsafe("[^\\w ]");
    // Stripped of quotes and semicolons, the name can't end the property it stands in.
    if (attributes.contains("face"))
        style += "font-family:'" + text::family(attributes["face"]).remove(unsafe) + "';";
    return "<span style=\"" + style + "\">";
}

static QString blockElement(const QHash<QString, QString>& attributes)
{
    static const QStringList alignments{"left", "center", "right", "justify"};
    const QString align = attributes["align"].toLower();
    return alignments.contains(align) ? "<p align=\"" + align + "\">" : QString("<p>");
}

static QString element(const QString& name, bool isEnd, const QString& rest)
{
    static const QHash<QString, QString> names{
        {"b", "b"},     {"strong", "b"}, {"i", "i"},       {"em", "i"}, {"u", "u"},  {"li", "li"},
        {"sub", "sub"}, {"sup", "sup"},  {"font", "span"}, {"p", "p"},  {"div", "p"}};
    if (name == "br")
        return isEnd ? "" : "<br/>";
    const QString known = names.value(name);
    // The tag goes and the text inside it stays. A comment, which has no name, ends here too.
    if (known.isEmpty())
        return {};
    // A point of a list stands without a list around it.
    if (known == "li")
        return isEnd ? "</li></ul>" : "<ul><li>";
    if (isEnd)
        return "</" + known + ">";
    return known == "span" ? fontElement(attributesIn(rest))
           : known == "p"  ? blockElement(attributesIn(rest))
                           : "<" + known + ">";
}

QString documentMarkup(const QString& html)
{
    // The colon counts as part of the name, so p:x is looked up whole and not taken for p.
    static const QRegularExpression tag("<(/?)([A-Za-z][\\w:]*)([^<>]*)>|<!--.*?-->",
                                        QRegularExpression::DotMatchesEverythingOption);
    const auto literal = [&](qsizetype from, qsizetype to) {
        // Ampersands are left as they are, so entities in the text keep their meaning.
        return html.mid(from, to - from).replace('<', "&lt;").replace('>', "&gt;");
    };
    QString result;
    qsizetype end = 0;
    for (auto matches = tag.globalMatch(html); matches.hasNext();) {
        const auto match = matches.next();
        result += literal(end, match.capturedStart());
        result += element(match.captured(2).toLower(), !match.captured(1).isEmpty(), match.captured(3));
        end = match.capturedEnd();
    }
    return result + literal(end, html.size());
}

} // namespace controls
