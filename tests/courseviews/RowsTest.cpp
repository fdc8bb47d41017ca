/*
 * Binds items to the rows of the course lists and reads back what the rows would show: score bar,
 * status and label. The later tests put filters on the list of a loaded classroom and compare the
 * names that remain, or try a filter on a single item. Methods ending in _data fill a table, and
 * the test of the same name runs once for each of its rows. The fade of a label is driven by a
 * manual clock, so it moves on when a test advances the time.
 */
#include "courseviews/Classroom.h"
#include "courseviews/CourseItemRenderers.h"
#include "courseviews/CourseLists.h"
#include "platform/display/SharedClock.h"
#include "support/ManualClock.h"

#include <QTest>

using namespace courses;
using namespace courseviews;

// What the rows of the course lists say of their items, and which items the lists hold.
class RowsTest : public QObject
{
    Q_OBJECT

    values::ManualClock m_clock;
    display::ClockScope m_scope{m_clock};

    // The variant keeps exactly the type Item, so the caller must pass the pointer type that the
    // row reads. validateNow makes the content ready to be compared as soon as the row is
    // returned.
    template <typename Row, typename Item>
    static std::unique_ptr<Row> rowOf(const Item& item, int index = 0)
    {
        auto row = std::make_unique<Row>();
        row->bind(index, QVariant::fromValue(item));
        row->validateNow();
        return row;
    }

    // Every record gets an objectId of its own, counted up over the whole run and unrelated to the
    // id of the node that holds it.
    static std::shared_ptr<ActivityDataMergeInfo> record(bool isMobile, bool isMissing, bool isDownloading)
    {
        static int id = 0;
        auto info = std::make_shared<ActivityDataMergeInfo>();
        info->objectId = ++id;
        info->IsMobile = isMobile;
        info->requireUpdate = isMissing;
        info->downloading = isDownloading;
        return info;
    }

    static QString namesIn(const controls::Collection& list)
    {
        QStringList names;
        for (const CourseNode& node : nodesOf(list))
            names << node->objectName;
        return names.join(", ");
    }

private slots:
    // Each change is tested on both sides: 0 has no fill and 1 is red, 49 is red and 50 blue, 84
    // is blue and 85 gold. The message starts with the gold and changes again at 100.
    void scoresFillTheBar_data()
    {
        QTest::addColumn<int>("score");
        QTest::addColumn<QString>("fill");
        QTest::addColumn<QString>("message");
        QTest::addRow("none") << 0 << ""
                              << "";
        QTest::addRow("1") << 1 << "redScoreSkin"
                           << "";
        QTest::addRow("49") << 49 << "redScoreSkin"
                            << "";
        QTest::addRow("50") << 50 << "blueScoreSkin"
                            << "";
        QTest::addRow("84") << 84 << "blueScoreSkin"
                            << "";
        QTest::addRow("85") << 85 << "goldScoreSkin"
                            << "Great work!";
        QTest::addRow("99") << 99 << "goldScoreSkin"
                            << "Great work!";
        QTest::addRow("100") << 100 << "goldScoreSkin"
                             << "Perfect!";
    }
    void scoresFillTheBar()
    {
        QFETCH(int, score);
        const auto node = Classroom::activity(1, "Adding");
        node->data = record(true, false, false);
        node->data->mostRecentAttemptScore = score;
        const auto row = rowOf<CourseCategoryItemRenderer>(node);
        QCOMPARE(row->content().score, score);
        QTEST(row->content().fill, "fill");
        QTEST(row->content().message, "message");
        QVERIFY(!rowOf<AssignTaskItemRenderer>(node)->content().hasScoreBar);
    }

    // A topic shows the score of its test where it can be opened, and none where it is a heading.
    void topicsHaveABarOnThePagesAlone()
    {
        const auto node = Classroom::topic(1, "Adding", {});
        node->data = std::make_shared<TopicDataMergeInfo>();
        node->data->mostRecentAttemptScore = 60;
        QCOMPARE(rowOf<CourseCategoryItemRenderer>(node)->content().fill, "blueScoreSkin");
        QVERIFY(!rowOf<CourseAllItemRenderer>(node)->content().hasScoreBar);
        QCOMPARE(rowOf<CourseAllItemRenderer>(node)->status(), "topic");
    }

