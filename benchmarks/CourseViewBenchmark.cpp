/*
 * Measures how much processor time the course box needs to answer a typed letter and to scroll a
 * long list. initTestCase builds a classroom of 20 topics, puts the box on a stage and shows it in
 * a real window. Each test changes the box directly, lets the event loop handle what follows,
 * drawing included, and reads the clock before and after. The results are printed rather than
 * compared with a limit.
 */
#include "app/actions/StudentAreaActions.h"
#include "courseviews/Classroom.h"
#include "courseviews/CourseBoxController.h"
#include "platform/display/StageView.h"

#include <QApplication>
#include <QTest>
#include <ctime>

using namespace courseviews;

// Counts only this program's own work, since other programs may keep the machine busy.
static double processorMilliseconds()
{
    // std::clock counts processor time of the process, so waiting adds nothing. The factor 1000.0
    // gives milliseconds and keeps the division from dropping fractions.
    return 1000.0 * std::clock() / CLOCKS_PER_SEC;
}

// A course of 2,000 activities: the list of a search that finds all of them, scrolled from end to end, and a
// letter typed into the search.
class CourseViewBenchmark : public QObject
{
    Q_OBJECT

public:
    bool eventFilter(QObject*, QEvent* event) override
    {
        // The comparison adds 1 for a paint and 0 for other events; returning false lets the event
        // go on to the viewport.
        m_paints += event->type() == QEvent::Paint;
        return false;
    }

private:
    int m_paints = 0;
    std::unique_ptr<Classroom> m_classroom;
    std::unique_ptr<display::Stage> m_stage;
    std::unique_ptr<JuniorCourseBox> m_box;
    std::unique_ptr<CourseBoxController> m_controller;
    // Declared last and so destroyed first, before the stage it shows.
    std::unique_ptr<display::StageView> m_window;

    double type(const QString& text)
    {
        const double start = processorMilliseconds();
        m_box->searchQueryInput().setText(text);
        // The signal is emitted by hand after the text is set, and the events are processed before
        // the clock is read, so that their work counts.
        emit m_box->searchQueryInput().edited(text);
        QCoreApplication::processEvents();
        return processorMilliseconds() - start;
    }

private slots:
    void initTestCase()
    {
        Classroom::Nodes topics;
        for (int topic = 0; topic < 20; ++topic) {
            Classroom::Nodes activities;
            // Topic ids start at 10, so activity 7 of topic 3 has the id 13007 and the name
            // "Adding 3 to 7". With 100 activities a topic, the steps of 1,000 keep ids distinct.
            for (int i = 0; i < 100; ++i)
                activities << Classroom::activity(1000 * (topic + 10) + i,
                                                  QString("Adding %1 to %2").arg(topic).arg(i));
            topics << Classroom::topic(topic + 10, QString("Topic %1").arg(topic), activities);
        }
        m_classroom = std::make_unique<Classroom>(topics);
        m_classroom->load();
        m_stage = std::make_unique<display::Stage>();
        m_box = std::make_unique<JuniorCourseBox>();
        m_box->setSize(1280, 752);
        m_stage->add(*m_box);
        m_controller = std::make_unique<CourseBoxController>(*m_box, m_classroom->model);
        m_controller->showCourseData();
        m_window = std::make_unique<display::StageView>(*m_stage);
        m_window->show();
        QVERIFY(QTest::qWaitForWindowExposed(m_window.get()));
        QCoreApplication::processEvents();
    }

    void letterTyped()
    {
        double longest = 0;
        // The text grows longer and then falls back to one letter, so both narrowing and widening
        // the search are timed.
        for (const QString text : {"a", "ad", "add", "adding 1", "adding 19", "a"})
            longest = std::max(longest, type(text));
        qInfo("from a letter to the drawn list: at most %.1f ms", longest);
    }

    void flick()
    {
        type("adding");
        QCOMPARE(m_box->searchList().items()->length(), 2000);
        m_window->viewport()->installEventFilter(this);
        std::vector<double> frames;
        double position = 0;
        for (int frame = 0; frame < 600; ++frame) {
            const double start = processorMilliseconds();
            position += 250;
            m_box->searchList().setScrollPosition(position);
            QCoreApplication::processEvents();
            frames.push_back(processorMilliseconds() - start);
        }
        // 600 steps of 250 end at 150,000; the last of the 2,000 rows must exist there, or the
        // scrolling did not reach the end.
        QVERIFY(m_box->searchList().rowAt(1999));
        QVERIFY(m_paints > 580);
        std::ranges::sort(frames);
        // The times are sorted, so of 600 entries index 300 is the middle one and 594 has 99 of
        // 100 below it.
        qInfo("frame while scrolling: half under %.1f ms, 99 of 100 under %.1f ms", frames[300], frames[594]);
    }
};

QTEST_MAIN(CourseViewBenchmark)
#include "CourseViewBenchmark.moc"
