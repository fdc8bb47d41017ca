/*
 * Paints small movies, put together byte by byte with the moviebytes helpers, and checks pixels of
 * the result. In the table-driven test, pixels_data() gives each row a run of tags and the colours
 * wanted at some points; pixels() adds the end tag, reads the movie, paints it on a white image
 * and compares. The other tests read movies the same way but look at later frames, the seam
 * between two fills, and the bounds of a character. Lengths in the tags are twentieths of a pixel,
 * while expected points are whole pixels: a box of 1000 covers 50.
 */
#include "platform/movie/MoviePainter.h"
#include "platform/movie/MovieReader.h"
#include "support/MovieBytes.h"

#include <QBuffer>
#include <QPainter>
#include <QTest>

using namespace moviebytes;

// Red, green and blue fills, without lines.
static const char* const threeColors = "03 00ff0000ff 0000ff00ff 000000ffff 00";

// One solid fill and no lines. The colour is eight hex digits with alpha last, and the default
// size of 200 makes 10 pixels.
static QByteArray square(int id, const char* color, int size = 200)
{
    const QByteArray styles = QByteArray("01 00") + color + "00";
    return shape(id, styles, box(0, 0, size, size, 1));
}

// Ends the frame after placing, so this has to come last among the tags that belong to that frame.
static QByteArray placedFully(int id, int depth, const QByteArray& where)
{
    return place(id, depth, where) + showFrame;
}

static QByteArray packedPixels(const QByteArray& pixels)
{
    // qCompress() puts a length of four bytes before the zlib stream. The tags hold the bare
    // stream, so those bytes are cut off.
    return qCompress(pixels).mid(4);
}

static QByteArray jpegOf(const QColor& color)
{
    QImage image(16, 16, QImage::Format_RGB32);
    image.fill(color);
    QByteArray jpeg;
    QBuffer buffer(&jpeg);
    buffer.open(QIODevice::WriteOnly);
    image.save(&buffer, "jpg", 95);
    return jpeg;
}

// Parts the segments of a JPEG into its tables and the rest, as old files store them.
static std::pair<QByteArray, QByteArray> withoutTables(const QByteArray& jpeg)
{
    // Both parts begin with the start mark ffd8, so that each is a JPEG stream of its own.
    QByteArray tables = jpeg.left(2);
    QByteArray rest = jpeg.left(2);
    qsizetype at = 2;
    // Steps from segment to segment up to the start of scan, da. The input must be a complete
    // JPEG, as only that marker ends the loop.
    while (uchar(jpeg[at + 1]) != 0xda) {
        // The stored length is big-endian and counts its own two bytes but not the two of the
        // marker, hence the 2 added.
        const int length = 2 + (uchar(jpeg[at + 2]) << 8 | uchar(jpeg[at + 3]));
        // db marks quantisation tables, c4 Huffman tables.
        const bool isTable = uchar(jpeg[at + 1]) == 0xdb || uchar(jpeg[at + 1]) == 0xc4;
        (isTable ? tables : rest) += jpeg.mid(at, length);
        at += length;
    }
    // The tables get an end mark of their own; the rest keeps the one that closes the whole JPEG.
    return {tables + hex("ffd9"), rest + jpeg.mid(at)};
}

static QString nearest(QRgb color)
{
    // Rounds to the nearest multiple of 32, so that traces of smoothing or JPEG packing do not
    // count: 112 to 143 become 128, and 255 becomes 256. Expected colours should lie near such
    // multiples, as 00, 80, c0 and ff do; close to 16 or 48 a difference of one could tip the
    // result.
    const auto level = [](int value) { return (value + 16) / 32 * 32; };
    return QStringLiteral("%1,%2,%3")
        .arg(level(qRed(color)))
        .arg(level(qGreen(color)))
        .arg(level(qBlue(color)));
}

class MoviePainterTest : public QObject
{
    Q_OBJECT
private slots:
    void pixels_data();
    void pixels();
    void nestedSpritesPlayAlong();
    void fillsThatShareAnEdgeLeaveNoSeam();
    void boundsIncludeStrokesAndChildren();
};

