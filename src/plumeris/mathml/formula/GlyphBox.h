#pragma once

#include "plumeris/mathml/formula/Box.h"

namespace formula {

struct Glyph;

// An operator that is drawn, in proportion to the letter "X" of its style.
class GlyphBox : public Box
{
public:
    explicit GlyphBox(const Glyph& glyph);

    // From the element's attributes; only lines and arrows heed them. Sizes count widths of "X", -1 is no
    // limit.
    bool stretchy = true;
    int maxsize = -1;
    int minsize = -1;

    void copyParentStyle(const Style& parent) override;
    void calculate(const Setting& setting) override;
    void stretchTo(double parentWidth, const Setting& setting) override;
    void draw(Drawing& drawing, const QPointF& at) const override;

    // Enlarges an integral or another big operator, a part of `parent`, towards the height of what follows
    // the parent in `row`. Formulas are laid out without it.
    void changeSizeFromParent(Box& parent, const Box& row);

private:
    void resizeFromParent(Box& parent, const Box& next);

    const Glyph& m_glyph;
    double m_inset = 0;
};

// The box for an operator's text: a drawn glyph where there is one, otherwise the text itself.
std::unique_ptr<Box> getOBox(const QString& text, bool rtl);

} // namespace formula
