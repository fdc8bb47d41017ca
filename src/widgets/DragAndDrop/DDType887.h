#pragma once

#include "widgets/DragAndDrop/DDTypeDefault.h"

namespace render {
class CustomInput;
} // namespace render

namespace widgets {

// A tree that branches twice, with a box for a number on each branch, and beside it the page's answer box for
// the final value. Each number can be used in several boxes. The answer gives the boxes in tenths and then
// the final value, as "5,5,3,7,2,8,0.15".
class DDType887 : public DDTypeDefault
{
public:
    using DDTypeDefault::DDTypeDefault;

    void initialise() override;
    QString getAnswer() const override;
    bool okToSubmit() const override;
    void showReviewPage(const QString& answer) override;
    void showStepAnswer(bool, const QString&) override {}
    const render::SubTypeOperations& operations() const override;

private:
    // The last answer box of the page.
    render::CustomInput* answerBox() const;
    void addTree();
    DropItem& addButton(const QString& label, QPointF position);
    void submission();
    void setInputAnswer();
    void markAnswers();
};

} // namespace widgets
