/*
 * Exercises the student's course area from its command bus down to the files in a temporary
 * folder, and then the choice of sky and theme. Tests run commands on the bus of m_area and read
 * the outcome from the model or from actions they register on the same bus. Network replies come
 * when a test calls deliver or answer, which lets it change the class or go offline between
 * request and reply. config->isOffline decides whether data are fetched or read from the device.
 */
#include "app/communication/EndpointEnum.h"
#include "courses/StudentArea.h"
#include "courses/ThemeUtils.h"
#include "platform/amf/Amf.h"
#include "platform/amf/Packet.h"
#include "support/ManualClock.h"
#include "support/ScriptedNetwork.h"

#include <QTest>

using namespace courses;
using namespace courses::StudentCourseActions;
namespace wire = app::wire;

// What the student has done and has to do, on its way between the services, the device and the screen.
class ClassDataTest : public QObject
{
    Q_OBJECT

    values::ManualClock m_clock;
    // Held by pointer so that init can give each test a new, empty folder.
    std::unique_ptr<QTemporaryDir> m_folder;
    ScriptedNetwork m_network;
    std::unique_ptr<StudentArea> m_area;

    static ClassPointer classroom(int id)
    {
        auto result = std::make_shared<wire::MobileStudentClassroomCourse>();
        result->ClassroomId = id;
        return result;
    }

    // Sets the id by member name, because each record type calls it differently: ActivityID, ID or
    // StudentTaskID.
    template <typename Record>
    static std::shared_ptr<Record> withId(const QString& member, int id)
    {
        auto result = std::make_shared<Record>();
        result->setMember(member, id);
        return result;
    }

private slots:
    void init()
    {
        m_folder = std::make_unique<QTemporaryDir>();
        m_area = std::make_unique<StudentArea>(m_network, m_clock, m_folder->path());
    }
    // The area has to go while its folder still exists, since init replaces the folder before the
    // area.
    void cleanup() { m_area.reset(); }

    void studentWithoutClassesSeesAnEmptyCourse()
    {
        m_area->bus.run(STORE_OFFLINE_INIT_DATA,
                        std::make_shared<wire::GetMobileInitialisationDataResponse>(), 0);
        m_area->bus.run(RETRIEVE_DEFAULT_CLASS);
        // Without any class there is no course to wait for, so the area is reset once and the
        // model is ready with an empty list.
        QCOMPARE(m_area->resets, 1);
        QVERIFY(m_area->model().courseDataReady());
        QVERIFY(m_area->model().currentTopicActivityList().isEmpty());

        // The same must hold when the stored answer is read back from the device.
        m_area->config->isOffline = true;
        m_area->courses->courseService().GetMobileInitializationData();
        QVERIFY(m_area->model().courseDataReady());
    }

    void resultsAreMergedAndTasksGo()
    {
        auto answer = std::make_shared<wire::GetMobileInitialisationDataResponse>();
        answer->ClassroomCourses = {classroom(1), classroom(2)};
        answer->Results = std::make_shared<wire::Result>();
        answer->Results->Activities = {withId<wire::StudentActivityResult>("ActivityID", 10)};
        answer->Tasks = {withId<wire::StudentTaskInformation>("StudentTaskID", 5),
                         withId<wire::StudentTaskInformation>("StudentTaskID", 6)};
        // The last argument is a position counted from zero: 1 picks the second class, with id 2,
        // which REMOVE_TASK names below.
        m_area->bus.run(STORE_OFFLINE_INIT_DATA, answer, 1);
        // Two attempts at activity 11, with 80 and then 60 points, become one result: two
        // attempts, high score 80, most recent score 60. Activity 10 from the answer stays in
        // front of it.
        m_area->bus.run(STORE_OFFLINE_COMPLETED_ACTIVITY_RESULT, 11, 80);
        m_area->bus.run(STORE_OFFLINE_COMPLETED_ACTIVITY_RESULT, 11, 60);
        m_area->bus.run(REMOVE_TASK, 2, 5);
        // No task has the id 0, so this must leave task 6 alone.
        m_area->bus.run(REMOVE_TASK, 2, 0);

        // After a new start the device still knows.
        m_area = std::make_unique<StudentArea>(m_network, m_clock, m_folder->path());
        // Only the folder links this area to the one before, and offline the data come from there,
        // not from the network.
        m_area->config->isOffline = true;
        bool isAnswered = false;
        m_area->bus.registerAction(GET_REFRESH_DATA, this, [&](const QVariantList& arguments) {
            isAnswered = true;
            QCOMPARE(arguments[0].toInt(), 2);
            // Argument 5 holds the activity results and argument 7 the open tasks.
            const QVariantList kept = amf::toList(arguments[5]);
            QCOMPARE(kept.size(), 2);
            const auto last = amf::record<wire::StudentActivityResult>(kept[1]);
            QCOMPARE(QList({last->ActivityID, last->Attempts, last->HighScore, last->MostRecentAttemptScore}),
                     (QList{11, 2, 80, 60}));
            const QVariantList open = amf::toList(arguments[7]);
            QCOMPARE(open.size(), 1);
            QCOMPARE(amf::member(open[0], "StudentTaskID").toInt(), 6);
        });
        m_area->courses->courseService().GetMobileInitializationData();
        // The checks above sit in the handler and would be skipped if it did not run. Offline the
        // answer comes within the call, so no deliver is needed.
        QVERIFY(isAnswered);
    }

