#pragma once

#include "platform/controls/Label.h"

namespace controls {

// The font size of a short text that gets smaller as it gets longer, by the styles indicatorMaxFontSize,
// indicatorMaxFontTextLen, indicatorIntervalFontSize and indicatorMinFontSize. None when they are not set.
std::optional<double> indicatorFontSize(const Styled& styled, qsizetype length);
void applyIndicatorFont(Label& label);

// A counter on the corner of a button.
class ButtonBadge : public Control
{
    Q_OBJECT

public:
    ButtonBadge();

    QString label() const { return m_badgeLabel.text(); }
    // An empty text clears the badge.
    void setLabel(const QString& label);

protected:
    QSizeF measure() override;
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;

private:
    Label m_badgeLabel;
};

} // namespace controls
