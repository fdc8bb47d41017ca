/*
 * Drives the download queue of a StudentArea through its action bus, with a scripted network and a
 * hand-moved clock in place of real ones, so that transfers, failures and pauses happen at chosen
 * moments. init() builds an area in a temporary folder, stores two classes that share one course
 * and delivers the course file. Tests then run actions, let answers arrive with deliverAll() and
 * compare the badge, the queue and the model's flags. checkEverything() recounts the same facts
 * from the files on the device, and the last test applies it during random sequences of actions.
 */
#include "app/actions/TestActions.h"
#include "app/logging/LogMessage.h"
#include "courses/StudentArea.h"
#include "courses/StudentCourseActions.h"
#include "courses/TaskTypeEnum.h"
#include "platform/amf/Amf.h"
#include "platform/files/Files.h"
#include "support/ManualClock.h"
#include "support/ScriptedNetwork.h"
#include "support/Zip.h"

#include <QRandomGenerator>
#include <QTest>

using namespace courses;
using namespace courses::DownloadActions;
namespace Shared = app::SharedActions;
namespace wire = app::wire;
using State = DownloadQueue::State;

static const QString address = QStringLiteral("http://host/");
static const QString courseUrl = address + "numbers.course";

static QVariantMap item(int id, const QString& culture)
{
    return {{"ItemID", id}, {"Name", QString("Activity %1").arg(id)}, {"CultureCode", culture}};
}

// Activities in one and in several places, in cultures of their own and in borrowed ones; 5 and 6 are pages
// with shared frameworks, 7 cannot be played on the device.
static QByteArray courseFile()
{
    const auto unit = [](int id, const QVariantList& items, const QVariantList& groups) {
        return QVariantMap{{"UnitID", id}, {"UnitIndex", id}, {"ItemList", items}, {"GroupList", groups}};
    };
    const QVariantMap test{{"GroupID", 21},
                           {"GroupName", "Test"},
                           {"GroupTypeID", GroupType::Test},
                           {"ItemList", QVariantList{item(1, "en_AU"), item(2, "en_GB"), item(3, "en_AU")}}};
    const QVariantMap easier{{"GroupID", 22},
                             {"GroupTypeID", GroupType::SomethingEasier},
                             {"ItemList", QVariantList{item(4, "en_AU")}}};
    // Nine items stand directly in the units and four in the groups. Without 7 that leaves twelve
    // places, yet just seven packages, because repeats add none and en_GB borrows from en_AU; the
    // badge counts start from that seven.
    const QVariantList units{
        unit(1, {item(1, "en_AU"), item(2, "en_GB"), item(2, "en_AU")}, {test, easier}),
        unit(2, {item(1, "en_AU"), item(5, "en_AU"), item(6, "de_DE")}, {}),
        unit(3, {item(3, "en_GB"), item(7, "en_AU"), item(4, "de_DE")}, {}),
    };
    return amf::encode(QVariantMap{{"CourseID", 31}, {"UnitList", units}});
}

// Describes all seven activities, whatever units the class leaves out through excluded. The
// versions must match the addresses in scriptPackages(): framework 2 gives common_v2.zip, vendor
// framework 1 gives vendor_v1.zip and mobile version 1 the /v1/ folders.
static ClassPointer classroom(int id, const QVariantList& excluded)
{
    auto result = std::make_shared<wire::MobileStudentClassroomCourse>();
    result->ClassroomId = id;
    result->CourseUrl = courseUrl;
    result->CourseID = 31;
    result->CourseUnitExclusion = excluded;
    for (int activityId = 1; activityId <= 7; ++activityId) {
        auto activity = std::make_shared<wire::MobileActivity>();
        activity->ActivityID = activityId;
        activity->IsMobile = activityId != 7;
        activity->IsHtml = activityId == 5 || activityId == 6;
        activity->CommonFrameworkVersion = 2;
        activity->VendorFrameworkVersion = 1;
        activity->MobileVersion = 1;
        const QList<std::pair<QString, QString>> cultures{
            {"en_AU", "en_AU"}, {"en_GB", "en_AU"}, {"de_DE", "de_DE"}};
        for (const auto& [desired, mapped] : cultures) {
            auto mapping = std::make_shared<wire::ActivityCultureCodeMapping>();
            mapping->DesiredCultureCode = desired;
            mapping->MappedCultureCode = mapped;
            activity->MappedCultureCodeList << mapping;
        }
        result->MobileActivities << activity;
    }
    return result;
}

