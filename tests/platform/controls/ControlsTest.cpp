/*
 * Exercises the controls as a user and a program would: styles, text layout, markup, taps, typing,
 * the Enter key, sliders, callouts and pictures. Layout is put off until the event loop runs, so
 * tests call processEvents, or validateNow for a single control, between a change and its
 * measurement. Taps and keys mostly go straight to the Stage; typing into fields goes through a
 * StageView in a real window, because it depends on focus.
 */
#include "platform/controls/BorderBox.h"
#include "platform/controls/Callout.h"
#include "platform/controls/Image.h"
#include "platform/controls/Markup.h"
#include "platform/controls/RichText.h"
#include "platform/controls/Slider.h"
#include "platform/controls/TextInput.h"
#include "platform/controls/Toggle.h"
#include "platform/display/Cover.h"
#include "platform/display/StageView.h"

#include <QSignalSpy>
#include <QTest>
#include <QTextDocument>

using namespace controls;
using display::Stage;

static void tap(Stage& stage, QPointF position)
{
    stage.pointer().press(position);
    stage.pointer().release(position);
}

class ControlsTest : public QObject
{
    Q_OBJECT
private slots:
    void looksComeFromTheNearest()
    {
        BorderBox box;
        auto& label = box.make<Label>("1");
        // Taken before any style is set, so that the end of the test can show that removing the
        // styles restores it.
        const double usual = label.styleNumber("fontSize");
        box.setStyleName("font15 hint");
        QCOMPARE(label.styleNumber("fontSize"), 20.0); // the last name is the stronger one
        QVERIFY(!label.styleValue("borderColor").isValid());
        // A name given to the label itself beats those of its container, and a leading dot is
        // accepted. A single style, set next, beats the name, and its text "30" is read as a
        // number.
        label.setStyleName(".font15");
        QCOMPARE(label.styleNumber("fontSize"), 15.0);
        label.setStyle("fontSize", "30");
        QCOMPARE(label.styleNumber("fontSize"), 30.0);
        // An empty value removes the style instead of setting it, so the lookup goes on to the
        // next source.
        label.setStyle("fontSize", {});
        label.setStyleName("");
        box.setStyleName("");
        QCOMPARE(label.styleNumber("fontSize"), usual);
    }

    void styleNameReachesWhatIsShown()
    {
        Stage stage;
        auto& box = stage.make<BorderBox>();
        auto& label = box.make<Label>("mmmm");
        stage.make<Button>().setStyleName("Main_Button");
        QCoreApplication::processEvents();
        const double before = label.width();
        // The size is set on the box alone. The label has to inherit it, measure itself again and
        // make the box grow with it.
        box.setStyle("fontSize", 40);
        QCoreApplication::processEvents();
        QVERIFY(label.width() > 1.5 * before);
        QVERIFY(box.width() >= label.width());
    }

    void labelsWrapAndAreCutOff()
    {
        Label label("one two three four five six");
        // The label is on no stage here, so its layout is asked for directly after each change.
        label.validateNow();
        const QSizeF line = label.preferredSize();
        QVERIFY(!label.isTruncated());
        label.setWidth(line.width() / 2);
        label.validateNow();
        QVERIFY(label.isTruncated());
        // A label keeps to one line unless told otherwise, so at half the width the text is cut
        // off and the height stays the same.
        QCOMPARE(label.height(), line.height());
        // Zero lifts the limit on lines; the text then wraps and nothing is lost.
        label.setMaxLines(0);
        label.validateNow();
        QVERIFY(!label.isTruncated());
        QVERIFY(label.height() >= 2 * line.height());
    }

