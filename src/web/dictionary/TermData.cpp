#include "web/dictionary/TermData.h"

#include "app/logging/Log.h"
#include "platform/files/Files.h"

namespace dictionary {

void TermData::load(const Source& source, const Found& found)
{
    stop();
    const auto kept = files::safeJoin(source.folder, "database/", source.url.section('/', -1));
    if (kept) {
        // One without terms was never the dictionary, and is fetched again.
        const QString text = QString::fromUtf8(files::readFile(*kept).value_or(QByteArray()));
        if (holdsTerms(text))
            return found(text);
    }
    if (source.isOffline)
        return;
    m_transfer = m_network.send(net::get(QUrl(source.url)), [=](const net::Outcome& outcome) {
        const Found answer = found; // whoever hears of it may stop this
        const QString text = outcome ? QString::fromUtf8(outcome->body) : QString();
        if (!holdsTerms(text))
            return answer({});
        if (kept && !files::writeFile(*kept, outcome->body))
            app::warn("The dictionary's terms cannot be kept on the device");
        answer(text);
    });
}

} // namespace dictionary
