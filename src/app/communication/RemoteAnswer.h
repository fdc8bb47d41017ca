#pragma once

#include "platform/net/Network.h"

#include <QVariant>

namespace app {

// What came of a call to a remote service, and so who has to hear of it.
struct RemoteAnswer
{
    enum class Kind {
        Result,
        Withheld,       // a success with a message or without a result: the caller only hears that it ended
        SessionTaken,   // the token no longer counts
        TokenRefused,   // the same, as the service's framework tells it: the caller hears of it too
        ServiceError,   // the service failed
        ConnectionLost, // no answer that could be read
    };

    Kind kind = Kind::Result;
    QVariant result = {};
    QString description = {};
    bool isHttpStatus = false; // of a lost connection

    static RemoteAnswer of(const QString& method, const net::Outcome& outcome);
};

// Whether the service has taken the student's answers, as the result of their call tells: by its mark of an
// error, or by being empty. Whatever else comes is no answer of the service's.
bool isAccepted(const QVariant& result);

} // namespace app
