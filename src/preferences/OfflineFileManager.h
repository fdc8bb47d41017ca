#pragma once

#include "preferences/IFileManager.h"

namespace preferences {

class OfflineFileManager : public IFileManager
{
public:
    // The root is relative to the folder that the device gives the application, and ends with "/".
    explicit OfflineFileManager(const QString& applicationStorage, const QString& root = {});

    void setRootPath(const QString& root) override { m_root = root; }
    bool checkFile(const QString& folder, const QString& name) const override;
    bool removeFile(const QString& folder, const QString& name) override;
    bool removeFolder(const QString& folder, const QString& name, bool recursive = false) override;
    bool storeData(const QString& folder, const QString& name, const QVariant& value) override;
    QVariant retrieveData(const QString& folder, const QString& name) const override;
    bool putAside(const QString& folder, const QString& name) override;
    double diskSpace() const override;

private:
    // Empty when the path leads out of the root.
    QString path(const QString& folder, const QString& name) const;

    QString m_storage;
    QString m_root;
};

} // namespace preferences
