/*
 * Checks the dictionary's parts without its screen: which lines of a term file are taken, how the
 * files of terms are fetched one by one or in a walk over a list, how the term file is kept, and
 * which sounds are played. ScriptedNetwork holds a request until the test answers it by its place
 * in the list, and ManualClock stands still until it is advanced. Places count from 0 in each test
 * because init() starts a new network.
 */
#include "platform/files/Files.h"
#include "support/ManualClock.h"
#include "support/ScriptedNetwork.h"
#include "web/dictionary/Sounds.h"
#include "web/dictionary/TermData.h"
#include "web/dictionary/TermDownloads.h"

#include <QDirIterator>
#include <QTemporaryDir>
#include <QTest>

using namespace dictionary;

// Level 2 and a resource named like the term, so paths contain "level2" and the name given here.
static TermPointer termNamed(const QString& resource)
{
    return std::make_shared<ConceptTerm>(
        ConceptTerm{.term = resource, .resource = resource, .age_group = "2"});
}

// Counts at every depth, for a comparison of the folder before and after a walk.
static int countFiles(const QString& folder)
{
    int count = 0;
    for (QDirIterator found(folder, QDir::Files, QDirIterator::Subdirectories); found.hasNext(); found.next())
        ++count;
    return count;
}

// What is known of the terms, and how their files come onto the device.
class TermsTest : public QObject
{
    Q_OBJECT

    std::unique_ptr<QTemporaryDir> m_folder;
    ScriptedNetwork m_network;
    values::ManualClock m_clock;

    // The folder ends in "/" because paths are appended to it as they are. GBR becomes part of the
    // sound paths.
    TermFiles files() const { return {m_folder->path() + "/concept/", "https://school.test/assets", "GBR"}; }
    // A single "x" will do, since these tests look at whether a file is there and not at what it
    // holds.
    void store(const QString& path)
    {
        QVERIFY(::files::writeFile(m_folder->path() + "/concept/" + path, "x"));
    }
    // The addresses asked for since the last time, below that of the assets.
    QStringList asked()
    {
        QStringList paths;
        for (; m_seen < m_network.requests.size(); ++m_seen)
            paths << m_network.requests[m_seen].url.toString().remove("https://school.test/assets/");
        return paths;
    }
    qsizetype m_seen = 0;

private slots:
    // Runs before each test and each data row. The network and m_seen go back together; with an
    // old m_seen, asked() would skip the first requests of the new network.
    void init()
    {
        m_folder = std::make_unique<QTemporaryDir>();
        m_network = {};
        m_seen = 0;
    }

    // The eighth field names the country, and an empty one fits all countries. The first row ends
    // in a carriage return, as lines from Windows do once they are split at the line feed.
    void readsTerms_data()
    {
        QTest::addColumn<QString>("line");
        QTest::addColumn<QString>("country");
        QTest::addColumn<bool>("isTaken");
        QTest::newRow("for all") << "1|angle|d|r|angle|c|2||4\r"
                                 << "GBR" << true;
        // Eight fields are enough, so the level at the end may be missing. With seven, as in the
        // next row, the line is dropped.
        QTest::newRow("without a level") << "1|angle|d|r|angle|c|2|GBR"
                                         << "GBR" << true;
        QTest::newRow("without a country") << "1|angle|d|r|angle|c|2"
                                           << "GBR" << false;
        QTest::newRow("another country") << "1|angle|d|r|angle|c|2|USA|4"
                                         << "GBR" << false;
        // Countries are compared with their case: "usa" does not take a line marked "USA".
        QTest::newRow("another spelling") << "1|angle|d|r|angle|c|2|USA|4"
                                          << "usa" << false;
        // A heading needs no rule of its own here, as its eighth field is the word "country",
        // which is not GBR.
        QTest::newRow("heading") << "id|term|d|r|res|c|age|country|level"
                                 << "GBR" << false;
        QTest::newRow("blank") << ""
                               << "GBR" << false;
    }
    void readsTerms()
    {
        QFETCH(QString, line);
        QFETCH(QString, country);
        QFETCH(bool, isTaken);
        const Terms terms = termsOf(line + "\n", country);
        QCOMPARE(terms.size(), isTaken ? 1 : 0);
        if (isTaken)
            QCOMPARE(terms[0]->term + terms[0]->resource + terms[0]->age_group, "angleangle2");
    }

