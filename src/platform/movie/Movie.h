#pragma once

#include "platform/movie/ColorTransform.h"

#include <QHash>
#include <QImage>
#include <QPainterPath>
#include <QTransform>
#include <variant>

// An asset movie as plain data. Lengths are in pixels, y grows downwards. Everything that can be shown is a
// character, known by a number; numbers of characters that the file lacks may occur and show nothing.
namespace movie {

// The main timeline, where a character number is expected.
constexpr int mainTimeline = 0;

struct GradientStop
{
    int ratio = 0; // 0 … 255
    QRgb color = 0;
};

struct Gradient
{
    enum class Spread { Pad, Reflect, Repeat };

    Spread spread = Spread::Pad;
    bool linearLight = false; // mix colours as light, not as sRGB numbers
    double focus = 0;         // radial gradients: the bright point, -1 … 1 along the x axis
    QList<GradientStop> stops;
};

struct Fill
{
    enum class Kind { Color, LinearGradient, RadialGradient, Picture };

    Kind kind = Kind::Color;
    QRgb color = 0xff000000;
    Gradient gradient;
    int picture = 0;
    bool tiled = false;
    bool smooth = false;
    QTransform matrix; // from gradient space (±16384) or from the picture's pixels to the shape
};

struct LineStyle
{
    double width = 0; // 0 is a hairline
    Qt::PenCapStyle startCap = Qt::RoundCap;
    Qt::PenCapStyle endCap = Qt::RoundCap;
    Qt::PenJoinStyle join = Qt::RoundJoin;
    double miterLimit = 3;
    bool scalesHorizontally = true;
    bool scalesVertically = true;
    Fill fill;
};

struct FilledPath
{
    Fill fill;
    QPainterPath path;
};

struct StrokedPath
{
    LineStyle line;
    QPainterPath path;
};

// The fills of one layer touch without overlapping; its strokes lie above them.
struct ShapeLayer
{
    QList<FilledPath> fills;
    QList<StrokedPath> strokes;
};

struct Shape
{
    QList<ShapeLayer> layers;
};

// One unit is the em; y = 0 is the baseline.
struct Glyph
{
    QPainterPath outline;
    char16_t character = 0;
    double advance = 0;
};

struct Font
{
    QString name;
    bool bold = false;
    bool italic = false;
    double ascent = 0;
    double descent = 0;
    double leading = 0;
    QList<Glyph> glyphs; // empty: a font of the system is meant
    QHash<char16_t, int> glyphOfCharacter;
    QHash<quint32, double> kerning; // left character << 16 | right character

    bool hasMetrics() const { return ascent > 0 || descent > 0; }
};

struct PlacedGlyph
{
    int font = 0;
    int glyph = 0;
    QPointF position;
    double size = 0;
    QRgb color = 0xff000000;
};

struct StaticText
{
    QRectF bounds; // whole lines, not only their glyphs
    QTransform matrix;
    QList<PlacedGlyph> glyphs;
};

struct TextField
{
    QRectF bounds; // the text stands 2 pixels inside
    int font = 0;
    QString fontSymbol; // names the font when the number is 0
    QString family;     // in place of that font
    double size = 12;
    QRgb color = 0xff000000;
    Qt::AlignmentFlag alignment = Qt::AlignLeft;
    double leftMargin = 0;
    double rightMargin = 0;
    double indent = 0;
    double leading = 0;
    int maximumLength = 0; // 0: any
    bool wordWrap = false;
    bool multiline = false;
    bool password = false;
    bool readOnly = false;
    bool autoSize = false;
    bool border = false;
    bool html = false;
    bool embeddedGlyphs = false;
    QString text;
};

enum class BlendMode {
    Normal,
    Layer,
    Multiply,
    Screen,
    Lighten,
    Darken,
    Difference,
    Add,
    Subtract,
    Invert,
    Alpha,
    Erase,
    Overlay,
    HardLight,
};

// A character standing on a timeline.
struct Instance
{
    int character = 0;
    int depth = 0;
    int birth = 0; // stays the same as long as it is the same instance, from frame to frame
    int since = 0; // the frame, from 0, that it was placed in
    QString name;
    QTransform matrix;
    ColorTransform color;
    int clipDepth = 0; // > 0: masks what stands above it up to this depth
    BlendMode blendMode = BlendMode::Normal;
    QRgb background = 0; // fills the box around it; alpha 0: none
    bool visible = true;
};

struct Frame
{
    QString label;
    QList<int> shown; // indexes of Timeline::instances, from back to front
};

// A sprite, the main timeline, or the up state of a button.
struct Timeline
{
    QList<Frame> frames; // at least one
    QList<Instance> instances;

    // The last frame when there is none of that number.
    const Frame& at(int frame) const;
    // What a sprite that plays over and over shows after so many frames, and how many a part has played by
    // then.
    const Frame& after(int age) const { return frames[age % frames.size()]; }
    int ageOf(const Instance& part, int age) const;
    // Counted from 0; -1 when no frame has the label.
    int frameOf(const QString& label) const;
};

using Character = std::variant<Shape, Timeline, QImage, Font, StaticText, TextField>;

struct Movie
{
    int version = 0;
    QRectF stage;
    double frameRate = 0;
    QRgb background = 0xffffffff;
    Timeline timeline;
    QHash<int, Character> characters;
    QHash<int, QRectF> scalingGrids; // centre fields of nine-slice characters
    QStringList exportedNames;       // in file order
    QHash<QString, int> symbols;     // exported name → character

    // The timeline of a sprite, a button or `mainTimeline`; null for anything else.
    const Timeline* timelineOf(int character) const;
    // How long a character has played at that frame: after its last one it stands still, while the sprites in
    // a character of one frame go on.
    int ageAt(int character, int frame) const;
    template <typename T>
    const T* find(int character) const
    {
        const auto found = characters.constFind(character);
        return found == characters.constEnd() ? nullptr : std::get_if<T>(&*found);
    }
};

} // namespace movie
