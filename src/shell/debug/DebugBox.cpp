/*
 * Ties a corner button to a callout that shows the tracker's messages. A press reads the messages
 * anew and then opens or shuts the callout; the box's clear signal empties the tracker before
 * reading it again. The text is a copy taken at those moments, so later messages wait for the next
 * press.
 */
#include "shell/debug/DebugBox.h"

namespace shell {

constexpr double distance = 5; // from the edges of the screen

static display::Placement placeIn(DebugBox::Corner corner)
{
    using enum DebugBox::Corner;
    // Sets one side of each pair: TopRight gives right = 5 and top = 5 and leaves left and bottom
    // alone.
    display::Placement place;
    (corner == TopRight || corner == BottomRight ? place.right : place.left) = distance;
    (corner == TopRight || corner == TopLeft ? place.top : place.bottom) = distance;
    return place;
}

DebugBox::DebugBox(app::ErrorTracker& tracker, Corner corner)
    : m_tracker(tracker)
{
    setStyleName("DebugBox");
    place(placeIn(corner));
    const auto showState = [this] {
        constexpr double atRest = 0.7;
        setAlpha(state() == State::Up ? atRest : 1);
    };
    showState();
    connect(this, &Button::stateChanged, this, showState);
    m_callout.add(m_information);
    connect(this, &DisplayObject::pressed, this, [this] {
        refresh();
        m_callout.toggle(*this);
    });
    connect(&m_information, &InformationBox::clear, this, [this] {
        m_tracker.clearMessage();
        refresh();
    });
}

void DebugBox::refresh()
{
    m_information.setText(m_tracker.messages());
}

} // namespace shell