    // QtTest runs linesRunAsTheyAreRead once for each row. The full stop, or the dots of a cut-off
    // text, shows where a line ends: at the right for English, at the left for Arabic.
    void linesRunAsTheyAreRead_data()
    {
        QTest::addColumn<QString>("text");
        QTest::addColumn<int>("lines");
        QTest::addColumn<bool>("endsAtTheLeft"); // the last line
        QTest::newRow("English") << "HHHH." << 1 << false;
        QTest::newRow("Arabic") << "اااا." << 1 << true;
        QTest::newRow("Arabic, cut off") << QString("ا").repeated(200) << 1 << true;
        // The second line holds just the Latin word, yet it belongs to an Arabic paragraph, so its
        // full stop is still at the left. A line break, as in the next row, starts a paragraph
        // with a direction of its own.
        QTest::newRow("Arabic, a foreign word begins the line") << "ااااااااااااا HHHH." << 2 << true;
        QTest::newRow("a notice for each") << "HHHH.\nاااا." << 2 << true;
        QTest::newRow("the other way round") << "اااا.\nHHHH." << 2 << false;
    }
    void linesRunAsTheyAreRead()
    {
        QFETCH(QString, text);
        QFETCH(int, lines);
        Stage stage;
        auto& label = stage.make<Label>(text);
        label.setMaxLines(lines);
        label.setStyle("fontSize", 40);
        // Narrow enough that the row with the foreign word breaks before that word.
        label.setWidth(170);
        label.validateNow();
        display::StageView view(stage);
        const QImage picture = view.grab(label.boundsIn(stage).toRect()).toImage();
        // The letters are tall, and what ends the text lies low.
        QList<int> heights; // of the columns with ink in the last line
        for (int x = 0; x < picture.width(); ++x) {
            int height = 0;
            // With equal lines, the last one takes the lowest 1/lines of the picture. Dark pixels
            // are counted as ink.
            for (int y = picture.height() - picture.height() / lines; y < picture.height(); ++y)
                height += picture.pixelColor(x, y).lightness() < 128;
            if (height > 0)
                heights << height;
        }
        // Guards against an empty or nearly empty picture, for which the comparison of first and
        // last column would mean nothing.
        QVERIFY(heights.size() > 10);
        // The lower of the two outer columns belongs to the full stop: if the first is lower than
        // the last, the line ends at the left.
        QTEST(heights.first() < heights.last(), "endsAtTheLeft");
    }

    void shortTextsShrinkBeforeTheyAreCutOff()
    {
        Label label("100000");
        label.setStyle("fontSize", 16);
        label.setSmallestFontSize(8);
        // The height of the single line stands for the font size in use, as a smaller font gives a
        // lower line.
        const auto heightAt = [&](double width) {
            label.setWidth(width);
            label.validateNow();
            return label.preferredSize().height();
        };
        const double usual = heightAt(100);
        QVERIFY(heightAt(40) < usual);
        QVERIFY(!label.isTruncated());
        // What would be cut off even then is rather read at its own size.
        QCOMPARE(heightAt(10), usual);
        QVERIFY(label.isTruncated());
        // The size must come back when there is room again, so shrinking may not overwrite the
        // size that was asked for.
        QCOMPARE(heightAt(100), usual);
    }

    // A layout that gives the width must get back the height that this width needs.
    void wrappedTextAsksForItsHeight()
    {
        display::Group column;
        column.layOutInColumn();
        column.setWidth(150);
        auto& label = column.make<Label>("one two three four five six seven eight");
        label.setMaxLines(0);
        // The label takes its width from the column, so its height is known only after the column
        // has given it 150.
        label.place({.percentWidth = 100});
        auto& rich = column.make<RichText>("one two three four <b>five six seven</b> eight");
        rich.place({.percentWidth = 100});
        auto& last = column.make<Label>("end");
        column.validateNow();
        QVERIFY(label.height() > 2 * last.height());
        QVERIFY(rich.height() > 2 * last.height());
        // The last label has to start below both texts, which fails if the column places it by
        // their height before wrapping.
        QVERIFY(last.y() >= label.height() + rich.height());
        // The height must shrink as well: a shorter text gives back the lines that it no longer
        // needs.
        label.setText("short");
        column.validateNow();
        QCOMPARE(label.height(), last.height());
    }

    void markup_data()
    {
        QTest::addColumn<QString>("html");
        QTest::addColumn<QString>("text");
        QTest::newRow("plain") << "a b"
                               << "a b";
        // A bracket that begins no tag is ordinary text and must survive.
        QTest::newRow("comparison") << "3 < 5 and 7 > 2"
                                    << "3 < 5 and 7 > 2";
        QTest::newRow("entity") << "3 &times; 4 &lt; 13"
                                << "3 × 4 < 13";
        QTest::newRow("lines") << "a<br>b<br/>c"
                               << "a\nb\nc";
        QTest::newRow("paragraphs") << "<p align='center'>a</p><p>b</p>"
                                    << "a\nb";
        // The picture is dropped without leaving a trace in the text. Links and unknown tags,
        // below, lose the tag but keep the words inside.
        QTest::newRow("picture") << "a<img src='file:///etc/passwd'>b"
                                 << "ab";
        QTest::newRow("link") << "<a href=\"http://example.com\">a</a>"
                              << "a";
        QTest::newRow("unknown") << "<actQuestionText id='1'>a <span style='x'>b</span></actQuestionText>"
                                 << "a b";
        QTest::newRow("unclosed") << "a <b>b"
                                  << "a b";
    }

    void markup()
    {
        QFETCH(QString, html);
        RichText rich(html);
        QTEST(rich.plainText(), "text");
    }

