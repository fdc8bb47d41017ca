#include "platform/files/Unpacker.h"

#include "platform/files/Files.h"

#include <QDir>
#include <archive.h>
#include <archive_entry.h>
#include <filesystem>
#include <unistd.h>

namespace files {

void Unpacker::Closer::operator()(archive* opened) const
{
    archive_read_free(opened);
}

// Beside the target, so that moving is a mere renaming.
static QString stagingPattern(const QString& folder)
{
    makeFolder(QFileInfo(folder).path());
    return folder + Unpacker::stagingMark + "XXXXXX";
}

// The reader does not know an archive that is nothing but its own end.
static bool isEmptyArchive(const QString& file)
{
    constexpr qsizetype lengthOfEnd = 22;
    const auto content = QFileInfo(file).size() == lengthOfEnd ? readFile(file) : QByteArray();
    return content && content->startsWith("PK\5\6");
}

Unpacker::Unpacker(const QString& archiveFile, const QString& folder, Limits limits)
    : m_folder(QDir::cleanPath(folder))
    , m_staging(stagingPattern(m_folder))
    , m_archive(archive_read_new())
    , m_left(limits)
    , m_isEmpty(isEmptyArchive(archiveFile))
{
    archive_read_support_format_zip_seekable(m_archive.get());
    archive_read_set_options(m_archive.get(), "hdrcharset=UTF-8");
    constexpr size_t blockSize = 64 * 1024;
    if (!m_isEmpty &&
        archive_read_open_filename(m_archive.get(), QFile::encodeName(archiveFile), blockSize) != ARCHIVE_OK)
        m_end = Error{Error::Kind::Damaged, "The archive cannot be opened."};
    if (!m_staging.isValid())
        m_end = Error{Error::Kind::Unavailable, "There is no room to unpack: " + m_staging.errorString()};
}

Result<bool> Unpacker::step()
{
    if (m_end)
        return tl::unexpected(*m_end);
    archive_entry* entry = nullptr;
    const int state = m_isEmpty ? ARCHIVE_EOF : archive_read_next_header(m_archive.get(), &entry);
    if (state == ARCHIVE_EOF)
        return moveIntoPlace().map([] { return false; });
    // With a warning there is an entry that can at least be named.
    const auto path =
        state < ARCHIVE_WARN ? failure(Error::Kind::Damaged, "The archive is damaged.") : targetOf(entry);
    const auto result = path.and_then([&](const QString& target) -> Result<void> {
        if (state != ARCHIVE_OK)
            return failure(Error::Kind::Damaged, "The archive is damaged.");
        return unpackEntry(entry, target);
    });
    if (result)
        return true;
    if (result.error().kind != Error::Kind::Refused)
        m_end = result.error();
    return tl::unexpected(result.error());
}

Result<QString> Unpacker::targetOf(archive_entry* entry)
{
    const QString name = QString::fromUtf8(archive_entry_pathname_utf8(entry));
    const auto type = archive_entry_filetype(entry);
    if (--m_left.entries < 0)
        return failure(Error::Kind::TooLarge, "The archive has too many entries.");
    if (type != AE_IFREG && type != AE_IFDIR)
        return failure(Error::Kind::Refused,
                       QStringLiteral("The archive's entry \"%1\" is no file.").arg(name));
    // Some packers begin every name with a slash; it means a place in the folder all the same.
    QString place = name;
    while (place.startsWith('/'))
        place.remove(0, 1);
    return safeJoin(m_staging.path(), {}, place);
}

Result<void> Unpacker::unpackEntry(archive_entry* entry, const QString& path)
{
    // Files that the packer's system hid in its folders are of no use here.
    if (QString::fromUtf8(archive_entry_pathname_utf8(entry)).contains("/."))
        return {};
    const bool isFolder = archive_entry_filetype(entry) == AE_IFDIR;
    if (!makeFolder(isFolder ? path : QFileInfo(path).path()))
        return failure(Error::Kind::Unavailable, "There is no room to unpack.");
    return isFolder ? Result<void>() : writeData(path);
}

Result<void> Unpacker::writeData(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::WriteOnly, QFile::ReadOwner | QFile::WriteOwner))
        return failure(Error::Kind::Unavailable, "The file cannot be stored: " + file.errorString());
    std::array<char, 64 * 1024> block;
    while (const auto size = archive_read_data(m_archive.get(), block.data(), block.size())) {
        // A wrong checksum is only a warning to the reader, and a damaged file to us.
        if (size < 0)
            return failure(Error::Kind::Damaged, "The archive is damaged.");
        m_left.bytes -= size;
        if (m_left.bytes < 0)
            return failure(Error::Kind::TooLarge, "The archive's content is too large.");
        if (file.write(block.data(), size) != size)
            return failure(Error::Kind::Unavailable, "The file cannot be stored: " + file.errorString());
    }
    // Or the folder might be in its place after a power failure, and its files empty.
    if (!file.flush() || fsync(file.handle()) != 0)
        return failure(Error::Kind::Unavailable, "The file cannot be stored: " + file.errorString());
    return {};
}

// Folders that exist on both sides are merged; anything else gives way to what is new.
static void moveContent(const std::filesystem::path& from, const std::filesystem::path& to)
{
    namespace fs = std::filesystem;
    for (const auto& entry : fs::directory_iterator(from)) {
        const fs::path target = to / entry.path().filename();
        const bool bothFolders = entry.is_directory() && fs::is_directory(fs::symlink_status(target));
        if (bothFolders) {
            moveContent(entry.path(), target);
            continue;
        }
        if (entry.is_directory() || fs::is_directory(fs::symlink_status(target)))
            fs::remove_all(target);
        fs::rename(entry.path(), target);
    }
}

Result<void> Unpacker::moveIntoPlace()
{
    m_end = Error{Error::Kind::NotFound, "The archive is already unpacked."};
    const std::filesystem::path staging = m_staging.path().toStdString();
    const std::filesystem::path folder = m_folder.toStdString();
    try {
        if (std::filesystem::exists(folder))
            moveContent(staging, folder);
        else
            std::filesystem::rename(staging, folder);
    } catch (const std::filesystem::filesystem_error& error) {
        return failure(Error::Kind::Unavailable,
                       QString("The files cannot be put in place: ") + error.what());
    }
    return {};
}

Result<void> unpack(const QString& archiveFile, const QString& folder)
{
    Unpacker unpacker(archiveFile, folder);
    Result<bool> more = true;
    while (more && *more)
        more = unpacker.step();
    return more.map([](bool) {});
}

} // namespace files
