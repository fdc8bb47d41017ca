#pragma once

#include "widgets/DragAndDrop/DDTypeDefault.h"

namespace widgets {

// A tool to measure with. It stays wherever it is put, and the answer is given elsewhere on the page.
class DDTypeRuler : public DDTypeDefault
{
public:
    using DDTypeDefault::DDTypeDefault;

    bool okToSubmit() const override { return true; }
    void handleDropItemMouseUp(DropItem& item) override { moveItemToZone(freeZoneOrAreaUnder(item), item); }
    void showReviewPage(const QString&) override {}
    void showStepAnswer(bool, const QString&) override {}
};

} // namespace widgets
