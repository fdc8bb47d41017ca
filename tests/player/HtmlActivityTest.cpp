/*
 * Tests activities that are web pages, from the files made for them up to whole runs of the
 * player. Most runs use silent views: call plays the part of the page by navigating to an encoded
 * message, and the scripts a view was given show what the player sent back. The last test plays
 * the sample activity in a real browser engine with a real clock. Each test works on its own copy
 * of the packages, since the player writes pages and scripts into them.
 */
#include "Player.h"
#include "platform/display/StageView.h"
#include "platform/web/EngineBrowser.h"
#include "player/utils/HtmlQuestionFiles.h"

#include <QApplication>
#include <QDirIterator>
#include <QJSEngine>
#include <QSignalSpy>

using webview::BridgeMessage;

// The packages in a folder that the player may write to.
static void copyPackages(const QString& target)
{
    const QDir packages(PACKAGES_FOLDER);
    for (const char* folder : {"1002_1", "1011_1", "common", "vendor"}) {
        QDirIterator files(packages.filePath(folder), QDir::Files, QDirIterator::Subdirectories);
        while (files.hasNext()) {
            // next() moves on to a file, and filePath() below still names that same file, so the
            // two have to stay in this order.
            const QString copy = target + '/' + packages.relativeFilePath(files.next());
            // QFile::copy makes no folders and does not overwrite, so the folder has to be there
            // first and the target should be fresh.
            QDir().mkpath(QFileInfo(copy).path());
            QFile::copy(files.filePath(), copy);
        }
    }
}

// A message travels as an address: the view is sent to it just as if a script in the page had done
// so. The player may delete the view while it handles the message, so callers that go on using the
// page hold it in a QPointer.
static void call(web::SilentView& page, const BridgeMessage& message)
{
    page.navigate(QUrl("vevev:[SWVData]" + QString::fromLatin1(message.encoded())));
}

// Searches depth first and returns the first page found, whether it is visible or not, or null if
// there is none. Tests use it where the player may have replaced the view that they knew.
static web::View* findPage(const display::DisplayObject& from)
{
    for (display::DisplayObject* child : from.children()) {
        if (auto* question = dynamic_cast<player::HtmlActivityView*>(child))
            return &question->bridge().view();
        if (web::View* found = findPage(*child))
            return found;
    }
    return nullptr;
}

class HtmlActivityTest : public QObject
{
    Q_OBJECT

    // One question of an activity file, and one that is a web page.
    static void openTestOfBothKinds(Player& player)
    {
        player::TestInfoModel test;
        for (const int id : {1002, 1011}) {
            player::ActivityInfoModel activity;
            activity.activityId = id;
            activity.versionNumber = 1;
            activity.locale = "en_AU";
            // Only 1011 is a web page; 1002 comes first and is read from an activity file.
            activity.isHtml = id == 1011;
            activity.htmlVersion = {1, 1};
            test.activities << activity;
        }
        // The rule holds for tests of one to two activities. This one has two, so each ends after
        // a single question and the second follows at once.
        const QVariantMap oneQuestionEach{
            {"ActivitiesCountFrom", 1}, {"ActivitiesCountTo", 2}, {"MaxQuestionsPerActivity", 1}};
        player.viewer.initialise({.maxQuestionsRules = {oneQuestionEach}, .isOffline = true});
        player.viewer.startTest(test);
        player.clock.advance(200);
        player.settle();
    }

private slots:
    void init()
    {
        // Runs before each test function and each data row. Replacing the pointer deletes the
        // folder of the run before.
        m_folder = std::make_unique<QTemporaryDir>();
        copyPackages(m_folder->path());
    }

