#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "platform/web/View.h"

#include <QRectF>

namespace login {

// Shows the page of terms in the frame of the login screen, and nothing that the page links to.
class TermsBrowser : public app::ComponentBaseClass
{
public:
    // Tells where an area of the stage lies in the application's window.
    using ToWindow = std::function<QRect(const QRectF&)>;

    TermsBrowser(web::Browser& browser, ToWindow toWindow);

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void initialize(const QRectF& area) { m_area = area; }
    void showPage(const QString& address);
    void hidePage();
    void pageIsThere();

    web::Browser& m_browser;
    ToWindow m_toWindow;
    QRectF m_area;
    std::unique_ptr<web::View> m_web;
};

} // namespace login
