/*
 * Plays whole activities through a Player fixture with no real server, browser or waiting: a slot
 * opens an activity, taps parts by name or sends keys, moves the test clock, hands in prepared
 * replies, and then checks the panel state, the events told and pictures. Control usually goes
 * from an input through settle() to the checks, because effects are read only once the display has
 * caught up. Slots build their own fixture, so they can run alone. Remote and network replies are
 * addressed by index, in the order in which the requests were made.
 */
#include "Player.h"
#include "app/logging/LogMessage.h"
#include "app/util/ReadText.h"
#include "platform/display/Cover.h"
#include "platform/files/Files.h"
#include "render/components/CustomInput.h"
#include "render/components/SkinnableButton.h"
#include "render/renderers/ItemDisplay.h"

#include <QSignalSpy>
#include <filesystem>

using model::operator""_name;

// Qt Test runs the private slots one by one. A slot whose name ends in _data only fills the table
// for its namesake, which then runs once for each row and reads the row with QFETCH.
class ActivityViewerTest : public QObject
{
    Q_OBJECT
private slots:
    // One full attempt at ten questions with only the second one wrong, then the summary, another
    // try and the way out.
    void fromTheFirstQuestionToTheSummary()
    {
        Player player;
        player.open(1001);
        player.picture("question");
        for (int i = 0; i < 10; ++i) {
            // questionCount starts at 1, so the first round (i = 0) expects 1 and the last one 10.
            QCOMPARE(player.model().questionCount, i + 1);
            player.typeAnswer(i != 1);
            if (i == 1)
                player.picture("typed");
            // The first tap submits the answer and leaves it marked on the screen; the second tap
            // below goes on to the next question. The picture and the refresh have to come between
            // the two.
            player.tap("submitBtn");
            if (i < 2)
                player.picture(QString("marked%1").arg(i));
            // True for i = 8 and i = 9: one refresh falls between two questions, the other just
            // before the summary. If a refresh lost the marked answer, the next tap would submit
            // instead of going on, and the counts would no longer fit.
            if (i > 7)
                player.viewer.refreshActivityView(true); // as when the connection is lost with an answer
            player.tap("submitBtn");                     // the same place goes on
        }
        // Nine of ten answers are right, hence the 90; 1001 is the activity.
        QVERIFY(player.told.contains("ActivityResultEvent 90 1001 3 0"));
        player.picture("summary");
        player.tap("tryAgainBtn");
        QCOMPARE(player.model().questionCount, 1);
        player.tap("backBtn");
        QCOMPARE(player.told.last(), "SwitchToWFEvent");
    }

    // Into an answer box of two characters, with or without another one after it.
    void keysFillTheBoxes_data()
    {
        QTest::addColumn<int>("activity"); // 1001 has one box, 1003 and 1005 have two
        QTest::addColumn<QStringList>("keys");
        QTest::addColumn<QStringList>("boxes");
        // The box is full after "12" and there is no other one, so the 3 is dropped.
        QTest::newRow("full") << 1001 << QStringList{"1", "2", "3"} << QStringList{"12"};
        QTest::newRow("on to the next") << 1003 << QStringList{"1", "2", "3"} << QStringList{"12", "3"};
        // The cursor leaves the first box as soon as that is full: 0 and 8 fill it, 3 and 0 land
        // in the second.
        QTest::newRow("a time") << 1005 << QStringList{"0", "8", "3", "0"} << QStringList{"08", "30"};
        // The sign goes to the front although it is typed last, and a second press takes it away
        // again.
        QTest::newRow("sign") << 1001 << QStringList{"5", "-"} << QStringList{"-5"};
        QTest::newRow("sign twice") << 1001 << QStringList{"5", "-", "-"} << QStringList{"5"};
        QTest::newRow("one point") << 1001 << QStringList{"5", "dot", "dot"} << QStringList{"5."};
        // The second DELETE meets an empty box. It must do nothing, and the box must still take
        // the 2.
        QTest::newRow("delete") << 1001 << QStringList{"1", "DELETE", "DELETE", "2"} << QStringList{"2"};
        QTest::newRow("clear") << 1001 << QStringList{"1", "2", "CLEAR"} << QStringList{""};
    }
    void keysFillTheBoxes()
    {
        QFETCH(int, activity);
        QFETCH(QStringList, keys);
        Player player;
        player.open(activity);
        // Keys are found by part name, "id" and then the text from the row, such as "id1", "iddot"
        // or "idCLEAR".
        for (const QString& key : keys)
            player.tap("id" + key);
        QStringList boxes;
        // Reads what the boxes on the screen show, not what the model holds, so an answer that
        // never reached the display fails too.
        for (const model::Input* input : player.page().inputs)
            boxes << render::shownAs<render::CustomInput>(*input)->text();
        QTEST(boxes, "boxes");
    }

