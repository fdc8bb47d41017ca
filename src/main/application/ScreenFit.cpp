/*
 * Works out how a layout designed for 1280 x 752 points is put on a given screen. The density
 * class is found first and decides between two ways: at 160 a pixel counts as a point and a small
 * screen shrinks the view, while at 240 and 320 pixels are divided into points and the scales stay
 * 1.
 */
#include "main/application/ScreenFit.h"

#include "platform/values/Trace.h"

#include <algorithm>
#include <cmath>

namespace application {

constexpr QSizeF designSize(1280, 752);

int densityClassOf(const device::Screen& screen)
{
    const int longSide = std::max(screen.pixels.width(), screen.pixels.height());
    const int shortSide = std::min(screen.pixels.width(), screen.pixels.height());
    const double inches = std::hypot(longSide, shortSide) / screen.dotsPerInch;
    values::Trace::log("Screen of ", QString::number(inches), " inches with ",
                       QString::number(screen.dotsPerInch), " dpi: ", longSide, " x ", shortSide, " = ",
                       longSide * shortSide, " pixels");
    // Both resolution and pixel count must be high: 2560 x 1600 at 300 dpi gives 320, but 2048 x
    // 1536 at 264 dpi falls through to 240.
    if (screen.dotsPerInch > 280 && (longSide >= 2400 || (longSide >= 2048 && shortSide >= 1536)))
        return 320;
    return screen.dotsPerInch > 200 && longSide >= 1920 ? 240 : 160;
}

// Screens that are nearly large enough keep their sharp pixels and lose a strip at the edge.
static double scaleFor(double available, double needed)
{
    const double ratio = available / needed;
    // A height of 720 for 752 is about 0.957, so the scale stays 1 and 32 points are cut off; 600
    // for 752 is about 0.798 and shrinks the view.
    return ratio < 0.92 ? ratio : 1;
}

ScreenFit::ScreenFit(const device::Screen& screen)
    : density(densityClassOf(screen))
{
    QSizeF pixels = screen.pixels;
    // Everything below compares width with width, so a portrait size is turned to landscape first.
    if (pixels.width() < pixels.height())
        pixels.transpose();
    isLargeScreen = density == 320 && pixels == QSizeF(2048, 1536);

    if (density == 160) {
        stageSize = pixels;
        // A screen larger than the design gives the view its full size, and the ratio is then 1.
        viewSize = pixels.expandedTo(designSize);
        scaleX = scaleFor(pixels.width(), viewSize.width());
        scaleY = scaleFor(pixels.height(), viewSize.height());
        return;
    }
    // Taking the smallest value keeps the stage at least as large as the design. For 1920 x 1200
    // at 240 the candidates are 1.5, 1.5 and about 1.6, so the stage has 1280 x 800 points.
    const double pixelsPerPoint = std::min(
        {density / 160.0, pixels.width() / designSize.width(), pixels.height() / designSize.height()});
    stageSize = viewSize = pixels / pixelsPerPoint;
}

} // namespace application
