#include "preferences/MobileActivityDataLocation.h"

#include "platform/files/Files.h"

namespace preferences {

MobileActivityDataLocation::MobileActivityDataLocation(const QString& base)
    : m_base(base)
{
}

QString MobileActivityDataLocation::folder(int activityId, int version) const
{
    return QString("%1%2_%3/").arg(m_base).arg(activityId).arg(version);
}

QString MobileActivityDataLocation::guidListURL(int activityId, const QString& locale, int version) const
{
    return folder(activityId, version) + guidListFilename(activityId, locale);
}

QString MobileActivityDataLocation::questionURL(int activityId, const QString& locale, const QString& guid,
                                                int version) const
{
    return folder(activityId, version) + files::safeName(locale) + '/' +
           questionFilename(activityId, locale, guid);
}

QString MobileActivityDataLocation::specURL(int activityId, const QString& locale, int version) const
{
    return folder(activityId, version) + specFilename(activityId, locale);
}

QString MobileActivityDataLocation::assetsURL(int activityId, const QString& locale, int version) const
{
    return folder(activityId, version) + assetsFilename(activityId, locale);
}

QString MobileActivityDataLocation::guidListFilename(int activityId, const QString& locale) const
{
    return QString::number(activityId) + '.' + files::safeName(locale) + ".Activity.xml";
}

QString MobileActivityDataLocation::questionFilename(int, const QString&, const QString& guid) const
{
    return files::safeName(guid) + ".QuestionXML.xml";
}

QString MobileActivityDataLocation::specFilename(int activityId, const QString&) const
{
    return QString::number(activityId) + ".act";
}

QString MobileActivityDataLocation::assetsFilename(int, const QString&) const
{
    return "assets.swf";
}

} // namespace preferences