    // Submitting with the second box empty shows a hint and records nothing; the next key removes
    // the hint. The rest of the slot answers the same question from the keyboard.
    void anIncompleteAnswerIsNotSubmitted()
    {
        Player player;
        player.open(1003);
        // Searches the display tree depth first and stops at the first label with this text. It is
        // a std::function because a lambda held by auto could not call itself by name here.
        const std::function<bool(const DisplayObject&)> says = [&](const DisplayObject& object) {
            const auto* label = dynamic_cast<const controls::Label*>(&object);
            return (label && label->text() == "Something is still missing.") ||
                   std::ranges::any_of(object.children(), [&](const auto* child) { return says(*child); });
        };
        const auto saysMissing = [&] { return says(player.viewer); };
        player.tap("id1");
        QVERIFY(!saysMissing());
        player.tap("submitBtn");
        QVERIFY(saysMissing());
        // The refused submit has moved the cursor to the empty second box, so this 2 goes there.
        // Had it stayed in the first, that box would show "12" and the answer below would not be
        // "1,2".
        player.tap("id2");
        QVERIFY(!saysMissing());
        QCOMPARE(player.model().currentState(), player::PanelState::Submit);
        // The refused submit must leave no trace among the recorded answers.
        QVERIFY(player.viewer.viewer().GetAllQuestions().isEmpty());
        const auto press = [&](int key) {
            emit player.stage.keyPressed(key, {});
            player.settle();
        };
        player.clock.advance(400);
        press(Qt::Key_Backspace); // in the second box by now
        press(Qt::Key_2);
        press(Qt::Key_Return);
        press(Qt::Key_Return); // too quick to be meant for the next question
        QCOMPARE(player.model().currentState(), player::PanelState::Next);
        // With this pause the next Return counts as a new decision and goes on to question 2.
        player.clock.advance(400);
        press(Qt::Key_Return);
        QCOMPARE(player.viewer.viewer().GetAllQuestions().size(), 1);
        // The contents of both boxes are kept as one string, joined by a comma in the order of the
        // boxes.
        QCOMPARE(player.viewer.viewer().GetAllQuestions()[0].answer, "1,2");
        QCOMPARE(player.model().questionCount, 2);
    }

    // The bar with the keypad goes to the side where it is let go; a press on a key is no grip.
    void theKeypadChangesSides()
    {
        Player player;
        player.open(1001);
        // Looks the key up anew on each call, since its place is what the drags change. Below 400
        // means the left side and above 800 the right; a bar that stopped in between would fail
        // both checks.
        const auto keyX = [&] { return player.part("id5")->boundsIn(player.stage).x(); };
        QVERIFY(keyX() < 400);
        // The 600 ms after the release let the bar come to rest before it is measured.
        const auto drag = [&](QPointF from, QPointF to) {
            player.stage.pointer().press(from);
            player.stage.pointer().move(to);
            player.stage.pointer().release(to);
            player.clock.advance(600);
            player.settle();
        };
        // Starts on the key 5 and goes far to the right, yet the bar stays. The drags below start
        // at y = 115, on the bar itself.
        drag(player.part("id5")->boundsIn(player.stage).center(), {1100, 300});
        QVERIFY(keyX() < 400);
        drag({200, 115}, {1000, 115});
        QVERIFY(keyX() > 800);
        // Let go at 700, the bar falls back to the right; only the longer way to 200 in the next
        // drag brings it to the left.
        drag({1050, 115}, {700, 115});
        QVERIFY(keyX() > 800);
        drag({1050, 115}, {200, 115});
        QVERIFY(keyX() < 400);
    }

