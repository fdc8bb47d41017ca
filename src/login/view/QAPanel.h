#pragma once

#include "app/communication/util/Commander.h"
#include "app/models/TestSettings.h"
#include "platform/controls/BorderBox.h"
#include "platform/controls/TextInput.h"
#include "platform/controls/Toggle.h"
#include "preferences/IFileManager.h"

#include <QPointer>

namespace login {

// The testers' corner of the login screen: the environment to work in, test settings, and buttons that remove
// downloaded HTML content.
class QAPanel : public controls::BorderBox
{
    Q_OBJECT

public:
    QAPanel(preferences::IFileManager& files, app::TestSettings& settings);

    void setCommander(app::Commander* commander) { m_commander = commander; }

    // A list of {label, url}; the one called LIVE is chosen.
    void setServices(const QVariantList& services);
    QString selectedServiceName() const;
    // For a service without an address the typed one.
    QString selectedServiceUrl() const;
    QString entryPoint() const;
    void setEntryPoint(const QString& address) { m_entryPoint.setText(address); }

    void setTestMode(bool testMode, const QString& serverAddress);

    bool isHTMLEnabled() const { return m_htmlPageLink.isEnabled(); }
    QString htmlPageLink() const { return m_htmlPageLink.text(); }
    void setHtmlPageLink(const QString& address) { m_htmlPageLink.setText(address); }

private:
    display::Group& addRow();
    controls::Button& addButton(display::Group& row, const QString& label,
                                const std::function<void()>& action);
    void addField(display::Group& row, controls::TextInput& field, double width);

    void choose(int index);
    void takeIntoUse();
    void switchTestMode(bool isOn);
    void removeHtmlContent();

    preferences::IFileManager& m_files;
    app::TestSettings& m_settings;
    QPointer<app::Commander> m_commander;
    QVariantList m_services;
    int m_selected = -1;
    display::Group m_serviceSelector;
    QList<controls::Toggle*> m_serviceButtons;
    display::Group* m_entryPointBox;
    controls::TextInput m_entryPoint;
    controls::Toggle m_testMode;
    controls::TextInput m_testServerIp;
    controls::TextInput m_htmlPageLink;
    controls::TextInput m_forceDelete;
};

} // namespace login
