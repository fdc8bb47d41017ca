#pragma once

#include <QStringList>
#include <memory>
#include <optional>

namespace values {

// A regular expression in the syntax and with the meaning of ECMA-262. Matching is cut off after a bounded
// amount of work, so patterns and texts may come from content. An invalid pattern never matches.
class Pattern
{
public:
    enum Option { Plain = 0, IgnoreCase = 1 };

    // What the whole pattern matched (captures[0]) and its groups; a group that took no part is a null text.
    struct Match
    {
        qsizetype start = 0;
        qsizetype end = 0;
        QStringList captures;
    };

    Pattern() = default;
    explicit Pattern(const QString& source, Option option = Plain);
    explicit Pattern(const char* source);

    const QString& source() const { return m_source; }
    bool isValid() const { return m_code != nullptr; }

    bool matches(const QString& text) const;
    std::optional<Match> match(const QString& text, qsizetype from = 0) const;
    // Looks at the outline, which is as long as the text, and takes the groups from the text.
    std::optional<Match> matchOutline(const QString& outline, const QString& text) const;

    enum class Replace { First, All };
    // $1, $&, $`, $' and $$ in the replacement mean what they mean in the language.
    QString replace(const QString& text, const QString& replacement, Replace which) const;
    // Groups of the pattern become items as well; an empty pattern splits into single characters.
    QStringList split(const QString& text) const;

private:
    struct Code;
    bool run(const QString& text, qsizetype from) const;
    Match lastMatch(const QString& text) const;

    QString m_source;
    // The plain text with which every match must begin, for patterns tied to the start.
    QString m_beginning;
    std::shared_ptr<Code> m_code;
};

} // namespace values
