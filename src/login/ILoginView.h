#pragma once

#include "app/communication/util/Commander.h"

namespace login {

// What the controller asks of the login screen. The screen decides nothing: its touches become actions on the
// bus that it is given.
class ILoginView
{
public:
    virtual ~ILoginView() = default;

    virtual void setCommander(app::Commander* commander) = 0;
    // False while a student is signed in.
    virtual bool isShown() const = 0;

    virtual void enableLoginFields(bool enable) = 0;
    virtual void enableOnlineButton(bool hasInternet) = 0;
    virtual QString usernameInputData() const = 0; // without blanks around it
    virtual void setUsernameInputData(const QString& name) = 0;
    virtual QString passwordInputData() const = 0;
    virtual void setPasswordInputData(const QString& password) = 0;
    virtual void setKeepSignInData(bool keep) = 0;
    virtual void setOfflineUserList(const QStringList& names) = 0;

    // Without settings there are no such buttons.
    virtual void initSSOButtons(const QVariantMap& settings = {}) = 0;
    virtual void enableTermsAndConditions(bool enable) = 0;
    virtual void enableHomeTrialButton(bool enable) = 0;
    // Opens the frame for the page of terms, which is then to be loaded.
    virtual void showTermsAndConditions() = 0;
    // Closes the frame, whatever it shows; false when it was not open.
    virtual bool termsConditionsBack() = 0;
    virtual void showLoginPanel(bool show) = 0;

    // The testers' panel. The services are a list of {label, url}.
    virtual void createSelectServicesPanel(const QVariantList& services) = 0;
    virtual void updateSelectServicesPanel(bool testMode, const QString& serverAddress) = 0;
    virtual QString selectedServiceName() const = 0;
    virtual QString selectedServiceUrl() const = 0;
    virtual void setEntryPointInputData(const QString& address) = 0;
    virtual QString htmlPageLink() const = 0;
    virtual void setHtmlPageLink(const QString& address) = 0;
    virtual bool isHTMLEnabled() const = 0;
};

} // namespace login
