#pragma once

#include "diagrams/DiagramSubType.h"

namespace diagrams {

// Straight lines on the coordinate plane from -10 to 10, to be read. A line is given by its slope and where
// it meets the y axis.

// A line and a point.
class Diagram732 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;
};

// A line on axes whose steps are as large as it needs.
class Diagram538 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;
};

// The same with steps that the question chooses.
class Diagram539 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;
};

// A line through a point on each axis.
class Diagram652 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;

private:
    DisplayObject& labelAxes();
    // Puts a dot onto the axis at its value; none without a tick there.
    std::optional<QPointF> placeDot(const DisplayObject& axes, bool isOnX, double value) const;
};

// Two lines between points of a grid, beside one of three pictures.
class Diagram919 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;

private:
    QPointF gridPoint(int place) const;
};

} // namespace diagrams