// Each row is a movie written out by hand and what single pixels of its stage must show.
void MoviePainterTest::pixels_data()
{
    // The tags come without the end tag, which pixels() appends.
    QTest::addColumn<QByteArray>("tags");
    // Points written as x,y=rrggbb with single spaces between them, since pixels() splits at the
    // space.
    QTest::addColumn<QString>("expected");
    const auto row = [](const char* name, const QByteArray& tags, const QString& expected) {
        QTest::newRow(name) << tags << expected;
    };
    const QByteArray atOrigin = matrix(0, 0);

    // The outline runs clockwise from the top of the line; the line itself belongs to both halves.
    row("one edge borders two fills",
        shape(1, threeColors,
              start(500, 0, 0, 2) + edge(500, 0) + edge(0, 1000) + edge(-500, 0) + start(500, 1000, 0, 1) +
                  edge(-500, 0) + edge(0, -1000) + edge(500, 0) + start(500, 0, 2, 1) + edge(0, 1000)) +
            placedFully(1, 1, atOrigin),
        "10,25=ff0000 40,25=00ff00 24,2=ff0000 25,2=00ff00 55,25=ffffff");
    // Each side on its own, the second and the fourth against the others.
    row("edges of one fill in mixed directions",
        shape(1, threeColors,
              start(0, 0, 0, 1) + edge(1000, 0) + start(1000, 1000, 0, 1) + edge(0, -1000) +
                  start(1000, 1000, 0, 1) + edge(-1000, 0) + start(0, 0, 0, 1) + edge(0, 1000)) +
            placedFully(1, 1, atOrigin),
        "5,45=ff0000 45,5=ff0000 45,45=ff0000 55,25=ffffff");
    // The third fill runs 900 to the right and straight back, so it encloses nothing. The two
    // boxes beside it must still get their colours.
    row("a fill without area beside others",
        shape(1, threeColors,
              box(400, 400, 400, 400, 1) + box(800, 400, 400, 400, 2) + start(500, 600, 0, 3) + edge(900, 0) +
                  edge(-900, 0)) +
            placedFully(1, 1, atOrigin),
        "25,25=ff0000 45,25=00ff00");
    // The blue has alpha 80. Over the red it gives 800080, and over the white stage, right of
    // pixel 50, it gives 8080ff.
    row("a see-through fill lies over the one below it",
        shape(1, "02 00ff0000ff 000000ff80 00", box(0, 0, 1000, 1000, 1) + box(500, 0, 1000, 1000, 2)) +
            placedFully(1, 1, atOrigin),
        "10,10=ff0000 40,10=800080 60,10=8080ff");
    // Both boxes use the same fill. A point in the inner one, pixels 15 to 35, lies inside two
    // outlines, an even number, and so outside the fill.
    row("a hole by odd and even",
        shape(1, threeColors, box(0, 0, 1000, 1000, 1) + box(300, 300, 400, 400, 1)) +
            placedFully(1, 1, atOrigin),
        "5,5=ff0000 25,25=ffffff");
    // The same boxes, but the flag 4 asks for the winding rule. Both run the same way round, so
    // the inner one counts two turns instead of none and stays filled.
    row("no hole by the winding rule",
        tag(83, u16(1) + rect(0, 0, 0, 0) + rect(0, 0, 0, 0) + u8(4) + hex(threeColors) +
                    records(box(0, 0, 1000, 1000, 1) + box(300, 300, 400, 400, 1))) +
            placedFully(1, 1, atOrigin),
        "5,5=ff0000 25,25=ff0000");
    // Fill 1 is chosen in the very record that brings the new style list. It must mean the blue of
    // that list and not the red of the first: the point 40,40 lies in both boxes.
    row("new styles begin a layer above",
        tag(2, u16(1) + rect(0, 0, 0, 0) + hex("01 00ff0000 00 44") +
                   bits(box(0, 0, 1000, 1000, 1) + "0 10100" + b(1, 4)) + hex("01 000000ff 00 44") +
                   bits("0 00001 10100" + b(500, 20) + b(500, 20) + edge(0, 1000) + edge(1000, 0) +
                        edge(0, -1000) + edge(-1000, 0) + "000000")) +
            placedFully(1, 1, atOrigin),
        "10,10=ff0000 40,40=0000ff");
    // The curve goes from the top left to the bottom right with its control point in the top right
    // corner. A straight line would leave 30,12 white, and a square corner would colour 45,5.
    row("curves",
        shape(1, threeColors, start(0, 0, 0, 1) + curve(1000, 0, 0, 1000) + edge(-1000, 0) + edge(0, -1000)) +
            placedFully(1, 1, atOrigin),
        "10,40=ff0000 30,12=ff0000 45,5=ffffff");
    // A gradient spans -16384 to 16384 in its own units; the matrix brings that to 0 to 2000, the
    // full 100 pixels. Two stops share the place 80, so red turns to blue near pixel 50 without a
    // blend.
    row("hard edge in a gradient",
        tag(32, u16(1) + rect(0, 0, 0, 0) + hex("01 10") + matrix(1000 / 16384.0, 1, 1000, 0) +
                    hex("04 00ff0000ff 80ff0000ff 800000ffff ff0000ffff 00") +
                    records(box(0, 0, 2000, 2000, 1))) +
            placedFully(1, 1, atOrigin),
        "10,10=ff0000 48,10=ff0000 53,10=0000ff 90,10=0000ff");
    // The radius is 400, or 20 pixels around 50,50. Pixel 75 is 25 away, 5 into the second round,
    // and so red again; a gradient that stopped or mirrored there would show blue.
    row("radial gradient repeats",
        tag(32, u16(1) + rect(0, 0, 0, 0) + hex("01 12") + matrix(400 / 16384.0, 400 / 16384.0, 1000, 1000) +
                    hex("84 00ff0000ff 80ff0000ff 800000ffff ff0000ffff 00") +
                    records(box(0, 0, 2000, 2000, 1))) +
            placedFully(1, 1, atOrigin),
        "50,50=ff0000 65,50=0000ff 75,50=ff0000 85,50=0000ff");
    // The placement doubles x, so the line runs from pixel 40 to 80. With its ends it must cover
    // 35 to 85 across and 45 to 55 down.
    row("line with square ends and a width of its own",
        tag(83, u16(1) + rect(0, 0, 0, 0) + rect(0, 0, 0, 0) + u8(0) + hex("00 01 c800 86 02 ff0000ff") +
                    records(start(400, 1000, 0, 0, 1) + edge(400, 0))) +
            placedFully(1, 1, matrix(2, 1, 0, 0)),
        // Neither scaling reaches the width: 10 pixels, and 5 more at each end.
        "60,46=ff0000 60,54=ff0000 60,57=ffffff 36,50=ff0000 33,50=ffffff 84,50=ff0000 87,50=ffffff");
    // The line is 10 pixels wide, has no caps, and returns to its start at 20,20. The first stroke
    // begins at x 20 and the last ends at y 20, so 17,17 belongs to neither; a closing join would
    // fill it.
    row("a line that must not close ends where it began",
        tag(83, u16(1) + rect(0, 0, 0, 0) + rect(0, 0, 0, 0) + u8(0) + hex("00 01 c800 60 05 0003 ff0000ff") +
                    records(start(400, 400, 0, 0, 1) + edge(800, 0) + edge(0, 800) + edge(-800, 0) +
                            edge(0, -800))) +
            placedFully(1, 1, atOrigin),
        "17,17=ffffff 22,17=ff0000 17,22=ff0000 62,17=ff0000");

    // Rows of pixels are padded to four bytes, hence the zeros after the two palette indexes and
    // after the single 15-bit pixel. Scaled by 10, one picture pixel covers 10 stage pixels each
    // way.
    row("palette and 15-bit pixels, placed without a shape",
        tag(20,
            u16(1) + u8(3) + u16(2) + u16(2) + u8(1) + packedPixels(hex("ff0000 0000ff 00010000 01000000"))) +
            tag(20, u16(2) + u8(4) + u16(1) + u16(1) + packedPixels(hex("03e00000"))) +
            place(1, 1, matrix(10, 10, 0, 0)) + placedFully(2, 2, matrix(10, 10, 1000, 0)),
        "3,3=ff0000 16,3=0000ff 3,16=0000ff 55,5=00ff00");
    // The stored red of 80 already includes the alpha of 80. Over white it makes ff; if alpha were
    // applied once more, it would come out as c0.
    row("pixels with alpha are premultiplied",
        tag(36, u16(1) + u8(5) + u16(1) + u16(1) + packedPixels(hex("80800000"))) +
            placedFully(1, 1, matrix(10, 10, 0, 0)),
        "5,5=ff8080");
    // Each picture pixel is 10 stage pixels wide. The first strip repeats red and blue, the second
    // carries the blue of the last column on to its end, and the third names a picture that is not
    // defined, so the white stays.
    row("tiled and clipped picture fills",
        tag(36, u16(9) + u8(5) + u16(2) + u16(1) + packedPixels(hex("ffff0000 ff0000ff"))) +
            tag(32, u16(1) + rect(0, 0, 0, 0) + hex("03 42 0900") + matrix(200, 200, 0, 0) + hex("43 0900") +
                        matrix(200, 200, 0, 0) + hex("41 ffff") + matrix(200, 200, 0, 0) + hex("00") +
                        records(box(0, 0, 1600, 400, 1) + box(0, 600, 1600, 400, 2) +
                                box(0, 1200, 1600, 400, 3))) +
            placedFully(1, 1, atOrigin),
        "5,10=ff0000 15,10=0000ff 25,10=ff0000 35,10=0000ff 5,40=ff0000 15,40=0000ff 25,40=0000ff "
        "75,40=0000ff 5,70=ffffff");
    QByteArray chequered;
    // The row number is added because 60 is even: the index alone would give upright stripes
    // instead of a chequer.
    for (int i = 0; i < 60 * 60; ++i)
        chequered += hex((i / 60 + i) % 2 == 0 ? "ff000000" : "ffffffff");
    // Five picture pixels fall on one stage pixel in both placements, as a fill and as a bare
    // picture. Taking single pixels would give black or white; the mean is 80.
    row("fine pictures are averaged where they are small",
        tag(36, u16(9) + u8(5) + u16(60) + u16(60) + packedPixels(chequered)) +
            tag(32, u16(1) + rect(0, 0, 0, 0) + hex("01 43 0900") + matrix(4, 4, 0, 0) + hex("00") +
                        records(box(0, 0, 240, 240, 1))) +
            place(1, 1, atOrigin) + placedFully(9, 2, matrix(0.2, 0.2, 400, 0)),
        "3,3=808080 4,6=808080 23,3=808080 24,6=808080");
    const QByteArray jpeg = jpegOf(Qt::red);
    const auto [tables, rest] = withoutTables(jpeg);
    row("JPEG with shared tables", tag(8, tables) + tag(6, u16(1) + rest) + placedFully(1, 1, atOrigin),
        "8,8=ff0000");
    // The last of the stray start marks stands in for the one cut from the rest by mid(2).
    row("JPEG with shared tables and stray marks",
        tag(8, tables) + tag(6, u16(1) + hex("ffd9ffd8ffd8") + rest.mid(2)) + placedFully(1, 1, atOrigin),
        "8,8=ff0000");
    // The closing end mark is cut off too, so the picture has to be read without it.
    row("JPEG with stray marks before it",
        tag(21, u16(1) + hex("ffd9ffd8") + jpeg.chopped(2)) + placedFully(1, 1, atOrigin), "8,8=ff0000");
    // The length tells where the JPEG ends and the packed alpha begins, one byte for each of the
    // 16 by 16 pixels. The first 128 bytes clear the upper eight rows.
    row("JPEG with transparency apart",
        tag(35, u16(1) + u32(quint32(jpeg.size())) + jpeg +
                    packedPixels(QByteArray(128, '\0') + QByteArray(128, '\xff'))) +
            placedFully(1, 1, atOrigin),
        "8,4=ffffff 8,12=ff0000");

    // A glyph that fills the lower half of the em box above the baseline, then text with it at 40 pixels.
    const QByteArray glyph =
        hex("10") + bits("0 00101 10000" + b(0, 16) + b(-10240, 16) + "1" + edge(10240, 0) + edge(0, 10240) +
                         edge(-10240, 0) + edge(0, -10240) + "000000");
    // Builds a font with one glyph, for the letter x. The two offsets count from the start of
    // their own table, which takes four bytes, so the glyph begins at 4 and the code table right
    // after it. The em is 20480 units, so an advance of 20480 is one em. Flags 85 differ from 84
    // by the bold bit.
    const auto fontOf = [&](int id, const char* flags, int advance) {
        return tag(75, u16(id) + hex(flags) + hex("00 02 4142") + u16(1) + u16(4) +
                           u16(int(4 + glyph.size())) + glyph + u16('x') + u16(16000) + u16(4000) + u16(0) +
                           u16(advance));
    };
    const QByteArray font = fontOf(7, "84", 20480);
    // The pen starts at 10,50 and moves on 40 pixels per glyph. Half an em is 20 pixels, so the
    // ink covers 10 to 30 and 50 to 70 across, and 30 to 50 down.
    row("static text",
        font +
            tag(33, u16(1) + rect(0, 0, 0, 0) + atOrigin + hex("01 10") + hex("8f") + u16(7) +
                        hex("0000ffff") + u16(200) + u16(1000) + u16(800) + hex("02") +
                        bits("0" + b(800, 16) + "0" + b(800, 16)) + hex("00")) +
            placedFully(1, 1, atOrigin),
        "12,32=0000ff 28,48=0000ff 32,40=ffffff 52,32=0000ff 12,28=ffffff 12,52=ffffff");
    // Two advances take 80 of the 100 pixels, so at the right the first glyph begins near pixel
    // 20. At the left 10,20 would be red.
    row("text field in the file's own glyphs, at the right",
        font +
            tag(37, u16(1) + rect(0, 0, 2000, 1000) + hex("85 21") + u16(7) + u16(800) + hex("ff0000ff 01") +
                        u16(0) + u16(0) + u16(0) + u16(0) + hex("00") + "xx" + hex("00")) +
            placedFully(1, 1, atOrigin),
        "20,20=ff0000 74,20=ff0000 10,20=ffffff 50,20=ffffff 80,20=ffffff 20,36=ffffff");
    // Both fonts share a name. At 20 pixels the bold one advances 20 and the regular one 30, so
    // the spacing tells which was used. The field itself names the bold font, yet the text outside
    // the bold tag must take the regular one.
    row("HTML is bold only where its tags say so",
        fontOf(7, "85", 20480) + fontOf(8, "84", 30720) +
            tag(37, u16(1) + rect(0, 0, 2000, 1000) + hex("85 03") + u16(7) + u16(400) + hex("ff0000ff") +
                        hex("00") + "xx<b>x</b>x" + hex("00")) +
            placedFully(1, 1, atOrigin),
        "5,12=ff0000 18,12=ffffff 35,12=ff0000 48,12=ffffff 65,12=ff0000 75,12=ffffff 85,12=ff0000");
    // The line break counts as a space in HTML, so the first line holds two words of 40 pixels
    // each and the third word wraps. Stretching puts the second word near pixel 60, where 63 and
    // 83 hit its glyphs.
    row("a justified field reaches both sides",
        font +
            tag(37, u16(1) + rect(0, 0, 2000, 2000) + hex("e5 23") + u16(7) + u16(400) + hex("ff0000ff 03") +
                        u16(0) + u16(0) + u16(0) + u16(0) + hex("00") + "xx\nxx xxxx" + hex("00")) +
            placedFully(1, 1, atOrigin),
        "5,12=ff0000 50,12=ffffff 63,12=ff0000 83,12=ff0000");

    const QByteArray three = square(1, "ff0000ff") + square(2, "00ff00ff") + square(3, "0000ffff");
    // The fourth placement is ignored because depth 1 is in use, hence the white at 5,35. The
    // later tags change depths 2 and 3 in place, and the last one clears depth 1.
    row("changes add up to the last frame",
        three + place(1, 1, atOrigin) + place(2, 2, matrix(400, 0)) + place(3, 3, matrix(800, 0)) +
            place(3, 1, matrix(0, 600))                  // depth taken
            + tag(26, u8(5) + u16(2) + matrix(400, 400)) // moved
            + tag(26, u8(3) + u16(3) + u16(1))           // replaced where it stands
            + tag(28, u16(1)) + showFrame,
        "5,5=ffffff 5,35=ffffff 25,5=ffffff 25,25=00ff00 45,5=ff0000");
    // The mask is 5 pixels wide and reaches up to depth 2. The green square at depth 3 is
    // therefore whole, and the black of the mask itself does not show.
    row("a mask shows what lies above it inside its fills",
        three + shape(4, "01 00000000ff 00", box(0, 0, 100, 2000, 1)) +
            tag(26, u8(0x46) + u16(1) + u16(4) + atOrigin + u16(2)) + place(1, 2, atOrigin) +
            placedFully(2, 3, matrix(0, 400)),
        "2,5=ff0000 8,5=ffffff 2,25=00ff00 8,25=00ff00");
    // Declares one frame, so the tags passed in must hold exactly one showFrame.
    const auto sprite = [](int id, const QByteArray& tags) {
        return tag(39, u16(id) + u16(1) + tags + tag(0, {}));
    };
    // The ending holds the data that the flags announce, such as a blend mode for 2 or a
    // background colour for 64. The two have to match, or the tag is read wrongly.
    const auto placedWith = [&](int id, int depth, int flags, const QByteArray& ending) {
        return tag(70, u8(6) + u8(flags) + u16(depth) + u16(id) + atOrigin + ending);
    };
    const QByteArray large = square(4, "ff0000ff", 800);
    // Inside sprite 6 a strip of 5 pixels masks a square of 10. With the sprite as a mask the
    // whole square counts, so 8,5 is red, while 15,5 shows that the outer mask still works.
    row("a mask inside a mask does not count",
        three + large + shape(5, "01 00000000ff 00", box(0, 0, 100, 2000, 1)) +
            sprite(6, tag(26, u8(0x46) + u16(1) + u16(5) + atOrigin + u16(2)) + place(1, 2, atOrigin) +
                          showFrame) +
            tag(26, u8(0x46) + u16(1) + u16(6) + atOrigin + u16(2)) + placedFully(4, 2, atOrigin),
        "2,5=ff0000 8,5=ff0000 15,5=ffffff");
    // Red minus yellow is black; mixed by half with the red below, it gives 800000.
    row("subtracts half-transparent pixels by half, and nothing beside them",
        large + square(1, "ffff0080") + place(4, 1, atOrigin) + placedWith(1, 2, 2, u8(9)) + showFrame,
        "5,5=800000 15,5=ff0000 60,5=ffffff");
    // The alpha of 80 halves the red within the sprite's layer, and white shines through as
    // ff8080. The sprite needs a layer of its own, which its blend mode 2 asks for.
    row("alpha blending changes its layer only where the object is",
        large + square(1, "00000080") +
            sprite(2, place(4, 1, atOrigin) + placedWith(1, 2, 2, u8(11)) + showFrame) +
            placedWith(2, 1, 2, u8(2)) + showFrame,
        "5,5=ff8080 15,5=ff0000 60,5=ffffff");
    // The fill is a triangle. The point 45,45 lies outside it but within its bounds, which the
    // background fills; 55,25 is beyond them.
    row("an instance with a background of its own",
        shape(1, threeColors, start(0, 0, 0, 1) + edge(1000, 0) + edge(-1000, 1000) + edge(0, -1000)) +
            placedWith(1, 1, 64, hex("0000ffff")) + showFrame,
        "5,5=ff0000 45,45=0000ff 55,25=ffffff");
    // In 256ths the child multiplies by 1, 0, 1 and a half for alpha, the parent by a half, 1, 0
    // and 1. Together a half, 0, 0 and a half turn white into 800000 at half alpha, which over
    // white is c08080.
    row("colours of parent and child are combined",
        square(1, "ffffffff") +
            tag(39, u16(2) + u16(1) +
                        tag(26, u8(14) + u16(1) + u16(1) + atOrigin +
                                    bits("01 1010" + b(256, 10) + b(0, 10) + b(256, 10) + b(128, 10))) +
                        showFrame + tag(0, {})) +
            tag(26, u8(14) + u16(1) + u16(2) + atOrigin +
                        bits("01 1010" + b(128, 10) + b(256, 10) + b(0, 10) + b(256, 10))) +
            showFrame,
        "5,5=c08080");
    // The first record is for the over state and the second for up. The colour tag lists one
    // change per record in the same order: none for the first, then 255 added to red, which turns
    // the green square yellow.
    row("a button shows its up state in the colours given later",
        three +
            tag(7, u16(5) + hex("02") + u16(1) + u16(1) + atOrigin + hex("01") + u16(2) + u16(2) + atOrigin +
                       hex("00")) +
            tag(23, u16(5) + hex("00") + bits("10 1010" + b(255, 10) + b(0, 10) + b(0, 10))) +
            placedFully(5, 1, atOrigin),
        "5,5=ffff00");
    row("the start of a morph",
        tag(46, u16(1) + rect(0, 0, 0, 0) + rect(0, 0, 0, 0) + u32(0) + hex("01 00 ff0000ff 0000ffff 00") +
                    records(box(0, 0, 400, 400, 1)) + records(edge(0, 0))) +
            placedFully(1, 1, atOrigin),
        "10,10=ff0000 25,10=ffffff");
    // The name is bound to square 1 only by the last tag, after its use. The hidden green must not
    // cover the red at 3,5. The multiplied green begins at pixel 5: on red it gives black, on
    // white it stays green.
    row("placed by a name that is exported later, hidden, multiplied",
        three + tag(70, u8(4) + u8(8) + u16(1) + "late" + u8(0) + atOrigin) +
            tag(70, u8(6) + u8(32) + u16(2) + u16(2) + atOrigin + u8(0)) +
            tag(70, u8(6) + u8(2) + u16(3) + u16(2) + matrix(100, 0) + u8(3)) +
            tag(76, u16(1) + u16(1) + "late" + u8(0)) + showFrame,
        "3,5=ff0000 8,5=000000 12,5=00ff00");
    // The grid keeps 10 pixels at each side, while the whole grows to 90 by 60. The middle then
    // covers 10 to 80 across and 10 to 50 down; plain scaling would put it at 30 to 60 and 20 to
    // 40.
    row("nine slices keep the corners",
        tag(32, u16(1) + rect(0, 0, 0, 0) + hex(threeColors) +
                    records(box(0, 0, 600, 600, 1) + box(200, 200, 200, 200, 2))) +
            tag(39, u16(2) + u16(1) + place(1, 1, atOrigin) + showFrame + tag(0, {})) +
            tag(78, u16(2) + rect(200, 200, 400, 400)) + placedFully(2, 1, matrix(3, 2, 0, 0)),
        "8,8=ff0000 12,12=00ff00 78,48=00ff00 82,48=ff0000 78,52=ff0000");
}

