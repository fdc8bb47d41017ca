// What expressions are worth.

#include "model/language/QuestionState.h"
#include "model/language/ResolverStep.h"
#include "model/language/Trace.h"
#include "model/page/ActivitySpec.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

#include <QScopedValueRollback>
#include <cmath>

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

// More entries than any question needs; a slice written with a wrong bound stops here.
static constexpr qint64 largestSlice = 100'000;

// Expects digits only. Longer numbers are capped at 1e15, which keeps the cast defined and leaves
// room for the sums that callers make with the result.
static qint64 wholeNumber(const QString& digits)
{
    return static_cast<qint64>(std::min(numbers::fromText(digits), 1e15));
}

static Value textOrNone(const QString& text)
{
    return text.isNull() ? Value() : Value(text);
}

// The expression with the signs crossed out that divide nothing, since they stand in an index or in quotes.
// What is never closed stays as it is.
static QString outlineOf(const QString& expression)
{
    constexpr int deepest = 20; // deeper ones would take too long
    // The outline keeps the length of the expression, so a place in one is the same place in the
    // other. For data[a-b]+1 it is data[a_b]+1, where only the plus is left to split at.
    QString outline = expression;
    const auto crossOut = [&](qsizetype from, qsizetype to, QStringView marks) {
        std::replace_if(
            outline.begin() + from, outline.begin() + to, [&](QChar c) { return marks.contains(c); }, u'_');
    };
    // Tells an index from a bracket that stands alone, and an apostrophe, as in don't, from an
    // opening quote.
    const auto isAfterName = [&](qsizetype place) {
        const QChar before = place > 0 ? expression[place - 1] : u' ';
        return before.isLetterOrNumber() || before == u'_' || before == u']';
    };
    QList<qsizetype> open;
    for (qsizetype i = 0; i < expression.size(); ++i) {
        const QChar character = expression[i];
        if (character == u'[' && open.size() < deepest) {
            open << i;
        } else if (character == u']' && !open.isEmpty()) {
            // The innermost bracket closes first. In a[b[i+1]-2] the inner index is crossed out,
            // then the outer one with the inner brackets, which leaves a[b_i_1__2].
            if (const qsizetype start = open.takeLast(); isAfterName(start))
                crossOut(start + 1, i, u"+-*/%[] ");
        } else if ((character == u'\'' || character == u'"') && !isAfterName(i)) {
            // Blanks in quotes still show that the whole is a text.
            if (const qsizetype end = expression.indexOf(character, i + 1); end > 0) {
                // The quotes themselves stay, since the pattern for quoted texts needs them. Going
                // on from the closing quote keeps brackets inside the text from being taken for an
                // index.
                crossOut(i, end, u"+-*/%[]");
                i = end;
            }
        }
    }
    return outline;
}

// One form of expression, and what reads it from the groups of its pattern.
struct Resolver::Form
{
    Pattern pattern;
    // Gets the groups as they stand in the expression; captures[0] is the whole match.
    Value (Resolver::*read)(const QStringList& captures);
    QLatin1String sign{}; // stands somewhere in every such expression; tells most others at a glance
    bool seesAll = false; // the pattern looks at the expression itself, not at its outline
};