    // The script that tells the page its question must hold whatever a student has answered.
    void configSurvivesAnyAnswer_data()
    {
        QTest::addColumn<QString>("answer");
        QTest::newRow("plain") << "7";
        QTest::newRow("quotes") << "it's \"7\"";
        QTest::newRow("backslash") << "\\n\\";
        QTest::newRow("lines") << "a\nb\r\nc";
        // JavaScript long took these two characters for line ends, which may not stand inside a
        // quoted string.
        QTest::newRow("separators") << QString("a") + QChar(0x2028) + QChar(0x2029);
        QTest::newRow("end of a script") << "</script>";
    }
    void configSurvivesAnyAnswer()
    {
        QFETCH(QString, answer);
        QJSEngine engine;
        const QString script = player::questionConfig({.activityId = 1011,
                                                       .guid = "{AB-12}",
                                                       .locale = "en_AU",
                                                       .isOffline = true,
                                                       .answers = {answer}});
        // Within a page "</script>" would end the script even inside a string, so no "</" may be
        // left in the text. The answer must still come out whole below.
        QVERIFY(!script.contains("</"));
        // evaluate returns the value of the script's last expression, here the config object, so
        // its properties can be read as the page would read them.
        const QJSValue config = engine.evaluate(script);
        QVERIFY2(!config.isError(), qPrintable(config.toString()));
        QCOMPARE(config.property("answers").toString(), answer);
        QCOMPARE(config.property("guid").toString(), "AB12");
        QCOMPARE(config.property("isOffline").toString(), "true");
    }

    void referencesLeadToTheVersions_data()
    {
        QTest::addColumn<QString>("line");
        QTest::addColumn<QString>("expected");
        QTest::newRow("common") << " <script src=\"../../common/js/main.js\">"
                                << " <script src=\"../../common/7/js/main.js?disableCache=I\">";
        // Vendor files are referred to below common but lie in a folder of their own, so the path
        // changes as well as the version.
        QTest::newRow("vendor") << " <script src=\"../../common/js/vendor/lib.js\">"
                                << " <script src=\"../../vendor/3/lib.js?disableCache=I\">";
        // An address with a query keeps it as it is, and no disableCache is added.
        QTest::newRow("mathjax") << "  <script src=\"../common/js/mathjax/a.js?config=x\">"
                                 << "  <script src=\"../common/7/js/mathjax/a.js?config=x\">";
        // Without a blank before the tag the line stays as it is, although its address looks like
        // the ones above.
        QTest::newRow("no blank") << "<script src=\"../common/js/main.js\">"
                                  << "<script src=\"../common/js/main.js\">";
        QTest::newRow("own file") << " <script src=\"js/question.js\">"
                                  << " <script src=\"js/question.js\">";
    }
    void referencesLeadToTheVersions()
    {
        QFETCH(QString, line);
        QTEST(player::indexPage(line, {.common = 7, .vendor = 3}, "I"), "expected");
    }

    void authorsNameTheirFolders()
    {
        // The old folder in the commented line must not win. Blanks around a value and a carriage
        // return after it are cut off, a line without a known key is passed over, and the last
        // line needs no line end.
        const auto config = player::ActivityCreatorConfig::fromText(
            "// AMLActivitiesFolder: /old\n\n  HTMLActivitiesFolder:  /home/ann/pages \r\nsomething else\n"
            "AMLActivitiesFolder: /home/ann/activities");
        QCOMPARE(config.htmlActivitiesFolder, "/home/ann/pages");
        QCOMPARE(config.amlActivitiesFolder, "/home/ann/activities");
    }

    void stillPicturesStandForThePage()
    {
        web::SilentBrowser browser;
        webview::stageviewOrvendel view(browser.makeView(), {80, 60});
        view.positionStageWebView();
        browser.views[0]->setRectangle({0, 0, 80, 60});
        // No page was asked for yet, so the view hides at once instead of waiting.
        view.showSnapshot();
        QVERIFY(!browser.views[0]->isVisible);
        view.showPage();
        QVERIFY(browser.views[0]->isVisible);

        // There is nothing to take a picture of before the page has come.
        view.bridge().view().load(QUrl("https://page"));
        view.showSnapshot();
        QVERIFY(browser.views[0]->isVisible);
        // The picture is taken in a later turn of the event loop, and only then is the page
        // hidden.
        QCoreApplication::processEvents();
        QVERIFY(!browser.views[0]->isVisible);
        // Now showPage comes while the picture is still due. It has to call the picture off, or
        // the page would vanish in the next turn of the event loop.
        view.showPage();
        view.bridge().view().load(QUrl("https://page"));
        view.showSnapshot();
        view.showPage();
        QCoreApplication::processEvents();
        QVERIFY(browser.views[0]->isVisible);
    }

