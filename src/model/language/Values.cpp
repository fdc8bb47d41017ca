// The value grammar: an ordered list of forms, of which the first that fits the whole expression decides.

#include "model/language/Parser.h"
#include "model/language/ResolverStep.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

// More entries than any question needs; a slice written with a wrong bound stops here.
static constexpr qint64 largestSlice = 100'000;

static bool isQuote(QChar character)
{
    return character == u'\'' || character == u'"';
}

static qint64 wholeNumber(const QString& digits)
{
    return static_cast<qint64>(std::min(numbers::fromText(digits), 1e15));
}

static Value textOrNone(const QString& text)
{
    return text.isNull() ? Value() : Value(text);
}

Value Resolver::resolveToValue(const QString& expression)
{
    static const QStringList levelNames{u"level"_s, u"@level"_s, u"currentLevel"_s, u"@currentLevel"_s};
    static const Pattern executionName("^@([a-zA-Z_][a-zA-Z0-9]*)\\s*$");
    static const Pattern replace(
        "^(.*)\\.replace\\s*\\(\\s*\\/(.*)\\/\\s*([ig]+){0,1}\\s*,\\s*'(.*?)'\\s*\\)");
    static const Pattern correct("^correctInput\\[(.*)]$");
    static const Pattern number("^-{0,1}[0-9]+(\\.(\\d+)?)?$");
    static const Pattern data("^data\\[\\s*(.*?)\\s*\\]$");
    static const Pattern text("^text\\[\\s*(.*?)\\s*\\]$");
    static const Pattern userAnswer("^userAnswers{0,1}\\[(\\d+)\\]$");
    static const Pattern providedAnswer("^providedAnswers{0,1}\\[(\\d+)\\]$");
    static const Pattern speech("^speech\\[(\\d+)\\]$");
    static const Pattern question("^question\\[(.*?)\\]$");
    static const Pattern answer("^answer\\[(\\d+)\\]$");
    static const Pattern arithmetic("^(\\S+)\\s*([\\+\\-\\*\\/\\%])\\s*(\\S+)$");
    static const Pattern length("^(.*)\\.length$");
    static const Pattern numberedElement(
        "^([_a-zA-Z][_a-zA-Z0-9]*)\\[\\s*(\\d+)(?:\\s*(?:(\\.{2,3})\\s*(\\d+)))?\\s*\\]$");
    static const Pattern anyElement("^([_a-zA-Z][_a-zA-Z0-9]*)\\[\\s*([^\\]]+)\\s*\\]$");

    const Step step(*this);
    QString e = numbers::trimmed(expression);
    // Most expressions are plain numbers; none of the forms before theirs fits one.
    if (!step.isAllowed(e) || e.isEmpty() || number.matches(e))
        return e;
    if (levelNames.contains(e))
        return m_parser.symbols.get(u"currentLevel"_s);
    if (e == "currentType"_L1 || e == "@currentType"_L1)
        return m_parser.symbols.get(u"currentType"_s);
    if (e == "currentSubtype"_L1 || e == "@currentSubtype"_L1)
        return m_parser.symbols.get(u"currentSubtype"_s);
    if (m_parser.mode != Mode::Parsing && e.startsWith(u'@')) {
        if (const auto name = executionName.match(e))
            e = name->captures[1];
    }

    std::optional<Pattern::Match> match;
    const auto fits = [&](const Pattern& pattern) { return (match = pattern.match(e)).has_value(); };
    const auto part = [&](int group) { return match->captures[group]; };

    if (e.contains(".replace"_L1) && fits(replace))
        return replaceIn(match->captures);
    if (fits(correct))
        return correctInput(part(1));
    if (e.size() > 1 && isQuote(e.front()) && isQuote(e.back()))
        return e.sliced(1, e.size() - 2);
    if (e.endsWith(u']')) {
        if (fits(data))
            return questionData("data", m_data, part(1));
        if (fits(text))
            return questionData("text", m_text, part(1));
        if (fits(userAnswer))
            return answerAt("userAnswers", userAnswers, part(1));
        if (fits(providedAnswer)) {
            const Value given = answerAt("providedAnswer", providedAnswers, part(1));
            return given.isNone() ? given : textOrNone(resolveToValue(given.text()).text());
        }
        if (fits(speech))
            return questionData("speech", m_speech, part(1));
        if (fits(question))
            return questionData("questions", m_questions, part(1));
        if (fits(answer))
            return questionData("answer", m_answersLocal, part(1));
    }
    if (fits(arithmetic))
        return calculate(part(1), part(2)[0], part(3));
    if (e.endsWith(".length"_L1) && fits(length))
        return lengthOf(e, part(1));
    if (e.endsWith(u']')) {
        if (fits(numberedElement))
            return element(e, match->captures);
        if (fits(anyElement))
            return indexed(e, part(1), part(2));
    }
    return followName(e);
}

