#pragma once

#include "diagrams/DiagramSubType.h"

namespace diagrams {

// Figures labelled from the question's data, to be read.

// A picture with labelled points and a missing value; the question's type chooses it.
class Diagram943 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;
};

// Two labelled triangles; the question's type chooses the pair.
class Diagram493 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;
};

// Two pictures on one base line, each in a size of its own.
class Diagram897 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;
};

// A figure and its scaled copy with labelled edges. From level 2 on the copy turns into its place.
class Diagram496 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;

private:
    clips::Clip& addFigure(const QString& name, double x, const Texts& labels) const;
};

// An angle in a disc, with a formula beside it.
class Diagram1024 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;
};

} // namespace diagrams
