#pragma once

#include <QSizeF>
#include <Qt>
#include <functional>

namespace display {

class Group;

// Places the children of a group that are included in its layout. Sizes are in the group's own coordinates.
class Layout
{
public:
    virtual ~Layout() = default;

    virtual QSizeF measure(const Group& group) const = 0;
    virtual void arrange(Group& group, QSizeF size) = 0;
    // Whether a child's position counts for the size of the whole.
    virtual bool readsPositions() const { return false; }
};

struct Padding
{
    double left = 0, top = 0, right = 0, bottom = 0;
};

// Children stay where they were put, unless their placement ties them to the edges or the middle.
class AbsoluteLayout : public Layout
{
public:
    QSizeF measure(const Group& group) const override;
    void arrange(Group& group, QSizeF size) override;
    bool readsPositions() const override { return true; }
};

// A view places its own parts: the function gives each a position, and a size by takeSize().
class OwnLayout : public Layout
{
public:
    using Arrange = std::function<void(QSizeF)>;

    explicit OwnLayout(Arrange arrangeParts, QSizeF size = {0, 0})
        : m_arrange(std::move(arrangeParts))
        , m_size(size)
    {
    }

    QSizeF measure(const Group&) const override { return m_size; }
    void arrange(Group&, QSizeF size) override { m_arrange(size); }

private:
    Arrange m_arrange;
    QSizeF m_size;
};

// One child after another, in a row or in a column. Children with a percentage share the room left by the
// others.
class LineLayout : public Layout
{
public:
    explicit LineLayout(Qt::Orientation orientation, Qt::Alignment alignment = Qt::AlignLeft | Qt::AlignTop,
                        Padding padding = {})
        : m_orientation(orientation)
        , m_alignment(alignment)
        , m_padding(padding)
    {
    }

    QSizeF measure(const Group& group) const override;
    void arrange(Group& group, QSizeF size) override;

private:
    Qt::Orientation m_orientation;
    Qt::Alignment m_alignment;
    Padding m_padding;
};

} // namespace display
