#pragma once

#include "app/Orvendel/UserProfile.h"
#include "app/communication/util/Commander.h"
#include "platform/controls/Button.h"
#include "platform/controls/Callout.h"
#include "platform/controls/List.h"
#include "platform/display/Tween.h"

namespace shell {

// The class selector: a button with the class being worked in, which unrolls a list of the student's classes.
// Working offline it tells why the class cannot be changed.
class CallOutComboBox : public display::Group
{
    Q_OBJECT

public:
    using ClassRecord = std::shared_ptr<app::wire::MobileStudentClassroomCourse>;
    using Classes = amf::List<ClassRecord>;

    CallOutComboBox();
    ~CallOutComboBox() override;

    // The member of a class record that names it, and what the button says when nothing is selected.
    void setLabelField(const QString& name) { m_labelField = name; }
    void setPrompt(const QString& prompt) { m_prompt = prompt; }
    void setDataList(const Classes& classes);
    // With this width the button shows the name of any of them in full.
    double widthForNames() const { return m_widthForNames; }
    int selectedIndex() const { return m_selectedIndex; }
    void setSelectedIndex(int index);
    ClassRecord selectedItem() const { return m_classes.value(m_selectedIndex); }

    void setIsOffline(bool isOffline) { m_isOffline = isOffline; }

    // Without a bus, touches have no effect.
    app::Commander* commander() const { return m_commander; }
    void setCommander(app::Commander* commander);
    void cleanUp();

    bool isOpen() const { return m_callout.isOpen(); }

private:
    void pressButton();
    void unroll();
    void rollUp();
    void stopWipe();
    void wipe(double from, double to);
    void pick(int index);
    void logUsage(bool isRefused);
    QString labelOf(const ClassRecord& record) const;

    QPointer<app::Commander> m_commander;
    Classes m_classes;
    double m_widthForNames = 0;
    QString m_labelField;
    QString m_prompt;
    int m_selectedIndex = -1;
    bool m_isOffline = false;
    double m_popUpHeight = 0;
    controls::Button m_button;
    controls::Callout m_callout;
    controls::List m_list;
    QPointer<display::Animation> m_wipe;
};

} // namespace shell
