#pragma once

#include "platform/values/Random.h"
#include "player/model/ActivityModel.h"
#include "render/renderers/FlexQuestionRenderer.h"

namespace render {
class CustomInput;
}

namespace player {

// Puts the page of a question on the screen and takes the student's answer from it. The question, its
// activity file and its pictures are those of the attempt model.
class SpecificationController : public QObject
{
    Q_OBJECT

public:
    explicit SpecificationController(ActivityModel& activityModel);

    // The live page, or in the summary the page with the given answers, joined by commas, and marked. False
    // when the activity has no page for the question.
    bool renderActivity(display::Group& questionArea, const QString& answers = {});
    // Of any question; an activity file that was damaged has none.
    bool hasPages() const { return m_parser && !m_parser->activitySpec.levels.isEmpty(); }
    // Takes the page down, with everything that runs on it.
    void clear() { m_renderer.reset(); }
    // The page on the screen; none before the first.
    model::Activity* activity() const;

    // A key code of the keypad, for the current answer box.
    void onKeyPress(const QString& key);
    // Marks a complete answer, once; of an incomplete one shows what is missing.
    void submit();
    // Marks the answer as it stands; false while something is missing.
    bool mark();
    void next();

signals:
    // The answers are joined by commas.
    void submitted(const QString& answers, bool isCorrect);
    void nextWanted();
    void answerMissing();

private:
    void pressInto(render::CustomInput& box, const QString& key);

    ActivityModel& m_model;
    values::Random m_random;
    std::shared_ptr<model::Parser> m_parser;
    std::unique_ptr<render::FlexQuestionRenderer> m_renderer;
    bool m_isOpen = false; // for an answer
};

} // namespace player
