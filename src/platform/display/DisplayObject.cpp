/*
 * Keeps a tree of display objects on top of Qt's graphics items: m_container and m_children lead,
 * and the parent items and z values of the scene are made to follow them. Scales, rotation and
 * pivot live in m_geometry and reach Qt as the item's transform, while the position stays in the
 * item itself. Changes of tree, geometry or drawing climb from container to container through
 * boundsChanged() and childrenChanged(), until a class overrides the latter to react in its own
 * way. Signals may run code that deletes objects, so walks that emit them hold QPointers.
 */
#include "platform/display/DisplayObject.h"

#include "platform/display/AppearanceEffect.h"
#include "platform/display/HitTest.h"
#include "platform/display/Snapshot.h"
#include "platform/display/Stage.h"

#include <QGraphicsScene>
#include <QMetaMethod>
#include <ranges>

namespace display {

DisplayObject::DisplayObject()
{
    // Without this flag Qt does not report position changes to itemChange(), and containers would
    // not hear of moved children.
    setFlag(ItemSendsGeometryChanges);
    // Touches come from the stage's pointer, not from the scene.
    setAcceptedMouseButtons(Qt::NoButton);
}

DisplayObject::~DisplayObject()
{
    removeFromContainer();
    // Has to happen before the base destructor runs, since QGraphicsItem deletes the child items
    // it still has, borrowed ones included.
    removeAll();
}

void DisplayObject::setVisible(bool visible)
{
    m_visible = visible;
    QGraphicsObject::setVisible(visible);
}

double DisplayObject::width() const
{
    return bounds().width();
}

double DisplayObject::height() const
{
    return bounds().height();
}

void DisplayObject::setWidth(double width)
{
    scaleTo(width, Qt::Horizontal);
}

void DisplayObject::setHeight(double height)
{
    scaleTo(height, Qt::Vertical);
}

void DisplayObject::setSize(double width, double height)
{
    setWidth(width);
    setHeight(height);
}

void DisplayObject::scaleTo(double target, Qt::Orientation side)
{
    const auto extent = [&] {
        // The qualified calls pass over overrides: a component's width() is that of its box, but
        // here the extent of the content is needed.
        return side == Qt::Horizontal ? DisplayObject::width() : DisplayObject::height();
    };
    // What was scaled down to nothing is measured at its natural size.
    if (extent() == 0)
        setScales(scaleX() == 0 ? 1 : scaleX(), scaleY() == 0 ? 1 : scaleY());
    const double now = extent();
    // An extent that is still 0 at a scale other than 0 means there is nothing to scale, and
    // dividing by it would spoil the scale for good.
    if (now == 0 || !std::isfinite(target))
        return;
    Geometry geometry = m_geometry;
    // An unturned drawing 50 wide at scale 2 now measures 100; a target of 150 multiplies the
    // scale by 1.5 and makes it 3.
    geometry.scaleAlong(side) *= target / now;
    setGeometry(geometry);
}

// The setters for scale, rotation, pivot and matrix all end here, which keeps m_geometry and the
// item's transform in step and lets the container know.
void DisplayObject::setGeometry(const Geometry& geometry)
{
    m_geometry = geometry;
    setTransform(geometry.matrix());
    boundsChanged();
}

void DisplayObject::setScales(double scaleX, double scaleY)
{
    Geometry geometry = m_geometry;
    geometry.scaleX = scaleX;
    geometry.scaleY = scaleY;
    setGeometry(geometry);
}

void DisplayObject::setRotation(double degrees)
{
    Geometry geometry = m_geometry;
    geometry.rotation = degrees;
    setGeometry(geometry);
}

void DisplayObject::setPivot(QPointF pivot)
{
    Geometry geometry = m_geometry;
    geometry.pivot = pivot;
    geometry.scalesFromOrigin = false;
    setGeometry(geometry);
}

void DisplayObject::setTurningPoint(QPointF point)
{
    Geometry geometry = m_geometry;
    geometry.pivot = point;
    geometry.scalesFromOrigin = true;
    setGeometry(geometry);
}

void DisplayObject::setMatrix(const QTransform& matrix)
{
    // The shift of the matrix becomes the item's position, which toContainer() applies after the
    // transform.
    setPos(matrix.dx(), matrix.dy());
    setGeometry(Geometry::of(matrix));
}

void DisplayObject::rotateAround(QPointF centre, double degrees)
{
    // The arm leads from the centre to where the own origin stands in the container. With the
    // centre at (10, 0) and the origin at (20, 0) it is (10, 0); a turn by 90 degrees makes it (0,
    // 10), so the origin belongs at (10, 10).
    const QPointF arm = toContainer().map(QPointF(0, 0)) - centre;
    setRotation(rotation() + degrees);
    const QPointF target = centre + QTransform().rotate(degrees).map(arm);
    // Turning about the pivot may have moved the origin already, so it is mapped again and the
    // position corrected by what is still lacking.
    setPos(pos() + target - toContainer().map(QPointF(0, 0)));
}

void DisplayObject::rotateAroundMiddle(double degrees)
{
    rotateAround(toContainer().map(contentBounds().center()), degrees);
}

void DisplayObject::addAt(DisplayObject& child, qsizetype index)
{
    // A loop in the tree would keep the walks up through the containers from ending.
    Q_ASSERT(&child != this && !child.contains(*this));
    const bool isNew = child.m_container != this;
    // The old container only forgets the child; its item need not leave the scene, because
    // setParentItem() below moves it straight over.
    if (isNew && child.m_container)
        child.m_container->forget(child);
    // Taken out before the index is clamped: moving the first of three children to the top asks
    // for index 3, but only two are left by then, so it goes in at 2.
    m_children.removeOne(&child);
    m_children.insert(std::clamp<qsizetype>(index, 0, m_children.size()), &child);
    child.m_container = this;
    if (isNew)
        child.setParentItem(this);
    restack();
    childrenChanged();
    // Comes last, so that handlers find the child in its place. A mere change of order is not
    // announced, but a move from another container is, even on the same stage.
    if (isNew && stage())
        child.announceStage();
}

void DisplayObject::remove(DisplayObject& child)
{
    if (child.m_container != this)
        return;
    forget(child);
    // Clearing the parent alone would leave the child in the scene as a top-level item, still
    // drawn; removeItem() does both.
    if (child.scene())
        child.scene()->removeItem(&child);
    else
        child.setParentItem(nullptr);
}

void DisplayObject::removeFromContainer()
{
    if (m_container)
        m_container->remove(*this);
}

void DisplayObject::removeAll()
{
    // remove() shortens the list, so the loop takes the last child until none is left instead of
    // counting through.
    while (!m_children.isEmpty())
        remove(*m_children.last());
}

void DisplayObject::clear()
{
    // The copy is needed because removeAll() empties the list.
    const QList<DisplayObject*> children = m_children;
    removeAll();
    for (DisplayObject* child : children) {
        // Children with another owner are only taken out. The others are deleted later, so that a
        // child may be cleared from within its own handler.
        if (child->QObject::parent() == this)
            child->deleteLater();
    }
}

// Undoes only the tree's side of the bond; addAt() and remove() see to the graphics item.
void DisplayObject::forget(DisplayObject& child)
{
    m_children.removeOne(&child);
    child.m_container = nullptr;
    childrenChanged();
    // The stage is sought from this container, since the child no longer leads up to it.
    if (Stage* top = stage())
        top->forgetCoversOf(child);
}

void DisplayObject::setIndexOf(DisplayObject& child, qsizetype index)
{
    if (child.m_container == this)
        addAt(child, index);
}

void DisplayObject::bringToFront()
{
    // Adding a child that is already there just moves it to the end of the list. Siblings of
    // greater depth still lie above it.
    if (m_container)
        m_container->add(*this);
}

void DisplayObject::setDepth(double depth)
{
    m_depth = depth;
    if (m_container)
        m_container->restack();
}

QList<DisplayObject*> DisplayObject::drawingOrder() const
{
    QList<DisplayObject*> order = m_children;
    const auto isBelow = [](const DisplayObject* a, const DisplayObject* b) {
        return a->m_depth < b->m_depth;
    };
    // Equal depths count as sorted, so the usual case needs no sorting. The sort must be stable to
    // keep the list's order among equals: A, B, C with depths 0, 5, 0 become A, C, B.
    if (!std::ranges::is_sorted(m_children, isBelow))
        std::ranges::stable_sort(order, isBelow);
    return order;
}

// The scene draws by rising z. Numbers that already rise are kept, so that adding on top touches no other
// child.
void DisplayObject::restack()
{
    // When A, B, C have z 1, 2, 3 and A goes to the top, the order is B, C, A: 2 and 3 already
    // rise and stay, and only A changes, to 4.
    double above = 0;
    for (DisplayObject* child : drawingOrder()) {
        if (child->zValue() <= above)
            child->setZValue(above + 1);
        above = child->zValue();
    }
}

void DisplayObject::announceStage()
{
    // A handler may delete siblings or change the list, hence a copy with guarded pointers. Inner
    // objects are told before the outer one.
    const QList<QPointer<DisplayObject>> children(m_children.begin(), m_children.end());
    for (const auto& child : children) {
        if (child)
            child->announceStage();
    }
    emit addedToStage();
}

DisplayObject* DisplayObject::child(const QString& name) const
{
    const auto found = std::ranges::find(m_children, name, &DisplayObject::m_name);
    return found == m_children.end() ? nullptr : *found;
}

DisplayObject* DisplayObject::find(const QString& path) const
{
    const DisplayObject* found = this;
    for (const QString& step : path.split('.')) {
        // child() is virtual, so a class can answer a step with an object that is not its direct
        // child.
        found = found->child(step);
        if (!found)
            return nullptr;
    }
    return const_cast<DisplayObject*>(found);
}

bool DisplayObject::contains(const DisplayObject& descendant) const
{
    // Starts at the container, so an object does not contain itself. Climbing from below visits
    // only the ancestors, not the whole tree.
    const DisplayObject* object = descendant.m_container;
    while (object && object != this)
        object = object->m_container;
    return object;
}

Stage* DisplayObject::stage() const
{
    const DisplayObject* top = this;
    while (top->m_container)
        top = top->m_container;
    return qobject_cast<Stage*>(const_cast<DisplayObject*>(top));
}

QRectF DisplayObject::contentBounds() const
{
    QRectF bounds = drawingArea();
    // Hidden children count too. Uniting skips null rectangles, so a child without any content
    // does not stretch the box to its position.
    for (const DisplayObject* child : m_children)
        bounds |= child->bounds();
    return bounds;
}

QRectF DisplayObject::boundsIn(const DisplayObject& other) const
{
    // Qt applies the left matrix first: up from this object to the top of the tree, then down into
    // the other. That has a meaning only when both stand in the same tree.
    return (globalTransform() * other.globalTransform().inverted()).mapRect(contentBounds());
}

bool DisplayObject::overlaps(const DisplayObject& other) const
{
    // Compares upright boxes in global coordinates, so two turned objects can count as overlapping
    // though their drawings do not meet.
    return globalTransform()
        .mapRect(contentBounds())
        .intersects(other.globalTransform().mapRect(other.contentBounds()));
}

QTransform DisplayObject::globalTransform() const
{
    // Goes from the inside out, because each container's matrix has to act on the result of those
    // within it.
    QTransform transform = toContainer();
    for (const DisplayObject* object = m_container; object; object = object->m_container)
        transform *= object->toContainer();
    return transform;
}

Graphics& DisplayObject::graphics()
{
    if (!m_graphics)
        m_graphics = std::make_unique<Graphics>([this] { drawingChanged(); });
    return *m_graphics;
}

void DisplayObject::draw(QPainter& painter)
{
    if (m_graphics)
        m_graphics->paint(painter);
}

QRectF DisplayObject::drawingArea() const
{
    return m_graphics ? m_graphics->bounds() : QRectF();
}

bool DisplayObject::drawingContains(QPointF point) const
{
    return m_graphics && m_graphics->contains(point);
}

void DisplayObject::drawingChanged()
{
    // Qt must hear of the change while boundingRect() still gives the old area, so this comes
    // before the stored one is dropped.
    prepareGeometryChange();
    m_drawnArea.reset();
    update();
    boundsChanged();
}

void DisplayObject::boundsChanged()
{
    // The default childrenChanged() calls this again one level up, so the news climbs until a
    // class overrides it, as Component does.
    if (m_container)
        m_container->childrenChanged();
}

QVariant DisplayObject::itemChange(GraphicsItemChange change, const QVariant& value)
{
    // Only moves are caught here; changes of scale and rotation are reported by setGeometry().
    if (change == ItemPositionHasChanged && m_container)
        m_container->childMoved();
    return QGraphicsObject::itemChange(change, value);
}

QRectF DisplayObject::boundingRect() const
{
    // Smoothed edges reach a little further.
    constexpr double margin = 2;
    // Kept until drawingChanged() or setMask() resets it; a class that changes its drawing without
    // saying so would go on with the old area.
    if (!m_drawnArea) {
        // The scene paints nothing within a masked object unless its own area is to be painted.
        const QRectF area = m_mask ? drawingArea() | m_mask->boundingRect() : drawingArea();
        // A null area stays null, so a pure container has nothing to paint. An area of 100 by 50
        // at the origin becomes 104 by 54 from (-2, -2).
        m_drawnArea = area.isNull() ? area : area.adjusted(-margin, -margin, margin, margin);
    }
    return *m_drawnArea;
}

void DisplayObject::setMask(const QPainterPath& mask)
{
    prepareGeometryChange();
    m_mask = mask;
    m_drawnArea.reset();
    // Both flags clip to shape(), which returns the mask once one is set. The container is not
    // told, as contentBounds() takes no account of the mask.
    setFlag(ItemClipsToShape);
    setFlag(ItemClipsChildrenToShape);
    update();
}

void DisplayObject::setMask(const QRectF& mask)
{
    QPainterPath path;
    path.addRect(mask);
    setMask(path);
}

QPainterPath DisplayObject::shape() const
{
    return m_mask ? *m_mask : QGraphicsObject::shape();
}

bool DisplayObject::hearsSwipes() const
{
    return isSignalConnected(QMetaMethod::fromSignal(&DisplayObject::swiped));
}

void DisplayObject::setGlow(const Glow& glow)
{
    m_appearance.glow = glow;
    applyAppearance();
}

void DisplayObject::setGlowing(bool glowing)
{
    if (glowing)
        setGlow({});
    else
        clearGlow();
}

void DisplayObject::clearGlow()
{
    m_appearance.glow.reset();
    applyAppearance();
}

void DisplayObject::setColourTransform(const ColourTransform& colours)
{
    m_appearance.colours = colours;
    // An earlier tint has to go, or tint() would report it in place of the colour of this
    // transform.
    m_appearance.tint = Qt::transparent;
    applyAppearance();
}

// What was never tinted reads as the colour that its transform adds.
QColor DisplayObject::tint() const
{
    if (m_appearance.tint.alpha() > 0)
        return m_appearance.tint;
    QColor none = m_appearance.colours.colour();
    // With alpha 0 the value still counts as no tint when it is read here and written back through
    // setTint().
    none.setAlpha(0);
    return none;
}

void DisplayObject::setTint(const QColor& colour)
{
    m_appearance.tint = colour;
    applyAppearance();
}

void DisplayObject::applyAppearance()
{
    if (m_appearance.isPlain()) {
        // Qt deletes the effect that was installed, so no pointer to it may be kept.
        setGraphicsEffect(nullptr);
        return;
    }
    // The cast holds only as long as nothing else installs a graphics effect of another class on
    // this object.
    auto* effect = static_cast<AppearanceEffect*>(graphicsEffect());
    if (!effect) {
        effect = new AppearanceEffect(*this);
        setGraphicsEffect(effect);
    }
    effect->setAppearance(m_appearance);
}

void DisplayObject::setCached(bool cached)
{
    setCacheMode(cached ? DeviceCoordinateCache : NoCache);
}

QImage DisplayObject::snapshot(const QRectF& area, double scale) const
{
    return Snapshot::of(*this, area.isNull() ? contentBounds() : area, scale);
}

void DisplayObject::setEnabled(bool enabled)
{
    // Sets only the flag of this class; the enabled state that QGraphicsItem keeps and hands on to
    // its children is left alone.
    m_enabled = enabled;
}

DisplayObject* DisplayObject::objectAt(QPointF point)
{
    return HitTest::objectAt(*this, point);
}

void DisplayObject::startDrag()
{
    // The pointer belongs to the stage, so without one the call does nothing.
    if (Stage* top = stage())
        top->pointer().startDrag(*this, {});
}

void DisplayObject::startDrag(const QRectF& positionBounds)
{
    if (Stage* top = stage())
        top->pointer().startDrag(*this, positionBounds);
}

void DisplayObject::stopDrag()
{
    // stage() needs no check of its own here, since isDragged() is true only on a stage.
    if (isDragged())
        stage()->pointer().stopDrag();
}

bool DisplayObject::isDragged() const
{
    Stage* top = stage();
    return top && top->pointer().dragged() == this;
}

void DisplayObject::notify(const QString& type, const QVariant& data)
{
    // The path is fixed before the first handler runs, so handlers that move objects do not change
    // who is told; those deleted meanwhile are skipped.
    QList<QPointer<DisplayObject>> path;
    for (DisplayObject* object = this; object; object = object->m_container)
        path.append(object);
    const QPointer<DisplayObject> first(this);
    Event event{type, data};
    for (const auto& object : path) {
        // Set anew at each step, because handlers get the event by reference and the first object
        // may be gone by now.
        event.target = first;
        if (object)
            emit object->notified(event);
        if (event.stopped)
            return;
    }
}

void DisplayObject::place(const Placement& placement)
{
    m_placement = placement;
    // The box is the same, but the container's layout depends on the placement and hears of it in
    // the same way.
    boundsChanged();
}

void DisplayObject::setIncludeInLayout(bool include)
{
    m_placement.include = include;
    boundsChanged();
}

QPointF DisplayObject::scaledAside() const
{
    // Compares where the middle lands with where plain scaling from the origin would put it,
    // leaving rotation out. Content of 100 by 40 mirrored by a scaleX of -1 about the origin has
    // its middle at (-50, 20) instead of (50, 20), which gives (-100, 0).
    const QPointF middle = contentBounds().center();
    Geometry upright = m_geometry;
    upright.rotation = 0;
    return upright.matrix().map(middle) -
           QPointF(middle.x() * std::abs(scaleX()), middle.y() * std::abs(scaleY()));
}

const PropertyTable& DisplayObject::baseProperties()
{
    // Built once, on the first call, and shared by all objects. Pointers to virtual members reach
    // the overrides, so "width" on a component sets its box instead of scaling it.
    static const PropertyTable table =
        PropertyTable()
            .property("x", &DisplayObject::x, &DisplayObject::setX)
            .property("y", &DisplayObject::y, &DisplayObject::setY)
            .property("width", &DisplayObject::width, &DisplayObject::setWidth)
            .property("height", &DisplayObject::height, &DisplayObject::setHeight)
            .property("scaleX", &DisplayObject::scaleX, &DisplayObject::setScaleX)
            .property("scaleY", &DisplayObject::scaleY, &DisplayObject::setScaleY)
            .property("rotation", &DisplayObject::rotation, &DisplayObject::setRotation)
            .property("alpha", &DisplayObject::alpha, &DisplayObject::setAlpha)
            .property("depth", &DisplayObject::depth, &DisplayObject::setDepth)
            .property("visible", &DisplayObject::isVisible, &DisplayObject::setVisible)
            .property("enabled", &DisplayObject::isEnabled, &DisplayObject::setEnabled)
            .property("color", &DisplayObject::tint, &DisplayObject::setTint)
            .property("glow", &DisplayObject::hasGlow, &DisplayObject::setGlowing)
            .property("includeInLayout", &DisplayObject::includeInLayout, &DisplayObject::setIncludeInLayout);
    return table;
}

const PropertyTable& DisplayObject::properties() const
{
    return baseProperties();
}

} // namespace display