// The archive with a wrong byte in the content of one entry.
static QByteArray damaged(QByteArray archive, int entry)
{
    // Starting at -1 makes the first search begin at byte 0. The archive must hold more than entry
    // entries, or the search runs out and header no longer points at the wanted one.
    qsizetype header = -1;
    for (int found = 0; found <= entry; ++found)
        header = archive.indexOf("PK\3\4", header + 1);
    // Lengths in a zip header are 16-bit little-endian: bytes 0x2C 0x01 give 44 + 256 = 300. The
    // cast keeps bytes above 127 from turning negative where char is signed.
    const auto length = [&](int at) {
        return uchar(archive[header + at]) + 256 * uchar(archive[header + at + 1]);
    };
    // A local header has 30 fixed bytes, with the name length at 26 and the length of the extra
    // field at 28; the content follows the name and that field. XOR with 0x55 changes a byte
    // whatever it was, and the content has to be at least six bytes long.
    const qsizetype content = header + 30 + length(26) + length(28);
    archive[content + 5] = char(archive[content + 5] ^ 0x55);
    return archive;
}

class DownloadsTest : public QObject
{
    Q_OBJECT

    values::ManualClock m_clock;
    // Destroyed in reverse order, so the area goes before the network it was built on and the
    // folder it writes to.
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<ScriptedNetwork> m_network;
    std::unique_ptr<StudentArea> m_area;

    WrenfoldModel& model() { return m_area->model(); }
    const DownloadQueue& queue() { return m_area->courses->downloads(); }
    template <typename... Arguments>
    void run(const Arguments&... arguments)
    {
        m_area->bus.run(arguments...);
    }

    // No address is scripted for en_GB, so asking for it unmapped would fail. Running this again
    // restores answers that a test has removed or replaced.
    void scriptPackages()
    {
        const QList<ZipEntry> page{{"html/index.html", "page"}};
        m_network->script(courseUrl, courseFile());
        m_network->script(address + "common_v2.zip", zip({{"main.js", "code"}}));
        m_network->script(address + "vendor_v1.zip", zip({{"lib.js", "code"}}));
        for (int id = 1; id <= 7; ++id) {
            const QString package = address + QString("%1/v1/").arg(id);
            m_network->script(package + "assets.swf", "pictures");
            m_network->script(package + QString("%1.act").arg(id), "act");
            m_network->script(package + "html.zip", zip(page));
            for (const QString culture : {"en_AU", "de_DE"}) {
                m_network->script(package + QString("%1.%2.Activity.xml").arg(id).arg(culture), "list");
                m_network->script(package + culture + ".zip",
                                  zip({{culture + "/a.xml", "a"}, {culture + "/b.xml", "b"}}));
            }
        }
    }

    // Everything that is under way arrives, with time passing between.
    void deliverAll()
    {
        // Paused items do not move by themselves, so the loop ends when nothing else is queued.
        // The limit of 400 turns lets a stuck queue fail the caller's checks instead of hanging
        // the test.
        for (int turn = 0; turn < 400 && queue().items().size() > queue().count(State::Paused); ++turn) {
            m_network->deliver();
            m_clock.advance(50);
            // No event loop runs here, so objects given to deleteLater() are deleted by hand.
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        }
    }

    // What the screen shows against the files on the device and the queue, counted from scratch.
    void checkEverything(const QString& after)
    {
        // A new AssetsUtils looks at the files without anything that the area's own may remember.
        AssetsUtils fresh(m_area->files, m_area->config);
        QSet<QString> missing;
        for (const ActivityPointer& activity : model().currentClassActivityDic()) {
            if (!activity->IsMobile)
                continue;
            const bool isMissing = !fresh.getDownloadFileList(ActivityPackage::of(*activity)).isEmpty();
            // The queue holds packages, so it is asked with the mapped culture: 2 in en_GB is
            // found as 2 in en_AU.
            const auto item = queue().find(activity->objectId, activity->mappedCultureCode);
            const bool isOnItsWay = item && item->state != State::Paused;
            const QString about = after + ": " + activity->key();
            QVERIFY2(activity->requireUpdate == isMissing, qPrintable(about));
            QVERIFY2(activity->downloading == isOnItsWay, qPrintable(about + " downloading"));
            // Counted by package, not by place: 2 in en_GB and 2 in en_AU add one name to the set.
            // Activities of hidden topics are left out of the badge, though their flags are
            // checked too.
            if (isMissing && !activity->isHidden)
                missing.insert(
                    WrenfoldModel::getActivityUniqueName(activity->objectId, activity->mappedCultureCode));
        }
        QVERIFY2(model().totalDownloadNo() == missing.size(), qPrintable(after + ": badge"));
        QCOMPARE(m_area->badge, missing.size());
        QVERIFY(queue().count(State::Running) <= 1);
    }

private slots:
    void init()
    {
        m_folder = std::make_unique<QTemporaryDir>();
        m_network = std::make_unique<ScriptedNetwork>();
        m_area = std::make_unique<StudentArea>(*m_network, m_clock, m_folder->path());
        m_area->answersRefresh = false;
        m_area->setHost(address);
        scriptPackages();

        auto answer = std::make_shared<wire::GetMobileInitialisationDataResponse>();
        answer->ClassroomCourses = {classroom(1, {}), classroom(2, {1})};
        run(StudentCourseActions::STORE_OFFLINE_INIT_DATA, answer, 0);
        run(StudentCourseActions::RETRIEVE_DEFAULT_CLASS);
        m_network->deliver();
        QCOMPARE(m_area->resets, 1);
    }
    void cleanup() { m_area.reset(); }

