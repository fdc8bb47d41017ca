#pragma once

#include "platform/display/Component.h"
#include "webview/WebViewBridge.h"

namespace webview {

// The base of what shows a web page that speaks with the application: the page lies over the window, in the
// middle of the area that this component stands in. Whoever moves that area places the page again.
class stageviewOrvendel : public display::Component
{
    Q_OBJECT

public:
    // The offset is left free around the page, in both directions together.
    stageviewOrvendel(std::unique_ptr<web::View> page, QSizeF size, QPointF offset = {20, 20},
                      const LinkedFolders& folders = LocalPages::Instance().prepare());

    WebViewBridge& bridge() { return m_bridge; }
    void positionStageWebView();
    // For pages that lie over the whole application: at the top left of its view, in this component's size.
    void placeOver(const display::DisplayObject& applicationView);

    // A still picture of the page in its place, over which the application can show something; or the page.
    // A page that is loading is shown until there is something to take a picture of.
    void showSnapshot();
    void showPage();

    // Hides the page too.
    void setVisible(bool visible) override;

protected:
    QRectF drawingArea() const override { return {{0, 0}, boxSize()}; }
    void draw(QPainter& painter) override;

private:
    WebViewBridge m_bridge;
    QPointF m_offset;
    QPixmap m_snapshot;
    bool m_waitsForSnapshot = false;
};

} // namespace webview
