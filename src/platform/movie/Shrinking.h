#pragma once

#include <QImage>
#include <QTransform>

namespace movie {

// A picture that is to be drawn at less than half its size, with its pixels averaged down to about those of
// the screen: drawing it as it is would pick out single ones, which looks grainy. `toDevice` leads from the
// picture's pixels to the screen's; other pictures come back unchanged.
QImage shrunk(const QImage& picture, const QTransform& toDevice);

} // namespace movie
