#include "render/components/SkinnableButton.h"

namespace render {

SkinnableButton::SkinnableButton(const QString& css)
    : PageText(css, {.textAlign = "center", .verticalAlign = "middle", .mostLines = 1, .htmlSize = 23})
{
}

// The parts stand between the edges of the picture and sink with it.
double SkinnableButton::partsTop() const
{
    const double sunk = state() == State::Down ? styleNumber("pressDepth") : 0;
    const double lip = styleNumber("paddingBottom") - styleNumber("paddingTop");
    return sunk - lip / 2;
}

} // namespace render
