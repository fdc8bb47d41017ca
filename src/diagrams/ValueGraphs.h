#pragma once

#include "diagrams/DiagramSubType.h"

namespace diagrams {

// Graphs on axes whose values come from the question, to be read.

// A broken line through four points, with an arrowhead at the last one.
class Diagram915 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;
};

// An arch over a grid, from the origin to a height and back to the base line.
class Diagram928 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;

private:
    struct Scale;
    void addGrid(DisplayObject& canvas, const Scale& scale) const;
    void addArch(DisplayObject& canvas, const Scale& scale) const;
    void addLabels(const Scale& scale) const;
};

} // namespace diagrams
