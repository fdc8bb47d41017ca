/*
 * Turns the text of a field into paragraphs made of styled runs. Plain text is split at its line
 * ends and has one style throughout. HTML is taken apart into tags and text, with a current style
 * and a stack of the styles that open tags replaced; runs go to the last paragraph. Entities are
 * decoded after the tags have been split off, so an escaped angle bracket cannot begin a tag.
 */
#include "platform/movie/RichText.h"

#include <QRegularExpression>

namespace movie {

namespace {

QString withoutEntities(const QString& html)
{
    // The limits on digits keep each number within 32 bits.
    static const QRegularExpression entity(
        QStringLiteral("&(#x[0-9a-fA-F]{1,6}|#[0-9]{1,7}|[a-zA-Z]{1,8});"));
    static const QHash<QString, QString> known{{"lt", "<"},    {"gt", ">"},   {"amp", "&"},
                                               {"quot", "\""}, {"apos", "'"}, {"nbsp", "\u00a0"}};
    QString text;
    qsizetype from = 0;
    for (auto matches = entity.globalMatch(html); matches.hasNext();) {
        const auto match = matches.next();
        const QString name = match.captured(1);
        // Copies what lies between the previous entity and this one; the rest after the last is
        // added at the end.
        text += QStringView(html).sliced(from, match.capturedStart() - from);
        from = match.capturedEnd();
        if (!name.startsWith('#')) {
            // Names that are not in the table stay as written, ampersand and semicolon included.
            // Case counts.
            text += known.value(name, match.captured());
            continue;
        }
        // Both &#x41; and &#65; give the letter A. The pattern demands a digit or an x after the
        // hash, so the second character exists.
        const bool hexadecimal = name[1] == 'x';
        const char32_t letter = name.mid(hexadecimal ? 2 : 1).toUInt(nullptr, hexadecimal ? 16 : 10);
        text += QString::fromUcs4(&letter, 1);
    }
    return text + html.mid(from);
}

// Reads HTML from left to right; what an opening tag changes is put back by the closing one.
class HtmlText
{
public:
    HtmlText(const TextStyle& style, Qt::AlignmentFlag alignment)
        : m_style(style)
        , m_alignment(alignment)
        , m_paragraphs{{alignment, {}}}
    {
    }

    QList<Paragraph> read(const QString& html)
    {
        // A bracket that begins no tag is taken as text: "a < b" comes as three pieces, "a ", "<"
        // and " b".
        static const QRegularExpression part(QStringLiteral("<(/?)([a-zA-Z]+)([^<>]*)>|([^<]+|<)"));
        for (auto matches = part.globalMatch(html); matches.hasNext();) {
            const auto match = matches.next();
            const QString tag = match.captured(2).toLower();
            if (tag.isEmpty())
                append(match.captured(4));
            else if (match.captured(1).isEmpty())
                open(tag, match.captured(3));
            else
                close(tag);
        }
        // A closing p has already begun the next paragraph, which stays empty at the end of the
        // text. The very first is kept, so the result is not empty.
        if (m_paragraphs.size() > 1 && m_paragraphs.last().texts.isEmpty())
            m_paragraphs.removeLast();
        return m_paragraphs;
    }

private:
    static QHash<QString, QString> attributes(const QString& text)
    {
        static const QRegularExpression attribute(QStringLiteral("([a-zA-Z]+)\\s*=\\s*[\"']([^\"']*)[\"']"));
        QHash<QString, QString> found;
        for (auto matches = attribute.globalMatch(text); matches.hasNext();) {
            const auto match = matches.next();
            // Names are matched in lower case, and the last of several equal ones wins.
            found.insert(match.captured(1).toLower(), withoutEntities(match.captured(2)));
        }
        return found;
    }

    // Line ends only lay out the source: they part words, but begin no paragraph.
    void append(QString text)
    {
        static const QRegularExpression lineEnd(QStringLiteral("[ \\t]*[\r\n]\\s*"));
        text.replace(lineEnd, QStringLiteral(" "));
        // The line end between two paragraphs of the source comes down to one space, which would
        // otherwise indent the second. Entities are decoded afterwards, so a line end written as
        // one is kept.
        if (text != " " || !m_paragraphs.last().texts.isEmpty())
            m_paragraphs.last().texts.append({withoutEntities(text), m_style});
    }

