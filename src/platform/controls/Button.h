#pragma once

#include "platform/controls/Label.h"

namespace controls {

// A push button; tapped() tells of a press and release on it. All of its looks come from the style:
//   upSkin, overSkin, downSkin, disabledSkin   the picture of each state; a missing one is the up picture
//   skinPlacement   "fill" stretches it over the button, "left" and "right" set it beside the label
//   icon, iconWidth, iconHeight, gap   a picture before the label
//   overColor, downColor, disabledColor   the label's colour in that state
//   pressDepth   how far the content moves down with a pressed picture
//   disabledAlpha   how much of a disabled button shows through
class Button : public Control
{
    Q_OBJECT

public:
    enum class State { Up, Over, Down, Disabled };

    explicit Button(const QString& label = {}, const QString& kind = "Button");

    QString label() const { return m_label.text(); }
    void setLabel(const QString& label);

    State state() const;
    void setEnabled(bool enabled) override;

    // The Enter key presses it too, wherever keys may reach it and no text field takes them.
    void answerToEnter();

    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

signals:
    void stateChanged();

protected:
    // The skin of the present state.
    virtual style::Picture skin() const;
    style::Picture skinNamed(const QStringList& properties) const;

    virtual void drawIcon(QPainter& painter, const QRectF& area);
    const QRectF& iconArea() const { return m_iconArea; }

    void updateProperties() override;
    QSizeF measure() override;
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;
    void contentChanged() override { invalidateSize(); }
    void stateHasChanged();

private:
    void pressByKey();
    double ownAlpha() const { return isEnabled() ? 1 : styleNumber("disabledAlpha", 1); }
    bool isSkinBeside() const;
    QSizeF iconSize() const;

    Label m_label;
    QRectF m_skinArea;
    QRectF m_iconArea;
    bool m_isPressed = false;
    bool m_isHovered = false;
};

} // namespace controls
