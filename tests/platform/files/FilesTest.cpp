/*
 * Checks that names from outside lead to places below a given root, that any text can become a
 * single file name, and that reading and writing report failures in their results. safeJoin()
 * judges folder and name together and gives either a path or an error, and the names that
 * safeName() makes must pass it. The tests work in temporary folders that vanish with their
 * QTemporaryDir.
 */
#include "platform/files/Files.h"

#include <QDir>
#include <QTemporaryDir>
#include <QTest>

class FilesTest : public QObject
{
    Q_OBJECT
private slots:
    void safeNames_data()
    {
        QTest::addColumn<QString>("folder");
        QTest::addColumn<QString>("name");
        QTest::addColumn<QString>("path"); // below the root; empty when refused
        QTest::newRow("plain") << "preferences/"
                               << "users.data"
                               << "preferences/users.data";
        QTest::newRow("folder in the name") << ""
                                            << "common/12"
                                            << "common/12";
        QTest::newRow("a folder") << ""
                                  << "123_4/"
                                  << "123_4";
        QTest::newRow("doubled slash") << "a//"
                                       << "b"
                                       << "a/b";
        QTest::newRow("back and forth inside") << "a/"
                                               << "../b"
                                               << "b";
        QTest::newRow("point in front") << ""
                                        << ".x"
                                        << ".x";
        // A percent sign that begins no code is an ordinary character.
        QTest::newRow("letters and percent") << ""
                                             << "50% é.pref"
                                             << "50% é.pref";
        QTest::newRow("link that stays inside") << "inner/"
                                                << "x"
                                                << "inner/x";
        // Some of these write points or slashes as percent codes: ..%2fx becomes ../x once
        // decoded. The name a/.. leads back to the root itself, which is no place below it, and
        // outer and dangling are links that lead out.
        for (const char* name : {"../x", "a/../../x", "%2e%2e/x", "a/%2E%2E/%2e%2e/x", "..%2fx", "", ".",
                                 "..", "a/..", "/etc/passwd", "outer/x", "outer", "dangling", "dangling/x"})
            QTest::addRow("refused: %s", name) << "" << name << "";
        // Comparing only how the paths begin would let this through, since root2 begins with root.
        QTest::newRow("neighbour with the same beginning") << "../"
                                                           << "root2/x"
                                                           << "";
        QTest::newRow("no name in a folder") << "preferences/"
                                             << ""
                                             << "";
        QTest::newRow("zero character") << "" << QString("a") + QChar(0) + "b"
                                        << "";
        // 200,000 characters must end in a refusal like the others, with the whole name in the
        // message.
        QTest::newRow("endless") << "" << QString("a/").repeated(100'000) << "";
    }

    void safeNames()
    {
        QFETCH(QString, folder);
        QFETCH(QString, name);
        QFETCH(QString, path);
        QTemporaryDir place;
        const QString root = place.filePath("root/");
        QDir(place.path()).mkpath("root/real");
        QDir(place.path()).mkpath("root2");
        // Targets count from the folder that holds the link: inner stays in the root, outer leaves
        // it, and dangling points outside at something that does not exist.
        QFile::link("real", root + "inner");
        QFile::link("../root2", root + "outer");
        QFile::link("../root2/missing", root + "dangling");

        const auto joined = files::safeJoin(root, folder, name);
        if (!path.isEmpty()) {
            QVERIFY(joined);
            // The path keeps the link as it was named: inner/x, not real/x.
            QCOMPARE(*joined, root + path);
        } else {
            QVERIFY(!joined);
            QCOMPARE(joined.error().kind, Error::Kind::Refused);
            QVERIFY(joined.error().message.contains('"' + folder + name + '"'));
        }
    }

    void anyTextBecomesOneFileName()
    {
        QTemporaryDir place;
        QCOMPARE(files::safeName("müller.anna@school 3"), "müller.anna@school 3");
        for (const char* text : {"../x", "..", ".", "a/b", "%2e%2e/x", "a=2Fb", "/"}) {
            const QString name = files::safeName(text);
            const auto path = files::safeJoin(place.path(), "", name);
            QVERIFY2(path, text);
            QCOMPARE(*path, place.filePath(name));
            QVERIFY(!name.contains('/'));
        }
        // Different texts must not share a file, even where one looks like an escaped form of the
        // other.
        QVERIFY(files::safeName("a/b") != files::safeName("a=2Fb"));
    }

    void rootNeedNotExistYet()
    {
        QTemporaryDir place;
        QVERIFY(files::safeJoin(place.filePath("later/Root"), "a/", "b"));
        QVERIFY(!files::safeJoin(place.filePath("later/Root"), "", "../b"));
    }

    void writesForThisUserOnly()
    {
        QTemporaryDir place;
        const QString path = place.filePath("new/deep/file");
        QVERIFY(files::writeFile(path, "old and long"));
        // The shorter text must replace the longer one whole; written over its beginning, it would
        // leave "new and long".
        QVERIFY(files::writeFile(path, "new"));
        QCOMPARE(*files::readFile(path), "new");
        const auto others = QFile::ReadGroup | QFile::WriteGroup | QFile::ReadOther | QFile::WriteOther;
        QVERIFY(!(QFile::permissions(path) & others));
        // Folders made on the way are closed to others as well, not just the file.
        QVERIFY(!(QFile::permissions(place.filePath("new")) & others));
    }

    void failuresAreTold()
    {
        QTemporaryDir place;
        QCOMPARE(files::readFile(place.filePath("none")).error().kind, Error::Kind::NotFound);
        QVERIFY(files::writeFile(place.filePath("file"), ""));
        // A file cannot hold another one, and on the next line the path is a folder; both must be
        // told as failures.
        QVERIFY(!files::writeFile(place.filePath("file/below"), "x"));
        QVERIFY(!files::writeFile(place.path(), "x"));
    }
};

QTEST_GUILESS_MAIN(FilesTest)
#include "FilesTest.moc"
