#pragma once

#include "platform/display/Component.h"

namespace render {

// Holds what an image of a page shows. It is as large as that, and scales it when its size is written.
class CustomUIComponent : public display::Component
{
public:
    CustomUIComponent();

    enum class Scaling { FromOrigin, AboutMiddle };

    void hold(display::DisplayObject& content);
    // From then on it turns about the middle of what it holds, whatever size that has.
    void turnAboutMiddle(Scaling scaling);

    double width() const override;
    double height() const override;
    void setWidth(double width) override;
    void setHeight(double height) override;

protected:
    // None while it is empty.
    display::DisplayObject* content() const { return children().value(0); }
    // Puts what it holds in its place again after a change of size.
    virtual void align();

private:
    void contentResized();

    std::optional<Scaling> m_scaling; // once it turns about its middle
};

} // namespace render
