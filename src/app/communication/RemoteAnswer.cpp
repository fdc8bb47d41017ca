/*
 * Sorts the outcome of a service call into one of the kinds of RemoteAnswer. A failed transfer and
 * a body that cannot be read both count as a lost connection; a fault goes through ofFault, and a
 * result through ofResult, which judges it by its message and error mark. isAccepted is separate
 * and looks at a result alone.
 */
#include "app/communication/RemoteAnswer.h"

#include "platform/amf/Packet.h"
#include "platform/values/Pattern.h"

namespace app {

// The sign-in reads the service's message itself.
static const QString SIGN_IN = QStringLiteral("MobileFastLogin");

static RemoteAnswer ofFault(const amf::Fault& fault)
{
    static const values::Pattern tokenRefused(".UserAuthToken\\s*set\\s*failed", values::Pattern::IgnoreCase);
    const bool isToken = tokenRefused.matches(fault.description);
    return {.kind = isToken ? RemoteAnswer::Kind::TokenRefused : RemoteAnswer::Kind::ServiceError,
            .description = fault.description};
}

static RemoteAnswer ofResult(const QString& method, const QVariant& result)
{
    static const values::Pattern sessionTaken(
        "your\\s*session\\s*has\\s*been\\s*taken|Invalid\\s*username\\s*or\\s*password",
        values::Pattern::IgnoreCase);
    // An answer without a result, or one that is only a message, must not leave its caller waiting.
    if (amf::isNone(result))
        return {.kind = RemoteAnswer::Kind::Withheld};
    const QString message = amf::toText(amf::member(result, QStringLiteral("ResponseMessage")));
    if (message.isEmpty() || method == SIGN_IN)
        return {.result = result};
    // Tested before the error mark, so a taken session is recognised whether or not the service
    // calls it an error.
    if (sessionTaken.matches(message))
        return {.kind = RemoteAnswer::Kind::SessionTaken, .description = message};
    // With the message "Saved" and IsError true the caller gets the result and can see the error;
    // with IsError false or absent the answer is withheld.
    if (amf::member(result, QStringLiteral("IsError")).toBool())
        return {.result = result};
    return {.kind = RemoteAnswer::Kind::Withheld, .result = result, .description = message};
}

RemoteAnswer RemoteAnswer::of(const QString& method, const net::Outcome& outcome)
{
    if (!outcome) {
        return {.kind = Kind::ConnectionLost,
                .description = outcome.error().message,
                .isHttpStatus = outcome.error().status != 0};
    }
    const Result<amf::Answer> answer = amf::readAnswer(outcome->body);
    if (!answer)
        return {.kind = Kind::ConnectionLost, .description = answer.error().message};
    return answer->fault ? ofFault(*answer->fault) : ofResult(method, answer->result);
}

bool isAccepted(const QVariant& result)
{
    // The mark must be present and false. Reading it with toBool alone would take a record without
    // the mark for an accepted one.
    const QVariant isError = amf::member(result, "IsError");
    return amf::isNone(result) || (!amf::isNone(isError) && !isError.toBool());
}

} // namespace app
