/*
 * Shows one of two texts in a scroll area, chosen by the buttons above it. open() stores both
 * texts and shows the first; a tap hands the button's number to choose(), so the names in the
 * constructor must stand in the same order as the texts in open().
 */
#include "player/components/DisplayContainer.h"

#include "player/getLocalText.h"

namespace player {

static constexpr QSizeF SIZE{900, 620};
static constexpr double MARGIN = 16, BUTTON_WIDTH = 220, BUTTON_HEIGHT = 48;

DisplayContainer::DisplayContainer()
    : m_scrollArea(m_displayText)
{
    hide();
    setTouchBox(true);
    setSize(SIZE.width(), SIZE.height());
    for (const char* name : {"Activity_File", "Question_Data"}) {
        const auto number = int(m_buttons.size());
        auto& button = make<controls::Button>(getLocalText(name));
        // The buttons start at 16 and at 16 + 1 * (220 + 16) = 252.
        button.setPos(MARGIN + number * (BUTTON_WIDTH + MARGIN), MARGIN);
        button.setSize(BUTTON_WIDTH, BUTTON_HEIGHT);
        connect(&button, &DisplayObject::tapped, this, [this, number] { choose(number); });
        m_buttons.append(&button);
    }
    m_displayText.setMaxLines(0);
    add(m_scrollArea);
    const double top = 2 * MARGIN + BUTTON_HEIGHT;
    m_scrollArea.setPos(MARGIN, top);
    m_scrollArea.setSize(SIZE.width() - 2 * MARGIN, SIZE.height() - top - MARGIN);
}

void DisplayContainer::open(const QString& specification, const QString& activityData)
{
    m_texts = {specification, activityData};
    choose(0);
    show();
}

void DisplayContainer::choose(int text)
{
    m_displayText.setText(m_texts[text]);
    // Without this the new text would appear scrolled to where the last one was left.
    m_scrollArea.setScrollPosition(0);
    for (int i = 0; i < m_buttons.size(); ++i)
        m_buttons[i]->setStyleName(i == text ? "selectedButton" : "button");
}

} // namespace player
