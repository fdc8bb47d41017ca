/*
 * Derives the places of a term's files from its age group, its resource name and the country.
 * relativePath() gives one path for each kind; localPath() joins it to the device's folder and
 * remoteAddress() to the host's address, so both sides share one layout. The checks for existing
 * files use the same paths.
 */
#include "web/dictionary/TermFiles.h"

#include "platform/files/Files.h"

#include <QFile>

namespace dictionary {

QString TermFiles::relativePath(TermFile file, const ConceptTerm& term) const
{
    const QString level = "level" + term.age_group + '/';
    switch (file) {
    case TermFile::PicturePage:
        return "images/" + level + term.resource + "_image.html";
    case TermFile::Picture: // the only one named without apostrophes
        // For the resource "o'clock" in age group 1 this is "images/level1/oclock.jpg", while the
        // page is "images/level1/o'clock_image.html".
        return "images/" + level + QString(term.resource).remove('\'') + ".jpg";
    case TermFile::DescriptionRecording:
        return "sound/" + country + '/' + level + term.resource + ".mp3";
    case TermFile::TermRecording:
        return "sound/terms/" + country + '/' + level + term.resource + ".mp3";
    }
    return {};
}

std::optional<QString> TermFiles::localPath(TermFile file, const ConceptTerm& term) const
{
    const auto path = files::safeJoin(folder, {}, relativePath(file, term));
    return path ? std::optional(*path) : std::nullopt;
}

QUrl TermFiles::address(const QString& relativePath) const
{
    // One slash at the end is dropped, as the join below adds its own.
    const QString base = assetsUrl.endsWith('/') ? assetsUrl.chopped(1) : assetsUrl;
    // Slashes must stay as they are to part the folders; a space becomes "%20".
    return QUrl(base + '/' + QString::fromLatin1(QUrl::toPercentEncoding(relativePath, "/'")));
}

QUrl TermFiles::remoteAddress(TermFile file, const ConceptTerm& term) const
{
    return address(relativePath(file, term));
}

QUrl TermFiles::animationPage(const ConceptTerm& term) const
{
    return address("html5/level" + term.age_group + '/' + term.resource + ".html");
}

// Asked for every term of the file at once, where following links for each would take long. So it only looks:
// whoever opens a file takes localPath().
bool TermFiles::exists(TermFile file, const ConceptTerm& term) const
{
    // Joined without a separator, which is why the folder has to end in "/".
    return QFile::exists(folder + relativePath(file, term));
}

bool TermFiles::isStored(const ConceptTerm& term) const
{
    return exists(TermFile::PicturePage, term) && exists(TermFile::Picture, term);
}

bool TermFiles::isBegun(const ConceptTerm& term) const
{
    return exists(TermFile::PicturePage, term) || exists(TermFile::Picture, term);
}

} // namespace dictionary
