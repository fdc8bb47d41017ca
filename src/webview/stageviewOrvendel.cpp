/*
 * Keeps a web page aligned with a display component and can swap it for a still picture. The page
 * is not painted by the component, so moving, hiding and showing are passed on to it by hand, and
 * draw paints only the picture.
 */
#include "webview/stageviewOrvendel.h"

namespace webview {

stageviewOrvendel::stageviewOrvendel(std::unique_ptr<web::View> page, QSizeF size, QPointF offset,
                                     const LinkedFolders& folders)
    : m_bridge(std::move(page), folders)
    , m_offset(offset)
{
    setSize(size.width(), size.height());
    // A failed load ends the waiting too, or a snapshot asked for during it would not come.
    for (const auto ended : {&web::View::loaded, &web::View::failed})
        connect(&m_bridge.view(), ended, this, [this] {
            if (m_waitsForSnapshot)
                showSnapshot();
        });
}

void stageviewOrvendel::positionStageWebView()
{
    if (!container())
        return;
    const QSizeF place(container()->width(), container()->height());
    // In an area 1000 wide, a page of 800 with an offset of 20 starts at (1000 - 800 - 20) / 2 =
    // 90.
    setPos((place.width() - boxSize().width() - m_offset.x()) / 2,
           (place.height() - boxSize().height() - m_offset.y()) / 2);
    m_bridge.view().placeWithin(globalTransform(), contentBounds());
}

void stageviewOrvendel::placeOver(const display::DisplayObject& applicationView)
{
    m_bridge.view().placeWithin(applicationView.globalTransform(), contentBounds());
}

void stageviewOrvendel::showSnapshot()
{
    // Still loading means waiting; the end of the load calls this again.
    m_waitsForSnapshot = m_bridge.view().isLoading();
    if (m_waitsForSnapshot)
        return;
    // Taken while the page is still visible, and only then is the page hidden.
    m_snapshot = m_bridge.view().snapshot();
    m_bridge.view().setVisible(false);
    drawingChanged();
}

void stageviewOrvendel::showPage()
{
    m_waitsForSnapshot = false;
    m_snapshot = {};
    m_bridge.view().setVisible(isVisible());
    drawingChanged();
}

void stageviewOrvendel::setVisible(bool visible)
{
    Component::setVisible(visible);
    // While the picture stands in for it, the page stays hidden even if the component is shown.
    m_bridge.view().setVisible(visible && m_snapshot.isNull());
}

void stageviewOrvendel::draw(QPainter& painter)
{
    if (!m_snapshot.isNull())
        painter.drawPixmap(contentBounds(), m_snapshot, QRectF(m_snapshot.rect()));
}

} // namespace webview