    void partsAreStoredAlone()
    {
        auto answer = std::make_shared<wire::GetMobileInitialisationDataResponse>();
        answer->ClassroomCourses = {classroom(1)};
        m_area->bus.run(STORE_OFFLINE_INIT_DATA, answer, 0);
        QList<qsizetype> sizes;
        m_area->bus.registerAction(UPDATE_CURRENT_CLASS_DATA, this, [&](const QVariantList& arguments) {
            sizes.clear();
            // From the fourth argument on come the activity results, the test results and the
            // tasks. Lists of one, two and three entries make a mix-up visible.
            for (const QVariant& part : arguments.mid(3))
                sizes << amf::toList(part).size();
        });
        // No class is named here, whereas the next two commands name class 1; all three parts must
        // end up in the same class.
        m_area->bus.run(STORE_OFFLINE_ACTIVITY_RESULTS_DATA,
                        ActivityResults{withId<wire::StudentActivityResult>("ActivityID", 10)});
        m_area->bus.run(
            STORE_OFFLINE_TEST_RESULTS_DATA,
            TestResults{withId<wire::StudentTestResult>("ID", 1), withId<wire::StudentTestResult>("ID", 2)},
            1);
        const auto task = withId<wire::StudentTaskInformation>("StudentTaskID", 5);
        // The same task three times counts as three: the list is stored as given.
        m_area->bus.run(STORE_OFFLINE_TASKS_DATA, Tasks{task, task, task}, 1);
        m_area->bus.run(GET_CURRENT_CLASS_DATA);
        QCOMPARE(sizes, (QList<qsizetype>{1, 2, 3}));
        m_area->bus.run(CLEAN_UP_OFFLINE_DATA, true);
        m_area->bus.run(GET_CURRENT_CLASS_DATA);
        // The handler must run again with empty lists; had it not run, the sizes would still be 1,
        // 2 and 3.
        QCOMPARE(sizes, (QList<qsizetype>{0, 0, 0}));
    }

