/*
 * Ties together what one question needs while it is read, drawn and used. The constructor prepares
 * the data first, then builds the resolver on it and the symbol table on the resolver. Resolving
 * an expression adds to the same work counter that countStatement checks, so long texts and long
 * loops use up one budget. Messages go through the resolver before they reach the trace.
 */
#include "model/language/QuestionState.h"

#include "model/language/Trace.h"
#include "platform/values/Pattern.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

// Runs while the member data is initialised, because the resolver, built later, copies lists out
// of the data in its constructor.
static std::shared_ptr<ActivityData> restored(std::shared_ptr<ActivityData> data)
{
    data->restoreAnswersLocal();
    return data;
}

QuestionState::QuestionState(std::shared_ptr<ActivityData> questionData, values::Clock& systemClock,
                             values::Random& randomSource)
    : data(restored(std::move(questionData)))
    , clock(systemClock)
    , random(randomSource)
    , index(nextIndex<QuestionState>())
    , resolver(*this, *data)
    , symbols(resolver)
{
}

void QuestionState::finishMoves()
{
    if (services)
        services->finish();
    for (const auto& run : tweens.frameRuns)
        run->finish();
}

bool QuestionState::countStatement()
{
    constexpr int most = 100'000;
    // While parsing, the count runs on over the whole file. Afterwards a new action run starts it
    // again at zero.
    if (mode != Mode::Parsing && m_countedRun != ActionRun::number()) {
        m_countedRun = ActionRun::number();
        m_work = 0;
        m_gaveUp = false;
    }
    // The 100,000th unit of work still passes and the next one fails. The warning is written once
    // until the count starts again.
    if (++m_work <= most)
        return true;
    if (!m_gaveUp)
        Trace::log("Parser.countStatement() - WARNING: gave up after the work of ", most,
                   " statements in blocks");
    m_gaveUp = true;
    return false;
}

void QuestionState::say(const QString& message)
{
    static const Pattern reference("^(.*)#{([^}]+)}(.*)$");
    constexpr int mostReferences = 1000;
    if (!Trace::isOn())
        return;
    QString text = message;
    // The greedy first group finds the last reference, so "#{a} #{b}" fills b before a. A value
    // may bring in new references, and the limit ends a text that keeps producing them.
    for (int i = 0; i < mostReferences; ++i) {
        const auto match = reference.match(text);
        if (!match)
            break;
        text = match->captures[1] + resolver.resolveToValue(match->captures[2]).toText() + match->captures[3];
    }
    Trace::log("[", clock.now().toString(u"yyyy-MM-dd HH:mm:ss.zzz"_s), "] ", text);
}

} // namespace model
