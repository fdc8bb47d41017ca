/*
 * Runs the blocks of a page's script: plain sequences, conditions and loops. A line inside a block
 * waits as a PendingStep and calls its handler when its turn comes. Conditions and loops choose
 * what to run and how often, but both hand their items to ExecutionScope::run(), which does the
 * counting, the recording for undo and the tracing. A Subroutine runs nothing; it gathers lines
 * until its own "end" arrives.
 */
#include "model/actions/Blocks.h"

#include "model/language/Expressions.h"
#include "model/language/QuestionState.h"
#include "model/language/Trace.h"
#include "platform/values/Pattern.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

PendingStep::PendingStep(Parser& parser, Handler handler, const QStringList& captures)
    : m_parser(parser)
    , m_handler(handler)
    , m_captures(captures)
{
}

void PendingStep::execute()
{
    if (Trace::isOn("pending_steps"))
        Trace::log("PendingStep.execute() - executing ... ", m_captures.value(0));
    m_handler(m_parser, m_captures);
}

void ExecutionScope::run(const ActionList& items)
{
    const ActionRun tap;
    // A copy, since an item may add to the list it stands in.
    const ActionList copy = items;
    for (const auto& item : copy) {
        // Once the question refuses to count a further statement, the rest of the block is
        // dropped.
        if (!m_question.countStatement())
            return;
        // Recorded before it runs, so the item belongs to the step that is current at that moment,
        // even if running it changes the step.
        if (m_question.currentSupportStep && !item->onlyLeadsToActions())
            m_question.currentSupportStep->undoStack.push_back(item);
        if (Trace::isOn("execution"))
            Trace::log("ExecutionScope.executeSequence() - executing ", item->toText());
        item->execute();
    }
}

static QString textOf(const ActionList& items)
{
    QStringList texts;
    for (const auto& item : items)
        texts << item->toText();
    return u"{ "_s + texts.join(u"; "_s) + u" }"_s;
}

CompoundIfStatement::CompoundIfStatement(QuestionState& question, const QString& condition)
    : ExecutionScope(question)
    , m_condition(condition)
{
}

void CompoundIfStatement::addStep(const std::shared_ptr<BaseAction>& item)
{
    (m_inElse ? m_elseSequence : m_sequence).push_back(item);
}

bool CompoundIfStatement::switchToElse()
{
    // From here on addStep() fills the else branch; a second switch changes nothing.
    m_inElse = true;
    return true;
}

void CompoundIfStatement::execute()
{
    // Worked out once, before either branch runs, so a branch that changes the condition's
    // variables cannot bring in the other one.
    const bool isMet = holds();
    if (Trace::isOn("if_statements"))
        Trace::log(toText(), isMet ? " is true" : " is false");
    run(isMet ? m_sequence : m_elseSequence);
}

QString CompoundIfStatement::toText() const
{
    const QString otherwise = m_elseSequence.empty() ? QString() : u" else "_s + textOf(m_elseSequence);
    return u"if "_s + m_condition + u' ' + textOf(m_sequence) + otherwise;
}

ForLoop::ForLoop(QuestionState& question, const QString& variable, const QString& collection)
    : ExecutionScope(question)
    , m_variable(variable)
    , m_collection(collection)
{
}

QString ForLoop::toText() const
{
    return u"for "_s + m_variable + u" in "_s + m_collection + u' ' + textOf(m_sequence);
}

void ForLoop::execute()
{
    // Held for the whole loop. Without it, a loop at the outermost level would start a new run
    // number with each round.
    const ActionRun tap;
    // A range written in the line itself is tried first; otherwise the text is resolved and may
    // give a range or a list.
    if (const auto range = rangeIn(m_collection)) {
        runOver(range->first, range->last, range->inclusive);
        return;
    }
    const Value collection = m_question.resolver.resolveToValue(m_collection);
    if (const Range* range = collection.as<Range>()) {
        runOver(range->first, range->last, range->inclusive);
    } else if (const SharedList list = collection.list()) {
        // By position, since the body may change the list.
        for (size_t i = 0; i < list->size() && m_question.countStatement(); ++i) {
            // An item that resolves to something other than text reaches the body as an empty
            // Value.
            const Value item = m_question.resolver.resolveToValue((*list)[i].toText());
            m_question.symbols.put(m_variable, item.isText() ? item : Value());
            run(m_sequence);
        }
    } else if (collection.isNone()) {
        Trace::log("ForLoop.executeOverVariable() - I can't find '", m_collection,
                   "' in the symbol table; loop cancelled.");
    } else {
        Trace::log("ForLoop.executeOverVariable() - \"", m_collection, "\" is neither a Range nor an Array!");
        Trace::log("  Its type is ", collection.typeName());
    }
}

void ForLoop::runOver(const QString& firstText, const QString& lastText, bool inclusive)
{
    const qint64 first = m_question.resolver.resolveToIntValue(firstText);
    // An exclusive range from 1 to 4 ends at 3 and runs three times; one from 0 to 0 ends at -1
    // and is ignored below. The end is widened before the 1 is taken off, so it cannot wrap.
    const qint64 last = qint64(m_question.resolver.resolveToIntValue(lastText)) - (inclusive ? 0 : 1);
    if (last < first) {
        Trace::log("ForLoop.executeFromTo() - last value \"", lastText, "\" (resolves to ", last,
                   ") is less than first value \"", firstText, "\" (resolves to ", first, "); ignoring loop");
        m_question.symbols.dump();
        return;
    }
    // Rounds are counted as well as items, so a loop with an empty body uses up statements too.
    for (qint64 value = first; value <= last && m_question.countStatement(); ++value) {
        if (Trace::isOn("loops"))
            Trace::log("ForLoop.executeFromTo() - ", m_variable, " = ", value);
        m_question.symbols.put(m_variable, QString::number(value));
        run(m_sequence);
    }
}

void Subroutine::add(const QString& line)
{
    static const Pattern opening("^(if|for)\\s+");
    // The level starts at 1 for the function itself. After "if a == 1" it is 2, the first "end"
    // brings it to 1 and is kept as a line, and the second brings it to 0 and is not kept. Callers
    // stop adding once isComplete() is true.
    if (line == "end"_L1 && --scopeLevel == 0)
        return;
    lines << line;
    if (opening.matches(line))
        ++scopeLevel;
}

} // namespace model