// The first form that fits the whole expression decides. What fits none is a name.
const std::vector<Resolver::Form>& Resolver::forms()
{
    // The order of the rows matters. The calculation with a minus on its right side comes first,
    // or else 2*-3 would be split at the minus into "2*" and 3. The rows for data, text and the
    // like come before name[index], which would fit them too. The general calculation splits at
    // the last sign, and its left side is resolved in turn, so 8-3-2 becomes 8-3 and 2.
    static const std::vector<Form> table = {
        {Pattern("^(.*)\\.replace\\s*\\(\\s*\\/(.*)\\/\\s*([ig]+){0,1}\\s*,\\s*'(.*?)'\\s*\\)"),
         &Resolver::replaceIn, ".replace"_L1, true},
        {Pattern("^correctInput\\[([^+*/%-]*)]$"), &Resolver::correctInput},
        {Pattern("^['\"]([\\s\\S]*)['\"]$"), &Resolver::quoted},
        {Pattern("^data\\[([^+*/%-]*)\\]$"), &Resolver::dataAt},
        {Pattern("^text\\[([^+*/%-]*)\\]$"), &Resolver::textAt},
        {Pattern("^userAnswers{0,1}\\[(\\d+)\\]$"), &Resolver::userAnswerAt},
        {Pattern("^providedAnswers{0,1}\\[(\\d+)\\]$"), &Resolver::providedAnswerAt},
        {Pattern("^speech\\[(\\d+)\\]$"), &Resolver::speechAt},
        {Pattern("^question\\[([^+*/%-]*)\\]$"), &Resolver::questionAt},
        {Pattern("^answer\\[(\\d+)\\]$"), &Resolver::answerAt},
        {Pattern("^(\\S*[^\\s+*/%-])\\s*([+*/%-])\\s*(-[^\\s+*/%-]+)$"), &Resolver::calculate},
        {Pattern("^(\\S+)\\s*([\\+\\-\\*\\/\\%])\\s*(\\S+)$"), &Resolver::calculate},
        {Pattern("^(.*)\\.length$"), &Resolver::lengthOf, ".length"_L1},
        {Pattern("^([_a-zA-Z][_a-zA-Z0-9]*)\\[\\s*(\\d+)(?:\\s*(?:(\\.{2,3})\\s*(\\d+)))?\\s*\\]$"),
         &Resolver::element, "]"_L1, true},
        {Pattern("^([_a-zA-Z][_a-zA-Z0-9]*)\\[([^\\]]+)\\]$"), &Resolver::indexed, "]"_L1},
    };
    return table;
}

// The variables that say which page is shown, by the names that files use for them, with or without "@".
static QString pageVariable(const QString& text)
{
    static const QHash<QString, QString> variables{{u"level"_s, u"currentLevel"_s},
                                                   {u"currentLevel"_s, u"currentLevel"_s},
                                                   {u"currentType"_s, u"currentType"_s},
                                                   {u"currentSubtype"_s, u"currentSubtype"_s}};
    // A name not listed gives a null text, by which resolveToValue() knows to go on.
    return variables.value(text.startsWith(u'@') ? text.sliced(1) : text);
}

const Resolver::Form* Resolver::formOf(const QString& expression, QStringList& captures)
{
    const QString outline = outlineOf(expression);
    for (const Form& form : forms()) {
        if (!form.sign.isEmpty() && !expression.contains(form.sign))
            continue;
        // Forms that need what the outline crosses out look at the expression itself: in names[1
        // .. 3] the blanks would be gone, and the pattern of element() would not fit.
        if (auto match = form.pattern.matchOutline(form.seesAll ? expression : outline, expression)) {
            captures = std::move(match->captures);
            return &form;
        }
    }
    return nullptr;
}

// Only finds the form and resolves nothing, so it has no effect on variables. Both rows for
// calculations count, as they share one reader.
bool Resolver::isCalculation(const QString& expression)
{
    QStringList captures;
    const Form* form = formOf(numbers::trimmed(expression), captures);
    return form && form->read == &Resolver::calculate;
}

Value Resolver::resolveToValue(const QString& expression)
{
    static const Pattern number("^-{0,1}[0-9]+(\\.(\\d+)?)?$");
    static const Pattern executionName("^@([a-zA-Z_][a-zA-Z0-9]*)\\s*$");
    // The readers of the forms and followName() call back into this method, so each entry makes a
    // step of its own. When the step is not allowed, the trimmed text comes back as it is.
    const Step step(*this);
    QString text = numbers::trimmed(expression);
    // Most expressions are plain numbers.
    if (!step.isAllowed(text) || text.isEmpty() || number.matches(text))
        return text;
    // The value of a page variable is returned as stored; it is not read as an expression again.
    if (const QString variable = pageVariable(text); !variable.isNull())
        return m_question.symbols.get(variable);
    // During parsing "@x" keeps its sign. Later it is read as x, but only when a plain name
    // follows the sign.
    if (m_question.mode != Mode::Parsing && text.startsWith(u'@')) {
        if (const auto name = executionName.match(text))
            text = name->captures[1];
    }
    QStringList captures;
    const Form* form = formOf(text, captures);
    // The reader may resolve parts of the expression through this method again.
    return form ? (this->*form->read)(captures) : followName(text);
}

Value Resolver::quoted(const QStringList& captures)
{
    return captures[1];
}

Value Resolver::dataAt(const QStringList& captures)
{
    return entryOf("data", m_data, captures[1]);
}

Value Resolver::textAt(const QStringList& captures)
{
    return entryOf("text", m_text, captures[1]);
}

