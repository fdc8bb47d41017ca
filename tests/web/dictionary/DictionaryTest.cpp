/*
 * Uses the dictionary screen as a student would, with typed text and mouse clicks on visible
 * labels, then checks the labels shown and the address the web view was asked for. A test builds
 * its own Screen, which writes a small term file into a temporary folder, puts the view on a stage
 * and opens it. Requests stay unanswered unless a test answers them, so the terms come from that
 * folder.
 */
#include "app/logging/AnalyticsClient.h"
#include "platform/display/Stage.h"
#include "platform/display/StageView.h"
#include "platform/files/Files.h"
#include "platform/web/SilentBrowser.h"
#include "support/ManualClock.h"
#include "support/ScriptedNetwork.h"
#include "web/dictionary/ConceptSearchView.h"

#include <QTemporaryDir>
#include <QTest>

using namespace dictionary;

// The screen, used by its controls. The device keeps the term file, and all files of "angle".
class DictionaryTest : public QObject
{
    Q_OBJECT

    struct Screen
    {
        explicit Screen(bool isOffline = false)
        {
            // The seventh field is the level: angle and area are at 1, circle at 2, triangle at 3,
            // hence "2 mathematics terms" at the start. Angle is related to circle and to
            // "nothing", which has no line of its own.
            const QString terms = "1|angle|%3Cbr%3Eturn|circle, nothing|angle|c|1||1\n"
                                  "2|area|d||area|c|1||1\n"
                                  "3|circle|d|angle|circle|c|2||1\n"
                                  "4|triangle|d||triangle|c|3||1\n";
            for (const auto& [path, text] : {std::pair{QString("database/terms.txt"), terms},
                                             {"images/level1/angle_image.html", "x"},
                                             {"images/level1/angle.jpg", "x"}})
                static_cast<void>(::files::writeFile(folder.filePath(path), text.toUtf8()));
            stage.add(view);
            view.setSize(1280, 752);
            open(isOffline);
        }
        void open(bool isOffline = false)
        {
            // The kept copy is found by the last part of the address: terms.txt is looked for as
            // database/terms.txt in the folder. It must be written before this call, or the view
            // would have to wait for the network.
            view.InitConceptSearch({folder.path() + '/', "https://school.test/assets", "AUS"},
                                   "https://school.test/terms.txt", isOffline);
            view.validateNow();
        }

        // Goes down the tree depth first. A hidden child is left out with all that lies below it,
        // so a label in a hidden group does not count as shown.
        template <typename Type>
        QList<Type*> all(display::DisplayObject& from) const
        {
            QList<Type*> found;
            for (display::DisplayObject* child : from.children()) {
                if (!child->isVisible())
                    continue;
                if (auto* wanted = dynamic_cast<Type*>(child))
                    found << wanted;
                found << all<Type>(*child);
            }
            return found;
        }
        // The whole text must match, so "angle" does not find "angle (1)".
        bool shows(const QString& text)
        {
            const auto labels = all<controls::Label>(view);
            return std::any_of(labels.begin(), labels.end(),
                               [&](auto* label) { return label->text() == text; });
        }
        // Clicks the middle of the first visible label with exactly this text, through the window
        // and not by a call to the label. It returns straight after the click, as the click may
        // change the labels and the list of them would then be out of date.
        void tap(const QString& text)
        {
            view.validateNow();
            for (controls::Label* label : all<controls::Label>(view)) {
                if (label->text() != text)
                    continue;
                const QPointF middle = label->boundsIn(stage).center();
                QTest::mouseClick(window.viewport(), Qt::LeftButton, {}, window.mapFromScene(middle));
                view.validateNow();
                return;
            }
            QFAIL(qPrintable("Not there: " + text));
        }
        // Setting the text does not stand for typing, so edited is emitted by hand as well. The
        // list follows that signal.
        void type(const QString& text)
        {
            auto* field = all<controls::TextInput>(view).value(0);
            field->setText(text);
            emit field->edited(text);
            view.validateNow();
        }
        QString page() { return browser.views.last()->requestedAddress().toString(); }

        // The view is built from references to the network, clock, sounds and browser, so it
        // stands last: it is made after them and destroyed before them.
        QTemporaryDir folder;
        ScriptedNetwork network;
        values::ManualClock clock;
        sound::SilentPlayer sounds;
        web::SilentBrowser browser;
        display::Stage stage;
        display::StageView window{stage};
        ConceptSearchView view{{network, clock, sounds, browser}};
    };

private slots:
    void showsTheFirstTerm()
    {
        Screen screen;
        QVERIFY(screen.shows("2 mathematics terms"));
        // The address is put together from the level and the resource name of the term: level 1
        // and "angle".
        QCOMPARE(screen.page(), "https://school.test/assets/html5/level1/angle.html");
        QCOMPARE(screen.browser.views[0]->rectangle.topLeft(), QPointF(783, 270));
        screen.view.fullScreen(true);
        QCOMPARE(screen.browser.views[0]->rectangle.topLeft(), QPointF(128, 110));
        screen.view.fullScreen(false);
        QVERIFY(screen.shows("area"));
    }

