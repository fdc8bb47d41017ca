/*
 * Turns the tags of a movie into a Timeline. Placements append to one growing list of instances,
 * m_shown maps each occupied depth to an index in that list, and a show-frame tag copies those
 * indices, in order of depth, into a frame. A change appends an altered copy instead of touching
 * the old instance, so earlier frames keep what they showed. Tags must come in file order, then
 * finish() hands out the timeline. Characters placed by symbol name carry negative numbers until
 * SymbolReferences::resolve() replaces them. Button records take a path of their own into a single
 * frame.
 */
#include "platform/movie/TimelineReader.h"

namespace movie {

namespace {

constexpr int noCharacter = -1;

enum Tag {
    ShowFrame = 1,
    PlaceObject = 4,
    RemoveObject = 5,
    PlaceObject2 = 26,
    RemoveObject2 = 28,
    FrameLabel = 43,
    PlaceObject3 = 70
};

// The file counts modes from 1, the enumeration from 0: 1 gives BlendMode(0) and 14 gives
// BlendMode(13). Zero and anything above 14 become Normal.
BlendMode readBlendMode(ByteReader& in)
{
    const int mode = in.u8();
    return mode >= 1 && mode <= 14 ? BlendMode(mode - 1) : BlendMode::Normal;
}

} // namespace

// The first name gets -1, the second -2, so these never meet the unsigned 16-bit numbers of real
// characters.
int SymbolReferences::add(const QString& name)
{
    m_names.append(name);
    return -int(m_names.size());
}

void SymbolReferences::resolve(Timeline& timeline, const Movie& movie) const
{
    for (Instance& instance : timeline.instances) {
        if (instance.character >= 0)
            continue;
        // Undoes the numbering of add(): -1 leads to index 0, -2 to index 1. An unknown name
        // becomes -1 too, which a second pass would take for the first name, so resolve a timeline
        // only once.
        instance.character = movie.symbols.value(m_names[-instance.character - 1], noCharacter);
    }
}

TimelineReader::TimelineReader(SymbolReferences& references, Budget& budget)
    : m_references(references)
    , m_budget(budget)
{
}

void TimelineReader::readTag(int code, ByteReader in)
{
    switch (code) {
    case ShowFrame:
        showFrame();
        break;
    case FrameLabel:
        m_frame.label = in.text();
        break;
    case PlaceObject: {
        Instance instance;
        instance.character = in.u16();
        instance.depth = in.u16();
        instance.matrix = readMatrix(in);
        if (!in.atEnd())
            instance.color = readColorTransform(in, Channels::Rgb);
        // This tag cannot change anything: where a depth is taken, the standing instance stays.
        if (in.ok() && !m_shown.contains(instance.depth))
            place(instance);
        break;
    }
    case PlaceObject2:
    case PlaceObject3:
        readPlacement(in, code == PlaceObject3);
        break;
    case RemoveObject:
        // Read only to get past the character number; removal goes by depth alone.
        in.u16();
        [[fallthrough]];
    case RemoveObject2:
        remove(in.u16());
        break;
    default:
        break;
    }
}

void TimelineReader::readPlacement(ByteReader& in, bool extended)
{
    enum First {
        Move = 1,
        HasCharacter = 2,
        HasMatrix = 4,
        HasColor = 8,
        HasRatio = 16,
        HasName = 32,
        HasClipDepth = 64
    };
    enum Second {
        HasFilters = 1,
        HasBlendMode = 2,
        HasCache = 4,
        HasSymbol = 8,
        IsPicture = 16,
        HasVisible = 32,
        HasBackground = 64
    };
    const int first = in.u8();
    const int second = extended ? in.u8() : 0;
    const int depth = in.u16();
    const auto standing = m_shown.find(depth);
    const bool moves = first & Move;
    // A move needs an instance at its depth, and a plain placement needs the depth to be free.
    // Otherwise the tag is dropped.
    if (moves != (standing != m_shown.end()))
        return;

    // A move starts from a copy, so whatever the flags leave out stays as it was.
    Instance instance = moves ? m_timeline.instances[standing->second] : Instance();
    instance.depth = depth;
    const bool hasSymbol = second & HasSymbol || (second & IsPicture && !(first & HasCharacter));
    const bool isNew = hasSymbol || first & HasCharacter;
    if (!moves && !isNew)
        return;
    // From here the fields are read in file order. Even one that is not used, such as the ratio,
    // must be consumed, or all that follow would be misread.
    if (hasSymbol)
        instance.character = m_references.add(in.text());
    if (first & HasCharacter)
        instance.character = in.u16();
    if (first & HasMatrix)
        instance.matrix = readMatrix(in);
    if (first & HasColor)
        instance.color = readColorTransform(in, Channels::Rgba);
    if (first & HasRatio)
        in.u16();
    // These two belong to a character for as long as it stands there.
    if (first & HasName) {
        const QString name = in.text();
        instance.name = isNew ? name : instance.name;
    }
    if (first & HasClipDepth) {
        const int clipDepth = in.u16();
        instance.clipDepth = isNew ? clipDepth : instance.clipDepth;
    }
    if (second & HasFilters)
        skipFilters(in);
    if (second & HasBlendMode)
        instance.blendMode = readBlendMode(in);
    if (second & HasCache && !in.atEnd())
        in.u8();
    if (second & HasVisible)
        instance.visible = in.u8() != 0;
    if (second & HasBackground)
        instance.background = readColor(in, Channels::Rgba);
    // The timeline is still untouched here, so a tag that breaks off is dropped as a whole.
    if (!in.ok())
        return;
    // A move that brings a new character counts as a new instance, with its own birth. Any other
    // move keeps birth and since from the copy.
    if (isNew)
        place(instance);
    else if (m_budget.takeParts(1)) {
        standing->second = int(m_timeline.instances.size());
        m_timeline.instances.append(instance);
        m_changed = true;
    }
}

void TimelineReader::place(const Instance& instance)
{
    if (!m_budget.takeParts(1))
        return;
    // The index is taken before the append, when the size is exactly where the instance will land.
    // Likewise since is the index of the frame being built: 3 when three are finished.
    m_shown[instance.depth] = int(m_timeline.instances.size());
    m_timeline.instances.append(instance);
    m_timeline.instances.last().birth = ++m_births;
    m_timeline.instances.last().since = int(m_timeline.frames.size());
    m_changed = true;
}

void TimelineReader::remove(int depth)
{
    // Removing from an empty depth erases nothing and so does not make the next frame build a new
    // list.
    m_changed |= m_shown.erase(depth) > 0;
}

void TimelineReader::showFrame()
{
    // Frames that show the same share one list.
    const bool budgeted = m_budget.takeParts(1 + (m_changed ? qint64(m_shown.size()) / 8 : 0));
    // Without a change m_frame still holds the list of the frame before, and appending it shares
    // that list. A rebuilt list of 80 instances costs 1 + 80 / 8 = 11 parts, an unchanged one
    // costs 1.
    if (m_changed && budgeted) {
        m_frame.shown.clear();
        for (const auto& [depth, index] : m_shown)
            m_frame.shown.append(index);
    }
    if (budgeted)
        m_timeline.frames.append(m_frame);
    // A label belongs to one frame only, while the shown list carries over.
    m_frame.label.clear();
    m_changed = false;
}

Timeline TimelineReader::finish()
{
    // Instances placed without any show-frame tag still get a frame. If the budget refuses that
    // one, an empty frame stands in, so a timeline has at least one.
    if (m_timeline.frames.isEmpty())
        showFrame();
    if (m_timeline.frames.isEmpty())
        m_timeline.frames.append(Frame());
    return std::exchange(m_timeline, {});
}

Timeline readButton(ByteReader& in, bool extended, QList<int>& records, Budget& budget)
{
    enum State { Up = 1, HasFilters = 16, HasBlendMode = 32 };
    records.clear();
    Timeline timeline;
    // Records may share a depth; equal keys keep the order in which they were inserted, which is
    // that of the file.
    std::multimap<int, int> byDepth;
    // A flags byte of zero ends the records.
    while (const int flags = in.u8()) {
        Instance instance;
        instance.character = in.u16();
        instance.depth = in.u16();
        instance.matrix = readMatrix(in);
        if (extended)
            instance.color = readColorTransform(in, Channels::Rgba);
        if (extended && flags & HasFilters)
            skipFilters(in);
        if (extended && flags & HasBlendMode)
            instance.blendMode = readBlendMode(in);
        if (!in.ok() || !budget.takeParts(1))
            break;
        // Records that are up, not up and up again give 0, -1, 1.
        records.append(flags & Up ? int(timeline.instances.size()) : -1);
        if (flags & Up) {
            byDepth.emplace(instance.depth, int(timeline.instances.size()));
            timeline.instances.append(instance);
            timeline.instances.last().birth = int(timeline.instances.size());
        }
    }
    Frame up;
    for (const auto& [depth, index] : byDepth)
        up.shown.append(index);
    timeline.frames.append(up);
    return timeline;
}

} // namespace movie
