#pragma once

#include <QImage>
#include <QRectF>

class QGraphicsItem;
class QPainter;

namespace display {

class DisplayObject;

// Draws an object with its children into a transparent picture, without a scene.
class Snapshot
{
public:
    // No side is longer than this, whatever the scale.
    static constexpr int LongestSide = 4096;

    static QImage of(const DisplayObject& object, const QRectF& area, double scale);

private:
    static void paintFinished(const DisplayObject& object, QPainter& painter);
    static void paintContent(const DisplayObject& object, QPainter& painter);
    // Text fields and the like, which are no display objects.
    static void paintForeign(QGraphicsItem& item, QPainter& painter);
};

} // namespace display
