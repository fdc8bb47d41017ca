/*
 * Checks how AssetsUtils finds out which parts of an activity package still have to be fetched,
 * and how long it relies on an earlier finding. init empties the folder and sets short address
 * prefixes, put lays out the parts a test wants present, and the test compares the addresses
 * listed or the answer of checkIsDownloaded. A package with id 7 and version 0 lives in the folder
 * "7_0" and is fetched from addresses containing "7/v0".
 */
#include "courses/AssetsUtils.h"
#include "platform/files/Files.h"
#include "preferences/DataPreferenceManager.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "preferences/OfflineFileManager.h"

#include <QTemporaryDir>
#include <QTest>

using namespace courses;
using Recheck = AssetsUtils::Recheck;
namespace Key = preferences::DevicePreferenceKeyEnum;

class ActivityPackageTest : public QObject
{
    Q_OBJECT

    QTemporaryDir m_folder;
    preferences::OfflineFileManager m_files{m_folder.path()};
    // Shared with each AssetsUtils, so a test can change settings after the object has been built.
    std::shared_ptr<app::CourseServiceConfigs> m_config = std::make_shared<app::CourseServiceConfigs>();

    // Plain files, and folders whose names end in "/".
    void put(const QStringList& names)
    {
        // The tests ask only whether a file is there, so one letter of content is enough.
        for (const QString& name : names) {
            if (name.endsWith('/'))
                QVERIFY(files::makeFolder(m_folder.filePath(name)));
            else
                QVERIFY(files::writeFile(m_folder.filePath(name), "x"));
        }
    }

private slots:
    void init()
    {
        // m_folder lasts as long as the test object; without this a data row would find the files
        // of the row before.
        QDir(m_folder.path()).removeRecursively();
        QDir().mkpath(m_folder.path());
        m_config->devicePref = std::make_shared<preferences::DataPreferenceManager>(m_files);
        m_config->devicePref->prepare("users.data", "preferences/");
        // One letter per kind of address keeps the expected lists short and shows which preference
        // each part came from.
        m_config->devicePref->setPreference(Key::ACTIVITY_ASSET_URL, "a:");
        m_config->devicePref->setPreference(Key::QUESTION_ASSET_URL, "q:");
        m_config->devicePref->setPreference(Key::ACTIVITY_FRAMEWORK_URL, "f:");
    }

    void missingFilesAreListed_data()
    {
        QTest::addColumn<bool>("isHtml");
        QTest::addColumn<QStringList>("present");
        // Addresses in the order of the list, parted by spaces; ">" precedes the local folder
        // where an entry names one.
        QTest::addColumn<QString>("missing");
        QTest::newRow("nothing there")
            << false << QStringList()
            << "a:7/v0/assets.swf a:7/v0/7.act q:7/v0/7.en.Activity.xml q:7/v0/en.zip";
        // The files of "de" do not count for "en", while assets.swf and 7.act serve both cultures.
        QTest::newRow("another culture")
            << false << QStringList{"7_0/assets.swf", "7_0/7.act", "7_0/7.de.Activity.xml", "7_0/de/"}
            << "q:7/v0/7.en.Activity.xml q:7/v0/en.zip";
        QTest::newRow("no pictures") << false << QStringList{"7_0/7.act", "7_0/7.en.Activity.xml", "7_0/en/"}
                                     << "a:7/v0/assets.swf";
        QTest::newRow("complete") << false
                                  << QStringList{"7_0/assets.swf", "7_0/7.act", "7_0/7.en.Activity.xml",
                                                 "7_0/en/"}
                                  << "";
        // A page needs html.zip in place of assets.swf and the .act file, and the shared
        // frameworks besides. Folder common/3 is there, so only the vendor archive is listed, to
        // be stored under vendor/4.
        QTest::newRow("no page")
            << true << QStringList{"common/3/"}
            << "f:vendor_v4.zip>vendor/4 a:7/v0/html.zip q:7/v0/7.en.Activity.xml q:7/v0/en.zip";
        QTest::newRow("page without framework")
            << true << QStringList{"common/3/", "7_0/html/index.html", "7_0/7.en.Activity.xml", "7_0/en/"}
            << "f:vendor_v4.zip>vendor/4";
        QTest::newRow("complete page") << true
                                       << QStringList{"common/3/", "vendor/4/", "7_0/html/index.html",
                                                      "7_0/7.en.Activity.xml", "7_0/en/"}
                                       << "";
    }