    void oneActivityInManyPlacesCountsOnce()
    {
        // 1, 2, 3, 4 and 5 in English, 4 and 6 in German
        QCOMPARE(m_area->badge, 7);
        const auto& topics = model().currentClassTopicDic();
        // Unit 1 asks for 1, 2 in both English cultures, 3 and 4. The test repeats 1 and the
        // British 2 without adding to the count. The two forms of 2 share a package, so four
        // downloads remain.
        QCOMPARE(topics[1]->downloadActCount(), 5);
        QCOMPARE(topics[1]->duplicatedDownloadActCount(), 1); // the British 2
        QCOMPARE(topics[2]->downloadActCount() - topics[2]->duplicatedDownloadActCount(), 2);
        QCOMPARE(topics[3]->totalActCount() - topics[3]->mobileActCount(), 1); // 7

        // Row 0 is the unit itself and rows 1 to 3 are its items, so the test is row 4.
        const auto test = model().currentTopicActivityList()[4]->dataAs<GroupDataMergeInfo>();
        QVERIFY(test->IsMobile() && test->requireUpdate() && !test->downloading());
        QCOMPARE(test->downloadList(), (QStringList{"1_en_AU", "2_en_GB", "3_en_AU"}));
        QCOMPARE(test->duplicatedDownloadActCount(), 1); // again the British 2
        run(DOWNLOAD_TESTCOLLECTION_LIST, test->downloadList());
        QVERIFY(test->downloading());
        QCOMPARE(test->downloadingList().size(), 3);
        QCOMPARE(m_area->downloadAll, "DOWNLOADING_HAS_REMAINING");
        deliverAll();
        QVERIFY(!test->requireUpdate());
        QCOMPARE(m_area->badge, 4);
        checkEverything("the test");
    }

    // Two tasks may ask for the same activity.
    void homeworkCanBePlayedOnceItsPackageIsThere()
    {
        Tasks tasks;
        for (const int activityId : {1, 1, 3}) {
            auto task = std::make_shared<wire::StudentTaskInformation>();
            task->StudentTaskID = 501 + int(tasks.size());
            task->TaskTypeEnum = TaskTypeEnum::ACTIVITY;
            task->TaskTypeCode = activityId;
            tasks << task;
        }
        run(StudentCourseActions::STORE_OFFLINE_TASKS_DATA, tasks, 1);
        run(app::StudentAreaActions::RESET_CLASS_DATA);
        QCOMPARE(model().mobileTaskCount(), 3);
        QCOMPARE(model().downloadTaskCount(), 0);
        run(DOWNLOAD_SINGLE_ACTIVITY, 1, "en_AU");
        deliverAll();
        // Both tasks for activity 1 can now be played, the one for 3 cannot.
        QCOMPARE(model().downloadTaskCount(), 2);
        QCOMPARE(model().classTaskCount(), 3);
    }

    void topicsEndAtTheNextOne()
    {
        const CourseNodes& rows = model().currentTopicActivityList();
        QList<int> topics;
        for (int row = 0; row < rows.size(); ++row) {
            if (rows[row]->objectType == GenericCourse::Unit)
                topics << row;
        }
        // Fetches from the row of unit 2 up to the row of the next unit: 1, 5 and 6, and nothing
        // of unit 3.
        run(DOWNLOAD_TOPIC_LIST, rows, topics[1]);
        QCOMPARE(queue().items().size(), 3);
        deliverAll();
        QCOMPARE(m_area->badge, 4);
        QCOMPARE(m_area->failed, QStringList());
        // The second page found its frameworks there.
        QStringList urls;
        for (const net::Request& request : m_network->requests)
            urls << request.url.toString();
        QCOMPARE(urls.count(address + "common_v2.zip"), 1);
    }

