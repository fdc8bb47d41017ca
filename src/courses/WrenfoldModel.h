#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "courses/AssetsUtils.h"
#include "courses/CourseIndex.h"

namespace courses {

// The central model of the student area: the class on the screen with its course, downloads, tasks,
// assessments and results. One for each sign-in. It hears of everything by actions and asks for data by
// actions; views, the player and the download queue read it directly.
class WrenfoldModel : public app::ComponentBaseClass
{
public:
    // Without the utility no activity needs a download.
    WrenfoldModel(app::Commander& commander, std::shared_ptr<AssetsUtils> assets);

    // Settings; none, false or 0 before the configuration is there.
    void setServiceConfig(const std::shared_ptr<app::CourseServiceConfigs>& config) { m_config = config; }
    std::shared_ptr<app::CourseServiceConfigs> serviceConfig() const { return m_config; }
    bool hasInternet() const { return m_config && m_config->hasInternet; }
    bool isSSO() const { return m_config && m_config->isSSO; }
    bool isOffline() const { return m_config && m_config->isOffline; }
    QString authToken() const { return m_config ? m_config->authToken : QString(); }
    app::PreferencesPointer userPref() const { return m_config ? m_config->userPref : nullptr; }
    app::PreferencesPointer devicePref() const { return m_config ? m_config->devicePref : nullptr; }
    QVariantList maxQuestionRules() const;
    int YearGroupEnum() const;
    std::shared_ptr<AssetsUtils> assetsUtil() const { return m_assets; }

    // The class and its course.
    // The one that was asked for, whose data may still be on their way; -1 before the first, 0 on the way
    // online.
    int currentClassID() const { return m_classId; }
    int currentCourseID() const { return m_courseId; }
    CourseNode currentCourse() const { return m_course; }
    bool courseDataReady() const { return m_hasIndex; }
    // It could not be loaded, or the student's data never came: nothing is shown in its place.
    bool isCourseMissing() const { return m_isCourseMissing || m_classId < 0; }
    QString currentCourseURL() const;
    // The rows of the course lists, empty until the class's data have arrived.
    const CourseNodes& currentTopicActivityList() const { return m_index.shownRows; }
    const CourseNodes& currentClassHiddenList() const { return m_index.hiddenRows; }
    const QMap<QString, ActivityPointer>& currentClassActivityDic() const { return m_index.activities; }
    const QHash<int, TopicPointer>& currentClassTopicDic() const { return m_index.topics; }
    QStringList getActivityCultureCodes(int activityId) const { return m_index.cultures.value(activityId); }
    static QString getActivityUniqueName(int activityId, const QString& cultureCode)
    {
        return ActivityDataMergeInfo::keyOf(activityId, cultureCode);
    }

    // Downloads. The badge of the header counts the packages that the class still needs.
    int totalDownloadNo() const { return m_totalDownloadNo; }
    // Marks the activity's rows as being downloaded, or not any more. Null when the class has no such row.
    ActivityPointer showDownloadingActivity(int activityId, const QString& cultureCode,
                                            bool downloading = true);
    enum class Downloaded { Yes, StillMissing, NotInClass };
    // A download has ended, well or badly: looks at the package's files again.
    Downloaded showDownloadedActivity(int activityId, const QString& mappedCultureCode);
    QList<app::FileEntry> getActDownloadFiles(const ActivityPackage& package) const;
    // The player missed a file of the activity and removed its package.
    void reDownloadedActivity(int activityId);

    // Tasks that the teacher has set, and the assessments of the class.
    int classTaskCount() const { return m_taskCounts.inCourse; }
    int mobileTaskCount() const { return m_taskCounts.mobile; }
    int downloadTaskCount() const { return m_taskCounts.downloaded; }
    const Assessments& assessmentList() const { return m_assessments; }
    int assessmentCount() const { return int(m_assessments.size()); }
    bool hasHtmlAssessment() const; // one whose row can be pressed
    // New since the student last closed them; the course view sets these back.
    bool taskChanged = true;
    bool assessmentChanged = true;

    // Not while the class is loaded or refreshed: its tasks and assessments come one after the other.
    bool isClassComplete() const { return m_isClassDataReady && (m_isAssessmentReady || isOffline()); }

    WeeklyStatisticsPointer WeeklyStats() const { return m_weeklyStats; }

    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;
    void registerTestCommanderActions(app::Commander& commander) override;

private:
    // The road of a class to the screen.
    void mobileInitDataReady(int themeId, const QVariantList& certificates,
                             const WeeklyStatisticsPointer& weeklyStats);
    void updateClassDataResult(int classroomId, const QString& courseUrl, int courseId,
                               const QVariantList& certificates, const WeeklyStatisticsPointer& weeklyStats,
                               const ActivityResults& activityResults, const TestResults& testResults,
                               const Tasks& tasks);
    void onLoadCourseUpdate(const CourseNode& course, const QString& courseUrl, int courseId);
    void updateCurrentClassDisplay(int classroomId, const QVariantList& excludedUnitIds,
                                   const MobileActivities& mobileActivities,
                                   const ActivityResults& activityResults, const TestResults& testResults,
                                   const Tasks& tasks);
    void setCurrentClass(int classroomId, int courseId);
    void showCourseViewWithData(bool reset = false);
    void resetClassData(int classroomId, const QString& courseUrl, int courseId);
    void clearCurrentClass();
    void switchOfflineStatus(bool isOffline);

    // Each clears what the next ones clear, too.
    void cleanCurrentClassData();
    void cleanUpCourseDisplayData();
    void cleanUpCurrentClassCourseDisplayData();
    void cleanUpCurrentClassTaskDisplayData();
    void cleanAssessmentDisplayData();

    void lookForPackage(ActivityDataMergeInfo& activity, AssetsUtils::Recheck recheck);
    void countDownloads();
    void setTotalDownloadNo(int count);
    void testDownloadActivities(int count);

    void updateTaskList(const Tasks& tasks);
    void updateTaskStatus() { taskChanged = true; }
    void updateAssessmentDisplay(const Assessments& assessments);
    void updateHeaderLock();
    void showResults(const ActivityResults& activityResults, const TestResults& testResults);
    void updateCompletedActivityResult(int percent, int activityId, int classroomId, int taskId);
    void updateCompletedTestResult(int percent, int testCollectionId, int classroomId, int taskId);
    void updateActivityMergeItemScore(const std::shared_ptr<app::wire::StudentActivityResult>& result);
    void updateGroupMergeItemScore(const std::shared_ptr<app::wire::StudentTestResult>& result);
    void setWeeklyStats(const WeeklyStatisticsPointer& weeklyStats);
    void appendWeeklyPoint(double points);

    std::shared_ptr<AssetsUtils> m_assets;
    std::shared_ptr<app::CourseServiceConfigs> m_config;

    int m_classId = -1;
    int m_courseId = 0;
    CourseNode m_course;
    QString m_awaitedCourse; // the address of the one that is being loaded
    bool m_isCourseMissing = false;
    bool m_hasIndex = false; // of the class and course on the screen
    CourseIndex m_index;
    int m_totalDownloadNo = 0;

    Tasks m_tasks;
    CourseIndex::TaskCounts m_taskCounts;
    Assessments m_assessments;
    WeeklyStatisticsPointer m_weeklyStats;

    // The course view waits for the class's data and, online, for its assessments.
    bool m_isClassDataReady = false;
    bool m_isAssessmentReady = false;
    bool m_isResetPending = false;
};

} // namespace courses