    // A lower-case "usa" is passed on unchanged, while AUS and an empty code fall back to GBR.
    void countryKeepsItsSpelling()
    {
        for (const auto& [code, country] :
             {std::pair{"usa", "usa"}, {"GBR", "GBR"}, {"AUS", "GBR"}, {"", "GBR"}})
            QCOMPARE(dictionaryCountry(code), country);
    }

    // A term has four files: picture page, picture, description sound and term sound. The name of
    // the picture loses its apostrophe, and the other three keep it.
    void shownTermIsFetchedInFull()
    {
        TermDownloads downloads(m_network, m_clock);
        downloads.setFiles(files());
        downloads.fetch(*termNamed("hero's rule"));
        QCOMPARE(asked(),
                 (QStringList{"images/level2/hero's rule_image.html", "images/level2/heros rule.jpg",
                              "sound/GBR/level2/hero's rule.mp3", "sound/terms/GBR/level2/hero's rule.mp3"}));
        // All kinds are busy.
        downloads.fetch(*termNamed("other"));
        // A term asked for while all four kinds are under way is dropped and not queued. The later
        // check shows this too, as nothing has been sent for it even after the four answers.
        QVERIFY(asked().isEmpty());
        for (int index = 0; index < 4; ++index)
            m_network.answer(index, net::Answer{.body = "x"});
        QVERIFY(files().isStored(*termNamed("hero's rule")));
        downloads.setOffline(true);
        downloads.fetch(*termNamed("other"));
        QVERIFY(asked().isEmpty());
    }

