/*
 * Lays out and paints a list row whose pieces are all placed by the area of its skin. The setters
 * create, fill or remove the pieces and, for the optional ones, ask for a new layout. arrange()
 * first works out the skin's area in m_background and then places texts, lock and badge in it;
 * draw() paints skin and icon into that same area, so it relies on an earlier arrange().
 */
#include "platform/controls/ButtomItemRendererBase.h"

#include <QPainter>
#include <cmath>

namespace controls {

// Halves go up, also below zero: 2.5 becomes 3 and -2.5 becomes -2, where std::round would give
// -3.
static double nearest(double value)
{
    return std::floor(value + 0.5);
}

// The share of the free room that goes before the piece. Names not in the table, such as left and
// top, count as 0, the near edge.
static double fractionOf(const QString& alignment)
{
    static const QHash<QString, double> fractions{
        {"center", 0.5}, {"middle", 0.5}, {"right", 1}, {"bottom", 1}};
    return fractions.value(alignment, 0);
}

void ButtomItemRendererBase::dressText(Label& text, const QString& property)
{
    if (const QString name = styleText(property); !name.isEmpty())
        text.setStyleName(name);
    applyIndicatorFont(text);
}

void ButtomItemRendererBase::styleChanged()
{
    // The message may not exist yet; setMessage() dresses it when it makes one, so both ways lead
    // to the same looks.
    Row::styleChanged();
    dressText(m_label, "labelStyleName");
    if (m_message)
        dressText(*m_message, "messageStyleName");
}

void ButtomItemRendererBase::setLabel(const QString& label)
{
    m_label.setText(label);
    // The label joins the row with its first text and stays there; later calls only change what it
    // says.
    if (!m_label.container())
        add(m_label);
    applyIndicatorFont(m_label);
}

void ButtomItemRendererBase::setMessage(const std::optional<QString>& message)
{
    // Destroys the label, so a later message starts with a new one that has to be added and
    // dressed again.
    if (!message)
        return m_message.reset();
    if (!m_message) {
        m_message = std::make_unique<Label>();
        m_message->setDepth(1); // to be read on a locked button, too
        add(*m_message);
        dressText(*m_message, "messageStyleName");
    }
    m_message->setText(*message);
    applyIndicatorFont(*m_message);
    invalidateLayout();
}

void ButtomItemRendererBase::setLock(bool isLocked)
{
    if (!isLocked)
        return m_lock.reset();
    if (!m_lock) {
        m_lock = std::make_unique<Image>();
        add(*m_lock);
    }
    // Read at each call, not only for a new lock, so locking again picks up a changed lockSkin.
    m_lock->setPicture(stylePicture("lockSkin"));
    invalidateLayout();
}

void ButtomItemRendererBase::setBadge(const std::optional<QString>& count)
{
    if (!count)
        return m_badge.reset();
    if (!m_badge) {
        m_badge = std::make_unique<ButtonBadge>();
        m_badge->setDepth(1);
        add(*m_badge);
    }
    m_badge->setLabel(*count);
    invalidateLayout();
}

// Selection wins over touch, and a press over hovering. A missing down or over picture gives way
// to upSkin; a missing selectedSkin does not.
style::Picture ButtomItemRendererBase::skin() const
{
    if (isSelected())
        return stylePicture("selectedSkin");
    const style::Picture touched = stylePicture(isPressed() ? "downSkin" : isHovered() ? "overSkin" : "");
    return touched.isEmpty() ? stylePicture("upSkin") : touched;
}

QSizeF ButtomItemRendererBase::measure()
{
    constexpr double leastHeight = 44;
    const QSizeF paddings(styleNumber("paddingLeft") + styleNumber("paddingRight"),
                          styleNumber("paddingTop") + styleNumber("paddingBottom"));
    const style::Picture picture = skin();
    const QSizeF content = picture.isEmpty() ? QSizeF(0, m_label.preferredSize().height()) : picture.size();
    // The least height counts after the paddings: a skin 30 high with paddings of 5 and 5 comes to
    // 40 and is raised to 44. Without a skin the label gives the height and the width is the
    // paddings alone.
    return (content + paddings).expandedTo({0, leastHeight});
}

// Each text lies in the skin's area by the distances and the alignment of its own style.
QRectF ButtomItemRendererBase::placeOfText(const Label& text) const
{
    const auto along = [&](double start, double room, double length, const char* alignment,
                           const char* before, const char* after, const char* middle) {
        // The fraction also chooses which distance counts: the one before at 0, the one after,
        // taken off, at 1, and the shift from the middle otherwise.
        const double fraction = fractionOf(text.styleText(alignment));
        const double shift = fraction == 1   ? -text.styleNumber(after)
                             : fraction == 0 ? text.styleNumber(before)
                                             : text.styleNumber(middle);
        return start + nearest(fraction * (room - length)) + shift;
    };
    // Both side distances narrow the text whatever its alignment. On a skin 200 wide at 0, with
    // left 10 and right 20, the text is 170 wide. Aligned left it starts at 10, aligned right at
    // 30 - 20 = 10, and centred at 15 plus horizontalCenter.
    const double width =
        std::max(0.0, m_background.width() - text.styleNumber("left") - text.styleNumber("right"));
    const double height = std::min(m_background.height(), text.preferredSize().height());
    return {along(m_background.x(), m_background.width(), width, "horizontalAlign", "left", "right",
                  "horizontalCenter"),
            along(m_background.y(), m_background.height(), height, "verticalAlign", "top", "bottom",
                  "verticalCenter"),
            width, height};
}

static void putInto(display::Component& part, const QRectF& area)
{
    part.setPos(area.topLeft());
    part.takeSize(area.size());
}

void ButtomItemRendererBase::arrange(QSizeF size)
{
    const QSizeF room = size - QSizeF(styleNumber("paddingLeft") + styleNumber("paddingRight"),
                                      styleNumber("paddingTop") + styleNumber("paddingBottom"));
    const style::Picture picture = skin();
    const QSizeF natural = picture.isEmpty() ? room : picture.size();
    // Has to be set before the pieces are placed, as they all measure from it. Without a skin it
    // takes the whole room; a skin larger than the room gets a negative offset when centred or set
    // to the far edge.
    m_background =
        QRectF(nearest(fractionOf(styleText("horizontalAlign")) * (room.width() - natural.width())),
               nearest(fractionOf(styleText("verticalAlign")) * (room.height() - natural.height())),
               natural.width(), natural.height());

    const QRectF label = placeOfText(m_label);
    putInto(m_label, label);
    if (m_message)
        putInto(*m_message, placeOfText(*m_message));
    if (m_lock) {
        const QSizeF lock = m_lock->preferredSize();
        // The lock keeps its own size and sits in the middle of the skin, not of the row; the
        // corner is rounded to whole units.
        const QPointF corner = m_background.center() - QPointF(lock.width(), lock.height()) / 2;
        putInto(*m_lock, {QPointF(nearest(corner.x()), nearest(corner.y())), lock});
    }
    if (m_badge) {
        const QSizeF badge = m_badge->preferredSize();
        putInto(*m_badge, {{m_background.x() + label.width() - badge.height(), m_background.y()}, badge});
    }
    Row::arrange(size);
}

void ButtomItemRendererBase::draw(QPainter& painter)
{
    // The skin is chosen anew here, while its area is that of the last arrange().
    skin().draw(painter, m_background);
    const style::Picture icon = stylePicture("icon");
    const QSizeF size = icon.size();
    // Without iconLeft the icon is centred: 40 wide on a skin of 100, it starts 30 from the skin's
    // left edge.
    const QPointF corner(m_background.x() +
                             styleNumber("iconLeft", (m_background.width() - size.width()) / 2),
                         m_background.y() + styleNumber("iconTop"));
    icon.draw(painter, {corner, size});
}

} // namespace controls
