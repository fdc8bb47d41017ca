#pragma once

#include "app/communication/FrameworkEvents.h"
#include "app/communication/ServiceEntityCollection.h"
#include "app/communication/util/Commander.h"
#include "platform/values/Result.h"

#include <QPointer>

namespace display {
class Group;
}

namespace app {

class FileManager;

struct ServiceRequest
{
    QString alias;
    QString method;
    // For the services one record; only the first argument is sent. All come back with the answer.
    QVariantList arguments = {};
    bool bubble = false;
    bool showBusy = true;
    bool resendOnFail = true; // after a lost connection, once there is one again
    QString busyMessage = {};
    std::shared_ptr<Receipt> receipt = {};      // of a call to a service; hears its answer after a logout too
    display::Group* progressBarGroup = nullptr; // gets a bar as large as itself when a file is downloaded
};

// A file to download, into a folder of its own or that of its batch.
struct FileEntry
{
    QString url;
    QString localStorage = {};
};

struct BatchRequest
{
    QString alias;
    QString method;
    QString relativePath; // below the storage root, ending in "/"
    QList<FileEntry> files;
    QVariantList arguments = {};
    bool bubble = false;
    bool showBusy = false;
    QString busyMessage = {};
    display::Group* progressBarGroup = nullptr;
};

// The way to the services and file hosts. A caller registers a source under an alias, its handlers for a
// method, and sends requests; answers come later, on the alias's own bus, to all handlers of the method:
//
//     framework.addSource({.alias = alias, .serviceType = RemoteSingleton::FLUORINETYPE, …});
//     framework.setUpCommander(alias, this, "RefreshData", &Service::onRefreshDataResultHandler,
//                              &Service::onRefreshDataFaultHandler);
//     framework.sendRequest({.alias = alias, .method = "RefreshData", .arguments = {amf::toValue(request)}});
//
// A result handler takes a FrameworkResultEvent (for JSON: the result, the arguments, the method, the alias),
// a fault handler a FrameworkFaultEvent. A lost connection reaches only the global bus.
class IFramework
{
public:
    virtual ~IFramework() = default;

    // Replaces the alias's earlier source; refused, with that one kept, when a field of the transport is
    // missing.
    virtual Result<void> addSource(const ServiceEntityCollection& source) = 0;
    // Sets up a method's handlers first; they stay also when the source is refused.
    Result<void> addSource(const ServiceEntityCollection& source, const Host& host, const QString& method,
                           const QList<Handler>& results, const QList<Handler>& faults = {});

    virtual void setUpCommander(const QString& alias, const Host& host, const QString& method,
                                const QList<Handler>& results, const QList<Handler>& faults) = 0;
    template <typename Type, typename ResultMethod>
    void setUpCommander(const QString& alias, Type* host, const QString& method, ResultMethod onResult)
    {
        setUpCommander(alias, Host(host), method, {Handler(host, onResult)}, {});
    }
    template <typename Type, typename ResultMethod, typename FaultMethod>
    void setUpCommander(const QString& alias, Type* host, const QString& method, ResultMethod onResult,
                        FaultMethod onFault)
    {
        setUpCommander(alias, Host(host), method, {Handler(host, onResult)}, {Handler(host, onFault)});
    }
    void unregisterCommands(const QString& alias, const Host& host, const QString& method,
                            const QList<Handler>& results, const QList<Handler>& faults = {});
    void unregisterAllCommands(const QString& alias, const Host& host);

    // Gives the method's name followed by "ResultEvent". A file that was fetched before is delivered at once,
    // before this returns: set your own state first.
    virtual QString sendRequest(const ServiceRequest& request) = 0;
    // The answer can come before this returns, when nothing can be fetched. The batch can be cancelled by the
    // returned pointer as long as it runs.
    virtual QPointer<FileManager> sendRequestInBatch(const BatchRequest& request) = 0;

    // The batch started last: ends it with a fault; whether it is unpacking an archive.
    virtual void cancelDownloadItems() = 0;
    virtual bool isDownloadBusy() const = 0;

    // Files below the storage root.
    virtual bool checkFile(const QString& folder, const QString& name) const = 0;
    virtual void removeFile(const QString& folder, const QString& name) = 0;
    virtual void removeFolder(const QString& folder, const QString& name) = 0;

    // The bus of an alias, or none; made when asked for.
    virtual Commander* retrieveCommander(const QString& key, bool create = false) = 0;
};

} // namespace app
