/*
 * Arranges the parts of a group in rows, one row per turn of the loop in arrange(). A turn
 * collects the parts that fit the width, finds the baseline of the row's first formula, and then
 * sizes and places each part. The height of the tallest part carries over from row to row.
 */
#include "render/components/CustomFlowLayout.h"

#include "platform/controls/Label.h"
#include "platform/display/Group.h"
#include "render/components/FormulaPart.h"

#include <QFontMetricsF>

namespace render {

using display::DisplayObject;

constexpr double formulaLift = 2;

// The parts follow the size of their button and never ask for one.
QSizeF CustomFlowLayout::measure(const display::Group&) const
{
    return {0, 0};
}

// Of a text of one line that stands in the middle of such a height.
static double baselineOf(const controls::Label& label, double height)
{
    // Gives the distance from the top of the label to its baseline. For a height of 30, a font
    // height of 22.4 and an ascent of 18.2 it is 4 + 18 = 22.
    const QFontMetricsF metrics(label.font());
    return std::round((height - std::ceil(metrics.height())) / 2) + std::round(metrics.ascent());
}

// Texts stand in the middle of the row's height, on the line of the formula when there is one.
void CustomFlowLayout::arrange(display::Group& group, QSizeF size)
{
    const QList<DisplayObject*> parts = group.laidOutChildren();
    const double factor = alignment & Qt::AlignVCenter ? 0.5 : alignment & Qt::AlignBottom ? 1 : 0;
    double y = 0;
    double tallest = 0;
    for (qsizetype first = 0, end = 0; first < parts.size(); first = end) {
        // The first part is taken whatever its width, so every turn moves on.
        double rowWidth = parts[first]->preferredSize().width();
        tallest = std::max(tallest, parts[first]->preferredSize().height());
        for (end = first + 1; end < parts.size(); ++end) {
            const QSizeF next = parts[end]->preferredSize();
            // Counted before the width is tested, so the part that opens the next row already
            // raises this one.
            tallest = std::max(tallest, next.height());
            if (rowWidth + horizontalGap + next.width() > size.width())
                break;
            rowWidth += horizontalGap + next.width();
        }
        // At a height of 60, rows that start at parts 0 and 3 get 60 and then 20.
        const double room = size.height() / double(std::max<qsizetype>(1, first));
        // The free width is rounded before it is halved, so x may end on a half: 25 gives 12.5.
        double x = alignment & Qt::AlignHCenter ? std::round(size.width() - rowWidth) / 2
                   : alignment & Qt::AlignRight ? size.width() - rowWidth
                                                : 0;
        const auto topOf = [&](double height) { return y + std::round((room - height) * factor); };
        std::optional<double> baseline;
        for (DisplayObject* part : parts.sliced(first, end - first)) {
            // Must use the same top and lift as the placing below, or texts would miss the
            // formula's line.
            if (const auto* formula = qobject_cast<FormulaPart*>(part); formula && !baseline)
                baseline = topOf(formula->preferredSize().height()) - formulaLift + formula->baseline();
        }
        for (DisplayObject* part : parts.sliced(first, end - first)) {
            QSizeF partSize = part->preferredSize();
            double top = topOf(partSize.height()) - (qobject_cast<FormulaPart*>(part) ? formulaLift : 0);
            if (const auto* label = qobject_cast<controls::Label*>(part)) {
                // The label takes the full row height, and its baseline is worked out for that
                // same height.
                partSize.setHeight(tallest);
                top = baseline ? *baseline - baselineOf(*label, tallest) : topOf(tallest);
            }
            part->takeSize(partSize);
            part->setPos(x, top);
            x += horizontalGap + partSize.width();
        }
        y += tallest;
    }
}

} // namespace render
