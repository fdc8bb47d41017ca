#pragma once

#include "preferences/IActivityDataLocation.h"

namespace preferences {

// Each version of an activity lies in a folder of its own below the base address.
class MobileActivityDataLocation : public IActivityDataLocation
{
public:
    explicit MobileActivityDataLocation(const QString& base = {});

    QString guidListURL(int activityId, const QString& locale, int version) const override;
    QString questionURL(int activityId, const QString& locale, const QString& guid,
                        int version) const override;
    QString specURL(int activityId, const QString& locale, int version) const override;
    QString assetsURL(int activityId, const QString& locale, int version) const override;
    QString swfUrl(int, const QString&) const override { return {}; }

    QString guidListFilename(int activityId, const QString& locale) const override;
    QString questionFilename(int activityId, const QString& locale, const QString& guid) const override;
    QString specFilename(int activityId, const QString& locale) const override;
    QString assetsFilename(int activityId, const QString& locale) const override;
    QString swfFilename(int, const QString&) const override { return {}; }

private:
    QString folder(int activityId, int version) const;

    QString m_base;
};

} // namespace preferences