    // The terms are a to d, with b's picture already on the device. Requests 0 to 3 belong to a, 4
    // to 7 to c, and 8 is d's picture.
    void walkFetchesWhatIsMissing()
    {
        TermDownloads downloads(m_network, m_clock);
        downloads.setFiles(files());
        QList<int> places;
        downloads.walked = [&](int place, int) { places << place; };
        store("images/level2/b.jpg");
        downloads.fetchAll({termNamed("a"), termNamed("b"), termNamed("c"), termNamed("d")});
        QCOMPARE(asked().value(0), "images/level2/a_image.html");
        // Failures count as answers: after the four of them the walk goes on. It passes over b,
        // which has a file, and takes c.
        for (int index = 0; index < 4; ++index) // whether they come or not
            m_network.answer(index, tl::unexpected(net::statusFailure(404)));
        QCOMPARE(asked().value(0), "images/level2/c_image.html");
        // Its picture comes, and the other files hang.
        m_network.answer(5, net::Answer{.body = "x"});
        // A term whose files hang holds up the walk for 20 seconds. At 19,999 ms nothing new is
        // sent, and one millisecond later d has its turn.
        m_clock.advance(19'999);
        QVERIFY(asked().isEmpty());
        m_clock.advance(1);
        // Only the picture is free again, since c's other three files are still under way. That is
        // why d is asked for one file and not for four.
        QCOMPARE(asked(), QStringList{"images/level2/d.jpg"});
        for (int index : {4, 6, 7, 8})
            m_network.answer(index, net::Answer{.body = "x"});
        // Places count from 1. The 2 is missing because b was passed over, and the closing 0 says
        // that the walk has ended. The late answers for c are still stored.
        QCOMPARE(places, (QList<int>{1, 3, 4, 0}));
        QVERIFY(files().isStored(*termNamed("c")));

        downloads.fetchAll({termNamed("e"), termNamed("f")});
        downloads.cancelAll();
        // These are the four requests for e. Their answers come after the cancelling, so they must
        // not carry the walk on to f.
        for (int index = 0; index < 4; ++index)
            m_network.answer(int(m_network.requests.size()) - 4 + index, net::Answer{.body = "x"});
        QCOMPARE(places.last(), 0);
        QVERIFY(!files().isBegun(*termNamed("f")));
    }

    // A walk with nothing to fetch ends within the call, so the last place is read without
    // waiting. With 20,000 terms in a row, a walk that called itself for the next term would go as
    // deep on the stack.
    void walkPassesOverThousands()
    {
        Terms stored, unsafe;
        for (int index = 0; index < 20'000; ++index) {
            stored << termNamed("a");
            // Five steps up from concept/images/level2 lead two folders above the temporary one.
            unsafe << termNamed("../../../../../x");
        }
        store("images/level2/a.jpg");
        TermDownloads downloads(m_network, m_clock);
        downloads.setFiles(files());
        int last = -1;
        downloads.walked = [&](int place, int) { last = place; };
        const int before = countFiles(m_folder->path());
        downloads.fetchAll(stored);
        QCOMPARE(last, 0);
        // Names that lead outside are as many failures, and nothing is asked for or written.
        downloads.fetchAll(unsafe.mid(0, 5'000));
        QCOMPARE(last, 0);
        QVERIFY(asked().isEmpty());
        QCOMPARE(countFiles(m_folder->path()), before);
    }

    // Offline and without a kept file, load() sends no request and does not call back at all, not
    // even with "none".
    void onlyRealTermFilesAreKept()
    {
        TermData data(m_network);
        const QString url = "https://school.test/data/terms7.txt";
        const QString kept = m_folder->path() + "/concept/database/terms7.txt";
        const auto source = [&](bool isOffline) {
            return TermData::Source{url, m_folder->path() + "/concept/", isOffline};
        };
        QStringList found;
        const auto note = [&](const std::optional<QString>& text) { found << text.value_or("none"); };
        data.load(source(true), note);
        QVERIFY(found.isEmpty() && m_network.requests.isEmpty());

        const QString terms = "1|angle|d|r|angle|c|2||4\n";
        // A failed request and a sign-in page that arrives as a good answer are treated alike: the
        // caller gets no text and no file is written.
        for (const net::Outcome& outcome : {net::Outcome(tl::unexpected(net::Failure())),
                                            net::Outcome(net::Answer{.body = "<html>Sign in\n"})}) {
            data.load(source(false), note);
            m_network.answer(m_network.requests.size() - 1, outcome);
            QCOMPARE(found.takeLast(), "none");
            QVERIFY(!QFile::exists(kept));
        }
        // A kept file without a real term line does not count. It is asked for again, and the good
        // text is then kept, so the last load is served from the device without a request.
        QVERIFY(::files::writeFile(kept, "half a li"));
        data.load(source(false), note);
        m_network.answer(m_network.requests.size() - 1, net::Answer{.body = terms.toUtf8()});
        QCOMPARE(found.takeLast(), terms);
        const auto requests = m_network.requests.size();
        data.load(source(false), note);
        QCOMPARE(found.takeLast(), terms);
        QCOMPARE(m_network.requests.size(), requests);
    }

    void speaksTermAndDescription()
    {
        sound::SilentPlayer player;
        Sounds sounds(m_network, player);
        // Empties the player's list and cuts both web addresses and local paths down to the same
        // short form, so the checks need not care where a sound came from.
        const auto played = [&] {
            QStringList names;
            for (const QUrl& url : std::exchange(player.played, {}))
                names << url.toString().remove("https://school.test/assets/").section("/concept/", -1);
            return names;
        };
        const QString term = "sound/terms/GBR/level2/a.mp3", description = "sound/GBR/level2/a.mp3";
        // With true the sounds may come from the device alone. None is kept yet, so nothing is
        // played or asked for.
        sounds.play(files(), termNamed("a"), true);
        QVERIFY(played().isEmpty());
        sounds.play(files(), termNamed("a"), false);
        // The term is spoken first and its description after it, both straight from the web.
        // Meanwhile a copy is fetched of the term's sound alone.
        QTRY_COMPARE(player.played.size(), 2);
        QCOMPARE(played(), (QStringList{term, description}));
        // One copy at a time.
        QCOMPARE(asked(), QStringList{term});
        m_network.answer(0, net::Answer{.body = "x"});
        sounds.play(files(), termNamed("a"), true);
        // Leaves time for a second sound. None comes, because the description has no copy on the
        // device.
        QTest::qWait(20);
        QCOMPARE(played(), QStringList{term});
    }
};

QTEST_GUILESS_MAIN(TermsTest)
#include "TermsTest.moc"