Value Resolver::speechAt(const QStringList& captures)
{
    return entryOf("speech", m_speech, captures[1]);
}

Value Resolver::questionAt(const QStringList& captures)
{
    return entryOf("questions", m_questions, captures[1]);
}

Value Resolver::answerAt(const QStringList& captures)
{
    return entryOf("answer", m_answersLocal, captures[1]);
}

Value Resolver::userAnswerAt(const QStringList& captures)
{
    return givenAnswer("userAnswers", userAnswers, captures[1]);
}

Value Resolver::providedAnswerAt(const QStringList& captures)
{
    // The answer is itself read as an expression, so a given 2+3 yields 5, whereas userAnswerAt()
    // returns it as given. A result that is not a text becomes no value.
    const Value given = givenAnswer("providedAnswer", providedAnswers, captures[1]);
    return given.isNone() ? given : textOrNone(resolveToValue(given.text()).text());
}

Value Resolver::replaceIn(const QStringList& captures)
{
    const Value object = resolveToValue(captures[1]);
    if (!object.isText())
        return {};
    const QString& flags = captures[3];
    // Without flags the group is null and contains() is false, so only the first match goes and
    // case counts: 'aAa'.replace(/a/, 'b') gives bAa, and with the flags gi it gives bbb.
    const Pattern pattern(captures[2], flags.contains(u'i') ? Pattern::IgnoreCase : Pattern::Plain);
    return pattern.replace(object.text(), captures[4],
                           flags.contains(u'g') ? Pattern::Replace::All : Pattern::Replace::First);
}

Value Resolver::givenAnswer(const char* listName, const QStringList& answers, const QString& position)
{
    const qint64 place = wholeNumber(position);
    // Places count from 0. A null entry counts as not set, just like a place past the end.
    if (place < answers.size() && !answers[place].isNull())
        return answers[place];
    Trace::log("Resolver.resolveToValue() - ERROR: ", listName, "[", position, "] has not been set!");
    return {};
}

// One entry of the question's data, or a list of entries for first..last and first...last.
Value Resolver::entryOf(const char* listName, const QStringList& list, const QString& indexText)
{
    // The second and third group are null for a single index. The bounds may be expressions, since
    // each is resolved on its own below.
    static const Pattern form("^\\s*(.+?)(?:\\s*(?:(\\.{2,3})\\s*(.+?)))?\\s*$");
    const auto match = form.match(numbers::trimmed(indexText));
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

    // Three dots leave out the last entry: 1..3 means places 1, 2 and 3, while 1...3 means 1 and
    // 2.
    const qint64 last =
        qint64(resolveToIntValue(match->captures[3])) - (match->captures[2].size() == 3 ? 1 : 0);
    ValueList entries;
    // One missing place gives no value for the whole range, which also ends the loop at the end of
    // the list however large the bound is. A last place before the first gives an empty list.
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
    // The activity's own pattern goes before the one noted while parsing.
    const ActivityLevel* level = activity->level.answerPattern ? &activity->level : levelWithPattern;
    if (!level || m_answerHash.isNull())
        return none;
    // The answer hash is split once for each level. A hash that does not fit is kept as an empty
    // list, so the mismatch is not logged at each call. The level alone is the key, so an entry
    // holds only for the present m_answerHash and pattern.
    auto known = m_correctInputs.find(level);
    if (known == m_correctInputs.end()) {
        const auto inputs = level->splitAnswerHash(m_answerHash);
        if (!inputs)
            Trace::log("Resolver.parseAnswerHashIntoCorrectInputs() - the the answer hash ... ", m_answerHash,
                       " ... does not match ", level->answerPattern->source());
        known = m_correctInputs.insert(level, inputs.value_or(QStringList()));
    }
    // Refers to the entry inside m_correctInputs, so callers must not hold it across a change of
    // that container.
    return *known;
}

Value Resolver::correctInput(const QStringList& captures)
{
    const QString& indexExpression = captures[1];
    const int place = numbers::toInt32(numbers::fromText(resolveToValue(indexExpression).text()));
    const QStringList& inputs = correctInputs();
    if (place > inputs.size())
        Trace::log("Resolver.resolveToValue() - index \"", indexExpression, "\" (resolves to ", place,
                   ") is too large for the array of correctInputs (length ) ", qint64(inputs.size()));
    // Places count from 1 here, unlike in data[...]: correctInput[1] is the first entry. Zero,
    // negative places and places past the end give no value.
    return place > 0 ? textOrNone(inputs.value(place - 1)) : Value();
}

