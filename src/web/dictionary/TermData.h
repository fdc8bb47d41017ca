#pragma once

#include "platform/net/Network.h"
#include "web/dictionary/ConceptTerm.h"

namespace dictionary {

// The file of all terms. It is fetched once and kept on the device; a new one comes under a new name.
class TermData
{
public:
    explicit TermData(net::Network& network)
        : m_network(network)
    {
    }

    struct Source
    {
        QString url;
        QString folder; // on the device
        bool isOffline = false;
    };
    // Calls back with the text, at once when it is kept; with none when it cannot be had. Offline and without
    // a kept one nobody is called. A later call, or stop(), silences earlier ones.
    using Found = std::function<void(const std::optional<QString>& text)>;
    void load(const Source& source, const Found& found);
    void stop() { m_transfer.reset(); }

private:
    net::Network& m_network;
    net::Network::Transfer m_transfer;
};

} // namespace dictionary
