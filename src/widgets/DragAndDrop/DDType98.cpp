/*
 * Answers with the lower-case name of the zone that holds an item, and finds zones by name again,
 * whatever the case, to restore or mark an answer.
 */
#include "widgets/DragAndDrop/DDType98.h"

#include "model/language/Trace.h"

#include <ranges>

namespace widgets {

QString DDType98::getAnswer() const
{
    for (const DropZone& zone : board().zones()) {
        if (board().itemIn(zone))
            return zone.name.toLower();
    }
    return {};
}

void DDType98::showReviewPage(const QString& answer)
{
    // Searched from the end: if several zones share the name, the last one gets the item.
    for (const DropZone& zone : board().zones() | std::views::reverse) {
        if (zone.name.toLower() != answer.toLower())
            continue;
        if (board().items().isEmpty())
            return;
        DropItem& item = *board().items()[0];
        item.zone = &zone;
        item.moveMiddleTo(zone.box.center());
        return;
    }
    model::Trace::log("Error with DDType98 ", answer, " drop zone not found.");
}

void DDType98::showStepAnswer(bool correct, const QString& answer)
{
    if (correct)
        return;
    for (const DropZone& zone : board().zones()) {
        // The right zone is only pointed at; a cross goes below another zone that holds an item,
        // centred on it by the shift of 25.
        if (zone.name.toLower() == answer.toLower())
            board().pointAt(zone);
        else if (board().itemIn(zone))
            board().showVerdict(false, {zone.box.center().x() - 25, 560});
    }
}

} // namespace widgets