    // An activity that also stands in a topic that the class hides is offered under the next one.
    void hiddenTopicsOfferNothing()
    {
        run(StudentCourseActions::SET_DEFAULT_CLASS, classroom(2, {1}));
        // No answer is delivered after this, so the new class must be ready with the course file
        // that is already on the device.
        run(app::StudentAreaActions::RESET_CLASS_DATA, 2, courseUrl, 31);
        const auto topic = model().currentClassTopicDic().value(2);
        // With unit 1 hidden, activity 1 counts here besides 5 and 6; in the first class the same
        // sum gives 2.
        QCOMPARE(topic->downloadActCount() - topic->duplicatedDownloadActCount(), 3);
    }

    void lostConnectionPausesAndEverythingArrivesOnce_data()
    {
        QTest::addColumn<bool>("deviceNoticesFirst");
        QTest::newRow("the device notices first") << true;
        QTest::newRow("the download breaks off first") << false;
    }

    void lostConnectionPausesAndEverythingArrivesOnce()
    {
        QFETCH(bool, deviceNoticesFirst);
        run(DOWNLOAD_FULL_LIST, model().currentTopicActivityList());
        // The first file of the first package arrives, so the loss below interrupts that package
        // halfway.
        m_network->answer(m_network->requests.size() - 1, net::Answer{.body = "pictures"});
        if (deviceNoticesFirst)
            m_area->setConnection(false);
        else
            m_network->answer(m_network->requests.size() - 1, tl::unexpected(net::Failure()));
        // In the second case the transfer fails 500 before the device reports the loss. The
        // package must not be written off in that time, which the empty failed list at the end
        // shows.
        m_clock.advance(500);
        if (!deviceNoticesFirst)
            m_area->setConnection(false);
        m_clock.advance(5000);
        QCOMPARE(queue().count(State::Paused), queue().items().size());
        checkEverything("the loss");

        m_area->setConnection(false); // told twice
        m_area->setConnection(true);
        // One question for one loss, although the loss was reported twice.
        QCOMPARE(m_area->resumeQuestions, 1);
        run(Shared::RESUME_DOWNLOAD_ACTIVITIES);
        QCOMPARE(queue().items().first().state, State::Running); // the interrupted one
        deliverAll();
        checkEverything("the return");
        QCOMPARE(m_area->badge, 0);
        QCOMPARE(m_area->failed, QStringList());
        QCOMPARE(m_area->downloadAll, "COMPLETED_ALL");
    }

    // The archive being unpacked is finished first, and only then is there anything to go on with.
    void connectionComesBackWhileUnpacking()
    {
        const QString archive = address + "5/v1/html.zip";
        run(DOWNLOAD_SINGLE_ACTIVITY, 5, "en_AU");
        // Activity 5 is a page and so has an html.zip. The loop stops as soon as that archive is
        // requested and before it is answered; it relies on that request coming.
        while (m_network->requests.last().url != QUrl(archive)) {
            m_network->deliver();
            m_clock.advance(5);
        }
        m_network->answer(m_network->requests.size() - 1, m_network->outcomes[archive]);
        // No time passes between the answer and the return of the connection, so both changes fall
        // into the unpacking.
        m_area->setConnection(false);
        m_area->setConnection(true);
        m_clock.advance(1000);
        QCOMPARE(queue().count(State::Paused), 1);
        QCOMPARE(m_area->resumeQuestions, 1);
        run(Shared::RESUME_DOWNLOAD_ACTIVITIES);
        deliverAll();
        QCOMPARE(m_area->badge, 6);
    }

