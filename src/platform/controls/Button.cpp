/*
 * Turns pointer signals, and the Enter key where asked for, into button states, and sizes, places
 * and paints the skin, icon and label that go with them. The signals only set two flags; state()
 * derives the state from these and from whether the button is enabled. A change of state renews
 * the label's properties and the layout, where arrange() leaves the areas that draw() later fills.
 * measure() and arrange() count the same widths and gaps, so a change to one usually needs the
 * other.
 */
#include "platform/controls/Button.h"

#include "platform/display/Stage.h"

#include <QPainter>
#include <cmath>

namespace controls {

Button::Button(const QString& label, const QString& kind)
    : Control(kind)
    , m_label(label)
{
    add(m_label);
    const auto setPressed = [this](bool isPressed) {
        m_isPressed = isPressed;
        stateHasChanged();
    };
    // A cancelled press clears the flag just as a release does; otherwise the button would look
    // pressed at the next hover.
    connect(this, &DisplayObject::pressed, this, [=] { setPressed(true); });
    connect(this, &DisplayObject::released, this, [=] { setPressed(false); });
    connect(this, &DisplayObject::cancelled, this, [=] { setPressed(false); });
    connect(this, &DisplayObject::hovered, this, [this](bool isInside) {
        m_isHovered = isInside;
        stateHasChanged();
    });
}

void Button::setLabel(const QString& label)
{
    m_label.setText(label);
    invalidateSize();
}

// Disabled comes before all else. A press counts as Down only while the pointer is inside: dragged
// off, the button shows Up, and dragged back before the release, Down again.
Button::State Button::state() const
{
    return !isEnabled()                 ? State::Disabled
           : m_isPressed && m_isHovered ? State::Down
           : m_isHovered                ? State::Over
                                        : State::Up;
}

void Button::setEnabled(bool enabled)
{
    // Without this check, setting the same value again would still emit stateChanged().
    if (enabled == isEnabled())
        return;
    Control::setEnabled(enabled);
    stateHasChanged();
}

void Button::answerToEnter()
{
    const auto listen = [this] {
        // Runs again whenever the button comes to a stage. The unique connection keeps one Enter
        // from pressing twice when the button returns to the same stage or answerToEnter() is
        // called again.
        connect(stage(), &display::Stage::enterPressed, this, &Button::pressByKey, Qt::UniqueConnection);
    };
    connect(this, &DisplayObject::addedToStage, this, listen);
    if (stage())
        listen();
}

// Later, or what this uncovers would hear of the same key.
void Button::pressByKey()
{
    const auto isReachable = [this] { return stage() && stage()->isReachable(*this); };
    if (!isReachable())
        return;
    // Reachability is asked a second time because the button may have been covered or taken off
    // the stage while the call was waiting. The first check must stay as well, or a button
    // uncovered by this same key would answer it. As the button is the context of the call, Qt
    // drops it if the button is destroyed first.
    const auto press = [this, isReachable] {
        if (!isReachable())
            return;
        // The key acts through the stage's pointer at the middle of the button, so it takes the
        // same path as a touch instead of emitting signals of its own.
        display::Pointer& pointer = stage()->pointer();
        const QPointF middle = toGlobal(contentBounds().center());
        pointer.press(middle);
        pointer.release(middle);
        pointer.leave();
    };
    QMetaObject::invokeMethod(this, press, Qt::QueuedConnection);
}

void Button::stateHasChanged()
{
    // The properties carry the label's colour for the state, the layout its pressDepth.
    invalidateProperties();
    invalidateLayout();
    emit stateChanged();
}

style::Picture Button::skinNamed(const QStringList& properties) const
{
    // The order of the names is the order of preference; when none has a picture, the result is an
    // empty one.
    for (const QString& property : properties) {
        if (const style::Picture picture = stylePicture(property); !picture.isEmpty())
            return picture;
    }
    return {};
}

style::Picture Button::skin() const
{
    switch (state()) {
    case State::Over:
        return skinNamed({"overSkin", "upSkin"});
    case State::Down:
        return skinNamed({"downSkin", "upSkin"});
    case State::Disabled:
        return skinNamed({"disabledSkin", "upSkin"});
    default:
        return skinNamed({"upSkin"});
    }
}

void Button::updateProperties()
{
    static const QHash<State, QString> colours{
        {State::Over, "overColor"}, {State::Down, "downColor"}, {State::Disabled, "disabledColor"}};
    m_label.setStyle("color", styleValue(colours.value(state())));
    m_label.setStyle("verticalAlign", "middle");
    // The label fades by its own alpha, since draw() dims only the skin and the icon.
    m_label.setAlpha(ownAlpha());
}

bool Button::isSkinBeside() const
{
    const QString placement = styleText("skinPlacement");
    return placement == "left" || placement == "right";
}

QSizeF Button::iconSize() const
{
    const QSizeF natural = stylePicture("icon").size();
    // Each side falls back by itself, so iconWidth alone changes the width and leaves the natural
    // height.
    return {styleNumber("iconWidth", natural.width()), styleNumber("iconHeight", natural.height())};
}

// The pictures beside the label and the gaps that part them from it.
static double widthBeside(double picture, double gap, bool hasLabel)
{
    // A gap counts only between two things that are there: a picture of 16 with a gap of 8 takes
    // 24 beside a label, 16 without one, and no picture takes nothing.
    return picture > 0 ? picture + (hasLabel ? gap : 0) : 0;
}

QSizeF Button::measure()
{
    const QSizeF skinSize = skin().size();
    const QSizeF text = label().isEmpty() ? QSizeF(0, 0) : m_label.preferredSize();
    const double gap = styleNumber("gap", 8);
    const QSizeF icon = iconSize();
    // With text 60 wide, an icon of 16 and a gap of 8 this is 84. A skin of 30 beside it adds 38,
    // making 122, and paddings of 10 and 10 give 142.
    double width = text.width() + widthBeside(icon.width(), gap, !label().isEmpty());
    double height = std::max(text.height(), icon.height());
    if (isSkinBeside()) {
        width += widthBeside(skinSize.width(), gap, width > 0);
        height = std::max(height, skinSize.height());
    }
    // Paddings surround content only, so a button with nothing but a stretched skin is just as
    // large as that skin.
    const bool hasContent = width > 0;
    width += hasContent ? styleNumber("paddingLeft") + styleNumber("paddingRight") : 0;
    height += hasContent ? styleNumber("paddingTop") + styleNumber("paddingBottom") : 0;
    return {std::max(width, skinSize.width()), std::max(height, skinSize.height())};
}

void Button::arrange(QSizeF size)
{
    const double depth = state() == State::Down ? styleNumber("pressDepth") : 0;
    const double gap = styleNumber("gap", 8);
    // The depth moves the upper and the lower edge alike, so a pressed button's content sinks
    // without changing its height.
    QRectF room = QRectF({0, 0}, size)
                      .adjusted(styleNumber("paddingLeft"), styleNumber("paddingTop") + depth,
                                -styleNumber("paddingRight"), depth - styleNumber("paddingBottom"));
    // Reads the room as it is at the time of the call. The later change to the room is only
    // sideways, so skin and icon share one middle line.
    const auto middle = [&](double height) { return std::round(room.center().y() - height / 2); };

    m_skinArea = QRectF({0, 0}, size);
    if (isSkinBeside()) {
        const QSizeF skinSize = skin().size();
        const bool isLeft = styleText("skinPlacement") == "left";
        const double x = isLeft ? room.left() : room.right() - skinSize.width();
        m_skinArea = QRectF({x, middle(skinSize.height())}, skinSize);
        const double taken = skinSize.width() + gap;
        room.adjust(isLeft ? taken : 0, 0, isLeft ? 0 : -taken, 0);
    }

    const QSizeF icon = iconSize();
    const double beside = widthBeside(icon.width(), gap, !label().isEmpty());
    // A long label is cut down to what the icon leaves. That can fall below zero in a narrow
    // button, hence the limits at 0 further down.
    const double textWidth =
        std::min(label().isEmpty() ? 0 : m_label.preferredSize().width(), room.width() - beside);
    const Qt::Alignment alignment = textAlignment();
    // In a room of 100, an icon with its gap of 24 and a text of 40 leave 36 free. Centred, the
    // icon starts 18 in and the label at 42, so both move as one group.
    const double free = std::max(0.0, room.width() - beside - textWidth);
    const double shift = alignment & Qt::AlignHCenter ? std::round(free / 2)
                         : alignment & Qt::AlignRight ? free
                                                      : 0;
    m_iconArea = QRectF({room.left() + shift, middle(icon.height())}, icon);
    m_label.setPos(room.left() + shift + beside, room.top());
    m_label.takeSize({std::max(0.0, textWidth), room.height()});
    Control::arrange(size);
}

void Button::draw(QPainter& painter)
{
    Control::draw(painter);
    // Set after the base class has painted, so the dimming does not touch what that drew. It
    // multiplies the painter's opacity, which keeps any fading already in force.
    painter.setOpacity(painter.opacity() * ownAlpha());
    skin().draw(painter, m_skinArea);
    drawIcon(painter, m_iconArea);
}

void Button::drawIcon(QPainter& painter, const QRectF& area)
{
    stylePicture("icon").draw(painter, area);
}

const display::PropertyTable& Button::baseProperties()
{
    static const auto table = display::PropertyTable(Control::baseProperties())
                                  .property("label", &Button::label, &Button::setLabel);
    return table;
}

} // namespace controls
