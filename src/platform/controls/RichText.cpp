/*
 * Shows formatted text by means of a Qt text document, which holds the content, wraps it and draws
 * it. setHtml() and the two functions for the whole text change the document and call
 * styleChanged(); updateProperties() gives it the font and alignment of the style. Heights are
 * those of the width wrapped at last, so heightFor(), measure() and arrange() call wrapAt() before
 * they go on.
 */
#include "platform/controls/RichText.h"

#include "platform/controls/Markup.h"

#include <QAbstractTextDocumentLayout>
#include <QPainter>
#include <QTextCursor>
#include <QTextDocument>
#include <cmath>

namespace controls {

// Whatever a text names, nothing is read for it.
class ClosedDocument : public QTextDocument
{
protected:
    QVariant loadResource(int, const QUrl&) override { return QByteArray(); }
};

RichText::RichText(const QString& html)
    : Control("RichText")
    , m_document(std::make_unique<ClosedDocument>())
{
    setTouchable(false);
    m_document->setUndoRedoEnabled(false);
    m_document->setDocumentMargin(0);
    m_document->setIndentWidth(24);
    // This applies to HTML that is set later, so it has to come before setHtml().
    m_document->setDefaultStyleSheet("p, ul { margin: 0; white-space: pre-wrap; }");
    setHtml(html);
}

RichText::~RichText() = default;

void RichText::setHtml(const QString& html)
{
    m_html = html;
    // Replaces the whole document, and with it what formatAll() and alignAll() have set. The outer
    // paragraph gives the style sheet's rule to text that has none of its own.
    m_document->setHtml("<p>" + documentMarkup(html) + "</p>");
    styleChanged();
}

QString RichText::plainText() const
{
    return m_document->toPlainText();
}

void RichText::formatAll(const QTextCharFormat& format)
{
    QTextCursor cursor(m_document.get());
    cursor.select(QTextCursor::Document);
    // Merging changes just the properties that the given format sets; other formatting from the
    // markup stays.
    cursor.mergeCharFormat(format);
    styleChanged();
}

void RichText::alignAll(Qt::Alignment alignment)
{
    QTextBlockFormat format;
    // AlignAbsolute keeps left on the left in right-to-left text, where Qt would otherwise swap
    // the sides.
    format.setAlignment(alignment | Qt::AlignAbsolute);
    QTextCursor cursor(m_document.get());
    cursor.select(QTextCursor::Document);
    cursor.mergeBlockFormat(format);
    styleChanged();
}

double RichText::textHeight() const
{
    return m_document->size().height();
}

void RichText::updateProperties()
{
    m_document->setDefaultFont(font());
    QTextOption option;
    // The vertical part is left to draw(), as the document knows nothing of the box's height.
    option.setAlignment(textAlignment() & Qt::AlignHorizontal_Mask);
    option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    m_document->setDefaultTextOption(option);
}

// The document lays all of its text out again each time.
void RichText::wrapAt(double width)
{
    if (m_document->textWidth() != width)
        m_document->setTextWidth(width);
}

std::optional<double> RichText::heightFor(double width)
{
    wrapAt(width);
    return std::ceil(textHeight());
}

QSizeF RichText::measure()
{
    // With -1 the lines don't wrap and end just at the text's own breaks, so idealWidth() is that
    // of the longest line.
    wrapAt(explicitWidth().value_or(-1));
    return {std::ceil(m_document->idealWidth()), std::ceil(textHeight())};
}

void RichText::arrange(QSizeF size)
{
    wrapAt(size.width());
    Control::arrange(size);
}

void RichText::draw(QPainter& painter)
{
    Control::draw(painter);
    const Qt::Alignment alignment = textAlignment();
    const double room = boxSize().height() - textHeight();
    // The document draws from its own top, so the painter is moved to align it.
    painter.translate(0, alignment & Qt::AlignVCenter  ? std::round(room / 2)
                         : alignment & Qt::AlignBottom ? room
                                                       : 0);
    QAbstractTextDocumentLayout::PaintContext context;
    // This serves text without a colour of its own; one set by a font element takes precedence.
    context.palette.setColor(QPalette::Text, styleColour("color"));
    m_document->documentLayout()->draw(&painter, context);
}

const display::PropertyTable& RichText::baseProperties()
{
    static const auto table = display::PropertyTable(Control::baseProperties())
                                  .property("text", &RichText::html, &RichText::setHtml);
    return table;
}

} // namespace controls
