#pragma once

#include <optional>

namespace display {

// How a layout places one object. In an absolute layout the distances hold the object's edges or its middle
// to those of the container; percentages are of the container's size, or of the room left in a row or column.
struct Placement
{
    using Length = std::optional<double>;
    Length left = {}, right = {}, top = {}, bottom = {};
    Length horizontalCentre = {}, verticalCentre = {}; // distance of the middles
    Length percentWidth = {}, percentHeight = {};
    bool include = true; // whether the layout counts the object at all, visible or not
};

} // namespace display
