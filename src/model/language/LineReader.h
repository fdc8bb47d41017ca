#pragma once

#include <QStringList>
#include <optional>

namespace model {

// The text of an activity file, line by line, without what is only a way of writing it: comments, lines that
// go on on the next one, and short forms of statements.
class LineReader
{
public:
    explicit LineReader(const QString& file);

    // The next line without its comment, joined with those that continue it; none at the end.
    std::optional<QString> next();
    // The last line of the file that next() took, counted from 1.
    int lineNumber() const { return m_line; }

    // What a line says, as the keywords are written: leaves out block comments, which can last over many
    // lines, and writes each short form in full.
    QStringList statements(const QString& line);

private:
    QString withoutBlockComment(const QString& line);

    QStringList m_lines;
    int m_line = 0;
    bool m_inBlockComment = false;
};

} // namespace model
