/*
 * Follows files from a download request through the scripted network to the disk and to the result
 * or fault heard by the caller. The fixture registers one pair of handlers that turn each outcome
 * into a line of text, and lists what is left on disk. deliver() hands over the network answers
 * and advancing the manual clock lets archives unpack, so a test can stop between the two steps.
 * Together the tests hold that a batch reports once, leaves no partial files and stays inside its
 * root.
 */
#include "app/communication/ErrorCode.h"
#include "app/communication/RemoteService.h"
#include "app/communication/RemoteSingleton.h"
#include "platform/display/Group.h"
#include "platform/files/Files.h"
#include "support/ManualClock.h"
#include "support/ScriptedNetwork.h"
#include "support/Zip.h"

#include <QtTest>

using namespace app;

// Files that the remote-call layer fetches and keeps.
class DownloadTest : public QObject
{
    Q_OBJECT

private slots:
    void init();

    void fileIsFetchedOnceAndThenKept();
    void missingFileLeavesNothing();
    void packageAppearsOnlyWhenComplete();
    void existingFolderIsFilledDirectly();
    void archivesOfTwoBatchesDoNotMix();
    void packageAskedForTwiceStaysWhole();
    void damagedArchiveFails();
    void cancelEndsTheNewestBatch();
    void cancelWhileUnpackingLetsItFinish();
    void everyDownloadEndsOnce_data();
    void everyDownloadEndsOnce();
    void leftoversOfAnEndedProgramGo();
    void hostileNamesStayInside_data();
    void hostileNamesStayInside();

private:
    void download(const QString& folder, const QList<FileEntry>& files);
    // Paths are relative to the application folder inside the temporary one, which leaves room
    // beside it for files that must not be touched.
    QString file(const QString& name) const { return m_folder->path() + "/Veltrano/" + name; }
    QStringList filesBelowRoot() const;

    // The service refers to the clock and the network, so it is declared after them and destroyed
    // first.
    values::ManualClock m_clock;
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<ScriptedNetwork> m_network;
    std::unique_ptr<RemoteService> m_service;
    QStringList m_heard;
};

void DownloadTest::init()
{
    m_heard.clear();
    m_folder = std::make_unique<QTemporaryDir>();
    m_network = std::make_unique<ScriptedNetwork>();
    m_service = std::make_unique<RemoteService>(*m_network, m_clock, m_folder->path() + '/');
    // A success is noted as the content and the last argument, which tells a fresh download
    // ("Batch file") from a kept one ("file exist").
    m_service->setUpCommander("files", Host(this), "Load", {Handler([this](const QVariantList& arguments) {
                                  const auto event = arguments.at(0).value<FrameworkResultEvent>();
                                  m_heard << event.result.toString() + ", " + event.args.last().toString();
                              })},
                              {Handler([this](const QVariantList& arguments) {
                                  const auto fault = arguments.at(0).value<FrameworkFaultEvent>();
                                  m_heard << QStringLiteral("fault %1").arg(fault.errorCode);
                              })});
}

void DownloadTest::download(const QString& folder, const QList<FileEntry>& files)
{
    m_service->sendRequestInBatch(
        {.alias = "files", .method = "Load", .relativePath = folder, .files = files});
}

