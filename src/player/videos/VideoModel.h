#pragma once

#include "player/model/ActivityInfoModel.h"

namespace player {

// The support videos on offer, by level: 1 easy, 2 medium, 3 hard, 4 conceptual.
class VideoModel : public QObject
{
    Q_OBJECT

public:
    static constexpr int CONCEPTUAL = 4;

    // Takes the place of all that were there; none leaves nothing.
    void createVideoList(const VideoList& videos);
    void refresh() { createVideoList({}); }

    QStringList videos(int level) const { return m_videos.value(level); }
    bool hasSupportVideos() const;
    bool hasConceptualVideos() const { return m_videos.contains(CONCEPTUAL); }
    // One of the level by chance; where it has none, the first of the easiest level that has one.
    std::optional<QString> videoFor(int level) const;

signals:
    void changed();

private:
    QMap<int, QStringList> m_videos; // only levels that have some
};

} // namespace player
