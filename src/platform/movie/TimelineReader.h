#pragma once

#include "platform/movie/Movie.h"
#include "platform/movie/Records.h"

#include <map>

namespace movie {

// Stands for a character that a placement names by its symbol; those names may be exported later in the file.
class SymbolReferences
{
public:
    int add(const QString& name);
    // Puts the real numbers in place.
    void resolve(Timeline& timeline, const Movie& movie) const;

private:
    QStringList m_names;
};

// Follows the tags that place, change and remove instances, and keeps what each frame shows.
class TimelineReader
{
public:
    TimelineReader(SymbolReferences& references, Budget& budget);

    // Other tags are ignored.
    void readTag(int code, ByteReader in);
    bool hasFrames() const { return !m_timeline.frames.isEmpty(); }
    Timeline finish();

private:
    void place(const Instance& instance);
    void readPlacement(ByteReader& in, bool extended);
    void remove(int depth);
    void showFrame();

    SymbolReferences& m_references;
    Budget& m_budget;
    Timeline m_timeline;
    std::map<int, int> m_shown; // depth → index of the instance
    Frame m_frame;
    int m_births = 0;
    bool m_changed = false;
};

// A button's up state as a timeline of one frame. `records` receives, for each record of the button in file
// order, the index of its instance or -1.
Timeline readButton(ByteReader& in, bool extended, QList<int>& records, Budget& budget);

} // namespace movie
