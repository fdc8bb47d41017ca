#pragma once

#include "platform/clips/Clip.h"
#include "platform/display/Component.h"

namespace render {

// Holds one clip of the asset library on a page. Names look into the clip, so that actions reach its parts.
class CustomMovieClip : public display::Component
{
    Q_OBJECT

public:
    // Takes the clip from where it stood and shows it in this size, from the holder's top left corner on.
    void hold(clips::Clip& clip, QSizeF size);
    // None while it is empty, or after another holder took the clip.
    clips::Clip* clip() const;

    DisplayObject* child(const QString& name) const override;
};

} // namespace render
