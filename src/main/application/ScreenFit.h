#pragma once

#include "platform/device/Device.h"

#include <QSizeF>

namespace application {

// The class of a screen's density: 160, 240 or 320.
int densityClassOf(const device::Screen& screen);

// How the application, which is designed for 1280 x 752 points, fits a screen.
struct ScreenFit
{
    explicit ScreenFit(const device::Screen& screen);

    int density;
    QSizeF stageSize; // the screen in points, always wider than high
    QSizeF viewSize;  // of the root view in its own points
    double scaleX = 1;
    double scaleY = 1;
    bool isLargeScreen;
};

} // namespace application
