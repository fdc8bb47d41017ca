#pragma once

#include "platform/clips/Clip.h"
#include "render/components/CustomUIComponent.h"

namespace render {

// Holds one clip of the asset library on a page. Names look into the clip, so that actions reach its parts.
// Touches count where the clip is drawn, and a little beside it.
class CustomMovieClip : public CustomUIComponent
{
    Q_OBJECT

public:
    CustomMovieClip();

    // None while it is empty, or after another holder took the clip.
    clips::Clip* clip() const { return qobject_cast<clips::Clip*>(content()); }

    DisplayObject* child(const QString& name) const override;
    QRectF contentBounds() const override;

protected:
    void align() override;
};

} // namespace render
