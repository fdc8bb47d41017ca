/*
 * Tries out the stored preferences and the files beneath them in a real temporary folder. Before
 * each test, init makes a new folder and a file manager whose root is the Veltrano folder in it,
 * so no test meets the files of another. A DataPreferenceManager keeps its values in memory and
 * writes them through that file manager, and stored opens a second one on the same file to show
 * what has reached the disk. The remaining tests turn to the file manager's limits, the clean-up
 * and the paths of activity files.
 */
#include "preferences/DataPreferenceManager.h"
#include "preferences/LocalDataCleanUpController.h"
#include "preferences/MobileActivityDataLocation.h"
#include "preferences/OfflineFileManager.h"

#include <QDir>
#include <QTemporaryDir>
#include <QTest>

using namespace preferences;
using Write = IUserPreferences::Write;

class PreferencesTest : public QObject
{
    Q_OBJECT
private slots:
    void init()
    {
        // Replacing the old folder deletes it with its contents. The file manager takes its path
        // from the new one, so the folder has to come first.
        m_folder = std::make_unique<QTemporaryDir>();
        m_files = std::make_unique<OfflineFileManager>(m_folder->path(), "Veltrano/");
    }

    void valuesReturnAfterRestart()
    {
        // Nested maps, a fraction and a list of mixed types have to come back equal, not just
        // simple values.
        const QVariantMap dictionary{
            {"ann", QVariantMap{{"expiry", 12.5}, {"classes", QVariantList{1, "two"}}}}};
        DataPreferenceManager device(*m_files);
        // Set before prepare has named a file, so this value never gets into it.
        device.setPreference("lost", 1);
        device.prepare("users.data", "preferences/");
        QVERIFY(!QFile::exists(userFile("users.data")));
        device.setPreference("userDict", dictionary);
        // A value written later can be read back at once, but another start would not find it yet.
        device.setPreference("later", true, Write::Later);
        QCOMPARE(device.getPreference("later"), true);
        QCOMPARE(stored("users.data").getPreference("later"), QVariant());
        // Writes what was put off and then empties the memory, so the same manager no longer knows
        // the value while the file does.
        device.cleanUp();
        QCOMPARE(device.getPreference("later"), QVariant());
        QCOMPARE(stored("users.data").getPreference("later"), true);
        QCOMPARE(stored("users.data").getPreference("userDict"), dictionary);
        QCOMPARE(stored("users.data").getPreference("lost"), QVariant());
    }

    void failedWriteKeepsTheFileAndIsMadeUpFor()
    {
        DataPreferenceManager device(*m_files);
        device.prepare("users.data", "preferences/");
        device.setPreference("key", "old");
        const QString folder = m_folder->filePath("Veltrano/preferences");
        const QString hidden = m_folder->filePath("elsewhere");
        // The folder's place is taken by a file, so nothing can be written there, by root either.
        QVERIFY(QDir().rename(folder, hidden));
        QVERIFY(QFile(folder).open(QIODevice::WriteOnly));
        // This write fails without a word to the caller. The new value stays in memory and the
        // file keeps the old one, until storePreference writes it below.
        device.setPreference("key", "new");
        QVERIFY(!m_files->storeData("preferences/", "users.data", 1));
        // The file has to go before the folder can have its name back.
        QVERIFY(QFile::remove(folder));
        QVERIFY(QDir().rename(hidden, folder));
        QCOMPARE(stored("users.data").getPreference("key"), "old");
        device.storePreference();
        QCOMPARE(stored("users.data").getPreference("key"), "new");
    }

    void unreadableFileIsKeptBeside()
    {
        // Made by hand, since no manager has stored anything here yet.
        QVERIFY(QDir().mkpath(m_folder->filePath("Veltrano/preferences")));
        QFile file(userFile("ann.pref"));
        QVERIFY(file.open(QIODevice::WriteOnly));
        file.write("damaged");
        file.close();
        DataPreferenceManager user(*m_files);
        user.prepare("ann.pref", "preferences/");
        // Preparing leaves the damaged file where it is. Once a value is set, the new contents
        // have the name, and the old bytes are found under the added ending.
        QVERIFY(QFile::exists(userFile("ann.pref")));
        user.setPreference("key", 1);
        QCOMPARE(stored("ann.pref").getPreference("key"), 1);
        QFile kept(userFile("ann.pref.bad"));
        QVERIFY(kept.open(QIODevice::ReadOnly));
        QCOMPARE(kept.readAll(), QByteArray("damaged"));
    }

    void removedStoreComesBackWhole()
    {
        DataPreferenceManager user(*m_files);
        user.prepare("ann.pref", "preferences/");
        user.setPreference("former", 1);
        // Deletes the file but not the values in memory, so the next write brings the former ones
        // back too.
        user.removePreference();
        QVERIFY(!QFile::exists(userFile("ann.pref")));
        user.setPreference("new", 2);
        QCOMPARE(stored("ann.pref").getPreference("former"), 1);
    }