    // A download in progress wins over missing content. In the last row the two lists differ: what
    // is not for this device is disabled in one, while the download row calls it activated.
    void statusTellsWhatCanBeDone_data()
    {
        QTest::addColumn<bool>("isMobile");
        QTest::addColumn<bool>("isMissing");
        QTest::addColumn<bool>("isDownloading");
        QTest::addColumn<QString>("status");
        QTest::addColumn<QString>("statusOfDownloadRow");
        QTest::addRow("there") << true << false << false << "activated"
                               << "activated";
        QTest::addRow("missing") << true << true << false << "missingcontent"
                                 << "missingcontent";
        QTest::addRow("on its way") << true << true << true << "downloading"
                                    << "downloading";
        QTest::addRow("not for this device") << false << false << false << "disable"
                                             << "activated";
    }
    void statusTellsWhatCanBeDone()
    {
        QFETCH(bool, isMobile);
        QFETCH(bool, isMissing);
        QFETCH(bool, isDownloading);
        QFETCH(QString, status);
        const auto node = Classroom::activity(1, "Adding");
        node->data = record(isMobile, isMissing, isDownloading);
        const auto row = rowOf<CourseAllItemRenderer>(node);
        QCOMPARE(row->status(), status);
        QCOMPARE(row->busyLoader() != nullptr, isMissing);
        // The loader exists only while content is missing, so the first half keeps a null pointer
        // from being used. Where there is a loader, it turns only during the download.
        QVERIFY(!isMissing || row->busyLoader()->isRotating() == isDownloading);
        QTEST(rowOf<CourseDownloadItemRenderer>(node)->status(), "statusOfDownloadRow");

        const auto test = Classroom::group(2, "Test", GroupType::Test, {});
        auto group = std::make_shared<GroupDataMergeInfo>();
        // Three equal records must give the group the status that one of them gave the activity
        // above.
        for (int i = 0; i < 3; ++i)
            group->activities.append(record(isMobile, isMissing, isDownloading));
        test->data = group;
        QCOMPARE(rowOf<CourseAllItemRenderer>(test)->status(), status);

        test->data = node->data; // belongs to another kind
        QCOMPARE(rowOf<CourseAllItemRenderer>(test)->status(), "disable");
    }

    // The four legs of the fade take eleven ticks each.
    void whatIsNotAvailableSaysSo()
    {
        const auto node = Classroom::activity(1, "Adding");
        node->data = record(false, false, false);
        const auto row = rowOf<CourseAllItemRenderer>(node);
        display::PointerEvent event;
        emit row->pressed(event);
        // A tick is 50 ms. The text changes as the first leg ends, on tick 11, and back as the
        // third ends, on tick 33, so the checks sit one tick before and on each change.
        m_clock.advance(10 * 50);
        QCOMPARE(row->labelText(), "Adding");
        m_clock.advance(50);
        QCOMPARE(row->labelText(), "You can't play this one here");
        // A press during the fade is ignored. Had it started the fade anew at tick 11, the message
        // would still stand at tick 33 instead of the name.
        emit row->pressed(event);
        m_clock.advance(21 * 50);
        QCOMPARE(row->labelText(), "You can't play this one here");
        m_clock.advance(50);
        QCOMPARE(row->labelText(), "Adding");

        emit row->pressed(event);
        m_clock.advance(11 * 50);
        row->bind(1, QVariant::fromValue(Classroom::activity(2, "Shapes")));
        QCOMPARE(row->labelText(), "Shapes");
        // 5000 ms is longer than a whole fade of 44 ticks, 2200 ms, so nothing left of one may
        // write over the new name.
        m_clock.advance(5000);
        QCOMPARE(row->labelText(), "Shapes");
    }

    // A row without a last day keeps nothing of the assessment that it showed before.
    void assessmentsTellTheirLastDay()
    {
        auto assessment = std::make_shared<app::wire::EmberwingScheduledChallengeInfo>();
        // Noon by local time is still 5 March in UTC for offsets from -11 to +12 hours, which
        // keeps the expected date clear of the time zone there.
        assessment->AvailableToUTC = QDateTime(QDate(2026, 3, 5), QTime(12, 0)).toUTC();
        assessment->IsHtmlReady = true;
        const auto row = rowOf<AssignAssessmentItemRenderer>(assessment, 2);
        QCOMPARE(row->labelText(), "Check-up 3, open until 05 Mar 2026");
        QCOMPARE(row->status(), "assessment");

        assessment->IsHtmlReady = false;
        row->bind(0, QVariant::fromValue(assessment));
        QCOMPARE(row->status(), "disable");

        row->bind(1, QVariant::fromValue(std::make_shared<app::wire::EmberwingScheduledChallengeInfo>()));
        QCOMPARE(row->labelText(), "");
        QCOMPARE(row->status(), "");
    }