// The result takes the sign of the left side, so -7 % 3 is -1. A right side of 0 gives NaN.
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

// Both sides come from 32-bit numbers, so even a product fits into 64 bits. Division drops the
// fraction, 7/2 being 3, and dividing by 0 gives 0, since C++ leaves that undefined for whole
// numbers.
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

// A minus of its own, as in 2*-x, turns the right side of a calculation round.
static QString rightSide(const QStringList& captures)
{
    // "-x" alone has no left side and would be looked up as a name. As "0-x" it is a calculation:
    // with x at 3, 2*-x becomes 2 times -3, which is -6.
    const QString& side = captures[3];
    return side.startsWith(u'-') ? u'0' + side : side;
}

// The last plus or minus that stands between two numbers is worked out last of all, or else the last other
// sign. What is no calculation of numbers stands for itself, as well-known and y+1 do.
Value Resolver::calculateAsInMathematics(const QString& calculation)
{
    static const Pattern sum("^(\\S*[^\\s+*/%-])\\s*([+-])\\s*(\\S+)$");
    static const Pattern product("^(\\S*[^\\s+*/%-])\\s*([*/%])\\s*(\\S+)$");
    const QString outline = outlineOf(calculation);
    // Sums are tried before products, so 2+3*4 is split into 2 and 3*4 and gives 14. A sign cannot
    // follow another sign directly, which keeps the minus of 2*-3 from being taken for a
    // subtraction.
    auto match = sum.matchOutline(outline, calculation);
    if (!match)
        match = product.matchOutline(outline, calculation);
    if (!match)
        return calculation;
    // An empty side becomes NaN, which passes through the arithmetic and makes the check for a
    // finite result below fail.
    const auto number = [&](const QString& side) {
        const QString text = resolveToValue(side).toText();
        return text.isEmpty() ? qQNaN() : numbers::fromText(text);
    };
    const double result = calculateFractions(number(match->captures[1]), match->captures[2][0].unicode(),
                                             number(rightSide(match->captures)));
    // 5/0 is infinite and so comes back as written, "5/0".
    return qIsFinite(result) ? numbers::toText(numbers::cleaned(result)) : calculation;
}

Value Resolver::calculate(const QStringList& captures)
{
    // Set by worthOf() while an answer is weighed. Otherwise signs are worked out from left to
    // right without precedence: 2+3*4 is split at its last sign into 2+3 and 4 and gives 20, not
    // 14.
    if (m_readsChoice)
        return calculateAsInMathematics(captures[0]);
    static const Pattern fraction("\\d+\\.\\d+");
    const QString leftText = resolveToValue(captures[1]).toText();
    const QString rightText = resolveToValue(rightSide(captures)).toText();
    const char16_t operation = captures[2][0].unicode();
    QString result;
    // A decimal fraction on either side makes the whole calculation one of fractions: 7/2 gives 3,
    // but 7.0/2 gives 3.5.
    if (fraction.matches(leftText) || fraction.matches(rightText)) {
        result = numbers::toText(numbers::cleaned(
            calculateFractions(resolveToFloatValue(leftText), operation, resolveToFloatValue(rightText))));
    } else {
        const qint64 whole =
            calculateWhole(resolveToIntValue(leftText), operation, resolveToIntValue(rightText));
        // Only the lowest 32 bits are kept, so 2147483647+1 turns into -2147483648. The step
        // through quint32 does this cutting.
        result = QString::number(static_cast<qint32>(static_cast<quint32>(whole)));
    }
    if (Trace::isOn("operations"))
        Trace::log("Resolver.calculate() - ", captures[0], " = ", result);
    return result;
}

// Looks the name up in the symbols directly. A list gives the number of its entries, while a text
// is first read as an expression: with 2+3 stored, the length is that of "5", so 1. Where neither
// works, the expression itself comes back.
Value Resolver::lengthOf(const QStringList& captures)
{
    const QString& name = captures[1];
    const Value value = m_question.symbols.get(name);
    if (const SharedList list = value.list())
        return QString::number(list->size());
    if (value.isText()) {
        const Value text = resolveToValue(value.text());
        if (text.isText())
            return QString::number(text.text().size());
    }
    Trace::log("Resolver.resolveToValue() - item \"", name,
               "\" in the symbol table is neither an array nor a string, so we can't get its length");
    return captures[0];
}

