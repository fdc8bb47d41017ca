#pragma once

#include "courseviews/BusyLoader.h"
#include "platform/controls/Row.h"

namespace courseviews {

// What a row shows besides its text and background.
struct RowContent
{
    bool hasScoreBar = false;
    int score = 0;   // fills the bar up to that many hundredths
    QString fill;    // the style property that names the picture of the filling
    QString message; // over the bar
    QString messageStyleName;

    bool operator==(const RowContent&) const = default;
};

// Places and draws the parts of a row of the course lists: the background with the text and the download
// indicator on it, and beside it the bar of the last score. All pictures keep their own size.
//
// Style: padding…, horizontalGap, verticalAlign, labelAlign (how far the texts stand inside their pictures),
// labelStyleName, progressSkin.
class ActivityItemRendererBase : public controls::Row
{
    Q_OBJECT

public:
    explicit ActivityItemRendererBase(const QString& styleName);

    const QString& labelText() const { return m_label.text(); }
    const RowContent& content() const { return m_content; }
    const BusyLoader* busyLoader() const { return m_busyLoader.get(); }

protected:
    controls::Label& label() { return m_label; }
    void setContent(const RowContent& content);
    // Shown while the status is "downloading", when it turns, or "missingcontent".
    void showBusyStatus(const QString& status, int counter);
    // In the present state.
    virtual style::Picture backgroundSkin() const = 0;
    // Tells at the end of the background what a press does, where the download indicator doesn't.
    virtual style::Picture pressIcon() const = 0;

    QSizeF measure() override;
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;

private:
    double placeAcross(double height, double room) const;

    controls::Label m_label;
    controls::Label m_message;
    std::unique_ptr<BusyLoader> m_busyLoader;
    RowContent m_content;
    QRectF m_backgroundArea;
    QRectF m_iconArea;
    QRectF m_outlineArea;
};

} // namespace courseviews
