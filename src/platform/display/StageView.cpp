#include "platform/display/StageView.h"

#include "platform/values/EventLoopEntry.h"

#include <QMouseEvent>
#include <QPixmapCache>

namespace display {

StageView::StageView(Stage& stage, QWidget* parent)
    : QGraphicsView(parent)
    , m_stage(stage)
{
    // Once the default of 10 MB is full, cached drawings are slower than drawings without a cache.
    constexpr int pixmapCacheKilobytes = 160 * 1024;
    QPixmapCache::setCacheLimit(std::max(QPixmapCache::cacheLimit(), pixmapCacheKilobytes));

    m_scene.setItemIndexMethod(QGraphicsScene::NoIndex);
    m_scene.setSceneRect(stage.contentBounds());
    m_scene.addItem(&stage);
    setScene(&m_scene);
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    setOptimizationFlag(DontAdjustForAntialiasing);
    setMouseTracking(true);
    resize(stage.size().toSize());
}

StageView::~StageView()
{
    if (m_stage.scene() == &m_scene)
        m_scene.removeItem(&m_stage);
}

void StageView::resizeEvent(QResizeEvent* event)
{
    QGraphicsView::resizeEvent(event);
    // Not fitInView(), which leaves a margin and so blurs what could be shown point by point.
    const double scale = std::min(width() / m_stage.width(), height() / m_stage.height());
    setTransform(QTransform::fromScale(scale, scale));
}

// Text fields and other items that are no display objects get their events from the scene as well.
bool StageView::isForeignAt(QPointF position) const
{
    DisplayObject* hit = m_stage.pointer().objectAt(position);
    if (!hit)
        return false;
    const auto isHit = [&](const QGraphicsItem* item) {
        return !dynamic_cast<const DisplayObject*>(item) && item->isVisible() &&
               item->contains(item->mapFromScene(position));
    };
    return std::ranges::any_of(hit->childItems(), isHit);
}

void StageView::mousePressEvent(QMouseEvent* event)
{
    const QPointF position = mapToScene(event->pos());
    m_isForeignPress = isForeignAt(position);
    if (!m_isForeignPress)
        m_scene.setFocusItem(nullptr);
    if (event->button() == Qt::LeftButton)
        m_stage.pointer().press(position);
    m_isForeignPress = m_isForeignPress && m_stage.pointer().owner(); // somebody may have kept it
    if (m_isForeignPress)
        QGraphicsView::mousePressEvent(event);
    event->accept();
}

// The second press of a quick pair is a press like any other.
void StageView::mouseDoubleClickEvent(QMouseEvent* event)
{
    const QPointF position = mapToScene(event->pos());
    m_isForeignPress = isForeignAt(position);
    if (m_isForeignPress)
        QGraphicsView::mouseDoubleClickEvent(event);
    if (event->button() == Qt::LeftButton)
        m_stage.pointer().press(position);
    event->accept();
}

void StageView::mouseMoveEvent(QMouseEvent* event)
{
    const QPointF position = mapToScene(event->pos());
    if (m_isForeignPress || event->buttons() == Qt::NoButton)
        QGraphicsView::mouseMoveEvent(event);
    m_stage.pointer().move(position);
}

void StageView::mouseReleaseEvent(QMouseEvent* event)
{
    const QPointF position = mapToScene(event->pos());
    if (std::exchange(m_isForeignPress, false))
        QGraphicsView::mouseReleaseEvent(event);
    if (event->button() == Qt::LeftButton)
        m_stage.pointer().release(position);
    // A finger that was lifted is over nothing.
    if (event->source() != Qt::MouseEventNotSynthesized)
        m_stage.pointer().leave();
}

void StageView::leaveEvent(QEvent* event)
{
    m_stage.pointer().leave();
    QGraphicsView::leaveEvent(event);
}

// Text fields keep the focus while something covers them, and are typed into again afterwards.
bool StageView::isFocusReachable() const
{
    const QGraphicsItem* item = m_scene.focusItem();
    while (item && !dynamic_cast<const DisplayObject*>(item))
        item = item->parentItem();
    return item && m_stage.isReachable(dynamic_cast<const DisplayObject&>(*item));
}

void StageView::inputMethodEvent(QInputMethodEvent* event)
{
    if (isFocusReachable())
        QGraphicsView::inputMethodEvent(event);
}

void StageView::wheelEvent(QWheelEvent* event)
{
    DisplayObject* hit = m_stage.pointer().objectAt(mapToScene(event->position().toPoint()));
    if (hit)
        values::fromEventLoop([&] { hit->notify(Stage::WHEEL_TURNED, QPointF(event->angleDelta())); });
    event->accept();
}

void StageView::keyPressEvent(QKeyEvent* event)
{
    if (isFocusReachable())
        return QGraphicsView::keyPressEvent(event);
    event->ignore(); // the window may have a use for it too
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (isEnter && event->isAutoRepeat())
        return; // whoever holds it has not read what came up meanwhile
    values::fromEventLoop([&] { m_stage.pressKey(event->key(), event->text()); });
}

} // namespace display