    void open(const QString& tag, const QString& rest)
    {
        // A line break has nothing to close, so it stays off the stack, and the new paragraph
        // keeps the alignment of the current one.
        if (tag == "br") {
            startParagraph(m_paragraphs.last().alignment);
            return;
        }
        // The style is saved before this tag changes it. A tag that closes itself gets no closing
        // partner and is not saved.
        if (!rest.endsWith('/'))
            m_outer.append({tag, m_style});
        const auto values = attributes(rest);
        if (tag == "p" || tag == "li") {
            static const QHash<QString, Qt::AlignmentFlag> alignments{{"left", Qt::AlignLeft},
                                                                      {"right", Qt::AlignRight},
                                                                      {"center", Qt::AlignHCenter},
                                                                      {"justify", Qt::AlignJustify}};
            // A missing or unknown alignment falls back to that of the field.
            const auto alignment = alignments.value(values.value("align").toLower(), m_alignment);
            // An empty paragraph is used again, so a closing p followed by an opening one makes no
            // blank line.
            if (!m_paragraphs.last().texts.isEmpty())
                startParagraph(alignment);
            m_paragraphs.last().alignment = alignment;
            if (tag == "li")
                m_paragraphs.last().texts.append({QStringLiteral("\u2022 "), m_style});
        } else if (tag == "font") {
            setFont(values);
        } else if (tag == "tab") {
            m_paragraphs.last().texts.append({QStringLiteral("    "), m_style});
        }
        // Opening tags only switch these on; closing restores the saved style, so a b inside
        // another b leaves the outer one bold.
        m_style.bold |= tag == "b";
        m_style.italic |= tag == "i";
        m_style.underlined |= tag == "u";
    }

    void setFont(const QHash<QString, QString>& values)
    {
        if (values.contains("face"))
            m_style.family = values["face"];
        // A size that is missing, unreadable or out of range leaves the current one, as does an
        // invalid colour.
        if (const double size = values["size"].toDouble(); size > 0 && size < 1000)
            m_style.size = size;
        if (const QColor color(values["color"]); color.isValid())
            m_style.color = color.rgb();
    }

    void close(const QString& tag)
    {
        const auto isSame = [&](const auto& outer) { return outer.first == tag; };
        // Looks for the innermost open tag of that name and drops it with everything opened inside
        // it. In "<b><i>x</b>y" the y is plain again, and a later closing i finds no partner and
        // is ignored.
        const auto opened = std::find_if(m_outer.rbegin(), m_outer.rend(), isSame);
        if (opened == m_outer.rend())
            return;
        m_style = opened->second;
        // The base of a reverse iterator lies one past its element, hence the step back.
        m_outer.erase(opened.base() - 1, m_outer.end());
        if (tag == "p" || tag == "li")
            startParagraph(m_alignment);
    }

    void startParagraph(Qt::AlignmentFlag alignment) { m_paragraphs.append(Paragraph{alignment, {}}); }

    TextStyle m_style;
    Qt::AlignmentFlag m_alignment;
    QList<std::pair<QString, TextStyle>> m_outer;
    QList<Paragraph> m_paragraphs;
};

} // namespace

QList<Paragraph> paragraphsOf(const TextField& field, bool bold, bool italic)
{
    // HTML begins with no family and neither bold nor italic; tags have to set them.
    if (field.html)
        return HtmlText({{}, field.size, field.color}, field.alignment).read(field.text);
    const TextStyle style{field.family, field.size, field.color, bold, italic, false};
    // The pair comes first in the pattern, so it counts as one line end. Blank lines remain as
    // paragraphs with an empty run.
    static const QRegularExpression lineEnd(QStringLiteral("\r\n|\r|\n"));
    QList<Paragraph> paragraphs;
    for (const QString& line : field.text.split(lineEnd)) {
        const QString shown = field.password ? QString(line.size(), '*') : line;
        paragraphs.append({field.alignment, {{shown, style}}});
    }
    return paragraphs;
}

} // namespace movie