    void markupLetsNoStyleOrAddressIn()
    {
        // Attribute values carry quotes, semicolons, an address and an absurd size. None of these
        // pieces may show up in the markup handed to the text document.
        const QString hostile = documentMarkup("<font face=\"x';background:url(http://a)\" color='red;x' "
                                               "size='9999999'>a</font><p style='b'>c</p>"
                                               "<img src=x><style>p{}</style>");
        for (const char* word : {"url(", "http:", "src", "<style", "red;", "9999999", "style='b"})
            QVERIFY2(!hostile.contains(word), qPrintable(hostile));
    }

    void buttonsMayBeDeletedByTheirOwnTap()
    {
        Stage stage;
        auto* button = new Toggle("Go");
        button->setParent(&stage);
        stage.add(*button);
        QCoreApplication::processEvents();
        // The handler deletes the button while its signal is being sent, so the code that sent it
        // may not touch the button afterwards. exchange clears the pointer first, which also shows
        // below that the tap arrived.
        connect(button, &Toggle::toggled, [&] { delete std::exchange(button, nullptr); });
        tap(stage, {5, 20});
        QVERIFY(!button);
    }

    void disabledButtonsTakeNoTap()
    {
        Stage stage;
        auto& button = stage.make<Button>("Go");
        QCoreApplication::processEvents();
        int taps = 0;
        connect(&button, &Button::tapped, this, [&] { ++taps; });
        // This tap must count, or the unchanged count after disabling could also come from a
        // position beside the button.
        tap(stage, {60, 20});
        QCOMPARE(taps, 1);
        button.setEnabled(false);
        QCOMPARE(button.state(), Button::State::Disabled);
        tap(stage, {60, 20});
        QCOMPARE(taps, 1);
    }

