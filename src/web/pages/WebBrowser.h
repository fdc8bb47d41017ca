#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "platform/web/View.h"

#include <QRectF>

namespace webpages {

// Shows one page in the frame of the login screen, and holds it there: whatever leads away from it is
// refused, and where a script has changed the place already, the page is brought back.
class WebBrowser : public app::ComponentBaseClass
{
public:
    explicit WebBrowser(web::Browser& browser);

    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void showPage(const QString& address, const QString& second);
    void hidePage();
    void initialize(const QRectF& area);

    void makeView();
    void load(const QUrl& page);
    void setPageShown(bool isShown);
    void pageLoaded();
    void addressChanged(const QUrl& address);

    web::Browser& m_browser;
    QRectF m_area;
    QUrl m_requestedAddress;
    std::unique_ptr<web::View> m_web;
    bool m_isHolding = false;
    int m_restores = 0; // since the page was asked for
};

} // namespace webpages
