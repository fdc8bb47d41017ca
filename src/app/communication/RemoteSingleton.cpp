/*
 * Keeps the one state that all remote calls share; a different, non-empty token clears the time of
 * the last request.
 */
#include "app/communication/RemoteSingleton.h"

namespace app {

RemoteSingleton& RemoteSingleton::instance()
{
    static RemoteSingleton state;
    return state;
}

void RemoteSingleton::setUserToken(const QString& token)
{
    if (!token.isEmpty() && token != m_userToken)
        serviceRequestTime = {};
    m_userToken = token;
}

} // namespace app
