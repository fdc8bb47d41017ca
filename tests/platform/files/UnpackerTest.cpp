/*
 * Checks what unpacking a zip archive merges, refuses or gives up. Archives are built in memory,
 * written to one fixed path and unpacked either with files::unpack(), which must leave no new
 * files behind when it fails, or with an Unpacker, whose caller decides after each step whether to
 * go on. QTest calls init() before each test and each data row, so found() sees a fresh folder and
 * also shows what landed outside the target.
 */
#include "platform/files/Unpacker.h"
#include "platform/files/Files.h"
#include "support/Zip.h"

#include <QDirIterator>
#include <QTest>
#include <numeric>

using Kind = Error::Kind;

class UnpackerTest : public QObject
{
    Q_OBJECT

    std::unique_ptr<QTemporaryDir> m_place;

    QString archiveOf(const QByteArray& bytes)
    {
        files::writeFile(m_place->filePath("archive"), bytes);
        return m_place->filePath("archive");
    }

    // Everything in the place but the archive itself.
    QStringList found() const
    {
        QStringList names;
        // Hidden and System add names that begin with a point and broken links. Folders are not
        // listed, so an empty one does not show.
        QDirIterator iterator(m_place->path(), QDir::Files | QDir::Hidden | QDir::System,
                              QDirIterator::Subdirectories);
        while (iterator.hasNext())
            names << QDir(m_place->path()).relativeFilePath(iterator.next());
        names.removeOne("archive");
        names.sort();
        return names;
    }

private slots:
    void init() { m_place = std::make_unique<QTemporaryDir>(); }

    void mergesWithWhatIsThere()
    {
        files::writeFile(m_place->filePath("123_4/en_AU/old"), "old");
        files::writeFile(m_place->filePath("123_4/en_AU/both"), "old");
        const QByteArray bytes = zip({{"en_AU/"},
                                      {"en_AU/both", "new"},
                                      {"en_AU/.hidden", "x"},
                                      {"de_DE/größer", QByteArray(200'000, 'x')}});
        const auto result = files::unpack(archiveOf(bytes), m_place->filePath("123_4/"));
        QVERIFY2(result, qPrintable(result ? "" : result.error().message));
        // The file old stays and both is overwritten. The entry .hidden is left out, as found()
        // would have listed it.
        QCOMPARE(found(), (QStringList{"123_4/de_DE/größer", "123_4/en_AU/both", "123_4/en_AU/old"}));
        QCOMPARE(*files::readFile(m_place->filePath("123_4/en_AU/both")), "new");
    }

    void refusesHostileEntries_data()
    {
        QTest::addColumn<QString>("name");
        QTest::addColumn<QString>("linkTo");
        for (const char* name : {"../x", "a/../../x", "%2e%2e/x", "."})
            QTest::newRow(name) << name << "";
        QTest::newRow("link") << "link"
                              << "/etc";
    }

    void refusesHostileEntries()
    {
        QFETCH(QString, name);
        QFETCH(QString, linkTo);
        // Were the second entry made as a link to /etc, the third would be written there.
        const QString archive = archiveOf(zip({{"good", "1"}, {name, "evil", linkTo}, {"link/late", "2"}}));
        const auto result = files::unpack(archive, m_place->filePath("target"));
        QVERIFY(!result);
        QCOMPARE(result.error().kind, Kind::Refused);
        QVERIFY2(result.error().message.contains('"' + name + '"'), qPrintable(result.error().message));
        // The entry good came before the refused one, and is not left behind either.
        QCOMPARE(found(), QStringList());

        // A caller that goes on gets the rest, and still nothing outside.
        files::Unpacker unpacker(archive, m_place->filePath("target"));
        Result<bool> more = true;
        // A step gives true while there is more, false at the end, or an error. This loop goes on
        // after errors, so it ends only if a refused entry is passed over and not tried again.
        while (!more || *more) {
            more = unpacker.step();
            QVERIFY(more || more.error().kind == Kind::Refused);
        }
        // With the link refused, link is an ordinary folder inside the target.
        QCOMPARE(found(), (QStringList{"target/good", "target/link/late"}));
    }

    // Some packers write them so; every name means a place in the folder.
    void namesMayBeginWithASlash()
    {
        const QString archive =
            archiveOf(zip({{"/en_AU/"}, {"/en_AU/a", "1"}, {"//tmp/unpacker-test-x", "2"}}));
        QVERIFY(files::unpack(archive, m_place->filePath("target")));
        QCOMPARE(found(), (QStringList{"target/en_AU/a", "target/tmp/unpacker-test-x"}));
        QVERIFY(!QFile::exists("/tmp/unpacker-test-x"));
        // Dropping the slash in front must not let the two points behind it through.
        QVERIFY(!files::unpack(archiveOf(zip({{"/../x", "3"}})), m_place->filePath("target")));
    }

    void damagedArchivesLeaveNothing()
    {
        QByteArray whole = zip({{"a", "some content that is stored"}, {"b", "more"}});
        // Cuts after 0, 7, 14 bytes and so on, always short of the whole.
        for (qsizetype length = 0; length < whole.size(); length += 7)
            QVERIFY(!files::unpack(archiveOf(whole.left(length)), m_place->filePath("target")));
        QByteArray content(3000, 0);
        std::iota(content.begin(), content.end(), 0);
        QByteArray stored = zip({{"a", content}});
        // Inverting a byte surely changes it, while the length stays right, so this damage does
        // not show as a missing end.
        stored[stored.size() / 2] = char(~stored[stored.size() / 2]);
        QVERIFY(!files::unpack(archiveOf(stored), m_place->filePath("target")));
        QVERIFY(!files::unpack(m_place->filePath("none"), m_place->filePath("target")));
        QCOMPARE(found(), QStringList());
    }

    void bombsAreStopped()
    {
        const QString archive = archiveOf(zip({{"a", QByteArray(1'000'000, 0)}, {"b"}, {"c"}}));
        // The first limit is one byte less than the content of a, the second allows two of the
        // three entries.
        for (const auto limits : {files::Unpacker::Limits{.bytes = 999'999}, {.entries = 2}}) {
            files::Unpacker unpacker(archive, m_place->filePath("target"), limits);
            Result<bool> more = true;
            // Stops at the first error, which is tested before the value is read.
            while (more && *more)
                more = unpacker.step();
            QVERIFY(!more);
            QCOMPARE(more.error().kind, Kind::TooLarge);
        }
        QCOMPARE(found(), QStringList());
    }
};

QTEST_GUILESS_MAIN(UnpackerTest)
#include "UnpackerTest.moc"
