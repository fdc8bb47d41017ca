#pragma once

#include "platform/web/View.h"

#include <QPointer>

namespace web {

// A view that shows nothing and calls every page loaded. What it was told can be read back, and a test can
// play the page's part.
class SilentView : public View
{
    Q_OBJECT
public:
    QStringList scripts;
    QRectF rectangle;
    bool isVisible = true;
    bool isPrivate = false;
    int student = 0; // whose page it is: they are numbered from 1

    // The page goes to another address, unless it may not.
    void navigate(const QUrl& address);

    QUrl address() const override { return m_history.value(m_history.size() - 1); }
    void stop() override { ++m_load; }
    bool goBack() override;
    void run(const QString& script) override { scripts << script; }
    void setRectangle(const QRectF& given, double = 1) override { rectangle = given; }
    void setVisible(bool visible) override { isVisible = visible; }
    QPixmap snapshot() override { return QPixmap(rectangle.size().toSize()); }

protected:
    int start(const QUrl& address) override;

private:
    void show(const QUrl& address);

    QList<QUrl> m_history;
    int m_load = 0;
};

class SilentBrowser : public Browser
{
public:
    QList<QPointer<SilentView>> views; // all that were made; null once destroyed
    bool isCovered = false;
    int student = 1;

    std::unique_ptr<View> makeView() override;
    std::unique_ptr<View> makePrivateView() override;
    std::unique_ptr<View> makeStudentView() override;
    void forgetStudent() override { ++student; }
    void setCovered(bool covered) override { isCovered = covered; }
};

} // namespace web
