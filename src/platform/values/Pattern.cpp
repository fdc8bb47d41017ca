/*
 * Runs regular expressions written for ECMA-262 on the PCRE2 library. Translation first rewrites a
 * pattern, one character or escape at a time, and the result is compiled; when either step refuses
 * it, m_code stays null and nothing matches. run() does the matching and leaves the offsets in the
 * calling thread's workspace. lastMatch() turns them into captures, so it has to follow on the
 * same thread before another match overwrites them. Replacing and splitting are loops over
 * match().
 */
#include "platform/values/Pattern.h"

// Has to stand before the include: it selects the 16-bit functions, which read the UTF-16 units of
// a QString directly.
#define PCRE2_CODE_UNIT_WIDTH 16
#include <pcre2.h>

namespace values {

// The library underneath speaks another dialect: these are the classes as ECMA-262 defines them.
static const QString digits = QStringLiteral("0-9");
// The negated sets are spelled out as ranges because they must also fit inside a class, where
// "[^...]" cannot be nested.
static const QString notDigits = QStringLiteral("\\x{0}-\\x{2f}\\x{3a}-\\x{ffff}");
static const QString wordCharacters = QStringLiteral("0-9A-Za-z_");
static const QString notWordCharacters =
    QStringLiteral("\\x{0}-\\x{2f}\\x{3a}-\\x{40}\\x{5b}-\\x{5e}\\x{60}\\x{7b}-\\x{ffff}");
static const QString spaces = QStringLiteral(
    "\\x{9}-\\x{d}\\x{20}\\x{a0}\\x{1680}\\x{2000}-\\x{200a}\\x{2028}\\x{2029}\\x{202f}\\x{205f}"
    "\\x{3000}\\x{feff}");
static const QString notSpaces =
    QStringLiteral("\\x{0}-\\x{8}\\x{e}-\\x{1f}\\x{21}-\\x{9f}\\x{a1}-\\x{167f}\\x{1681}-\\x{1fff}"
                   "\\x{200b}-\\x{2027}\\x{202a}-\\x{202e}\\x{2030}-\\x{205e}\\x{2060}-\\x{2fff}"
                   "\\x{3001}-\\x{fefe}\\x{ff00}-\\x{ffff}");
static const QString anyButLineEnds = QStringLiteral("[^\\n\\r\\x{2028}\\x{2029}]");

namespace {

// Rewrites a pattern for the library; a null result says that ECMA-262 refuses it.
class Translation
{
public:
    // The groups are counted before anything is translated, since a reference may stand before its
    // group. countGroups() reads m_source, which therefore has to be declared first.
    explicit Translation(const QString& source)
        : m_source(source)
        , m_groups(countGroups())
    {
    }

    QString text()
    {
        while (m_at < m_source.size()) {
            if (!next())
                return {};
        }
        // A class left open is refused. Adding the empty literal makes the result of an empty
        // pattern empty but not null, as null means refusal.
        return m_inClass ? QString() : m_out + QStringLiteral("");
    }

private:
    QChar peek(qsizetype ahead = 0) const
    {
        return m_at + ahead < m_source.size() ? m_source[m_at + ahead] : QChar();
    }

    // Counts opening brackets that are not escaped, not in a class and not followed by a question
    // mark: "(a)(?:b)[(]" gives 1.
    int countGroups() const
    {
        int count = 0;
        bool inClass = false;
        for (qsizetype i = 0; i < m_source.size(); ++i) {
            const QChar c = m_source[i];
            if (c == u'\\')
                ++i;
            else if (c == u'[')
                inClass = true;
            else if (c == u']')
                inClass = false;
            else if (c == u'(' && !inClass && m_source.mid(i + 1, 1) != u"?")
                ++count;
        }
        return count;
    }

