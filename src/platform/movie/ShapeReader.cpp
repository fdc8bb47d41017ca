/*
 * Turns the bytes of a shape record or a font outline into filled and stroked paths. readShape and
 * readGlyph both give an EdgeCollector its style lists first, then let readEdges pass it the
 * moves, lines, curves and style choices in the order of the data, and take the result from
 * finish(). A StyleFormat chosen from the tag tells the style readers which fields to expect.
 * Nothing marks where a field starts, so even values that are dropped have to be read, or what
 * follows is misread.
 */
#include "platform/movie/ShapeReader.h"

#include "platform/movie/EdgeCollector.h"

namespace movie {

namespace {

struct StyleFormat
{
    Channels channels = Channels::Rgba;
    bool longLists = true;
    // Lines carry caps, joins and perhaps a fill, and the shape has further bounds and a flag byte
    // before its styles.
    bool richLines = false;
    bool morph = false; // every value is followed by that of the end shape
};

StyleFormat formatOf(ShapeTag tag)
{
    switch (tag) {
    case ShapeTag::Shape1:
        return {Channels::Rgb, false, false, false};
    case ShapeTag::Shape2:
        return {Channels::Rgb, true, false, false};
    case ShapeTag::Shape3:
        return {Channels::Rgba, true, false, false};
    case ShapeTag::Shape4:
        return {Channels::Rgba, true, true, false};
    case ShapeTag::Morph1:
        return {Channels::Rgba, true, false, true};
    case ShapeTag::Morph2:
        return {Channels::Rgba, true, true, true};
    }
    return {};
}

// Reads the value and passes over that of the end shape.
template <typename Read>
auto readFirst(const StyleFormat& format, Read read)
{
    // Whatever `read` consumes is consumed twice in a morph, start value first. Fields that are
    // stored as a group must therefore share one call, as the ratio and colour of a gradient stop
    // do.
    const auto value = read();
    if (format.morph)
        read();
    return value;
}

Gradient readGradient(ByteReader& in, const StyleFormat& format)
{
    // One byte packs spread, interpolation and the number of stops: 0x53 gives spread 1, linear
    // light and three stops. A spread of 3 is taken as 2.
    const int header = in.u8();
    Gradient gradient;
    gradient.spread = Gradient::Spread(std::min(header >> 6, 2));
    gradient.linearLight = (header >> 4 & 3) == 1;
    for (int count = header & 15; count > 0 && in.ok(); --count) {
        gradient.stops.append(readFirst(format, [&] {
            const int ratio = in.u8();
            return GradientStop{ratio, readColor(in, format.channels)};
        }));
    }
    return gradient;
}

Fill readFill(ByteReader& in, const StyleFormat& format)
{
    constexpr double twip = 1 / twipsPerPixel;
    const auto readFillMatrix = [&] { return readMatrix(in); };
    // Only the translation of a matrix is in pixels by now; its other numbers still give twips.
    const auto inPixels = [](const QTransform& matrix) {
        return QTransform(matrix.m11() * twip, matrix.m12() * twip, matrix.m21() * twip, matrix.m22() * twip,
                          matrix.dx(), matrix.dy());
    };
    Fill fill;
    switch (const int type = in.u8()) {
    case 0x00:
        fill.color = readFirst(format, [&] { return readColor(in, format.channels); });
        break;
    case 0x10:
    case 0x12:
    case 0x13:
        fill.kind = type == 0x10 ? Fill::Kind::LinearGradient : Fill::Kind::RadialGradient;
        fill.matrix = inPixels(readFirst(format, readFillMatrix));
        fill.gradient = readGradient(in, format);
        // The focus comes after the stops, so it can only be read once the gradient is complete.
        if (type == 0x13)
            fill.gradient.focus = readFirst(format, [&] { return in.fixed8(); });
        break;
    case 0x40:
    case 0x41:
    case 0x42:
    case 0x43:
        fill.kind = Fill::Kind::Picture;
        // Even types repeat the picture, and the upper two are not smoothed: 0x42 is tiled and
        // unsmoothed, 0x41 is neither tiled nor, before file version 8, smoothed.
        fill.tiled = type % 2 == 0;
        fill.smooth = type <= 0x41 && in.fileVersion() >= 8;
        fill.picture = in.u16();
        fill.matrix = inPixels(readFirst(format, readFillMatrix));
        break;
    // The length of an unknown fill cannot be told, so nothing after it could be read either.
    default:
        in.fail();
    }
    return fill;
}

StyleLists::Line readLine(ByteReader& in, const StyleFormat& format)
{
    // Both tables are indexed by two bits and need all four entries; the value 3 falls back to the
    // round form.
    constexpr Qt::PenCapStyle caps[] = {Qt::RoundCap, Qt::FlatCap, Qt::SquareCap, Qt::RoundCap};
    constexpr Qt::PenJoinStyle joins[] = {Qt::RoundJoin, Qt::BevelJoin, Qt::SvgMiterJoin, Qt::RoundJoin};
    StyleLists::Line line;
    LineStyle& style = line.style;
    style.width = readFirst(format, [&] { return in.u16(); }) / twipsPerPixel;
    bool hasFill = false;
    if (format.richLines) {
        const int first = in.u8();
        const int second = in.u8();
        style.startCap = caps[first >> 6];
        style.join = joins[first >> 4 & 3];
        hasFill = first & 8;
        style.scalesHorizontally = !(first & 4);
        style.scalesVertically = !(first & 2);
        line.closes = !(second & 4);
        style.endCap = caps[second & 3];
        // Stored for miter joins only, and just once even in a morph, hence no readFirst.
        if (style.join == Qt::SvgMiterJoin)
            style.miterLimit = in.fixed8();
    }
    // A line has either a fill or a plain colour in the data, not both.
    if (hasFill)
        style.fill = readFill(in, format);
    else
        style.fill.color = readFirst(format, [&] { return readColor(in, format.channels); });
    return line;
}

template <typename T, typename Read>
QList<T> readList(ByteReader& in, const StyleFormat& format, Read read)
{
    // A count of 255 announces a 16-bit count where the format has long lists; elsewhere it means
    // 255 entries. Checking ok() keeps a large count from adding entries after the data has
    // failed.
    int count = in.u8();
    if (count == 0xff && format.longLists)
        count = in.u16();
    QList<T> list;
    for (; count > 0 && in.ok(); --count)
        list.append(read(in, format));
    return list;
}

StyleLists readStyles(ByteReader& in, const StyleFormat& format)
{
    StyleLists styles;
    styles.fills = readList<Fill>(in, format, readFill);
    styles.lines = readList<StyleLists::Line>(in, format, readLine);
    return styles;
}

// How many bits a fill or line index takes in a style change, 0 to 15 each. They hold until new
// styles bring their own.
struct IndexWidths
{
    int fill = 0;
    int line = 0;
};

IndexWidths readIndexWidths(ByteReader& in)
{
    // The byte 0x21 gives two bits for fills and one for lines.
    const int both = in.u8();
    return {both >> 4, both & 15};
}

void readEdge(ByteReader& in, EdgeCollector& edges)
{
    const bool straight = in.flag();
    // Four bits hold the size less two, so coordinates take 2 to 17 bits.
    const int size = int(in.bits(4)) + 2;
    if (!straight) {
        // C++ leaves the order in which arguments are evaluated open, so all but the last number
        // are read in statements of their own.
        const int controlX = in.signedBits(size);
        const int controlY = in.signedBits(size);
        const int x = in.signedBits(size);
        edges.curveBy(controlX, controlY, x, in.signedBits(size));
        return;
    }
    // A general line stores both distances. Otherwise one more flag tells which single distance is
    // stored, and the other is 0.
    const bool general = in.flag();
    const bool vertical = !general && in.flag();
    const int x = vertical ? 0 : in.signedBits(size);
    edges.lineBy(x, general || vertical ? in.signedBits(size) : 0);
}

// The flags of a style change come in the opposite order to its fields.
enum ChangeFlag { Move = 1, LeftFillIndex = 2, RightFillIndex = 4, LineIndex = 8, NewStyles = 16 };

void readStyleChange(ByteReader& in, int flags, IndexWidths& widths, const StyleFormat& format,
                     EdgeCollector& edges)
{
    if (flags & Move) {
        const int size = int(in.bits(5));
        const int x = in.signedBits(size);
        edges.moveTo(x, in.signedBits(size));
    }
    // -1 stands for "not mentioned", which leaves the current choice alone; 0 is an index like the
    // others and is passed on.
    const int leftFill = flags & LeftFillIndex ? int(in.bits(widths.fill)) : -1;
    const int rightFill = flags & RightFillIndex ? int(in.bits(widths.fill)) : -1;
    const int line = flags & LineIndex ? int(in.bits(widths.line)) : -1;
    // The indices above are read with the old widths but applied after the lists are replaced, so
    // they refer to the new styles. Moving either step would break that.
    if (flags & NewStyles) {
        in.align();
        edges.setStyles(readStyles(in, format));
        widths = readIndexWidths(in);
    }
    if (leftFill >= 0)
        edges.setStyle(EdgeCollector::LeftFill, leftFill);
    if (rightFill >= 0)
        edges.setStyle(EdgeCollector::RightFill, rightFill);
    if (line >= 0)
        edges.setStyle(EdgeCollector::Line, line);
}

void readEdges(ByteReader& in, const StyleFormat& format, EdgeCollector& edges)
{
    IndexWidths widths = readIndexWidths(in);
    while (in.ok()) {
        // A set flag starts an edge. A clear one is followed by five bits: the flags of a style
        // change or, if they are all zero, the end of the outline.
        if (in.flag()) {
            readEdge(in, edges);
        } else if (const int flags = int(in.bits(5))) {
            readStyleChange(in, flags, widths, format, edges);
        } else {
            break;
        }
    }
    in.align();
    if (edges.isOutOfRange())
        in.fail();
}

} // namespace

Shape readShape(ByteReader& in, ShapeTag tag, Budget& budget)
{
    const StyleFormat format = formatOf(tag);
    int flags = 0;
    // The bounds are read only to get past them. A morph has a second rectangle for its end shape.
    readRect(in);
    if (format.morph)
        readRect(in);
    if (format.richLines) {
        readRect(in);
        if (format.morph)
            readRect(in);
        flags = in.u8();
    }
    if (format.morph)
        in.u32(); // the distance to the end shape
    const bool winding = tag == ShapeTag::Shape4 && flags & 4;
    EdgeCollector edges(1 / twipsPerPixel, winding ? Qt::WindingFill : Qt::OddEvenFill, budget);
    edges.setStyles(readStyles(in, format));
    readEdges(in, format, edges);
    return {edges.finish()};
}

// An outline only chooses styles by index, so it gets a list with a single default fill to refer
// to. The path of that fill in the first layer is the glyph; an outline that fills nothing, such
// as a blank, gives an empty path.
QPainterPath readGlyph(ByteReader& in, double unit, Budget& budget)
{
    EdgeCollector edges(unit, Qt::WindingFill, budget);
    StyleLists styles;
    styles.fills.append(Fill());
    edges.setStyles(styles);
    readEdges(in, formatOf(ShapeTag::Shape1), edges);
    const auto layers = edges.finish();
    return layers.isEmpty() || layers[0].fills.isEmpty() ? QPainterPath() : layers[0].fills[0].path;
}

} // namespace movie
