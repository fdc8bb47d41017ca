#pragma once

#include "app/Orvendel/UserProfile.h"
#include "app/communication/util/ComponentBaseClass.h"
#include "app/models/MainConfigModel.h"
#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"

namespace shell {

// The band across the top of the student area.
class MobileHeaderBox : public controls::BorderBox, public app::ComponentBaseClass
{
    Q_OBJECT

public:
    using ClassRecord = std::shared_ptr<app::wire::MobileStudentClassroomCourse>;

    MobileHeaderBox();

    void setUserPref(const app::PreferencesPointer& preferences) { m_userPref = preferences; }
    void setNetStatus(const std::function<bool()>& isAvailable) { m_isNetworkAvailable = isAvailable; }
    void setConfig(const app::MainConfigModel& config) { m_config = &config; }
    ClassRecord getSelectedClass() const { return m_class; }

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void showHeader(bool animated, const QString& studentName, const QString& schoolName,
                    const QString& faceSetting, const amf::List<ClassRecord>& classes, int defaultClassIndex);
    void hideHeader(bool) { hide(); }

    app::PreferencesPointer m_userPref;
    std::function<bool()> m_isNetworkAvailable;
    const app::MainConfigModel* m_config = nullptr;
    ClassRecord m_class;
    controls::Label m_name;
    controls::Button m_logout;
};

} // namespace shell
