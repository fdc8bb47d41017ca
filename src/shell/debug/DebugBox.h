#pragma once

#include "app/logging/ErrorTracker.h"
#include "platform/controls/Callout.h"
#include "shell/debug/InformationBox.h"

namespace shell {

// In builds for testers: a small button in a corner of the screen that opens the log.
class DebugBox : public controls::Button
{
    Q_OBJECT

public:
    enum class Corner { TopRight = 1, TopLeft, BottomRight, BottomLeft };

    DebugBox(app::ErrorTracker& tracker, Corner corner);

    InformationBox& informationBox() { return m_information; }

private:
    void refresh();

    app::ErrorTracker& m_tracker;
    controls::Callout m_callout;
    InformationBox m_information;
};

} // namespace shell
