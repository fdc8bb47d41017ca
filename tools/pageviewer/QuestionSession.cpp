/*
 * Takes one question through the player's panel and can answer it by itself. start() prepares the
 * model and the support parser, waits for the pictures and calls show(), which renders the page
 * and sets the state. A submitted answer leads to Right or Wrong, and from there showResults()
 * renders again with the stored answer. answer() works on a live page: it sets a widget, or fills
 * boxes and then chooses among cards, pictures or buttons, and has the page marked. Support is a
 * side trip that remembers the state to go back to.
 */
#include "QuestionSession.h"

#include "platform/display/SharedClock.h"
#include "render/ActivityAssets.h"
#include "render/IWidget.h"
#include "render/components/CustomInput.h"
#include "render/renderers/EarlierAnswers.h"
#include "render/renderers/GivenAnswers.h"
#include "render/renderers/ItemDisplay.h"

#include <QRegularExpression>
#include <QTextStream>

using model::Activity;
using model::operator""_name;
using player::ActivityModeEnum;
using player::PanelState;
using player::SpecificationController;
using render::CustomInput;

// The later members are built from references to the earlier ones, so their order in the class
// matters.
QuestionSession::QuestionSession()
    : m_model(preferences::MobileActivityDataLocation())
    , m_specification(m_model)
    , m_panel(m_model, m_videos, m_specification)
{
    m_model.numQuestions = INT_MAX;
    connect(&m_specification, &SpecificationController::submitted, this,
            [this](const QString& answers, bool isCorrect) {
                // Kept for show(), which hands it to the panel. It is stored before setState(), so
                // that whoever hears changed() can ask for the results at once.
                m_stored = answers;
                m_model.setCurrentState(PanelState::Next);
                setState(isCorrect ? State::Right : State::Wrong);
            });
    connect(&m_specification, &SpecificationController::answerMissing, this, &QuestionSession::answerMissing);
    connect(&m_specification, &SpecificationController::nextWanted, this, &QuestionSession::nextWanted);
}

// Emits changed() even if the state is the same as before, for instance when showSupport() is
// called twice.
void QuestionSession::setState(State state)
{
    m_state = state;
    emit changed();
}

void QuestionSession::start(const SampleActivity& activity, const model::ActivityData& question)
{
    // Done on the model directly: the session's own leaveSupport() would bring back the state of
    // the previous question and announce it.
    m_model.leaveSupport();
    m_support.reset();
    m_question = question;
    // The support parser gets a copy of its own, apart from m_question and from the copy that
    // show() makes for the live page.
    m_supportParser = std::make_shared<model::Parser>(std::make_shared<model::ActivityData>(question),
                                                      display::clock(), m_random);
    m_supportParser->parse(activity.id, activity.specification);
    m_specification.clear();
    m_model.activityInfo.activityId = activity.id;
    m_model.specification = activity.specification;
    m_model.isOffline = true;
    m_model.assets.reset();
    // Has to come before go() can run, which replaces Loading by Live or NoPage; set afterwards,
    // it would hide that result.
    setState(State::Loading);
    // Without its pictures a page is still worth a look here.
    const auto go = [this](auto&&...) { show(ActivityModeEnum::ACTIVITY); };
    const auto fail = [go](auto&, const Error& error) {
        QTextStream(stderr) << error.message << "\n";
        go();
    };
    if (activity.assetFile.isEmpty())
        go();
    else
        m_model.assets = std::make_shared<render::ActivityAssets>(activity.assetFile, go, fail);
}

void QuestionSession::show(ActivityModeEnum mode)
{
    // A live page starts from a fresh copy of m_question, while the results page keeps the data
    // the live one has worked on. If the panel can't render, the state is NoPage in either mode.
    const bool isResult = mode == ActivityModeEnum::RESULT;
    m_model.currentMode = mode;
    // The results page shows the question as it was answered.
    if (!isResult)
        m_model.currentActivityData = std::make_shared<model::ActivityData>(m_question);
    const bool isShown = m_panel.renderActivity(m_stored);
    m_model.setCurrentState(isResult ? PanelState::Result : PanelState::Submit);
    setState(!isShown ? State::NoPage : isResult ? State::Results : State::Live);
}

