#pragma once

#include "platform/clips/Clip.h"
#include "platform/controls/Label.h"

namespace widgets {

// The pieces that widgets are made of. Each belongs to the object that it is put into.

struct TextLook
{
    int size = 16;
    int smallestSize = 8; // for what would be cut off otherwise
    QColor colour = Qt::black;
    QString alignment = "center"; // or "left", "right"
    bool isMiddle = false;        // of the box's height, instead of at its top
    bool isBold = false;
    bool hasShade = false;
    int lines = 1; // 0 for as many as it takes
};
// A text that is only read. It takes no touches.
controls::Label& addText(display::DisplayObject& holder, const QString& text, const QRectF& box,
                         const TextLook& look = {});

// Whatever was made before it had a place.
template <typename T>
T& addOwned(display::DisplayObject& holder, std::unique_ptr<T> object)
{
    T& added = *object.release();
    added.setParent(&holder);
    holder.add(added);
    return added;
}

// A symbol of the program's own artwork.
clips::Clip& addArtwork(display::DisplayObject& holder, const QString& movie, const QString& symbol,
                        QPointF position = {});

// Marks an answer: a tick, a cross, or an arrow that stands below what it points up at. It takes no touches.
enum class Sign { Tick, Cross, Arrow };
display::DisplayObject& addSign(display::DisplayObject& holder, Sign sign, const QRectF& box);

// A formula from a question's data, whose markup may be escaped, as it can be parsed; with the first of each
// text exchanged for another.
QString preparedFormula(QString mathml, const QList<std::pair<QString, QString>>& exchanges);
// Shows such a formula, a little larger than it says. What is none shows its plain text.
display::Component& addFormula(display::DisplayObject& holder, const QString& text);

// A box that takes its tint as a whole.
display::DisplayObject& addBox(display::DisplayObject& holder, const QRectF& box, const QColor& colour);

// A soft dark glow around what is drawn in white, so that it is seen on light pages too.
void addShade(display::DisplayObject& drawn);

// A piece of a disc around the origin. Angles are degrees, clockwise from the right; a negative sweep runs
// the other way, and more than a whole turn is the whole disc. Fill and line are those of the drawing.
void drawSector(display::Graphics& graphics, double radius, double start, double sweep);

// What files make too long ends a little beyond the page: painters take no lengths without end.
double bounded(double length);

// Where a point lies as seen from a centre: degrees in (-90, 270], clockwise, 0 above the centre.
double directionFrom(QPointF centre, QPointF point);
// That far from the origin; degrees clockwise from the right.
QPointF pointAt(double distance, double degrees);

} // namespace widgets
