/*
 * Reads an unpacked file into a Movie. After a short header, FileReader goes through the tags in
 * order: some change the movie itself, the others are offered both to define(), which stores
 * characters by number, and to the reader of the main timeline. Fonts, tables and buttons must
 * therefore come before the tags that refer to them, while symbol references are collected and
 * resolved at the end. One Budget is shared by all readers and ends the reading when it is
 * exceeded.
 */
#include "platform/movie/MovieReader.h"

#include "platform/movie/PictureReader.h"
#include "platform/movie/ShapeReader.h"
#include "platform/movie/TextReader.h"
#include "platform/movie/TimelineReader.h"
#include "platform/movie/Unpack.h"

#include <optional>

namespace movie {

namespace {

enum TagCode {
    End = 0,
    DefineShape = 2,
    DefineBits = 6,
    DefineButton = 7,
    JpegTables = 8,
    SetBackgroundColor = 9,
    DefineFont = 10,
    DefineText = 11,
    DefineFontInfo = 13,
    DefineBitsLossless = 20,
    DefineBitsJpeg2 = 21,
    DefineShape2 = 22,
    DefineButtonColor = 23,
    DefineShape3 = 32,
    DefineText2 = 33,
    DefineButton2 = 34,
    DefineBitsJpeg3 = 35,
    DefineBitsLossless2 = 36,
    DefineEditText = 37,
    DefineSprite = 39,
    DefineMorphShape = 46,
    DefineFont2 = 48,
    ExportAssets = 56,
    DefineFontInfo2 = 62,
    DefineFont3 = 75,
    SymbolClass = 76,
    DefineScalingGrid = 78,
    DefineShape4 = 83,
    DefineMorphShape2 = 84,
    DefineBitsJpeg4 = 90,
};

struct Tag
{
    int code = End;
    ByteReader body;
};

// Nothing when the list breaks off or a tag claims to be longer than what is left.
std::optional<Tag> readTag(ByteReader& in)
{
    // The lower 6 bits hold the length, the rest the code: 579 is 9 × 64 + 3, so code 9 with 3
    // bytes. A length of 63 means that the real one follows in 32 bits.
    const int header = in.u16();
    qsizetype length = header & 63;
    if (length == 63)
        length = in.u32();
    const ByteReader body = in.slice(length);
    return in.ok() ? std::optional(Tag{header >> 6, body}) : std::nullopt;
}

// Reads the tags of one file, in order, into a movie.
class FileReader
{
public:
    explicit FileReader(int version) { m_movie.version = version; }

    Result<Movie> read(ByteReader in);

private:
    void readTagOfFile(const Tag& tag);
    void define(const Tag& tag);
    std::optional<Character> readCharacter(int code, int id, ByteReader& in);
    Timeline readSprite(ByteReader& in);
    Timeline readButtonOf(int id, ByteReader& in, bool extended);
    void readSymbols(ByteReader in);
    void readFontInfoOf(ByteReader in, bool hasLanguage);
    void readButtonColors(ByteReader in);
    void finish();

    // Null when the number is not defined yet or belongs to another kind of character.
    template <typename T>
    T* existing(int id)
    {
        const auto found = m_movie.characters.find(id);
        return found == m_movie.characters.end() ? nullptr : std::get_if<T>(&*found);
    }

