/*
 * Turns JSON from the data folder into values and records for the services. Arrays become
 * collections, and objects become records where the name of their member is known. valueOf() and
 * fill() call each other, so nesting of any depth is converted in one pass.
 */
#include "demo/service/Readable.h"
#include "Folders.h"

#include "app/Orvendel/Records.h"
#include "platform/files/Files.h"

#include <QJsonArray>
#include <QJsonDocument>

namespace service {

QString dataFolder()
{
    return QStringLiteral(DEMO_FOLDER "/service/data");
}

namespace wire = app::wire;

// The records that stand in members of these names, in answers and in course files.
static const QHash<QString, QString>& aliases()
{
    static const QHash<QString, QString> table = {
        {"ClassroomCourses", wire::MobileStudentClassroomCourse().alias()},
        {"MobileActivities", wire::MobileActivity().alias()},
        {"MappedCultureCodeList", wire::ActivityCultureCodeMapping().alias()},
        {"Tasks", wire::StudentTaskInformation().alias()},
        {"WeeklyStats", wire::WeeklyStatistics().alias()},
        {"Videos", wire::ActivityItemVideo().alias()},
        {"ScheduledChallengeInfoList", wire::EmberwingScheduledChallengeInfo().alias()},
        {"ProfileList", wire::Profile().alias()},
        {"Notifications", wire::Notification().alias()},
        {"Course", "AMFCourse"},
        {"UnitList", "Unit"},
        {"GroupList", "Group"},
        {"ItemList", "Item"},
    };
    return table;
}

Result<QJsonObject> readFile(const QString& path, const QString& address)
{
    auto content = files::readFile(path);
    if (!content)
        return tl::unexpected(content.error());
    QJsonParseError error;
    // The address is put in before parsing, so an error's offset counts in the changed text, not
    // in the file.
    const auto document = QJsonDocument::fromJson(content->replace("{service}", address.toUtf8()), &error);
    // This also refuses a file with an array at its top, for which the parser itself reports no
    // error.
    if (!document.isObject())
        return failure(Error::Kind::Damaged,
                       QString("%1, character %2: %3").arg(path).arg(error.offset).arg(error.errorString()));
    return document.object();
}

static QVariant listOf(const QJsonArray& array, const QString& member)
{
    amf::Collection list;
    // The items get the name of the list, so each object under "Tasks" becomes a record of that
    // kind.
    for (const QJsonValue& item : array)
        list.items << valueOf(item, member);
    return QVariant::fromValue(list);
}

QVariant valueOf(const QJsonValue& value, const QString& member)
{
    if (value.isArray())
        return listOf(value.toArray(), member);
    if (value.isObject() && aliases().contains(member)) {
        const amf::RecordPointer record = amf::makeRecord(aliases()[member]);
        fill(*record, value.toObject());
        return amf::toValue(record);
    }
    // JSON has one type for numbers. 3.0 passes and goes out as the int 3; for 2.5, toInt() gives
    // 0, the two differ, and the number keeps its fraction.
    if (value.isDouble() && value.toDouble() == value.toInt())
        return value.toInt();
    return value.toVariant();
}

void fill(amf::Record& record, const QJsonObject& members)
{
    for (auto member = members.begin(); member != members.end(); ++member)
        record.setMember(member.key(), valueOf(member.value(), member.key()));
}

} // namespace service
