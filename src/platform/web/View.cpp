/*
 * Keeps the bookkeeping common to all views: load() sets the addresses and the loading flag before
 * the subclass's start() runs, and the signals loaded and failed clear the flag.
 */
#include "platform/web/View.h"

#include <QFileInfo>
#include <algorithm>

namespace web {

View::View()
{
    for (const auto ended : {&View::loaded, &View::failed})
        connect(this, ended, this, [this] { m_isLoading = false; });
}

bool View::mayRead(const QUrl& file) const
{
    const QString path = QFileInfo(file.toLocalFile()).canonicalFilePath();
    const auto isWithin = [&path](const QString& folder) {
        const QString place = QFileInfo(folder).canonicalFilePath();
        // The added slash keeps /a/bc from counting as inside /a/b. A folder that does not exist
        // has an empty canonical path and matches nothing.
        return !place.isEmpty() && path.startsWith(place + '/');
    };
    // The engine passes over a host, which would be the path's first part here.
    return file.host().isEmpty() &&
           (readableFolders.isEmpty() || std::ranges::any_of(readableFolders, isWithin));
}

void View::placeWithin(const QTransform& toStage, const QRectF& area)
{
    setRectangle(toStage.mapRect(area), std::min(toStage.m11(), toStage.m22()));
}

int View::load(const QUrl& address)
{
    m_requestedAddress = m_loadedAddress = address;
    m_isLoading = true;
    return start(address);
}

} // namespace web
