#pragma once

#include "app/actions/HeaderActions.h"
#include "app/models/MainConfigModel.h"
#include "platform/controls/BorderBox.h"
#include "shell/components/CallOutComboBox.h"
#include "shell/components/ConnectionStatusButton.h"
#include "shell/components/HeaderItemRenderer.h"
#include "shell/components/LogoutBox.h"
#include "shell/faceMaker/DatabaseFaceHolder.h"

namespace shell {

// The band across the top of the student area: who is signed in, their class, the views, the connection and
// the way out. What its buttons say arrives by actions; touches on them become actions.
//
// The records of the buttons are shared with the configuration. They alone say what a button shows.
class MobileHeaderBox : public controls::BorderBox, public app::ComponentBaseClass
{
    Q_OBJECT

public:
    using ClassRecord = CallOutComboBox::ClassRecord;
    using Classes = CallOutComboBox::Classes;

    // The views of the student area leave this room at their top.
    static constexpr double Height = 84;
    static constexpr int DefaultColour = 0x4395DD;

    explicit MobileHeaderBox(FacesDbSql& faces);

    void setUserPref(const app::PreferencesPointer& preferences) { m_userPref = preferences; }
    void setNetStatus(const std::function<bool()>& isAvailable) { m_isNetworkAvailable = isAvailable; }
    void setConfig(const app::MainConfigModel& config) { m_config = &config; }

    ClassRecord getSelectedClass() const { return m_classComboBox.selectedItem(); }
    void refreshClass();

    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;
    void registerTestCommanderActions(app::Commander& commander) override;
    void arrange(QSizeF size) override;

private:
    using Info = std::shared_ptr<app::HeaderButtonInfo>;

    void build();
    void finishCreation();

    // Sliding in and out
    void slideIn(bool animated) { slideTo(0, animated); }
    void slideOut(bool animated) { slideTo(-height(), animated); }
    void slideTo(double target, bool animated);
    void showHeader(bool animated, const QString& displayName, const QString& schoolName,
                    const QString& faceSetting, const Classes& classes, int selectedIndex, int colour);
    void setClasses(const Classes& classes, int selectedIndex);
    void showClassSelector(bool show);
    void setColour(int colour);
    void setFace(const QString& setting);

    // What the buttons say
    void setHeaderButtons(const app::HeaderButtonList& buttons);
    void switchToOffline(bool isOffline);
    void updateConnection(bool hasConnection);
    void highlight(const QString& viewType);
    qsizetype buttonOf(const QString& viewType) const; // -1 without one
    void updatePoints(double points);
    void showPoints();
    void updateDownloads(double count);
    void showDownloads();
    void lock(bool isLocked);
    void changeButton(const QString& id, const std::function<void(app::HeaderButtonInfo&)>& change);

    // Touches
    void pressButton(int index);
    void pressCurrentButton();
    bool isRefused(const QString& viewType) const;
    bool hasConceptSearchData() const;
    void pressConnection();
    void testClick(const QString& viewType);
    void showLogout();
    void hideLogout();
    void soundLogout();
    bool isConnected() const { return !m_isOffline && m_hasConnection; }
    void logUsage(const QString& event, const QVariantMap& more = {});

    controls::Image m_bgImage;
    DatabaseFaceHolder m_face;
    display::Group m_nameBox;
    controls::Label m_studentName;
    controls::Label m_schoolName;
    CallOutComboBox m_classComboBox;
    controls::List m_buttonList;
    ConnectionStatusButton m_connectionButton;
    controls::Button m_logoutButton;
    LogoutBox m_logoutBox;

    QPointer<display::Animation> m_slide;
    app::PreferencesPointer m_userPref;
    std::function<bool()> m_isNetworkAvailable;
    const app::MainConfigModel* m_config = nullptr;
    app::HeaderButtonList m_buttons;
    std::function<void()> m_pendingShow; // came before the header was created
    bool m_isOffline = false;
    bool m_hasConnection = false;
    QString m_selectedView; // by the last press that switched
    int m_currentIndex = 0; // of the button whose view is shown; -1 without one
    double m_lastDownloadCount = qQNaN();
    QString m_lastPoints;
    bool m_isLocked = false;
};

} // namespace shell
