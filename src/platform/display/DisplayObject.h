#pragma once

#include "platform/display/Appearance.h"
#include "platform/display/Event.h"
#include "platform/display/Geometry.h"
#include "platform/display/Graphics.h"
#include "platform/display/Placement.h"
#include "platform/display/PropertyTable.h"

#include <QGraphicsObject>
#include <QImage>

namespace display {

class Stage;

// The base of all that is seen: a drawing of its own with children above it, placed in its container.
//
// Showing is not owning. add() and remove() never change who deletes an object: that is its QObject parent,
// a smart pointer or the stack. make() creates a child that belongs to this object. An object that is
// destroyed lets go of its children, so whatever a page only borrowed outlives the page.
//
// All geometry works without a scene. Angles are degrees, clockwise; y grows downward.
class DisplayObject : public QGraphicsObject
{
    Q_OBJECT

public:
    DisplayObject();
    ~DisplayObject() override;

    const QString& name() const { return m_name; }
    void setName(const QString& name) { m_name = name; }

    // Own flag, whatever the containers show. Hides the inherited one, which mixes the two.
    bool isVisible() const { return m_visible; }
    virtual void setVisible(bool visible);
    void show() { setVisible(true); }
    void hide() { setVisible(false); }

    // An object of alpha 0 still takes touches.
    double alpha() const { return opacity(); }
    void setAlpha(double alpha) { setOpacity(alpha); }

    // Size of the drawing and all children, in the container's coordinates. Writing it scales the content
    // (on a turned object, along the side that lies nearest); components take it as the size of their box.
    virtual double width() const;
    virtual double height() const;
    virtual void setWidth(double width);
    virtual void setHeight(double height);
    void setSize(double width, double height);

    // A negative scale mirrors.
    double scaleX() const { return m_geometry.scaleX; }
    double scaleY() const { return m_geometry.scaleY; }
    void setScaleX(double scale) { setScales(scale, scaleY()); }
    void setScaleY(double scale) { setScales(scaleX(), scale); }
    void setScales(double scaleX, double scaleY);

    // Turns about the object's pivot.
    double rotation() const { return m_geometry.rotation; }
    void setRotation(double degrees);
    // The point in own coordinates that stays in place when the object is turned or scaled; the origin at
    // first.
    void setPivot(QPointF pivot);
    // A pivot for turning alone: scaling goes from the origin.
    void setTurningPoint(QPointF point);
    // Takes position, scales and rotation from a matrix. Its skew stays when these are
    // changed afterwards; the pivot goes back to the origin.
    void setMatrix(const QTransform& matrix);
    // Turns by an angle so that a point, given in the container's coordinates, stays where it is.
    void rotateAround(QPointF centre, double degrees);
    // Turns by an angle about the middle of the object.
    void rotateAroundMiddle(double degrees);

    // The children in drawing order; a child added later lies above those before it.
    const QList<DisplayObject*>& children() const { return m_children; }
    DisplayObject* container() const { return m_container; }
    // Takes the child out of its old container first. An index past the end means the top.
    void add(DisplayObject& child) { addAt(child, m_children.size()); }
    void addAt(DisplayObject& child, qsizetype index);
    void remove(DisplayObject& child);
    // Takes this object out of its container; does nothing without one.
    void removeFromContainer();
    void removeAll();
    // Takes out all children and deletes those which make() or their QObject parent gave to this object.
    void clear();
    template <typename T = DisplayObject, typename... Arguments>
    T& make(Arguments&&... arguments);
    void setIndexOf(DisplayObject& child, qsizetype index);
    void bringToFront();
    // A child of greater depth is drawn above those of less, whatever their order. 0 at first.
    double depth() const { return m_depth; }
    void setDepth(double depth);

    // The first child of that name, none when there is none. Holders may look elsewhere.
    virtual DisplayObject* child(const QString& name) const;
    // Follows child names separated by points.
    DisplayObject* find(const QString& path) const;
    template <typename T>
    T* find(const QString& path) const
    {
        return dynamic_cast<T*>(find(path));
    }
    bool contains(const DisplayObject& descendant) const;
    // The top of the tree when that is a stage.
    Stage* stage() const;

    // The box around the drawing and the children: in own coordinates, in the container's, in any other's.
    virtual QRectF contentBounds() const;
    QRectF bounds() const { return toContainer().mapRect(contentBounds()); }
    QRectF boundsIn(const DisplayObject& other) const;
    // Whether the boxes of the two objects overlap, wherever they stand; touching edges do not.
    bool overlaps(const DisplayObject& other) const;
    // Global coordinates are those of the top of the tree.
    QPointF toGlobal(QPointF point) const { return globalTransform().map(point); }
    QPointF fromGlobal(QPointF point) const { return globalTransform().inverted().map(point); }
    QTransform globalTransform() const;

    // Vector drawing below the children.
    Graphics& graphics();
    // Shows only what lies inside, also of the children; takes touches only there. In own coordinates.
    void setMask(const QPainterPath& mask);
    void setMask(const QRectF& mask);

    bool hasGlow() const { return m_appearance.glow.has_value(); }
    void setGlow(const Glow& glow);
    void clearGlow();
    // The default glow, or none.
    void setGlowing(bool glowing);
    void setColourTransform(const ColourTransform& colours);
    // Draws everything in one colour and keeps the transparency. A transparent tint is none.
    QColor tint() const;
    void setTint(const QColor& colour);

