#include "render/components/CustomMovieClip.h"

namespace render {

void CustomMovieClip::hold(clips::Clip& clip, QSizeF size)
{
    add(clip);
    if (size.width() > 0)
        clip.setSize(size.width(), size.height());
    clip.setPos(clip.pos() - clip.bounds().topLeft());
}

clips::Clip* CustomMovieClip::clip() const
{
    return children().isEmpty() ? nullptr : qobject_cast<clips::Clip*>(children().first());
}

display::DisplayObject* CustomMovieClip::child(const QString& name) const
{
    return clip() ? clip()->child(name) : nullptr;
}

} // namespace render
