/*
 * Turns a movie into bytes from the inside out: each tag's body is gathered in a writer of its
 * own, because its length stands in front of it. Characters come first, then what refers to them
 * by number, and the main timeline last. Sprites and the main timeline go through the same code,
 * which writes only the differences between frames. The file header is added at the end, when the
 * length of the whole is known.
 */
#include "moviewriter/MovieWriter.h"

#include "moviewriter/BitWriter.h"
#include "moviewriter/ShapeWriter.h"

#include <QtEndian>
#include <cmath>

namespace movie {

namespace {

// The numbers of the file format, which go into the tag headers as they are.
enum TagCode {
    End = 0,
    ShowFrame = 1,
    SetBackgroundColor = 9,
    PlaceObject3 = 70,
    RemoveObject2 = 28,
    DefineBitsLossless2 = 36,
    DefineEditText = 37,
    DefineSprite = 39,
    FrameLabel = 43,
    DefineFont2 = 48,
    FileAttributes = 69,
    SymbolClass = 76,
    DefineScalingGrid = 78,
    DefineShape4 = 83,
};

// Stands in the file header. `SymbolClass` is defined from version 9 on.
constexpr int writtenVersion = 9;

int twips(double pixels)
{
    return int(std::lround(pixels * 20));
}

QByteArray packed(const QByteArray& data)
{
    // Qt puts the length in front of the stream.
    return qCompress(data).mid(4);
}

QByteArray pictureBody(const QImage& picture)
{
    // The format stores premultiplied colours, alpha first. Big-endian order gives this on every
    // machine: 0x80402010 becomes 80 40 20 10.
    const QImage image = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    // Left unset because the loops fill each byte; rows follow one another without padding.
    QByteArray pixels(qsizetype(image.width()) * image.height() * 4, Qt::Uninitialized);
    char* next = pixels.data();
    for (int y = 0; y < image.height(); ++y) {
        const auto* line = reinterpret_cast<const QRgb*>(image.constScanLine(y));
        for (int x = 0; x < image.width(); ++x, next += 4)
            qToBigEndian(line[x], next);
    }
    BitWriter out;
    out.u8(5);
    out.u16(image.width());
    out.u16(image.height());
    out.bytes(packed(pixels));
    return out.data();
}

QByteArray fontBody(const Font& font)
{
    // Its length has to fit into one byte.
    const QByteArray name = font.name.toUtf8().left(255);
    BitWriter out;
    out.u8(4 | int(font.italic) << 1 | int(font.bold));
    out.u8(0);
    out.u8(int(name.size()));
    out.bytes(name);
    // The number of glyphs: none, as only the font's name is written.
    out.u16(0);
    return out.data();
}

QByteArray textFieldBody(const TextField& field)
{
    const auto alignment = [&] {
        // Whatever is not right, centred or justified is written as 0, left.
        return field.alignment == Qt::AlignRight     ? 1
               : field.alignment == Qt::AlignHCenter ? 2
               : field.alignment == Qt::AlignJustify ? 3
                                                     : 0;
    };
    BitWriter out;
    out.rect(field.bounds);
    // The two lowest bits promise a maximum length and a font. They must agree with the conditions
    // below, or a reader would take the following bytes for something else.
    out.u8(0x80 | field.wordWrap << 6 | field.multiline << 5 | field.password << 4 | field.readOnly << 3 | 4 |
           int(field.maximumLength > 0) << 1 | int(field.font > 0));
    out.u8(field.autoSize << 6 | 0x20 | field.border << 3 | field.html << 1);
    if (field.font > 0) {
        out.u16(field.font);
        out.u16(twips(field.size));
    }
    out.color(field.color);
    if (field.maximumLength > 0)
        out.u16(field.maximumLength);
    out.u8(alignment());
    // Negative lengths keep their two's complement in 16 bits: -1 pixel is -20 and becomes 0xFFEC.
    for (const double length : {field.leftMargin, field.rightMargin, field.indent, field.leading})
        out.u16(twips(length));
    out.text({});
    out.text(field.text);
    return out.data();
}

void writePlacement(BitWriter& out, const Instance& instance, bool moves)
{
    // Name, character and mask belong to the first placement; a move keeps them and sends only
    // what may change.
    const bool named = !instance.name.isEmpty() && !moves;
    const bool masks = instance.clipDepth > 0 && !moves;
    BitWriter body;
    // The flags tell which fields follow, and the fields below must keep to them and to their
    // order. A new instance with a name and no mask gives 2 + 4 + 8 + 32 = 46, a move 1 + 4 + 8 =
    // 13.
    body.u8(int(moves) | int(!moves) << 1 | 4 | 8 | int(named) << 5 | int(masks) << 6);
    // A fully transparent background counts as none.
    const bool hasBackground = qAlpha(instance.background) > 0;
    body.u8(2 | 32 | int(hasBackground) << 6); // blend mode, visible, background
    body.u16(instance.depth);
    if (!moves)
        body.u16(instance.character);
    body.matrix(instance.matrix);
    body.colorTransform(instance.color);
    if (named)
        body.text(instance.name);
    if (masks)
        body.u16(instance.clipDepth);
    body.u8(int(instance.blendMode) + 1);
    body.u8(instance.visible);
    if (hasBackground)
        body.color(instance.background);
    out.tag(PlaceObject3, body.data());
}

void writeTimeline(BitWriter& out, const Timeline& timeline)
{
    // What the frames so far have left on the stage. It begins empty, so the first frame places
    // all its parts.
    QHash<int, int> standing; // depth → index of the instance
    for (const Frame& frame : timeline.frames) {
        if (!frame.label.isEmpty()) {
            BitWriter label;
            label.text(frame.label);
            out.tag(FrameLabel, label.data());
        }
        QHash<int, int> next;
        for (const int index : frame.shown)
            next.insert(timeline.instances[index].depth, index);
        // Removals come before placements, so that a new instance finds its depth free. If depth 3
        // passes from birth 5 to birth 7, it is first removed and then placed anew; with the same
        // birth it stays and is moved below.
        for (const auto& [depth, index] : standing.asKeyValueRange()) {
            const auto goesOn = next.constFind(depth);
            if (goesOn != next.constEnd() &&
                timeline.instances[*goesOn].birth == timeline.instances[index].birth)
                continue;
            BitWriter gone;
            gone.u16(depth);
            out.tag(RemoveObject2, gone.data());
        }
        for (const int index : frame.shown) {
            const Instance& instance = timeline.instances[index];
            const int before = standing.value(instance.depth, -1);
            // The same entry of the list as in the frame before: nothing has changed, nothing is
            // written.
            if (before == index)
                continue;
            writePlacement(out, instance, before >= 0 && timeline.instances[before].birth == instance.birth);
        }
        standing = next;
        out.tag(ShowFrame, {});
    }
    // Needed after a sprite's frames as well as at the end of the file, since a sprite holds a tag
    // list of its own.
    out.tag(End, {});
}

void writeCharacter(BitWriter& out, int id, const Character& character)
{
    // Each definition begins with the character's number, so the bodies are made without it. A
    // character of a kind not named below writes no tag.
    const auto define = [&](int code, const QByteArray& body) {
        BitWriter whole;
        whole.u16(id);
        whole.bytes(body);
        out.tag(code, whole.data());
    };
    if (const auto* shape = std::get_if<Shape>(&character)) {
        define(DefineShape4, writtenShape(*shape));
    } else if (const auto* picture = std::get_if<QImage>(&character)) {
        define(DefineBitsLossless2, pictureBody(*picture));
    } else if (const auto* font = std::get_if<Font>(&character)) {
        define(DefineFont2, fontBody(*font));
    } else if (const auto* field = std::get_if<TextField>(&character)) {
        define(DefineEditText, textFieldBody(*field));
    } else if (const auto* timeline = std::get_if<Timeline>(&character)) {
        BitWriter sprite;
        // The number of frames has to stand before the sprite's tags.
        sprite.u16(int(timeline->frames.size()));
        writeTimeline(sprite, *timeline);
        define(DefineSprite, sprite.data());
    }
}

void writeTags(BitWriter& out, const Movie& movie)
{
    // `FileAttributes` has to be the first tag from version 8 on.
    BitWriter attributes;
    attributes.u32(8);
    out.tag(FileAttributes, attributes.data());
    BitWriter background;
    for (const int channel : {qRed(movie.background), qGreen(movie.background), qBlue(movie.background)})
        background.u8(channel);
    out.tag(SetBackgroundColor, background.data());

    QList<int> ids = movie.characters.keys();
    // A sprite may use characters of lower numbers only; in rising order they are all defined
    // before it.
    std::sort(ids.begin(), ids.end());
    for (const int id : ids)
        writeCharacter(out, id, movie.characters[id]);
    // Grids name their character by number and so follow the definitions.
    for (const auto& [id, centre] : movie.scalingGrids.asKeyValueRange()) {
        BitWriter grid;
        grid.u16(id);
        grid.rect(centre);
        out.tag(DefineScalingGrid, grid.data());
    }
    BitWriter symbols;
    symbols.u16(int(movie.exportedNames.size()));
    for (const QString& name : movie.exportedNames) {
        symbols.u16(movie.symbols[name]);
        symbols.text(name);
    }
    out.tag(SymbolClass, symbols.data());
    writeTimeline(out, movie.timeline);
}

} // namespace

QByteArray writeMovie(const Movie& movie, Packing packing)
{
    BitWriter body;
    body.rect(movie.stage);
    // Fixed point with 8 bits of fraction: 24 frames a second are 6144, stored as 00 18.
    body.u16(int(std::lround(movie.frameRate * 256)));
    body.u16(int(movie.timeline.frames.size()));
    writeTags(body, movie);

    BitWriter file;
    file.bytes(packing == Packing::Zlib ? "CWS" : "FWS");
    file.u8(writtenVersion);
    // The length counts the unpacked body, even if it is packed below, plus 8 for the header: 3
    // letters, the version and these 4 bytes. The header itself is never packed.
    file.u32(quint32(body.data().size()) + 8);
    file.bytes(packing == Packing::Zlib ? packed(body.data()) : body.data());
    return file.data();
}

} // namespace movie