    // Translates one character, or hands over to escape(); false refuses the whole pattern. The
    // flag for a set is cleared at each step, so it holds just for the character right after the
    // set.
    bool next()
    {
        const QChar c = m_source[m_at++];
        const bool afterSet = std::exchange(m_afterSet, false);
        if (c == u'\\')
            return escape();
        if (m_inClass) {
            m_inClass = c != u']';
            // A hyphen beside a set such as \w makes no range.
            const bool beforeSet = peek() == u'\\' && QStringLiteral("dDwWsS").contains(peek(1));
            // "[\w-.]" becomes "[0-9A-Za-z_\-.]"; without the backslash, "_-." would be read as a
            // range. An opening bracket is escaped because the library would take "[:" for the
            // start of a named class.
            if (c == u'[' || (c == u'-' && (afterSet || beforeSet)))
                m_out += u'\\';
            m_out += c;
            return true;
        }
        const bool afterQuantifier = std::exchange(m_afterQuantifier, false);
        switch (c.unicode()) {
        case '[':
            return openClass();
        case '.':
            m_out += anyButLineEnds;
            return true;
        case '(':
            m_out += c;
            // "(*" starts a command in the library, and "(?i)" and its like set options; both are
            // refused.
            return peek() != u'*' && (peek() != u'?' || QStringLiteral(":=!<").contains(peek(1)));
        case '*':
        case '?':
        case '+':
            // A plus after a quantifier would be possessive in the library's dialect.
            if (c == u'+' && afterQuantifier)
                return false;
            // The question mark of a lazy quantifier sets this too, so "a*?+" is refused just as
            // "a*+" is.
            m_afterQuantifier = true;
            break;
        case '}':
            // Asked before the brace is written. "a{2}+" is refused, while in "a}+" the brace is a
            // plain character that may be repeated.
            m_afterQuantifier = closesCount();
            break;
        }
        m_out += c;
        return true;
    }

    // Whether the text so far ends in "{2" or "{2,5", to which a brace is about to be added.
    bool closesCount() const
    {
        const QString inner = m_out.mid(m_out.lastIndexOf(u'{') + 1);
        return m_out.contains(u'{') && !inner.isEmpty() && inner[0] != u',' &&
               std::all_of(inner.begin(), inner.end(), [](QChar c) { return c == u',' || c.isDigit(); });
    }

    bool openClass()
    {
        // "[^]" matches any character and "[]" none. The library would take the closing bracket as
        // the first member of the class instead, so both are written another way; "(?!)" can never
        // match.
        if (m_source.sliced(m_at).startsWith(u"^]")) {
            m_out += QStringLiteral("[\\x{0}-\\x{ffff}]");
            m_at += 2;
        } else if (peek() == u']') {
            m_out += QStringLiteral("(?!)");
            m_at += 1;
        } else {
            m_out += u'[';
            m_inClass = true;
        }
        return true;
    }

    bool escape()
    {
        if (m_at == m_source.size())
            return false;
        // next() returns through here before it clears this flag itself. Without the line, the
        // last plus in "a*\++" would be refused.
        m_afterQuantifier = false;
        const QChar c = m_source[m_at++];
        switch (c.unicode()) {
        case 'd':
            return set(digits);
        case 'D':
            return set(notDigits);
        case 'w':
            return set(wordCharacters);
        case 'W':
            return set(notWordCharacters);
        case 's':
            return set(spaces);
        case 'S':
            return set(notSpaces);
        case 'v':
            // The library's own \v is a whole set of line ends; here it is the vertical tab alone.
            return character(0x0B);
        case 'u':
            return hexadecimal(4, c);
        case 'x':
            return hexadecimal(2, c);
        case 'b':
        case 'B':
        case 'f':
        case 'n':
        case 'r':
        case 't':
            m_out += u'\\';
            m_out += c;
            return true;
        }
        if (c >= u'0' && c <= u'9')
            return number(c);
        // Other letters stand for themselves: "\A" becomes "\x{41}", where the library would see
        // an anchor.
        if (c.isLetterOrNumber())
            return character(c.unicode());
        m_out += u'\\';
        m_out += c;
        return true;
    }

    bool set(const QString& ranges)
    {
        m_afterSet = true;
        // Inside a class the bare ranges join the others, so "[\d.]" becomes "[0-9.]"; outside
        // they get brackets of their own.
        m_out += m_inClass ? ranges : QString(u'[' + ranges + u']');
        return true;
    }

    bool character(uint code)
    {
        // Written as a code, a character is never read as syntax: "\x2A" gives a literal star.
        m_out += QStringLiteral("\\x{%1}").arg(code, 0, 16);
        return true;
    }

    bool hexadecimal(int length, QChar letter)
    {
        bool valid = false;
        const QString code = m_source.mid(m_at, length);
        const uint value = code.toUInt(&valid, 16);
        if (!valid || code.size() != length)
            return character(letter.unicode());
        m_at += length;
        return character(value);
    }

    bool number(QChar first)
    {
        QString text = first;
        while (peek() >= u'0' && peek() <= u'9')
            text += m_source[m_at++];
        const int group = text.toInt();
        // With one group in the pattern, "\1" refers back to it, while "\2" falls through and is
        // the character with code 2.
        if (group > 0 && group <= m_groups && !m_inClass) {
            m_out += QStringLiteral("\\g{%1}").arg(group);
            return true;
        }
        // Read as octal: "\101" gives 0x41.
        return character(text.toUInt(nullptr, 8) & 0xff);
    }