QStringList QuestionSession::missingWidgets() const
{
    QStringList types;
    // Before a page has been parsed there is nothing to report, so an empty list doesn't prove
    // that a page was shown.
    if (!m_specification.activity())
        return types;
    for (const model::Widget* widget : activity().layout.widgets) {
        if (!widget->displayObject)
            types.append(widget->type);
    }
    return types;
}

void QuestionSession::showResults()
{
    if (m_state == State::Right || m_state == State::Wrong)
        show(ActivityModeEnum::RESULT);
}

// As the player chooses it.
int QuestionSession::subtype() const
{
    // Needs the parser that start() creates. A subtype that the specification doesn't know at this
    // level falls back to 1.
    const auto& specification = m_supportParser->activitySpec;
    return specification.isValidLevelAndSubtype(m_question.level, m_question.subtype) ? m_question.subtype
                                                                                      : 1;
}

bool QuestionSession::hasSupport() const
{
    // The parser is tested first because subtype() uses it, and before the first start() there is
    // none.
    return m_supportParser &&
           m_supportParser->activitySpec.hasSupportForLevelAndSubtype(m_question.level, subtype());
}

render::SupportController& QuestionSession::showSupport()
{
    // A second call while support is open must not overwrite the remembered state, or
    // leaveSupport() would return to Support itself.
    if (m_state != State::Support)
        m_stateBeforeSupport = m_state;
    // Without this the new renderer would be built while the old one still exists. The controller
    // returned below is reached through m_support, so don't keep the reference past the next
    // showSupport(), leaveSupport() or start().
    m_support.reset();
    m_support = std::make_unique<render::FlexQuestionRenderer>(m_supportParser, m_question.level, subtype(),
                                                               m_model.assets, true);
    m_support->renderSupportInto(m_panel.supportContent());
    m_model.enterSupport(ActivityModeEnum::SUPPORT);
    m_model.setCurrentState(PanelState::SupportVideoNonAdaptive);
    setState(State::Support);
    return *m_support->supportController();
}

void QuestionSession::leaveSupport()
{
    if (m_state != State::Support)
        return;
    m_support.reset();
    m_model.leaveSupport();
    setState(m_stateBeforeSupport);
}

bool QuestionSession::answer(bool correctly)
{
    if (m_state != State::Live)
        return false;
    // A widget with externalAnswer set is answered through the boxes and buttons of the page
    // instead.
    if (activity().widget && !activity().widget->externalAnswer) {
        setWidget(correctly);
    } else {
        fillBoxes(correctly);
        choose(correctly);
    }
    return m_specification.mark();
}

// Another answer of the same kind.
static QString spoilt(const QString& answer)
{
    // Of a list only the first entry.
    if (const auto end = answer.indexOf(QRegularExpression("[,;]")); end > 0)
        return spoilt(answer.first(end)) + answer.mid(end);
    // "7" becomes "8" and "9" becomes "8", which keeps it at one digit. "10:30" becomes "10:35"
    // and "10:35" becomes "10:30"; a word becomes "0". The list "3,4" comes out as "4,4".
    bool isNumber = false;
    const int number = answer.toInt(&isNumber);
    if (isNumber)
        return QString::number(number == 9 ? 8 : number + 1);
    // A time stays a time.
    return answer.contains(':') ? answer.chopped(1) + (answer.endsWith('0') ? '5' : '0') : QString("0");
}

// As on a results page; not every widget can show an answer.
void QuestionSession::setWidget(bool correctly)
{
    auto* widget = render::shownAs<render::IWidget>(*activity().widget);
    const auto answers = activity().level.splitAnswerHash(m_question.answerHashLocal);
    const QString right = answers.value_or(m_question.answersLocal).value(0);
    if (!widget)
        return;
    // The page is opened with the right answer even when a wrong one is to be set.
    pressFor({right});
    widget->setUserAnswer(correctly ? right : spoilt(right));
    widget->initialise();
}

// Some pages have to be opened first.
void QuestionSession::pressFor(const QStringList& answers)
{
    Activity& page = activity();
    for (const model::Press& press : render::pressesFor(page, answers)) {
        // The place is looked up anew for each press, and running tweens are brought to their end
        // before the next one.
        page.press(*page.layout.pressables()[size_t(press.place)]);
        display::finishAllTweens();
    }
}

