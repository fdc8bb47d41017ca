#pragma once

#include <QString>

namespace preferences {

// How packages lie on the device: each version of an activity in a folder of its own below the base address.
// Without a base the addresses are paths below the storage root. The activity file and the asset library are
// the same for every locale of a version; the question list and the questions are the locale's own.
class MobileActivityDataLocation
{
public:
    explicit MobileActivityDataLocation(const QString& base = {});

    // Both end in "/"; the second lies in the first and holds the questions of one locale.
    static QString packageFolder(int activityId, int version);
    static QString questionFolder(const QString& locale);

    QString guidListURL(int activityId, const QString& locale, int version) const;
    QString questionURL(int activityId, const QString& locale, const QString& guid, int version) const;
    QString specURL(int activityId, const QString& locale, int version) const;
    QString assetsURL(int activityId, const QString& locale, int version) const;

    QString guidListFilename(int activityId, const QString& locale) const;
    QString questionFilename(int activityId, const QString& locale, const QString& guid) const;
    QString specFilename(int activityId, const QString& locale) const;
    QString assetsFilename(int activityId, const QString& locale) const;

private:
    QString folder(int activityId, int version) const { return m_base + packageFolder(activityId, version); }

    QString m_base;
};

} // namespace preferences
