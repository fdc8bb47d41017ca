/*
 * Sets page text at the top left, with any number of lines.
 */
#include "render/components/PageLabel.h"

namespace render {

PageLabel::PageLabel(const QString& css)
    : PageText(css, {.textAlign = "left", .verticalAlign = "top", .mostLines = 0, .htmlSize = 28})
{
    setTouchBox(false);
}

} // namespace render