    // Whatever breaks, the package never counts as complete, and the next one starts.
    void brokenPackages_data()
    {
        QTest::addColumn<QString>("file");
        QTest::addColumn<QByteArray>("content");
        const QByteArray whole = zip({{"en_AU/a.xml", QByteArray(5000, 'a')}, {"en_AU/b.xml", "b"}});
        const QByteArray text =
            "No two of these words are quite alike, so packing leaves some bytes of each.";
        const QByteArray three = zip({{"en_AU/a.xml", text}, {"en_AU/b.xml", text}, {"en_AU/c.xml", text}});
        QTest::newRow("missing pictures") << "assets.swf" << QByteArray();
        QTest::newRow("missing questions") << "en_AU.zip" << QByteArray();
        // A zip archive ends with a record of at least 22 bytes, so losing 30 also takes part of
        // the list of entries before it.
        QTest::newRow("cut off") << "en_AU.zip" << whole.left(whole.size() - 30);
        // Damage to the third entry leaves two intact files before it, which must not make the
        // package count as complete.
        for (int entry = 0; entry < 3; ++entry)
            QTest::addRow("damaged entry %d", entry) << "en_AU.zip" << damaged(three, entry);
        QTest::newRow("a page of the network's") << "en_AU.zip" << QByteArray("<html>Please sign in</html>");
        QTest::newRow("another culture's") << "en_AU.zip" << zip({{"de_DE/a.xml", "a"}});
        // This path would lead out of the folder that the archive is unpacked into.
        QTest::newRow("hostile") << "en_AU.zip" << zip({{"../en_AU/a.xml", "a"}});
    }

    void brokenPackages()
    {
        QFETCH(QString, file);
        QFETCH(QByteArray, content);
        const QString url = address + "1/v1/" + file;
        // Empty content stands for a file that the server does not have.
        if (content.isEmpty())
            m_network->outcomes.remove(url);
        else
            m_network->script(url, content);
        run(DOWNLOAD_SINGLE_ACTIVITY, 1, "en_AU");
        run(DOWNLOAD_SINGLE_ACTIVITY, 2, "en_GB");
        run(DOWNLOAD_SINGLE_ACTIVITY, 2, "en_AU"); // the same package
        QCOMPARE(queue().items().size(), 2);
        deliverAll();
        QCOMPARE(m_area->failed, QStringList{"1 en_AU"});
        QCOMPARE(m_area->badge, 6);
        checkEverything("the broken package");

        // With the proper answers back a new request must succeed; the earlier failure may not
        // block it.
        scriptPackages();
        run(DOWNLOAD_SINGLE_ACTIVITY, 1, "en_AU");
        deliverAll();
        QCOMPARE(m_area->badge, 5);
    }

    void queueWaitsWhenTold()
    {
        run(DOWNLOAD_SINGLE_ACTIVITY, 1, "en_AU");
        run(Shared::PAUSE_DOWNLOAD_ACTIVITIES);
        deliverAll();
        QCOMPARE(queue().count(State::Paused), 1);
        // A pause asked for by action, unlike a lost connection, leads to no question about
        // resuming.
        QCOMPARE(m_area->resumeQuestions, 0);
        run(Shared::RESUME_DOWNLOAD_ACTIVITIES);
        deliverAll();
        QCOMPARE(m_area->badge, 6);
    }

    void testersFetchSomeOrAll()
    {
        run(app::TestActions::TEST_DOWNLOAD_ACTIVITIES, 2);
        QVERIFY(queue().items().isEmpty());
        // Put in place before the flag is set, so that a failed comparison, which returns early,
        // cannot leave it on for later tests.
        const QScopeGuard release([] { app::LogMessage::qaEnvironment = false; });
        app::LogMessage::qaEnvironment = true;
        // The area is built anew with the flag already on. The old one has to go first, because
        // init() replaces the network and the folder that it uses.
        cleanup();
        init();
        // The second number is the sum so far: 0, then 2, then -1 asks for all the rest, which
        // gives badges of 7, 5 and 0.
        for (const auto& [asked, fetched] : {std::pair(0, 0), {2, 2}, {-1, 7}}) {
            run(app::TestActions::TEST_DOWNLOAD_ACTIVITIES, asked);
            deliverAll();
            QCOMPARE(m_area->badge, 7 - fetched);
        }
    }

    void goingOfflineEmptiesTheQueue()
    {
        run(CANCEL_DOWNLOAD_ACTIVITY); // nothing is running
        run(DOWNLOAD_FULL_LIST, model().currentTopicActivityList());
        run(Shared::SWITCH_TO_OFFLINE, true);
        QVERIFY(queue().items().isEmpty());
        checkEverything("going offline");
        run(Shared::SWITCH_TO_OFFLINE, false);
        run(DOWNLOAD_SINGLE_ACTIVITY, 1, "en_AU");
        deliverAll();
        checkEverything("coming back");
        // Just the new request has arrived; the list dropped by going offline does not come back.
        QCOMPARE(m_area->badge, 6);
    }