void MoviePainterTest::pixels()
{
    QFETCH(QByteArray, tags);
    QFETCH(QString, expected);
    const auto movie = movie::readMovie(file(tags + tag(0, {})));
    QVERIFY2(movie, movie ? "" : qPrintable(movie.error().message));
    QImage image(100, 100, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    movie::paint(painter, *movie, movie::mainTimeline);
    painter.end();
    // Names an existing folder that receives the painted stage of each row, for looking at by eye.
    if (qEnvironmentVariableIsSet("MOVIE_PICTURES"))
        image.save(qEnvironmentVariable("MOVIE_PICTURES") + '/' + QTest::currentDataTag() + ".png");
    QStringList seen;
    QStringList wanted;
    for (const QString& pixel : expected.split(' ')) {
        const QString place = pixel.section('=', 0, 0);
        const QRgb color = image.pixel(place.section(',', 0, 0).toInt(), place.section(',', 1, 1).toInt());
        seen << place + "=" + nearest(color);
        wanted << place + "=" + nearest(QColor('#' + pixel.section('=', 1, 1)).rgb());
    }
    // All points are compared as one line, so a failure shows every point of the row and not just
    // the first wrong one.
    QCOMPARE(seen.join(' '), wanted.join(' '));
}

// A sprite of two frames, placed in the second frame of its holder.
void MoviePainterTest::nestedSpritesPlayAlong()
{
    const QByteArray blinking =
        tag(39, u16(3) + u16(2) + place(1, 1, matrix(0, 0)) + showFrame + tag(28, u16(1)) +
                    place(2, 1, matrix(0, 0)) + showFrame + tag(0, {}));
    // The first frame is empty and the sprite appears in the second. Its age counts from there:
    // frame 2 shows its second picture, and frame 3 wraps round to the first.
    const auto movie =
        movie::readMovie(file(square(1, "ff0000ff") + square(2, "0000ffff") + blinking + showFrame +
                              place(3, 1, matrix(0, 0)) + showFrame + showFrame + showFrame + tag(0, {})));
    QVERIFY(movie);
    QStringList seen;
    for (int frame = 0; frame < 4; ++frame) {
        QImage image(10, 10, QImage::Format_RGB32);
        image.fill(Qt::white);
        QPainter painter(&image);
        movie::paint(painter, *movie, movie::mainTimeline, frame);
        painter.end();
        seen << QColor(image.pixel(5, 5)).name();
    }
    QCOMPARE(seen.join(' '), "#ffffff #ff0000 #0000ff #ff0000");
}

void MoviePainterTest::fillsThatShareAnEdgeLeaveNoSeam()
{
    // Two black triangles in two styles; the border between them runs through the middle of pixels.
    const QString edges = start(0, 0, 0, 1) + edge(1500, 0) + edge(0, 1010) + start(1500, 1010, 0, 2) +
                          edge(-1500, 0) + edge(0, -1010) + start(0, 0, 1, 2) + edge(1500, 1010);
    const auto movie = movie::readMovie(
        file(shape(1, "02 00000000ff 00000000ff 00", edges) + placedFully(1, 1, matrix(0, 0)) + tag(0, {})));
    QVERIFY(movie);
    QImage image(100, 100, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    // Paints the shape by its own number instead of the main timeline.
    movie::paint(painter, *movie, 1);
    painter.end();
    int brightest = 0;
    // The shape is 50.5 pixels high, so row 50 is only half covered and is left out.
    for (int y = 0; y < 50; ++y) {
        for (int x = 0; x < 75; ++x)
            brightest = std::max(brightest, qGray(image.pixel(x, y)));
    }
    // Two smoothed edges painted one after the other would each cover half a pixel and let a
    // quarter of the white through, a grey of about 64.
    QVERIFY2(brightest <= 2, qPrintable(QString::number(brightest)));
}

void MoviePainterTest::boundsIncludeStrokesAndChildren()
{
    const QByteArray line = shape(1, "00 01 2800 000000ff", start(100, 100, 0, 0, 1) + edge(400, 0));
    const QByteArray sprite = tag(39, u16(2) + u16(1) + place(1, 1, matrix(100, 0)) + showFrame + tag(0, {}));
    const auto movie = movie::readMovie(file(line + sprite + showFrame + tag(0, {})));
    QVERIFY(movie);
    // The line runs from 5,5 to 25,5 and is 2 pixels wide. The sprite moves it 5 to the right, and
    // half the width is added on all sides: 9 to 31 across, 4 to 6 down.
    QCOMPARE(movie::bounds(*movie, 2), QRectF(9, 4, 22, 2));
}

QTEST_MAIN(MoviePainterTest)
#include "MoviePainterTest.moc"
