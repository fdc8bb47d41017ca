#pragma once

#include "render/components/PageText.h"

namespace render {

// A button of a question page, with its picture behind the caption.
class SkinnableButton : public PageText
{
    Q_OBJECT

public:
    explicit SkinnableButton(const QString& css = {});

protected:
    double partsTop() const override;
};

} // namespace render
