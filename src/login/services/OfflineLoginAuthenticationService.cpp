/*
 * Checks names and passwords against records kept in the device preferences, and writes those
 * records after online sign-ins. Hashing and checking run on worker threads, with one attempt and
 * one new record pending at a time. The outcome goes out as OFFLINE_LOGIN_SUCCESS or LOGIN_FAILED.
 * Methods that read or change the records first call finishRecord() where a pending record would
 * matter, so a user who has just signed in online is not missed.
 */
#include "login/services/OfflineLoginAuthenticationService.h"

#include "app/actions/LoginActions.h"
#include "app/models/ErrorTypeEnum.h"
#include "app/models/SSOEnum.h"
#include "platform/values/EventLoopEntry.h"
#include "platform/values/Numbers.h"
#include "preferences/DevicePreferenceKeyEnum.h"

#include <QtConcurrentRun>
#include <cmath>

namespace login {

namespace Key = preferences::DevicePreferenceKeyEnum;
namespace Code = app::ErrorTypeEnum;
using Write = preferences::IUserPreferences::Write;

// The two limits apply when the preferences hold no usable number: from 10 days after the last
// online sign-in the user is warned, and from 14 days refused.
static constexpr double DEFAULT_OFFLINE_WARNING_DAYS = 10;
static constexpr double DEFAULT_OFFLINE_EXPIRED_DAYS = 14;
static constexpr double DAY_TO_TIME_UNIT = 24 * 60 * 60 * 1000; // milliseconds

static const QString OnlineDate = QStringLiteral("onlineDate");
static const QString TypedName = QStringLiteral("userName");

OfflineLoginAuthenticationService::OfflineLoginAuthenticationService(app::Commander& commander,
                                                                     values::Clock& clock,
                                                                     app::PreferencesPointer devicePref,
                                                                     int passwordRounds)
    : m_clock(clock)
    , m_devicePref(std::move(devicePref))
    , m_passwordRounds(passwordRounds)
{
    QObject::connect(&m_check, &QFutureWatcherBase::finished, &m_check,
                     [this] { values::fromEventLoop([this] { passwordChecked(); }); });
    QObject::connect(&m_hashing, &QFutureWatcherBase::finished, &m_hashing, [this] { finishRecord(); });
    setCommander(&commander);
}

OfflineLoginAuthenticationService::~OfflineLoginAuthenticationService()
{
    // Waits for a hash still being computed, so the last online user's record is saved before the
    // service goes.
    finishRecord();
}

void OfflineLoginAuthenticationService::registerLocalCommanderActions(app::Commander& commander)
{
    using namespace app::LoginActions;
    using Service = OfflineLoginAuthenticationService;
    // A new start on the bus follows a sign-out: what was under way is no longer wanted.
    m_attempt.reset();
    m_warned.reset();
    commander.registerAction(STORE_LOGIN_USER_DATA, this, &Service::storeLoginUserData);
    commander.registerAction(STORE_LOGIN_DEFAULT_USERNAME, this, &Service::storeDefaultUserName);
    commander.registerAction(CLEAR_DEFAULTUSER_LOGIN_INFO, this, &Service::clearLoginInfo);
}

void OfflineLoginAuthenticationService::login(const QString& userName, const QString& password,
                                              bool isReActivate, bool skipChecks)
{
    const Attempt attempt{{userName, password}, isReActivate};
    // The password check is skipped only for exactly the name and password that have just passed
    // it and led to the warning. The exchange uses the permission up, and other credentials go
    // through the full check below.
    if (skipChecks && std::exchange(m_warned, {}) == attempt.credentials)
        return succeed(attempt);
    m_warned.reset();
    finishRecord();
    const QVariantMap all = records();
    // Records are keyed by the name in small letters, so the spelling of the name makes no
    // difference here.
    const auto record = all.constFind(userName.toLower());
    if (record == all.constEnd())
        return fail(attempt, Code::OFFLINE_USER_NOT_FOUND);
    m_attempt = attempt;
    // The worker gets its own copies of the hash and the password and touches nothing of this
    // object. The result is picked up in passwordChecked().
    m_check.setFuture(QtConcurrent::run(
        [hash = PasswordHash::fromRecord(record->toMap()), password] { return hash.matches(password); }));
}

void OfflineLoginAuthenticationService::passwordChecked()
{
    // The attempt is gone if the bus was set again during the check, and the result is then
    // ignored.
    if (!m_attempt)
        return;
    const Attempt attempt = *std::exchange(m_attempt, {});
    if (!m_check.result())
        return fail(attempt, Code::OFFLINE_PASSWORD_NOT_MATCH);

    const QVariantMap record = records().value(attempt.credentials.userName.toLower()).toMap();
    const QDateTime onlineDate = record.value(OnlineDate).toDateTime();
    // A record without a valid date gets age 0 and so counts as expired below. clearLoginInfo()
    // relies on this when it removes the date.
    const double age = onlineDate.isValid() ? double(onlineDate.msecsTo(m_clock.now())) : 0;
    const double expiry = ageLimit(Key::OFFLINE_EXPIRED_DAYS, DEFAULT_OFFLINE_EXPIRED_DAYS);
    // A clock that was set back would make the days last for ever.
    if (age <= 0 || age >= expiry)
        return fail(attempt, Code::OFFLINE_REQ_SYNC_EXPIRED);
    // Whoever goes on with a session has been warned at its start.
    const bool isDueSoon = age >= ageLimit(Key::OFFLINE_WARNING_DAYS, DEFAULT_OFFLINE_WARNING_DAYS);
    if (!isDueSoon || attempt.isReActivate)
        return succeed(attempt);
    // Remembered so that login() with skipChecks can go on from the warning. The detail is the
    // number of whole days left: with the default limits, an age of 11.5 days leaves 2.5, and the
    // cast gives 2.
    m_warned = attempt.credentials;
    fail(attempt, Code::OFFLINE_REQ_SYNC_WARNING, int((expiry - age) / DAY_TO_TIME_UNIT));
}

void OfflineLoginAuthenticationService::succeed(const Attempt& attempt)
{
    runCommander(app::LoginActions::OFFLINE_LOGIN_SUCCESS, attempt.credentials.userName,
                 attempt.isReActivate);
}

void OfflineLoginAuthenticationService::fail(const Attempt& attempt, const QString& code,
                                             const QVariant& detail)
{
    runCommander(app::LoginActions::LOGIN_FAILED, code, attempt.isReActivate, attempt.credentials.userName,
                 detail);
}

double OfflineLoginAuthenticationService::ageLimit(const QString& preference, double defaultDays) const
{
    const QString text = amf::toText(m_devicePref->getPreference(preference));
    // A stored "7" gives 7 * 86,400,000 = 604,800,000 milliseconds. An empty text takes the
    // default, and so does one that does not yield a finite number.
    const double days = text.isEmpty() ? defaultDays : numbers::fromText(text);
    return (std::isfinite(days) ? days : defaultDays) * DAY_TO_TIME_UNIT;
}

QVariantMap OfflineLoginAuthenticationService::records() const
{
    return m_devicePref->getPreference(Key::USER_DICTIONARY).toMap();
}

QStringList OfflineLoginAuthenticationService::offlineUserList()
{
    // Without this, a user whose password is still being hashed would be missing from the list.
    finishRecord();
    QStringList names = records().keys();
    for (QString& name : names)
        name = name.toUpper();
    return names;
}

QString OfflineLoginAuthenticationService::defaultUserName() const
{
    return amf::toText(m_devicePref->getPreference(Key::DEFAULT_USERNAME));
}

QString OfflineLoginAuthenticationService::typedName(const QString& shown) const
{
    // The default name comes first, so it wins if several spellings have the same capitals. With
    // "Anna" stored, "ANNA" gives "Anna"; a name that matches nothing comes back unchanged.
    QStringList typed{defaultUserName()};
    for (const QVariant& record : records())
        typed << record.toMap().value(TypedName).toString();
    // Small letters don't always lead back: "Strauß" is shown as "STRAUSS".
    const auto found =
        std::ranges::find_if(typed, [&](const QString& name) { return name.toUpper() == shown; });
    return found == typed.end() ? shown : *found;
}

void OfflineLoginAuthenticationService::storeLoginUserData(const QString& userName, const QString& password,
                                                           const QDateTime& onlineDate,
                                                           const QVariant& notifications)
{
    // There is room for one pending record only, so an earlier one is written before it is
    // replaced.
    finishRecord();
    m_devicePref->setPreference(Key::NOTIFICATIONS, notifications, Write::Later);
    m_devicePref->setPreference(Key::DEFAULT_USERNAME, userName, Write::Later);
    m_devicePref->storePreference();
    // The single sign-on name becomes the default name but gets no record, as there is no password
    // to check offline.
    if (app::SSOEnum::isUsername(userName))
        return;
    // Holds the name and date until the hash is ready; the password itself is handed only to the
    // hashing.
    m_newRecord = NewRecord{userName, onlineDate};
    m_hashing.setFuture(QtConcurrent::run(&PasswordHash::of, password, m_passwordRounds));
}

void OfflineLoginAuthenticationService::finishRecord()
{
    // Makes the method harmless to call at any time: whichever comes first, the finished signal or
    // another method, writes the record, and the later call finds nothing to do.
    if (!m_newRecord)
        return;
    const NewRecord made = *std::exchange(m_newRecord, {});
    QVariantMap record{{OnlineDate, made.onlineDate}, {TypedName, made.userName}};
    // result() blocks until the hash is there, so a caller that cannot wait for the signal still
    // gets a complete record.
    m_hashing.result().writeTo(record);
    QVariantMap all = records();
    all[made.userName.toLower()] = record;
    m_devicePref->setPreference(Key::USER_DICTIONARY, all);
}

void OfflineLoginAuthenticationService::storeDefaultUserName(const QString& userName)
{
    m_devicePref->setPreference(Key::DEFAULT_USERNAME, userName);
}

void OfflineLoginAuthenticationService::clearLoginInfo(const QString& userName, const QString& code)
{
    finishRecord();
    QVariantMap all = records();
    if (all.isEmpty())
        return;
    // The name becomes the default even if it has no record; only an empty dictionary prevents
    // that.
    storeDefaultUserName(userName);
    const auto entry = all.find(userName.toLower());
    if (entry == all.end())
        return;
    QVariantMap record = entry->toMap();
    // Without its date the record is refused as expired even with the right password, until an
    // online sign-in writes a new one. The entry itself remains, so the name is still offered in
    // the user list.
    if (code == Code::OFFLINE_REQ_SYNC_EXPIRED)
        record.remove(OnlineDate);
    if (code == Code::OFFLINE_PASSWORD_NOT_MATCH)
        PasswordHash::removeFrom(record);
    *entry = record;
    // The changes so far were made to a copy of the dictionary, so it has to be stored back as a
    // whole.
    m_devicePref->setPreference(Key::USER_DICTIONARY, all);
}

} // namespace login
