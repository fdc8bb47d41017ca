/*
 * Sorts videos into a map by difficulty level and picks one for the level asked for.
 */
#include "player/videos/VideoModel.h"

#include "app/util/RandomNumberGenerator.h"

namespace player {

void VideoModel::createVideoList(const VideoList& videos)
{
    m_videos.clear();
    for (const auto& video : videos) {
        // Null entries and levels outside 1 to 4 are dropped.
        if (video && video->DifficultyLevel >= 1 && video->DifficultyLevel <= CONCEPTUAL)
            m_videos[video->DifficultyLevel].append(video->VideoId);
    }
    emit changed();
}

bool VideoModel::hasSupportVideos() const
{
    // Keys are sorted and 4 is the highest, so it comes first only when no other level has videos.
    return !m_videos.isEmpty() && m_videos.firstKey() != CONCEPTUAL;
}

std::optional<QString> VideoModel::videoFor(int level) const
{
    const QStringList list = videos(level);
    if (!list.isEmpty())
        return list[app::RandomNumberGenerator::integer(0, int(list.size()) - 1)];
    return hasSupportVideos() ? std::optional(m_videos.first().first()) : std::nullopt;
}

} // namespace player
