#pragma once

#include "platform/net/Network.h"
#include "platform/values/Clock.h"
#include "web/dictionary/TermFiles.h"

namespace dictionary {

// Brings the files of the terms onto the device: those of a term that is shown, and in a walk through all
// terms those that are missing. One file of each kind is fetched at a time; what is asked for meanwhile is
// left out, and fetched when the term is shown or walked again.
class TermDownloads
{
public:
    TermDownloads(net::Network& network, values::Clock& clock);

    // How far the walk is: the place of the term from 1 on, and 0 at the end.
    std::function<void(int place, int total)> walked;

    void setFiles(const TermFiles& files) { m_files = files; }
    // Nothing begins offline; what is under way goes on.
    void setOffline(bool isOffline) { m_isOffline = isOffline; }

    void fetch(const ConceptTerm& term);
    // From the first term on, also during a walk.
    void fetchAll(const Terms& terms);
    // Ends the walk; what is under way goes on.
    void cancelAll();
    // The walk ends at its next step.
    void forgetTerms() { m_terms.clear(); }

private:
    void start(TermFile file, const ConceptTerm& term);
    void end(TermFile file);
    void walk();
    void takeNextTerm();

    net::Network& m_network;
    TermFiles m_files;
    bool m_isOffline = false;
    std::array<net::Network::Transfer, allTermFiles.size()> m_transfers; // one slot for each kind

    Terms m_terms;
    qsizetype m_next = 0;
    bool m_isWalking = false;
    bool m_isTakingTerms = false;
    int m_ended = 0;          // downloads since the walk last took a term, whoever asked for them
    values::Timer m_watchdog; // a download that hangs must not hold the others
};

} // namespace dictionary
