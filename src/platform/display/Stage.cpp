#include "platform/display/Stage.h"

#include "platform/display/Cover.h"

namespace display {

Stage::Stage(QSizeF size)
    : m_size(size)
    , m_pointer(*this)
{
    // What waits beside the screen must not be met where the window has another shape.
    setMask(contentBounds());
}

// While it still can tell of covers that go with their containers.
Stage::~Stage()
{
    removeAll();
}

void Stage::addCover(const Cover& cover)
{
    if (!m_covers.contains(&cover))
        m_covers << &cover;
    emit coverChanged();
}

void Stage::removeCover(const Cover& cover)
{
    if (m_covers.removeOne(&cover))
        emit coverChanged();
}

void Stage::forgetCoversOf(const DisplayObject& removed)
{
    const auto isGone = [&](const Cover* cover) { return cover == &removed || removed.contains(*cover); };
    if (m_covers.removeIf(isGone) > 0)
        emit coverChanged();
}

void Stage::pressKey(int key, const QString& text)
{
    if (key == Qt::Key_Return || key == Qt::Key_Enter)
        emit enterPressed();
    emit keyPressed(key, text);
}

// Compares the two branches in which the objects hang from what holds them both.
static bool isAbove(const QGraphicsItem& item, const QGraphicsItem& other)
{
    const QGraphicsItem* common = item.commonAncestorItem(&other);
    const auto height = [common](const QGraphicsItem* branch) {
        while (branch != common && branch->parentItem() != common)
            branch = branch->parentItem();
        return branch == common ? 0 : branch->zValue();
    };
    return height(&item) > height(&other);
}

const Cover* Stage::topCover() const
{
    const Cover* top = nullptr;
    for (const Cover* cover : m_covers) {
        // The inherited flag: whether the containers are visible too.
        if (cover->QGraphicsItem::isVisible() && (!top || isAbove(*cover, *top)))
            top = cover;
    }
    return top;
}

bool Stage::isReachable(const DisplayObject& object) const
{
    for (const DisplayObject* part = &object; part != this; part = part->container()) {
        if (!part || !part->isVisible() || !part->isEnabled())
            return false;
    }
    const Cover* cover = topCover();
    return !cover || cover->container() == &object || cover->container()->contains(object);
}

} // namespace display
