#pragma once

#include <QString>
#include <QVariant>

namespace preferences {

// Files below the application's folder. A path that leads out of the folder is never touched.
class IFileManager
{
public:
    virtual ~IFileManager() = default;

    virtual void setRootPath(const QString& root) = 0;

    // Whether a file or folder is there.
    virtual bool checkFile(const QString& folder, const QString& name) const = 0;

    // Both tell whether anything is still there afterwards.
    virtual bool removeFile(const QString& folder, const QString& name) = 0;
    virtual bool removeFolder(const QString& folder, const QString& name, bool recursive = false) = 0;

    // One value in a file. A failed write leaves the former file whole and gives false; reading gives nothing
    // for a missing file and for one that cannot be understood.
    virtual bool storeData(const QString& folder, const QString& name, const QVariant& value) = 0;
    virtual QVariant retrieveData(const QString& folder, const QString& name) const = 0;

    // Keeps a file that cannot be understood beside its successor, with ".bad" after its name.
    virtual bool putAside(const QString& folder, const QString& name) = 0;

    // Free bytes for the application's files.
    virtual double diskSpace() const = 0;
};

} // namespace preferences
