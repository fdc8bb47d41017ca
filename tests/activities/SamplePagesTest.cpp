/*
 * Shows sample pages with their real artwork and taps whatever reacts, to find actions that fail.
 * For each package, one question per level is loaded, shown and tapped through, and then the
 * page's trace is searched for complaints. Time comes from the page's own clock, which the test
 * moves on by hand. A second test shows two pages in a row to check that a hidden widget doesn't
 * stay hidden.
 */
#include "Folders.h"
#include "diagrams/Diagrams.h"
#include "render/ActivityAssets.h"
#include "render/ShownPage.h"
#include "widgets/Widgets.h"

#include <QDirIterator>
#include <QRegularExpression>
#include <QTest>

using namespace model;

static QByteArray contents(const QString& path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

// The first question of each level.
static QMap<int, ActivityData> oneOfEachLevel(const QString& package)
{
    // The map is sorted by level, but which question stands for a level depends on the order in
    // which the folder is listed. Files that can't be read as questions are passed over.
    QMap<int, ActivityData> questions;
    for (QDirIterator files(package + "/en_AU", QDir::Files); files.hasNext();) {
        const auto question = ActivityData::fromXml(contents(files.next()));
        if (question && !questions.contains(question->level))
            questions[question->level] = *question;
    }
    return questions;
}

class SamplePagesTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        // The types must be known before the first page is built from a specification.
        widgets::registerAll();
        diagrams::registerAll();
    }
    void whateverCanBeTappedWorks_data()
    {
        QTest::addColumn<QString>("package");
        for (QDirIterator files(PACKAGES_FOLDER, {"*.act"}, QDir::Files, QDirIterator::Subdirectories);
             files.hasNext();) {
            const QString package = QFileInfo(files.next()).path();
            QTest::addRow("%s", qPrintable(QFileInfo(package).fileName())) << package;
        }
    }

    void whateverCanBeTappedWorks()
    {
        QFETCH(QString, package);
        const QString number = QFileInfo(package).fileName().section('_', 0, 0);
        const QString specification = QString::fromUtf8(contents(package + '/' + number + ".act"));
        for (const ActivityData& question : oneOfEachLevel(package)) {
            bool isLoaded = false;
            // Loading reports back through the callbacks, so the test waits for the flag while
            // events are handled. QFAIL only leaves the callback; the test function itself stops
            // when the wait runs out.
            const auto assets = std::make_shared<render::ActivityAssets>(
                package + "/assets.swf", [&](auto&&...) { isLoaded = true; },
                [](auto&, const Error& error) { QFAIL(qPrintable(error.message)); });
            QTRY_VERIFY(isLoaded);
            ShownPage page(specification, question, assets);
            page.showLive();
            // Later rounds also reach what an earlier tap brought into view, and tap the rest in
            // its changed state.
            for (int tap = 0; tap < 3; ++tap)
                tapAll(page);
            page.clock.advance(1000);
            const QStringList complaints = page.trace.filter(
                QRegularExpression("fail|can't|don't|WARNING|ERROR|is null|unknown key|unknown widget|has no "));
            QCOMPARE(complaints.join('\n'), QString());
        }
    }

    // Pages share a widget of the same type, hidden or not.
    void aClockHiddenInOneActivityIsSeenInTheNext()
    {
        const auto clueIsSeen = [](const QString& number) {
            const QString package = PACKAGES_FOLDER "/" + number + "_1";
            ShownPage page(QString::fromUtf8(contents(package + '/' + number + ".act")),
                           oneOfEachLevel(package)[3]);
            page.showLive();
            return render::shown(*page.activity().layout.widgets.front())->isVisible();
        };
        // The order matters: the page that hides its clue has to come first, so that the next one
        // could take over the hidden state.
        QVERIFY(!clueIsSeen("1005"));
        QVERIFY(clueIsSeen("1023"));
    }

private:
    static void tapAll(ShownPage& page)
    {
        const PageLayout& layout = page.activity().layout;
        const auto tap = [&](const DisplayItem& item) {
            // Visibility is asked right before each tap, as an earlier one may have changed it.
            if (const auto* shown = render::shown(item); shown && shown->isVisible())
                page.tap(*shown);
            // A second passes after each item, and the layout is brought up to date, so that the
            // next tap meets a settled page.
            page.clock.advance(1000);
            page.container.validateNow();
        };
        for (const Button* button : layout.buttons) {
            if (button->isAction("click"))
                tap(*button);
        }
        for (const BaseImage* image : layout.staticImages) {
            if (!image->actions.empty() && image->index != "purse" && image->index != "frog")
                tap(*image);
        }
        for (const BaseImage* image : layout.draggableImages)
            tap(*image);
    }
};

// Unlike the marking test, this one draws real pages and needs an application with a display.
QTEST_MAIN(SamplePagesTest)
#include "SamplePagesTest.moc"