    void eachCallCountsOnce()
    {
        Player player(m_folder->path() + "/");
        player.open(1011, true);
        QPointer<web::SilentView> page = player.browser.views.last();
        call(*page, {"next"}); // nothing was answered yet
        QCOMPARE(player.model().questionCount, 1);
        player.viewer.viewer().activityModel().setShowKeypad(true);
        player.settle();
        player.tap("id7");
        // The script holds the message as its first quoted text. Splitting at the quotes gives
        // that text as part 1: from f('abc') it takes abc.
        QCOMPARE(BridgeMessage::decoded(page->scripts.last().section('\'', 1, 1).toLatin1())->arguments,
                 QVariantList{"7"});
        // Nested lists are flattened, so {{3, 4}, 5} is stored as "3,4,5". The second submit for
        // the same question must change nothing.
        call(*page, {"submit", {QVariantList{QVariantList{3, 4}, 5}, true}});
        call(*page, {"submit", {QVariantList{5}, true}});
        const auto answers = player.viewer.viewer().GetAllQuestions();
        QCOMPARE(answers.size(), 1);
        QCOMPARE(answers[0].answer, "3,4,5");
        call(*page, {"next"});
        QVERIFY(!page); // and with it whatever it may still call
        QCOMPARE(player.model().questionCount, 2);
        // One page is left for one question.
        QCOMPARE(QDir(m_folder->filePath("1011_1/html")).entryList({"index-*"}).size(), 1);
    }

    // Calls of a page take their time, and a support video may have covered it meanwhile.
    void anAnswerBelowAVideoCounts()
    {
        Player player(m_folder->path() + "/");
        player.open(1011, true);
        QPointer<web::SilentView> page = player.browser.views.last();
        // The video covers the page twice: once while the question is open, and once after its
        // answer is in.
        for (const char* method : {"submit", "next"}) {
            player.offerVideo();
            player.tap("mxSupportButton");
            player.clock.advance(500);
            QVERIFY(!page->isVisible);
            call(*page, {method, {QVariantList{3}, true}});
            // After submit the page must be back in sight. After next it may be gone already, as
            // the next question has a page of its own.
            QVERIFY(!page || page->isVisible);
        }
        QCOMPARE(player.viewer.viewer().GetAllQuestions().size(), 1);
        QCOMPARE(player.model().questionCount, 2);
        QCOMPARE(player.model().currentState(), player::PanelState::HtmlView);
    }

    // Whether the video is still asked for or already on, the page comes back with the question.
    void aPageThatReopensBelowAVideoComesBack_data()
    {
        QTest::addColumn<bool>("isOn");
        QTest::newRow("asked for") << false;
        QTest::newRow("on") << true;
    }
    void aPageThatReopensBelowAVideoComesBack()
    {
        QFETCH(bool, isOn);
        Player player(m_folder->path() + "/");
        player.open(1011, true);
        QPointer<web::SilentView> page = player.browser.views.last();
        player.offerVideo();
        player.tap("mxSupportButton");
        player.clock.advance(500);
        // Answering the first network request brings the film; without it the video is still being
        // waited for.
        if (isOn)
            player.network.answer(0, net::Answer{.body = Player::FILM});
        // The page asks to be opened again, which deletes its view and makes a new one. That has
        // to be looked up in the tree, and it must stay hidden as long as the video covers it.
        call(*page, {"refreshStageWebView", {"stuck", QVariantList()}});
        QVERIFY(!page);
        const auto& reopened = dynamic_cast<web::SilentView&>(*findPage(player.viewer));
        QVERIFY(!reopened.isVisible);
        // One step back ends the video and not the activity: the new page shows, and the state is
        // still that of a web page.
        QVERIFY(!player.viewer.hardwareBackBtn());
        QVERIFY(reopened.isVisible);
        QCOMPARE(player.model().currentState(), player::PanelState::HtmlView);
    }

