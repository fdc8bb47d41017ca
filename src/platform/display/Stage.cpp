#include "platform/display/Stage.h"

namespace display {

Stage::Stage(QSizeF size)
    : m_size(size)
    , m_pointer(*this)
{
}

} // namespace display
