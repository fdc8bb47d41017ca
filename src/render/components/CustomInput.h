#pragma once

#include "platform/controls/BorderBox.h"
#include "platform/controls/Image.h"
#include "platform/controls/Label.h"

namespace render {

// An answer box. The student fills it through the keypad, which writes the text of the current box. A box for
// workings has a moving picture behind its text in place of the frame.
class CustomInput : public controls::BorderBox
{
    Q_OBJECT

public:
    CustomInput();

    const QString& text() const { return m_text.text(); }
    void setText(const QString& text);
    // 0 while not set: then the keypad adds nothing.
    int maxChars() const { return m_maxChars; }
    void setMaxChars(int characters) { m_maxChars = characters; }
    bool isEditable() const { return m_isEditable; }
    void setEditable(bool editable) { m_isEditable = editable; }
    void setTextAlign(const QString& alignment) { m_text.setStyle("textAlign", alignment); }
    void setVerticalAlign(const QString& alignment) { m_text.setStyle("verticalAlign", alignment); }
    void setCornerRadius(double radius) { setStyle("cornerRadius", radius); }

    bool isWorkingInput() const { return !m_picture.isEmpty(); }
    void setWorkingInput();

    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

protected:
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;
    void styleChanged() override;

private:
    void fitText();

    controls::Image m_picture;
    controls::Label m_text;
    int m_maxChars = 0;
    bool m_isEditable = false;
};

} // namespace render