    Movie m_movie;
    Budget m_budget;
    bool m_hasBackground = false; // the first one counts
    SymbolReferences m_references;
    // Has to be declared after the two members it is built from, as members are initialised in
    // this order.
    TimelineReader m_timeline{m_references, m_budget};
    // Only a view into the file's bytes, which must live until reading is done.
    QByteArrayView m_jpegTables;
    // For each button, the index in its instances that each record led to; negative when a record
    // has none. readButtonColors() goes by this order.
    QHash<int, QList<int>> m_buttonRecords;
};

Result<Movie> FileReader::read(ByteReader in)
{
    m_movie.stage = readRect(in);
    m_movie.frameRate = in.u16() / 256.0;
    in.u16(); // number of frames; those that are shown count
    bool ended = false;
    while (!ended && !m_budget.isExceeded()) {
        const auto tag = readTag(in);
        if (!tag)
            break;
        ended = tag->code == End;
        readTagOfFile(*tag);
    }
    if (m_budget.isExceeded())
        return failure(Error::Kind::TooLarge, QStringLiteral("The movie is too large."));
    // A file that breaks off later is still accepted, with the frames read until then.
    if (!ended && !m_timeline.hasFrames())
        return failure(Error::Kind::Damaged, QStringLiteral("The movie breaks off before its first frame."));
    finish();
    // Moves the movie out, so a reader serves for one file only.
    return std::move(m_movie);
}

void FileReader::finish()
{
    // References are resolved only now, when all symbols are known, wherever in the file they were
    // exported.
    m_movie.timeline = m_timeline.finish();
    m_references.resolve(m_movie.timeline, m_movie);
    for (Character& character : m_movie.characters) {
        if (auto* sprite = std::get_if<Timeline>(&character))
            m_references.resolve(*sprite, m_movie);
    }
}

void FileReader::readTagOfFile(const Tag& tag)
{
    ByteReader in = tag.body;
    switch (tag.code) {
    case SetBackgroundColor:
        if (!std::exchange(m_hasBackground, true))
            m_movie.background = readColor(in, Channels::Rgb);
        break;
    case JpegTables:
        m_jpegTables = in.rest();
        break;
    case ExportAssets:
    case SymbolClass:
        readSymbols(in);
        break;
    case DefineFontInfo:
    case DefineFontInfo2:
        readFontInfoOf(in, tag.code == DefineFontInfo2);
        break;
    case DefineButtonColor:
        readButtonColors(in);
        break;
    case DefineScalingGrid: {
        const int id = in.u16();
        // Kept by number alone, so the grid may come before its character. A later grid for the
        // same number replaces the earlier one.
        m_movie.scalingGrids.insert(id, readRect(in));
        break;
    }
    default:
        // Both get the tag from its start, since define() reads from a copy. Codes that define
        // nothing fall through readCharacter() without a result.
        define(tag);
        m_timeline.readTag(tag.code, tag.body);
    }
}

void FileReader::define(const Tag& tag)
{
    ByteReader in = tag.body;
    const int id = in.u16();
    // The first definition of a number stays; later ones are ignored.
    if (!in.ok() || m_movie.characters.contains(id))
        return;
    const auto character = readCharacter(tag.code, id, in);
    // A character whose data ran out while it was read is dropped as a whole.
    if (character && in.ok())
        m_movie.characters.insert(id, *character);
}

std::optional<Character> FileReader::readCharacter(int code, int id, ByteReader& in)
{
    // A picture that could not be read must not become a character, or the number would be taken
    // by an empty image.
    const auto picture = [](const QImage& image) {
        return image.isNull() ? std::optional<Character>() : std::optional<Character>(image);
    };
    switch (code) {
    case DefineShape:
        return readShape(in, ShapeTag::Shape1, m_budget);
    case DefineShape2:
        return readShape(in, ShapeTag::Shape2, m_budget);
    case DefineShape3:
        return readShape(in, ShapeTag::Shape3, m_budget);
    case DefineShape4:
        return readShape(in, ShapeTag::Shape4, m_budget);
    case DefineMorphShape:
        return readShape(in, ShapeTag::Morph1, m_budget);
    case DefineMorphShape2:
        return readShape(in, ShapeTag::Morph2, m_budget);
    case DefineBits:
        return picture(readSharedTablesJpeg(in, m_jpegTables, m_budget));
    case DefineBitsJpeg2:
        return picture(readPicture(in, PictureTag::Plain, m_budget));
    case DefineBitsJpeg3:
        return picture(readPicture(in, PictureTag::WithAlpha, m_budget));
    case DefineBitsJpeg4:
        return picture(readPicture(in, PictureTag::WithAlphaAndDeblocking, m_budget));
    case DefineBitsLossless:
        return picture(readLossless(in, Channels::Rgb, m_budget));
    case DefineBitsLossless2:
        return picture(readLossless(in, Channels::Rgba, m_budget));
    case DefineFont:
        return readFirstFont(in, m_budget);
    case DefineFont2:
        return readFont(in, 1024, m_budget);
    case DefineFont3:
        return readFont(in, 20480, m_budget);
    case DefineText:
        // Texts are given the movie as read so far, so only what was defined earlier can be found
        // in it.
        return readStaticText(in, Channels::Rgb, m_movie, m_budget);
    case DefineText2:
        return readStaticText(in, Channels::Rgba, m_movie, m_budget);
    case DefineEditText:
        return readTextField(in);
    case DefineButton:
    case DefineButton2:
        return readButtonOf(id, in, code == DefineButton2);
    case DefineSprite:
        return readSprite(in);
    default:
        return {};
    }
}

Timeline FileReader::readSprite(ByteReader& in)
{
    in.u16(); // number of frames
    TimelineReader timeline(m_references, m_budget);
    // The inner tags have a reader of their own: if their list breaks off, the sprite keeps the
    // frames it has. They go to the timeline only, not through define().
    ByteReader tags = in.slice(in.remaining());
    while (!m_budget.isExceeded()) {
        const auto tag = readTag(tags);
        if (!tag || tag->code == End)
            break;
        timeline.readTag(tag->code, tag->body);
    }
    return timeline.finish();
}

Timeline FileReader::readButtonOf(int id, ByteReader& in, bool extended)
{
    if (extended) {
        in.u8();  // tracked as a menu
        in.u16(); // distance to the code
    }
    // The entry is made here and filled by readButton(), for a tag with colours that may follow.
    return readButton(in, extended, m_buttonRecords[id], m_budget);
}

void FileReader::readSymbols(ByteReader in)
{
    // Every name takes from the budget, so a large count cannot go on without end.
    for (int count = in.u16(); count > 0 && in.ok() && m_budget.takeParts(1); --count) {
        const int character = in.u16();
        const QString name = in.text();
        if (!in.ok())
            return;
        // A name exported twice keeps its first place in the list but leads to the later
        // character.
        if (!m_movie.symbols.contains(name))
            m_movie.exportedNames.append(name);
        m_movie.symbols.insert(name, character);
    }
}

void FileReader::readFontInfoOf(ByteReader in, bool hasLanguage)
{
    // Reading the number also moves `in` on to the information itself. Without such a font before
    // it, the tag is ignored.
    if (auto* font = existing<Font>(in.u16()))
        readFontInfo(in, hasLanguage, *font);
}

void FileReader::readButtonColors(ByteReader in)
{
    const int id = in.u16();
    auto* button = existing<Timeline>(id);
    for (const int instance : m_buttonRecords.value(id)) {
        // With fewer colours than records, the remaining instances keep the colours they have.
        if (in.atEnd())
            return;
        // The colours follow each other without numbers, so each must be read even if it is not
        // used. With records 0, -1, 1 the second colour is dropped and the third goes to instance
        // 1.
        const auto color = readColorTransform(in, Channels::Rgb);
        if (button && instance >= 0)
            button->instances[instance].color = color;
    }
}

} // namespace

Result<Movie> readMovie(const QByteArray& file)
{
    const auto unpacked = unpackFile(file);
    if (!unpacked)
        return tl::unexpected(unpacked.error());
    // `unpacked` holds the bytes that the readers look into and lives until read() has returned.
    return FileReader(unpacked->version).read(ByteReader(unpacked->body, unpacked->version));
}

} // namespace movie
