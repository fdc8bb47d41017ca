#pragma once

#include "platform/controls/Styled.h"

class QTextCharFormat;
class QTextDocument;

namespace controls {

// Text with the small markup of activity files, wrapped to its width. For reading only: it takes no touch,
// loads nothing from outside and opens no link. What the markup leaves open follows the style.
class RichText : public Control
{
    Q_OBJECT

public:
    explicit RichText(const QString& html = {});
    ~RichText() override;

    const QString& html() const { return m_html; }
    void setHtml(const QString& html);
    // Without markup.
    QString plainText() const;

    // Over the whole present text, whatever its markup says.
    void formatAll(const QTextCharFormat& format);
    // Left is left also for a text that runs from right to left.
    void alignAll(Qt::Alignment alignment);

    // The height of the text itself at the present width.
    double textHeight() const;

    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

protected:
    void updateProperties() override;
    QSizeF measure() override;
    std::optional<double> heightFor(double width) override;
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;

private:
    void wrapAt(double width);

    QString m_html;
    std::unique_ptr<QTextDocument> m_document;
};

} // namespace controls