// A page item of that name, the variable stored under it, or the reference itself.
Value Resolver::storedOrItem(const QString& reference)
{
    if (m_question.currentLayout) {
        if (DisplayItem* item = m_question.currentLayout->displayItems.value(reference))
            return item;
    }
    return m_question.symbols.get(reference);
}

// name[3], name[1..3] or name[1...3]: entries of a stored list, or else a page item or a variable of that
// name.
Value Resolver::element(const QStringList& captures)
{
    const QString& reference = captures[0];
    const QString& name = captures[1];
    if (!m_question.symbols.contains(name))
        return storedOrItem(reference);
    const SharedList list = m_question.symbols.get(name).list();
    // A stored variable that is not a list cannot be indexed, so the reference comes back as text.
    if (!list)
        return reference;

    const qint64 size = static_cast<qint64>(list->size());
    // A place past the end gives no value and a log line instead of failing. Places cannot be
    // negative, as the pattern lets only digits through.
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
    // Unlike in entryOf(), missing places are filled with "no value", so the length of the list
    // does not stop the loop and the bound must be cut. names[0..200000] ends at 99999 and has
    // 100,000 entries.
    if (last - first >= largestSlice) {
        Trace::log("Resolver.resolveToValue() - WARNING: ", reference, " is too long and was cut");
        last = first + largestSlice - 1;
    }
    ValueList entries;
    for (qint64 place = first; place <= last; ++place)
        entries.push_back(entry(place, ""));
    return entries;
}

Value Resolver::indexed(const QStringList& captures)
{
    static const Pattern digits("^\\d+$");
    const QString& name = captures[1];
    const QString indexText = numbers::trimmed(captures[2]);
    if (indexText.startsWith(u'@')) {
        // An index marked with "@" waits: during parsing the whole reference stays as written, and
        // later names[@i] is read as names[i].
        if (m_question.mode == Mode::Parsing)
            return captures[0];
        return resolveToValue(name + u'[' + indexText.sliced(1) + u']');
    }
    // An index has to come out whole, so the calculation rules for choices are switched off:
    // names[7/2] means names[3], not 3.5. The old setting returns on leaving.
    const QScopedValueRollback reading(m_readsChoice, false); // an index is no choice
    // With i at 2, names[i+1] gets the place 3 and becomes names[3], which the row of element()
    // then takes.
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
        // A place past the end gives the name itself, which followName() takes as the sign to
        // stop.
        return place < m_data.size() ? m_data[place] : name;
    }
    return m_question.symbols.get(name);
}

// A variable gives its value, and a value that is a text is read as an expression in its turn.
Value Resolver::followName(const QString& expression)
{
    // Goes from name to value to the next name until the value is not a text, equals the name or
    // may not be replaced. With a holding b and b holding 5, the inner call already turns b into
    // 5.
    const Step step(*this);
    QString name = resolveToName(expression);
    for (;;) {
        const Value value = valueOf(name);
        if (!value.isText() || value.text() == name || !step.mayReplace(name))
            return value;
        const Value result = resolveToValue(value.text());
        // Lists, page items and missing values end the walk, as they cannot be names.
        if (!result.isText())
            return result;
        // The result may name a variable in its turn, so it is looked up once more.
        name = result.text();
    }
}

int Resolver::resolveToIntValue(const QString& expression)
{
    // A null expression counts as 0 without a warning; one that resolves to no value gives 0 with
    // a warning.
    if (expression.isNull())
        return 0;
    const Value value = resolveToValue(expression);
    if (value.isNone()) {
        Trace::log("Resolver.resolveToIntValue() - WARNING: failed to resolve expression \"", expression,
                   "\"");
        return 0;
    }
    const QString text = value.toText();
    // A leading "#" marks a number to base 16, so "#1F" gives 31.
    if (text.startsWith(u'#'))
        return numbers::toInt32(numbers::leadingInteger(text.sliced(1), 16));
    return numbers::toInt32(numbers::leadingInteger(text));
}

double Resolver::resolveToFloatValue(const QString& expression)
{
    return numbers::leadingNumber(resolveToValue(expression).text());
}

Value Resolver::worthOf(const QString& answer)
{
    // Holds for everything resolved below this call, except inside an index, and is put back on
    // return. So 7/2 is worth 3.5 here, while elsewhere it gives 3.
    const QScopedValueRollback reading(m_readsChoice, true);
    return resolveToValue(answer);
}

} // namespace model
