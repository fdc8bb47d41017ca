/*
 * Actions that change or report a page's data: variables, provided answers, traces and the initial
 * state. Values taken from the script are interpolated in two stages, once in the constructor in
 * parsing mode and again when they are used, so they follow the variables of that moment. Results
 * go to the question's symbols, to its resolver as a numbered answer, or to the activity as one
 * joined text.
 */
#include "model/actions/DataActions.h"

#include "model/language/Expressions.h"
#include "model/language/QuestionState.h"
#include "model/language/Trace.h"
#include "model/page/Activity.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

using namespace Qt::StringLiterals;

namespace model {

AssignmentAction::AssignmentAction(QuestionState& question, const QString& variable, const QString& value)
    : m_question(question)
    , m_variable(variable)
    , m_value(question.resolver.resolveVariableInterpolations(value, Mode::Parsing))
{
}

void AssignmentAction::execute()
{
    // Variables that name each other in a ring would never settle.
    constexpr int mostPasses = 1000;
    Value value = m_question.resolver.resolveVariableInterpolations(m_value, Mode::Executing);
    // Evaluates the text again until it stays the same. If b stands for 5, "b" gives "5" on the
    // first pass, the second pass changes nothing and the loop ends. A value that is not text ends
    // it at once, and whatever was reached is stored.
    for (int pass = 0; pass < mostPasses && value.isText(); ++pass) {
        // The first two passes are free, which is enough for a plain value; longer chains use up
        // statements.
        if (pass > 1 && !m_question.countStatement())
            break;
        const QString before = value.text();
        value = evaluate(m_question, before);
        if (value.isText() && value.text() == before)
            break;
    }
    if (Trace::isOn("assignments"))
        Trace::log("AssignmentAction.execute() - setting ", m_variable, " to \"", value, "\"");
    m_question.symbols.put(m_variable, value);
}

bool AssignmentAction::isCount() const
{
    static const values::Pattern between("\\W+");
    // Compares whole words: for x, "x + 1" is a count, while "x1 + 1" is not.
    return between.split(m_value).contains(m_variable);
}

void AssignmentAction::undo()
{
    // The variable keeps its value; overriding the base method just replaces its request for an
    // undo() of one's own.
    Trace::log("AssignmentAction.undo() - there is nothing to do");
}

void ReinitialiseAction::execute()
{
    if (Trace::isOn("reinitialise"))
        Trace::log("ReinitialiseAction.execute()");
    m_activity.executeInitialisation();
}

TraceAction::TraceAction(QuestionState& question, const QString& text)
    : m_question(question)
    , m_text(question.resolver.resolveVariableInterpolations(text, Mode::Parsing))
{
}

void TraceAction::execute()
{
    m_question.say(m_question.resolver.resolveVariableInterpolations(m_text, Mode::Executing));
}

void DumpSymbolsAction::execute()
{
    m_question.symbols.dump();
}

AnswerAction::AnswerAction(QuestionState& question, PageLayout& layout, int position, const QString& value)
    : m_question(question)
    , m_layout(layout)
    , m_position(position)
    , m_value(question.resolver.resolveVariableInterpolations(value, Mode::Parsing))
{
}

QString AnswerAction::toText() const
{
    return name() + u' ' + QString::number(m_position) + u" is "_s + m_value;
}

// A value with a point names a part of an item, unless it is a number or a text in quotes.
Value AnswerAction::answer() const
{
    // Without these checks 3.5 or 'a.b' would be looked up as a part of an item because of its
    // point.
    const bool isNumber = !qIsNaN(numbers::fromText(m_value));
    const bool isQuoted = m_value.startsWith(u'\'') || m_value.startsWith(u'"');
    if (!m_value.contains(u'.') || isNumber || isQuoted)
        return m_question.resolver.resolveToValue(m_value);
    const auto target = m_question.resolver.resolveToField(m_value, m_layout);
    if (!target || !target->field)
        return {};
    // A text field answers with its text.
    return target->field->hasProperty(u"text"_s) ? target->field->property(u"text"_s).toText()
                                                 : Value(target->field).toText();
}

void AnswerAction::execute()
{
    const Value value = answer();
    // A value with a point that leads to nothing leaves the answer at this position as it was. A
    // value without a point is handed on even when it resolves to none.
    const bool isField = m_value.contains(u'.');
    if (isField && value.isNone())
        return;
    if (Trace::isOn("answers"))
        Trace::log("AnswerAction.execute() - Setting providedAnswers[", m_position, "] to \"", value, "\"");
    m_question.resolver.provideAnswer(m_position, value.text());
}

QString AnswerAction::text() const
{
    // Gives the answer without providing it. A value with an at-sign is not resolved at all and
    // gives a null text.
    return m_value.contains(u'@') ? QString() : answer().text();
}

void AnswerAction::undo()
{
    Trace::log("AnswerAction.undo() - nothing to do");
}

void CollectAnswersAction::execute()
{
    if (Trace::isOn("collect_answers"))
        Trace::log("CollectAnswersAction.execute()");
    // Answers 3 and 4 are stored as "3,4". If the drop targets give no list, the earlier text
    // stays.
    if (const auto answers = m_activity.answersFromDropTargets())
        m_activity.concatenatedAnswers = answers->join(u',');
}

} // namespace model
