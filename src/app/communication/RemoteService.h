#pragma once

#include "app/communication/IFramework.h"
#include "app/communication/RemoteFiles.h"

namespace app {

struct RemoteAnswer;

// The one implementation of IFramework. Besides the buses of the aliases it has a global one, on which the
// composition root hears of what concerns the whole program:
//   "showMessage" [show, text]            the busy indicator, one on/off state for all requests
//   "result" [method]                     a remote service answered
//   "SERVICE_ERROR_TYPE" [fault, …]       a session ended, a connection was lost, a service failed
class RemoteService : public IFramework
{
public:
    // The storage folder is the application's, and ends in "/".
    RemoteService(net::Network& network, values::Clock& clock, const QString& storageFolder);
    ~RemoteService() override;

    using IFramework::addSource;
    using IFramework::setUpCommander;
    Result<void> addSource(const ServiceEntityCollection& source) override;
    void setUpCommander(const QString& alias, const Host& host, const QString& method,
                        const QList<Handler>& results, const QList<Handler>& faults) override;
    QString sendRequest(const ServiceRequest& request) override;
    QPointer<FileManager> sendRequestInBatch(const BatchRequest& request) override;
    void cancelDownloadItems() override { m_files.cancelDownload(); }
    bool isDownloadBusy() const override { return m_files.isUnpacking(); }
    bool checkFile(const QString& folder, const QString& name) const override
    {
        return m_files.exists(folder, name);
    }
    void removeFile(const QString& folder, const QString& name) override { m_files.removeFile(folder, name); }
    void removeFolder(const QString& folder, const QString& name) override
    {
        m_files.removeFolder(folder, name);
    }
    Commander* retrieveCommander(const QString& key, bool create = false) override;

    Commander& globalCommander();
    void showBusyIndicator(bool show, const QString& message = {});

    // At logout: cancels downloads and drops all handlers. Answers still under way reach their receipts only.
    void cleanAll();

private:
    void callService(const ServiceRequest& request, const ServiceEntityCollection& source);
    // The work is what the request brings answers of.
    void dropSubmissionsBefore(const QVariant& request, const QString& work);
    void finishCall(const ServiceRequest& request, const ServiceEntityCollection& source,
                    const RemoteAnswer& answer);
    // Whether the session rule refused the request, which then is reported.
    bool refuseExpired(const ServiceRequest& request, const ServiceEntityCollection& source);
    void postJson(const ServiceRequest& request, const ServiceEntityCollection& source);
    void getHttp(const ServiceRequest& request, const ServiceEntityCollection& source);
    void getFile(const ServiceRequest& request, const ServiceEntityCollection& source);
    void follow(FileManager& manager, const BatchRequest& request);

    void send(const net::Request& request, const net::Network::Handler& handler,
              const QString& submission = {});
    // Hears nothing once the session has ended.
    net::Network::Handler ofThisSession(const net::Network::Handler& handler) const;
    void deliver(const QString& key, const QString& action, const QVariantList& arguments);
    void deliverResult(const QString& key, const FrameworkResultEvent& event);
    void deliverFault(const QString& key, FrameworkFaultEvent fault, int errorCode);
    void deliverGlobalFault(FrameworkFaultEvent fault, int errorCode, const QVariantList& details = {});

    net::Network& m_network;
    values::Clock& m_clock;
    RemoteFiles m_files;
    QMap<QString, ServiceEntityCollection> m_sources;
    // Shared with a delivery under way, which may end in a logout that drops the bus.
    QMap<QString, std::shared_ptr<Commander>> m_commanders;
    // Requests of an earlier generation belong to a session that has ended.
    int m_generation = 0;
    quint64 m_lastTransfer = 0;
    struct UnderWay
    {
        net::Network::Transfer transfer;
        QString submission; // the activity or test, when it submits answers of this session's student
    };
    std::map<quint64, UnderWay> m_underWay;
};

} // namespace app
