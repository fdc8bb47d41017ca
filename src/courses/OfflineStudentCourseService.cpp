/*
 * Answers a student's course requests from the preferences and records there what the server sends
 * or what is finished on the device. Data comes in through commander actions, is put into
 * preference entries by store(), storeIn() or mergeActivityResults(), and leaves as commands whose
 * lists are read back from those entries. Test results and tasks lie in tables by class, while
 * activity results share one table across classes. m_currentClass decides which class an answer is
 * about, and its id is also kept as a preference for the next start. Changes made with store()
 * need a save() after them.
 */
#include "courses/OfflineStudentCourseService.h"

#include "app/actions/SharedActions.h"
#include "courses/StudentAssetActions.h"
#include "preferences/UserPreferenceKeyEnums.h"

namespace courses {

using namespace StudentCourseActions;
using namespace app::SharedActions;
using namespace app::wire;
namespace Key = preferences::UserPreferenceKeyEnums;
using preferences::IUserPreferences;

static constexpr int DEFAULT_INTERFACE_COLOR = 0x4395DD;

OfflineStudentCourseService::OfflineStudentCourseService(app::Commander& commander)
{
    setCommander(&commander);
}

void OfflineStudentCourseService::registerLocalCommanderActions(app::Commander& commander)
{
    using Service = OfflineStudentCourseService;
    commander.registerAction(STORE_OFFLINE_INIT_DATA, this, &Service::storeInitData);
    commander.registerAction(STORE_OFFLINE_REFRESH_CLASS_DATA, this, &Service::storeRefreshData);
    commander.registerAction(STORE_OFFLINE_TASKS_DATA, this, &Service::storeTasks);
    commander.registerAction(STORE_OFFLINE_ACTIVITY_RESULTS_DATA, this, &Service::storeActivityResults);
    commander.registerAction(STORE_OFFLINE_TEST_RESULTS_DATA, this, &Service::storeTestResults);
    // Two actions share this handler: a plain request for the default class, and the fallback that
    // the online service sends when a refresh fails. Both get their answer from stored data.
    commander.registerAction(RETRIEVE_DEFAULT_CLASS, this, &Service::retrieveDefaultClass);
    commander.registerAction(RETURN_OFFLINE_CLASS_DATA, this, &Service::retrieveDefaultClass);
    commander.registerAction(SET_DEFAULT_CLASS, this, &Service::setDefaultClass);
    commander.registerAction(GET_CURRENT_CLASS_DATA, this, &Service::getCurrentClassData);
    commander.registerAction(STORE_OFFLINE_COMPLETED_ACTIVITY_RESULT, this, &Service::storeCompletedActivity);
    commander.registerAction(STORE_OFFLINE_COMPLETED_TEST_RESULT, this, &Service::storeCompletedTest);
    commander.registerAction(REMOVE_TASK, this, &Service::removeTask);
    commander.registerAction(CLEAN_UP_OFFLINE_DATA, this, &Service::cleanUpOfflineData);
}

void OfflineStudentCourseService::setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config)
{
    // Without a configuration there is no store: stored() then gives an invalid QVariant, and
    // store() and save() do nothing. m_currentClass stays as it was.
    m_store = config ? config->userPref : nullptr;
}

QVariant OfflineStudentCourseService::stored(const QString& key) const
{
    return m_store ? m_store->getPreference(key) : QVariant();
}

void OfflineStudentCourseService::store(const QString& key, const QVariant& value)
{
    if (m_store)
        m_store->setPreference(key, value, IUserPreferences::Write::Later);
}

void OfflineStudentCourseService::save()
{
    if (m_store)
        m_store->storePreference();
}

template <typename Type>
static Type read(const QVariant& value)
{
    // An empty list is what the caller gets when fromValue() fills in nothing, so a missing entry
    // needs no check of its own.
    Type result{};
    amf::fromValue(value, result);
    return result;
}

int OfflineStudentCourseService::interfaceColour() const
{
    // 0 counts as not set, so a stored 0x000000 also gives the default.
    const int colour = amf::toInt(stored(Key::INTERFACE_COLOUR));
    return colour ? colour : DEFAULT_INTERFACE_COLOR;
}

QList<int> OfflineStudentCourseService::activityViewColors() const
{
    // Both colours fall back to the same default. With nothing stored the list is therefore
    // 0x4395DD twice, interface colour first.
    const int contrast = amf::toInt(stored(Key::CONTRAST_COLOUR));
    return {interfaceColour(), contrast ? contrast : DEFAULT_INTERFACE_COLOR};
}

