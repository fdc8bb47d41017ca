#pragma once

#include "model/actions/TweenAction.h"
#include "model/language/Resolver.h"
#include "model/page/ActivityData.h"
#include "platform/values/Clock.h"
#include "platform/values/Random.h"

namespace model {

class PageServices;

// What the pages of one question share while they are drawn and used: the data, the names and their values,
// and the page that is shown. Items and actions refer to it for as long as they live.
class QuestionState
{
public:
    QuestionState(std::shared_ptr<ActivityData> questionData, values::Clock& systemClock,
                  values::Random& randomSource);
    virtual ~QuestionState() = default;
    Q_DISABLE_COPY_MOVE(QuestionState)

    Mode mode = Mode::Parsing;
    const std::shared_ptr<ActivityData> data;
    values::Clock& clock;
    values::Random& random;
    PageServices* services = nullptr; // set by the renderer
    const int index;
    Resolver resolver;
    SymbolTable symbols;
    TweenState tweens;

    // The page that names refer to.
    PageLayout* currentLayout = nullptr;
    SupportStep* currentSupportStep = nullptr; // while a support page runs: the step shown

    // Brings whatever still moves on the page to its end.
    void finishMoves();
    // Counts the lines run in blocks and the passes of loops, over the whole reading of a file and then over
    // each tap. False once there were too many: a damaged file must not hold up the page.
    bool countStatement();
    // Texts that a loop makes longer and longer take time too.
    void countText(qsizetype length) { m_work += length / 500; }
    // Traces a message of the file's author, with its references filled in.
    void say(const QString& message);

private:
    qint64 m_work = 0;
    bool m_gaveUp = false;
    quint64 m_countedRun = 0;
};

} // namespace model
