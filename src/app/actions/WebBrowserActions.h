#pragma once

#include "app/communication/util/ActionType.h"

#include <QRectF>

// Actions of the browser that shows a page over the login screen, and of the frame around the page.
namespace app::WebBrowserActions {

// Only addresses that come alone are shown.
inline constexpr ActionType<void(QString address, Optional<QString> second)> SHOW_BROWSER{"SHOW_BROWSER"};
inline constexpr ActionType<void()> HIDE_BROWSER{"HIDE_BROWSER"};
// Where pages lie from now on, in points of the stage.
inline constexpr ActionType<void(QRectF area)> INITIALIZE{"INITIALIZE"};
inline constexpr ActionType<void(bool show)> SHOW_BUSY_CURSOR{"WEBVIEW_SHOW_BUSY_CURSOR"};
// The frame, and whether the panels beneath take touches.
inline constexpr ActionType<void(Default<true> visible, Default<true> enablePanels)> SHOW_BROWSER_BG{
    "SHOW_BROWSER_BG"};

} // namespace app::WebBrowserActions
