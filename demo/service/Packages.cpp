/*
 * Offers the activity packages of a folder: the list of them, the questions in one, and their
 * files for download. Everything is read from disk at each call, and the names of folders and
 * files carry the data: a package is "<activity>_<version>", and frameworks lie under "common" and
 * "vendor" with a folder for each version. Folders are zipped when they are asked for, so no
 * archives need to be kept.
 */
#include "demo/service/Packages.h"

#include "platform/files/Files.h"

#include <QDirIterator>
#include <QRegularExpression>
#include <QTemporaryFile>
#include <archive.h>
#include <archive_entry.h>

namespace service::packages {

namespace wire = app::wire;

// The newest version of a folder that holds one folder a version.
static int newestVersion(const QString& folder)
{
    // Names are compared as numbers, so 10 is newer than 9. A name that is no number counts as 0,
    // which is also the result for a missing or empty folder.
    int newest = 0;
    for (const QString& name : QDir(folder).entryList(QDir::Dirs | QDir::NoDotAndDotDot))
        newest = std::max(newest, name.toInt());
    return newest;
}

static std::shared_ptr<wire::ActivityCultureCodeMapping> mapping(int activity, const QString& desired,
                                                                 const QString& mapped)
{
    auto result = std::make_shared<wire::ActivityCultureCodeMapping>();
    result->ActivityID = activity;
    result->DesiredCultureCode = desired;
    result->MappedCultureCode = mapped;
    return result;
}

// Every culture of the package; British courses use the Australian ones.
static wire::List<std::shared_ptr<wire::ActivityCultureCodeMapping>> cultures(const QDir& package,
                                                                              int activity)
{
    wire::List<std::shared_ptr<wire::ActivityCultureCodeMapping>> mappings;
    const QString ending = ".Activity.xml";
    for (const QString& file : package.entryList({QString("%1.*%2").arg(activity).arg(ending)})) {
        // The part between the first two dots: "12.en_AU.Activity.xml" gives "en_AU". For that
        // culture two mappings result, en_AU to en_AU and en_GB to en_AU.
        const QString culture = file.section('.', 1, 1);
        mappings << mapping(activity, culture, culture);
        if (culture == u"en_AU")
            mappings << mapping(activity, "en_GB", culture);
    }
    return mappings;
}

// "1001_2" becomes activity 1001 in version 2; folders with other names, such as those of the
// frameworks, are passed over. Two versions of one activity give two entries.
wire::List<std::shared_ptr<wire::MobileActivity>> offered(const QString& folder)
{
    static const QRegularExpression name("^(\\d+)_(\\d+)$");
    QList<std::shared_ptr<wire::MobileActivity>> activities;
    for (const QFileInfo& package : QDir(folder).entryInfoList(QDir::Dirs)) {
        const auto match = name.match(package.fileName());
        if (!match.hasMatch())
            continue;
        auto activity = std::make_shared<wire::MobileActivity>();
        activity->ActivityID = match.captured(1).toInt();
        activity->MobileVersion = match.captured(2).toInt();
        activity->IsMobile = true;
        activity->IsNewFramework = true;
        activity->IsHtml = QFile::exists(package.filePath() + "/html/index.html");
        activity->CommonFrameworkVersion = newestVersion(folder + "/common");
        activity->VendorFrameworkVersion = newestVersion(folder + "/vendor");
        activity->MappedCultureCodeList = cultures(QDir(package.filePath()), activity->ActivityID);
        activities << activity;
    }
    return activities;
}

// Reads the questions from the catalogue of the package's version 1. The pattern needs the two
// attributes side by side in this order: questionid="q7" level="2" gives the ID "q7" and the level
// 2. A missing catalogue gives an empty list.
QList<QVariant> questions(const QString& folder, int activityId, const QString& culture)
{
    static const QRegularExpression question("questionid=\"(\\w+)\" level=\"(\\d)\"");
    QList<QVariant> found;
    const QString name = QString("%1/%2_1/%2.%3.Activity.xml").arg(folder).arg(activityId).arg(culture);
    const QString catalogue = QString::fromUtf8(files::readFile(name).value_or(QByteArray()));
    for (auto match = question.globalMatch(catalogue); match.hasNext();) {
        const auto entry = match.next();
        found << QVariantMap{{"ID", entry.captured(1)}, {"Level", entry.captured(2).toInt()}};
    }
    return found;
}

// The folder's files, under names that begin with the folder's own name where it is to be kept.
static std::optional<QByteArray> zipped(const QString& folder, const QString& prefix)
{
    // A missing folder gives nothing, while an empty one still gives an archive without entries.
    if (!QFileInfo(folder).isDir())
        return {};
    QTemporaryFile target;
    target.open();
    archive* writer = archive_write_new();
    archive_write_set_format_zip(writer);
    archive_write_set_options(writer, "hdrcharset=UTF-8");
    // The archive is written through the temporary file's own handle, and the file is deleted when
    // the function returns.
    archive_write_open_fd(writer, target.handle());
    QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        const QByteArray content = files::readFile(files.next()).value_or(QByteArray());
        // With the prefix "html/", the file js/a.js of the folder becomes "html/js/a.js".
        const QString name = prefix + QDir(folder).relativeFilePath(files.filePath());
        archive_entry* entry = archive_entry_new();
        archive_entry_set_pathname_utf8(entry, name.toUtf8());
        archive_entry_set_filetype(entry, AE_IFREG);
        archive_entry_set_perm(entry, 0644);
        // The size has to be known before the header is written, which is why the whole file is
        // read first.
        archive_entry_set_size(entry, content.size());
        archive_write_header(writer, entry);
        archive_write_data(writer, content.data(), content.size());
        archive_entry_free(entry);
    }
    // Freeing the writer also closes it and writes the directory at the archive's end, so it must
    // come before the reading. The writes moved the file's position, hence the return to the
    // start.
    archive_write_free(writer);
    target.seek(0);
    return target.readAll();
}

// Two kinds of path are understood. "common_v3.zip" is the folder common/3, zipped without a
// prefix. "1001/v1/html.zip" is the folder html of the package 1001_1, and "1001/v1/assets.swf" a
// file directly in it. Other paths give nothing.
std::optional<QByteArray> file(const QString& folder, const QString& path)
{
    static const QRegularExpression framework("^(common|vendor)_v(\\d+)\\.zip$");
    if (const auto match = framework.match(path); match.hasMatch())
        return zipped(folder + '/' + match.captured(1) + '/' + match.captured(2), "");

    static const QRegularExpression inPackage("^(\\d+)/v(\\d+)/([\\w.-]+)$");
    const auto match = inPackage.match(path);
    if (!match.hasMatch())
        return {};
    const QString package = QString("%1/%2_%3").arg(folder, match.captured(1), match.captured(2));
    const QString name = match.captured(3);
    // A name that ends in ".zip" stands for a folder of the package; cutting off four characters
    // gives the folder's name, which then begins each name in the archive.
    if (name.endsWith(".zip"))
        return zipped(package + '/' + name.chopped(4), name.chopped(4) + '/');
    const auto content = files::readFile(package + '/' + name);
    return content ? std::optional(*content) : std::nullopt;
}

} // namespace service::packages
