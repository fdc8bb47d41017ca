#include "platform/movie/Movie.h"

namespace movie {

const Frame& Timeline::at(int frame) const
{
    return frames[std::clamp<qsizetype>(frame, 0, frames.size() - 1)];
}

int Timeline::frameOf(const QString& label) const
{
    const auto found =
        std::find_if(frames.begin(), frames.end(), [&](const Frame& frame) { return frame.label == label; });
    return found == frames.end() ? -1 : int(found - frames.begin());
}

const Timeline* Movie::timelineOf(int character) const
{
    return character == mainTimeline ? &timeline : find<Timeline>(character);
}

} // namespace movie
