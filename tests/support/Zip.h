/*
 * Writes a list of entries into a temporary file with libarchive and returns the finished zip as
 * bytes. Names and link targets go in as given, so an entry may also point outside the folder it
 * is unpacked to.
 */
#pragma once

#include <QFile>
#include <QTemporaryFile>
#include <archive.h>
#include <archive_entry.h>

struct ZipEntry
{
    QString name; // a folder when it ends in "/"
    QByteArray content = {};
    QString linkTo = {};
};

// The bytes of a zip archive with these entries, harmless or not.
inline QByteArray zip(const QList<ZipEntry>& entries)
{
    QTemporaryFile file;
    file.open();
    archive* writer = archive_write_new();
    archive_write_set_format_zip(writer);
    archive_write_set_options(writer, "hdrcharset=UTF-8");
    archive_write_open_fd(writer, file.handle());
    for (const auto& [name, content, linkTo] : entries) {
        archive_entry* entry = archive_entry_new();
        archive_entry_set_pathname_utf8(entry, name.toUtf8());
        archive_entry_set_filetype(entry, name.endsWith('/') ? AE_IFDIR : AE_IFREG);
        archive_entry_set_perm(entry, 0755);
        // A target makes the entry a symbolic link, whatever its name ends in.
        if (linkTo.isEmpty()) {
            archive_entry_set_size(entry, content.size());
        } else {
            archive_entry_set_filetype(entry, AE_IFLNK);
            archive_entry_set_symlink_utf8(entry, linkTo.toUtf8());
        }
        archive_write_header(writer, entry);
        archive_write_data(writer, content.data(), content.size());
        archive_entry_free(entry);
    }
    // Freeing the writer also closes the archive, which writes the zip's closing directory. Bytes
    // read before this would be cut short.
    archive_write_free(writer);
    file.seek(0);
    return file.readAll();
}
