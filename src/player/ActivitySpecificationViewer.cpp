/*
 * Shows a question in one of two forms, drawn by the SpecificationController or as an
 * HtmlActivityView, along with the level buttons, the busy indicator and the submit button. The
 * model's state rules it: each change runs showState(), which calls showContent() at once or, for
 * Disabled, after a delay. Keys from the keypad and from the stage meet in onKeyPress(), which
 * sends them to the form that the state names. Three timers on the shared clock hold back the busy
 * indicator, the announcement of a level and a second tap on submit.
 */
#include "player/ActivitySpecificationViewer.h"

#include "platform/display/SharedClock.h"
#include "platform/display/Stage.h"
#include "player/components/KeypadEvent.h"
#include "player/getLocalText.h"
#include "render/components/CustomInput.h"
#include "render/renderers/ActivityInputFieldFocusEvent.h"
#include "render/renderers/ItemDisplay.h"

namespace player {

using controls::Button;

static constexpr qint64 PRESS_DELAY = 500;
static constexpr qint64 BUSY_DELAY = 250;
static constexpr qint64 DOUBLE_TAP = 400;

ActivitySpecificationViewer::ActivitySpecificationViewer(ActivityModel& activityModel,
                                                         const VideoModel& videoModel,
                                                         SpecificationController& specification)
    : m_model(activityModel)
    , m_videos(videoModel)
    , m_specification(specification)
    , m_timer(display::clock(), [this] { emit levelSwitched(m_level); })
    , m_busyDelay(display::clock(), [this] { showContent(); })
    , m_doubleTap(display::clock(), [this] { m_submitBtn.setTouchable(true); })
{
    setStyleName("questionPanel");
    setSize(PAGE.width(), PAGE.height());
    for (display::Group* content : {&m_activityContent, &m_supportContent}) {
        add(*content);
        content->setSize(PAGE.width(), PAGE.height());
    }
    add(m_levels);
    m_levels.layOutInRow();
    m_levels.setGap(16);
    m_levels.place({.bottom = 16, .horizontalCentre = 0});
    const auto addLevel = [this](const QString& name, const QString& label, int level) {
        auto& button = m_levels.make<Button>(getLocalText(label));
        button.setName(name);
        button.setSize(200, 60);
        // A tap only notes the level; levelSwitched goes out when m_timer ends, unless
        // removePreview() stops it first.
        connect(&button, &DisplayObject::tapped, this, [this, level] {
            m_level = level;
            m_timer.start(PRESS_DELAY);
        });
    };
    // The order matters: showLevelButtons() takes the first three buttons for levels 1 to 3 and
    // the fourth for support that is not adaptive.
    addLevel("easyBtn", "Easy", 1);
    addLevel("mediumBtn", "Medium", 2);
    addLevel("hardBtn", "Hard", 3);
    addLevel("anotherBtn", "Another", 1);

    add(m_busyIndicator);
    m_busyIndicator.setSize(96, 96);
    m_busyIndicator.place({.horizontalCentre = 0, .verticalCentre = 0});

    m_submitBtn.setName("submitBtn");
    m_submitBtn.setStyleName("submitButton");
    connect(&m_submitBtn, &DisplayObject::tapped, this, &ActivitySpecificationViewer::pressSubmit);
    m_activityContent.listen(render::ActivityInputFieldFocusEvent::type, this,
                             [this](const display::Event& event) {
                                 takeFocus(render::ActivityInputFieldFocusEvent::input(event));
                             });
    connect(&m_activityContent, &DisplayObject::pressed, this, &ActivitySpecificationViewer::answerGoesOn);
    connect(&m_model, &ActivityModel::currentStateChanged, this, &ActivitySpecificationViewer::showState);
    connect(this, &DisplayObject::addedToStage, this, [this] {
        // There is no stage to connect to before this is added to one. Being added to the same
        // stage again must not make each key count twice, hence the unique connection.
        connect(stage(), &display::Stage::keyPressed, this, &ActivitySpecificationViewer::press,
                Qt::UniqueConnection);
    });
    // No state change has been signalled yet, so the first look is set directly.
    showState();
}

bool ActivitySpecificationViewer::renderActivity(const QString& answers)
{
    const bool isShown = m_specification.renderActivity(m_activityContent, answers);
    m_activityContent.validateNow();
    return isShown;
}

void ActivitySpecificationViewer::renderHtmlActivity(std::unique_ptr<HtmlActivityView> question)
{
    m_specification.clear();
    m_activityContent.clear();
    // The view stays owned by m_htmlActivityView, while the container is only given a reference.
    // It must not be null, as it is dereferenced next.
    m_htmlActivityView = std::move(question);
    m_activityContent.add(*m_htmlActivityView);
    repositionStageView();
}

void ActivitySpecificationViewer::closeHtmlActivity()
{
    m_htmlActivityView.reset();
}

void ActivitySpecificationViewer::repositionStageView()
{
    if (m_htmlActivityView)
        m_htmlActivityView->positionStageWebView();
}

void ActivitySpecificationViewer::removePreview()
{
    m_htmlActivityView.reset();
    // A level tapped just before must not be announced once its question is gone.
    m_timer.stop();
    m_specification.clear();
    m_activityContent.clear();
    m_supportContent.clear();
    // A pending wait is cut short, and showContent() brings everything in line with the present
    // state, including the busy indicator if that is Disabled.
    m_busyDelay.stop();
    showContent();
}

static bool isSupport(PanelState state)
{
    return state == PanelState::SupportAdaptive || state == PanelState::SupportNonAdaptive ||
           state == PanelState::SupportVideoNonAdaptive;
}

// Most questions come at once: what was there stays in sight until then, and only a longer wait is shown.
void ActivitySpecificationViewer::showState()
{
    // Input is taken in these two states only. In Next the question stays in sight but is
    // disabled.
    m_activityContent.setEnabled(m_model.currentState() == PanelState::Submit ||
                                 m_model.currentState() == PanelState::HtmlView);
    // Each change of state ends the earlier wait, so a Disabled phase shorter than BUSY_DELAY does
    // not bring up the busy indicator.
    m_busyDelay.stop();
    if (m_model.currentState() == PanelState::Disabled)
        m_busyDelay.start(BUSY_DELAY);
    else
        showContent();
}

void ActivitySpecificationViewer::showContent()
{
    const PanelState state = m_model.currentState();
    const bool isBusy = state == PanelState::Disabled;
    m_activityContent.setVisible(!isBusy && !isSupport(state));
    m_supportContent.setVisible(isSupport(state));
    showLevelButtons();

    m_submitBtn.setVisible(state == PanelState::Submit || state == PanelState::Next);
    // questionCount includes the question on show: after an answer the button says Next at 9 of 10
    // and Finish at 10 of 10.
    const bool isLast = m_model.questionCount >= m_model.numQuestions;
    m_submitBtn.setLabel(getLocalText(state == PanelState::Submit ? "Submit" : isLast ? "Finish" : "Next"));
    m_submitBtn.setStyleName(state == PanelState::Submit ? "submitButton" : "nextButton");

    m_busyIndicator.setVisible(isBusy);
    if (isBusy)
        m_busyIndicator.start();
    else
        m_busyIndicator.stop();
}

void ActivitySpecificationViewer::showLevelButtons()
{
    const bool isAdaptive = m_model.currentState() == PanelState::SupportAdaptive;
    m_levels.setVisible(isAdaptive || m_model.currentState() == PanelState::SupportNonAdaptive);
    const int levels[] = {1, 2, 3};
    // In adaptive support with videos for levels 1 and 3 only, the first and third buttons are
    // offered; in non-adaptive support only the fourth is.
    for (qsizetype i = 0; i < m_levels.children().size(); ++i) {
        const bool isLevel = i < qsizetype(std::size(levels));
        const bool isOffered = isLevel ? isAdaptive && !m_videos.videos(levels[i]).isEmpty() : !isAdaptive;
        m_levels.children()[i]->setVisible(isOffered);
        // A button that is merely invisible would still take up room and push the centred row
        // aside.
        m_levels.children()[i]->setIncludeInLayout(isOffered);
    }
}

void ActivitySpecificationViewer::onKeyPress(const QString& code)
{
    // Emitted in every state, even when the key itself then goes nowhere.
    emit answerGoesOn();
    if (m_model.currentState() == PanelState::Submit)
        m_specification.onKeyPress(code);
    else if (m_model.currentState() == PanelState::HtmlView && m_htmlActivityView)
        m_htmlActivityView->sendKeystroke(code);
}

// The second tap of a quick pair must not hit what the button has become: the student would never see
// whether the answer was right.
void ActivitySpecificationViewer::pressSubmit()
{
    // Return and Enter come here through press() and not through the button's own touch handling,
    // so the lock must be checked here too.
    if (!m_submitBtn.isTouchable())
        return;
    // Locked before submit() or next() can change the state and with it what the button does;
    // m_doubleTap unlocks it.
    m_submitBtn.setTouchable(false);
    m_doubleTap.start(DOUBLE_TAP);
    if (m_model.currentState() == PanelState::Submit)
        m_specification.submit();
    else if (m_model.currentState() == PanelState::Next)
        m_specification.next();
}

void ActivitySpecificationViewer::takeFocus(const model::Input& input)
{
    // An input not shown as a CustomInput, or a mode other than ACTIVITY, gets neither the glow
    // nor the keypad's attention.
    auto* box = render::shownAs<render::CustomInput>(input);
    if (!box || m_model.currentMode != ActivityModeEnum::ACTIVITY)
        return;
    box->setGlow({.colour = QColor(0x00, 0x00, 0xFF), .blur = 10, .strength = 2});
    emit inputFocused(input.takesDecimals());
}

// Hardware keys, for those who have them.
void ActivitySpecificationViewer::press(int key)
{
    static const QHash<int, QString> codes{{Qt::Key_Period, KeypadEvent::CHAR_dot},
                                           {Qt::Key_Backspace, KeypadEvent::KEY_DELETE},
                                           {Qt::Key_Minus, KeypadEvent::SYMBOL_POSSITIVENEGATIVE},
                                           {Qt::Key_Plus, KeypadEvent::SYMBOL_POSSITIVENEGATIVE},
                                           {Qt::Key_Equal, KeypadEvent::SYMBOL_POSSITIVENEGATIVE}};
    // Hardware keys count only while the panel can be reached, in Submit and Next. HtmlView is
    // left out, so such keys are not passed to the html view from here. In Next a digit only emits
    // answerGoesOn.
    const PanelState state = m_model.currentState();
    if (!stage() || !stage()->isReachable(*this) ||
        (state != PanelState::Submit && state != PanelState::Next))
        return;
    // Qt numbers its digit keys consecutively, so Key_7 less Key_0 gives the code "7".
    if (key == Qt::Key_Return || key == Qt::Key_Enter)
        pressSubmit();
    else if (key >= Qt::Key_0 && key <= Qt::Key_9)
        onKeyPress(QString::number(key - Qt::Key_0));
    else if (codes.contains(key))
        onKeyPress(codes[key]);
}

} // namespace player
