/*
 * Draws operators from a fixed table of glyphs instead of a font, sized by the letter "X" of their
 * style. getOBox looks an operator's text up in that table and falls back to a text box when it is
 * not there. A GlyphBox takes its style, measures itself in calculate, may then be widened by
 * stretchTo or heightened by changeSizeFromParent, and is drawn from the fields those steps leave
 * behind. It holds a reference into the table, so a glyph has to outlive its boxes.
 */
#include "plumeris/mathml/formula/GlyphBox.h"

#include "plumeris/mathml/formula/Entities.h"
#include "plumeris/mathml/formula/GlyphShapes.h"
#include "plumeris/mathml/formula/ScriptBoxes.h"
#include "plumeris/mathml/formula/TokenBox.h"

#include <QHash>

#include <algorithm>
#include <cmath>

namespace formula {

using namespace shapes;

// One row of the table below. The helper functions fill it with designated initialisers, which the
// language wants in the order of declaration, so moving a field means changing them too.
struct Glyph
{
    // Decides whether the size goes by the height or the width of "X", whether the box may stretch
    // and how it is drawn. Strokes and Shape can both be made of steps, but of the two only
    // Strokes stretches.
    enum Kind { Strokes, Line, Prime, Shape, BigShape, Integral };

    Kind kind;
    const char* keys;  // the texts it is drawn for, separated by blanks
    double width;      // of integrals and big shapes as a share of the height of "X", of others of its width
    double stroke = 0; // as a share of the height
    std::span<const Step> steps = {};
    // Pixels added to the x of each step; y is left alone.
    double shift = 0;
    void (*shape)(const Canvas&) = nullptr;
    int detail = 0; // how many primes or signs, which heads
    Decoration decoration = Decoration::None;
    bool mirrored = false;
    bool wholeStroke = false;  // strokes of whole pixels
    bool paddedLetter = false; // sized by "X" with the room of an operator
};

namespace {

constexpr auto M = Step::Move;
constexpr auto L = Step::Line;
constexpr auto C = Step::Control;

// y grows downwards and the last number counts insets. In a box 20 wide and 10 high with an inset
// of 2, the hat starts at (2, 7.5), peaks at (10, 4) and ends at (18, 7.5).
constexpr Step Hat[] = {{M, 0, .75, 1}, {L, .5, .4}, {L, 1, .75, -1}};
constexpr Step Tilde[] = {{M, 0, .6}, {C, .25, .8}, {L, .5, .6}, {C, .75, .3}, {L, 1, .6}};
constexpr Step Smile[] = {{M, 0, .6}, {C, .5, 1}, {L, 1, .6}};
constexpr Step Frown[] = {{M, 0, .8}, {C, .5, .2}, {L, 1, .8}};
constexpr Step UnderParenthesis[] = {{M, 0, .1}, {C, .5, .5}, {L, 1, .1}};
constexpr Step OverBracket[] = {{M, 0, .8, 1}, {L, 0, .5, 1}, {L, 1, .5, -1}, {L, 1, .8, -1}};
constexpr Step UnderBracket[] = {{M, 0, .2, 1}, {L, 0, .5, 1}, {L, 1, .5, -1}, {L, 1, .2, -1}};
// A C is the control point of the curve that ends at the L after it. The brace is thus four
// curves: two up into the tip, two down from it.
constexpr Step OverBrace[] = {{M, 0, .8},  {C, 0, .6},   {L, .25, .6}, {C, .5, .6}, {L, .5, .4},
                              {C, .5, .6}, {L, .75, .6}, {C, 1, .6},   {L, 1, .8}};
constexpr Step UnderBrace[] = {{M, 0, .2},  {C, 0, .4},   {L, .25, .4}, {C, .5, .4}, {L, .5, .6},
                               {C, .5, .4}, {L, .75, .4}, {C, 1, .4},   {L, 1, .2}};

// A Move lifts the pen, so one array can hold separate strokes: here two lines meeting at the
// left, then the slash across them.
constexpr Step NotLess[] = {{M, .75, .65}, {L, .25, .5}, {L, .75, .35}, {M, .75, .1}, {L, .25, .9}};
constexpr Step NotGreater[] = {{M, .25, .65}, {L, .75, .5}, {L, .25, .35}, {M, .75, .1}, {L, .25, .9}};
constexpr Step NotLessEqual[] = {{M, .8, .15}, {L, .2, .35}, {L, .8, .55}, {M, .2, .6}, {L, .8, .6},
                                 {M, .2, .75}, {L, .8, .75}, {M, .75, .1}, {L, .25, .9}};
constexpr Step NotGreaterEqual[] = {{M, .2, .15}, {L, .8, .35}, {L, .2, .55}, {M, .2, .6}, {L, .8, .6},
                                    {M, .2, .75}, {L, .8, .75}, {M, .75, .1}, {L, .25, .9}};
constexpr Step NotMuchLess[] = {{M, .5, .75}, {L, .2, .5},   {L, .5, .25}, {M, .74, .75},
                                {L, .44, .5}, {L, .74, .25}, {M, .7, .1},  {L, .2, .9}};
constexpr Step NotMuchGreater[] = {{M, .2, .75}, {L, .5, .5},   {L, .2, .25}, {M, .44, .75},
                                   {L, .74, .5}, {L, .44, .25}, {M, .7, .1},  {L, .2, .9}};
constexpr Step VeryMuchLess[] = {{M, .45, .7}, {L, .05, .5}, {L, .45, .3}, {M, .7, .7}, {L, .3, .5},
                                 {L, .7, .3},  {M, .95, .7}, {L, .55, .5}, {L, .95, .3}};
constexpr Step VeryMuchGreater[] = {{M, .05, .7}, {L, .45, .5}, {L, .05, .3}, {M, .3, .7}, {L, .7, .5},
                                    {L, .3, .3},  {M, .55, .7}, {L, .95, .5}, {L, .55, .3}};
constexpr Step Parallel[] = {{M, 1 / 3., .2}, {L, 1 / 3., .8}, {M, 2 / 3., .2}, {L, 2 / 3., .8}};
constexpr Step RightAngle[] = {{M, .1, .24}, {L, .1, .71}, {L, .75, .71},
                               {M, .1, .5},  {L, .42, .5}, {L, .42, .71}};
// The bars use insets, the upright does not. With the inset of 3 and the shift of 3 that this
// glyph gets, the bars run from 6 pixels after the left edge to the right edge.
constexpr Step MinusPlus[] = {{M, 0, .3, 1},  {L, 1, .3, -1}, {M, 0, .5, 1},
                              {L, 1, .5, -1}, {M, .5, .3},    {L, .5, .7}};

constexpr Glyph integral(const char* keys, int count, Decoration decoration = Decoration::None,
                         bool mirrored = false)
{
    // The width is that of a single sign; calculate adds a step for each further one.
    return {.kind = Glyph::Integral,
            .keys = keys,
            .width = .4,
            .detail = count,
            .decoration = decoration,
            .mirrored = mirrored};
}

constexpr Glyph big(const char* keys, void (*shape)(const Canvas&), double width)
{
    return {.kind = Glyph::BigShape, .keys = keys, .width = width, .shape = shape};
}

constexpr Glyph prime(const char* keys, int count)
{
    return {.kind = Glyph::Prime, .keys = keys, .width = count / 3., .detail = count};
}

constexpr Glyph lineWith(const char* keys, int heads)
{
    return {.kind = Glyph::Line, .keys = keys, .width = 1.5, .detail = heads};
}

// Accents and braces, which stretch and so need no width of their own.
constexpr Glyph accent(const char* keys, std::span<const Step> steps)
{
    return {.kind = Glyph::Strokes, .keys = keys, .width = 1, .stroke = .1, .steps = steps};
}

constexpr Glyph relation(const char* keys, double width, double stroke, double shift,
                         std::span<const Step> steps)
{
    return {
        .kind = Glyph::Shape, .keys = keys, .width = width, .stroke = stroke, .steps = steps, .shift = shift};
}

constexpr Glyph notMuchLess()
{
    Glyph glyph = relation("&NotLessLess;", 1.3, .048, 3, NotMuchLess);
    glyph.wholeStroke = true;
    return glyph;
}

constexpr Glyph minusPlus()
{
    Glyph glyph = relation("&mnplus;", .7, .04, 3, MinusPlus);
    glyph.paddedLetter = true;
    return glyph;
}

constexpr Glyph circled(const char* keys, void (*shape)(const Canvas&))
{
    return {.kind = Glyph::Shape, .keys = keys, .width = .84, .shape = shape};
}

constexpr Glyph Glyphs[] = {
    integral("&Integral; \u222B", 1),
    integral("&Int;", 2),
    integral("&tint;", 3),
    integral("&qint;", 4),
    integral("&oint;", 1, Decoration::Circle),
    integral("&Conint;", 2, Decoration::WideCircle),
    integral("&Cconint;", 3, Decoration::WidestCircle),
    integral("&cwconint;", 1, Decoration::CircleDown),
    integral("&awconint;", 1, Decoration::CircleUp),
    integral("&awint;", 1, Decoration::LowerHalfUp),
    integral("&cwint;", 1, Decoration::UpperHalfDown),
    integral("&fpartint;", 1, Decoration::Bar),
    integral("&aIntegral;", 1, Decoration::None, true),
    integral("&aInt;", 2, Decoration::None, true),
    integral("&atint;", 3, Decoration::None, true),
    big("&sum; \u2211", sum, 4 / 9.),
    big("&prod; \u220F", product, 2 / 3.),
    big("&coprod;", coproduct, 2 / 3.),
    big("&Intersection;", intersection, 2 / 3.),
    big("&Union;", unite, 2 / 3.),
    prime("&prime;", 1),
    prime("&Prime;", 2),
    prime("&tprime;", 3),
    lineWith("&OverBar; &UnderBar;", NoHead),
    lineWith("&rarr; \u2192", RightUpper | RightLower),
    lineWith("&larr; \u2190", LeftUpper | LeftLower),
    lineWith("&harr; \u2194", RightUpper | RightLower | LeftUpper | LeftLower),
    lineWith("&rharu;", RightUpper),
    lineWith("&lharu;", LeftUpper),
    accent("&Hat;", Hat),
    accent("&Tilde;", Tilde),
    accent("&frown;", Frown),
    accent("&smile;", Smile),
    accent("&UnderParenthesis;", UnderParenthesis),
    accent("&OverBrace;", OverBrace),
    accent("&UnderBrace;", UnderBrace),
    accent("&OverBracket;", OverBracket),
    accent("&UnderBracket;", UnderBracket),
    relation("&nless;", 1.3, .03, 3, NotLess),
    relation("&ngtr;", 1.3, .04, 3, NotGreater),
    relation("&nleqq;", 1.3, .03, 3, NotLessEqual),
    relation("&ngeqq;", 1.3, .04, 3, NotGreaterEqual),
    notMuchLess(),
    relation("&NotGreaterGreater;", 1.3, .06, 3, NotMuchGreater),
    relation("&Ll;", 1.6, .04, 0, VeryMuchLess),
    relation("&Gg;", 1.6, .04, 0, VeryMuchGreater),
    relation("&par;", 1, .04, 3, Parallel),
    relation("&vangrt; \u299C", 1, .05, 3, RightAngle),
    minusPlus(),
    circled("&CircleMinus;", circledMinus),
    circled("&CircleTimes;", circledTimes),
};

QHash<QString, const Glyph*> glyphTable()
{
    // The pointers stay valid because Glyphs has static storage. A key listed twice would lead to
    // the later glyph, as insert replaces, and two blanks in a row would add an empty key.
    QHash<QString, const Glyph*> table;
    for (const Glyph& glyph : Glyphs)
        for (const QString& key : QString::fromUtf8(glyph.keys).split(' '))
            table.insert(key, &glyph);
    return table;
}

// Signs of a multiple integral stand this far apart; mirrored ones need more.
double integralStep(const Glyph& glyph, double height)
{
    // At a height of 40 the step is 4, or 5.4 when mirrored.
    return glyph.mirrored ? 0.11 * height + 1 : 0.1 * height;
}

} // namespace

GlyphBox::GlyphBox(const Glyph& glyph)
    : m_glyph(glyph)
{
}

void GlyphBox::copyParentStyle(const Style& parent)
{
    // The base call comes first, so that the extra size is added to the style it leaves. calculate
    // then measures "X" in the larger style.
    Box::copyParentStyle(parent);
    if (m_glyph.kind == Glyph::Integral)
        style.size += 8;
    if (m_glyph.kind == Glyph::BigShape)
        style.size += 3;
}

void GlyphBox::calculate(const Setting& setting)
{
    height = getHeight(setting.measure, style, "X");
    top = -height / 2;
    // Sized by the height alone, with the inset left at 0. A double integral 40 high is 0.4 * 40 +
    // 4 = 20 wide.
    if (m_glyph.kind == Glyph::Integral || m_glyph.kind == Glyph::BigShape) {
        width = m_glyph.width * height;
        if (m_glyph.detail > 1)
            width += (m_glyph.detail - 1) * integralStep(m_glyph, height);
        return;
    }
    const double letter = getWidth(setting.measure, style, "X");
    width = m_glyph.width * letter;
    // Taken before minsize or stretchTo widens a line, so the barbs of a long arrow stay as small
    // as those of a short one.
    m_inset = 0.1 * (m_glyph.kind == Glyph::Line ? width : letter);
    // minsize can only widen: 3 with an "X" of 10 gives 30 in place of 15.
    if (m_glyph.kind == Glyph::Line && minsize > -1)
        width = qMax(width, minsize * letter);
    if (m_glyph.paddedLetter) {
        width = m_glyph.width * getWidthAdjusted(setting.measure, style, "X", 8);
        m_inset = 3;
    }
}

// Widens accents to the parent's width, and lines too unless stretchy is off. Glyphs of other
// kinds, or already wide enough, are left alone.
void GlyphBox::stretchTo(double parentWidth, const Setting& setting)
{
    const bool isLine = m_glyph.kind == Glyph::Line;
    if (parentWidth <= width || !(isLine ? stretchy : m_glyph.kind == Glyph::Strokes))
        return;
    width = parentWidth;
    if (isLine) {
        // Lines get whole pixels, up to maxsize: with 5 and an "X" of 10, a parent of 100.6 gives
        // a line of 50.
        width = int(parentWidth);
        if (maxsize > -1)
            width = qMin(width, double(int(maxsize * getWidth(setting.measure, style, "X"))));
    }
    left = (parentWidth - width) / 2 - origin.x();
}

void GlyphBox::changeSizeFromParent(Box& parent, const Box& row)
{
    if (m_glyph.kind != Glyph::Integral && m_glyph.kind != Glyph::BigShape)
        return;
    const auto isParent = [&](const auto& part) { return part.get() == &parent; };
    // Finds the parent by its address. If it is not in the row, or is the last part, the height
    // stays as it is.
    const auto found = std::ranges::find_if(row.parts, isParent);
    if (found != row.parts.end() && std::next(found) != row.parts.end())
        resizeFromParent(parent, **std::next(found));
    // Reached whether or not the sign has grown. Growing leaves the width alone, so the quarter is
    // the same either way.
    if (auto* scripted = dynamic_cast<SideScriptBox*>(&parent); scripted && m_glyph.kind == Glyph::Integral)
        scripted->drawInSubscript(width / 4);
}

// Grows sign and parent by 0.8 of the smaller overhang, equally up and down, so the middle stays
// in place. With the parent from -10 to 10 and its neighbour from -30 to 20, the overhangs are 20
// and 10, and the parent ends up from -18 to 18.
void GlyphBox::resizeFromParent(Box& parent, const Box& next)
{
    constexpr double share = 0.8;
    const double above = (parent.origin.y() + parent.top) - (next.origin.y() + next.top);
    const double below = (next.origin.y() + next.bottom()) - (parent.origin.y() + parent.bottom());
    // A neighbour that overhangs on one side only changes nothing.
    if (above <= 0 || below <= 0)
        return;
    const double growth = share * qMin(above, below);
    for (Box* box : {&parent, static_cast<Box*>(this)}) {
        box->top -= growth;
        box->height += 2 * growth;
    }
    parent.moveMyChildren();
}

void GlyphBox::draw(Drawing& drawing, const QPointF& at) const
{
    const Canvas canvas{drawing, {at.x() + left, at.y() + top, width, height}, m_inset, color()};
    switch (m_glyph.kind) {
    case Glyph::Integral:
        integrals(canvas, m_glyph.detail, integralStep(m_glyph, height), m_glyph.decoration,
                  m_glyph.mirrored);
        return;
    case Glyph::Line:
        arrow(canvas, m_glyph.detail);
        return;
    case Glyph::Prime:
        primes(canvas, m_glyph.detail);
        return;
    default:
        break;
    }
    // What remains either has a function of its own or is made of steps.
    if (m_glyph.shape) {
        m_glyph.shape(canvas);
        return;
    }
    const double thickness = m_glyph.stroke * height;
    strokeSteps(canvas, m_glyph.steps, m_glyph.wholeStroke ? std::floor(thickness + 0.5) : thickness,
                m_glyph.shift);
}

std::unique_ptr<Box> getOBox(const QString& text, bool rtl)
{
    static const QHash<QString, const Glyph*> glyphs = glyphTable();
    // The small dots of fonts are hardly seen over a digit.
    static const QHash<QString, QString> dots{{"\u02D9", "\u2022"},
                                              {"\u0307", "\u2022"},
                                              {"&ddot;", "\u2022\u2022"},
                                              {"&TripleDot;", "\u2022\u2022\u2022"}};
    const QString known = replaceWithKnownCode(text);
    if (const Glyph* glyph = glyphs.value(known))
        return std::make_unique<GlyphBox>(*glyph);
    const QString shown = replaceAllCode(text);
    // Dots are looked up under both spellings, the known code first; other text is shown as
    // replaceAllCode returns it.
    return plainOperator(dots.value(known, dots.value(shown, shown)), rtl);
}

} // namespace formula
