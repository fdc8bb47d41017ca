/*
 * Works out canonical names, fills placeholders in texts and follows dotted names to parts of
 * drawn items. The methods call each other in a ring: a name with an index needs a value, and the
 * symbol table asks resolveToName for the key of that value. Step objects on the stack therefore
 * count depth, replacements and text read in counters shared by the whole resolver, which start
 * again when the outermost Step ends. Reaching a limit returns the text as far as it was worked
 * out.
 */
#include "model/language/Resolver.h"
#include "model/page/PageLayout.h"

#include "model/language/QuestionState.h"
#include "model/language/ResolverStep.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

// The question is still under construction when this runs, as its symbol table is built after the
// resolver. Only the reference is kept here; using its members would be too early.
Resolver::Resolver(QuestionState& question, const ActivityData& data)
    : index(nextIndex<Resolver>())
    , providedAnswers(10, QString())
    , m_question(question)
    , m_answerHash(data.answerHashLocal)
    , m_data(data.data)
    , m_speech(data.speech)
    , m_text(data.text)
    , m_answersLocal(data.answersLocal)
    , m_questions(data.questions)
{
}

void Resolver::provideAnswer(int position, const QString& answer)
{
    constexpr int places = 100;
    if (position < 0 || position >= places) {
        Trace::log("Resolver.provideAnswer() - there is no providedAnswers[", position, "]");
        return;
    }
    // Position 12 in a list of ten grows it to 13 entries; 10 and 11 stay null, which means not
    // set.
    while (providedAnswers.size() <= position)
        providedAnswers << QString();
    providedAnswers[position] = answer;
}

static bool isIdentifier(const QString& text)
{
    const auto fits = [](QChar c) {
        return c == u'_' || (c >= u'a' && c <= u'z') || (c >= u'A' && c <= u'Z') || (c >= u'0' && c <= u'9');
    };
    // A digit may not come first: x2 and _2 pass, 2x does not. Only ASCII letters count.
    return !text.isEmpty() && !(text[0] >= u'0' && text[0] <= u'9') &&
           std::all_of(text.begin(), text.end(), fits);
}

QString Resolver::resolveToName(const QString& expression)
{
    if (expression.isNull()) {
        Trace::log("Resolver.resolveToName() - expression is null!");
        return u"NULL EXPRESSION!"_s;
    }
    static const Pattern number("^-{0,1}\\d+$");
    const Step step(*this);
    const QString name = numbers::trimmed(expression);
    // A plain identifier is tested first, so the commonest names use up none of the text budget.
    // Whole numbers such as -3 also stand for themselves.
    if (isIdentifier(name) || !step.isAllowed(name) || number.matches(name))
        return name;
    // Only the part before the first point is resolved: with i holding 2, pic[i].label becomes
    // pic[2].label. A leading point does not split, so nameOfPlain can recognise a style name.
    const qsizetype point = name.indexOf(u'.');
    if (point > 0)
        return resolveToName(name.first(point)) + name.sliced(point);
    return nameOfPlain(name);
}

// The canonical name of an expression without a point, worked out in passes: each applies the first rule that
// fits.
QString Resolver::nameOfPlain(const QString& expression)
{
    static const Pattern styleName("^\\.[_a-zA-Z][_a-zA-Z0-9]*$");
    static const Pattern hexadecimal("^\\s*(#){0,1}[\\da-fA-F]+\\s*$");
    static const Pattern atSign("^\\s*@(.*)\\s*$");
    static const Pattern numberedName("^\\s*[_a-zA-Z][_a-zA-Z0-9]*\\[[0-9]+\\]\\s*$");
    static const Pattern placeholder("^(.*)#{([^}]+)}(.*)$");

    const Step step(*this);
    QString name = expression;
    for (;;) {
        if (!step.mayReplace(name) || styleName.matches(name) || hexadecimal.matches(name))
            return name;
        // Outside Executing the at sign has to survive for a later reading, so the expression
        // comes back as it was given. While Executing, the sign is dropped and the rest is
        // resolved.
        if (const auto match = atSign.match(name))
            return m_question.mode == Mode::Executing ? resolveToName(match->captures[1]) : expression;
        if (isIdentifier(name) || numberedName.matches(name) || placeholder.matches(name))
            return name;
        // With i holding 2 and y[2] holding 5, x[y[i]] becomes x[y[2]] in the first pass and x[5]
        // in the second; the third pass accepts x[5] as a numbered name.
        const auto replaced = replaceIndex(name);
        // An index without a stored value gives back its own name, so the text stays the same.
        // Stopping here saves repeating that pass until the limit.
        if (!replaced || *replaced == name)
            break;
        name = *replaced;
    }
    if (Trace::isOn("resolution") || Trace::isOn("resolution_failures"))
        Trace::log("Resolver.resolveToName() - WARNING: failed to resolve ... \"", expression, "\"");
    return name;
}

