#pragma once

#include "preferences/IActivityDataLocation.h"

namespace preferences {

// How packages lie on the device: each version of an activity in a folder of its own below the base address.
// Without a base the addresses are paths below the storage root.
class MobileActivityDataLocation : public IActivityDataLocation
{
public:
    explicit MobileActivityDataLocation(const QString& base = {});

    // Both end in "/"; the second lies in the first and holds the questions of one locale.
    static QString packageFolder(int activityId, int version);
    static QString questionFolder(const QString& locale);

    QString guidListURL(int activityId, const QString& locale, int version) const override;
    QString questionURL(int activityId, const QString& locale, const QString& guid,
                        int version) const override;
    QString specURL(int activityId, const QString& locale, int version) const override;
    QString assetsURL(int activityId, const QString& locale, int version) const override;

    QString guidListFilename(int activityId, const QString& locale) const override;
    QString questionFilename(int activityId, const QString& locale, const QString& guid) const override;
    QString specFilename(int activityId, const QString& locale) const override;
    QString assetsFilename(int activityId, const QString& locale) const override;

private:
    QString folder(int activityId, int version) const { return m_base + packageFolder(activityId, version); }

    QString m_base;
};

} // namespace preferences
