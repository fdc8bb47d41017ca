/*
 * Draws a short text over a picture from the style and makes its font smaller as the text grows.
 * The badge is measured by the picture alone and the label is stretched over that, so a long text
 * can't widen the badge.
 */
#include "platform/controls/ButtonBadge.h"

#include <QPainter>

namespace controls {

std::optional<double> indicatorFontSize(const Styled& styled, qsizetype length)
{
    const int max = int(styled.styleNumber("indicatorMaxFontSize"));
    const int longest = int(styled.styleNumber("indicatorMaxFontTextLen"));
    const int step = int(styled.styleNumber("indicatorIntervalFontSize"));
    if (max == 0 || longest == 0 || step == 0)
        return {};
    const int given = int(styled.styleNumber("indicatorMinFontSize"));
    // With a maximum of 20, a longest length of 2 and a step of 3, four characters get 20 - 3 * 2
    // = 14. Ten would get -4, so the lower limit holds, which is 6 when none is styled.
    const double size = max - step * std::max<double>(0, double(length) - longest);
    return std::max<double>(size, given == 0 ? 6 : given);
}

void applyIndicatorFont(Label& label)
{
    if (const auto size = indicatorFontSize(label, label.text().size()))
        label.setStyle("fontSize", *size);
}

ButtonBadge::ButtonBadge()
    : Control("Badge")
{
    setStyleName("BadgeStyle");
    setTouchable(false);
    m_badgeLabel.setStyle("textAlign", "center");
    m_badgeLabel.setStyle("verticalAlign", "middle");
    add(m_badgeLabel);
}

void ButtonBadge::setLabel(const QString& label)
{
    m_badgeLabel.setText(label);
    // The sizes come from the badge's own styles, not from the label's.
    if (const auto size = indicatorFontSize(*this, label.size()))
        m_badgeLabel.setStyle("fontSize", *size);
}

QSizeF ButtonBadge::measure()
{
    return stylePicture("image").size();
}

void ButtonBadge::arrange(QSizeF size)
{
    m_badgeLabel.takeSize(size);
    Control::arrange(size);
}

void ButtonBadge::draw(QPainter& painter)
{
    Control::draw(painter);
    stylePicture("image").draw(painter, drawingArea());
}

} // namespace controls
