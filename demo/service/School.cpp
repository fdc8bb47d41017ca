/*
 * Answers the calls for sign-in, start data, refreshes and challenges from school.json, which is
 * read once, and from what has changed since. A sign-in gives the student a token, and later
 * requests find the student by it. Changes stay in memory, on the Student entries, and are laid
 * over the file's data when an answer is built. The class takes no lock, so whoever shares a
 * school between threads has to hold one around each call.
 */
#include "demo/service/School.h"

#include "demo/service/Packages.h"
#include "demo/service/Readable.h"

#include <QJsonArray>
#include <QUuid>

namespace service {

Result<School> School::open(const QString& dataFolder, const QString& packages, const QString& address)
{
    return readFile(dataFolder + "/school.json", address).map([&](const QJsonObject& data) {
        School school;
        school.m_packages = packages;
        school.m_data = data;
        for (const QJsonValue& entry : data["students"].toArray()) {
            // The key is in lower case, and the other lookups by name lower theirs too, so "Mia"
            // and "mia" are one student.
            Student& student = school.m_students[entry["Username"].toString().toLower()];
            student.data = entry.toObject();
            // Kept apart from the JSON because it grows with attempts and live matches. A missing
            // value counts as 0.
            student.weeklyPoints = entry["initialisation"]["WeeklyStats"]["WeeklyPoints"].toInt();
            for (const QJsonValue& result : entry["activityResults"].toArray())
                student.activityResults[result["ActivityID"].toInt()] =
                    recordOf<wire::StudentActivityResult>(result.toObject());
            for (const QJsonValue& result : entry["testResults"].toArray())
                student.testResults[result["ID"].toInt()] =
                    recordOf<wire::StudentTestResult>(result.toObject());
        }
        return school;
    });
}

Session School::session(const QString& token) const
{
    for (const auto& [name, student] : m_students) {
        // With the tokens a and b, in this order, a is Taken and b gives the student's state. An
        // empty token is Unknown.
        if (!token.isEmpty() && student.tokens.contains(token))
            return student.tokens.last() == token ? student.state : Session::Taken;
    }
    return Session::Unknown;
}

void School::endSession(const QString& userName, Session how)
{
    // at() throws for a name that the school does not have.
    m_students.at(userName.toLower()).state = how;
}

void School::retryLater(const QStringList& items, double hours)
{
    m_itemsToRetry = items;
    m_hoursToRetryAfter = hours;
}

std::shared_ptr<wire::MobileFastLoginResponse> School::signIn(const wire::MobileFastLoginRequest& request)
{
    auto response = std::make_shared<wire::MobileFastLoginResponse>();
    const auto found = m_students.find(request.Username.toLower());
    // An unknown name and a wrong password get the same answer, with an empty list of profiles.
    if (found == m_students.end() || found->second.data["Password"].toString() != request.Password) {
        response->ErrorCode = wire::MobileFastLoginResponse::WrongCredentials;
        response->ProfileList = QList<std::shared_ptr<wire::Profile>>();
        return response;
    }
    Student& student = found->second;
    // Older tokens stay in the list, so a device that still uses one hears that its session was
    // taken, not that it is unknown.
    student.tokens << QUuid::createUuid().toString(QUuid::WithoutBraces);
    student.state = Session::Valid;
    fill(*response, student.data["signIn"].toObject());
    // Set after the fill, so that the new token stands even if the file names one.
    response->AuthToken = student.tokens.last();
    return response;
}

School::Student& School::studentOf(const wire::ServiceRequestBase& request)
{
    for (auto& [name, student] : m_students) {
        if (!student.tokens.isEmpty() && student.tokens.last() == request.UserAuthToken)
            return student;
    }
    // Calls come here only with a valid session.
    throw std::logic_error("no student has this token");
}

QJsonObject School::classOf(int classroomId) const
{
    const QJsonArray classes = m_data["classes"].toArray();
    for (const QJsonValue& entry : classes) {
        if (entry["ClassroomId"].toInt() == classroomId)
            return entry.toObject();
    }
    // An id that no class has falls back to the first class, and to an empty object when there are
    // no classes.
    return classes.first().toObject();
}

// Sets the parts of an answer that depend on the student's progress. It replaces what earlier
// fills put there, so it has to come after them.
void School::fillClassData(wire::RefreshDataResponse& response, const Student& student, int classroomId) const
{
    const QJsonObject classroom = classOf(classroomId);
    response.VeltranoCertificateItems = QList<QVariant>();
    response.WeeklyStats = std::make_shared<wire::WeeklyStatistics>();
    response.WeeklyStats->WeeklyPoints = student.weeklyPoints;
    response.setMember("Tasks", valueOf(classroom["Tasks"].toArray(), "Tasks"));
    // The tasks are made afresh from the class's data for each answer, then thinned by those
    // finished since. The data itself stays as it was read.
    response.Tasks.removeIf(
        [&](const auto& task) { return student.finishedTasks.contains(task->StudentTaskID); });
    response.Results = std::make_shared<wire::Result>();
    response.Results->Activities = QList<std::shared_ptr<wire::StudentActivityResult>>();
    // The lists share the result records with the student; they are not copies.
    for (const auto& [id, result] : student.activityResults)
        response.Results->Activities << result;
    response.Results->Tests = QList<std::shared_ptr<wire::StudentTestResult>>();
    for (const auto& [id, result] : student.testResults)
        response.Results->Tests << result;
}

std::shared_ptr<wire::GetMobileInitialisationDataResponse>
School::initialisationData(const wire::GetMobileInitialisationDataRequest& request)
{
    const Student& student = studentOf(request);
    // Three layers, where the later one wins: what is common to the school, the student's own data
    // from the file, then the classes and the current progress.
    auto response = recordOf<wire::GetMobileInitialisationDataResponse>(m_data["common"].toObject());
    fill(*response, student.data["initialisation"].toObject());
    response->ClassroomCourses = QList<std::shared_ptr<wire::MobileStudentClassroomCourse>>();
    for (const QJsonValue& id : student.data["classes"].toArray()) {
        auto classroom = recordOf<wire::MobileStudentClassroomCourse>(classOf(id.toInt()));
        classroom->MobileActivities = packages::offered(m_packages);
        response->ClassroomCourses << classroom;
    }
    // A class counts only if the student is in it. With the classes 201 and 202, a request for 202
    // gets 202, and one for 0 gets 201.
    const bool isListed = student.data["classes"].toArray().contains(request.ClassroomID);
    fillClassData(*response, student, isListed ? request.ClassroomID : student.data["classes"][0].toInt());
    return response;
}

std::shared_ptr<wire::RefreshDataResponse> School::refreshData(const wire::RefreshDataRequest& request)
{
    auto response = std::make_shared<wire::RefreshDataResponse>();
    fillClassData(*response, studentOf(request), request.ClassroomID);
    return response;
}

void School::finishAssessment(const QString& token, int scheduledChallengeId)
{
    for (auto& [name, student] : m_students) {
        // Matches older tokens too, so a result still reaches its student after a sign-in
        // elsewhere. An unknown token changes nothing.
        if (student.tokens.contains(token))
            student.finishedAssessments << scheduledChallengeId;
    }
}

void School::addPoints(const QString& token, int points)
{
    for (auto& [name, student] : m_students) {
        if (student.tokens.contains(token))
            student.weeklyPoints += points;
    }
}

std::shared_ptr<wire::EmberwingGetUserScheduledChallengeListResponse>
School::scheduledChallenges(const wire::EmberwingGetUserScheduledChallengeListRequest& request)
{
    auto response = std::make_shared<wire::EmberwingGetUserScheduledChallengeListResponse>();
    const QString member = "ScheduledChallengeInfoList";
    const QList<int> finished = studentOf(request).finishedAssessments;
    QJsonArray open;
    // Filtered while still JSON, so that records are made just for the assessments that remain
    // open.
    for (const QJsonValue& assessment : classOf(request.ClassroomID)[member].toArray()) {
        if (!finished.contains(assessment["ScheduledChallengeId"].toInt()))
            open << assessment;
    }
    response->setMember(member, valueOf(open, member));
    response->Success = true;
    return response;
}

} // namespace service