    const QString m_source;
    const int m_groups;
    QString m_out;
    qsizetype m_at = 0;
    bool m_inClass = false;
    bool m_afterSet = false;
    bool m_afterQuantifier = false;
};

// Working memory for matching, one for each thread.
struct Workspace
{
    // The match data has room for the whole match and this many groups; lastMatch() reports those
    // beyond as null.
    static constexpr int largestGroup = 127;

    Workspace()
        : data(pcre2_match_data_create(largestGroup + 1, nullptr))
        , context(pcre2_match_context_create(nullptr))
        , stack(pcre2_jit_stack_create(32 * 1024, 1024 * 1024, nullptr))
    {
        // Bounds the work of one match. Past a limit pcre2_match returns an error, which run()
        // reports as no match. The heap limit counts in kibibytes, so it is 16 MiB.
        pcre2_set_match_limit(context, 200'000);
        pcre2_set_heap_limit(context, 16 * 1024);
        pcre2_jit_stack_assign(context, nullptr, stack);
    }

    ~Workspace()
    {
        pcre2_match_data_free(data);
        pcre2_match_context_free(context);
        pcre2_jit_stack_free(stack);
    }

    pcre2_match_data* data;
    pcre2_match_context* context;
    pcre2_jit_stack* stack;
};

} // namespace

static Workspace& workspace()
{
    // A JIT stack and match data must not serve two threads at once, so each thread makes its own
    // at first use.
    static thread_local Workspace space;
    return space;
}

struct Pattern::Code
{
    ~Code() { pcre2_code_free(code); }