    // Fetched in the first round, from the device in the second.
    void charactersAndGames()
    {
        namespace Key = preferences::DevicePreferenceKeyEnum;
        const QString host = "http://host/";
        m_area->config->devicePref->setPreference(Key::CHARACTER_XML_URL, host + "characters.xml");
        m_area->config->devicePref->setPreference(Key::CHARACTER_ASSET_URL, host);
        // Each address answers with its own file name, so the text heard tells which file was
        // delivered. The address of "lost" is not scripted, so fetching it fails.
        for (const QString name : {"characters.xml", "5.png", "5.xml", "maze.png", "common.js"})
            m_network.script(host + name, name.toUtf8());
        QStringList heard;
        using namespace StudentAssetActions;
        for (const QString& name : {GET_CHARACTER_XML.name(), GET_CHARACTER_ASSET.name(),
                                    GET_PROBLEMSOLVING_CONTENT.name(), DOWNLOAD_COMMON_HTML_AND_JS.name()})
            m_area->bus.registerAction(name, app::Host(this),
                                       app::Handler([&heard](const QVariantList& arguments) {
                                           QStringList texts;
                                           for (const QVariant& argument : arguments)
                                               texts << amf::toText(argument);
                                           heard << texts.join(' ').trimmed();
                                       }));
        OfflineStudentAssetsService device(m_area->files, m_area->bus);
        device.setConfig(m_area->config);
        // Taken before the first round, when the picture and the description of character 5 are
        // both missing. The list serves both rounds.
        const QList<app::FileEntry> missing = device.checkCharacterAssets(5);
        QCOMPARE(missing.size(), 2);
        const AssetsUtils utils(m_area->files, m_area->config);
        QCOMPARE(utils.checkCharacterAssets("5", "characters/", host).size(), 2);

        // The order matters: the offline round can find only what the online round has stored.
        for (const bool isOffline : {false, true}) {
            m_area->config->isOffline = isOffline;
            // Asked for anew in each round, because the service depends on isOffline.
            IStudentAssetsService& service = m_area->courses->assetsService();
            service.GetCharacterData();
            service.GetCharacterAssets(5, missing);
            service.GetProblemSolvingAssets("maze", {{host + "maze.png"}});
            // Fails in both rounds: online the address gives no answer, offline there is no file
            // to look for.
            service.GetProblemSolvingAssets("lost", isOffline ? QList<app::FileEntry>()
                                                              : QList<app::FileEntry>{{host + "lost"}});
            service.GetProblemSolvingAssets("nothing", {});
            service.downloadCommonHtmlAndJs(host + "common.js");
            m_network.deliver();
            QStringList expected{"5", "characters.xml", "lost failed", "maze", "nothing failed"};
            // The common files are reported without any text, and only online. An empty string
            // sorts first, hence the place at the front.
            if (!isOffline)
                expected.prepend("");
            // Sorted because the order in which the answers arrive is not part of what is tested.
            heard.sort();
            // Empties the list for the next round while comparing this one.
            QCOMPARE(std::exchange(heard, {}), expected);
        }
        QVERIFY(device.checkCharacterAssets(5).isEmpty());
    }

    // The school keeps two courses under one file name.
    void coursesAreToldApartByAddress_data()
    {
        QTest::addColumn<QString>("fetched"); // the address, in this release
        QTest::addColumn<int>("fetchedId");
        QTest::addColumn<QString>("earlier"); // … and in an earlier one; "?" when nobody knows
        QTest::addColumn<QString>("shown");
        QTest::newRow("its own") << "http://b/n.course" << 1 << "http://a/n.course"
                                 << "new";
        // Neither the address nor the id fits what is asked for, so the equal file name must not
        // be enough.
        QTest::newRow("another's") << "http://a/n.course" << 2 << "http://a/n.course"
                                   << "none";
        // The address differs but the id is 1 as asked, so a course whose host has changed is
        // still recognised.
        QTest::newRow("its own from a former host") << "http://a/n.course" << 1 << "http://a/n.course"
                                                    << "new";
        QTest::newRow("its own of an earlier release") << "" << 0 << "http://b/n.course"
                                                       << "old";
        // With no address on record nothing speaks against the old file, and it is accepted.
        QTest::newRow("of a much earlier release") << "" << 0 << "?"
                                                   << "old";
    }
    void coursesAreToldApartByAddress()
    {
        QFETCH(QString, fetched);
        QFETCH(int, fetchedId);
        QFETCH(QString, earlier);
        // The unit's name carries the mark, "new" or "old", by which the course is recognised when
        // it comes back.
        const auto course = [](const QString& topic, int id = 0) {
            return QVariantMap{{"CourseID", id},
                               {"UnitList", QVariantList{QVariantMap{{"UnitName", topic}}}}};
        };
        if (!fetched.isEmpty()) {
            m_network.script(fetched, amf::encode(course("new", fetchedId)));
            m_area->courses->assetsService().LoadCourseContent(fetched, 1);
            m_network.deliver();
        }
        // Written under the plain file name after the fetch. The rows expecting "new" show that a
        // fetched course must be kept where this file does not overwrite it.
        m_area->files.storeData("Course/", "n.course", course("old"));
        if (earlier != "?")
            m_area->files.storeData("Course/", "n.course.source", earlier);
        QString shown;
        m_area->bus.registerAction(StudentAssetActions::LOAD_COURSE_ACTION, this,
                                   [&](const QVariantList& loaded) {
                                       // An empty pointer means that the service found no fitting
                                       // course.
                                       const auto answer = loaded[0].value<CourseNode>();
                                       shown = answer ? answer->children[0]->objectName : "none";
                                   });
        m_area->config->isOffline = true;
        m_area->courses->assetsService().LoadCourseContent("http://b/n.course", 1);
        QTEST(shown, "shown");
    }