    void anythingInAnyOrder_data()
    {
        QTest::addColumn<int>("seed");
        for (int seed = 1; seed <= 12; ++seed)
            QTest::newRow(qPrintable(QString::number(seed))) << seed;
    }

    void anythingInAnyOrder()
    {
        QFETCH(int, seed);
        // A fixed seed gives the same sequence of numbers in each run, so a failing row can be
        // repeated.
        QRandomGenerator random(seed);
        // Gives 1 to 8. Activity 8 does not exist, and neither does 9 in the test list below, so
        // unknown ids are tried as well.
        const auto activity = [&] { return random.bounded(1, 9); };
        const QList<std::pair<QString, std::function<void()>>> steps{
            {"one",
             [&] { run(DOWNLOAD_SINGLE_ACTIVITY, activity(), random.bounded(2) ? "en_AU" : "en_GB"); }},
            {"one German", [&] { run(DOWNLOAD_SINGLE_ACTIVITY, activity(), "de_DE"); }},
            {"topic",
             [&] { run(DOWNLOAD_TOPIC_LIST, model().currentTopicActivityList(), random.bounded(6)); }},
            {"test",
             [&] {
                 run(DOWNLOAD_TESTCOLLECTION_LIST, QStringList{"1_en_AU", "2_en_GB", "9_en_AU"});
             }},
            {"all", [&] { run(DOWNLOAD_FULL_LIST, model().currentTopicActivityList()); }},
            {"lost", [&] { m_area->setConnection(false); }},
            {"back", [&] { m_area->setConnection(true); }},
            {"resume", [&] { run(Shared::RESUME_DOWNLOAD_ACTIVITIES); }},
            {"forget", [&] { run(Shared::RESUME_DOWNLOAD_ACTIVITIES, false); }},
            {"cancel", [&] { run(CANCEL_DOWNLOAD_ACTIVITY); }},
            {"other class",
             [&] {
                 const ClassPointer next = random.bounded(2) ? classroom(1, {}) : classroom(2, {1});
                 run(StudentCourseActions::SET_DEFAULT_CLASS, next);
                 run(app::StudentAreaActions::RESET_CLASS_DATA, next->ClassroomId, next->CourseUrl,
                     next->CourseID);
                 // The course of the current class is loaded anew.
                 QVERIFY(model().courseDataReady());
             }},
            {"lost package",
             [&] {
                 const int id = activity();
                 const auto item = queue().find(id, "en_AU");
                 if (item || queue().find(id, "de_DE"))
                     return; // the player opens no activity that is being fetched
                 // The cultures of an activity share this folder, hence the two lookups above. The
                 // model is told at once, since its flags would otherwise still say that the
                 // package is there.
                 m_area->files.removeFolder({}, QString("%1_1").arg(id), true);
                 model().reDownloadedActivity(id);
             }},
            {"time", [&] { m_clock.advance(random.bounded(3000)); }},
            {"answer",
             [&] { m_network->answer(m_network->requests.size() - 1, tl::unexpected(net::Failure())); }},
        };
        for (int step = 0; step < 150; ++step) {
            if (random.bounded(2)) { // half of all steps are good answers
                const qsizetype last = m_network->requests.size() - 1;
                m_network->answer(last, m_network->outcomes[m_network->requests[last].url.toString()]);
                m_clock.advance(random.bounded(30));
            } else {
                const auto& [name, action] = steps[random.bounded(steps.size())];
                action();
                // The step's number and name go into the failure message and, with the seed, show
                // where the sequence went wrong.
                checkEverything(QString("step %1, %2").arg(step).arg(name));
            }
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
            // A failed check leaves just the function it stands in, checkEverything() or a step,
            // so the loop has to ask.
            if (QTest::currentTestFailed())
                return;
        }

        // The steps may have ended offline or paused, so the connection and the queue are brought
        // back first. The full list then asks again for packages that were cancelled, forgotten or
        // failed.
        m_area->setConnection(true);
        run(Shared::RESUME_DOWNLOAD_ACTIVITIES);
        deliverAll();
        run(DOWNLOAD_FULL_LIST, model().currentTopicActivityList());
        deliverAll();
        checkEverything("the end");
        QVERIFY(queue().items().isEmpty());
        const QString root = m_folder->filePath("Veltrano");
        // Temporary downloads and half-unpacked folders directly under the root must be gone once
        // the queue is empty.
        QCOMPARE(QDir(root).entryList({"download-*", "*.unpacking-*"}), QStringList());
    }
};

QTEST_GUILESS_MAIN(DownloadsTest)
#include "DownloadsTest.moc"
