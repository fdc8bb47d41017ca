#pragma once

#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"
#include "platform/controls/Spinner.h"

namespace login {

// The frame drawn around a web page: a bar with a title and a button to close it, and a sign that the page is
// on its way.
class StageWebViewBG : public controls::BorderBox
{
    Q_OBJECT

public:
    StageWebViewBG();

    void setDisplayTitle(const QString& title) { m_title.setText(title); }
    controls::Label& titleBox() { return m_title; }
    controls::Button& closeBtn() { return m_close; }
    void showBusy(bool show);
    bool isBusy() const { return m_busy.isVisible(); }

    // Where the page lies, in own coordinates.
    QRectF pageArea() const;

protected:
    void draw(QPainter& painter) override;

private:
    controls::Label m_title;
    controls::Button m_close;
    controls::Spinner m_busy;
};

} // namespace login