    // What the activity file before it has set is none of its business.
    void aPageFindsTheKeypadAsNew()
    {
        Player player(m_folder->path() + "/");
        openTestOfBothKinds(player); // the box takes no point
        // Set while the activity from the file is open, so that there is a changed keypad for the
        // web page to inherit by mistake.
        player.model().setPronumerals({"x"});
        player.settle();
        player.answer(true);
        // The second tap on the button: the one in answer() gave the answer in, this one leads on
        // to the web page.
        player.tap("submitBtn");
        QCOMPARE(player.model().currentState(), player::PanelState::HtmlView);
        // A web page starts without a keypad and has to ask for it, as it does below.
        QVERIFY(!player.part("id7"));
        QPointer<web::SilentView> page = player.browser.views.last();
        call(*page, {"showKeypad", {true}});
        player.settle();
        // The key for x must be missing although the keypad is now shown, since the pronumerals
        // were set for the activity before.
        QVERIFY(!player.part("idx"));
        player.tap("iddot");
        QVERIFY(!page->scripts.isEmpty());
        QCOMPARE(BridgeMessage::decoded(page->scripts.last().section('\'', 1, 1).toLatin1())->arguments,
                 QVariantList{"dot"});
    }

    // The pictures of the first row's question are still being read when the second row is touched.
    void theSummaryShowsTheRowTouchedLast()
    {
        Player player(m_folder->path() + "/");
        openTestOfBothKinds(player);
        player.answer(true);
        player.tap("submitBtn");
        QPointer<web::SilentView> page = player.browser.views.last();
        call(*page, {"submit", {QVariantList{3}, true}});
        call(*page, {"next"});
        player.settle();
        player::ActivitySpecificationViewer panel(player.model(), player.viewer.viewer().videoModel(),
                                                  player.viewer.viewer().specification());
        // The rows come in the order of the answers: first the question from the file, then the
        // web page. Nothing settles in between, so the first row still has its pictures to come
        // when the page is asked for, and they must not replace it.
        for (const player::ActivityAnswerModel& answer : player.viewer.viewer().GetAllQuestions())
            player.viewer.viewer().renderResultScreen(panel, answer);
        player.settle();
        QVERIFY(findPage(panel));
        QCOMPARE(player.model().currentState(), player::PanelState::HtmlView);
        // The page is not left to call while the pictures of another row are read: what it asks for would be
        // done with that row's question.
        player.viewer.viewer().renderResultScreen(panel, player.viewer.viewer().GetAllQuestions()[0]);
        // Checked without settling first, as the page has to go at once and not only when the
        // pictures have come.
        QVERIFY(!findPage(panel));
    }

    void theSummaryShowsTheAnswerInThePage()
    {
        Player player(m_folder->path() + "/");
        player.open(1011, true);
        for (int question = 1; question <= 10; ++question) {
            // Each question has a view of its own, so the newest one is fetched in every round.
            QPointer<web::SilentView> page = player.browser.views.last();
            // The answers are "1,x" to "10,x". The flag is false for the first five questions and
            // true for the others.
            call(*page, {"submit", {QVariantList{question, "x"}, question > 5}});
            call(*page, {"next"});
            player.settle();
        }
        QVERIFY(player.told.contains("GotoSummaryEvent"));
        QFile config(m_folder->filePath("1011_1/html/js/question.js"));
        QVERIFY(config.open(QIODevice::ReadOnly));
        // The summary starts with question 1, whose stored answer "1,x" must have been written for
        // the page to show.
        QVERIFY(config.readAll().contains("answers: '1,x'"));
        web::SilentView& page = *player.browser.views.last();
        QVERIFY(page.isVisible);
        QVERIFY(QRectF(448, 84, 800, 652).contains(page.rectangle)); // right of the list
        // A page in the summary is there to be looked at: what it submits must not add an eleventh
        // answer.
        call(page, {"submit", {QVariantList{7}, true}});
        QCOMPARE(player.viewer.viewer().GetAllQuestions().size(), 10);
    }