    // A film keeps the place that the question had when it came.
    void aVideoEndsTheDragOfTheKeypad()
    {
        // One entry from each run: index 0 without a drag as the reference, index 1 with the film
        // arriving in the middle of a drag.
        QList<QRectF> films, buttons;
        for (const bool isDragged : {false, true}) {
            Player player;
            player.open(1001);
            player.offerVideo();
            player.tap("mxSupportButton");
            if (isDragged) {
                player.stage.pointer().press({200, 115});
                player.stage.pointer().move({500, 115});
            }
            // The video is requested only some time after the tap, so this wait has to pass before
            // there is a request to answer. In the second run the pointer is still down meanwhile.
            player.clock.advance(500);
            player.network.answer(0, net::Answer{.body = Player::FILM});
            // The rest of the drag comes after the film. It would carry the bar to the other side
            // if the film had not ended the drag.
            if (isDragged) {
                player.stage.pointer().move({1000, 115});
                player.stage.pointer().release({1000, 115});
                player.clock.advance(600);
            }
            player.settle();
            films << player.browser.views.last()->rectangle;
            buttons << player.part("mxSupportButton")->boundsIn(player.stage);
        }
        // Two empty rectangles would also be equal, so the reference has to be a real one.
        QVERIFY(!films[0].isEmpty());
        QCOMPARE(films[1], films[0]);
        QCOMPARE(buttons[1], buttons[0]);
    }

    // Only testers see what the question is made of.
    void testersReadTheActivityFile()
    {
        Player player;
        player.open(1001);
        // The same tap on the title is tried for both kinds of user, and part() gives null when
        // there is no such part.
        for (const bool isTester : {false, true}) {
            app::LogMessage::qaEnvironment = isTester;
            player.tap("activityTitle");
            QCOMPARE(player.part("information") != nullptr, isTester);
        }
        player.picture("information");
        player.tap("id7"); // any other place closes it
        QVERIFY(!player.part("information"));
        // The flag is static and outlives this Player, so it is put back for the slots that run
        // later.
        app::LogMessage::qaEnvironment = false;
    }

    // Leaves while the activity is still loading, once by the hardware key and once by the button.
    // The second on the clock afterwards gives a late load its chance to open something.
    void leavingAtOnceOpensNothing()
    {
        for (const bool byKey : {true, false}) {
            Player player;
            player.openAtOnce(1001);
            player.settle();
            // hardwareBackBtn() returns true when it leaves the activity; with a film open it
            // returns false, as the support video slot checks.
            if (byKey)
                QVERIFY(player.viewer.hardwareBackBtn());
            else
                player.tap("backBtn");
            player.clock.advance(1000);
            player.settle();
            QVERIFY(!player.viewer.viewer().specification().activity());
            QCOMPARE(player.model().currentState(), player::PanelState::Disabled);
        }
    }