    // Keeps the drawing as a picture: faster for what neither changes its size nor turns in each frame.
    void setCached(bool cached);
    // The object with its children as a smoothed transparent picture of an area in own coordinates, that of
    // all its content by default. Sides end at 4,096 pixels.
    QImage snapshot(const QRectF& area = {}, double scale = 1) const;

    // A disabled object takes no touch, nor do its children; it looks as before. Touches do not pass through.
    bool isEnabled() const { return m_enabled; }
    virtual void setEnabled(bool enabled);
    // An untouchable object lets touches through to what lies beneath, with all its children.
    bool isTouchable() const { return m_touchable; }
    void setTouchable(bool touchable) { m_touchable = touchable; }
    // Takes the touches on its children as its own.
    void setTouchedAsWhole(bool asWhole) { m_touchedAsWhole = asWhole; }
    // Touches so close beside it count as its own.
    void setTouchMargin(double points) { m_touchMargin = points; }
    // Touches on it don't go to something close by that has a margin. What has one itself keeps them anyway.
    void keepOwnTouches() { m_touchMargin = std::max(1.0, m_touchMargin); }
    // Whether something listens for swipes over this object itself.
    bool hearsSwipes() const;
    // The topmost object at a point in own coordinates, this one included; none when nothing is hit.
    DisplayObject* objectAt(QPointF point);

    // Follows the pointer that presses this object, keeping the grip, until the release. Bounds are those
    // of the object's position, in the container's coordinates. What turns or stretches instead has a
    // DragGesture.
    void startDrag();
    void startDrag(const QRectF& positionBounds);
    void stopDrag();
    bool isDragged() const;

    // Tells this object, then each container above it, until a handler stops the event.
    void notify(const QString& type, const QVariant& data = {});
    // Calls the handler for each event of that type while both this object and the context live.
    template <typename Handler>
    QMetaObject::Connection listen(const QString& type, const QObject* context, Handler handler);

    // How a layout treats this object; it stays visible when it is not included.
    const Placement& placement() const { return m_placement; }
    void place(const Placement& placement);
    bool includeInLayout() const { return m_placement.include; }
    void setIncludeInLayout(bool include);
    // What a layout reads and writes: the size wished for, and the size given.
    virtual QSizeF preferredSize() const { return {width(), height()}; }
    virtual void takeSize(QSizeF size) { setSize(size.width(), size.height()); }
    // How far its scales move it away from its position: when it is mirrored, or scaled about its middle.
    QPointF scaledAside() const;

    // The names that files may use on this class; nothing else can be reached from outside.
    virtual const PropertyTable& properties() const;
    static const PropertyTable& baseProperties();

    QRectF boundingRect() const final;
    QPainterPath shape() const final;
    void paint(QPainter* painter, const QStyleOptionGraphicsItem*, QWidget*) final { draw(*painter); }

signals:
    // Pointer events reach the touched object first, then each container above it.
    void pressed(display::PointerEvent& event);
    void moved(display::PointerEvent& event);     // while pressed, wherever the pointer goes
    void released(display::PointerEvent& event);  // wherever the pointer is by then
    void tapped(display::PointerEvent& event);    // after a release over the pressed object
    void swiped(display::PointerEvent& event);    // where heard, in place of a tap: quickly sideways
    void cancelled(display::PointerEvent& event); // another object took the pointer over
    void hovered(bool inside);                    // the pointer came over this object or left it
    void notified(display::Event& event);

    void addedToStage();

protected:
    // For classes with a drawing of their own: what is drawn below the children, and its area. Call
    // drawingChanged() after either of them changed.
    virtual void draw(QPainter& painter);
    virtual QRectF drawingArea() const;
    virtual bool drawingContains(QPointF point) const;
    void drawingChanged();
    // A child was added, removed, resized or placed otherwise; or it only moved.
    virtual void childrenChanged() { boundsChanged(); }
    virtual void childMoved() { boundsChanged(); }
    // Tells the container that this object takes another room now.
    void boundsChanged();

    QVariant itemChange(GraphicsItemChange change, const QVariant& value) override;

private:
    friend class HitTest;
    friend class Snapshot;

    void scaleTo(double target, Qt::Orientation side);
    void setGeometry(const Geometry& geometry);
    void applyAppearance();
    void forget(DisplayObject& child);
    QList<DisplayObject*> drawingOrder() const;
    void restack();
    void announceStage();
    QTransform toContainer() const { return transform() * QTransform::fromTranslate(x(), y()); }

    QString m_name;
    DisplayObject* m_container = nullptr;
    QList<DisplayObject*> m_children;
    std::unique_ptr<Graphics> m_graphics;
    std::optional<QPainterPath> m_mask;
    Appearance m_appearance;
    Placement m_placement;
    mutable std::optional<QRectF> m_drawnArea;
    Geometry m_geometry;
    double m_depth = 0;
    bool m_visible = true;
    bool m_enabled = true;
    bool m_touchable = true;
    bool m_touchedAsWhole = false;
    double m_touchMargin = 0;
};

template <typename T, typename... Arguments>
T& DisplayObject::make(Arguments&&... arguments)
{
    auto* child = new T(std::forward<Arguments>(arguments)...);
    child->setParent(this);
    add(*child);
    return *child;
}

template <typename Handler>
QMetaObject::Connection DisplayObject::listen(const QString& type, const QObject* context, Handler handler)
{
    return connect(this, &DisplayObject::notified, context, [type, handler](Event& event) {
        if (event.type == type)
            handler(event);
    });
}

} // namespace display