// Puts the value of one bracketed index in its place; none when the text has no brackets.
std::optional<QString> Resolver::replaceIndex(const QString& text)
{
    static const Pattern nameInside("^(.*)\\[([_a-zA-Z][_a-zA-Z0-9]*)\\](.*)$");
    static const Pattern reference("^(.*?)([_a-zA-Z][_a-zA-Z0-9]*\\[[0-9]+\\])(.*)$");
    static const Pattern anyInside("^(.*)\\[([^\\]]+)\\](.*)$");
    // The order matters: plain names in brackets go first, then elements with a number, and last
    // whatever else stands in brackets, such as i+1, which has to be worked out as an expression.
    if (const auto match = nameInside.match(text)) {
        const QStringList& part = match->captures;
        return part[1] + u'[' + m_question.symbols.get(part[2]).toText() + u']' + part[3];
    }
    if (const auto match = reference.match(text))
        return match->captures[1] + valueOf(match->captures[2]).toText() + match->captures[3];
    if (const auto match = anyInside.match(text)) {
        const QStringList& part = match->captures;
        return part[1] + u'[' + resolveToValue(part[2]).toText() + u']' + part[3];
    }
    return std::nullopt;
}

QString Resolver::resolveVariableInterpolations(const QString& text, Mode mode)
{
    static const Pattern whileParsing("^(.*)#{([^@][^}]*)}(.*)$");
    static const Pattern whileExecuting("^(.*)#{@([^}]+)}(.*)$");
    if (text.isNull())
        return text;
    // Each mode leaves the other's placeholders alone: while parsing, "#{n} #{@n}" has only the
    // first replaced, and #{@n} waits for Executing.
    const Pattern& placeholder = mode == Mode::Executing ? whileExecuting : whileParsing;
    const Step step(*this);
    QString result = numbers::trimmed(text);
    // Placeholders are filled from the last to the first. The step's counters may start again for
    // each one, so the loop needs this count of its own to end when values keep bringing in
    // placeholders.
    for (int count = 0; count < Step::mostReplacements && result.contains("#{"_L1); ++count) {
        step.beginPlaceholder();
        const auto match = placeholder.match(result);
        if (!match || !step.isAllowed(result))
            break;
        const QStringList& part = match->captures;
        const Value value = resolveToValue(part[2]);
        // A value that is not text leaves the bare name in the result. The marks around it go
        // either way, so the same placeholder is not met again.
        const QString replacement = value.isText() ? value.text() : part[2];
        if (Trace::isOn("interpolations"))
            Trace::log("Resolver.resolveVariableInterpolations() - ", part[2], " becomes ", replacement);
        result = part[1] + replacement + part[3];
    }
    return result;
}

// Callers can tell three results apart: nullopt when the name stands for text and the page has no
// such item, an empty pair when the value is no item or its item is not drawn, and otherwise the
// object with its field, which is null if the path breaks off.
std::optional<ObjectAndField> Resolver::resolveToField(const QString& name, const PageLayout& layout)
{
    static const Pattern indexed("^(.*)\\s*\\[\\s*([^\\]]+)\\s*\\]\\s*$");
    const QString canonical = resolveToName(resolveVariableInterpolations(name, Mode::Executing));
    const Value value = resolveToValue(canonical);
    const auto where = [&] {
        return u"Resolver["_s + QString::number(index) + u"].layout["_s + QString::number(layout.index) +
               u"]{"_s + layout.context + u"}.resolveToField("_s;
    };

    QStringList path;
    QString itemName = value.toText();
    DisplayItem* item = value.item();
    // Text means the name led to no item value, so the page is searched. For pic[2].label the item
    // is pic[2] and the path keeps label; a value that is an item leaves the path empty.
    if (value.isText()) {
        path = canonical.split(u'.');
        itemName = path.takeFirst();
        if (const auto match = indexed.match(itemName))
            itemName = match->captures[1] + u'[' + resolveToValue(match->captures[2]).toText() + u']';
        item = layout.displayItems.value(itemName);
        if (!item) {
            if (Trace::isOn())
                Trace::log(where(), "'", name, "') - can't find '", itemName,
                           "' in the list of display items");
            return std::nullopt;
        }
    } else if (!item) {
        Trace::log("Resolver.resolveToField() - \"", name, "\" resolves to a ", value.typeName(),
                   "; expecting a DisplayItem");
        return ObjectAndField();
    }
    if (!item->displayObject) {
        if (Trace::isOn())
            Trace::log(where(), ") - the display object for '", itemName, "' is null!");
        return ObjectAndField();
    }

    // Both start at the item's own object, so without a path the field is the object itself. Each
    // child is looked up in the field found before it.
    ObjectAndField target{item->displayObject, item->displayObject};
    for (const QString& child : path) {
        target.field = target.field->child(resolveToName(child));
        if (!target.field) {
            if (Trace::isOn())
                Trace::log(where(), ") - ", itemName, ".", path.join(u'.'), " is null!");
            break;
        }
    }
    return target;
}

} // namespace model
