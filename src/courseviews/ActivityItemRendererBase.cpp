/*
 * Measures, arranges and paints a row from pictures of fixed size. Derived classes supply the
 * background and the press icon, and hand in what changes through setContent and showBusyStatus,
 * which ask for a new layout. arrange then works out the areas of background, icon and bar, and
 * draw paints into these without computing them again, so it depends on an arrange that has seen
 * the latest state.
 */
#include "courseviews/ActivityItemRendererBase.h"

#include "courseviews/DownloadStatusEnum.h"

#include <QPainter>
#include <cmath>

namespace courseviews {

// The least height of the whole row, padding included.
constexpr double minimumHeight = 44;

ActivityItemRendererBase::ActivityItemRendererBase(const QString& styleName)
    : Row("CourseRow")
{
    setStyleName(styleName);
    m_label.setStyleName(styleText("labelStyleName"));
    m_label.setStyle("verticalAlign", "middle");
    m_message.setStyle("verticalAlign", "middle");
    m_message.hide();
    add(m_label);
    add(m_message);
}

void ActivityItemRendererBase::setContent(const RowContent& content)
{
    // A row that is given equal content again costs neither layout nor repainting.
    if (content == m_content)
        return;
    m_content = content;
    m_message.setVisible(!content.message.isEmpty());
    m_message.setText(content.message);
    m_message.setStyleName(content.messageStyleName);
    invalidateLayout();
    update();
}

void ActivityItemRendererBase::showBusyStatus(const QString& status, int counter)
{
    const bool isDownloading = status == DownloadStatusEnum::DOWNLOADING;
    if (!isDownloading && status != DownloadStatusEnum::MISSINGCONTENT) {
        // arrange and measure know the indicator only by this pointer. Without it the press icon
        // gets its place at the end of the background back.
        m_busyLoader.reset();
        invalidateLayout();
        return;
    }
    // The same indicator serves both statuses, so going from missing to downloading only starts it
    // turning.
    if (!m_busyLoader) {
        m_busyLoader = std::make_unique<BusyLoader>();
        add(*m_busyLoader);
    }
    m_busyLoader->setCounter(counter);
    if (isDownloading)
        m_busyLoader->startRotation();
    else
        m_busyLoader->stopRotation();
    invalidateLayout();
}

QSizeF ActivityItemRendererBase::measure()
{
    const QSizeF background = backgroundSkin().size();
    const QSizeF outline = m_content.hasScoreBar ? stylePicture("progressSkin").size() : QSizeF(0, 0);
    // The gap stands between two pictures, so it falls away when either has no width. Background
    // 600, bar 200, gap 10 and paddings of 5 make 820.
    const double gap = background.width() > 0 && outline.width() > 0 ? styleNumber("horizontalGap") : 0;
    // The text gives the height only where there is no background; otherwise it has to fit into
    // the picture.
    const double height = std::max(
        {background.height(), outline.height(), background.isEmpty() ? m_label.preferredSize().height() : 0});
    return {background.width() + gap + outline.width() + styleNumber("paddingLeft") +
                styleNumber("paddingRight"),
            std::max(minimumHeight, height + styleNumber("paddingTop") + styleNumber("paddingBottom"))};
}

// Gives the top edge of a part. With room 60, paddings 4 above and 6 below and a height of 30, 20
// are free: top gives 4, bottom 24, and any other value the middle, 14.
double ActivityItemRendererBase::placeAcross(double height, double room) const
{
    const QString align = styleText("verticalAlign");
    const double share = align == "top" ? 0 : align == "bottom" ? 1 : 0.5;
    const double top = styleNumber("paddingTop");
    return top + std::round(share * (room - top - styleNumber("paddingBottom") - height));
}

void ActivityItemRendererBase::arrange(QSizeF size)
{
    const double left = styleNumber("paddingLeft");
    const double inset = styleNumber("labelAlign");
    const QSizeF background = backgroundSkin().size();
    m_backgroundArea = {QPointF(left, placeAcross(background.height(), size.height())), background};

    // The indicator takes the icon's place, so the icon shrinks to nothing while there is one.
    const QSizeF icon = m_busyLoader ? QSizeF(0, 0) : pressIcon().size();
    m_iconArea = {
        QPointF(m_backgroundArea.right() - inset - icon.width(), placeAcross(icon.height(), size.height())),
        icon};
    double busyWidth = icon.width();
    if (m_busyLoader) {
        const QSizeF busy(m_busyLoader->imageWidth(), m_busyLoader->imageHeight());
        busyWidth = busy.width();
        m_busyLoader->takeSize(busy);
        // Without a background there is no right edge to stand at, so the indicator moves to the
        // left.
        m_busyLoader->setPos(background.isEmpty() ? left + inset
                                                  : m_backgroundArea.right() - inset - busy.width(),
                             placeAcross(busy.height(), size.height()));
    }
    const double textHeight = std::min(background.height(), m_label.preferredSize().height());
    m_label.setPos(left + inset, placeAcross(textHeight, size.height()));
    // Background 400, icon 30 and inset 10 leave 350 for the text. The lower limit keeps a narrow
    // background from giving a negative width.
    m_label.takeSize({std::max(0.0, background.width() - busyWidth - 2 * inset), textHeight});

    const QSizeF outline = stylePicture("progressSkin").size();
    m_outlineArea = {QPointF(size.width() - styleNumber("paddingRight") - outline.width(),
                             placeAcross(outline.height(), size.height())),
                     outline};
    m_message.setPos(m_outlineArea.left() + inset, m_outlineArea.top());
    m_message.takeSize({std::max(0.0, outline.width() - 2 * inset), outline.height()});
    Row::arrange(size);
}

// The pictures alone make the look: no colour tells of a selection.
void ActivityItemRendererBase::draw(QPainter& painter)
{
    Control::draw(painter);
    backgroundSkin().draw(painter, m_backgroundArea);
    pressIcon().draw(painter, m_iconArea);
    if (!m_content.hasScoreBar)
        return;
    stylePicture("progressSkin").draw(painter, m_outlineArea);
    if (m_content.fill.isEmpty())
        return;
    QRectF filled = m_outlineArea;
    // The filling is cut and not squeezed: at score 75 a bar of 200 shows the left 150 of the full
    // picture. Above 100 the clip is wider than the picture, which simply looks full.
    filled.setWidth(std::round(filled.width() * m_content.score / 100));
    painter.save();
    // Intersecting keeps a clip that is already set on the painter; save and restore limit the new
    // one to the filling.
    painter.setClipRect(filled, Qt::IntersectClip);
    stylePicture(m_content.fill).draw(painter, m_outlineArea);
    painter.restore();
}

} // namespace courseviews