    void aSupportVideoCoversTheQuestion_data()
    {
        QTest::addColumn<QByteArray>("description");
        QTest::addColumn<bool>("isShown");
        const QByteArray stream = "{'chapters':[{'resolutions':[{'available':false,'url':'http://no'},"
                                  "{'available':true,'url':'%1'}]}]}";
        // Works on a copy, because replace() changes the array in place. The URL goes in first,
        // then single quotes become double ones to give JSON, so a URL must not hold a single
        // quote itself.
        const auto describe = [&](const char* url) {
            return QByteArray(stream).replace("%1", url).replace('\'', '"');
        };
        // The template's first resolution is marked as not available, so the URL given here
        // belongs to the second one.
        QTest::newRow("plays") << describe("https://films/a.mp4") << true;
        // The lone byte E9 is a letter in Latin-1 but not valid UTF-8. Such a title must not keep
        // the film from playing.
        QTest::newRow("Latin-1")
            << describe("https://films/a.mp4").replace("{\"ch", "{\"title\":\"\xe9\",\"ch") << true;
        QTest::newRow("not from the web") << describe("file:///etc/passwd") << false;
        QTest::newRow("nothing to play") << QByteArray("{\"chapters\":[]}") << false;
        QTest::newRow("empty") << QByteArray() << false;
    }
    // Follows a support video from the tap to the way back, and checks that a description without
    // a playable film leaves the question as it was.
    void aSupportVideoCoversTheQuestion()
    {
        QFETCH(QByteArray, description);
        QFETCH(bool, isShown);
        Player player;
        player.open(1001);
        player.offerVideo();
        player.tap("mxSupportButton");
        // Each tap starts the wait anew. 600 ms after the first tap, but only 300 after the
        // second, nothing has been sent; 300 ms later there is one request for both taps.
        player.clock.advance(300);
        player.tap("mxSupportButton");
        player.clock.advance(300);
        QVERIFY(player.network.requests.isEmpty());
        player.clock.advance(300);
        QCOMPARE(player.network.requests.size(), 1);
        QCOMPARE(player.network.requests[0].url, QUrl("http://videos/v2/videos/815"));
        QCOMPARE(player.network.requests[0].headers[0].second, "secret");
        player.network.answer(0, net::Answer{.body = description});
        player.settle();
        using player::PanelState;
        QCOMPARE(player.model().currentState(),
                 isShown ? PanelState::SupportVideoNonAdaptive : PanelState::Submit);
        player.picture(isShown ? "video" : "no-video");
        QVERIFY(!player.stage.isCovered()); // which would cover the film
        // The back key closes the film first and returns false, so the question is there again
        // instead of the activity being left.
        if (isShown)
            QVERIFY(!player.viewer.hardwareBackBtn()); // only the video is left
        QCOMPARE(player.model().currentState(), PanelState::Submit);
        // A view may be gone already or still exist but be hidden; either is fine once the
        // question is back.
        for (const auto& page : player.browser.views)
            QVERIFY(!page || !page->isVisible);
        // The next attempt may be at other work.
        player.viewer.refreshActivityView(true);
        QVERIFY(!player.viewer.viewer().videoModel().hasSupportVideos());
    }

    void filmsFollowEachOther()
    {
        web::SilentBrowser browser;
        player::AirVideo films(browser);
        QSignalSpy changes(&films, &player::AirVideo::currentVideoChanged);
        QSignalSpy ends(&films, &player::AirVideo::playbackDidFinish);
        // The first film starts at once, since nothing is playing, and the second waits in the
        // queue.
        for (const char* film : {"http://a", "http://b"})
            films.addVideoToQueue(QUrl(film));
        QCOMPARE(films.currentVideo(), QUrl("http://a"));
        // The value is the expected count of playbackDidFinish. The end of a moves on to b without
        // the signal; the end of b finds the queue empty, so b stays current and the signal comes
        // once.
        for (const int endsSoFar : {0, 1}) {
            browser.views[0]->navigate(QUrl("vevev:video/finished"));
            QCOMPARE(films.currentVideo(), QUrl("http://b"));
            QCOMPARE(ends.count(), endsSoFar);
        }
        // Loading the film that is current already is no change, so the count stays at two: one
        // for a and one for b.
        films.loadVideo(QUrl("http://b"));
        QCOMPARE(changes.count(), 2);

        films.addVideoToQueue(QUrl("http://c"));
        films.clearQueue();
        QVERIFY(films.queue().isEmpty());
        films.showPlayer({10, 10, 300, 200});
        // Only the position changes; the size of 300 by 200 from showPlayer() stays. The same call
        // on a hidden player must not bring it back.
        films.setFrameParameters(40, 50);
        QCOMPARE(browser.views[0]->rectangle, QRectF(40, 50, 300, 200));
        films.hidePlayer();
        films.setFrameParameters(60, 70);
        QVERIFY(!browser.views[0]->isVisible);
    }

    // There is no package for 4711, so a message covers the stage, and closing it leaves the
    // activity.
    void aMissingPackageEndsInAMessage()
    {
        Player player;
        player.open(4711);
        player.picture("message");
        QVERIFY(player.stage.isCovered());
        auto& popUps = player.stage.make(); // of the application
        // With a cover above it, the close button can't be reached, and part() doesn't find it
        // until that layer is hidden again.
        popUps.make<display::Cover>();
        QVERIFY(!player.part("closeBtn"));
        popUps.hide();
        player.tap("closeBtn");
        QCOMPARE(player.told, QStringList{"SwitchToWFEvent"});
        QVERIFY(!player.stage.isCovered());
    }

