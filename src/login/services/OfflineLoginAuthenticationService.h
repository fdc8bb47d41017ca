#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "app/models/ServiceConfigs.h"
#include "login/services/ILoginAuthenticationService.h"
#include "login/services/PasswordHash.h"
#include "platform/values/Clock.h"

#include <QFutureWatcher>
#include <optional>

namespace login {

// Lets students in without a network, by what the device keeps of their last online sign-in: a record for
// each with a hash of the password and the date. It is good for some days, with a warning before they are
// over.
class OfflineLoginAuthenticationService : public app::ComponentBaseClass, public ILoginAuthenticationService
{
public:
    OfflineLoginAuthenticationService(app::Commander& commander, values::Clock& clock,
                                      app::PreferencesPointer devicePref, int passwordRounds);
    ~OfflineLoginAuthenticationService() override;

    // Checks the password on a thread of its own, so the outcome may come later. skipChecks lets in, once,
    // the very name and password that were warned about last; for any others it changes nothing.
    void login(const QString& userName, const QString& password, bool isReActivate = false,
               bool skipChecks = false) override;

    QStringList offlineUserList(); // in upper case
    QString defaultUserName() const;
    // The screen shows names in capitals; a service may want them as the student once typed them.
    QString typedName(const QString& shown) const;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    struct Credentials
    {
        QString userName;
        QString password;
        bool operator==(const Credentials&) const = default;
    };
    struct Attempt
    {
        Credentials credentials;
        bool isReActivate = false;
    };
    struct NewRecord
    {
        QString userName;
        QDateTime onlineDate;
    };

    void storeLoginUserData(const QString& userName, const QString& password, const QDateTime& onlineDate,
                            const QVariant& notifications);
    void storeDefaultUserName(const QString& userName);
    void clearLoginInfo(const QString& userName, const QString& code);

    void passwordChecked();
    void succeed(const Attempt& attempt);
    void fail(const Attempt& attempt, const QString& code, const QVariant& detail = {});
    double ageLimit(const QString& preference, double defaultDays) const;

    QVariantMap records() const;
    // Waits for the record that is still being made, and writes it.
    void finishRecord();

    values::Clock& m_clock;
    app::PreferencesPointer m_devicePref;
    int m_passwordRounds;
    std::optional<Attempt> m_attempt;
    QFutureWatcher<bool> m_check;
    std::optional<Credentials> m_warned;
    std::optional<NewRecord> m_newRecord;
    QFutureWatcher<PasswordHash> m_hashing;
};

} // namespace login