// The tables of results and tasks are keyed by the text of an id.
ActivityResults OfflineStudentCourseService::activityResults() const
{
    // The keys are dropped here, as each record carries its own ActivityID. The order is that of
    // the key texts, so activity 10 comes before activity 9.
    return read<ActivityResults>(stored(Key::ACTIVITY_RESULTS).toMap().values());
}

TestResults OfflineStudentCourseService::testResults(int classroomId) const
{
    // A class without an entry gives an invalid QVariant and so an empty list. Class 12 is looked
    // up as "12", the form that storeIn() writes.
    return read<TestResults>(stored(Key::TESTCOLLECTION_RESULTS).toMap().value(QString::number(classroomId)));
}

Tasks OfflineStudentCourseService::tasks(int classroomId) const
{
    return read<Tasks>(stored(Key::TASKS).toMap().value(QString::number(classroomId)));
}

void OfflineStudentCourseService::storeInitData(
    const std::shared_ptr<GetMobileInitialisationDataResponse>& answer, int selectedIndex)
{
    // This has to run before THEME_ID is overwritten below. With 0 stored and theme 3 in the
    // answer the command goes out; on the next login the stored 3 stops it.
    if (amf::toInt(stored(Key::THEME_ID)) == 0 && answer->ThemeID != 0)
        runCommander(StudentAssetActions::STORE_DEFAULT_THEME);
    // The old tables are emptied before the new results are merged, or activities missing from the
    // answer would survive. Nothing is saved yet, because the new values follow at once.
    cleanUpOfflineData(false);

    store(Key::CHARACTER_ID, answer->CharacterID);
    store(Key::YEAR_GROUP_ENUM, answer->YearGroupEnum);
    store(Key::FACE_SETTING, amf::toValue(answer->FaceSetting));
    store(Key::THEME_ID, answer->ThemeID);
    store(Key::COUNTRY_CODE, amf::toValue(answer->CountryCode));
    store(Key::CONTRAST_COLOUR, answer->ContrastColour);
    store(Key::INTERFACE_COLOUR, answer->InterfaceColour);
    store(Key::SCHOOL_NAME, amf::toValue(answer->TeamName));
    store(Key::DISPLAY_NAME, amf::toValue(answer->FullDisplayName));
    store(Key::CLASS_LIST, amf::toValue(answer->ClassroomCourses));
    store(Key::MATH_CERTIFICATES, amf::toValue(answer->VeltranoCertificateItems));
    store(Key::WEEKLY_STATUS, amf::toValue(answer->WeeklyStats));
    store(Key::MAX_QUESTIONS_RULES, amf::toValue(answer->MaxQuestionsRules));

    // An answer without results is treated as one with empty lists, which spares the lines below a
    // null check.
    const auto results = answer->Results ? answer->Results : std::make_shared<Result>();
    mergeActivityResults(results->Activities);
    // value() gives null for an index outside the list, so an empty class list ends in the branch
    // below. Activity results are stored by then, as they need no class; tests and tasks do.
    m_currentClass = answer->ClassroomCourses.value(selectedIndex);
    if (!m_currentClass) {
        save();
        runCommander(UPDATE_ASSESSMENTS, Assessments());
        return;
    }
    const int id = m_currentClass->ClassroomId;
    storeIn(Key::TESTCOLLECTION_RESULTS, id, amf::toValue(results->Tests));
    storeIn(Key::TASKS, id, amf::toValue(answer->Tasks));
    // This path has no save() of its own. The last preference set here is the class id, which
    // setCurrentClass() passes on without Write::Later.
    setCurrentClass(m_currentClass);
    runCommander(RETRIEVE_ASSESSMENTS, id);
}

void OfflineStudentCourseService::storeRefreshData(int classroomId, const QVariantList& certificates,
                                                   const WeeklyStatisticsPointer& weeklyStats,
                                                   const ActivityResults& newActivityResults,
                                                   const TestResults& newTestResults, const Tasks& newTasks)
{
    store(Key::MATH_CERTIFICATES, certificates);
    store(Key::WEEKLY_STATUS, amf::toValue(weeklyStats));
    mergeActivityResults(newActivityResults);
    storeIn(Key::TESTCOLLECTION_RESULTS, classroomId, amf::toValue(newTestResults));
    storeIn(Key::TASKS, classroomId, amf::toValue(newTasks));
    save();
    // The class is looked up only when it changes. storedClass() gives null for an id that is not
    // in CLASS_LIST; then no assessments are requested and the answer below is about class 0.
    if (!m_currentClass || m_currentClass->ClassroomId != classroomId)
        setCurrentClass(storedClass(classroomId));
    if (m_currentClass)
        runCommander(RETRIEVE_ASSESSMENTS, classroomId);
    // The refreshed data reaches the model by being read back from the store, so online and
    // offline answers take the same way.
    retrieveDefaultClass();
}