    void fieldsTellWhatIsTyped()
    {
        Stage stage;
        auto& name = stage.make<TextInput>();
        auto& password = stage.make<TextInput>(TextInput::Echo::Masked);
        password.setY(100);
        display::StageView view(stage);
        view.resize(1280, 752);
        view.show();
        // Keyboard focus inside the view needs an active window, so the clicks have to wait for
        // it.
        QVERIFY(QTest::qWaitForWindowActive(&view));
        QSignalSpy edits(&name, &TextInput::edited);
        QSignalSpy enters(&name, &TextInput::entered);
        // Text set by the program is not an edit and must not be announced as one.
        name.setText("x");
        QCOMPARE(edits.size(), 0);
        QTest::mouseClick(view.viewport(), Qt::LeftButton, {}, {100, 20});
        QVERIFY(name.isFocused());
        QTest::keyClicks(view.viewport(), "yz");
        QTest::keyClick(view.viewport(), Qt::Key_Return);
        // The first click selects the text that is there, so typing replaces the "x". Two keys
        // make two edits, and Return adds none.
        QCOMPARE(name.text(), "yz"); // in place of what was there
        QCOMPARE(edits.size(), 2);
        QCOMPARE(enters.size(), 1);
        // An exception must not travel through Qt's event handling. It is expected to be caught
        // and logged; ignoreMessage has to come before the key, and fails the test if the warning
        // does not appear.
        connect(&name, &TextInput::entered, [] { throw std::runtime_error("not now"); });
        QTest::ignoreMessage(QtWarningMsg, "A handler failed: not now");
        QTest::keyClick(view.viewport(), Qt::Key_Return);
        password.takeFocus();
        QVERIFY(!name.isFocused());
        QTest::keyClicks(view.viewport(), "s");
        QCOMPARE(password.text(), "s");
        // Disabling takes the focus away, and enabling again does not bring it back.
        password.setEnabled(false);
        password.setEnabled(true);
        QVERIFY(!password.isFocused());
        for (const char* text : {"a", "ab"}) { // the second touch sets the caret
            QTest::mouseClick(view.viewport(), Qt::LeftButton, {}, {250, 20});
            // Types just the last letter of the expected text: "a" replaces the selected "yz",
            // then "b" is added behind it.
            QTest::keyClicks(view.viewport(), text + strlen(text) - 1);
            QCOMPARE(name.text(), text);
        }
        QWidget other; // the student looked something up and comes back to where they were
        other.show();
        other.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&other));
        view.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&view));
        // The field had the focus before the window lost it, so this click sets the caret instead
        // of selecting, and "c" is added to "ab".
        QTest::mouseClick(view.viewport(), Qt::LeftButton, {}, {250, 20});
        QTest::keyClicks(view.viewport(), "c");
        QCOMPARE(name.text(), "abc");
    }

    void enterPressesTheTopmostButtonThatAnswers()
    {
        Stage stage;
        QStringList heard;
        const auto add = [&](display::DisplayObject& layer, const QString& label) {
            auto& button = layer.make<Button>(label);
            // The label is captured by value because the parameter is gone when the button is
            // tapped; the layer and the list outlive the handler.
            connect(&button, &Button::tapped, this, [&layer, &heard, label] {
                heard << label;
                // Hiding its layer takes the button out of the running, so the next Enter can
                // reach the one below.
                layer.hide();
            });
            button.answerToEnter();
        };
        auto& below = stage.make();
        add(below, "below");
        auto& message = stage.make();
        message.make<display::Cover>();
        add(message, "message");
        QCoreApplication::processEvents();
        // The list of what was heard grows over both rounds: the first Enter reaches the upper
        // button alone, the second the lower one.
        for (const QStringList& expected : {QStringList{"message"}, {"message", "below"}}) {
            stage.pressKey(Qt::Key_Return, {});
            QCoreApplication::processEvents();
            QCOMPARE(heard, expected);
        }
    }

    void enterLeavesTheMessageThatItBringsUp()
    {
        Stage stage;
        auto& message = stage.make();
        message.hide();
        // The message appears while the key press is still being handled, which is when its button
        // could wrongly take the same press.
        connect(&stage, &Stage::keyPressed, &message, [&] { message.show(); });
        message.make<display::Cover>();
        auto& close = message.make<Button>("Close");
        close.answerToEnter();
        QCoreApplication::processEvents();
        QSignalSpy taps(&close, &Button::tapped);
        // The press that brings up the message gives no tap; the next one does.
        for (const int expected : {0, 1}) {
            stage.pressKey(Qt::Key_Return, {});
            QCoreApplication::processEvents();
            QCOMPARE(taps.size(), expected);
        }
    }

    void slidersKeepToTheirSteps()
    {
        Stage stage;
        auto& slider = stage.make<Slider>();
        slider.setRange(10, 20);
        slider.setStep(2);
        QCoreApplication::processEvents();
        QSignalSpy moves(&slider, &Slider::slid);
        // The middle of the range 10 to 20 is 15, halfway between the steps 14 and 16. A few
        // pixels to the right tip it to 16.
        stage.pointer().press({slider.width() / 2 + 3, 20});
        QCOMPARE(slider.value(), 16.0);
        // Far outside the slider: the drag goes on, and the value stops at the upper end.
        stage.pointer().move({5000, 600});
        QCOMPARE(slider.value(), 20.0);
        stage.pointer().release({5000, 600});
        // One signal for the press and one for the move; the release changes no value and adds
        // none.
        QCOMPARE(moves.size(), 2);
        // A value set by the program is brought into the range but not announced, so the count of
        // moves stays at 2.
        slider.setValue(3);
        QCOMPARE(slider.value(), 10.0);
        QCOMPARE(moves.size(), 2);
    }

    void calloutClosesAtATouchElsewhere()
    {
        Stage stage;
        auto& anchor = stage.make<Button>("Open");
        anchor.setPos(600, 700);
        QCoreApplication::processEvents();
        Callout callout;
        callout.make<Button>("Inside");
        callout.open(anchor);
        QVERIFY(callout.isOpen());
        // The anchor is so near the lower edge that the callout has to open above it.
        QVERIFY(callout.y() + callout.height() < 700); // no room below
        tap(stage, callout.pos() + QPointF(20, 20));
        QVERIFY(callout.isOpen());
        auto& beneath = stage.make<Button>("Beneath");
        QCoreApplication::processEvents();
        QSignalSpy taps(&beneath, &Button::tapped);
        // This touch closes the callout and is used up by that; the button beneath hears only the
        // next one.
        tap(stage, {5, 5});
        QVERIFY(!callout.isOpen());
        QCOMPARE(taps.size(), 0);
        tap(stage, {5, 5});
        QCOMPARE(taps.size(), 1);
        callout.open(anchor);
        QVERIFY(callout.isOpen());
        // A cover placed directly on the stage leaves the callout open, while one inside a layer
        // of its own closes it at once, without waiting for the event loop.
        stage.make<display::Cover>();
        QVERIFY(callout.isOpen());
        stage.make().make<display::Cover>();
        QVERIFY(!callout.isOpen());
    }

    void unreadablePictureIsTold()
    {
        Image image;
        QSignalSpy failures(&image, &Image::loadFailed);
        // The failure is not announced inside the call but when events are next processed, so a
        // listener connected just after setFile still hears it.
        image.setFile("/nowhere.png");
        QCOMPARE(failures.size(), 0);
        QCoreApplication::processEvents();
        QCOMPARE(failures.size(), 1);
        QVERIFY(image.isEmpty());
    }
};

QTEST_MAIN(ControlsTest)
#include "ControlsTest.moc"
