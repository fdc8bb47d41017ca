#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "webview/stageviewOrvendel.h"

namespace webpages {

// The live match: a page over the whole application, shown once it is read. Any action that it runs may
// destroy it.
class HtmlQuorraView : public webview::stageviewOrvendel, public app::ComponentBaseClass
{
    Q_OBJECT

public:
    HtmlQuorraView(std::unique_ptr<web::View> page, const display::DisplayObject& applicationView,
                   QSizeF size);

    // A page that is there is told at once, a later one when it has come.
    void setClassId(int classId);
    int classId() const { return m_classId; }
    void setUserToken(const QString& token);
    void loadURL(const QString& address);

    // The page decides what the back key does. While it is not there, or has led elsewhere, the key leads
    // out.
    void back();
    void activated() { bridge().call("activated"); }
    void deactivated() { bridge().call("deactivated"); }

    // Before it is destroyed: gives the screen back.
    void reset();

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    enum class LoadingState { None, Prepare, Success, Failed };

    void addCallbacks();
    void uncover();
    void pageLoaded();
    void pageFailed();
    void connectionChanged(bool hasConnection);

    int m_classId = 0;
    QString m_userToken;
    LoadingState m_state = LoadingState::None;
};

} // namespace webpages