void OfflineStudentCourseService::storeIn(const QString& table, int id, const QVariant& value)
{
    // The whole table is read, changed in one entry and written back, which leaves the data of
    // other classes alone.
    QVariantMap entries = stored(table).toMap();
    entries[QString::number(id)] = value;
    store(table, entries);
}

void OfflineStudentCourseService::mergeActivityResults(const ActivityResults& results)
{
    // New results replace stored ones with the same ActivityID, and the rest stay. If the list
    // names an activity twice, the later record wins. Callers must save().
    QVariantMap table = stored(Key::ACTIVITY_RESULTS).toMap();
    for (const auto& result : results) {
        if (result)
            table[QString::number(result->ActivityID)] = amf::toValue(result);
    }
    store(Key::ACTIVITY_RESULTS, table);
}

void OfflineStudentCourseService::storeActivityResults(const ActivityResults& results)
{
    mergeActivityResults(results);
    save();
}

void OfflineStudentCourseService::storeTestResults(const TestResults& results, int classroomId)
{
    storeIn(Key::TESTCOLLECTION_RESULTS, classroomId, amf::toValue(results));
    save();
}

void OfflineStudentCourseService::storeTasks(const Tasks& newTasks, int classroomId)
{
    storeIn(Key::TASKS, classroomId, amf::toValue(newTasks));
    save();
}

// Empties the three result and task tables but keeps the class list and the profile. With write
// false the change waits for a later save(), as storeInitData() wants it.
void OfflineStudentCourseService::cleanUpOfflineData(bool write)
{
    for (const QString& key : {Key::TESTCOLLECTION_RESULTS, Key::TASKS, Key::ACTIVITY_RESULTS})
        store(key, amf::null());
    if (write)
        save();
}

// A result is shared with what the screen shows, so it is replaced and not changed.
template <typename Result>
static std::shared_ptr<Result> withAttempt(const std::shared_ptr<Result>& old, int percent)
{
    // The copy leaves the old record untouched. For example, a high score of 70 after 2 attempts
    // and a new 55 percent give a high score of 70, a latest score of 55 and 3 attempts.
    auto result = old ? std::make_shared<Result>(*old) : std::make_shared<Result>();
    result->HighScore = qMax(result->HighScore, percent);
    result->MostRecentAttemptScore = percent;
    ++result->Attempts;
    return result;
}

void OfflineStudentCourseService::storeCompletedActivity(int activityId, int percent)
{
    const QVariant old = stored(Key::ACTIVITY_RESULTS).toMap().value(QString::number(activityId));
    const auto result = withAttempt(amf::record<StudentActivityResult>(old), percent);
    // A first attempt starts from a default record that does not know its activity. The id must be
    // set before storing, because mergeActivityResults() takes the table key from it.
    result->ActivityID = activityId;
    storeActivityResults({result});
    runCommander(UPDATE_COMPLETED_ACTIVITY_SCORE_DISPLAY, result);
}

void OfflineStudentCourseService::storeCompletedTest(int classroomId, int testCollectionId, int percent)
{
    TestResults results = testResults(classroomId);
    // Null entries go first, since the search below dereferences each one.
    results.removeAll(nullptr);
    auto found = std::find_if(results.begin(), results.end(),
                              [&](const auto& result) { return result->ID == testCollectionId; });
    // An unknown test gets a null place at the end, which withAttempt() then fills with a fresh
    // record. The iterator is taken from insert(), because inserting may move the list and
    // invalidate the old one.
    if (found == results.end())
        found = results.insert(results.end(), nullptr);
    *found = withAttempt(*found, percent);
    const auto result = *found;
    result->ID = testCollectionId;
    storeTestResults(results, classroomId);
    runCommander(UPDATE_COMPLETED_TEST_SCORE_DISPLAY, result);
}

void OfflineStudentCourseService::removeTask(int classroomId, int taskId)
{
    Tasks remaining = tasks(classroomId);
    // An id of 0 or less names no task, and a list that was not set is left unset instead of being
    // stored as an empty one.
    if (taskId <= 0 || !remaining.isSet())
        return;
    // Null entries are dropped along with the finished task. The list is stored again even when no
    // task matched.
    remaining.removeIf([&](const auto& task) { return !task || task->StudentTaskID == taskId; });
    storeTasks(remaining, classroomId);
}

