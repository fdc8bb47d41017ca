#pragma once

#include "platform/display/DisplayObject.h"

namespace display {

// Stands in what shall cover the rest of the screen, and says so while it is in sight: keys and typed text
// reach only what its container holds, and web pages hide. Touches need no telling, they meet what is drawn.
class Cover : public DisplayObject
{
    Q_OBJECT

public:
    Cover();
    ~Cover() override;

private:
    void joinStage();

    QPointer<Stage> m_stage;
};

} // namespace display
