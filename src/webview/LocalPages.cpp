/*
 * Copies the packaged pages into the storage folder, fitted to their place there, and returns the
 * folders that links may open. A marker file with the version tells whether the copies are
 * current; it is written only after a complete copy, so an interrupted or failed one does not pass
 * for finished.
 */
#include "webview/LocalPages.h"

#include "platform/files/Files.h"

#include <QDir>
#include <QDirIterator>
#include <QUrl>
#include <QtEndian>

namespace webview {

static const QStringList PAGE_FILES{"html", "htm", "css", "js"};

LocalPages& LocalPages::Instance()
{
    static LocalPages pages;
    return pages;
}

// A text with its length before it.
static QByteArray markOf(const QString& version)
{
    // "1.2" gives the bytes 0, 3 and then the three characters.
    const QByteArray text = version.toUtf8();
    QByteArray mark(2, 0);
    qToBigEndian(quint16(text.size()), mark.data());
    return mark + text;
}

LinkedFolders LocalPages::prepare() const
{
    // Empty folders tell the bridge that its links lead nowhere.
    if (storageFolder.isEmpty())
        return {};
    // Done at each call, also when the copies are current.
    clearTemporaryFiles();
    const LinkedFolders folders{QDir(storageFolder).filePath("wwwSource"), documentsFolder};
    const QString marker = QDir(storageFolder).filePath("swvb.init");
    const QByteArray mark = markOf(version);
    if (files::readFile(marker).value_or(QByteArray()) != mark && copyAll(folders))
        static_cast<void>(files::writeFile(marker, mark)); // else they are made again, which does no harm
    return folders;
}

void LocalPages::clearTemporaryFiles() const
{
    if (!storageFolder.isEmpty())
        QDir(QDir(storageFolder).filePath("SWVBTmp")).removeRecursively();
}

static QByteArray placedPage(const QByteArray& content, const LinkedFolders& folders, const QString& script)
{
    QString text = QString::fromUtf8(content);
    text.replace("appfile:", QUrl::fromLocalFile(folders.working).toString());
    text.replace("docfile:", QUrl::fromLocalFile(folders.documents).toString());
    // Comes after the other replacements, so the script's own text is not changed by them.
    // Standing first in the head, it runs before the page's scripts. Only a plain "<head>" is
    // found.
    text.replace("<head>", "<head><script type=\"text/javascript\">" + script + "</script>");
    return text.toUtf8();
}

bool LocalPages::copyAll(const LinkedFolders& folders) const
{
    const QString script = QString::fromUtf8(files::readFile(":/webview/pageBridge.js").value_or(""));
    const QDir packaged(packagedFolder), working(folders.working);
    bool isDone = true;
    const auto write = [&](const QString& name, const QByteArray& content) {
        // Failures add up without stopping the copying; one is enough to keep the marker from
        // being written.
        isDone &= files::writeFile(working.filePath(name), content).has_value();
    };
    QDirIterator found(packagedFolder, QDir::Files, QDirIterator::Subdirectories);
    while (found.hasNext()) {
        const QString path = packaged.relativeFilePath(found.next());
        const auto content = files::readFile(found.filePath());
        isDone &= content.has_value();
        if (!content)
            continue;
        if (PAGE_FILES.contains(found.fileInfo().suffix())) {
            write(path, placedPage(*content, folders, script));
            continue;
        }
        // Pages refer to pictures by the bare name, and by their place beside the page.
        write(found.fileName(), *content);
        // "img/a.png" is thus written as "a.png" and as "img/a.png"; for a file at the top both
        // are the same.
        write(path, *content);
    }
    // With nothing packaged this is true, and the marker is written all the same.
    return isDone;
}

} // namespace webview
