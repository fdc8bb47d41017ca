/*
 * Shows either a picture of the style sheet, playing its frames, or a pixmap. The setters end in
 * showNow(), which replaces both and goes back to frame 1, so that nothing of the former source
 * stays behind the new one.
 */
#include "platform/controls/Image.h"

#include "platform/display/SharedClock.h"

#include <QImageReader>
#include <QPainter>

namespace controls {

constexpr int frameTime = 150;

Image::Image(const QString& pictureName, Fit fit)
    : Control("Image")
    , m_fit(fit)
    , m_frames(
          display::clock(),
          [this] {
              // Frames count from 1: of three, 1 goes to 2, 2 to 3 and 3 back to 1.
              m_frame = m_frame % m_picture.frames() + 1;
              update();
          },
          values::Timer::Repeat::Always)
{
    setPictureName(pictureName);
}

void Image::showNow(const style::Picture& picture, const QPixmap& image)
{
    m_picture = picture;
    m_image = image;
    m_frame = 1;
    m_frames.stop();
    if (picture.frames() > 1)
        m_frames.start(frameTime);
    invalidateSize();
}

void Image::setPicture(const style::Picture& picture)
{
    showNow(picture, {});
}

void Image::setPictureName(const QString& name)
{
    showNow(style::StyleSheet::application().picture(name), {});
}

void Image::setImage(const QImage& image)
{
    showNow({}, QPixmap::fromImage(image));
}

void Image::setFile(const QString& path)
{
    QImageReader reader(path);
    // The content decides on the format, even where the file's ending says otherwise.
    reader.setDecideFormatFromContent(true);
    const QImage image = reader.read();
    setImage(image);
    if (image.isNull())
        QMetaObject::invokeMethod(
            this, [=, this] { emit loadFailed(path); }, Qt::QueuedConnection);
}

QSizeF Image::measure()
{
    return m_image.isNull() ? m_picture.size() : m_image.deviceIndependentSize();
}

void Image::draw(QPainter& painter)
{
    QRectF area = drawingArea();
    if (m_fit == Fit::Whole) {
        // A picture of 200 by 100 in a box of 100 by 100 becomes 100 by 50 and begins 25 below the
        // top.
        const QSizeF size = measure().scaled(area.size(), Qt::KeepAspectRatio);
        area = QRectF(area.center() - QPointF(size.width(), size.height()) / 2, size);
    }
    m_picture.draw(painter, area, m_frame);
    if (!m_image.isNull()) {
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.drawPixmap(area, m_image, QRectF(m_image.rect()));
    }
}

} // namespace controls
