#pragma once

#include "platform/values/Random.h"
#include "widgets/DragAndDrop/DDTypeDefault.h"

namespace widgets {

// Squares, some with a green circle, some with a place for a yellow one, of which there are as many as it
// takes. The answer is given elsewhere on the page.
class DDType1110 : public DDTypeDefault
{
public:
    using DDTypeDefault::DDTypeDefault;

    void initialise() override;
    bool okToSubmit() const override { return true; }
    void showReviewPage(const QString&) override {}
    void showStepAnswer(bool, const QString&) override {}
    const render::SubTypeOperations& operations() const override;

private:
    // Fills all places.
    void submission();
    DropItem& addYellowCircle();

    values::Random m_random;
};

} // namespace widgets
