#pragma once

#include "platform/controls/Styled.h"

namespace controls {

// Plain text in one style. One line, cut off with "…" where it doesn't fit, unless more lines are allowed.
class Label : public Control
{
    Q_OBJECT

public:
    explicit Label(const QString& text = {});

    const QString& text() const { return m_text; }
    void setText(const QString& text);

    void setMaxLines(int lines);
    // The width at which a label without a given width begins to wrap or to be cut off.
    void setMaxWidth(double width);
    // A text that would be cut off becomes smaller, down to this size, where that keeps it whole.
    void setSmallestFontSize(int size);

    bool isTruncated() const { return m_isTruncated; }

    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

protected:
    void updateProperties() override;
    QSizeF measure() override;
    std::optional<double> heightFor(double width) override;
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;

private:
    struct Line
    {
        QString text;
        double width;
        Qt::LayoutDirection direction;
    };

    double availableWidth() const;
    void breakInto(double width);
    void breakLines(double width);
    double lineHeight() const;
    double textHeight() const;

    QString m_text;
    int m_maxLines = 1;
    double m_maxWidth = 0;
    QFont m_font;
    QFont m_shownFont; // the same, maybe smaller
    int m_smallestFontSize = std::numeric_limits<int>::max();
    QList<Line> m_lines;
    double m_brokenAt = -1; // the width that the lines were made for
    bool m_isTruncated = false;
};

} // namespace controls
