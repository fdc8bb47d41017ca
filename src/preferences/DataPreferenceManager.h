/*
 * Declares the store of preferences that works through a file manager it does not own.
 */
#pragma once

#include "preferences/IUserPreferences.h"

namespace preferences {

class IFileManager;

class DataPreferenceManager : public IUserPreferences
{
public:
    explicit DataPreferenceManager(IFileManager& files);
    ~DataPreferenceManager() override;

    void prepare(const QString& fileName, const QString& folder) override;
    QVariant getPreference(const QString& key) const override;
    void setPreference(const QString& key, const QVariant& value, Write write = Write::Now) override;
    void storePreference() override;
    void removePreference() override;
    void cleanUp() override;

private:
    // The file name doubles as the mark of an open store; cleanUp empties it.
    bool isPrepared() const { return !m_fileName.isEmpty(); }

    // Must outlive this object, whose destructor may still write through it.
    IFileManager& m_files;
    QString m_fileName;
    QString m_folder;
    QVariantMap m_values;
    bool m_isChanged = false;
    // The file exists but held no map; it is put aside before the next write.
    bool m_isFileUnreadable = false;
};

} // namespace preferences