    // The list and the check must never disagree.
    void missingFilesAreListed()
    {
        QFETCH(bool, isHtml);
        QFETCH(QStringList, present);
        QFETCH(QString, missing);
        put(present);
        AssetsUtils assets(m_files, m_config);
        // The framework numbers are given in each row but matter only for pages: "nothing there"
        // lists neither common nor vendor.
        const ActivityPackage package{7, "en", 0, isHtml, {.common = 3, .vendor = 4}};
        QStringList found;
        for (const app::FileEntry& file : assets.getDownloadFileList(package))
            found << file.url + (file.localStorage.isEmpty() ? "" : ">" + file.localStorage);
        QCOMPARE(found.join(' '), missing);
        QCOMPARE(assets.checkIsDownloaded(package), missing.isEmpty());
    }

    void testersTakeEverythingFromTheirServer()
    {
        m_config->testSettings = {true, "tester:2000"};
        AssetsUtils assets(m_files, m_config);
        // The package is not marked as a page, yet with test settings the list holds the common
        // framework and html.zip. The addresses leave out the version and the usual prefixes.
        const auto missing = assets.getDownloadFileList({7, "en", 1, false, {.common = 3, .vendor = 4}});
        // The configuration outlives this test. It is put back before the comparisons because a
        // failed one returns at once.
        m_config->testSettings = {};
        QCOMPARE(missing[0].url, "http://tester:2000/common/3.zip");
        QCOMPARE(missing[2].url, "http://tester:2000/7/html.zip");
    }

    void whatWasFoundIsRemembered()
    {
        const ActivityPackage package{7, "en", 1};
        const QStringList files{"7_1/assets.swf", "7_1/7.act", "7_1/7.en.Activity.xml", "7_1/en/"};
        AssetsUtils assets(m_files, m_config);
        // This first check looks at the folder and remembers that the package is missing, so the
        // files added next go unnoticed.
        QVERIFY(!assets.checkIsDownloaded(package));
        put(files);
        QVERIFY(!assets.checkIsDownloaded(package)); // without a look
        // Stores the finding, so that even a newly built object starts with the answer "missing".
        assets.saveMobileActivities();

        AssetsUtils later(m_files, m_config);
        QVERIFY(!later.checkIsDownloaded(package));
        // Drops what was remembered as missing, so the next check looks at the folder again and
        // finds the files.
        later.forgetMissingPackages();
        QVERIFY(later.checkIsDownloaded(package));
        m_files.removeFolder({}, "7_1/en", true);
        QVERIFY(later.checkIsDownloaded(package)); // likewise
        // Asks for a fresh look at the culture's part, which notices that the folder "en" is gone.
        QVERIFY(!later.checkIsDownloaded(package, Recheck::Culture));
        QVERIFY(!later.checkIsDownloaded({0, "en", 1}));
    }

    void addressesMayArriveLate()
    {
        m_config->devicePref->setPreference(Key::ACTIVITY_ASSET_URL, amf::null());
        AssetsUtils assets(m_files, m_config);
        // The address was null when the object was built, so it has to be read when the list is
        // made and not kept from the constructor.
        m_config->devicePref->setPreference(Key::ACTIVITY_ASSET_URL, "new:");
        QCOMPARE(assets.getDownloadFileList({7, "en", 1}).first().url, "new:7/v1/assets.swf");
    }
};

QTEST_GUILESS_MAIN(ActivityPackageTest)
#include "ActivityPackageTest.moc"
