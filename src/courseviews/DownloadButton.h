#pragma once

#include "platform/controls/Button.h"
#include "platform/controls/Spinner.h"

namespace courseviews {

// A button whose icon turns while its style says isBusy.
class DownloadButton : public controls::Button
{
    Q_OBJECT

public:
    explicit DownloadButton(const QString& label = {});

    bool isRotating() const { return m_iconImage.isSpinning(); }

protected:
    void arrange(QSizeF size) override;
    // The turning picture takes its place.
    void drawIcon(QPainter&, const QRectF&) override {}

private:
    controls::Spinner m_iconImage;
};

} // namespace courseviews
