#pragma once

#include "platform/net/Network.h"

#include <QDir>
#include <QFileInfo>
#include <QMap>
#include <QSaveFile>

// A network without wires. Requests wait until deliver() or answer() hands them their outcome.
class ScriptedNetwork : public net::Network
{
public:
    QList<net::Request> requests; // all that were sent, in order
    // What deliver() gives for an address; one that is not listed is answered with status 404.
    QMap<QString, net::Outcome> outcomes;

    void script(const QString& url, const QByteArray& body) { outcomes[url] = net::Answer{.body = body}; }

    Transfer send(net::Request request, Handler handler) override
    {
        requests << std::move(request);
        auto transfer = std::make_shared<Handler>(std::move(handler));
        m_waiting << transfer;
        return transfer;
    }

    // Answers one request by its place in the list, so that tests can choose the order.
    void answer(qsizetype index, const net::Outcome& outcome)
    {
        const auto transfer = std::exchange(m_waiting[index], {}).lock();
        if (!transfer)
            return;
        const auto handler = *transfer;
        handler(stored(requests[index], outcome));
    }

    // Whether a request was neither answered nor dropped.
    bool isUnderWay(qsizetype index) const { return !m_waiting[index].expired(); }

    // Answers all that wait, and what is sent meanwhile.
    void deliver()
    {
        for (qsizetype index = 0; index < requests.size(); ++index)
            answer(index,
                   outcomes.value(requests[index].url.toString(), tl::unexpected(net::statusFailure(404))));
    }

private:
    static net::Outcome stored(const net::Request& request, const net::Outcome& outcome)
    {
        if (!outcome || request.file.isEmpty())
            return outcome;
        QDir().mkpath(QFileInfo(request.file).path());
        QSaveFile file(request.file);
        file.open(QIODevice::WriteOnly);
        file.write(outcome->body);
        file.commit();
        return net::Answer{.status = outcome->status, .contentType = outcome->contentType};
    }

    QList<std::weak_ptr<Handler>> m_waiting;
};
