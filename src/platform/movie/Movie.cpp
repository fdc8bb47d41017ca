/*
 * Answers which frame of a timeline is meant and how long its parts have been playing, with
 * numbers beyond the end clamped or wrapped.
 */
#include "platform/movie/Movie.h"

namespace movie {

const Frame& Timeline::at(int frame) const
{
    // Needs at least one frame: with none, the upper limit would be -1.
    return frames[std::clamp<qsizetype>(frame, 0, frames.size() - 1)];
}

// With 10 frames, a part placed in frame 3 has age 2 at age 25: 25 % 10 - 3.
int Timeline::ageOf(const Instance& part, int age) const
{
    // What stands there from the beginning plays on when its holder begins again.
    return part.since == 0 ? age : std::max(0, age % int(frames.size()) - part.since);
}

int Timeline::frameOf(const QString& label) const
{
    const auto found =
        std::find_if(frames.begin(), frames.end(), [&](const Frame& frame) { return frame.label == label; });
    return found == frames.end() ? -1 : int(found - frames.begin());
}

int Movie::ageAt(int character, int frame) const
{
    const Timeline* shown = timelineOf(character);
    const int count = shown ? int(shown->frames.size()) : 1;
    return count > 1 ? std::clamp(frame, 0, count - 1) : std::max(0, frame);
}

const Timeline* Movie::timelineOf(int character) const
{
    return character == mainTimeline ? &timeline : find<Timeline>(character);
}

} // namespace movie
