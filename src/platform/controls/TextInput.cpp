/*
 * Places a Qt line edit in the graphics scene through a proxy and dresses it with the control's
 * style. What the user does in the field comes back as Qt signals and focus events, which are
 * passed on as this class's own signals through values::fromEventLoop(). The proxy holds the
 * keyboard focus, so taking, dropping and asking for focus go to it, while text and prompt go
 * straight to the line edit. Press and release work as a pair: the press notes whether the field
 * is being entered, and the release acts on that.
 */
#include "platform/controls/TextInput.h"

#include "platform/controls/BorderBox.h"
#include "platform/values/EventLoopEntry.h"

#include <QEvent>
#include <QGraphicsProxyWidget>
#include <QLineEdit>
#include <QPainter>

namespace controls {

TextInput::TextInput(Echo echo)
    : Control("TextInput")
    , m_edit(new QLineEdit)
    , m_proxy(new QGraphicsProxyWidget(this))
{
    m_edit->setFrame(false);
    m_edit->setAttribute(Qt::WA_TranslucentBackground);
    m_edit->setContextMenuPolicy(Qt::NoContextMenu);
    // Password echo hides the text on the screen only; the hints ask an input method not to
    // predict or keep it either.
    if (echo == Echo::Masked) {
        m_edit->setEchoMode(QLineEdit::Password);
        m_edit->setInputMethodHints(Qt::ImhHiddenText | Qt::ImhNoPredictiveText | Qt::ImhSensitiveData);
    }
    m_edit->installEventFilter(this);
    m_proxy->setWidget(m_edit);
    connect(m_edit, &QLineEdit::textEdited, this,
            [this](const QString& text) { values::fromEventLoop([&] { emit edited(text); }); });
    connect(m_edit, &QLineEdit::returnPressed, this,
            [this] { values::fromEventLoop([&] { emit entered(); }); });
    // A touch on the frame means the field as well.
    connect(this, &DisplayObject::pressed, this, [this] {
        // Has to be read before takeFocus(), after which isFocused() would already be true and no
        // touch would count as entering.
        m_isEntering = !isFocused();
        takeFocus();
    });
    // After the release, since the field sets its caret by then.
    connect(this, &DisplayObject::released, this, [this] {
        // A selection made during the entering touch itself is kept.
        if (m_isEntering && !m_edit->hasSelectedText())
            m_edit->selectAll();
    });
}

TextInput::~TextInput()
{
    // The proxy is a child item and dies with the field in the base destructors. A focus event on
    // that way must not reach a filter whose object is half gone.
    m_edit->removeEventFilter(this);
}

QString TextInput::text() const
{
    return m_edit->text();
}

void TextInput::setText(const QString& text)
{
    m_edit->setText(text);
}

QString TextInput::prompt() const
{
    return m_edit->placeholderText();
}

void TextInput::setPrompt(const QString& prompt)
{
    m_edit->setPlaceholderText(prompt);
}

void TextInput::setEnabled(bool enabled)
{
    Control::setEnabled(enabled);
    if (!enabled)
        m_proxy->clearFocus(); // or a caret would blink where nothing can be typed
    m_edit->setEnabled(enabled);
    // The text colour depends on the enabled state, so the palette has to be made again.
    invalidateProperties();
}

void TextInput::takeFocus()
{
    // Outside a scene or while disabled the request is dropped, not remembered for later.
    if (scene() && isEnabled())
        m_proxy->setFocus();
}

bool TextInput::isFocused() const
{
    return m_proxy->hasFocus();
}

void TextInput::updateProperties()
{
    m_edit->setFont(font());
    // Only the horizontal part of the style's alignment counts; the line stays centred vertically.
    m_edit->setAlignment((textAlignment() & Qt::AlignHorizontal_Mask) | Qt::AlignVCenter);
    QPalette palette;
    // Missing colours fall back step by step: "disabledColor" to "color", and prompt and selection
    // to the text colour just found.
    const QColor colour = styleColour(isEnabled() ? "color" : "disabledColor", styleColour("color"));
    palette.setColor(QPalette::Base, Qt::transparent);
    palette.setColor(QPalette::Window, Qt::transparent);
    palette.setColor(QPalette::Text, colour);
    palette.setColor(QPalette::PlaceholderText, styleColour("promptColor", colour));
    palette.setColor(QPalette::Highlight, styleColour("selectionColor", colour));
    m_edit->setPalette(palette);
}

QSizeF TextInput::measure()
{
    return {styleNumber("defaultWidth", 300), styleNumber("defaultHeight", 46)};
}

void TextInput::arrange(QSizeF size)
{
    // Right and bottom move by negative amounts to shrink the room: 300 x 46 with paddings of 10
    // leaves 280 x 42, starting at (10, 2).
    const QRectF room =
        QRectF({0, 0}, size).adjusted(styleNumber("paddingLeft"), 2, -styleNumber("paddingRight"), -2);
    m_proxy->setGeometry(room);
    Control::arrange(size);
}

void TextInput::draw(QPainter& painter)
{
    Control::draw(painter);
    // A copy, so the changes hold for this drawing only. Being disabled goes before having the
    // focus.
    style::Box box = boxOf(*this);
    if (!isEnabled())
        box.fill = styleColour("disabledBackgroundColor", box.fill);
    else if (isFocused())
        box.border = styleColour("focusColor", box.border);
    style::Picture(box).draw(painter, drawingArea());
}

bool TextInput::eventFilter(QObject* watched, QEvent* event)
{
    // The event is only watched, and goes on to the base class; the repaint is needed because
    // draw() colours the border by focus.
    if (watched == m_edit && (event->type() == QEvent::FocusIn || event->type() == QEvent::FocusOut)) {
        update();
        values::fromEventLoop([&] { emit focusChanged(event->type() == QEvent::FocusIn); });
    }
    return Control::eventFilter(watched, event);
}

const display::PropertyTable& TextInput::baseProperties()
{
    static const auto table = display::PropertyTable(Control::baseProperties())
                                  .property("text", &TextInput::text, &TextInput::setText);
    return table;
}

} // namespace controls
