/*
 * Builds the frame for a web page from a title, a close button and a busy sign, and paints the bar
 * behind them. Measures come from the style, so the constructor sets the style name before it
 * reads the first number. The page area and the painted bar both use headerHeight, which keeps the
 * page directly below the bar.
 */
#include "login/view/StageWebViewBG.h"

#include "platform/style/Texts.h"

#include <QPainter>

namespace login {

StageWebViewBG::StageWebViewBG()
    : m_close(style::text("Close"))
{
    setStyleName("termsConditionsStyle");
    setTouchBox(true);
    m_title.setStyleName("termsConditionsTitle");
    m_close.setStyleName("termsConditionsClose");
    const double margin = styleNumber("paddingHGap");
    const double header = styleNumber("headerHeight");
    m_title.setHeight(header);
    m_title.place({.left = margin, .right = 180, .top = 0});
    m_close.setHeight(48);
    m_close.place({.right = margin, .top = (header - 48) / 2});
    m_busy.place({.horizontalCentre = 0, .verticalCentre = header / 2});
    for (DisplayObject* part : std::initializer_list<DisplayObject*>{&m_title, &m_close, &m_busy})
        add(*part);
    showBusy(false);
}

void StageWebViewBG::showBusy(bool show)
{
    m_busy.setVisible(show);
    show ? m_busy.start() : m_busy.stop();
}

QRectF StageWebViewBG::pageArea() const
{
    const double margin = styleNumber("paddingHGap");
    const double header = styleNumber("headerHeight");
    // With a margin of 10 and a header of 60, a box of 400 x 300 leaves the page 380 x 230,
    // starting at (10, 60).
    return QRectF({0, 0}, boxSize()).adjusted(margin, header, -margin, -margin);
}

void StageWebViewBG::draw(QPainter& painter)
{
    BorderBox::draw(painter);
    const double radius = styleNumber("cornerRadius");
    const QRectF bar(0, 0, boxSize().width(), styleNumber("headerHeight"));
    QPainterPath path;
    // The path reaches one radius below the bar and the clip cuts that part off, so the upper
    // corners are round and the lower edge stays straight.
    path.addRoundedRect(bar.adjusted(0, 0, 0, radius), radius, radius);
    painter.setClipRect(bar);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.fillPath(path, styleColour("headerColor"));
    painter.setClipping(false);
}

} // namespace login
