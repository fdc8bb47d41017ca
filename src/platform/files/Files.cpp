/*
 * Builds paths that have to stay below a root folder, and stores and reads whole files. Folders
 * and files written here are open to their owner only, and failures come back as results with a
 * kind and a message.
 */
#include "platform/files/Files.h"

#include <QDir>
#include <QSaveFile>
#include <QUrl>

namespace files {

static constexpr auto ownFile = QFile::ReadOwner | QFile::WriteOwner;
// Without the execute right a folder could not be entered.
static constexpr auto ownFolder = ownFile | QFile::ExeOwner;
// Longer paths cannot exist on the system.
static constexpr int longestPath = 4096;

// The path with its links followed, as far as it exists; empty when a link leads nowhere, since writing
// through such a link would create its target.
static QString resolved(const QString& path)
{
    const QFileInfo info(path);
    if (info.exists())
        return info.canonicalFilePath();
    if (info.isSymLink() || info.isRoot())
        return {};
    // If only /data exists, "/data/new/a.txt" climbs up to /data, takes its real path, and gets
    // "new" and "a.txt" appended on the way back.
    const QString parent = resolved(info.path());
    return parent.isEmpty() ? QString() : QDir(parent).filePath(info.fileName());
}

static bool isInside(const QString& path, const QString& root)
{
    // The slash keeps "/data2" from counting as inside "/data". The root itself is not inside
    // either.
    return !path.isEmpty() && path.startsWith(root.endsWith('/') ? root : root + '/');
}

Result<QString> safeJoin(const QString& root, const QString& folder, const QString& name)
{
    const QString relative = folder + name;
    const QString top = QDir::cleanPath(QDir(root).absolutePath());
    // Cleaning folds "..", so "../x" below /data becomes "/x" and fails the check.
    const QString path = QDir::cleanPath(top + '/' + relative);
    // Someone further on may decode "%2e%2e".
    const QString decoded = QDir::cleanPath(top + '/' + QUrl::fromPercentEncoding(relative.toUtf8()));
    const bool safe = !name.isEmpty() && !relative.startsWith('/') && !relative.contains(QChar(0)) &&
                      path.size() < longestPath && isInside(path, top) && isInside(decoded, top) &&
                      isInside(resolved(path), resolved(top));
    if (!safe)
        return failure(Error::Kind::Refused,
                       QStringLiteral("The file name \"%1\" is not allowed.").arg(relative));
    return path;
}

// Replaces special characters, and a dot at the beginning, by "=" and their hex code: "a/b"
// becomes "a=2Fb". As "=" is replaced too, different texts never get the same name. An empty text
// stays empty, which safeJoin() refuses.
QString safeName(const QString& text)
{
    static const QString special = QStringLiteral("/\\:%=");
    QString name;
    for (const QChar character : text) {
        const bool hides = name.isEmpty() && character == '.';
        if (hides || character < ' ' || special.contains(character))
            name += '=' + QString::number(character.unicode(), 16).rightJustified(2, '0').toUpper();
        else
            name += character;
    }
    return name;
}

bool makeFolder(const QString& path)
{
    const QFileInfo info(QDir::cleanPath(path));
    if (info.isDir())
        return true;
    // Parents are made first, one by one, so each new folder gets the owner's rights; existing
    // ones keep theirs.
    return makeFolder(info.path()) && QDir().mkdir(info.filePath(), ownFolder);
}

Result<void> writeFile(const QString& path, const QByteArray& content)
{
    // If this fails, open() below fails too and reports it.
    makeFolder(QFileInfo(path).path());
    QSaveFile file(path);
    // The content goes to a temporary file that commit() puts in place, so a failure before that
    // leaves the old file as it was.
    const bool written = file.open(QIODevice::WriteOnly) && file.setPermissions(ownFile) &&
                         file.write(content) == content.size() && file.commit();
    if (!written)
        return failure(Error::Kind::Unavailable, "The file cannot be stored: " + file.errorString());
    return {};
}

Result<QByteArray> readFile(const QString& path)
{
    QFile file(path);
    if (!file.exists())
        return failure(Error::Kind::NotFound, "There is no such file.");
    if (!file.open(QIODevice::ReadOnly))
        return failure(Error::Kind::Unavailable, "The file cannot be read: " + file.errorString());
    const QByteArray content = file.readAll();
    // After an error readAll() returns only what it got, which could pass for a short or empty
    // file.
    if (file.error() != QFile::NoError)
        return failure(Error::Kind::Unavailable, "The file cannot be read: " + file.errorString());
    return content;
}

} // namespace files