    pcre2_code* code = nullptr;
    uint32_t groups = 0;
};

// The plain text after a leading "^", as far as it is certain.
static QString certainBeginning(const QString& source)
{
    // With alternatives the beginning is not required: "^ab|c" also matches "c".
    if (!source.startsWith(u'^') || source.contains(u'|'))
        return {};
    QString beginning;
    for (qsizetype i = 1; i < source.size(); ++i) {
        const QChar c = source[i];
        if (QStringLiteral("*?{").contains(c)) {
            // The last character may be absent, so "^abc?" leaves "ab". A plus needs it at least
            // once and merely ends the loop.
            beginning.chop(1);
            break;
        }
        if (c == u'\\' && i + 1 < source.size() && source[i + 1].isPunct())
            beginning += source[++i];
        else if (c.isLetterOrNumber() || c == u'_')
            beginning += c;
        else
            break;
    }
    return beginning;
}

Pattern::Pattern(const QString& source, Option option)
    : m_source(source)
{
    const QString text = Translation(source).text();
    if (text.isNull())
        return;
    // The dollar matches at the very end only, not before a final line end, and a reference to a
    // group that took no part matches the empty text, both as in ECMA-262.
    uint32_t options = PCRE2_DOLLAR_ENDONLY | PCRE2_MATCH_UNSET_BACKREF;
    // m_beginning stays empty when case is ignored, because run() compares it exactly.
    if (option == IgnoreCase)
        options |= PCRE2_CASELESS | PCRE2_UCP;
    else
        m_beginning = certainBeginning(source);
    int error = 0;
    size_t where = 0;
    pcre2_code* compiled = pcre2_compile(reinterpret_cast<PCRE2_SPTR>(text.utf16()), text.size(), options,
                                         &error, &where, nullptr);
    if (!compiled)
        return;
    // The result is not needed: without JIT code pcre2_match interprets the pattern.
    pcre2_jit_compile(compiled, PCRE2_JIT_COMPLETE);
    m_code = std::make_shared<Code>();
    m_code->code = compiled;
    pcre2_pattern_info(compiled, PCRE2_INFO_CAPTURECOUNT, &m_code->groups);
}

Pattern::Pattern(const char* source)
    : Pattern(QString::fromUtf8(source))
{
}

bool Pattern::run(const QString& text, qsizetype from) const
{
    // The beginning is compared first, which spares most texts that cannot match the call to the
    // library.
    if (!m_code || from > text.size() || (!m_beginning.isEmpty() && !text.startsWith(m_beginning)))
        return false;
    Workspace& space = workspace();
    // 0 is a match as well; it says that there were more groups than the match data holds.
    return pcre2_match(m_code->code, reinterpret_cast<PCRE2_SPTR>(text.utf16()), text.size(), from, 0,
                       space.data, space.context) >= 0;
}

// A part of the text; empty, but never null.
static QString part(const QString& text, qsizetype start, qsizetype end)
{
    return end > start ? text.sliced(start, end - start) : QStringLiteral("");
}

Pattern::Match Pattern::lastMatch(const QString& text) const
{
    const size_t* offsets = pcre2_get_ovector_pointer(workspace().data);
    Match match;
    match.start = static_cast<qsizetype>(offsets[0]);
    match.end = static_cast<qsizetype>(offsets[1]);
    match.captures.reserve(m_code->groups + 1);
    for (uint32_t group = 0; group <= m_code->groups; ++group) {
        // A null capture marks a group that took no part, while one that matched nothing is empty
        // but not null.
        if (group > Workspace::largestGroup || offsets[2 * group] == PCRE2_UNSET)
            match.captures << QString();
        else
            match.captures << part(text, offsets[2 * group], offsets[2 * group + 1]);
    }
    return match;
}

bool Pattern::matches(const QString& text) const
{
    return run(text, 0);
}

std::optional<Pattern::Match> Pattern::match(const QString& text, qsizetype from) const
{
    if (!run(text, from))
        return std::nullopt;
    return lastMatch(text);
}

// Matches the outline but cuts the captures from the text at the same positions, so the text must
// be at least as long as the matched part of the outline.
std::optional<Pattern::Match> Pattern::matchOutline(const QString& outline, const QString& text) const
{
    if (!run(outline, 0))
        return std::nullopt;
    return lastMatch(text);
}

static QString expand(const QString& replacement, const QString& text, const Pattern::Match& match)
{
    QString result;
    for (qsizetype i = 0; i < replacement.size(); ++i) {
        const QChar next = i + 1 < replacement.size() ? replacement[i + 1] : QChar();
        if (replacement[i] != u'$' || next.isNull()) {
            result += replacement[i];
            continue;
        }
        const auto group = [&](int length) {
            bool valid = false;
            const int number = replacement.mid(i + 1, length).toInt(&valid);
            return valid && number > 0 && number < match.captures.size() && next.isDigit() ? number : 0;
        };
        // Two digits are taken when such a group exists. "$12" is group 12 if there are that many,
        // otherwise group 1 followed by "2".
        const int length = i + 2 < replacement.size() && replacement[i + 2].isDigit() && group(2) ? 2 : 1;
        if (next == u'$')
            result += u'$';
        else if (next == u'&')
            result += match.captures[0];
        else if (next == u'`')
            result += text.first(match.start);
        else if (next == u'\'')
            result += text.sliced(match.end);
        else if (const int number = group(length))
            result += match.captures[number];
        else {
            // "$0" or a group that does not exist stays as written: the dollar is copied here and
            // the rest in the next rounds.
            result += u'$';
            continue;
        }
        i += next.isDigit() ? length : 1;
    }
    return result;
}

QString Pattern::replace(const QString& text, const QString& replacement, Replace which) const
{
    QString result;
    qsizetype copied = 0;
    qsizetype from = 0;
    while (const auto found = match(text, from)) {
        result += QStringView(text).sliced(copied, found->start - copied);
        result += expand(replacement, text, *found);
        copied = found->end;
        // After an empty match the search moves on by one, or it would find the same place for
        // ever. The character passed over is copied with the next piece: "x*" replaced by "-"
        // turns "ab" into "-a-b-".
        from = found->end > found->start ? found->end : found->end + 1;
        if (which == Replace::First || from > text.size())
            break;
    }
    result += QStringView(text).sliced(copied);
    return result;
}

QStringList Pattern::split(const QString& text) const
{
    if (!m_code)
        return {text};
    // An empty text gives no parts when the pattern matches it, and itself otherwise.
    if (text.isEmpty())
        return matches(text) ? QStringList() : QStringList{text};
    QStringList parts;
    qsizetype taken = 0;
    qsizetype from = 0;
    while (from < text.size()) {
        const auto found = match(text, from);
        if (!found || found->start >= text.size())
            break;
        // A match that ends where the current part begins would split off nothing, so the search
        // goes on one further. An empty pattern thus splits "abc" into "a", "b" and "c".
        if (found->end == taken) {
            from = taken + 1;
            continue;
        }
        parts << part(text, taken, found->start);
        // Captures go between the parts: "a1b" split at "(\d)" gives "a", "1", "b".
        parts << found->captures.sliced(1);
        taken = found->end;
        from = taken;
    }
    return parts << part(text, taken, text.size());
}

} // namespace values
