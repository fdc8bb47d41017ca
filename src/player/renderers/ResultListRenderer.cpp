/*
 * Shows one answer as a row: itemChanged() turns it into a numbered label and a tick or cross, and
 * arrange() places both above a dotted line.
 */
#include "player/renderers/ResultListRenderer.h"

#include "player/getLocalText.h"

namespace player {

ResultListRenderer::ResultListRenderer()
    : Row("ResultRow")
    , m_icon({}, controls::Image::Fit::Whole)
{
    add(m_questionIndex);
    add(m_icon);
    add(m_dotLine);
    m_questionIndex.setStyle("verticalAlign", "middle");
    m_dotLine.setLook({.dotColor = QColor(0xC4, 0xD6, 0xEA)});
}

void ResultListRenderer::itemChanged()
{
    const auto answer = item().value<ActivityAnswerModel>();
    m_questionIndex.setText(getLocalText("Question_Number", {QString::number(answer.questionIndex)}));
    // Without such a style the name is empty, so the picture of an earlier item is not kept.
    const style::Declaration* mark =
        style::StyleSheet::application().find(answer.isCorrect ? ".Tick" : ".Cross");
    m_icon.setPictureName(mark ? mark->text("image") : QString());
}

void ResultListRenderer::arrange(QSizeF size)
{
    m_questionIndex.setPos(20, 0);
    m_questionIndex.takeSize({size.width() - 90, size.height()});
    // In a row 53 high the icon starts at 9.5; the label ends 10 before it.
    m_icon.setPos(size.width() - 60, (size.height() - 34) / 2);
    m_icon.takeSize({34, 34});
    m_dotLine.setPos(16, size.height() - 3);
    m_dotLine.takeSize({size.width() - 32, 3});
    Row::arrange(size);
}

} // namespace player