    void pagesStayAmongTheirFiles()
    {
        Player player(m_folder->path() + "/");
        player.open(1011, true);
        web::SilentView& page = *player.browser.views.last();
        const QUrl question = page.address();
        // Neither a web address nor a local file outside the packages may be opened; the view has
        // to stay on its question.
        for (const char* address : {"https://example.com/", "file:///etc/passwd"}) {
            page.navigate(QUrl(address));
            QCOMPARE(page.address(), question);
        }
        // A file of the common package is allowed although it lies outside the activity's own
        // folder.
        const QUrl framework = QUrl::fromLocalFile(m_folder->filePath("common/1/js/choices.js"));
        page.navigate(framework);
        QCOMPARE(page.address(), framework);
    }

    // The sample activity in the real engine: a press on an answer, and on to the next question.
    void theSampleActivityPlays()
    {
        // Built without Player, because time, browser and window are real here. Only the network
        // is scripted and the remote layer is still the one in memory, reading its files from the
        // copied packages.
        Ground ground(m_folder->path() + "/");
        ground.remote.filesFolder = m_folder->path() + "/";
        values::SystemClock clock;
        ScriptedNetwork network;
        display::Stage stage;
        display::StageView window(stage);
        window.show();
        web::EngineBrowser browser(window);
        // Made after the things it is given, so it is destroyed before them.
        player::ActivityViewer viewer({ground.remote, ground.bus, network, browser, clock, ground.config,
                                       ground.packages, ground.surroundings().results});
        stage.add(viewer);
        viewer.setSize(1280, 752);
        viewer.initialise({.isOffline = true});
        player::ActivityInfoModel activity;
        activity.activityId = 1011;
        activity.versionNumber = 1;
        activity.locale = "en_AU";
        activity.isHtml = true;
        activity.htmlVersion = {1, 1};
        viewer.startActivity(activity);
        // The page is looked up anew each time, as every question brings another one. Without a
        // page the script is dropped.
        const auto run = [&](const QString& script) {
            if (auto* page = findPage(viewer))
                page->run(script);
        };
        const auto picture = [&](const QString& name) {
            if (const QString pictures = qEnvironmentVariable("PICTURES"); !pictures.isEmpty()) {
                // A real page draws in its own time, so it is given a second before the picture is
                // taken.
                QTest::qWait(1000);
                window.grab().save(pictures + "/" + name + ".png");
            }
        };
        const auto& model = viewer.viewer().activityModel();
        // Waits for a condition and pushes the page on at every poll. Until an answer is in, it
        // clicks the first choice; after that it calls next. A click that comes before the page is
        // ready is simply tried again, for up to 30 seconds.
        const auto has = [&](auto condition) {
            return QTest::qWaitFor(
                [&] {
                    run(model.submittedAnswer ? "application.call('next')"
                                              : "document.querySelector('.choice')?.click()");
                    return condition();
                },
                30'000);
        };
        QTRY_VERIFY(findPage(viewer));
        // The page must exist before the spy can watch it, and the spy must be there before the
        // page has finished loading, or the signal would be missed.
        QSignalSpy loaded(findPage(viewer), &web::View::loaded);
        QTRY_COMPARE_WITH_TIMEOUT(loaded.count(), 1, 30'000);
        picture("html");
        QVERIFY(has([&] { return model.submittedAnswer.has_value(); }));
        picture("html-marked");
        QVERIFY(has([&] { return model.questionCount == 2; }));
        QCOMPARE(viewer.viewer().GetAllQuestions().size(), 1);
    }

private:
    std::unique_ptr<QTemporaryDir> m_folder;
};

int main(int argc, char** argv)
{
    // Has to come before the application is made, since Qt WebEngine takes custom schemes only
    // until then. QTEST_MAIN leaves no room for such a step, so main is written out.
    web::EngineBrowser::registerSchemes();
    QApplication application(argc, argv);
    HtmlActivityTest test;
    return QTest::qExec(&test, argc, argv);
}
#include "HtmlActivityTest.moc"
