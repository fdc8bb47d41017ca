#pragma once

#include "platform/display/PropertyTable.h"

namespace render {

// A yes or no that activity files write as a text: only exactly "true" is yes, and nothing is refused. For
// the setters of property tables: `void setHourHandDraggable(Flag isDraggable)`.
struct Flag
{
    bool isOn = false;
    operator bool() const { return isOn; }
};

} // namespace render

template <>
inline std::optional<render::Flag> display::readAs(const QVariant& value)
{
    return render::Flag{display::readAs<QString>(value) == "true"};
}
