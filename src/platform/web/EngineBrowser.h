#pragma once

#include "platform/net/Address.h"
#include "platform/web/View.h"

#include <QPointer>
#include <QWidget>

class QWebEngineProfile;

namespace web {

class EngineView;

// Web pages by Qt WebEngine, as widgets over the window that is given, best before it is first shown.
class EngineBrowser : public Browser
{
public:
    // The schemes by which pages speak to the application. Must be called before the application object is
    // made: addresses of unknown schemes are swallowed by the engine.
    static void registerSchemes();

    // Sign-ins that pages keep are stored in the folder; without one they are forgotten at the end.
    explicit EngineBrowser(QWidget& window, const QString& storageFolder = {},
                           net::PlainHttp plainHttp = net::PlainHttp::ToLoopback);

    std::unique_ptr<View> makeView() override;
    std::unique_ptr<View> makePrivateView() override;
    std::unique_ptr<View> makeStudentView() override;
    void forgetStudent() override { m_studentProfile.reset(); }
    void setCovered(bool covered) override;

private:
    std::unique_ptr<EngineView> makeViewOf(QWebEngineProfile& profile);
    std::unique_ptr<View> makeViewOf(const std::shared_ptr<QWebEngineProfile>& profile);

    QWidget& m_window;
    QString m_storageFolder;
    net::PlainHttp m_plainHttp;
    QWebEngineProfile* m_profile = nullptr;
    std::shared_ptr<QWebEngineProfile> m_studentProfile;
    QList<QPointer<EngineView>> m_views;
    bool m_isCovered = false;
};

} // namespace web
