#pragma once

#include "widgets/DragAndDrop/DDTypeDefault.h"

namespace widgets {

// A diagram with long and short slots, and buttons of both kinds with texts or formulas to label it with. The
// answer is the number of the button in each slot, as "2;5;1". The question's subtype chooses the layout.
class DDType942 : public DDTypeDefault
{
public:
    using DDTypeDefault::DDTypeDefault;

    void initialise() override;
    QString getAnswer() const override;
    bool okToSubmit() const override { return isEveryZoneFilled(); }
    void showReviewPage(const QString& answer) override;
    void showStepAnswer(bool, const QString&) override {}
    const render::SubTypeOperations& operations() const override;

private:
    struct Layout;

    const Layout* layout() const;
    void addDiagram();
    // The button of that number, with its label.
    std::unique_ptr<DropItem> button(int number, QPointF position) const;
    void addButtons(int first, int last, int inRow, QPointF start);
    // Marks the buttons; beside each wrong one stands the right one, in green.
    void submission();
};

} // namespace widgets
