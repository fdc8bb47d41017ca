#pragma once

#include "widgets/DragAndDrop/DDTypeDefault.h"

namespace widgets {

// A row of coloured shapes with gaps, to be filled from a supply that never runs out. The answer is the
// number of the shape in each gap, as "3,1,2".
class DDType77 : public DDTypeDefault
{
public:
    using DDTypeDefault::DDTypeDefault;

    void initialise() override;
    QString getAnswer() const override;
    bool okToSubmit() const override { return isEveryZoneFilled(); }
    void showReviewPage(const QString& answer) override;
    void showStepAnswer(bool correct, const QString& answer) override;
    void showCorrectAnswerStep(const QString& text) override;
    const render::SubTypeOperations& operations() const override;

private:
    // How many data at the end stand for no shape of the supply.
    void setShapeDataOffset(int offset) { m_shapeDataOffset = offset; }
    // Shape 0 is the gap.
    std::unique_ptr<DisplayObject> picture(const QString& shape) const;
    void addPattern();
    const DropItem& addShape(const QString& shape, QPointF position);

    int m_shapeDataOffset = 0;
};

} // namespace widgets
