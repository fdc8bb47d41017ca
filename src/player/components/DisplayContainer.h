#pragma once

#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"
#include "platform/controls/ScrollArea.h"

namespace player {

// For testers: the activity file and the data of the question on the screen, to be read over the player.
class DisplayContainer : public controls::BorderBox
{
    Q_OBJECT

public:
    DisplayContainer();

    void open(const QString& specification, const QString& activityData);

private:
    void choose(int text);

    QStringList m_texts;
    QList<controls::Button*> m_buttons;
    controls::Label m_displayText;
    controls::ScrollArea m_scrollArea;
};

} // namespace player
