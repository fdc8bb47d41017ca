#pragma once

#include "platform/movie/Movie.h"

namespace movie {

// What a frame of a sprite shows, from back to front. Depths are given out in this order.
struct FrameContent
{
    QString label;
    QList<Instance> parts; // an instance with a clip depth masks so many parts after it
};

// Puts an asset movie together from characters, each made of earlier ones.
class MovieBuilder
{
public:
    // Give the number by which later characters use this one.
    int add(const Character& character);
    int addSprite(const QList<FrameContent>& frames);
    // Exports the character and places an instance of that name on the stage, beside the earlier ones.
    void exportSymbol(const QString& name, int character);

    const Movie& movie() const { return m_movie; }
    // The stage is as large as what stands on it.
    Movie finish();

private:
    Movie m_movie;
    QList<Instance> m_stage;
    QPointF m_next;
    double m_rowHeight = 0;
};

} // namespace movie
