/*
 * Declares the store-backed course service, whose work is split between two entrances. The
 * interface methods are called directly, while the private store, retrieve and remove methods are
 * reached through the commander, where registerLocalCommanderActions() binds them. Both work on
 * the preferences from setConfig() and on the current class, so a configuration has to be set
 * before anything can be kept.
 */
#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "courses/IStudentCourseService.h"
#include "courses/StudentCourseActions.h"

namespace courses {

// Keeps the student's class data in the student's own preferences and answers from there: in both modes the
// central model hears of class data by this store.
class OfflineStudentCourseService : public app::ComponentBaseClass, public IStudentCourseService
{
public:
    explicit OfflineStudentCourseService(app::Commander& commander);

    void GetMobileInitializationData(int classroomId = 0) override;
    void RefreshData(int classroomId, int courseId, int classroomGroupId = 0) override;
    void GetUserScheduledChallengeList(int classroomId) override;
    void setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config) override;

    // The student's interface colour and its contrast.
    QList<int> activityViewColors() const;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void storeInitData(const std::shared_ptr<app::wire::GetMobileInitialisationDataResponse>& answer,
                       int selectedIndex);
    // Stores the data of one class, makes that class current and then sends the stored state to
    // the model.
    void storeRefreshData(int classroomId, const QVariantList& certificates,
                          const WeeklyStatisticsPointer& weeklyStats, const ActivityResults& activityResults,
                          const TestResults& testResults, const Tasks& tasks);
    void storeActivityResults(const ActivityResults& results);
    void storeTestResults(const TestResults& results, int classroomId);
    void storeTasks(const Tasks& tasks, int classroomId);
    void storeCompletedActivity(int activityId, int percent);
    void storeCompletedTest(int classroomId, int testCollectionId, int percent);
    void removeTask(int classroomId, int taskId);
    // With write false the caller has to see to the save.
    void cleanUpOfflineData(bool write);

    void setDefaultClass(const ClassPointer& newClass);
    void setCurrentClass(const ClassPointer& newClass);
    ClassPointer storedClass(int classroomId) const;
    void retrieveDefaultClass();
    void getCurrentClassData();

    QVariant stored(const QString& key) const;
    // Goes to the file with the next save().
    void store(const QString& key, const QVariant& value);
    // Replaces one entry of a table that is keyed by the id as text.
    void storeIn(const QString& table, int id, const QVariant& value);
    void mergeActivityResults(const ActivityResults& results);
    void save();
    int interfaceColour() const;
    ActivityResults activityResults() const;
    TestResults testResults(int classroomId) const;
    Tasks tasks(int classroomId) const;

    // Null until setConfig() brings a configuration; reads then come back empty and writes are
    // dropped.
    app::PreferencesPointer m_store;
    // May be null, for instance when the student has no classes.
    ClassPointer m_currentClass;
};

} // namespace courses