ClassPointer OfflineStudentCourseService::storedClass(int classroomId) const
{
    // Returns the first class with this id, or null when the list has none.
    for (const ClassPointer& each : read<amf::List<ClassPointer>>(stored(Key::CLASS_LIST))) {
        if (each && each->ClassroomId == classroomId)
            return each;
    }
    return {};
}

void OfflineStudentCourseService::setCurrentClass(const ClassPointer& newClass)
{
    m_currentClass = newClass;
    // A null class clears the current one but leaves DEFAULT_CLASSID alone, so the next start can
    // still find the last real class.
    if (newClass && m_store)
        m_store->setPreference(Key::DEFAULT_CLASSID, newClass->ClassroomId);
}

void OfflineStudentCourseService::setDefaultClass(const ClassPointer& newClass)
{
    // Null and the class already in use are ignored, so the current record is not exchanged for
    // another one with the same id.
    if (newClass && (!m_currentClass || m_currentClass->ClassroomId != newClass->ClassroomId))
        setCurrentClass(newClass);
}

// Without any class the model hears of class 0, and shows an empty course.
void OfflineStudentCourseService::retrieveDefaultClass()
{
    const ClassPointer current =
        m_currentClass ? m_currentClass : std::make_shared<MobileStudentClassroomCourse>();
    // One id picks both the tests and the tasks, so the lists in the answer belong to the class
    // that is named in it.
    const int id = current->ClassroomId;
    runCommander(GET_REFRESH_DATA, id, current->CourseUrl, current->CourseID,
                 amf::toList(stored(Key::MATH_CERTIFICATES)),
                 amf::record<WeeklyStatistics>(stored(Key::WEEKLY_STATUS)), activityResults(),
                 testResults(id), tasks(id));
}

void OfflineStudentCourseService::getCurrentClassData()
{
    // Unlike retrieveDefaultClass(), this sends the activities and exclusions held in the class
    // record itself, joined with the stored results.
    const ClassPointer current =
        m_currentClass ? m_currentClass : std::make_shared<MobileStudentClassroomCourse>();
    const int id = current->ClassroomId;
    runCommander(UPDATE_CURRENT_CLASS_DATA, id, current->CourseUnitExclusion, current->MobileActivities,
                 activityResults(), testResults(id), tasks(id));
}

void OfflineStudentCourseService::GetMobileInitializationData(int classroomId)
{
    // No class asked for means the one used last, whose id setCurrentClass() has stored.
    const int wanted = classroomId > 0 ? classroomId : amf::toInt(stored(Key::DEFAULT_CLASSID));
    auto classes = read<amf::List<ClassPointer>>(stored(Key::CLASS_LIST));
    // Nulls are removed before the search, which dereferences the entries, and before the index is
    // taken, as the index goes out with this same list.
    classes.removeAll(nullptr);
    const auto found = std::find_if(classes.begin(), classes.end(),
                                    [&](const ClassPointer& each) { return each->ClassroomId == wanted; });
    // With classes 4, 9 and 15, a wanted 9 gives index 1, and an unknown 20 gives index 0 and thus
    // class 4. An empty list also gives 0, and value() then makes the current class null.
    const int selected = found == classes.end() ? 0 : int(found - classes.begin());
    setCurrentClass(classes.value(selected));

    runCommander(UPDATE_MENU_ITEMS, true);
    runCommander(GET_HEADER_RESULT_ACTION, amf::toText(stored(Key::DISPLAY_NAME)),
                 amf::toText(stored(Key::SCHOOL_NAME)), amf::toText(stored(Key::FACE_SETTING)), classes,
                 selected, interfaceColour());
    runCommander(MOBILE_INIT_DATA_READY, amf::toInt(stored(Key::THEME_ID)),
                 amf::toList(stored(Key::MATH_CERTIFICATES)),
                 amf::record<WeeklyStatistics>(stored(Key::WEEKLY_STATUS)));
}

// Who tried to go online in vain has no class on the screen (0), and comes back to the last one.
void OfflineStudentCourseService::RefreshData(int classroomId, int, int)
{
    // An id missing from the stored list makes the current class null, and the answer is then
    // about class 0.
    if (classroomId > 0)
        setCurrentClass(storedClass(classroomId));
    retrieveDefaultClass();
}

void OfflineStudentCourseService::GetUserScheduledChallengeList(int)
{
    // Assessments are not kept in this store, so the offline answer is an empty list.
    runCommander(UPDATE_ASSESSMENTS, Assessments());
}

} // namespace courses
