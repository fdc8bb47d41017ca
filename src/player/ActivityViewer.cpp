/*
 * Frames the player with a header above one of two screens, and lets a single state decide whether
 * the questions or the summary show. Opening work first closes what ran before, waits in Disabled
 * while a timer runs, and then enters Activity. An action on the bus moves on to Result, and the
 * button for another try leads back to Activity. The state changes only in enter(), which also
 * starts what belongs to it, while closeActivity() is the common way to stop an attempt, whether
 * for new work or for leaving.
 */
#include "player/ActivityViewer.h"

#include "app/actions/ActivityCommanderEnum.h"
#include "app/logging/Log.h"
#include "app/util/ColorGenerator.h"
#include "app/util/ReadText.h"
#include "platform/display/SharedClock.h"
#include "player/getLocalText.h"

namespace player {

namespace Actions = app::ActivityCommanderEnum;

static constexpr qint64 OPEN_DELAY = 200;
static constexpr double HEADER_HEIGHT = 68;

// The model is taken from m_viewer and both screens are built on it, so m_viewer must stay
// declared before them in the class.
ActivityViewer::ActivityViewer(const Surroundings& surroundings)
    : m_viewer(surroundings)
    , m_model(m_viewer.activityModel())
    , m_openDelay(display::clock(), [this] { enter(State::Activity); })
    , m_activityScreen(m_viewer)
    , m_resultViewer(m_viewer)
{
    setLayout(std::make_unique<display::OwnLayout>([this](QSizeF size) { placeParts(size); }));
    for (display::DisplayObject* part : std::initializer_list<display::DisplayObject*>{
             &m_header, &m_activityScreen, &m_resultViewer, &m_information, &m_message})
        add(*part);
    setStyleName("player");
    m_header.setStyleName("playerHeader");
    m_header.setLayout(std::make_unique<display::OwnLayout>([this](QSizeF size) {
        m_backBtn.setPos(16, 10);
        m_backBtn.takeSize({150, 52});
        // Leaving 240 free on both sides keeps the title centred between the buttons: at a width
        // of 1000 it spans 240 to 760, the back button ends at 166 and the other one begins at
        // 794.
        m_activityTitle.setPos(240, 0);
        m_activityTitle.takeSize({size.width() - 480, HEADER_HEIGHT});
        m_tryAgainBtn.setPos(size.width() - 206, 10);
        m_tryAgainBtn.takeSize({190, 52});
    }));
    m_header.add(m_backBtn);
    m_header.add(m_activityTitle);
    m_header.add(m_tryAgainBtn);
    m_backBtn.setName("backBtn");
    m_backBtn.setLabel(getLocalText("Back"));
    m_backBtn.setStyleName("leaveButton");
    m_activityTitle.setStyleName("activityTitle");
    m_activityTitle.setTouchable(true);
    m_activityTitle.setName("activityTitle");
    m_information.setName("information");
    m_tryAgainBtn.setName("tryAgainBtn");
    m_tryAgainBtn.setLabel(getLocalText("Try_Again"));
    m_tryAgainBtn.setStyleName("Go_Button");

    connect(&m_backBtn, &DisplayObject::tapped, this, &ActivityViewer::back);
    connect(&m_activityTitle, &DisplayObject::tapped, this, &ActivityViewer::toggleInformation);
    // A tap outside the information panel hides it. The title is left out because its own handler
    // toggles the panel, and hiding it here too would work against that.
    connect(this, &DisplayObject::tapped, this, [this](const display::PointerEvent& event) {
        const DisplayObject* target = event.target;
        if (target && target != &m_activityTitle && target != &m_information &&
            !m_information.contains(*target))
            m_information.hide();
    });
    connect(&m_tryAgainBtn, &DisplayObject::tapped, this, &ActivityViewer::tryAgain);
    const auto showTryAgain = [this] { m_tryAgainBtn.setVisible(m_model.showTryAgain()); };
    connect(&m_model, &ActivityModel::showTryAgainChanged, this, showTryAgain);
    connect(&m_model, &ActivityModel::warned, this, [this](const QString& text) { showMessage(text); });
    connect(&m_model, &ActivityModel::gaveUp, this, &ActivityViewer::giveUp);
    connect(&app::ReadText::Instance(), &app::ReadText::serviceFailed, this,
            [this](const app::ServiceErrorEvent& event) {
                m_message.open(event.requestString + "\n\n" + event.responseString, {}, "Error");
            });
    // The signal tells only of changes, so the button's first state has to be set by hand.
    showTryAgain();
    enter(State::Disabled);
}

void ActivityViewer::initialise(const Settings& settings)
{
    // The preferences are only kept here and reach the question screen at the next
    // enter(State::Activity), so this must run before work is opened.
    m_userPreferences = settings.userPreferences;
    m_model.maxQuestionsRules = settings.maxQuestionsRules;
    m_model.backgroundColor = settings.backgroundColor;
    m_model.backgroundContrastColor = settings.contrastColor;
    m_model.isOffline = settings.isOffline;
    // rgb() carries the opacity in its top byte. The mask leaves the three colour bytes, so an
    // opaque 0xFF5BBBBB becomes 0x5BBBBB and stays positive as an int.
    const int colour = int(settings.backgroundColor.rgb() & 0xFFFFFF);
    setStyle("backgroundColor", QColor(app::ColorGenerator::getLightColor(colour, 0.5)));
}

void ActivityViewer::startActivity(const ActivityInfoModel& activity)
{
    // The model must name the work before open() is called. By the time closeActivity() runs in
    // there, it already describes the new work and no longer the old.
    m_model.isTest = false;
    m_model.activityInfo = activity;
    app::ReadText::lang = activity.locale;
    open(activity);
}

void ActivityViewer::startTest(const TestInfoModel& test)
{
    m_model.isTest = true;
    m_model.testInfo = test;
    open(test);
}

void ActivityViewer::open(const UserTaskInfoModel& work)
{
    // Closing comes first because it also stops m_openDelay: when work is opened twice in quick
    // succession, only the second opening begins an attempt.
    closeActivity();
    m_viewer.wfCommander().registerAction(Actions::SWITCHTORESULTEVENT, this, &ActivityViewer::showSummary);
    m_viewer.wfCommander().registerAction(Actions::REDOWNLOADACTIVITYEVENT, this,
                                          &ActivityViewer::packageRemoved);
    m_activityTitle.setText(work.topicName);
    enter(State::Disabled);
    m_openDelay.start(OPEN_DELAY);
}

void ActivityViewer::enter(State state)
{
    // Entering the present state again is not filtered out but begins it anew, which
    // refreshActivityView() relies on.
    m_state = state;
    m_activityScreen.setVisible(state != State::Result);
    m_resultViewer.setVisible(state == State::Result);
    if (state == State::Activity) {
        m_activityScreen.startActivity(m_userPreferences);
    } else if (state == State::Result) {
        m_activityScreen.removePreview();
        m_resultViewer.showActivity();
    }
}

void ActivityViewer::refreshActivityView(bool isOffline)
{
    m_model.isOffline = isOffline;
    // An attempt goes on after its last stored answer. The student would miss what became of it, and after
    // the last question of all the attempt would begin anew.
    const bool isMarked = m_state == State::Activity && m_model.submittedAnswer;
    // The mode is stored in any case. In Disabled nothing needs a restart, since an attempt that
    // is still waiting for its delay will begin with the new mode.
    if (m_state == State::Disabled || isMarked)
        return;
    m_message.close(); // closing it later would lead out of what begins now
    enter(m_state);
}

void ActivityViewer::closeActivity()
{
    // The timer stops first, or an attempt could begin after the student has left. This also runs
    // before the very first attempt, so each step has to cope with nothing being open.
    m_openDelay.stop();
    m_message.close();
    m_information.hide();
    m_activityScreen.toggleSupport();
    m_resultViewer.toggleSupport();
    m_viewer.leaveActivity();
    m_activityScreen.removePreview();
    m_resultViewer.removePreview();
}

// The student goes, and not the program: what was earned can still be told.
void ActivityViewer::end()
{
    closeActivity();
    enter(State::Disabled);
    m_viewer.showCredits();
}

void ActivityViewer::leave()
{
    // The player is brought to rest before the command hands the screen to another part of the
    // program.
    end();
    m_viewer.wfCommander().run(Actions::SWITCH_TO_WF_EVENT);
}

void ActivityViewer::back()
{
    if (m_activityScreen.supportMode())
        m_activityScreen.toggleSupport();
    else
        leave();
}

bool ActivityViewer::hardwareBackBtn()
{
    // Each press takes away one layer: an open support question on either screen first, then the
    // player itself. Unlike leave(), this sends no command on the bus and leaves the next step to
    // the caller.
    if (m_activityScreen.supportMode()) {
        m_activityScreen.toggleSupport();
        return false;
    }
    if (m_resultViewer.supportMode()) {
        m_resultViewer.toggleSupport();
        return false;
    }
    end();
    return true;
}

void ActivityViewer::tryAgain()
{
    // enter() clears only the question screen on its way to the summary, so the summary's page has
    // to be removed here. The attempt then starts with the work that the model still names.
    m_resultViewer.removePreview();
    enter(State::Activity);
}

void ActivityViewer::toggleInformation()
{
    // The last condition also guards the dereference below, as there may be no question data yet.
    if (m_information.isVisible() || !app::isQAEnvironment() || !m_model.currentActivityData)
        m_information.hide();
    else
        m_information.open(m_model.specification, m_model.currentActivityData->toText());
}

// Without a question the attempt cannot go on; the summary has others to look at.
void ActivityViewer::giveUp(const QString& text)
{
    // Leaving is handed over as the step after closing, so the text stays readable until the
    // message goes.
    if (m_state != State::Result)
        return showMessage(text, [this] { leave(); });
    m_resultViewer.showNoQuestion();
    showMessage(text);
}

void ActivityViewer::showMessage(const QString& text, std::function<void()> closed)
{
    m_message.open(text, std::move(closed));
}

void ActivityViewer::placeParts(QSizeF size)
{
    m_header.takeSize({size.width(), HEADER_HEIGHT});
    // Both screens get the same place because enter() shows only one of them at a time. At a
    // height of 768 each is 700 high.
    for (display::Group* screen :
         std::initializer_list<display::Group*>{&m_activityScreen, &m_resultViewer}) {
        screen->setPos(0, HEADER_HEIGHT);
        screen->takeSize({size.width(), size.height() - HEADER_HEIGHT});
    }
    m_information.setPos((size.width() - m_information.width()) / 2, HEADER_HEIGHT + 20);
    m_message.takeSize({size.width(), size.height()});
}

} // namespace player
