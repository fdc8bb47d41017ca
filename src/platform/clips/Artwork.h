#pragma once

#include "platform/movie/Movie.h"
#include "platform/values/Result.h"

#include <QSet>
#include <memory>

namespace clips {

// One asset movie, read once and shown by any number of clips.
class Artwork
{
public:
    explicit Artwork(movie::Movie movie);
    static Result<std::shared_ptr<const Artwork>> read(const QByteArray& file);

    const movie::Movie& movie() const { return m_movie; }
    // Whether something inside this character has a name, in any frame, so that it can be reached and
    // changed.
    bool hasNamedParts(int character) const { return m_withNamedParts.contains(character); }

private:
    movie::Movie m_movie;
    QSet<int> m_withNamedParts;
};

} // namespace clips
