#pragma once

#include <QString>

namespace preferences {

// Addresses and names of a downloaded activity's files. The activity file and the asset library are the same
// for every locale of a version; the question list and the questions are the locale's own.
class IActivityDataLocation
{
public:
    virtual ~IActivityDataLocation() = default;

    virtual QString guidListURL(int activityId, const QString& locale, int version) const = 0;
    virtual QString questionURL(int activityId, const QString& locale, const QString& guid,
                                int version) const = 0;
    virtual QString specURL(int activityId, const QString& locale, int version) const = 0;
    virtual QString assetsURL(int activityId, const QString& locale, int version) const = 0;

    virtual QString guidListFilename(int activityId, const QString& locale) const = 0;
    virtual QString questionFilename(int activityId, const QString& locale, const QString& guid) const = 0;
    virtual QString specFilename(int activityId, const QString& locale) const = 0;
    virtual QString assetsFilename(int activityId, const QString& locale) const = 0;
};

} // namespace preferences
