/*
 * Shows one character of an artwork at a given frame as a tree of display objects. Whenever the
 * frame changes, showFrame splits its instances into parts, which can be reached by name and
 * become objects of their own, and runs of other instances, which are drawn together between them.
 * Parts are kept by their birth number, so they survive from frame to frame along with what the
 * program changed in them. Nested clips are built by the same constructor and share one allowance
 * of parts.
 */
#include "platform/clips/Clip.h"

#include "platform/clips/TextPart.h"
#include "platform/display/SharedClock.h"
#include "platform/movie/MoviePainter.h"
#include "platform/movie/Outlines.h"

#include <QPainter>
#include <cmath>
#include <stdexcept>

namespace clips {

namespace {

display::ColourTransform onDisplay(const movie::ColorTransform& color)
{
    return {color.multiply[0], color.multiply[1], color.multiply[2], color.multiply[3],
            color.add[0],      color.add[1],      color.add[2],      color.add[3]};
}

} // namespace

Clip::Clip(std::shared_ptr<const Artwork> artwork, int character)
    : Clip(std::move(artwork), character, Allowance())
{
}

Clip::Clip(std::shared_ptr<const Artwork> artwork, int character, const Allowance& allowance)
    : Drawing(std::move(artwork))
    , m_character(character)
    , m_allowance(allowance)
{
    // goTo returns early for the current frame, so the first one has to be built here.
    showFrame();
}

Clip::~Clip() = default;

// Starts afresh from the same artwork: name and scales are taken over, but not the frame or
// changes to the parts.
std::unique_ptr<Clip> Clip::another() const
{
    auto clip = std::make_unique<Clip>(sharedArtwork(), m_character);
    clip->setName(name());
    clip->setScales(scaleX(), scaleY());
    return clip;
}

int Clip::frameCount() const
{
    return timeline() ? int(timeline()->frames.size()) : 1;
}

void Clip::goTo(int frame)
{
    // Frames count from 1; a number outside the range goes to the nearest end.
    const int next = std::clamp(frame, 1, frameCount());
    if (next == m_frame)
        return;
    m_frame = next;
    showFrame();
}

bool Clip::goTo(const QString& frame)
{
    // A label goes before a number, so "3" finds a frame labelled "3" before the third frame. Text
    // that is neither gives 0 and is refused below, where the other goTo would clamp.
    const int labelled = timeline() && !frame.isEmpty() ? timeline()->frameOf(frame) + 1 : 0;
    const int number = labelled > 0 ? labelled : frame.toInt();
    if (number < 1 || number > frameCount())
        return false;
    goTo(number);
    return true;
}

void Clip::reportMissing(const QString& path) const
{
    auto problem = QStringLiteral("The artwork \"%1\" has no part \"%2\".").arg(name(), path);
    // Something is there under this path, so the caller must have wanted another type.
    if (find(path)) {
        problem =
            QStringLiteral("The part \"%2\" of the artwork \"%1\" is of another kind.").arg(name(), path);
    } else {
        QStringList names;
        for (const DisplayObject* child : children())
            names.append(child->name());
        names.removeAll(QString());
        problem += " It has: " + names.join(", ") + ".";
    }
    throw std::runtime_error(problem.toStdString());
}

bool Clip::standsAlone(const movie::Instance& instance) const
{
    // A mask is never a part, even with a name: it has to stay in the runs to clip what follows
    // it.
    return instance.clipDepth == 0 &&
           (!instance.name.isEmpty() || artwork().hasNamedParts(instance.character));
}

// What nobody can reach is drawn together; this clip itself draws what lies beneath the first part.
void Clip::showFrame()
{
    const movie::Timeline* shown = timeline();
    // A character without a timeline, such as a plain shape, is drawn as one instance.
    if (!shown) {
        movie::Instance whole;
        whole.character = m_character;
        setInstances({whole});
        return;
    }
    QList<DisplayObject*> order;
    // The masks that still cover the current depth; each is also in the run, where it clips what
    // is drawn.
    QList<movie::Instance> masks;
    QList<movie::Instance> run;
    qsizetype runs = 0;
    // Run 0 belongs to this clip and is set even when empty, to clear the last frame. Later runs
    // begin with copies of the open masks, so one with nothing more is skipped. For shape, part A,
    // part B, shape, the clip draws the first shape, nothing goes between A and B, and drawing 0
    // comes above B.
    const auto finishRun = [&] {
        if (runs == 0) {
            setInstances(run);
        } else if (run.size() > masks.size()) {
            Drawing& above = drawing(runs - 1);
            above.setInstances(run);
            order.append(&above);
        } else {
            return;
        }
        ++runs;
    };
    QSet<int> births;
    for (const int index : shown->at(m_frame - 1).shown) {
        const movie::Instance& instance = shown->instances[index];
        // A mask reaches up to and including its clipDepth: with 5 it covers depth 5 and is
        // dropped at 6. It does not come back, so the instances must come in rising depth.
        masks.removeIf([&](const movie::Instance& mask) { return mask.clipDepth < instance.depth; });
        if (!standsAlone(instance)) {
            run.append(instance);
            if (instance.clipDepth > 0)
                masks.append(instance);
            continue;
        }
        // What lies below the part must be finished before the new run starts; that run repeats
        // the masks because it is drawn by another object.
        finishRun();
        run = masks;
        // Noted even if no object is shown, so that a part which the program removed stays away
        // while its birth goes on.
        births.insert(instance.birth);
        if (auto* part = shownPart(index, masks))
            order.append(part);
    }
    finishRun();

    // Parts that left the timeline are taken out but stay in m_parts, to return as the same
    // objects. One that the program has moved to another container is left there.
    for (const int birth : m_shownParts - births) {
        if (DisplayObject* gone = m_parts[birth].object; gone && gone->container() == this)
            remove(*gone);
    }
    // Run 0 needs no drawing, so three runs use drawings 0 and 1, and those from 2 on are taken
    // out for later use.
    for (Drawing* unused : m_drawings.sliced(std::min(std::max<qsizetype>(runs - 1, 0), m_drawings.size())))
        unused->removeFromContainer();
    // Replaced this late because shownPart compares with the births of the previous frame.
    m_shownParts = births;
    // What the program added itself stays above the artwork.
    for (qsizetype i = 0; i < order.size(); ++i) {
        if (order[i]->container() == this)
            setIndexOf(*order[i], i);
        else
            addAt(*order[i], i);
    }
}

// None when the part was taken away, or cannot be made.
display::DisplayObject* Clip::shownPart(int index, const QList<movie::Instance>& masks)
{
    const movie::Instance& instance = timeline()->instances[index];
    const bool isKnown = m_parts.contains(instance.birth);
    Part& part = m_parts[instance.birth];
    // Tried once for a birth; a null result is remembered too.
    if (!isKnown)
        part.object = makePart(instance);
    if (!part.object)
        return nullptr;
    const bool wasShown = m_shownParts.contains(instance.birth);
    // A part that was shown but is no longer here was taken away by the program, and one in
    // another container was moved there. Neither is pulled back; a new or returning part has no
    // container.
    if (part.object->container() != this && (wasShown || part.object->container()))
        return nullptr;
    if (part.instance == index)
        return part.object;
    place(part, index);
    for (const movie::Instance& mask : masks) {
        const QPainterPath outline = movie::maskOutline(artwork().movie(), mask);
        // The outline is in this clip's coordinates and the mask in the part's own: for a part
        // placed at x = 10, an edge at 30 becomes 20.
        part.object->setMask(instance.matrix.inverted().map(outline));
    }
    return part.object;
}

display::DisplayObject* Clip::makePart(const movie::Instance& instance)
{
    // The depth shrinks with each level, while the count is shared by the whole tree through a
    // pointer. Together they stop sprites that contain themselves. The count comes last, so that
    // an instance refused earlier uses up nothing.
    if (instance.character <= 0 || m_allowance.depth == 0 || --*m_allowance.parts < 0)
        return nullptr;
    DisplayObject* object = nullptr;
    if (const auto* field = artwork().movie().find<movie::TextField>(instance.character)) {
        object = new TextPart(sharedArtwork(), *field);
    } else {
        auto* clip =
            new Clip(sharedArtwork(), instance.character, {m_allowance.depth - 1, m_allowance.parts});
        clip->m_background = instance.background;
        object = clip;
    }
    // The object is tied to this clip at once; showFrame puts it into the container later.
    object->setParent(this);
    object->setName(instance.name);
    return object;
}

// The timeline moves a part only as long as the program has not moved it.
void Clip::place(Part& part, int index)
{
    const movie::Instance& instance = timeline()->instances[index];
    DisplayObject& object = *part.object;
    const bool untouched =
        part.instance < 0 || (object.pos() == part.position && object.transform() == part.transform);
    if (untouched) {
        object.setMatrix(instance.matrix);
        // Read back from the object, not taken from the instance, because the next comparison is
        // with what the object itself reports.
        part.position = object.pos();
        part.transform = object.transform();
    }
    // Compared with the previous instance, not with the object, so a colour set by the program
    // lasts until the timeline changes its own.
    const bool recoloured = part.instance < 0 || timeline()->instances[part.instance].color != instance.color;
    if (recoloured) {
        // Mere transparency costs less than changing each pixel.
        auto colors = instance.color;
        // A multiplier of 0.5 with nothing added becomes alpha 0.5, and the transform then gets 1
        // so that it does not count twice. With something added to alpha, both stay in the
        // transform and the object's alpha is 1.
        object.setAlpha(std::clamp(colors.add[3] == 0 ? colors.multiply[3] : 1.0, 0.0, 1.0));
        colors.multiply[3] = colors.add[3] == 0 ? 1 : colors.multiply[3];
        object.setColourTransform(onDisplay(colors));
    }
    if (part.instance < 0 || timeline()->instances[part.instance].visible != instance.visible)
        object.setVisible(instance.visible);
    // Set last, since the comparisons above need the previous index.
    part.instance = index;
}

Drawing& Clip::drawing(qsizetype number)
{
    // Drawings are made on demand and used again in later frames.
    while (m_drawings.size() <= number) {
        m_drawings.append(new Drawing(sharedArtwork()));
        m_drawings.last()->setParent(this);
    }
    return *m_drawings[number];
}

QRectF Clip::backgroundArea() const
{
    // A fully transparent background gives an empty area, which adds nothing to the bounds, to
    // hits or to the painting.
    return qAlpha(m_background) > 0 ? movie::bounds(artwork().movie(), m_character, m_frame - 1) : QRectF();
}

QRectF Clip::drawingArea() const
{
    return Drawing::drawingArea() | backgroundArea();
}

bool Clip::drawingContains(QPointF point) const
{
    return backgroundArea().contains(point) || Drawing::drawingContains(point);
}

void Clip::draw(QPainter& painter)
{
    painter.fillRect(backgroundArea(), QColor::fromRgba(m_background));
    // Slicing is for a clip that is a single picture; parts are objects of their own and would not
    // follow the grid. The scales must be positive, as they are divided by below.
    const bool sliced = artwork().movie().scalingGrids.contains(m_character) && m_parts.isEmpty() &&
                        m_frame == 1 && scaleX() > 0 && scaleY() > 0;
    if (!sliced) {
        Drawing::draw(painter);
        return;
    }
    // The corners keep their size, so the scaling is left to the movie's painter.
    movie::Instance whole;
    whole.character = m_character;
    whole.matrix = QTransform::fromScale(scaleX(), scaleY());
    painter.save();
    // The painter already carries the clip's scale. It is undone here and given in the matrix
    // instead: at scale 2 the painter shrinks by 0.5 and the instance grows by 2, so the size
    // stays right and movie::paint knows the scale.
    painter.scale(1 / scaleX(), 1 / scaleY());
    movie::paint(painter, artwork().movie(), {whole});
    painter.restore();
    // Skips Drawing::draw, which would paint the instances a second time.
    DisplayObject::draw(painter);
}

std::unique_ptr<display::DisplayObject> smoothedCopy(const display::DisplayObject& original)
{
    // Twice as fine, so that it stays crisp on dense screens.
    constexpr double density = 2;
    // Cut to whole units, so 10.7 by 5.2 becomes 10 by 5. An original narrower or lower than 1
    // gives an object without a picture, not a null pointer.
    const QRectF area(0, 0, std::floor(original.width()), std::floor(original.height()));
    auto copy = std::make_unique<display::DisplayObject>();
    if (!area.isEmpty())
        copy->graphics().drawImage(original.snapshot(area, density), area);
    return copy;
}

} // namespace clips
