#pragma once

#include "platform/controls/Styled.h"

class QGraphicsProxyWidget;
class QLineEdit;

namespace controls {

// A field for one line that people type into. The touch that enters it selects what is there, so that typing
// replaces it; the next one sets the caret.
class TextInput : public Control
{
    Q_OBJECT

public:
    enum class Echo { Plain, Masked };

    explicit TextInput(Echo echo = Echo::Plain);
    ~TextInput() override;

    QString text() const;
    void setText(const QString& text);
    // Shown while the field is empty.
    QString prompt() const;
    void setPrompt(const QString& prompt);
    void setEnabled(bool enabled) override;

    // Takes the keyboard; what is typed next goes here.
    void takeFocus();
    bool isFocused() const;

    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

signals:
    // By typing; setText() tells nobody.
    void edited(const QString& text);
    // The Enter key.
    void entered();
    void focusChanged(bool isFocused);

protected:
    void updateProperties() override;
    QSizeF measure() override;
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QLineEdit* m_edit; // belongs to the proxy
    QGraphicsProxyWidget* m_proxy;
    bool m_isEntering = false; // by the present touch
};

} // namespace controls
