#pragma once

#include "app/communication/util/Commander.h"
#include "login/view/StageWebViewBG.h"

#include <QPointer>

namespace login {

// Shows one web page at a time over the login screen: the terms, or the sign-in page of an identity provider.
// It gives the page its frame and place; others lay the page there.
class PageFrame : public StageWebViewBG
{
    Q_OBJECT

public:
    struct Provider
    {
        QString label;
        QString url;
        QVariantMap settings;
        bool keepSignedIn = false;
    };

    PageFrame();

    void setCommander(app::Commander* commander);

    void openTerms();
    void openProvider(const Provider& provider);
    // Closes what it shows now; false when it shows nothing.
    bool close();

signals:
    void panelsEnabled(bool enabled);

private:
    enum class Page { None, Terms, Provider };

    void open(Page page, const QString& title);
    void showWebViewBG(bool visible, bool enablePanels);
    void showBusyLoader(bool show) { showBusy(show); }
    QRectF areaOnStage() const { return globalTransform().mapRect(pageArea()); }

    QPointer<app::Commander> m_commander;
    Page m_page = Page::None;
    bool m_isBrowserPlaced = false;
};

} // namespace login
