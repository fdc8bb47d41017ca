#pragma once

#include "platform/values/Result.h"

#include <QTemporaryDir>
#include <memory>

struct archive;
struct archive_entry;

namespace files {

// Unpacks a zip archive one entry at a time, so that the caller can spread the work over turns of the event
// loop. The entries gather in a folder beside the target and move there together after the last one.
class Unpacker
{
public:
    // Stands after the folder's name in that of the one beside it.
    static inline const QString stagingMark = QStringLiteral(".unpacking-");

    // Against archives that are tiny on the wire and fill the device.
    struct Limits
    {
        qint64 bytes = 1024 * 1024 * 1024;
        int entries = 50'000;
    };

    Unpacker(const QString& archiveFile, const QString& folder, Limits limits);
    Unpacker(const QString& archiveFile, const QString& folder)
        : Unpacker(archiveFile, folder, Limits())
    {
    }

    // Handles the next entry; false once everything is in place. An entry of kind Refused (its name leads
    // outside, or it is a link) is named by the error; the caller may go on without it. After any other error
    // the rest cannot be had.
    Result<bool> step();

private:
    Result<QString> targetOf(archive_entry* entry);
    Result<void> unpackEntry(archive_entry* entry, const QString& path);
    Result<void> writeData(const QString& path);
    Result<void> moveIntoPlace();

    struct Closer
    {
        void operator()(archive* opened) const;
    };

    QString m_folder;
    QTemporaryDir m_staging;
    std::unique_ptr<archive, Closer> m_archive;
    Limits m_left;
    bool m_isEmpty;
    std::optional<Error> m_end;
};

// Unpacks the whole archive or nothing.
Result<void> unpack(const QString& archiveFile, const QString& folder);

} // namespace files
