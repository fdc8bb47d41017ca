/*
 * Judges by the time of the last request with a token whether a session has lapsed;
 * isSessionUnused() only reads that time, while isSessionExpired() also moves or clears it.
 */
#include "app/communication/SessionRule.h"

#include "app/communication/RemoteSingleton.h"
#include "platform/amf/Record.h"

namespace app {

static bool hasMember(const QVariant& object, const QString& name)
{
    if (const auto record = object.value<amf::RecordPointer>())
        return record->hasMember(name);
    return object.toMap().contains(name);
}

bool isSessionUnused(const values::Clock& clock)
{
    const QDateTime& lastRequest = RemoteSingleton::instance().serviceRequestTime;
    // The limit itself is refused: 1740 seconds are too late, 1739.999 are not.
    return lastRequest.isValid() &&
           double(lastRequest.msecsTo(clock.now())) / 1000 >= SESSION_EXPIRED_IN_SECONDS;
}

bool isSessionExpired(const QVariantList& arguments, const values::Clock& clock)
{
    QDateTime& lastRequest = RemoteSingleton::instance().serviceRequestTime;
    const QVariant request = arguments.value(0);
    if (hasMember(request, QStringLiteral("Username")) && hasMember(request, QStringLiteral("Password"))) {
        lastRequest = {};
        return false;
    }
    if (!hasMember(request, QStringLiteral("UserAuthToken")))
        return false;
    // Must come before the time is moved, or the gap would be measured from now and nothing would
    // expire.
    const bool isExpired = isSessionUnused(clock);
    lastRequest = clock.now();
    return isExpired;
}

} // namespace app
