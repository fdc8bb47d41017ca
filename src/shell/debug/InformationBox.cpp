/*
 * Builds a column of a read-only text and a row with search field and two buttons, whose taps are
 * passed on as the signals clear and report. Each edit of the search field runs search(), which
 * looks through the text as shown and moves the selection there.
 */
#include "shell/debug/InformationBox.h"

#include "app/logging/ErrorTracker.h"

#include <QGraphicsProxyWidget>
#include <QPlainTextEdit>
#include <QTextCursor>

namespace shell {

constexpr QSizeF textSize(760, 440);

// The toolkit's own text area stands in a component, so that the layout can place it.
class TextArea : public display::Component
{
public:
    explicit TextArea(QPlainTextEdit* text)
    {
        // The proxy is a child of this component and takes ownership of the text widget, so the
        // widget dies with the component and must not be deleted elsewhere.
        auto* proxy = new QGraphicsProxyWidget(this);
        proxy->setWidget(text);
        proxy->setGeometry({{0, 0}, textSize});
        setSize(textSize.width(), textSize.height());
    }
};

InformationBox::InformationBox()
    : m_text(new QPlainTextEdit)
    , m_clear("Clear")
    , m_report("Report")
{
    layOutInColumn();
    setGap(10);
    m_text->setReadOnly(true);
    make<TextArea>(m_text);
    m_tools.layOutInRow();
    m_tools.setGap(10);
    m_search.setPrompt("Search");
    m_tools.add(m_search);
    m_tools.add(m_clear);
    m_tools.add(m_report);
    add(m_tools);
    connect(&m_search, &controls::TextInput::edited, this, &InformationBox::search);
    connect(&m_clear, &DisplayObject::tapped, this, &InformationBox::clear);
    connect(&m_report, &DisplayObject::tapped, this, &InformationBox::report);
}

void InformationBox::setText(const QString& text)
{
    m_text->setPlainText(QString(text).replace('\r', '\n'));
}

QString InformationBox::selectedText() const
{
    return m_text->textCursor().selectedText();
}

void InformationBox::search(const QString& text)
{
    const qsizetype found = app::findInLog(m_text->toPlainText(), text);
    QTextCursor cursor = m_text->textCursor();
    // Without a match the cursor goes to the start and selects nothing. A match at 12 for a search
    // of 5 letters puts the anchor at 12 and the cursor at 17, at most at the end of the text.
    cursor.setPosition(int(std::max<qsizetype>(0, found)));
    if (found >= 0)
        cursor.setPosition(int(std::min(found + text.size(), m_text->toPlainText().size())),
                           QTextCursor::KeepAnchor);
    m_text->setTextCursor(cursor);
    m_text->ensureCursorVisible();
}

} // namespace shell