    // Return would submit the answer that is typed in, but must do nothing while a message is
    // open. After the message is closed the same key submits.
    void keysAnswerNothingBelowAMessage()
    {
        Player player;
        player.open(1001);
        player.typeAnswer(true);
        emit player.model().warned("Wait");
        emit player.stage.keyPressed(Qt::Key_Return, {});
        QCOMPARE(player.model().currentState(), player::PanelState::Submit);
        player.tap("closeBtn");
        emit player.stage.keyPressed(Qt::Key_Return, {});
        QCOMPARE(player.model().currentState(), player::PanelState::Next);
    }

    // Up to nine letters, in rows above the digits.
    void lettersOfAQuestionHaveKeys()
    {
        Player player;
        player.open(1001);
        // Ten letters are offered. The ninth, g, still gets a key and the tenth, h, does not.
        player.model().setPronumerals({"x", "y", "a", "b", "c", "d", "e", "f", "g", "h"});
        player.settle();
        player.picture("letters");
        player.tap("idg");
        QVERIFY(!player.part("idh"));
        QCOMPARE(render::shownAs<render::CustomInput>(*player.page().currentInput)->text(), "g");
        // An empty list takes the letter keys away again.
        player.model().setPronumerals({});
        player.settle();
        QVERIFY(!player.part("idx"));
    }

    // Answers an activity with two boxes ten times, "12" and "3", and expects the summary to fill
    // both boxes again from the recorded answer.
    void theSummaryShowsAllAnswers()
    {
        Player player;
        player.open(1003);
        for (int i = 0; i < 10; ++i) {
            player.tap("id1");
            player.tap("id2"); // a full box
            player.tap("id3");
            player.tap("submitBtn");
            player.tap("submitBtn");
        }
        QStringList boxes;
        for (const model::Input* input : player.page().inputs)
            boxes << render::shownAs<render::CustomInput>(*input)->text();
        QCOMPARE(boxes, QStringList({"12", "3"}));
    }

    // A test asks ten questions of each of its activities.
    void theSummaryHasRoomForItsScore()
    {
        // The texts grow from "8 of 10 right" to "1198 of 1200 right", and the longest must still
        // fit.
        for (const int questions : {10, 120, 1200}) {
            Player player;
            player.open(1001);
            player.model().correctCount = questions - 2;
            player.model().numQuestions = questions;
            // Jumps straight to the summary without answering; the counts are set before that so
            // the summary finds them.
            player.viewer.viewer().wfCommander().run("SwitchToResultEvent");
            player.settle();
            const QString text = QString("%1 of %2 right").arg(questions - 2).arg(questions);
            const controls::Label* score = nullptr;
            const std::function<void(const DisplayObject&)> search = [&](const DisplayObject& object) {
                const auto* label = dynamic_cast<const controls::Label*>(&object);
                // Walks the whole tree and keeps the last label with exactly this text. If there
                // is none, score stays null and the check below fails.
                score = label && label->text() == text ? label : score;
                for (const DisplayObject* child : object.children())
                    search(*child);
            };
            search(player.viewer);
            QVERIFY(score);
            QVERIFY(!score->isTruncated());
            player.picture("score" + QString::number(questions));
        }
    }

    // Credits that wait for the summary are told on the way out, but never to whoever signs in next.
    void creditsAreToldToTheirStudent()
    {
        for (const bool isSignOut : {false, true}) {
            Player player;
            player.openAtOnce(1001, false, false);
            player.clock.advance(200);
            // Nine right answers are given already, so the single answer below is the tenth and
            // completes the attempt. That makes the request with index 1, whose reply brings the
            // credits.
            const auto info = Attempt::info<app::wire::ActivityInfoResponse>("", "RRRRRRRRR");
            info->MappedCultureCode = "en_AU";
            info->QuestionList = QList<QVariant>();
            player.remote.answer(0, amf::toValue(info));
            player.settle();
            player.answer(true);
            const auto response = std::make_shared<app::wire::CompleteActivityResponse>();
            response->ShopCredits = 12;
            player.remote.answer(1, amf::toValue(response));
            // closeActivity() stands for the sign-out and must drop the credits; the back button
            // must tell them first.
            if (isSignOut)
                player.viewer.closeActivity();
            else
                player.tap("backBtn");
            QCOMPARE(player.told.contains("ShowCreditEvent 12"), !isSignOut);
        }
    }

