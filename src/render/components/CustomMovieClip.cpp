#include "render/components/CustomMovieClip.h"

namespace render {

CustomMovieClip::CustomMovieClip()
{
    setTouchBox(false);
    setTouchedAsWhole(true);
    setTouchMargin(12);
}

display::DisplayObject* CustomMovieClip::child(const QString& name) const
{
    return clip() ? clip()->child(name) : nullptr;
}

QRectF CustomMovieClip::contentBounds() const
{
    return clip() ? clip()->bounds() : CustomUIComponent::contentBounds();
}

// A clip may begin anywhere, and other frames elsewhere than the first: its origin is what the page places.
void CustomMovieClip::align()
{
    clip()->setPos(0, 0);
}

} // namespace render