    void userNameStaysOneFileOfTheFolder()
    {
        // If the first name were resolved as a path, it would end up as b.pref and share a file
        // with the third. Three files show that each name keeps its own.
        for (const char* name : {"a/../b.pref", "../../x.pref", "b.pref"}) {
            DataPreferenceManager user(*m_files);
            user.prepare(name, "preferences/");
            user.setPreference("name", name);
        }
        const QDir folder(m_folder->filePath("Veltrano/preferences"));
        QCOMPARE(folder.entryList(QDir::Files).size(), 3);
        QCOMPARE(stored("b.pref").getPreference("name"), "b.pref");
        // Climbing names must leave nothing beside the root either.
        QCOMPARE(QDir(m_folder->path()).entryList(QDir::AllEntries | QDir::NoDotAndDotDot),
                 QStringList{"Veltrano"});
    }

    void nothingOutsideTheRootIsTouched_data()
    {
        QTest::addColumn<QString>("folder");
        QTest::addColumn<QString>("name");
        QTest::newRow("parent") << "../"
                                << "outside";
        // This folder's name begins with that of the root, so comparing the beginnings of the
        // paths would wrongly take it for a folder inside.
        QTest::newRow("by the folder's own name") << "../VeltranoOther/"
                                                  << "outside";
        // The path looks as if it stayed inside, but the link leads to the folder above the root.
        QTest::newRow("link") << "link/"
                              << "outside";
        // The root itself may not be read, overwritten or removed as if it were an entry of its
        // own.
        QTest::newRow("the root itself") << ""
                                         << ".";
    }

    void nothingOutsideTheRootIsTouched()
    {
        QFETCH(QString, folder);
        QFETCH(QString, name);
        QVERIFY(m_files->storeData("", "inside", 1));
        QVERIFY(QDir(m_folder->path()).mkdir("VeltranoOther"));
        QVERIFY(QFile::link(m_folder->path(), m_folder->filePath("Veltrano/link")));
        // Real files are put where the paths lead, by a manager with its root one level higher.
        // Otherwise a refusal could not be told from a file that is not there.
        for (const char* outside : {"outside", "VeltranoOther/outside"})
            QVERIFY(OfflineFileManager(m_folder->path()).storeData("", outside, 1));
        QVERIFY(!m_files->checkFile(folder, name));
        QVERIFY(!m_files->storeData(folder, name, 2));
        QCOMPARE(m_files->retrieveData(folder, name), QVariant());
        QVERIFY(!m_files->removeFile(folder, name));
        QVERIFY(!m_files->removeFolder(folder, name, true));
        QVERIFY(QFile::exists(m_folder->filePath("outside")));
        QVERIFY(QFile::exists(m_folder->filePath("VeltranoOther/outside")));
        QVERIFY(m_files->checkFile("", "inside"));
    }

    void foldersAreRemovedWholeOnlyWhenAsked()
    {
        QVERIFY(m_files->storeData("123_4/en_AU/", "question", 1));
        QVERIFY(m_files->checkFile("", "123_4/"));
        // The result is no sign of success: this call returns true, and the next, which removes
        // the folder with all it holds, returns false. The check at the end settles whether it is
        // gone.
        QVERIFY(m_files->removeFolder("", "123_4"));
        QVERIFY(!m_files->removeFolder("", "123_4", true));
        QVERIFY(!m_files->checkFile("", "123_4"));
    }

    void remainsOfOlderReleasesGo()
    {
        LocalDataCleanUpController cleanUp(m_folder->path());
        // The first run finds nothing to remove and has to cope with that.
        cleanUp.execute();
        QVERIFY(m_files->storeData("setting/inner/", "file", 1));
        QVERIFY(m_files->storeData("", "kept", 1));
        // This remnant lies beside the root, not in it, so it is stored through a manager for the
        // outer folder.
        QVERIFY(OfflineFileManager(m_folder->path()).storeData("", "userPreferences.data", 1));
        cleanUp.execute();
        QVERIFY(!m_files->checkFile("", "setting"));
        QVERIFY(m_files->checkFile("", "kept"));
        QVERIFY(!QFile::exists(m_folder->filePath("userPreferences.data")));
    }

    void activityFilesLieInTheFolderOfTheirVersion()
    {
        const MobileActivityDataLocation files("B/");
        // Activity and version together name the folder, 123_4. The language is part of the file
        // name here, a folder of its own for questions, and absent from the other two paths.
        QCOMPARE(files.guidListURL(123, "en_AU", 4), "B/123_4/123.en_AU.Activity.xml");
        QCOMPARE(files.questionURL(123, "en_AU", "G", 4), "B/123_4/en_AU/G.QuestionXML.xml");
        QCOMPARE(files.specURL(123, "en_AU", 4), "B/123_4/123.act");
        QCOMPARE(files.assetsURL(123, "en_AU", 4), "B/123_4/assets.swf");
        // Neither the language nor the question's name may bring a step upwards into the path.
        QVERIFY(!files.questionURL(123, "../../x", "../G", 4).contains("../"));
    }

private:
    QString userFile(const QString& name) const { return m_folder->filePath("Veltrano/preferences/" + name); }

    // What another start of the application would read.
    DataPreferenceManager stored(const QString& name)
    {
        DataPreferenceManager preferences(*m_files);
        preferences.prepare(name, "preferences/");
        return preferences;
    }

    // Declared before the file manager and so destroyed after it: the folder outlasts the object
    // that works in it.
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<OfflineFileManager> m_files;
};

QTEST_GUILESS_MAIN(PreferencesTest)
#include "PreferencesTest.moc"