    // Unlike the slots that empty QuestionList, this one keeps what Attempt::info() put there, and
    // that names questions the package lacks. The attempt asks for a new download and is over.
    void anAttemptEndsWithItsPackage()
    {
        Player player;
        player.openAtOnce(1001, false, false);
        player.clock.advance(200);
        const auto info = Attempt::info<app::wire::ActivityInfoResponse>("", "");
        info->MappedCultureCode = "en_AU"; // the package knows none of the questions
        player.remote.answer(0, amf::toValue(info));
        QCOMPARE(player.told, QStringList{"RedownloadActivityEvent 1001"});
        player.viewer.refreshActivityView(false); // as after a new sign-in
        // Still only the one request from the start: the refresh must not revive an attempt that
        // has ended.
        QCOMPARE(player.remote.methods(), QStringList{"GetActivityInfo"});
    }

    // As when a web filter answered the download with a page of its own.
    void aDamagedPackageIsFetchedAgain_data()
    {
        QTest::addColumn<QString>("file");
        QTest::addColumn<bool>("isOffline");
        QTest::addColumn<bool>("isRemoved");
        QTest::newRow("pictures") << "assets.swf" << false << true;
        QTest::newRow("pictures, offline") << "assets.swf" << true << true;
        QTest::newRow("activity file") << "1001.act" << false << true;
        QTest::newRow("questions") << "en_AU/*.xml" << false << true;
        // Offline nothing can replace the package, and its other questions may still work. It is
        // kept, and a message is shown instead.
        QTest::newRow("questions, offline: others may open") << "en_AU/*.xml" << true << false;
    }
    void aDamagedPackageIsFetchedAgain()
    {
        QFETCH(QString, file);
        QFETCH(bool, isOffline);
        QFETCH(bool, isRemoved);
        QTemporaryDir packages;
        // The files are overwritten below, so the slot works on a copy and the sample package
        // stays as it is.
        std::filesystem::copy(PACKAGES_FOLDER "/1001_1", packages.filePath("1001_1").toStdString(),
                              std::filesystem::copy_options::recursive);
        // The path may end in a pattern such as *.xml, so it names no real file. It is only split
        // into folder and pattern, and the listing below finds the files that match.
        const QFileInfo damaged(packages.filePath("1001_1/" + file));
        for (const QFileInfo& each : damaged.dir().entryInfoList({damaged.fileName()}))
            QVERIFY(files::writeFile(each.filePath(), "<html>Please sign in"));

        Player player(packages.path() + '/');
        player.openAtOnce(1001, false, isOffline);
        player.clock.advance(200);
        // Offline no request goes out, so there is none to answer.
        if (!isOffline) {
            const auto info = Attempt::info<app::wire::ActivityInfoResponse>("", "");
            info->MappedCultureCode = "en_AU";
            info->QuestionList = QList<QVariant>();
            player.remote.answer(0, amf::toValue(info));
        }
        player.settle();
        // Either the package is removed and fetched again with no message, or it is kept and the
        // message covers the stage; never both.
        QCOMPARE(player.remote.removed, isRemoved ? QStringList{"1001_1/"} : QStringList());
        QCOMPARE(player.told, isRemoved ? QStringList{"RedownloadActivityEvent 1001"} : QStringList());
        QCOMPARE(player.stage.isCovered(), !isRemoved);
    }

    // The package has changed since the first answer was given.
    void theSummaryOutlivesAMissingQuestion()
    {
        Player player;
        // An answer to a question that the package doesn't have. It has to be stored before
        // open(), which takes up the attempt from there, and with it nine more answers make ten.
        player.store.activityAnswer({7, 1001, 3}, {1, "5", true, "gone", 1});
        player.open(1001);
        for (int i = 0; i < 9; ++i) {
            player.answer(true);
            player.tap("submitBtn");
        }
        // Closes the message about the missing question. That must lead to the summary and not out
        // of the activity.
        player.tap("closeBtn");
        QVERIFY(!player.told.contains("SwitchToWFEvent"));
        QCOMPARE(player.model().currentState(), player::PanelState::Result);
        QCOMPARE(player.viewer.viewer().GetAllQuestions().size(), 10);
    }

