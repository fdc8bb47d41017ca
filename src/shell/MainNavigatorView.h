#pragma once

#include "shell/BackgroundContentor.h"
#include "shell/LoadingView.h"

namespace shell {

class FacesDbSql;
class MobileHeaderBox;

// The application's only content. From below: background, login layer or student area with its header,
// pop-ups, busy overlay. The layers of a state are made when it is first entered and then kept.
class MainNavigatorView : public display::Group
{
    Q_OBJECT

public:
    explicit MainNavigatorView(FacesDbSql& faces);
    ~MainNavigatorView() override;

    BackgroundContentor& bgContainer() { return m_bgContainer; }
    display::Group& popUpContainer() { return m_popUpContainer; }
    LoadingView& busyBox() { return m_busyBox; }
    display::Group& loginScreen() { return m_loginScreen; }
    // None before the student area was first shown.
    display::Group* studentContent() const { return m_studentContent; }
    MobileHeaderBox* headerPanel() const { return m_headerPanel.get(); }

    void showLogin();
    void showStudent();
    bool isLogin() const { return m_isLogin; }
    bool isStudent() const { return !m_isLogin; }

    // While the overlay shows, nothing takes touches. A second text does not replace the first.
    // It waits until a message is closed, which would otherwise lie beneath it.
    void showBusyIndicator(bool show, const QString& text);

    // For the largest screens, which have pictures of their own.
    void setIsAndroidIpadSize(bool isLarge);

private:
    void showState(bool isLogin);
    void updateBusyBox();

    FacesDbSql& m_faces;
    BackgroundContentor m_bgContainer;
    display::Group m_loginScreen;
    display::Group* m_studentContent = nullptr;
    std::unique_ptr<MobileHeaderBox> m_headerPanel;
    display::Group m_popUpContainer;
    LoadingView m_busyBox;
    bool m_isLogin = true;
    bool m_isBusy = false;
};

} // namespace shell