    // The student has gone to a class without a course while that of the first was on its way.
    void lateCourseBelongsToItsClassAlone()
    {
        const ClassPointer first = classroom(1);
        first->CourseUrl = "http://host/n.course";
        m_network.script(first->CourseUrl,
                         amf::encode(QVariantMap{{"UnitList", QVariantList{QVariantMap()}}}));
        // The test runs RESET_CLASS_DATA itself, at the moments it chooses, so the area must not
        // answer refreshes on its own.
        m_area->answersRefresh = false;
        const auto go = [&](const ClassPointer& next) {
            m_area->bus.run(SET_DEFAULT_CLASS, next);
            m_area->bus.run(app::StudentAreaActions::RESET_CLASS_DATA, next->ClassroomId, next->CourseUrl,
                            next->CourseID);
        };
        go(first);
        // The second class has no course address, so it is ready at once, with nothing to show.
        go(classroom(2));
        // The first class's course arrives only now and must not appear under the second.
        m_network.deliver();
        QVERIFY(m_area->model().courseDataReady());
        QCOMPARE(m_area->model().currentTopicActivityList().size(), 0);
        // Back in the first class the same course does appear, with its single unit.
        go(first);
        m_network.deliver();
        QCOMPARE(m_area->model().currentTopicActivityList().size(), 1);
    }

    // The student has gone offline while the course was on its way.
    void lateCourseComesWithTheNextData()
    {
        const ClassPointer only = classroom(1);
        only->CourseUrl = "http://host/n.course";
        m_network.script(only->CourseUrl,
                         amf::encode(QVariantMap{{"UnitList", QVariantList{QVariantMap()}}}));
        m_area->answersRefresh = false;
        m_area->bus.run(SET_DEFAULT_CLASS, only);
        m_area->bus.run(RETRIEVE_DEFAULT_CLASS);
        m_area->config->isOffline = true;
        m_area->bus.run(app::StudentAreaActions::RESET_CLASS_DATA);
        // The course has been asked for but has not arrived, so the device has nothing to offer
        // yet.
        QVERIFY(m_area->model().isCourseMissing());
        // The reply to the earlier request still comes in after going offline and is kept, so the
        // next reset can show the course.
        m_network.deliver();
        m_area->bus.run(app::StudentAreaActions::RESET_CLASS_DATA);
        QCOMPARE(m_area->model().currentTopicActivityList().size(), 1);
    }

    // The student has gone to another class, whose assessments come before those of the first.
    void lateAssessmentsBelongToNobody()
    {
        m_area->config->studentUserProfileNamespace = app::EndpointEnum::STUDENT_USERPROFILE_NAMESPACE;
        m_area->config->studentUserProfileEndpoint = "http://school/";
        m_area->config->duelrixStudentNamespace = app::EndpointEnum::DUELRIX_SCHEDULER_SERVICE_NAMESPACE;
        m_area->config->duelrixStudentEndpoint = "http://school/";
        // Hands the configuration over again, now that it names the services for the scheduled
        // assessments.
        m_area->courses->setConfig(m_area->config);
        // The network outlives the single test and may already hold requests, so the two made next
        // are counted from here.
        const qsizetype first = m_network.requests.size();
        for (const int classroomId : {1, 2})
            m_area->courses->courseService().GetUserScheduledChallengeList(classroomId);

        // Answers one particular request with a list of the given length. Both replies carry the
        // response address "/1"; the position of the request alone decides which call is answered.
        const auto answer = [&](qsizetype request, int assessments) {
            auto list = std::make_shared<wire::EmberwingGetUserScheduledChallengeListResponse>();
            for (int i = 0; i < assessments; ++i)
                list->ScheduledChallengeInfoList << std::make_shared<wire::EmberwingScheduledChallengeInfo>();
            const amf::Message message =
                amf::resultOf({.target = {}, .response = "/1", .body = {}}, amf::toValue(list));
            m_network.answer(request,
                             net::Answer{.body = amf::writePacket({.headers = {}, .messages = {message}})});
        };
        // The second class is answered first, with two assessments.
        answer(first + 1, 2);
        QCOMPARE(m_area->model().assessmentCount(), 2);
        // The five assessments of the class the student has left arrive late, and the count must
        // stay at two.
        answer(first, 5);
        QCOMPARE(m_area->model().assessmentCount(), 2);
    }

