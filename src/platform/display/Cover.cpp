/*
 * Enters itself with the stage whenever it is added to one, reports changes of its visibility
 * there, and takes itself off that stage when destroyed.
 */
#include "platform/display/Cover.h"

#include "platform/display/Stage.h"

namespace display {

Cover::Cover()
{
    connect(this, &DisplayObject::addedToStage, this, &Cover::joinStage);
    // Told of the containers' visibility as well.
    connect(this, &QGraphicsObject::visibleChanged, this, [this] {
        if (m_stage)
            emit m_stage->coverChanged();
    });
}

Cover::~Cover()
{
    if (m_stage)
        m_stage->removeCover(*this);
}

void Cover::joinStage()
{
    m_stage = stage();
    m_stage->addCover(*this);
}

} // namespace display
