/*
 * Paints a list of instances from one movie and tells which points lie on them. setInstances()
 * works out the bounds at once but only drops the outlines, which the next hit test builds from
 * the new list.
 */
#include "platform/clips/Drawing.h"

#include "platform/movie/MoviePainter.h"
#include "platform/movie/Outlines.h"

namespace clips {

Drawing::Drawing(std::shared_ptr<const Artwork> artwork)
    : m_artwork(std::move(artwork))
{
    // Artwork has many edges and mostly moves as it is.
    setCached(true);
}

void Drawing::setInstances(const QList<movie::Instance>& instances)
{
    m_instances = instances;
    m_area = movie::bounds(m_artwork->movie(), instances);
    m_outlines.reset();
    drawingChanged();
}

void Drawing::draw(QPainter& painter)
{
    // The artwork goes first, so what the base class paints comes over it.
    movie::paint(painter, m_artwork->movie(), m_instances);
    DisplayObject::draw(painter);
}

QRectF Drawing::drawingArea() const
{
    return m_area | DisplayObject::drawingArea();
}

bool Drawing::drawingContains(QPointF point) const
{
    if (!m_outlines)
        m_outlines = movie::outlines(m_artwork->movie(), m_instances);
    const auto hit = [point](const QPainterPath& outline) { return outline.contains(point); };
    return std::ranges::any_of(*m_outlines, hit) || DisplayObject::drawingContains(point);
}

} // namespace clips
