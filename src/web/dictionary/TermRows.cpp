#include "web/dictionary/TermRows.h"

namespace dictionary {

void RelatedTermRow::draw(QPainter& painter)
{
    // A term without related ones has one empty name.
    if (!item().toString().isEmpty())
        stylePicture(isPressed() ? "downSkin" : "upSkin").draw(painter, drawingArea());
}

} // namespace dictionary
