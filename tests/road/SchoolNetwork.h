#pragma once

#include "platform/net/HttpNetwork.h"

#include <QStringList>
#include <QTimer>

// The way to the sample school, which has a name of its own here: an address of this very device would count
// as reachable without a network. Can be cut.
class SchoolNetwork : public net::Network
{
public:
    static inline const QString name = QStringLiteral("school.test");

    explicit SchoolNetwork(values::Clock& clock)
        : m_http(clock)
    {
    }

    QStringList arrived; // the paths of whole answers, in order

    // Whether every request so far has been answered.
    bool isQuiet() const
    {
        return std::ranges::none_of(m_wires, [](const auto& known) {
            const auto wire = known.lock();
            return wire && wire->handler;
        });
    }

    void setConnected(bool isConnected)
    {
        m_isConnected = isConnected;
        if (isConnected)
            return;
        for (const std::weak_ptr<Wire>& wire : std::exchange(m_wires, {}))
            breakOff(wire);
    }

    Transfer send(net::Request request, Handler handler) override
    {
        const auto wire = std::make_shared<Wire>(std::move(handler));
        if (!m_isConnected) {
            breakOff(wire);
            return wire;
        }
        if (request.url.host() == name)
            request.url.setHost("127.0.0.1");
        const QString path = request.url.path();
        m_wires << wire;
        wire->transfer =
            m_http.send(std::move(request), [=, this, raw = wire.get()](const net::Outcome& outcome) {
                if (outcome)
                    arrived << path;
                const Handler answered = std::exchange(raw->handler, {}); // the wire may end within it
                answered(outcome);
            });
        return wire;
    }

private:
    struct Wire
    {
        explicit Wire(Handler given)
            : handler(std::move(given))
        {
        }
        Handler handler;
        Transfer transfer;
    };

    static void breakOff(const std::weak_ptr<Wire>& broken)
    {
        const auto held = broken.lock();
        if (!held || !held->handler) // answered already
            return;
        held->transfer.reset();
        QTimer::singleShot(0, [broken] {
            if (const auto wire = broken.lock())
                std::exchange(wire->handler, {})(tl::unexpected(net::Failure()));
        });
    }

    net::HttpNetwork m_http;
    bool m_isConnected = true;
    QList<std::weak_ptr<Wire>> m_wires;
};
