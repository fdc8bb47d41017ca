/*
 * Turns the coins on the board into a list of counts, one for each island in the order of the
 * board's areas, and turns such a list back into placed coins or crosses. No count is stored: each
 * is taken anew from the zones that the items hold. Giving, reviewing and marking an answer
 * therefore agree only while they walk the islands in the same order.
 */
#include "widgets/DragAndDrop/DDTypeTreasure.h"

#include "platform/values/Numbers.h"

namespace widgets {

QList<const DropArea*> DDTypeTreasure::islands() const
{
    QList<const DropArea*> found;
    for (const DropArea& area : board().areas()) {
        if (area.isIsland)
            found.append(&area);
    }
    return found;
}

int DDTypeTreasure::coinsOn(const DropArea& island) const
{
    return int(std::ranges::count_if(board().items(), [&](const DropItem* item) {
        return item->zone && item->zone->dropArea == &island;
    }));
}

QString DDTypeTreasure::getAnswer() const
{
    QStringList counts;
    for (const DropArea* island : islands())
        counts.append(QString::number(coinsOn(*island)));
    return counts.join(',');
}

bool DDTypeTreasure::okToSubmit() const
{
    // A null zone counts as false, so one loose coin is enough to hold the answer back.
    return std::ranges::all_of(board().items(), &DropItem::zone);
}

static DropItem* lastUnmoved(const QList<DropItem*>& items)
{
    const auto found =
        std::find_if(items.rbegin(), items.rend(), [](const auto* item) { return !item->moved; });
    return found == items.rend() ? nullptr : *found;
}

static int count(const QString& entry)
{
    return numbers::toInt32(numbers::leadingInteger(entry));
}

void DDTypeTreasure::showReviewPage(const QString& answer)
{
    const auto islands = this->islands();
    const QStringList counts = answer.split(',');
    // The shorter list sets the end: with two islands, "3,3,1" leaves the 1 unread.
    for (qsizetype i = 0; i < std::min(islands.size(), counts.size()); ++i) {
        // Capped at the number of items, so a huge count cannot keep the loop running.
        const int coins = std::min<int>(count(counts[i]), int(board().items().size()));
        for (int coin = 0; coin < coins; ++coin) {
            if (DropItem* item = lastUnmoved(board().items()))
                moveItemToZone(freeZoneIn(*islands[i]), *item);
        }
    }
}

void DDTypeTreasure::showStepAnswer(bool, const QString& answer)
{
    const auto islands = this->islands();
    const QStringList counts = answer.split(',');
    for (qsizetype i = 0; i < std::min(islands.size(), counts.size()); ++i) {
        // Each island is judged alone: with "2,3,4" placed and "3,3,3" right, the first and third
        // are crossed out.
        if (coinsOn(*islands[i]) != count(counts[i]))
            board().crossOut(*islands[i]);
    }
}

} // namespace widgets
