/*
 * Runs the course data against a sample school that the test starts itself, over real HTTP
 * connections and the system clock. initTestCase() starts the school once; init() gives each test
 * its own folder, signs in and waits for the first course. Since answers come in their own time,
 * tests wait with the QTRY macros, often on the area's counters of resets, failures and displays.
 * The program also has a second role: main() can turn it into a plain downloader, which one test
 * starts and kills again and again.
 */
#include "Folders.h"
#include "app/Orvendel/Authentication.h"
#include "app/actions/ActivityCommanderEnum.h"
#include "app/communication/EndpointEnum.h"
#include "courses/StudentArea.h"
#include "demo/service/Service.h"
#include "platform/amf/Packet.h"
#include "platform/files/Files.h"
#include "platform/net/HttpNetwork.h"
#include "preferences/UserPreferenceKeyEnums.h"

#include <QProcess>
#include <QTest>

using namespace courses;
using namespace courses::DownloadActions;
using service::Trouble;
namespace wire = app::wire;

// The test starts itself as a program that only downloads these, the second into the folder of the first.
static const QByteArray childMark = "downloads-until-it-is-killed";
static const QList<ActivityPackage> packagesOfTheProgram{
    {1004, "en_AU", 1}, {1004, "de_DE", 1}, {1001, "en_AU", 1}};

// The course data against the sample school, over real connections.
class SchoolTest : public QObject
{
    Q_OBJECT

    std::unique_ptr<service::Service> m_school;
    values::SystemClock m_clock;
    // Built on the clock above and used by the area below; the order of declaration keeps each
    // alive longer than its user.
    net::HttpNetwork m_network{m_clock};
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<StudentArea> m_area;

    WrenfoldModel& model() { return m_area->model(); }

    QString signIn()
    {
        auto request = std::make_shared<wire::MobileFastLoginRequest>();
        request->Username = "mia";
        request->Password = "apple7";
        QString token;
        const QString method = app::EndpointEnum::AUTHENTICATION_NAMESPACE + ".MobileFastLogin";
        const auto transfer =
            m_network.send(net::postAmf(m_school->address() + "authentication/Gateway.aspx",
                                        amf::writeCall(method, {amf::toValue(request)})),
                           [&](const net::Outcome& outcome) {
                               const auto answer = amf::readAnswer(outcome->body);
                               token = amf::record<wire::MobileFastLoginResponse>(answer->result)->AuthToken;
                           });
        // On failure QTRY_VERIFY executes a bare return, which a function returning QString cannot
        // contain, hence the lambda. The token then stays empty and the test is already marked as
        // failed.
        [&] { QTRY_VERIFY(!token.isEmpty()); }();
        return token;
    }

    // A student area on this device, signed in.
    std::unique_ptr<StudentArea> open()
    {
        auto area = std::make_unique<StudentArea>(m_network, m_clock, m_folder->path());
        area->setHost(m_school->address() + "activities/");
        area->config->authToken = signIn();
        area->config->studentUserProfileNamespace = app::EndpointEnum::STUDENT_USERPROFILE_NAMESPACE;
        area->config->studentUserProfileEndpoint = m_school->address() + "wrenfold/Gateway.aspx";
        area->config->duelrixStudentNamespace = app::EndpointEnum::DUELRIX_SCHEDULER_SERVICE_NAMESPACE;
        area->config->duelrixStudentEndpoint = m_school->address() + "duelrix/Gateway.aspx";
        area->courses->setConfig(area->config);
        return area;
    }

