/*
 * Downloads the files of a term, with one transfer slot for each kind, and can walk through a list
 * of terms in this way. fetchAll() starts the walk, and takeNextTerm() passes over terms already
 * begun and hands the next to fetch(). Every download that ends goes through end(), which counts
 * it and lets the walk go on when the count is full. If a term takes too long, the watchdog fills
 * the count itself.
 */
#include "web/dictionary/TermDownloads.h"

#include "app/logging/AnalyticsClient.h"

namespace dictionary {

static constexpr qint64 longestWait = 20'000;
static constexpr int downloadsOfATerm = allTermFiles.size();

TermDownloads::TermDownloads(net::Network& network, values::Clock& clock)
    : m_network(network)
    , m_watchdog(clock, [this] {
        m_ended = downloadsOfATerm;
        walk();
    })
{
}

void TermDownloads::fetch(const ConceptTerm& term)
{
    if (m_isOffline)
        return;
    for (const TermFile file : allTermFiles)
        start(file, term);
}

static void reportFailure(const net::Failure& failure)
{
    const QString kind = failure.status >= 400                  ? "CS - HTTP_STATUS"
                         : failure.kind == Error::Kind::Refused ? "CS - SECURITY_ERROR"
                                                                : "CS - IO_ERROR";
    app::AnalyticsClient::current().logError(kind, "Unable save document");
}

void TermDownloads::start(TermFile file, const ConceptTerm& term)
{
    auto& transfer = m_transfers[size_t(file)];
    if (transfer)
        return;
    auto& analytics = app::AnalyticsClient::current();
    const QUrl address = m_files.remoteAddress(file, term);
    if (file == TermFile::Picture)
        analytics.logEvent("CS - Save Document " + address.toString());
    const auto path = m_files.localPath(file, term);
    if (!path) {
        if (file == TermFile::PicturePage || file == TermFile::Picture)
            analytics.logError("CS - Unable Document",
                               "Unable to load requested document:" + address.toString());
        return end(file);
    }
    transfer = m_network.send(net::download(address, *path), [this, file](const net::Outcome& outcome) {
        if (!outcome)
            reportFailure(outcome.error());
        end(file);
    });
}

void TermDownloads::end(TermFile file)
{
    // The slot is freed before walk() runs, since start() leaves out a file whose slot is taken.
    m_transfers[size_t(file)].reset();
    ++m_ended;
    if (m_isWalking && m_ended == downloadsOfATerm) {
        m_watchdog.stop();
        walk();
    } else if (file == TermFile::Picture && !m_watchdog.isRunning()) {
        m_watchdog.start(longestWait);
    }
}

void TermDownloads::fetchAll(const Terms& terms)
{
    m_terms = terms;
    m_next = 0;
    m_isWalking = true;
    // A full count stands for a finished term, so walk() takes the first one at once.
    m_ended = downloadsOfATerm;
    walk();
}

void TermDownloads::cancelAll()
{
    m_isWalking = false;
    m_watchdog.stop();
    if (walked)
        walked(0, int(m_terms.size()));
}

// Terms that are there, or whose downloads end at once, lead straight to the next one.
void TermDownloads::walk()
{
    // start() may end a file at once, and end() then calls walk() from within takeNextTerm(). That
    // inner call returns here, and the loop below finds the full count, so a long row of such
    // terms does not deepen the stack.
    if (std::exchange(m_isTakingTerms, true))
        return;
    while (m_isWalking && m_ended == downloadsOfATerm)
        takeNextTerm();
    m_isTakingTerms = false;
}

void TermDownloads::takeNextTerm()
{
    m_ended = 0;
    while (m_next < m_terms.size() && m_files.isBegun(*m_terms[m_next]))
        ++m_next;
    const bool isAtEnd = m_next >= m_terms.size();
    // With three terms of which the first two are begun, this tells 3 of 3.
    if (walked)
        walked(isAtEnd ? 0 : int(m_next) + 1, int(m_terms.size()));
    if (!isAtEnd)
        fetch(*TermPointer(m_terms[m_next++]));
}

} // namespace dictionary
