#pragma once

#include "app/Orvendel/Records.h"
#include "platform/values/Result.h"

#include <QJsonObject>
#include <QSet>
#include <map>

namespace service {

namespace wire = app::wire;

// What a call to the services met.
enum class Session { Valid, Taken, Expired, Unknown };

// One sample school: its students and classes as read from the data files, and what the students have done
// since, kept in memory. Knows the calls of the services, and nothing of how they travel.
class School
{
public:
    // Reads school.json of the data folder; the address goes into the addresses that answers hold.
    static Result<School> open(const QString& dataFolder, const QString& packages, const QString& address);

    Session session(const QString& token) const;
    // Ends the student's session, as a sign-in elsewhere or a long pause does.
    void endSession(const QString& userName, Session how);

    // A finished assessment is no longer offered to the student.
    void finishAssessment(const QString& token, int scheduledChallengeId);

    // Won in a live match.
    void addPoints(const QString& token, int points);

    // The finished attempts in the order in which they came, each as "mia: 1001 of class 201, course 31: ++-+".
    QStringList attempts() const { return m_register; }

    // The next synchronisation asks to have these items again after so many hours.
    void retryLater(const QStringList& items, double hours);

    std::shared_ptr<wire::MobileFastLoginResponse> signIn(const wire::MobileFastLoginRequest& request);
    std::shared_ptr<wire::GetMobileInitialisationDataResponse>
    initialisationData(const wire::GetMobileInitialisationDataRequest& request);
    std::shared_ptr<wire::RefreshDataResponse> refreshData(const wire::RefreshDataRequest& request);
    std::shared_ptr<wire::EmberwingGetUserScheduledChallengeListResponse>
    scheduledChallenges(const wire::EmberwingGetUserScheduledChallengeListRequest& request);
    std::shared_ptr<wire::ActivityInfoResponse> activityInfo(const wire::ActivityInfoRequest& request);
    std::shared_ptr<wire::TestCollectionInfoResponse>
    testCollectionInfo(const wire::TestCollectionInfoRequest& request);
    std::shared_ptr<wire::ServiceResponseBase>
    submitActivityAnswer(const wire::ActivityAnswerRequest& request);
    std::shared_ptr<wire::ServiceResponseBase>
    submitTestCollectionAnswer(const wire::TestCollectionAnswerRequest& request);
    std::shared_ptr<wire::CompleteActivityResponse>
    completeActivity(const wire::CompleteActivityRequest& request);
    std::shared_ptr<wire::CompleteTestCollectionResponse>
    completeTestCollection(const wire::CompleteTestCollectionRequest& request);
    std::shared_ptr<wire::SynchronizeOfflineMobileActivitiesResponse>
    synchronize(const wire::SynchronizeOfflineMobileActivitiesRequest& request);

private:
    using ActivityAnswers = wire::List<std::shared_ptr<wire::ActivityAnswer>>;
    using TestAnswers = wire::List<std::shared_ptr<wire::TestAnswer>>;

    struct Student
    {
        QJsonObject data;
        QStringList tokens; // the newest last; only that one counts
        Session state = Session::Unknown;
        QList<int> finishedTasks;
        QList<int> finishedAssessments;
        std::map<int, std::shared_ptr<wire::StudentActivityResult>> activityResults; // by activity
        std::map<int, std::shared_ptr<wire::StudentTestResult>> testResults;         // by test
        std::map<int, ActivityAnswers> openActivities;
        std::map<int, TestAnswers> openTests;
        int weeklyPoints = 0;
        QSet<QString> countedItems; // ids of the completed attempts that came with a synchronisation
    };

    Student& studentOf(const wire::ServiceRequestBase& request);
    QJsonObject classOf(int classroomId) const;
    void fillClassData(wire::RefreshDataResponse& response, const Student& student, int classroomId) const;
    std::shared_ptr<wire::TestInfoResponse> testActivityInfo(const wire::TestActivityInfo& activity,
                                                             const TestAnswers& answers) const;
    int questionsPerActivity(qsizetype activities) const;
    // Record a finished attempt and give the credits that it earns.
    template <typename Attempt>
    int finishActivity(Student& student, const Attempt& attempt);
    template <typename Attempt>
    int finishTest(Student& student, const Attempt& attempt);
    template <typename Results, typename Attempt, typename Answers>
    int finish(Student& student, Results& results, const Attempt& attempt, int id, const Answers& answers);

    QString m_packages;
    QJsonObject m_data;
    std::map<QString, Student> m_students; // by user name in lower case
    QStringList m_register;
    QStringList m_itemsToRetry;
    double m_hoursToRetryAfter = 0;
};

} // namespace service
