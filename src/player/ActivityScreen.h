#pragma once

#include "platform/display/Cover.h"
#include "player/ViewerController.h"
#include "player/components/Keypad.h"
#include "player/videos/SupportButtons.h"
#include "preferences/IUserPreferences.h"

namespace player {

// The screen on which questions are answered: the question panel, and beside it a bar with the keypad, which
// the student may drag to the other side. The side is remembered.
class ActivityScreen : public display::Group
{
    Q_OBJECT

public:
    explicit ActivityScreen(ViewerController& viewer);

    // Begins an attempt.
    void startActivity(const std::shared_ptr<preferences::IUserPreferences>& userPreferences);
    // Clears the screen, also of a video.
    void removePreview();

    bool supportMode() const { return m_support.supportMode(); }
    // Leaves a video, back to the question.
    void toggleSupport() { m_support.close(); }

private:
    void placeParts(QSizeF size);
    void placeSideBarParts(QSizeF size);
    enum class Side { Left, Right };
    enum class Move { AtOnce, Gliding };

    double padding() const;
    void placeSideBar(Side side, Move move);
    void store(Side side);
    void press(const display::PointerEvent& event);
    void drag(const display::PointerEvent& event);
    void drop();
    void showQuestionText();
    void supportChanged();
    void supportAsked(int level);

    ViewerController& m_viewer;
    ActivityModel& m_model;
    ActivitySpecificationViewer m_activityScreen;
    controls::BorderBox m_sideBar;
    display::Cover m_wayCover; // while the bar moves: web pages would not move along
    controls::Label m_questionText;
    Keypad m_keypad;
    SupportButtons m_support;
    std::shared_ptr<preferences::IUserPreferences> m_userPreferences;
    Side m_side = Side::Right;
    struct Drag
    {
        double pointer, sideBar, content; // where they were at the press
    };
    std::optional<Drag> m_drag;
};

} // namespace player
