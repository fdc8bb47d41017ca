/*
 * Finds the box around a character by walking down its timelines and uniting the boxes of the
 * instances shown, each mapped by its matrix. The public functions start a BoundsFinder per call,
 * whose Descent is shared by the whole walk and can cut it short.
 */
#include "platform/movie/Descent.h"
#include "platform/movie/MoviePainter.h"
#include "platform/movie/ShapePainter.h"
#include "platform/movie/TextPainter.h"

namespace movie {

namespace {

class BoundsFinder
{
public:
    explicit BoundsFinder(const Movie& movie)
        : m_movie(movie)
    {
    }

    QRectF of(int character, int age)
    {
        if (const Timeline* timeline = m_movie.timelineOf(character))
            return of(*timeline, age);
        if (const auto* shape = m_movie.find<Shape>(character))
            return shapeBounds(*shape);
        if (const auto* picture = m_movie.find<QImage>(character))
            return picture->rect();
        if (const auto* text = m_movie.find<StaticText>(character))
            return textBounds(*text, m_movie);
        if (const auto* field = m_movie.find<TextField>(character))
            return field->bounds;
        return {};
    }

    QRectF of(const Instance& instance, int age = 0)
    {
        // Number 0 would lead to the main timeline, which cannot stand on a timeline itself.
        // mapRect() gives an upright box, so a turned part may get more room than it fills.
        return instance.character > 0 ? instance.matrix.mapRect(of(instance.character, age)) : QRectF();
    }

private:
    QRectF of(const Timeline& timeline, int age)
    {
        QRectF bounds;
        // A refused descent counts as empty and must not be followed by leave().
        if (!m_descent.enter())
            return bounds;
        for (const int index : timeline.after(age).shown)
            bounds |= of(timeline.instances[index], timeline.ageOf(timeline.instances[index], age));
        m_descent.leave();
        return bounds;
    }

    const Movie& m_movie;
    Descent m_descent;
};

} // namespace

QRectF bounds(const Movie& movie, int character, int frame)
{
    return BoundsFinder(movie).of(character, movie.ageAt(character, frame));
}

QRectF bounds(const Movie& movie, const QList<Instance>& instances)
{
    BoundsFinder finder(movie);
    QRectF bounds;
    // Instances given this way are measured at age 0, as paint() draws them.
    for (const Instance& instance : instances)
        bounds |= finder.of(instance);
    return bounds;
}

} // namespace movie