    // The search ignores case, looks inside words and crosses the levels, so "ANGLE" finds angle
    // and triangle, each with its level in brackets. The plural "ANGLES" finds the same two. An
    // empty field brings back the list of the chosen level, here level 1.
    void findsTermsOfAllAges()
    {
        Screen screen;
        screen.type("ANGLE");
        QVERIFY(screen.shows("angle (1)") && screen.shows("triangle (3)"));
        screen.type("ANGLES");
        QVERIFY(screen.shows("2 mathematics terms") && screen.shows("triangle (3)"));
        screen.type("");
        QVERIFY(screen.shows("area") && !screen.shows("triangle (3)"));
        screen.tap("Level 3");
        QVERIFY(screen.shows("1 mathematics term") && screen.shows("triangle"));
    }

    // No file of "area" is on the device, so its picture page is asked for first and the animation
    // takes its place a little later. A page that fails is hidden, and the next term has to bring
    // the view back.
    void pictureFirstThenAnimation()
    {
        Screen screen;
        screen.tap("area");
        QCOMPARE(screen.page(), "https://school.test/assets/images/level1/area_image.html");
        QTRY_COMPARE(screen.page(), "https://school.test/assets/html5/level1/area.html");
        emit screen.browser.views[0]->failed(2);
        QVERIFY(!screen.browser.views[0]->isVisible);
        screen.tap("angle");
        QVERIFY(screen.browser.views[0]->isVisible);
    }

    void offlineShowsWhatIsKept()
    {
        Screen screen(true);
        QCOMPARE(screen.page(), "file://" + screen.folder.path() + "/images/level1/angle_image.html");
        // Time in which the animation would replace the picture if the screen were online.
        QTest::qWait(10);
        QVERIFY(screen.page().startsWith("file:"));
        // Beside the dictionary lies what students keep.
        const web::View& page = *screen.browser.views[0];
        QVERIFY(page.mayRead(QUrl(screen.page())));
        // The program's own file stands for a local file outside the dictionary.
        QVERIFY(!page.mayRead(QUrl::fromLocalFile(QCoreApplication::applicationFilePath())));
        QVERIFY(screen.network.requests.isEmpty());
        // Going online changes the page of the term already shown, without opening the screen
        // again.
        screen.view.conceptSearchOffline(false);
        QCOMPARE(screen.page(), "https://school.test/assets/html5/level1/angle.html");
        QVERIFY(!screen.network.requests.isEmpty());
    }

    // Tapping "nothing" must leave angle in place, or its related term circle could not be tapped
    // next. A label with "‹" leads back and one with "›" leads forward.
    void relatedTermsAndTheWayBack()
    {
        Screen screen;
        screen.tap("nothing");
        screen.tap("circle");
        QVERIFY(screen.page().contains("circle"));
        screen.tap("‹ angle");
        QVERIFY(screen.page().contains("angle"));
        QVERIFY(screen.shows("circle ›"));
        // The list takes its term again, and a related one stands behind the term it was reached from.
        screen.tap("area");
        screen.tap("angle ›");
        screen.tap("area");
        QVERIFY(screen.page().contains("area"));
        screen.tap("‹ angle");
        screen.tap("circle");
        QVERIFY(screen.shows("‹ angle"));
        // A swipe of 1 goes back, from circle to angle, and one of -1 goes forward again.
        screen.view.onSwipe(1);
        QVERIFY(screen.page().contains("angle"));
        screen.view.onSwipe(-1);
        QVERIFY(screen.page().contains("circle"));
    }

    // Text put into the field by the program leaves the list at its two terms, unlike typing.
    void textsForTheSearchChangeNoList()
    {
        Screen screen;
        screen.view.ShowTermDescriptionConceptSearch("circle");
        QCOMPARE(screen.all<controls::TextInput>(screen.view).value(0)->text(), "circle");
        QVERIFY(screen.shows("2 mathematics terms"));
        QCOMPARE(screen.view.crop({100, 100, 60, 40}).size(), QSize(60, 40));
    }

    // Hiding destroys the page, which leaves a null entry in the browser's list. Opening again
    // starts at level 1 with angle, although level 2 was chosen before.
    void forgetsWhenHidden()
    {
        Screen screen;
        screen.tap("Level 2");
        screen.view.HideConceptSearch();
        QVERIFY(!screen.view.isShowing() && !screen.browser.views[0]);
        screen.open();
        QVERIFY(screen.shows("area"));
        QVERIFY(screen.page().contains("angle"));
    }

    void withoutTerms()
    {
        Screen screen;
        screen.view.HideConceptSearch();
        // The folder holds no copy named new.txt, so the terms must come over the network. That
        // request is the last one sent, and its failure brings the message. Opening with
        // terms.txt, which is kept, takes the message away.
        screen.view.InitConceptSearch({screen.folder.path() + '/', "", ""}, "https://school.test/new.txt",
                                      false);
        screen.network.answer(screen.network.requests.size() - 1, tl::unexpected(net::Failure()));
        QVERIFY(screen.shows("The dictionary can't be reached. Check the internet and open it again."));
        screen.open();
        QVERIFY(!screen.shows("The dictionary can't be reached. Check the internet and open it again."));
    }
};

QTEST_MAIN(DictionaryTest)
#include "DictionaryTest.moc"