QStringList DownloadTest::filesBelowRoot() const
{
    QStringList names;
    // Walks the whole temporary folder and includes hidden files, so anything written outside the
    // root appears as a path with "../" and leftovers cannot hide.
    QDirIterator walk(m_folder->path(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
    while (walk.hasNext())
        names << QDir(file({})).relativeFilePath(walk.next());
    // The directory iterator gives no fixed order, and the lists are compared as a whole.
    names.sort();
    return names;
}

void DownloadTest::fileIsFetchedOnceAndThenKept()
{
    m_network->script("http://host/course/7.dat", "course");
    QVERIFY(m_service->addSource({.alias = "files",
                                  .serviceType = "URLSTREAM",
                                  .httpURL = "http://host/course/7.dat",
                                  .relativePath = "Course/",
                                  .filename = "7.dat"}));
    display::Group place;
    // The progress bar is expected to take its width from this group.
    place.setSize(300, 20);
    const ServiceRequest request{.alias = "files", .method = "Load", .progressBarGroup = &place};
    m_service->sendRequest(request);
    // Nothing is reported before the network has answered.
    QCOMPARE(m_heard, QStringList());
    m_network->deliver();
    QCOMPARE(m_heard, QStringList{"course, Batch file"});

    m_service->sendRequest(request); // delivered before it returns
    // Two requests leave one bar in the group, not two.
    QCOMPARE(place.children().size(), 1);
    QCOMPARE(place.children()[0]->width(), 300.0);
    QCOMPARE(m_heard.value(1), "course, file exist");
    // The second request was met from the disk, so the network still counts one.
    QCOMPARE(m_network->requests.size(), 1);
    QVERIFY(m_service->checkFile("Course/", "7.dat"));
    m_service->removeFile("Course/", "7.dat");
    QVERIFY(!m_service->checkFile("Course/", "7.dat"));
}

void DownloadTest::missingFileLeavesNothing()
{
    // The address has no script, so the fetch fails; not even an empty file may remain.
    download("Course/", {{"http://host/missing.dat"}});
    m_network->deliver();
    QCOMPARE(m_heard, QStringList{"fault 2032"});
    QCOMPARE(filesBelowRoot(), QStringList());
}

void DownloadTest::packageAppearsOnlyWhenComplete()
{
    m_network->script("http://host/5.act", "act");
    // The query after the name must not keep the file from being treated as an archive. Of its
    // entries, the hidden one and the one that climbs out of the folder are left out.
    m_network->script("http://host/en.zip?v=1",
                      zip({{"en/"}, {"en/q.xml", "question"}, {"en/.hidden", "x"}, {"../out", "x"}}));
    m_network->script("http://host/framework.zip", zip({{"common.js", "code"}}));
    // The last archive names a folder of its own, so it lands beside the package instead of in it.
    const QList<FileEntry> files{
        {"http://host/5.act"}, {"http://host/en.zip?v=1"}, {"http://host/framework.zip", "common/3/"}};

    download("5_1/", files);
    m_network->deliver();
    // The first files have arrived, but the package folder appears only after the last entry has
    // succeeded.
    QVERIFY(!QFileInfo::exists(file("5_1")));
    QVERIFY(m_service->isDownloadBusy());
    // Entries go one after another: this step unpacks the first archive, which lets the next be
    // requested and delivered.
    m_clock.advance(1000);
    m_network->deliver();
    m_clock.advance(1000);
    QCOMPARE(m_heard, QStringList{"act, Batch file"});
    QVERIFY(!m_service->isDownloadBusy());
    QCOMPARE(filesBelowRoot(), (QStringList{"5_1/5.act", "5_1/en/q.xml", "common/3/common.js"}));

    // From here the last address fails. The plain file and the first archive do arrive, yet no 6_1
    // folder may appear.
    m_network->outcomes.remove("http://host/framework.zip");
    download("6_1/", files);
    m_network->deliver();
    m_clock.advance(1000);
    m_network->deliver();
    QCOMPARE(m_heard.value(1), "fault 2032");
    QVERIFY(!QFileInfo::exists(file("6_1")));
}

void DownloadTest::existingFolderIsFilledDirectly()
{
    // The folder is there already, so new files join it and the old one must survive.
    QVERIFY(files::writeFile(file("5_1/5.act"), "act"));
    m_network->script("http://host/list.xml", "list");
    m_network->script("http://host/fr.zip", zip({{"fr/q.xml", "question"}}));
    download("5_1/", {{"http://host/list.xml"}, {"http://host/fr.zip"}});
    m_network->deliver();
    m_clock.advance(1000);
    QCOMPARE(filesBelowRoot(), (QStringList{"5_1/5.act", "5_1/fr/q.xml", "5_1/list.xml"}));
}

void DownloadTest::archivesOfTwoBatchesDoNotMix()
{
    // Each archive holds two files, so a mix-up between two unpackings under way would show in the
    // list.
    m_network->script("http://host/a.zip", zip({{"a1", "a"}, {"a2", "a"}}));
    m_network->script("http://host/b.zip", zip({{"b1", "b"}, {"b2", "b"}}));
    download("a/", {{"http://host/a.zip"}});
    download("b/", {{"http://host/b.zip"}});
    m_network->deliver();
    m_clock.advance(1000);
    QCOMPARE(m_heard.size(), 2);
    QCOMPARE(filesBelowRoot(), (QStringList{"a/a1", "a/a2", "b/b1", "b/b2"}));
}

void DownloadTest::packageAskedForTwiceStaysWhole()
{
    m_network->script("http://host/5.act", "act");
    m_network->script("http://host/en.zip", zip({{"en/q.xml", "question"}}));
    const QList<FileEntry> files{{"http://host/5.act"}, {"http://host/en.zip"}};
    download("5_1/", files);
    m_network->deliver();
    QVERIFY(m_service->isDownloadBusy());

    // Asked for again while the first batch is still unpacking. Both must report, one after the
    // other, and the folder must hold the full package at the end.
    download("5_1/", files);
    m_clock.advance(1000);
    QCOMPARE(m_heard.size(), 1);
    m_network->deliver();
    m_clock.advance(1000);
    QCOMPARE(m_heard.size(), 2);
    QCOMPARE(filesBelowRoot(), (QStringList{"5_1/5.act", "5_1/en/q.xml"}));
}

void DownloadTest::damagedArchiveFails()
{
    // Sixty bytes cannot hold the archive: its local header and name (32), directory entry and
    // name (48) and end record (22) take 102 even without data.
    m_network->script("http://host/a.zip", zip({{"a1", QByteArray(500, 'a')}}).left(60));
    download("a/", {{"http://host/a.zip"}});
    m_network->deliver();
    m_clock.advance(1000);
    QCOMPARE(m_heard, QStringList{"fault 2032"});
    QCOMPARE(filesBelowRoot(), QStringList());
}

void DownloadTest::cancelEndsTheNewestBatch()
{
    m_network->script("http://host/a", "a");
    m_network->script("http://host/b", "b");
    download("f/", {{"http://host/a"}});
    download("f/", {{"http://host/b"}});
    m_service->cancelDownloadItems();
    // The newest batch is already cancelled, and a second call does not reach back to the older
    // one, which still delivers.
    m_service->cancelDownloadItems();
    m_network->deliver();
    QCOMPARE(m_heard, (QStringList{"fault 5", "a, Batch file"}));
    // With nothing under way, cancelling reports nothing.
    m_service->cancelDownloadItems();
    QCOMPARE(m_heard.size(), 2);
}

void DownloadTest::cancelWhileUnpackingLetsItFinish()
{
    m_network->script("http://host/a.zip", zip({{"a1", "a"}, {"a2", "a"}}));
    download("a/", {{"http://host/a.zip"}});
    m_network->deliver();
    // The archive has arrived and is the last entry, so the batch ends as a success in spite of
    // the cancel. An archive gives no text, hence the empty content.
    m_service->cancelDownloadItems();
    m_service->cancelDownloadItems();
    m_clock.advance(1000);
    QCOMPARE(m_heard, QStringList{", Batch file"});

    // Here a second entry is still to come. The unpacking under way ends, then the batch stops
    // with the cancel fault and its folder is never put in place.
    download("b/", {{"http://host/a.zip"}, {"http://host/a.zip"}});
    m_network->deliver();
    m_service->cancelDownloadItems();
    m_clock.advance(1000);
    QCOMPARE(m_heard, (QStringList{", Batch file", "fault 5"}));
    QVERIFY(!QFileInfo::exists(file("b")));
}

// Whatever the entry is, the caller hears exactly once how it went.
void DownloadTest::everyDownloadEndsOnce_data()
{
    QTest::addColumn<QString>("url");
    QTest::addColumn<QByteArray>("content");
    QTest::addColumn<QString>("heard");
    // An archive without entries is valid and succeeds, unlike empty or foreign content under the
    // same name.
    QTest::newRow("empty archive") << "http://host/a.zip" << zip({}) << ", Batch file";
    QTest::newRow("no archive") << "http://host/a.zip" << QByteArray("page") << "fault 2032";
    QTest::newRow("nothing") << "http://host/a.zip" << QByteArray() << "fault 2032";
    QTest::newRow("no address") << "" << QByteArray("x") << "fault 2032";
    // The address ends in a slash and gives no file name to store under.
    QTest::newRow("no name") << "http://host/" << QByteArray("x") << "fault 2032";
}

void DownloadTest::everyDownloadEndsOnce()
{
    QFETCH(QString, url);
    QFETCH(QByteArray, content);
    QFETCH(QString, heard);
    m_network->script(url, content);
    // The entry is listed twice, so a batch that reported per file would be heard twice.
    download("a/", {{url}, {url}});
    // One turn more than there are entries, to catch a late second report.
    for (int turn = 0; turn < 3; ++turn) {
        m_network->deliver();
        m_clock.advance(1000);
    }
    QCOMPARE(m_heard, QStringList{heard});
}

void DownloadTest::leftoversOfAnEndedProgramGo()
{
    // These are written after init() has built the service, so the clean-up has to happen with its
    // use, not in its constructor. The finished package 5_1 must stay.
    QVERIFY(files::writeFile(file("download-Ab12Cd/1/5.act"), "act"));
    QVERIFY(files::writeFile(file("5_1.unpacking-Ab12Cd/en/q.xml"), "question"));
    QVERIFY(files::writeFile(file("5_1/5.act"), "act"));
    m_network->script("http://host/a", "a");
    download("f/", {{"http://host/a"}});
    m_network->deliver();
    QCOMPARE(filesBelowRoot(), (QStringList{"5_1/5.act", "f/a"}));
}

void DownloadTest::hostileNamesStayInside_data()
{
    QTest::addColumn<QString>("folder");
    QTest::addColumn<QString>("name");
    QTest::newRow("nothing") << ""
                             << "";
    QTest::newRow("the folder itself") << ""
                                       << ".";
    // Below "kept/" the two dots lead back to the root itself, which must not be removed.
    QTest::newRow("the folder above") << "kept/"
                                      << "..";
    QTest::newRow("the folder itself, below") << "kept/"
                                              << "./";
    QTest::newRow("out of the root") << ""
                                     << "../outside";
    // The percent signs stand for dots: decoded, the name is the same as in the row before.
    QTest::newRow("encoded") << ""
                             << "%2e%2e/outside";
}

void DownloadTest::hostileNamesStayInside()
{
    QFETCH(QString, folder);
    QFETCH(QString, name);
    QVERIFY(files::writeFile(file("kept/file"), "x"));
    // Lies beside the root, where the climbing names lead.
    QVERIFY(files::writeFile(m_folder->filePath("outside/file"), "x"));
    // Holds both files, the outer one as "../outside/file", so a removal on either side would
    // change the list.
    const QStringList before = filesBelowRoot();
    m_service->removeFolder(folder, name);
    m_service->removeFile(folder, name);
    QCOMPARE(filesBelowRoot(), before);
    // With an empty folder this path names a file that exists, and the answer is still no.
    QVERIFY(!m_service->checkFile(folder, "../outside/file"));
}

QTEST_MAIN(DownloadTest)
#include "DownloadTest.moc"
