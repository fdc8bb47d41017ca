#pragma once

#include "plumeris/mathml/formula/Box.h"

namespace formula {

// Parts side by side on one axis, without gaps: tokens bring their own room.
class RowBox : public Box
{
public:
    void calculate(const Setting& setting) override;

protected:
    // Puts the parts in a row that begins at this point, and returns where it ends.
    double placeParts(double x, double y = 0);
};

// Takes the room of its content and shows nothing of it.
class PhantomBox : public RowBox
{
public:
    void draw(Drawing&, const QPointF&) const override {}
};

class SpaceBox : public Box
{
public:
    SpaceBox(int spaceWidth, int spaceHeight);
    void calculate(const Setting&) override {}
};

// Room around a row. The sizes are texts: pixels, or a percentage of the content's size.
class PaddedBox : public RowBox
{
public:
    QString widthS, lspaceS, heightS, depthS;

    void calculate(const Setting& setting) override;
};

} // namespace formula
