/*
 * Stands in for the remote layer within the test process. A request whose source has an httpURL
 * counts as a file and is answered from memory or disk before sendRequest returns. A request
 * without one is kept in calls and stays open until a test answers it by its index. Both ways end
 * on the same buses, one for each alias, where setUpCommander has registered the handlers under
 * names made from the method. Sources and handlers therefore have to be set up before a request is
 * sent or answered.
 */
#pragma once

#include "app/communication/IFramework.h"

#include <QFile>
#include <QMap>

// A remote layer in memory: files are there within the call, calls of services wait for their answers.
class FakeFramework : public app::IFramework
{
public:
    QMap<QString, QByteArray> files; // by folder and name
    QString filesFolder;             // where all others are
    QList<app::ServiceRequest> calls;
    QStringList removed;

    QStringList methods() const
    {
        QStringList names;
        for (const app::ServiceRequest& call : calls)
            names << call.method;
        return names;
    }

    template <typename Request>
    std::shared_ptr<Request> request(qsizetype index = -1) const
    {
        // A negative index means the last call, so there must be at least one. A call without
        // arguments gives an invalid QVariant here instead of a read past the end.
        return amf::record<Request>(calls[index < 0 ? calls.size() - 1 : index].arguments.value(0));
    }

    // Answers a call by its place in the list.
    void answer(qsizetype index, const QVariant& result)
    {
        // Copied, because a handler may send the next request, and calls can move its entries when
        // it grows.
        const app::ServiceRequest call = calls[index];
        app::FrameworkResultEvent event;
        event.type = call.method + "ResultEvent";
        event.result = result;
        event.operation = call.method;
        event.args = call.arguments;
        retrieveCommander(call.alias)->run(call.method + "Action", {QVariant::fromValue(event)});
    }

    Result<void> addSource(const app::ServiceEntityCollection& source) override
    {
        m_sources[source.alias] = source;
        return {};
    }
    using IFramework::setUpCommander;
    void setUpCommander(const QString& alias, const app::Host& host, const QString& method,
                        const QList<app::Handler>& results, const QList<app::Handler>& faults) override
    {
        // For a method "load" the results go under "loadAction" and the faults under
        // "loadActionFault". answer and sendRequest build the same names, so all three must change
        // together.
        for (const app::Handler& handler : results)
            retrieveCommander(alias, true)->registerAction(method + "Action", host, handler);
        for (const app::Handler& handler : faults)
            retrieveCommander(alias, true)->registerAction(method + "ActionFault", host, handler);
    }
    QString sendRequest(const app::ServiceRequest& request) override
    {
        const app::ServiceEntityCollection source = m_sources[request.alias];
        if (source.httpURL.isEmpty()) {
            calls << request;
            return {};
        }
        const QString path = source.relativePath + source.filename;
        // A file on disk replaces the entry in files under the same path at each request. With an
        // empty filesFolder the disk is not tried and only files counts.
        if (QFile onDisk(filesFolder + path); !filesFolder.isEmpty() && onDisk.open(QIODevice::ReadOnly))
            files[path] = onDisk.readAll();
        const auto file = files.constFind(path);
        // The whole argument list becomes a single element, so arguments {a, b} reach the event as
        // {{a, b}}. answer passes them on unwrapped.
        const QVariantList arguments{QVariant(request.arguments)};
        if (file != files.constEnd()) {
            app::FrameworkResultEvent event;
            event.type = request.method + "ResultEvent";
            event.result = *file;
            event.operation = request.method;
            event.args = arguments;
            retrieveCommander(request.alias)->run(request.method + "Action", {QVariant::fromValue(event)});
        } else {
            app::FrameworkFaultEvent event;
            event.type = request.method + "FaultEvent";
            event.operation = request.method;
            event.url = source.httpURL;
            event.args = arguments;
            retrieveCommander(request.alias)
                ->run(request.method + "ActionFault", {QVariant::fromValue(event)});
        }
        return {};
    }
    QPointer<app::FileManager> sendRequestInBatch(const app::BatchRequest&) override { return {}; }
    void cancelDownloadItems() override {}
    bool isDownloadBusy() const override { return false; }
    bool checkFile(const QString& folder, const QString& name) const override
    {
        // Looks in memory only: a file on disk is found here once it has been requested.
        return files.contains(folder + name);
    }
    void removeFile(const QString&, const QString&) override {}
    void removeFolder(const QString& folder, const QString& name) override { removed << folder + name; }
    app::Commander* retrieveCommander(const QString& key, bool create = false) override
    {
        if (create && !m_buses.contains(key))
            m_buses[key] = std::make_shared<app::Commander>();
        // Null for an alias that has no bus yet. The map keeps ownership, so the pointer lasts as
        // long as this object.
        return m_buses.value(key).get();
    }

private:
    QMap<QString, app::ServiceEntityCollection> m_sources;
    QMap<QString, std::shared_ptr<app::Commander>> m_buses;
};
