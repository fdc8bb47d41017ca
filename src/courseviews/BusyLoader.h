#pragma once

#include "platform/controls/Label.h"
#include "platform/controls/Spinner.h"

namespace courseviews {

// Tells that something has to be downloaded, turns while it is on its way, and counts what is missing.
class BusyLoader : public controls::Control
{
    Q_OBJECT

public:
    BusyLoader();

    void startRotation();
    void stopRotation();
    bool isRotating() const { return m_busyImage.isSpinning(); }
    // 0 and less hide the count.
    void setCounter(int count);

    // Room for the icon and the count, whether it shows or not.
    double imageWidth() const;
    double imageHeight() const;

protected:
    QSizeF measure() override { return {imageWidth(), imageHeight()}; }
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;

private:
    QRectF iconArea() const;

    controls::Spinner m_busyImage;
    controls::Label m_downloadNo;
};

} // namespace courseviews