    // Also after the attempt has begun anew, as when the connection comes or goes.
    void theSummaryShowsTheChoicesThatTheStudentSaw()
    {
        QTemporaryDir packages;
        std::filesystem::copy(PACKAGES_FOLDER "/1001_1", packages.filePath("1001_1").toStdString(),
                              std::filesystem::copy_options::recursive);
        // Two buttons get two values drawn from twenty, so the same question looks different each
        // time. The summary can only be right if it repeats the draw that belonged to the answer.
        QVERIFY(files::writeFile(packages.filePath("1001_1/1001.act"),
                                 "level 1\n"
                                 "all = [11,12,13,14,15,16,17,18,19,20,21,22,23,24,25,26,27,28,29,30]\n"
                                 "drawn = all.choose(2)\n"
                                 "for i in 0..1\n"
                                 "  top = i * 100\n"
                                 "  button[drawn[i]](0, top, 90 x 90) action=\"answer\" value=\"drawn[i]\"\n"
                                 "end\n"
                                 "level 2 duplicates 1\n"
                                 "level 3 duplicates 1\n"));
        // One question comes again and again, each time with other choices.
        QVERIFY(files::writeFile(packages.filePath("1001_1/1001.en_AU.Activity.xml"),
                                 "<question questionid=\"4C40AAA3883E539DA41DFD7EBDF4EC78\" level=\"1\" "
                                 "type=\"1\"/>"));
        Player player(packages.path() + '/');
        player.open(1001);
        QSet<QString> given;
        for (int i = 0; i < 10; ++i) {
            // Half of the answers are given before the restart and half after it; both halves must
            // show their own choices later.
            if (i == 5) {
                player.viewer.refreshActivityView(true);
                player.settle();
            }
            // The second button, whose value is drawn[1]. It is looked up in every round because
            // each question brings a new layout.
            model::Button& choice = *player.page().layout.buttons[1];
            given << choice.parameter("value"_name);
            player.page().press(choice);
            player.tap("submitBtn");
            player.tap("submitBtn");
        }
        // If every round had drawn the same value, the comparison below would hold even with a
        // wrong draw.
        QVERIFY(given.size() > 1);
        player::ActivitySpecificationViewer panel(player.model(), player.viewer.viewer().videoModel(),
                                                  player.viewer.viewer().specification());
        const auto answers = player.viewer.viewer().GetAllQuestions();
        QCOMPARE(answers.size(), 10);
        // Shows each recorded answer again and expects the second button to have the value that
        // was pressed, and to look selected.
        for (const player::ActivityAnswerModel& answer : answers) {
            player.viewer.viewer().renderResultScreen(panel, answer);
            player.settle();
            const model::Button& choice = *player.page().layout.buttons[1];
            QCOMPARE(choice.parameter("value"_name), answer.answer);
            QCOMPARE(render::shownAs<render::SkinnableButton>(choice)->styleName(), ".selectedButton");
        }
    }