void QuestionSession::fillBoxes(bool correctly)
{
    Activity& page = activity();
    if (page.inputs.empty())
        return;
    const QString hash = m_question.answerHashLocal;
    // Where the level can't split the hash, it is cut at commas and semicolons.
    QStringList answers = page.level.splitAnswerHash(hash).value_or(hash.split(QRegularExpression("[,;]")));
    // One wrong entry is enough, so the others stay right.
    if (!correctly && !answers.isEmpty())
        answers.last() = spoilt(answers.last());
    pressFor(answers);
    if (page.layout.buttons.empty() || page.joinsInputs())
        render::showGivenAnswers(page, answers, model::GivenAnswer());
    int i = 0;
    for (const model::Input* input : page.inputs) {
        auto* box = render::shownAs<CustomInput>(*input);
        // Counts each input, also those not shown as a CustomInput, so that positions don't slip.
        // A position beyond the answers gets "0", and boxes already filled are left alone.
        const int position = input->answerPosition(i++);
        if (box && box->text().isEmpty())
            box->setText(answers.value(position, "0"));
    }
}

// Pictures that the student counts with are numbered by what they add.
void QuestionSession::tapPictures(int amount)
{
    const auto worth = [](const model::BaseImage* image) {
        return image->actions.empty() ? 0 : image->index.toInt();
    };
    // Takes the largest picture that still fits, again and again: 17 with pictures worth 10, 5 and
    // 1 is tapped as 10, 5, 1, 1. Pictures worth 0 are not chosen, so the amount shrinks with each
    // tap.
    while (amount > 0) {
        model::BaseImage* best = nullptr;
        for (model::BaseImage* image : activity().layout.staticImages) {
            if (worth(image) <= amount && worth(image) > (best ? worth(best) : 0))
                best = image;
        }
        // The rest is smaller than any picture, as with 3 left and nothing but fives.
        if (!best)
            return;
        activity().press(*best);
        amount -= worth(best);
    }
}

// A tapped card goes to the first empty target.
void QuestionSession::tapCard(const QString& answer)
{
    for (model::Button* card : activity().layout.buttons) {
        // Cards already dropped are passed over, so equal answers can use different cards.
        if (card->isAction("drag") && !card->droppedOn &&
            card->storedValue().compare(answer, Qt::CaseInsensitive) == 0) {
            card->dragStart();
            return card->dragStop();
        }
    }
}

void QuestionSession::choose(bool correctly)
{
    Activity& page = activity();
    if (!page.dropTargets.empty()) {
        QStringList answers = m_question.answersLocal;
        // A single entry such as "3, 5" holds the whole list and is split into "3" and "5".
        if (answers.size() == 1)
            answers = answers[0].split(QRegularExpression("\\s*,\\s*"));
        if (!correctly)
            std::ranges::reverse(answers);
        pressFor(answers);
        for (const QString& answer : answers)
            tapCard(answer);
        return;
    }
    if (page.inputs.empty() && page.layout.answerButtons.empty()) {
        // The wrong answer is twice the right one: 14 taps' worth for 7. A text that is no number
        // counts as 0 and taps nothing.
        tapPictures(m_question.answersLocal.value(0).toInt() * (correctly ? 1 : 2));
        return;
    }
    // Runs at least once, so that a question without local answers still gets a button pressed for
    // a wrong answer.
    for (int i = 0; i < std::max<int>(1, int(m_question.answersLocal.size())); ++i) {
        const QString right = m_question.answersLocal.value(i);
        for (model::Button* button : page.layout.buttons) {
            const bool isRight = button->parameter("value"_name).compare(right, Qt::CaseInsensitive) == 0;
            // For each position the first button that matches is pressed, or for a wrong answer
            // the first that doesn't.
            if (button->isAction("answer") && button->answerPosition() == i && isRight == correctly) {
                // The value must stand at its own position: for i = 2 the list is two empty
                // entries and then the value.
                QStringList chosen(i + 1);
                chosen[i] = button->parameter("value"_name);
                pressFor(chosen);
                page.press(*button);
                break;
            }
        }
    }
}
