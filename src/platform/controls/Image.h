#pragma once

#include "platform/controls/Styled.h"
#include "platform/values/Clock.h"

namespace controls {

// Shows a picture of the style sheet or one loaded from a file. A picture of several frames plays them on and
// on.
class Image : public Control
{
    Q_OBJECT

public:
    enum class Fit {
        Stretch, // over the whole box
        Whole,   // as large as fits, in the middle
    };

    explicit Image(const QString& pictureName = {}, Fit fit = Fit::Stretch);

    void setPicture(const style::Picture& picture);
    void setPictureName(const QString& name);
    void setImage(const QImage& image);
    // Reads the file at once; a file that is no picture is told later by loadFailed().
    void setFile(const QString& path);
    bool isEmpty() const { return m_picture.isEmpty() && m_image.isNull(); }

signals:
    void loadFailed(const QString& path);

protected:
    QSizeF measure() override;
    void draw(QPainter& painter) override;

private:
    void showNow(const style::Picture& picture, const QPixmap& image);

    style::Picture m_picture;
    QPixmap m_image;
    Fit m_fit;
    int m_frame = 1;
    values::Timer m_frames;
};

} // namespace controls
