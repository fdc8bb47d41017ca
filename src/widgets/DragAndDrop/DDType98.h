#pragma once

#include "widgets/DragAndDrop/DDTypeDefault.h"

namespace widgets {

// One item goes onto one of several zones; the answer is the zone's name.
class DDType98 : public DDTypeDefault
{
public:
    using DDTypeDefault::DDTypeDefault;

    // Of the first zone that holds an item.
    QString getAnswer() const override;
    void showReviewPage(const QString& answer) override;
    void showStepAnswer(bool correct, const QString& answer) override;
};

} // namespace widgets
