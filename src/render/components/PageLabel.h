#pragma once

#include "render/components/PageText.h"

namespace render {

// A label or question text of a page. It takes touches only where a page gives it an action.
class PageLabel : public PageText
{
    Q_OBJECT

public:
    explicit PageLabel(const QString& css = {});

protected:
    style::Picture skin() const override { return {}; }
};

} // namespace render
