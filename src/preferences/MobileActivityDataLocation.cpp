/*
 * Builds the names and addresses of an activity's files from its number, version and locale. Each
 * address is the base, the package folder and a file name; questions have a locale folder in
 * between. Nothing here touches the disk.
 */
#include "preferences/MobileActivityDataLocation.h"

#include "platform/files/Files.h"

namespace preferences {

// No separator is added after the base, so one that is not empty has to bring its own "/".
MobileActivityDataLocation::MobileActivityDataLocation(const QString& base)
    : m_base(base)
{
}

QString MobileActivityDataLocation::packageFolder(int activityId, int version)
{
    // Activity 12 in version 3 gives "12_3/".
    return QString("%1_%2/").arg(activityId).arg(version);
}

QString MobileActivityDataLocation::questionFolder(const QString& locale)
{
    // The locale becomes a folder name, so it is made fit for one first.
    return files::safeName(locale) + '/';
}

QString MobileActivityDataLocation::guidListURL(int activityId, const QString& locale, int version) const
{
    return folder(activityId, version) + guidListFilename(activityId, locale);
}

QString MobileActivityDataLocation::questionURL(int activityId, const QString& locale, const QString& guid,
                                                int version) const
{
    return folder(activityId, version) + questionFolder(locale) + questionFilename(activityId, locale, guid);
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

// The name is the same in every locale; only the locale folder in questionURL keeps translations
// of one question apart.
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
