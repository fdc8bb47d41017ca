/*
 * Keeps one file of settings in memory as a map. After prepare has read it, reads are answered
 * from the map, and changes mark it as changed until storePreference writes it out whole.
 * Destruction goes through cleanUp, so changes made with Write::Later are still written.
 */
#include "preferences/DataPreferenceManager.h"

#include "platform/amf/Value.h"
#include "platform/files/Files.h"
#include "preferences/IFileManager.h"

namespace preferences {

DataPreferenceManager::DataPreferenceManager(IFileManager& files)
    : m_files(files)
{
}

DataPreferenceManager::~DataPreferenceManager()
{
    cleanUp();
}

void DataPreferenceManager::prepare(const QString& fileName, const QString& folder)
{
    // Named after the user, so whatever the name holds must stay one file of this folder.
    m_fileName = files::safeName(fileName);
    m_folder = folder;
    m_isChanged = false;
    const QVariant stored = m_files.retrieveData(m_folder, m_fileName);
    m_values = stored.toMap();
    // Reading gives nothing both for a missing file and for a damaged one; only a file that is
    // there counts as unreadable.
    m_isFileUnreadable = stored.typeId() != QMetaType::QVariantMap && m_files.checkFile(m_folder, m_fileName);
}

QVariant DataPreferenceManager::getPreference(const QString& key) const
{
    return m_values.value(key);
}

void DataPreferenceManager::setPreference(const QString& key, const QVariant& value, Write write)
{
    if (!isPrepared() || key.isNull())
        return;
    m_values.insert(key, value);
    m_isChanged = true;
    if (write == Write::Now)
        storePreference();
}

void DataPreferenceManager::storePreference()
{
    if (!m_isChanged)
        return;
    // Once the file has been put aside the flag is off, so later writes do not move the good file
    // away.
    if (m_isFileUnreadable)
        m_isFileUnreadable = !m_files.putAside(m_folder, m_fileName);
    // After a failed write the next one tries again with everything.
    const QVariant values = QVariant::fromValue(amf::Dictionary{m_values});
    m_isChanged = !m_files.storeData(m_folder, m_fileName, values);
}

void DataPreferenceManager::removePreference()
{
    if (!isPrepared())
        return;
    m_files.removeFile(m_folder, m_fileName);
    // Otherwise cleanUp would write the removed file again.
    m_isChanged = false;
}

void DataPreferenceManager::cleanUp()
{
    // Has to come first, as it needs the values and the file name.
    storePreference();
    m_values.clear();
    m_fileName.clear();
    m_isChanged = false;
}

} // namespace preferences
