#pragma once

#include <QString>

namespace app {

// Where the requests of one alias go. Which fields are needed depends on the transport.
struct ServiceEntityCollection
{
    QString alias;
    QString serviceType; // a transport of RemoteSingleton, in any letter case
    QString source = {}; // the namespace of a remote service
    QString endPoint = {};
    QString httpURL = {};
    QString httpResultFormat = QStringLiteral("text"); // or "e4x" for XML
    QString relativePath = {}; // the folder of the cached file, below the storage root
    QString filename = {};
};

} // namespace app
