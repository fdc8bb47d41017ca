/*
 * Turns the raw text of an activity file into simple statements in two stages. next() hands out
 * one line at a time, with "//" comments cut off and continued lines joined; statements() then
 * drops block comments from a line and writes its short forms in full. Both stages keep state
 * between calls, the place in the text and whether a block comment is open, so the order of the
 * calls matters. The rewriting goes from the outside in: conditional value first, then trailing
 * test, then assignment.
 */
#include "model/language/LineReader.h"

#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

LineReader::LineReader(const QString& file)
    : m_lines(QString(file).replace("\r\n"_L1, "\n"_L1).split(u'\n'))
{
}

std::optional<QString> LineReader::next()
{
    // "\\//" stands for itself and begins no comment.
    static const QString protectedSlashes = u"\\//"_s;
    // Hides the protected slashes from the search for a comment; the end of next() puts them back.
    // Only the first line of a joined one is searched.
    static const QString placeholder = u"BACKSLASH_SLASHSLASH"_s;
    if (m_line == m_lines.size())
        return std::nullopt;
    QString line = m_lines[m_line++];
    if (Trace::isOn("script_lines"))
        Trace::log("Parser.parse() - line ", m_line, " is ... ", line);
    line.replace(protectedSlashes, placeholder);
    if (const qsizetype comment = line.indexOf("//"_L1); comment >= 0)
        line.truncate(comment);
    // A line taken in this way keeps its comments.
    while (m_line < m_lines.size()) {
        const QString text = numbers::trimmed(line);
        if (!text.endsWith(u'\\'))
            break;
        // The last backslash and any blanks after it give way to one blank: "a\" followed by "b"
        // becomes "a b". The loop goes on while the joined text still ends in a backslash.
        line = line.first(line.lastIndexOf(u'\\')) + u' ' + m_lines[m_line++];
    }
    return numbers::trimmed(line).replace(placeholder, protectedSlashes);
}

QString LineReader::withoutBlockComment(const QString& line)
{
    if (m_inBlockComment) {
        const qsizetype close = line.lastIndexOf("*/"_L1);
        // Still inside the comment: the line is dropped, and the flag stays set for the next call.
        if (close < 0)
            return {};
        if (Trace::isOn("block_comments"))
            Trace::log("Parser.incorporateLine() - found close of block comment at line ", m_line);
        m_inBlockComment = false;
        qsizetype start = close + 2;
        while (start < line.size() && numbers::isSpace(line[start]))
            ++start;
        return line.sliced(start);
    }
    const qsizetype open = line.lastIndexOf("/*"_L1);
    if (open < 0)
        return line;
    if (Trace::isOn("block_comments"))
        Trace::log("Parser.incorporateLine() - found opening of block comment at line ", m_line);
    m_inBlockComment = true;
    return line.first(open);
}

static QStringList withoutConditionalValue(const QString& line)
{
    static const Pattern form("^(.*)\\s*=\\s*\\(\\s*(.*)\\)\\s*\\?\\s*(.*)\\s*:\\s*(.*)");
    if (!line.contains(u'?'))
        return {line};
    const auto match = form.match(line);
    if (!match)
        return {line};
    const QStringList& part = match->captures;
    // x = (n > 1) ? 2 : 3 becomes five statements: if n > 1, x = 2, else, x = 3, end.
    return {u"if "_s + part[2], part[1] + u" = "_s + part[3], u"else"_s, part[1] + u" = "_s + part[4],
            u"end"_s};
}

static QStringList withoutTrailingTest(const QString& line)
{
    // The first group needs some text before the "if", so "if n > 1" stays whole.
    static const Pattern form("^\\s*(.+)\\s+(if\\s+.*)$");
    if (!line.contains("if"_L1))
        return {line};
    const auto match = form.match(line);
    return match ? QStringList{match->captures[2], match->captures[1], u"end"_s} : QStringList{line};
}

// x += 2 becomes x = x + 2, and NAME = REST becomes REST id="NAME".
static QString withoutSugar(const QString& line)
{
    static const Pattern compound("^(\\S+)\\s*([\\+\\-\\*\\/\\%])=\\s*(.*)");
    static const Pattern function("^function\\s+([_a-zA-Z][_a-zA-Z0-9]*)\\s*\\(\\s*(.*)\\s*\\)$");
    static const Pattern assigned("^(\\S+)\\s*=\\s*(.*)$");
    QString text = line;
    if (line.contains(u'=')) {
        // Comes before the assignment form, which then takes the result: x += 2 ends as x + 2
        // id="x".
        if (const auto match = compound.match(text)) {
            const QStringList& part = match->captures;
            text = part[1] + u" = "_s + part[1] + u' ' + part[2] + u' ' + part[3];
        }
    }
    if (const auto match = function.match(text))
        return u"function("_s + match->captures[2] + u") id=\""_s + match->captures[1] + u'"';
    if (const auto match = text.contains(u'=') ? assigned.match(text) : std::nullopt)
        return match->captures[2] + u" id=\""_s + match->captures[1] + u'"';
    return text;
}

QStringList LineReader::statements(const QString& line)
{
    const QString text = withoutBlockComment(line);
    if (text.isEmpty())
        return {};
    QStringList statements;
    // Each part passes through the later steps: x += 1 if y gives if y, then x + 1 id="x", then
    // end.
    for (const QString& part : withoutConditionalValue(text)) {
        for (const QString& statement : withoutTrailingTest(part)) {
            statements << withoutSugar(statement);
            if (statements.last() != statement && Trace::isOn("syntactic_sugar")) {
                Trace::log("Parser.applySyntacticSugar() - original  ... ", statement);
                Trace::log("Parser.applySyntacticSugar() - canonical ... ", statements.last());
            }
        }
    }
    return statements;
}

} // namespace model
