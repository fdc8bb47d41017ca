/*
 * Reads a movie and works out once which of its characters contain a named part at any depth. The
 * constructor first notes which sprites hold which characters, then passes the mark upwards until
 * no new holder turns up.
 */
#include "platform/clips/Artwork.h"

#include "platform/movie/MovieReader.h"

namespace clips {

Artwork::Artwork(movie::Movie movie)
    : m_movie(std::move(movie))
{
    // From each sprite with a named part the mark goes on to the sprites that hold it.
    QMultiHash<int, int> holders;
    QList<int> marked;
    for (const auto& [id, character] : m_movie.characters.asKeyValueRange()) {
        const auto* timeline = std::get_if<movie::Timeline>(&character);
        if (!timeline)
            continue;
        // A set, so that a character placed many times in one sprite lists that sprite as its
        // holder once.
        QSet<int> held;
        for (const movie::Instance& instance : timeline->instances) {
            held.insert(instance.character);
            if (!instance.name.isEmpty() && !m_withNamedParts.contains(id)) {
                m_withNamedParts.insert(id);
                marked.append(id);
            }
        }
        for (const int part : held)
            holders.insert(part, id);
    }
    // With a name inside sprite 7, which sits in 5, which sits in 1, the marks go to 7, 5 and 1.
    // Skipping marked holders also ends the loop when sprites hold each other.
    while (!marked.isEmpty()) {
        for (const int holder : holders.values(marked.takeLast())) {
            if (m_withNamedParts.contains(holder))
                continue;
            m_withNamedParts.insert(holder);
            marked.append(holder);
        }
    }
}

Result<std::shared_ptr<const Artwork>> Artwork::read(const QByteArray& file)
{
    auto movie = movie::readMovie(file);
    if (!movie)
        return tl::unexpected(movie.error());
    return std::make_shared<const Artwork>(std::move(*movie));
}

} // namespace clips