Value Resolver::replaceIn(const QStringList& captures)
{
    const Value object = resolveToValue(captures[1]);
    if (!object.isText())
        return {};
    const QString& flags = captures[3];
    const Pattern pattern(captures[2], flags.contains(u'i') ? Pattern::IgnoreCase : Pattern::Plain);
    return pattern.replace(object.text(), captures[4],
                           flags.contains(u'g') ? Pattern::Replace::All : Pattern::Replace::First);
}

Value Resolver::answerAt(const char* listName, const QStringList& answers, const QString& position)
{
    const qint64 place = wholeNumber(position);
    if (place < answers.size() && !answers[place].isNull())
        return answers[place];
    Trace::log("Resolver.resolveToValue() - ERROR: ", listName, "[", position, "] has not been set!");
    return {};
}

// One entry of the question's data, or a list of entries for first..last and first...last.
Value Resolver::questionData(const char* listName, const QStringList& list, const QString& indexText)
{
    static const Pattern form("^\\s*(.+?)(?:\\s*(?:(\\.{2,3})\\s*(.+?)))?\\s*$");
    const auto match = form.match(indexText);
    if (!match)
        return {};
    const auto exists = [&](qint64 place) {
        if (place >= 0 && place < list.size())
            return true;
        Trace::log("Resolver.arrayReference() - ", listName, "[", place, "] does not exist; there are only ",
                   qint64(list.size()), " entries");
        return false;
    };
    const qint64 first = resolveToIntValue(match->captures[1]);
    if (match->captures[2].isNull())
        return exists(first) ? Value(list[first]) : Value();

    const qint64 last =
        qint64(resolveToIntValue(match->captures[3])) - (match->captures[2].size() == 3 ? 1 : 0);
    ValueList entries;
    for (qint64 place = first; place <= last; ++place) {
        if (!exists(place))
            return {};
        entries.emplace_back(list[place]);
    }
    return entries;
}

const QStringList& Resolver::correctInputs()
{
    static const QStringList none;
    if (!activity)
        return none;
    const ActivityLevel& level = activity->level;
    if (!level.answerPattern || m_answerHash.isNull())
        return none;
    auto known = m_correctInputs.find(&level);
    if (known == m_correctInputs.end()) {
        const auto inputs = level.splitAnswerHash(m_answerHash);
        if (!inputs)
            Trace::log("Resolver.parseAnswerHashIntoCorrectInputs() - the the answer hash ... ", m_answerHash,
                       " ... does not match ", level.answerPattern->source());
        known = m_correctInputs.insert(&level, inputs.value_or(QStringList()));
    }
    return *known;
}

Value Resolver::correctInput(const QString& indexExpression)
{
    const int place = numbers::toInt32(numbers::fromText(resolveToValue(indexExpression).text()));
    const QStringList& inputs = correctInputs();
    if (place > inputs.size())
        Trace::log("Resolver.resolveToValue() - index \"", indexExpression, "\" (resolves to ", place,
                   ") is too large for the array of correctInputs (length ) ", qint64(inputs.size()));
    return place > 0 ? textOrNone(inputs.value(place - 1)) : Value();
}

static double remainder(double left, double right)
{
    return std::fmod(left, right);
}

static double calculateFractions(double left, char16_t operation, double right)
{
    switch (operation) {
    case '+':
        return left + right;
    case '-':
        return left - right;
    case '*':
        return left * right;
    case '/':
        return left / right;
    default:
        return remainder(left, right);
    }
}

static qint64 calculateWhole(qint64 left, char16_t operation, qint64 right)
{
    switch (operation) {
    case '+':
        return left + right;
    case '-':
        return left - right;
    case '*':
        return left * right;
    case '/':
        return right ? left / right : 0;
    default:
        return right ? left % right : 0;
    }
}

Value Resolver::calculate(const QString& left, QChar operation, const QString& right)
{
    static const Pattern fraction("\\d+\\.\\d+");
    const QString leftText = resolveToValue(left).toText();
    const QString rightText = resolveToValue(right).toText();
    QString result;
    if (fraction.matches(leftText) || fraction.matches(rightText)) {
        result = numbers::toText(calculateFractions(resolveToFloatValue(leftText), operation.unicode(),
                                                    resolveToFloatValue(rightText)));
    } else {
        const qint64 whole =
            calculateWhole(resolveToIntValue(leftText), operation.unicode(), resolveToIntValue(rightText));
        result = QString::number(static_cast<qint32>(static_cast<quint32>(whole)));
    }
    if (Trace::isOn("operations"))
        Trace::log("Resolver.calculate() - ", left, " ", QString(operation), " ", right, " = ", result);
    return result;
}

