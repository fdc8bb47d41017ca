#pragma once

#include "widgets/DragAndDrop/DDTypeDefault.h"

namespace widgets {

// Buttons with numbers are sorted into the left part, the right part and the overlap of two sets. The answer
// lists the numbers of each part in their order, as "3 9;4 8;12". The picture of the sets belongs to the
// page.
class DDType1075 : public DDTypeDefault
{
public:
    using DDTypeDefault::DDTypeDefault;

    void initialise() override;
    QString getAnswer() const override;
    bool okToSubmit() const override { return isAnyZoneFilled(); }
    void showReviewPage(const QString& answer) override;
    void showStepAnswer(bool, const QString&) override {}
    const render::SubTypeOperations& operations() const override;

protected:
    // The place or else the part below the middle of the button takes it, or none.
    DropZone* zoneFor(const DropItem& item) const override;

private:
    void addParts();
    void addButtons();
    // A tick for each button that lies in its part, a cross for all others.
    void submission();
};

} // namespace widgets