    void inATestEachQuestionHasItsOwnVideos()
    {
        Player player;
        player::TestInfoModel work;
        const auto test = std::make_shared<app::wire::TestCollectionInfoResponse>();
        test->MaxQuestionsPerActivity = 1;
        for (const int id : {1002, 1001}) {
            player::ActivityInfoModel activity;
            activity.activityId = id;
            activity.versionNumber = 1;
            work.activities << activity;
            // With one question for each activity, the "R" means that 1002 is done already. The
            // one answer below, for 1001, therefore finishes the test.
            const auto info = Attempt::info<app::wire::TestInfoResponse>("", id == 1002 ? "R" : "");
            info->ActivityID = id;
            info->MappedCultureCode = "en_AU";
            info->QuestionList = QList<QVariant>();
            info->Videos = QList<std::shared_ptr<app::wire::ActivityItemVideo>>();
            test->TestInfoResponseList << info;
        }
        const auto video = std::make_shared<app::wire::ActivityItemVideo>();
        video->VideoId = "815";
        video->DifficultyLevel = 1;
        // Entry 0 is activity 1002, the first in the loop, so only the first row of the summary
        // has a video. It must be added before the reply is turned into a value below.
        test->TestInfoResponseList[0]->Videos << video;
        player.viewer.initialise({.isOffline = false});
        player.viewer.startTest(work);
        player.clock.advance(200);
        player.remote.answer(0, amf::toValue(test));
        player.settle();
        player.answer(true);
        player.tap("submitBtn");

        // Returns the first list found depth first, or null if there is none. Once list is set,
        // the remaining children are no longer searched.
        const std::function<controls::List*(DisplayObject&)> listIn = [&](DisplayObject& object) {
            auto* list = dynamic_cast<controls::List*>(&object);
            for (DisplayObject* child : object.children())
                list = list ? list : listIn(*child);
            return list;
        };
        // Going back to row 0 shows that the videos are set anew with each row, not just cleared
        // once.
        for (const int row : {0, 1, 0}) {
            emit listIn(player.viewer)->rowTapped(row);
            QCOMPARE(player.viewer.viewer().videoModel().hasSupportVideos(), row == 0);
        }
    }

    void anotherTryCanBeOffered()
    {
        Player player;
        player.open(1001);
        player.bus.run(app::ActivityCommanderEnum::TRYAGAINEVENT);
        QVERIFY(player.model().showTryAgain());
    }

    // Before the answer, support shows a different question with its own assets, so it can't give
    // the answer away. Afterwards it shows the question itself.
    void supportTakesAnotherQuestionUntilTheAnswerIsGiven()
    {
        Player player;
        player.open(1001);
        player::ActivitySpecificationViewer panel(player.model(), player.viewer.viewer().videoModel(),
                                                  player.viewer.viewer().specification());
        for (const bool isAnswered : {false, true}) {
            if (isAnswered)
                player.answer(true);
            // Kept from before the support screen is rendered, since that may replace the assets
            // of the model.
            const auto assets = player.model().assets;
            player.viewer.viewer().renderSupportScreen(panel);
            player.settle();
            QCOMPARE(player.model().assets == assets, isAnswered); // each question needs its own
            QCOMPARE(player.model().supportActivityData->guid == player.model().currentActivityData->guid,
                     isAnswered);
            // Back to the activity, so that the second round starts from the question and not from
            // support.
            player.model().leaveSupport();
            QCOMPARE(player.model().currentMode, player::ActivityModeEnum::ACTIVITY);
        }
    }

    void testersHearWhyReadingAloudFailed()
    {
        Player player;
        // The signal comes from a single shared object, so the Player has to exist before it is
        // emitted in order to show the message.
        emit app::ReadText::Instance().serviceFailed({"asked", "answered"});
        player.picture("read-aloud");
        QStringList texts;
        // Reads the labels beside the close button in display order: the title, then both texts
        // with a blank line between them.
        for (const DisplayObject* part : player.part("closeBtn")->container()->children()) {
            if (const auto* label = qobject_cast<const controls::Label*>(part))
                texts << label->text();
        }
        // The extra parentheses keep the macro from taking the comma inside the braces as the
        // start of another argument.
        QCOMPARE(texts, (QStringList{"Error", "asked\n\nanswered"}));
    }

    // Every sample activity, as it looks when it opens.
    void pictures_data()
    {
        QTest::addColumn<int>("activity");
        // One row for each id from 1001 to 1010, named after it, so a single activity can be run
        // by its number.
        for (int id = 1001; id <= 1010; ++id)
            QTest::addRow("%d", id) << id;
    }
    void pictures()
    {
        QFETCH(int, activity);
        Player player;
        player.open(activity);
        // A package that failed to load would not reach Submit, so no picture of a message is
        // taken for the activity.
        QCOMPARE(player.model().currentState(), player::PanelState::Submit);
        player.picture(QString::number(activity));
    }
};

// Supplies main(). The moc file is included below because the class with Q_OBJECT is declared in
// this source file and not in a header.
QTEST_MAIN(ActivityViewerTest)
#include "ActivityViewerTest.moc"
