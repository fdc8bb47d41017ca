#pragma once

#include "diagrams/DiagramSubType.h"

namespace diagrams {

// Three small coordinate planes with a curve on each, in red, green and magenta. Activity files choose the
// family of the curves; by default each plane's data say what it shows.
class DiagramGraphs : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;
    void initialise() override;
    const render::SubTypeOperations& operations() const override;

private:
    enum class Kind { None, Line, Parabola, Cubic, Exponential, Hyperbola, Circle };
    // y = ax + b, ax² + bx + c, ax³ + b, ±|a|^(bx), a/x; or a circle around (a, b) with the radius c.
    struct Curve
    {
        Kind kind = Kind::None;
        double a = 0;
        double b = 0;
        double c = 0;
        bool isShifted = false;
    };
    struct Family
    {
        Curve (DiagramGraphs::*curve)(int plane) const;
        // Names of the axes: two visual texts, or one that holds both, or fixed ones.
        int firstName;
        int secondName;
    };

    void setTypeOfGraph(const QString& family);
    const Family& family() const;
    Curve lineOn(int plane) const;
    Curve parabolaOn(int plane) const;
    Curve cubicOn(int plane) const;
    Curve exponentialOn(int plane) const;
    Curve hyperbolaOn(int plane) const;
    Curve circleOn(int plane) const;
    Curve curveOn(int plane) const;

    // Which of the question's curves a plane shows, by the answers.
    int chosenFor(int plane) const;
    QStringList axisNames() const;
    static QPainterPath outline(const Curve& curve);

    QString m_family;
};

} // namespace diagrams
