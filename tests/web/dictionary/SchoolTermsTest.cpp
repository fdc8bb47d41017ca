/*
 * Loads a term file and the files of its terms from the sample service over HTTP while chosen
 * answers go wrong. What fails must leave nothing behind on the device, and the rest must arrive
 * all the same.
 */
#include "demo/service/Service.h"
#include "platform/files/Files.h"
#include "platform/net/HttpNetwork.h"
#include "web/dictionary/TermData.h"
#include "web/dictionary/TermDownloads.h"

#include <QDirIterator>
#include <QTemporaryDir>
#include <QTest>

using namespace dictionary;
using service::Trouble;

// The sample school's dictionary over a bad connection.
class SchoolTermsTest : public QObject
{
    Q_OBJECT

private slots:
    void nothingIsKeptByHalves()
    {
        service::Service school;
        values::SystemClock clock;
        net::HttpNetwork network(clock);
        QTemporaryDir folder;
        const TermFiles files{folder.path() + '/', school.address() + "dictionary", "USA"};
        // The trouble with the term file is over after one request: the first load below fails and
        // the second succeeds.
        school.expectTrouble("terms.txt", Trouble::CutOff);
        school.expectTrouble("circle.jpg", Trouble::CutOff);
        school.expectTrouble("level1/square_image.html", Trouble::HttpError);
        school.expectTrouble("level1/triangle.mp3", Trouble::Delay);

        TermData data(network);
        // The outer optional tells whether an answer has come, the inner one whether it held a
        // text. An answer without terms is therefore set outside and empty inside.
        std::optional<std::optional<QString>> text;
        const auto load = [&] {
            text.reset();
            data.load({school.address() + "dictionary/terms.txt", files.folder},
                      [&](const auto& found) { text = found; });
            // The macro returns from the function it stands in when time runs out, so it has a
            // lambda of its own.
            [&] { QTRY_VERIFY_WITH_TIMEOUT(text, 20'000); }();
        };
        load();
        QVERIFY(text && !*text);
        QVERIFY(QDir(files.folder).isEmpty());
        load();
        QVERIFY(text && *text);
        const Terms terms = termsOf(**text, files.country);
        QVERIFY(terms.size() > 10);

        TermDownloads downloads(network, clock);
        downloads.setFiles(files);
        // Starts at -1, so that 0 can come only from the walk, which reports it at its end.
        int place = -1;
        downloads.walked = [&](int given, int) { place = given; };
        const auto walk = [&] {
            downloads.fetchAll(terms);
            [&] { QTRY_COMPARE_WITH_TIMEOUT(place, 0, 60'000); }();
        };
        walk();
        // One bad file does not hold back its neighbours: circle lacks its picture but has the
        // picture page, and square the other way round.
        for (const TermPointer& term : terms) {
            const bool isCut = term->term == u"circle", isRefused = term->term == u"square";
            QCOMPARE(files.exists(TermFile::Picture, *term), !isCut);
            QCOMPARE(files.exists(TermFile::PicturePage, *term), !isRefused);
        }
        // Fetched again when it is looked at.
        downloads.fetch(*terms[0]);
        QTRY_VERIFY_WITH_TIMEOUT(files.isStored(*terms[0]), 20'000);
    }
};

QTEST_GUILESS_MAIN(SchoolTermsTest)
#include "SchoolTermsTest.moc"
