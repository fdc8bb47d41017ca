#pragma once

#include "platform/net/Address.h"
#include "platform/web/View.h"

#include <QPointer>

class QWebEngineLoadingInfo;
class QWebEngineProfile;
class QWebEngineView;
class QWidget;

namespace web {

// With this the engine's own script begins what it says to the application. No page knows it.
QString callMark();

class EngineView : public View
{
    Q_OBJECT
public:
    EngineView(QWidget& window, QWebEngineProfile& profile, net::PlainHttp plainHttp);
    ~EngineView() override;

    QUrl address() const override;
    void stop() override;
    bool goBack() override;
    void run(const QString& script) override;
    void setRectangle(const QRectF& rectangle, double scale = 1) override;
    void setVisible(bool visible) override;
    QPixmap snapshot() override;

    // By which the page goes there: that of a confidential page is never plain http to another host.
    QUrl safeAddress(const QUrl& address) const;
    // When a page that may not go somewhere as it wanted to goes there by a safe way.
    void goRound(const QUrl& address);
    // When the engine asks for a page that no other page has led to.
    void noteRequest(const QUrl& address);
    void setCovered(bool covered);
    // The profile must outlive the page, which goes after this.
    void keep(std::shared_ptr<QWebEngineProfile> profile);

protected:
    bool eventFilter(QObject* window, QEvent* event) override;
    int start(const QUrl& address) override;

private:
    void noteLoading(const QWebEngineLoadingInfo& info);
    void updateVisibility();
    void place();

    QPointer<QWebEngineView> m_widget; // belongs to the window
    net::PlainHttp m_plainHttp;
    QRectF m_rectangle;
    double m_scale = 1;
    int m_load = 0;
    bool m_isStarted = false; // whether what the engine reports is about the last load()
    bool m_isLedAway = false; // by a page, in the engine's name
    bool m_isVisible = true;
    bool m_isCovered = false;
};

} // namespace web
