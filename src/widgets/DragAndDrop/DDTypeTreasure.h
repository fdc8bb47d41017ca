#pragma once

#include "widgets/DragAndDrop/DDTypeDefault.h"

namespace widgets {

// Coins are shared out among islands; the answer counts the coins on each, as "3,3".
class DDTypeTreasure : public DDTypeDefault
{
public:
    using DDTypeDefault::DDTypeDefault;

    QString getAnswer() const override;
    // Once every coin has its place.
    bool okToSubmit() const override;
    void showReviewPage(const QString& answer) override;
    void showStepAnswer(bool correct, const QString& answer) override;

protected:
    DropZone* zoneFor(const DropItem& item) const override { return freeZoneOrAreaUnder(item); }

private:
    QList<const DropArea*> islands() const;
    int coinsOn(const DropArea& island) const;
};

} // namespace widgets
