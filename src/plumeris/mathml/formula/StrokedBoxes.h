#pragma once

#include "plumeris/mathml/formula/RowBoxes.h"

namespace formula {

// A fraction. Its axis is the bar, or the middle of the slash when it is bevelled.
class FracBox : public Box
{
public:
    FracBox(std::unique_ptr<Box> num, std::unique_ptr<Box> denum, double linethickness, bool bevelled);
    void calculate(const Setting& setting) override;
    void draw(Drawing& drawing, const QPointF& at) const override;

private:
    double m_linethickness;
    bool m_bevelled;
    bool m_rtl = false;
};

// A square root over a row.
class SqrtBox : public RowBox
{
public:
    int linethickness = 0;

    void calculate(const Setting& setting) override;
    void draw(Drawing& drawing, const QPointF& at) const override;

private:
    double m_signWidth = 0;
};

// A root with an index.
class RootBox : public Box
{
public:
    RootBox(std::unique_ptr<Box> base, std::unique_ptr<Box> index, int linethickness);
    void calculate(const Setting& setting) override;
    void draw(Drawing& drawing, const QPointF& at) const override;

private:
    Style styleFor(const Box& part) const override;

    int m_linethickness;
};

} // namespace formula