    void begin()
    {
        m_area->courses->courseService().GetMobileInitializationData();
        // A new area starts with no resets, so the first one means that the classes and the course
        // have arrived.
        QTRY_VERIFY_WITH_TIMEOUT(m_area->resets > 0, 20'000);
    }

    // Everything that the course view shows.
    QStringList shownCourse()
    {
        QStringList rows{
            QString("%1 tasks, %2 to download").arg(model().classTaskCount()).arg(model().totalDownloadNo())};
        for (const CourseNode& row : model().currentTopicActivityList()) {
            rows << QString("%1 %2, score %3")
                        .arg(row->objectType)
                        .arg(row->objectName)
                        .arg(row->data->mostRecentAttemptScore);
            // dataAs() gives null for rows that are no activities, so these show no state: "1
            // Adding, score 66" against "3 Halves and quarters, score 100, missing".
            if (const auto activity = row->dataAs<ActivityDataMergeInfo>())
                rows.last() += activity->requireUpdate ? ", missing" : ", ready";
        }
        return rows;
    }

    // Asks the files on the device through a new AssetsUtils, so that the model's own flags can be
    // checked against the answer.
    bool isComplete(const ActivityPointer& activity)
    {
        return AssetsUtils(m_area->files, m_area->config)
            .getDownloadFileList(ActivityPackage::of(*activity))
            .isEmpty();
    }

    // Selects the class in the header.
    void go(int index)
    {
        const QVariantList classes = amf::toList(
            m_area->config->userPref->getPreference(preferences::UserPreferenceKeyEnums::CLASS_LIST));
        const auto next = amf::record<wire::MobileStudentClassroomCourse>(classes[index]);
        m_area->bus.run(StudentCourseActions::SET_DEFAULT_CLASS, next);
        m_area->bus.run(app::StudentAreaActions::RESET_CLASS_DATA, next->ClassroomId, next->CourseUrl,
                        next->CourseID);
    }

private slots:
    void initTestCase()
    {
        m_school = std::make_unique<service::Service>();
        QCOMPARE(m_school->problem(), QString());
    }
    void init()
    {
        m_folder = std::make_unique<QTemporaryDir>();
        m_area = open();
        begin();
    }
    void cleanup() { m_area.reset(); }

    void courseOfTheSchool()
    {
        QCOMPARE(model().currentClassID(), 201);
        QCOMPARE(model().currentClassHiddenList().first()->objectName, "Shapes for later");
        const CourseNodes& rows = model().currentTopicActivityList();
        QCOMPARE(rows[0]->objectName, "Adding");
        QCOMPARE(rows[1]->objectName, "Are you ready?");
        QVERIFY(model().totalDownloadNo() > 0);
        QVERIFY(shownCourse().contains("3 Halves and quarters, score 100, missing"));
        QVERIFY(shownCourse().contains("1 Adding, score 66")); // the first page shows it
        // The first class has neither assessments nor tasks; the one at index 2 has both, which is
        // why other tests go there.
        QCOMPARE(model().assessmentCount() + model().classTaskCount(), 0);
        go(2);
        QTRY_VERIFY(model().assessmentCount() > 0 && model().classTaskCount() > 0);
    }

    // What was not downloaded cannot be done offline, and keeps nobody from the games.
    void goingOfflineUnlocksTheHeader()
    {
        bool isLocked = false;
        m_area->bus.registerAction(app::HeaderActions::LOCK_HEADER, this,
                                   [&](const QVariantList& given) { isLocked = given[0].toBool(); });
        go(2);
        QTRY_VERIFY(model().assessmentCount() > 0 && model().classTaskCount() > 0);
        QVERIFY(isLocked);
        // Set before the action runs, so that whoever handles the action already finds the area
        // offline.
        m_area->config->isOffline = true;
        m_area->bus.run(app::SharedActions::SWITCH_TO_OFFLINE, true);
        QVERIFY(!isLocked);
    }

    void sameCourseWithoutAConnection()
    {
        const int missing = model().totalDownloadNo();
        m_area->bus.run(DOWNLOAD_SINGLE_ACTIVITY, 1003, "en_GB"); // served by the Australian package
        QTRY_COMPARE_WITH_TIMEOUT(model().totalDownloadNo(), missing - 1, 20'000);
        // Two results for one activity: the latest, 60, is shown and not the better 80. The test's
        // 70 appears in the row of its topic in place of the earlier 66.
        m_area->bus.run(app::ActivityCommanderEnum::ACTIVITYRESULT, 80, 1003, 201, 0);
        m_area->bus.run(app::ActivityCommanderEnum::ACTIVITYRESULT, 60, 1003, 201, 0);
        m_area->bus.run(app::ActivityCommanderEnum::TESTRESULT, 70, 3112, 201, 0);
        const QStringList online = shownCourse();
        QVERIFY(online.contains("3 Halves and quarters, score 60, ready"));
        QVERIFY(online.contains("1 Adding, score 70"));
        QCOMPARE(
            m_area->config->userPref->getPreference(preferences::UserPreferenceKeyEnums::DEFAULT_CLASSID),
            201);

        // A second area on the same folder, without host, endpoints or sign-in: whatever it shows
        // has to come from what the first one stored.
        m_area = std::make_unique<StudentArea>(m_network, m_clock, m_folder->path());
        m_area->config->isOffline = true;
        const qsizetype calls = m_school->calls().size();
        m_area->courses->courseService().GetMobileInitializationData();
        // Compared without waiting, because offline the data must be there when the call returns.
        QCOMPARE(m_area->resets, 1);
        QCOMPARE(shownCourse(), online);

        // Going online ends before anyone has signed in.
        m_area->bus.run(app::SharedActions::CLEAR_CLASS_SWITCH_ONLINE);
        m_area->bus.run(app::StudentAreaActions::RESET_CLASS_DATA);
        QCOMPARE(shownCourse(), online);
        QCOMPARE(m_school->calls().size(), calls);
    }

    void anotherClassAndBack()
    {
        const QStringList numbers = shownCourse();
        go(1);
        QTRY_COMPARE_WITH_TIMEOUT(m_area->resets, 2, 20'000);
        QCOMPARE(model().currentCourseID(), 32);

        // The student changes their mind before the course has arrived.
        go(0);
        go(1);
        // Two switches but one reset: the class that was left again must not be shown. The extra
        // wait gives a late answer for it time to come in before the check.
        QTRY_COMPARE_WITH_TIMEOUT(m_area->resets, 3, 20'000);
        QTest::qWait(50);
        QCOMPARE(model().currentCourseID(), 32);
        go(0);
        QTRY_COMPARE_WITH_TIMEOUT(m_area->resets, 4, 20'000);
        QCOMPARE(shownCourse(), numbers);
    }

    void whateverFailsTheCourseIsShown_data()
    {
        QTest::addColumn<QString>("what");
        QTest::addColumn<Trouble>("trouble");
        QTest::newRow("refresh refused") << "RefreshData" << Trouble::ErrorAnswer;
        QTest::newRow("refresh answered with a message") << "RefreshData" << Trouble::Message;
        QTest::newRow("refresh lost") << "RefreshData" << Trouble::HttpError;
        QTest::newRow("no assessments") << "GetUserScheduledChallengeList" << Trouble::ErrorAnswer;
        QTest::newRow("assessments lost") << "GetUserScheduledChallengeList" << Trouble::CutOff;
        QTest::newRow("assessments of a broken server") << "GetUserScheduledChallengeList" << Trouble::Fault;
    }

    void whateverFailsTheCourseIsShown()
    {
        QFETCH(QString, what);
        QFETCH(Trouble, trouble);
        go(2);
        QTRY_VERIFY_WITH_TIMEOUT(model().assessmentCount() > 0, 20'000);
        // Set once the first load is through, so that the trouble meets the second one. The
        // counter is read before that load begins, or a quick answer could be missed.
        m_school->expectTrouble(what, trouble);
        const int before = m_area->shown;
        m_area->bus.run(app::StudentAreaActions::RESET_CLASS_DATA);
        QTRY_VERIFY_WITH_TIMEOUT(m_area->shown > before, 20'000);
        QVERIFY(model().classTaskCount() > 0);
    }

    void brokenCourseFileIsFetchedAgain()
    {
        const QString folder = m_folder->filePath("Veltrano/Course/");
        // The name of the subfolder is not known here, so the first one found is taken; in a new
        // folder it belongs to the course that init() loaded.
        const QString file =
            folder + QDir(folder).entryList(QDir::Dirs | QDir::NoDotAndDotDot)[0] + "/numbers.course";
        QVERIFY(QFile::exists(file));
        QVERIFY(files::writeFile(file, "half a cou"));
        go(0);
        QTRY_COMPARE_WITH_TIMEOUT(m_area->resets, 2, 20'000);
        QCOMPARE(model().currentTopicActivityList().first()->objectName, "Adding");

        // When that fails too, the student is told, and the next refresh works.
        QVERIFY(files::writeFile(file, "half a cou"));
        // The trouble is used up by one request: the first go(0) fails and the second gets the
        // whole file, so resets goes from 2 to 3 with no step for the failure.
        m_school->expectTrouble("numbers.course", Trouble::CutOff);
        go(0);
        QTRY_COMPARE_WITH_TIMEOUT(m_area->failed.size(), 1, 20'000);
        go(0);
        QTRY_COMPARE_WITH_TIMEOUT(m_area->resets, 3, 20'000);
    }

    void packagesOfTheSchool()
    {
        m_school->expectTrouble("1005/v1/en_AU.zip", Trouble::CutOff);
        m_area->bus.run(DOWNLOAD_FULL_LIST, model().currentTopicActivityList());
        // One broken package must not hold up the others: the queue empties and just that one
        // stays missing.
        QTRY_VERIFY_WITH_TIMEOUT(m_area->courses->downloads().items().isEmpty(), 60'000);
        QCOMPARE(m_area->failed, QStringList{"1005 en_AU"});
        for (const ActivityPointer& activity : model().currentClassActivityDic())
            QCOMPARE(activity->requireUpdate, !isComplete(activity));
        QVERIFY(m_area->files.checkFile("1011_1/html/", "index.html"));
        QVERIFY(m_area->files.checkFile("common/1/js/", "application.js"));
        QCOMPARE(model().totalDownloadNo(), 1);
    }

    // Each time a program of its own downloads until it is killed, in a different moment.
    void killedProgramsLeaveNothingHalf()
    {
        constexpr int rounds = 24;
        QProcess program;
        // Standard output stays readable for the parent, which waits for a line on it below.
        program.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        int complete = 0;
        for (int round = 0; round < rounds; ++round) {
            // Each round starts without the packages, or the program would find them there and
            // have nothing to download.
            for (const ActivityPackage& package : packagesOfTheProgram)
                QDir(m_folder->filePath("Veltrano/" + folderOf(package))).removeRecursively();
            program.start(QCoreApplication::applicationFilePath(),
                          {childMark, m_folder->path(), m_school->address()});
            // Waits for the line that download() prints, so the delay counts from the start of the
            // downloads and not of the process.
            QVERIFY(program.waitForReadyRead());
            // Gives delays of 0, 25, 50 and so on up to 575 milliseconds. The last round then also
            // waits for the first package, so that complete cannot stay 0 for want of time.
            QTest::qWait(round * 25);
            if (round == rounds - 1) // at least one package has arrived by then, also on a slow machine
                QTRY_VERIFY_WITH_TIMEOUT(!isMissing(packagesOfTheProgram.first()), 60'000);
            // A killed process runs no destructors, so what lies in the folder is just what had
            // reached it by then.
            program.kill();
            QVERIFY(program.waitForFinished());

            for (const ActivityPackage& package : packagesOfTheProgram) {
                // A package is either reported missing or has the same file names as the school's
                // own folder; anything in between fails below.
                if (isMissing(package))
                    continue;
                const QDir here(m_folder->filePath("Veltrano/" + folderOf(package) + package.cultureCode));
                const QDir there(PACKAGES_FOLDER "/" + folderOf(package) + package.cultureCode);
                QCOMPARE(here.entryList(QDir::Files), there.entryList(QDir::Files));
                ++complete;
            }
        }
        QVERIFY(complete > 0);
    }

private:
    // The path has to end with a separator, since callers append the culture code directly. Both
    // cultures of 1004 share this folder.
    static QString folderOf(const ActivityPackage& package)
    {
        return AssetsUtils::getStoredParentDirectory(package.activityId, package.version);
    }
    bool isMissing(const ActivityPackage& package)
    {
        return !AssetsUtils(m_area->files, m_area->config).getDownloadFileList(package).isEmpty();
    }
};

static int download(const QString& folder, const QString& address)
{
    values::SystemClock clock;
    net::HttpNetwork network(clock);
    StudentArea area(network, clock, folder);
    area.setHost(address + "activities/");
    std::printf("begun\n");
    // Output to a pipe is buffered, so without the flush the parent would not see the line in
    // time.
    std::fflush(stdout);
    for (const ActivityPackage& package : packagesOfTheProgram) {
        const auto missing = [&] { return area.model().getActDownloadFiles(package); };
        area.courses->assetsService().GetActivityAssets(package, package.cultureCode, missing());
        // The next package is begun when the files of this one are there, so de_DE is added beside
        // a finished en_AU. WaitForMoreEvents sleeps between events instead of spinning.
        while (!missing().isEmpty())
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    // Keeps the process alive after the last package, so that the parent's kill() still finds it
    // running.
    return QCoreApplication::exec(); // until it is killed
}

// Takes the place of the usual test main, because the child's arguments must be recognised before
// QTest reads them. The four values are the program's name, the mark, the folder and the address.
int main(int count, char** values)
{
    QCoreApplication application(count, values);
    if (count == 4 && values[1] == childMark)
        return download(values[2], values[3]);
    SchoolTest test;
    return QTest::qExec(&test, count, values);
}
#include "SchoolTest.moc"
