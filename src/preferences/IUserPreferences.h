#pragma once

#include <QString>
#include <QVariant>

namespace preferences {

// Settings and cached service data by key, kept in one file. Values are copies: what is read as a list or map
// and then changed must be set again.
class IUserPreferences
{
public:
    enum class Write { Now, Later };

    virtual ~IUserPreferences() = default;

    // Reads the file; until then reads give nothing and changes are ignored.
    virtual void prepare(const QString& fileName, const QString& folder) = 0;
    virtual QVariant getPreference(const QString& key) const = 0;
    virtual void setPreference(const QString& key, const QVariant& value, Write write = Write::Now) = 0;
    // Writes what was changed with Write::Later.
    virtual void storePreference() = 0;
    // Removes the file; the values stay in memory and come back with the next change.
    virtual void removePreference() = 0;
    // Writes and ends the store.
    virtual void cleanUp() = 0;
};

} // namespace preferences
