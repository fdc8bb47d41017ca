/*
 * Draws a bar of coloured shares with a frame, a legend and a percentage scale, placed by one of
 * two fixed layouts. Shares and scale texts get names as they are added, and the highlighting
 * finds them again by these names. The chosen ones are held by weak pointers, so blinking and
 * recolouring skip what has since been removed. Scripts start the effects separately, once the
 * chart is drawn and the choice is made.
 */
#include "widgets/BarChart/BarChart.h"

#include "platform/display/ObjectTimer.h"
#include "platform/display/Tween.h"
#include "widgets/parts/Parts.h"

namespace widgets {

// Holds what differs between the normal chart and the one for support; measures common to both are
// constants below.
struct BarChart::Layout
{
    QPointF frame;
    double barY;    // its middle
    QPointF swatch; // of the first legend entry
    double swatchSide;
    QRectF name; // beside the middle of its swatch
    QPointF scale;
    QColor legendColour, scaleColour;
};

// The name's box begins at minus half its width, so that moving it by the middle of a swatch
// centres it there. The first swatch spans 140 to 175, its middle is 157.5, and the box goes from
// 82.5 to 232.5.
const BarChart::Layout& BarChart::normalLayout()
{
    static const Layout layout{.frame = {99, 160},
                               .barY = 210,
                               .swatch = {140, 350},
                               .swatchSide = 35,
                               .name = {-75, 365, 150, 50},
                               .scale = {77, 275},
                               .legendColour = QColor(0x33, 0x00, 0xFF),
                               .scaleColour = Qt::black};
    return layout;
}

// Everything moves up and the texts are white. The swatches are smaller, so the middle of the
// first one is at 186.
const BarChart::Layout& BarChart::supportLayout()
{
    static const Layout layout{.frame = {99, 50},
                               .barY = 100,
                               .swatch = {170, 215},
                               .swatchSide = 32,
                               .name = {-75, 230, 150, 30},
                               .scale = {78, 160},
                               .legendColour = Qt::white,
                               .scaleColour = Qt::white};
    return layout;
}

// At 5 points per cent a full bar runs from 100 to 600. The frame begins at 99 and is 502 wide,
// which leaves one point on either side; changing one of these numbers means changing the layouts
// too.
constexpr double barX = 100;
constexpr double pointsPerCent = 5;
constexpr double barHeight = 99;
const QList<QRgb> colours{0x00FFFF, 0xFF0000, 0x00FF00, 0x0000FF, 0xFF00FF,
                          0xFF9900, 0x993300, 0x999999, 0x993399};

// Boxes stand on the middle of their left side.
static display::DisplayObject& addCentredBox(display::DisplayObject& holder, QPointF position,
                                             const QSizeF& size, const QColor& colour)
{
    auto& box = holder.make<display::DisplayObject>();
    box.setPos(position);
    box.graphics().beginFill(colour);
    box.graphics().drawRect(0, -size.height() / 2, size.width(), size.height());
    return box;
}

void BarChart::initialise()
{
    clear();
    const Layout& layout = m_isSupport ? supportLayout() : normalLayout();
    auto& frame = make<DisplayObject>();
    frame.setPos(layout.frame);
    frame.graphics().lineStyle(2, m_isSupport ? Qt::white : QColor(0x22, 0x30, 0x4A));
    frame.graphics().drawRect(0, 0, 100 * pointsPerCent + 2, barHeight + 1);
    if (m_isSupport)
        addShade(frame);
    addShares(layout);
    addScale(layout);
    // This has to come last, since it looks up children that the two calls before it have named.
    chooseHighlights();
}

// Each share begins where the one before it ended: 20 and 30 per cent run from 100 to 200 and from
// 200 to 350. Lengths and positions are bounded so that odd quantities cannot grow without limit.
void BarChart::addShares(const Layout& layout)
{
    double x = barX;
    double legendX = layout.swatch.x();
    for (qsizetype i = 0; i < m_quantity.size(); ++i) {
        const double share = bounded(m_quantity.number(i) * pointsPerCent);
        // Names count from 1, as the numbers in the highlight parameters do.
        addCentredBox(*this, {x, layout.barY}, {share, barHeight}, m_colorCode.colour(i, colours))
            .setName("share" + QString::number(i + 1));
        x = bounded(x + share);
        // For support, a share without a colour of its own is still drawn but has no legend entry,
        // and the next entry takes its place.
        if (m_isSupport && m_colorCode.text(i).isEmpty())
            continue;
        addLegendEntry(layout, i, legendX);
        legendX += 110;
    }
}

void BarChart::addLegendEntry(const Layout& layout, qsizetype share, double x)
{
    const double side = layout.swatchSide;
    auto& entry = make<DisplayObject>();
    // For question type 2 the entry exists but is invisible.
    entry.setAlpha(m_questionType == 2 ? 0 : 1);
    addCentredBox(entry, {x, layout.swatch.y()}, {side, side}, m_colorCode.colour(share, colours));
    addText(entry, m_colorNames.text(share), layout.name.translated(x + side / 2, 0),
            {.colour = layout.legendColour, .isMiddle = true, .hasShade = m_isSupport});
}

// The texts are 50 apart, which is 10 per cent of the bar. Their boxes are 44 wide and begin at
// 77, so the first is centred on 99, the left edge of the frame. Their names run from percent0 to
// percent10.
void BarChart::addScale(const Layout& layout)
{
    for (int i = 0; i <= 10; ++i) {
        addText(*this, m_percent.text(i), QRectF(layout.scale + QPointF(50 * i, 0), QSizeF(44, 50)),
                {.size = 14, .colour = layout.scaleColour, .isMiddle = true, .hasShade = m_isSupport})
            .setName("percent" + QString::number(i));
    }
}

// The regions of level 2 are two pairs, as "1,3:5,7".
void BarChart::chooseHighlights()
{
    // Scripts can call this again after changing the parameters, without a new drawing, so the
    // former choice is dropped first.
    m_blinking.clear();
    m_chosenTexts.clear();
    if (!m_isSupport)
        return;
    // With the colon replaced, "1,3:5,7" becomes one list of four, and the texts percent1,
    // percent3, percent5 and percent7 are chosen in this order. The first two form the pair that
    // turns red first.
    const Texts regions(isDouble() ? QString(m_highlightRegion).replace(':', ',') : m_highlightRegion);
    for (qsizetype i = 0; i < (isDouble() ? 2 : 1); ++i)
        m_blinking.append(child("share" + QString::number(m_highlightText.number(i))));
    for (qsizetype i = 0; i < (isDouble() ? 4 : 2); ++i) {
        // An empty region gives the bare name "percent", which no text bears, so a null pointer
        // takes its place in the list and the pairs keep their positions.
        const QString name = regions.text(i).isEmpty() ? QString() : QString::number(regions.number(i));
        m_chosenTexts.append(find<controls::Label>("percent" + name));
    }
}

void BarChart::startHighLightRegions()
{
    for (const auto& share : m_blinking) {
        if (!share)
            continue;
        // Six steps of 0.6 seconds make three blinks, and the last step leaves the share opaque.
        QList<display::Tween> blinks;
        for (const double alpha : {0.2, 1.0, 0.2, 1.0, 0.2, 1.0})
            blinks.append({share, 0.6, {{"alpha", alpha}}});
        // A second call while a share still blinks starts over, instead of having two runs change
        // the same alpha.
        display::stopTweens(*share);
        display::play(blinks);
    }
}

// Red is read better without the shade.
static void colourTexts(const QList<QPointer<controls::Label>>& texts, const QColor& colour)
{
    for (const auto& text : texts) {
        if (!text)
            continue;
        text->setStyle("color", colour);
        // The old glow goes before a shade is added, so repeated calls do not pile them up.
        text->clearGlow();
        if (colour == Qt::white)
            addShade(*text);
    }
}

void BarChart::HighLighTextRed()
{
    // The second pair is empty except at level 2, and mid() also copes with an empty list. The
    // timer gets its own copy, as the member may be filled anew before it fires.
    const auto later = m_chosenTexts.mid(2);
    colourTexts(m_chosenTexts.mid(0, 2), Qt::red);
    colourTexts(later, Qt::white);
    // By then the chart may show the next question.
    display::after(*this, 1500, [later] { colourTexts(later, Qt::red); });
}

void BarChart::HighLighTextWhite()
{
    colourTexts(m_chosenTexts, Qt::white);
}

// New highlight parameters have no effect until the choice is made again, by a set-up or by
// initialiseForSupport.
const display::PropertyTable& BarChart::properties() const
{
    static const auto table = display::PropertyTable(baseProperties())
                                  .field("quantity", &BarChart::m_quantity)
                                  .field("colorCode", &BarChart::m_colorCode)
                                  .field("colorNames", &BarChart::m_colorNames)
                                  .field("percent", &BarChart::m_percent)
                                  .field("questionType", &BarChart::m_questionType)
                                  .field("isSupport", &BarChart::m_isSupport)
                                  .field("level", &BarChart::m_level)
                                  .field("highlightRegion", &BarChart::m_highlightRegion)
                                  .field("highlightText", &BarChart::m_highlightText)
                                  .operation("startHighLightRegions", &BarChart::startHighLightRegions)
                                  .operation("HighLighTextRed", &BarChart::HighLighTextRed)
                                  .operation("HighLighTextWhite", &BarChart::HighLighTextWhite)
                                  .operation("initialiseForSupport", &BarChart::chooseHighlights);
    return table;
}

} // namespace widgets