    void skyFollowsTheTime_data()
    {
        QTest::addColumn<QString>("setting");
        QTest::addColumn<int>("hour");
        QTest::addColumn<QString>("pictures");
        // A square bracket includes the hour and a round one excludes it. The range for the night
        // runs past midnight: 23 fits because it is at least 20, and 4 because it is below 5.
        const QString usual = "morning=[5,11)|noon=[11,17)|evening=[17,20)|night=[20,5)";
        // The prefix knows day and night here: morning takes "noon_" and evening "night_", while
        // the picture keeps the name of its range.
        QTest::newRow("morning") << usual << 5 << "morning noon_";
        // Hour 11 lies on the border: the round bracket shuts it out of the morning, the square
        // one lets it into noon.
        QTest::newRow("noon") << usual << 11 << "noon noon_";
        QTest::newRow("evening") << usual << 19 << "evening night_";
        QTest::newRow("late") << usual << 23 << "night night_";
        QTest::newRow("past midnight") << usual << 4 << "night night_";
        // Hour 8 is just outside (8,9] and below 10, so no range fits and the first name is taken.
        QTest::newRow("none fits: the first") << "snow=(8,9]|rain=[10,11]" << 8 << "snow snow_";
        // Hour 8 lies in both [8,9] and (7,11], and the later entry wins.
        QTest::newRow("the last that fits") << "snow=[8,9]|rain=(7,11]" << 8 << "rain rain_";
        QTest::newRow("no range") << "always" << 8 << "always always_";
        // Both parts are empty, so only the space that joins them remains.
        QTest::newRow("no setting") << "" << 8 << " ";
    }

    void skyFollowsTheTime()
    {
        QFETCH(QString, setting);
        QFETCH(int, hour);
        QFETCH(QString, pictures);
        ThemeUtils themes;
        themes.calculateTimeStatus(setting, hour);
        QCOMPARE(themes.bgStatus() + ' ' + themes.themePrefix(), pictures);
    }

    void themeNeedsItsIdAndTheList()
    {
        ThemeUtils themes;
        // The list has not arrived yet, so there is no name, but the id is remembered.
        QCOMPARE(themes.setThemeID(2), QString());
        const QString list = "<skin id=\"1\" level=\"all\" name=\"meadow\"/>\n <skin id=\"2\" "
                             "level=\"primary\" name=\"ocean\"/>";
        // The list completes the pair: id 2 from the call before now yields "ocean". Either part
        // may come first.
        QCOMPARE(themes.updateThemeInfo(list), "ocean");
        QCOMPARE(themes.setThemeID(1), "meadow");
        // An id that is not in the list gives an empty name, not that of the theme before.
        QCOMPARE(themes.setThemeID(3), QString());
    }

    void themeList()
    {
        const Themes themes("<skin id=\"3\" level=\"all\" name=\"ocean\"/>\n"
                            "<skin id=\"4\" level=\"top\" name=\"forest\"/>\n"
                            "<skin id=\"5\" name=\"desert\"/>\n"
                            "<colour id=\"1\" interface=\"ff8800\" contrast=\"12zz\"/>\n"
                            "<colour id=\"2\" interface=\"green\" contrast=\"\"/>");
        QCOMPARE(themes.getThemeNameByID(4), "forest");
        // Skin 5 names no level and cannot be found by its id.
        QCOMPARE(themes.getThemeNameByID(5), QString());
        QCOMPARE(themes.primarySkins.size(), 1);
        QCOMPARE(themes.secondarySkins.size(), 1);
        // Colours are looked up by their id, and the text is read as hexadecimal digits.
        QCOMPARE(themes.colours[1].interfaceColour, 0xFF8800);
        // Reading stops at the first character that is no hexadecimal digit, so "12zz" gives 0x12.
        QCOMPARE(themes.colours[1].contrastColour, 0x12);
        // The "g" of "green" is no such digit, so nothing is read and the value is 0.
        QCOMPARE(themes.colours[2].interfaceColour, 0);
    }
};

QTEST_GUILESS_MAIN(ClassDataTest)
#include "ClassDataTest.moc"