    // A word begins where letters or digits meet another sign, on either side. So "+4" is found
    // after the 3, while "(" after a blank is not. The search by text drops the second Adding
    // tens, but the search by id keeps both.
    void searchFindsBeginningsOfWords_data()
    {
        QTest::addColumn<QString>("query");
        QTest::addColumn<QString>("found");
        QTest::addRow("any word, any case, each once") << "add"
                                                       << "Adding tens, Mental add, Adding hundreds";
        // Taken as a pattern, 3+4 would mean one or more 3 followed directly by 4 and would miss
        // this name.
        QTest::addRow("plain text") << "3+4"
                                    << "3+4 and (more)";
        QTest::addRow("a sign after a blank begins no word") << "("
                                                             << "";
        QTest::addRow("a sign after a letter does") << "+4"
                                                    << "3+4 and (more)";
        QTest::addRow("by id, wherever it stands") << "&&id=101"
                                                   << "Adding tens, Adding tens";
        QTest::addRow("no number") << "&&id=abc"
                                   << "";
        QTest::addRow("no id") << "&&id="
                               << "";
        QTest::addRow("up to the next mark") << "x&&id=102&&id=101"
                                             << "Mental add";
    }
    void searchFindsBeginningsOfWords()
    {
        QFETCH(QString, query);
        Classroom classroom;
        classroom.load();
        const auto list = listOf(classroom.model.currentTopicActivityList());
        // The list gets a maker and not a finished filter. A filter that drops repeats must
        // remember what it has seen, and used for a second pass it would drop everything; the
        // refresh below checks for that.
        list->setFilterMaker([query] { return searchResults(query); });
        QTEST(namesIn(*list), "found");
        list->refresh();
        QTEST(namesIn(*list), "found");
    }

    void searchKnowsEveryScript_data()
    {
        QTest::addColumn<QString>("name");
        QTest::addColumn<QString>("query");
        QTest::addColumn<bool>("isFound");
        QTest::addRow("French") << "Les Équations"
                                << "équa" << true;
        // The é has to count as a letter; otherwise a word would seem to begin in the middle of
        // Inéquations.
        QTest::addRow("inside a word") << "Inéquations"
                                       << "équa" << false;
        QTest::addRow("Russian") << "Сложение чисел"
                                 << "чис" << true;
        QTest::addRow("Chinese") << "二十以内的加法"
                                 << "二十" << true;
        QTest::addRow("Chinese has no blanks") << "数到二十"
                                               << "二十" << true;
    }
    void searchKnowsEveryScript()
    {
        QFETCH(QString, name);
        QFETCH(QString, query);
        const auto node = Classroom::activity(101, name);
        node->data = std::make_shared<courses::ActivityDataMergeInfo>();
        QTEST(searchResults(query)(QVariant::fromValue(node)), "isFound");
    }

    void downloadsAreListedOnceBelowTheirTopic()
    {
        Classroom classroom;
        classroom.load();
        const auto list = listOf(classroom.model.currentTopicActivityList());
        list->setFilterMaker(downloadRows);
        QCOMPARE(namesIn(*list), "");
        classroom.record(101).requireUpdate = true; // also in the second topic
        // A record with files to download is listed just like one that requires an update.
        classroom.record(106).setDownloadFileList({"http://host/106/v1/assets.swf"});
        list->refresh();
        // 101 is listed under the first topic alone, so the second heading, Shapes, stays away
        // until 201 gives it a row of its own.
        QCOMPARE(namesIn(*list), "Adding, Adding tens, Adding hundreds");
        classroom.record(201).requireUpdate = true;
        list->refresh();
        QCOMPARE(namesIn(*list), "Adding, Adding tens, Adding hundreds, Shapes, Circles");
    }
};

QTEST_MAIN(RowsTest)
#include "RowsTest.moc"