Value Resolver::lengthOf(const QString& expression, const QString& name)
{
    const Value value = m_parser.symbols.get(name);
    if (const SharedList list = value.list())
        return QString::number(list->size());
    if (value.isText()) {
        const Value text = resolveToValue(value.text());
        if (text.isText())
            return QString::number(text.text().size());
    }
    Trace::log("Resolver.resolveToValue() - item \"", name,
               "\" in the symbol table is neither an array nor a string, so we can't get its length");
    return expression;
}

// A page item of that name, the variable stored under it, or the reference itself.
Value Resolver::storedOrItem(const QString& reference)
{
    if (m_parser.currentLayout) {
        if (DisplayItem* item = m_parser.currentLayout->displayItems.value(reference))
            return item;
    }
    return m_parser.symbols.get(reference);
}

// name[3], name[1..3] or name[1...3]: entries of a stored list, or else a page item or a variable of that
// name.
Value Resolver::element(const QString& reference, const QStringList& captures)
{
    const QString& name = captures[1];
    if (!m_parser.symbols.contains(name))
        return storedOrItem(reference);
    const SharedList list = m_parser.symbols.get(name).list();
    if (!list)
        return reference;

    const qint64 size = static_cast<qint64>(list->size());
    const auto entry = [&](qint64 place, const char* end) {
        const Value value = place < size ? (*list)[place] : Value();
        if (value.isNone())
            Trace::log("Resolver.resolveToValue() -- array reference \"", name, "[", place,
                       "]\" is null; the size of ", name, "[] is ", size, end);
        return value;
    };
    const qint64 first = wholeNumber(captures[2]);
    if (captures[3].isNull())
        return entry(first, ".");
    qint64 last = wholeNumber(captures[4]) - (captures[3].size() == 3 ? 1 : 0);
    if (last - first >= largestSlice) {
        Trace::log("Resolver.resolveToValue() - WARNING: ", reference, " is too long and was cut");
        last = first + largestSlice - 1;
    }
    ValueList entries;
    for (qint64 place = first; place <= last; ++place)
        entries.push_back(entry(place, ""));
    return entries;
}

Value Resolver::indexed(const QString& reference, const QString& name, const QString& indexText)
{
    static const Pattern digits("^\\d+$");
    if (indexText.startsWith(u'@')) {
        if (m_parser.mode == Mode::Parsing)
            return reference;
        return resolveToValue(name + u'[' + indexText.sliced(1) + u']');
    }
    const QString place = resolveToValue(resolveVariableInterpolations(indexText, Mode::Parsing)).toText();
    const QString resolved = name + u'[' + place + u']';
    // Any other index would lead back here without end.
    return digits.matches(place) ? resolveToValue(resolved) : storedOrItem(resolved);
}

Value Resolver::valueOf(const QString& name)
{
    static const Pattern dataItem("^data\\[(\\d+)\\]$");
    if (const auto match = dataItem.match(name)) {
        const qint64 place = wholeNumber(match->captures[1]);
        return place < m_data.size() ? m_data[place] : name;
    }
    return m_parser.symbols.get(name);
}

// A variable gives its value, and a value that is a text is read as an expression in its turn.
Value Resolver::followName(const QString& expression)
{
    QString name = resolveToName(expression);
    for (;;) {
        const Step pass(*this);
        const Value value = valueOf(name);
        if (!value.isText() || value.text() == name || !pass.isAllowed(name))
            return value;
        const Value result = resolveToValue(value.text());
        if (!result.isText())
            return result;
        name = result.text();
    }
}

int Resolver::resolveToIntValue(const QString& expression)
{
    if (expression.isNull())
        return 0;
    const Value value = resolveToValue(expression);
    if (value.isNone()) {
        Trace::log("Resolver.resolveToIntValue() - WARNING: failed to resolve expression \"", expression,
                   "\"");
        return 0;
    }
    const QString text = value.toText();
    if (text.startsWith(u'#'))
        return numbers::toInt32(numbers::leadingInteger(text.sliced(1), 16));
    return numbers::toInt32(numbers::leadingInteger(text));
}

double Resolver::resolveToFloatValue(const QString& expression)
{
    return numbers::leadingNumber(resolveToValue(expression).text());
}

} // namespace model
