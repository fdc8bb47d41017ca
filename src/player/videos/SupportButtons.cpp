/*
 * Lets the student switch between the question and a support or concept video. A press only notes
 * the level and starts a timer; open() then shows the screen, and close() leads back to the
 * question. m_shown holds what is on view, and setShown() keeps the buttons in step with it.
 */
#include "player/videos/SupportButtons.h"

#include "platform/display/SharedClock.h"
#include "player/getLocalText.h"

namespace player {

// Of quick presses only the last one counts.
static constexpr qint64 PRESS_DELAY = 500;

SupportButtons::SupportButtons(ActivityModel& activityModel, const VideoModel& videoModel,
                               VideoController& videoController, ActivitySpecificationViewer& panel)
    : m_model(activityModel)
    , m_videos(videoModel)
    , m_controller(videoController)
    , m_panel(panel)
    , m_mxSupportButton(&addButton("mxSupportButton", Shown::Support))
    , m_mxConceptVideoButton(&addButton("mxConceptVideoButton", Shown::Concept))
    , m_timer(display::clock(), [this] { open(); })
{
    layOutInRow();
    setGap(12);
    connect(&m_videos, &VideoModel::changed, this, &SupportButtons::showButtons);
    connect(&m_controller, &VideoController::failed, this, &SupportButtons::close);
    // A level chosen in the panel itself shows at once, without the delay of a press.
    connect(&m_panel, &ActivitySpecificationViewer::levelSwitched, this, [this](int level) {
        if (supportMode())
            m_controller.renderVideoSupportScreen(m_panel, level);
    });
    showButtons();
}

controls::Button& SupportButtons::addButton(const QString& name, Shown video)
{
    auto& button = make<controls::Button>();
    button.setName(name);
    button.place({.percentWidth = 100, .percentHeight = 100});
    connect(&button, &DisplayObject::tapped, this, [this, video] { press(video); });
    return button;
}

void SupportButtons::press(Shown video)
{
    // The button of the open screen is the way back, and it works without delay.
    if (m_shown == video)
        return close();
    m_level = video == Shown::Concept ? VideoModel::CONCEPTUAL : m_model.currentLevel;
    m_timer.start(PRESS_DELAY);
    // Sent at the press, before it is certain that the screen opens.
    emit asked(m_level);
}

void SupportButtons::open()
{
    // Checked here and not at the press, as the state may change during the delay.
    if (m_model.currentState() == PanelState::Disabled && !supportMode())
        return close(); // there is no question yet to come back to
    setShown(m_level == VideoModel::CONCEPTUAL ? Shown::Concept : Shown::Support);
    m_controller.renderVideoSupportScreen(m_panel, m_level);
}

void SupportButtons::close()
{
    // Read before stop(), which would lose it. A press still waiting counts as something to close;
    // with neither that nor an open screen, no signal is sent.
    const bool wasAsked = m_timer.isRunning();
    m_timer.stop();
    if (!supportMode() && !wasAsked)
        return;
    m_controller.hide();
    setShown(Shown::Question);
}

void SupportButtons::setShown(Shown shown)
{
    m_shown = shown;
    // The buttons are updated first, so listeners of changed() find them right.
    showButtons();
    emit changed();
}

void SupportButtons::showButtons()
{
    const auto show = [](controls::Button& button, bool isOffered, bool isOpen, const QString& style,
                         const QString& openStyle) {
        button.setVisible(isOffered);
        // A button not offered also leaves the layout, so it takes up no room in the row.
        button.setIncludeInLayout(isOffered);
        button.setStyleName(isOpen ? openStyle : style);
        // The style name serves as the key of the label too.
        button.setLabel(getLocalText(isOpen ? openStyle : style));
    };
    show(*m_mxSupportButton, m_videos.hasSupportVideos(), m_shown == Shown::Support, "supportBubble",
         "backToQuestion");
    show(*m_mxConceptVideoButton, m_videos.hasConceptualVideos(), m_shown == Shown::Concept, "conceptVideo",
         "backToActivity");
}

} // namespace player
