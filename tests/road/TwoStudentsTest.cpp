/*
 * Lets one call to the school go wrong while two students take turns on the same Road, then
 * compares the attempts that the school holds with the marks each student was meant to earn. The
 * data slot makes a row for each pair of call and trouble, and the test slot runs it: play and
 * sign out for both, then further sign-ins, so that unsent results get another chance. The student
 * class plans no path through the app; it looks at the screen again and again and reacts to what
 * it finds, messages before anything else.
 */
#include "platform/controls/Button.h"
#include "platform/controls/TextInput.h"
#include "road/Playing.h"

#include <QtTest>

using controls::Button;
using controls::TextInput;
using service::Trouble;

// With TROUBLES=all in the environment every call meets every trouble, which takes long.
static bool playsWholeTable()
{
    return qgetenv("TROUBLES") == "all";
}

// A student who presses what the screen offers, whatever comes between.
class Pupil
{
public:
    // Both students hold the same Road by reference, so it has to outlive them, and each finds the
    // app as the other left it.
    Pupil(Road& road, const QString& name, const QString& password)
        : m_road(road)
        , m_name(name)
        , m_password(password)
    {
    }

    // Until every question is answered; the marks are those to earn, as "++-+".
    void play(const QString& work, const QString& marks)
    {
        m_isDone = false;
        go("the end of " + work, [&] {
            // The score alone would not do as the end: after the last answer a trouble can lead to
            // the login screen or the course without showing it.
            if (score() || (m_isDone && (isAtLogin() || m_road.isInSight("Live match"))))
                return true;
            if (!signInFirst())
                goOnPlaying(work, marks);
            return false;
        });
    }

    void signIn()
    {
        go("the course", [this] { return !signInFirst() && m_road.isInSight("Live match"); });
        m_road.settle(); // also what is sent in the background
    }

    void signOut()
    {
        // The comma operator runs leave() and yields false, so the screen is looked at again after
        // each step.
        go("the login screen", [this] { return isAtLogin() || (leave(), false); });
    }

private:
    // Looks at the screen again and again; messages come first.
    void go(const QString& aim, const std::function<bool()>& step)
    {
        // A call without an answer, and its repetitions, end after minutes.
        const qint64 longest = playsWholeTable() ? 240'000 : 60'000;
        // While a message is visible the step does not run, as answerMessage() then returns true
        // even if nothing could be pressed yet.
        m_road.waitUntil(
            m_name + " at " + aim, [&] { return !answerMessage() && step(); }, longest);
    }

    bool pressIfThere(Button* button)
    {
        const bool canPress = button && m_road.isTouchable(*button);
        if (canPress)
            m_road.press(*button);
        return canPress;
    }

    // The text has to be equal, so "Adding" does not press "Adding to 20".
    bool pressIfThere(const QString& text)
    {
        auto* label = m_road.findObject<controls::Label>([&](auto& found) { return found.text() == text; });
        const bool canPress = label && m_road.isTouchable(*label);
        if (canPress)
            m_road.press(*label);
        return canPress;
    }

    bool answerMessage()
    {
        const display::Group& messages = m_road.application().view().popUpContainer();
        if (!messages.isVisible())
            return false;
        const auto isPart = [&](auto& object) { return messages.contains(object); };
        // A message that asks for the password gets it once: the field is no longer empty at the
        // next look.
        if (auto* password = m_road.findObject<TextInput>(isPart); password && password->text().isEmpty()) {
            if (m_road.isTouchable(*password))
                m_road.type(password->prompt(), m_password);
        }
        pressIfThere(m_road.findObject<Button>(isPart));
        return true;
    }

    bool isAtLogin() const
    {
        auto* name = m_road.findObject<TextInput>([](auto& field) { return field.prompt() == "User name"; });
        return m_road.application().view().isLogin() && name && name->isEnabled() &&
               m_road.isTouchable(*name);
    }

    bool signInFirst()
    {
        if (isAtLogin())
            m_road.signIn(m_name, m_password);
        // Asked after the sign-in, so it stays true while the login view is still up, and the
        // caller presses nothing else.
        return m_road.application().view().isLogin();
    }

    controls::Label* score() const
    {
        // Matches "8 of 10 right" but not "Question 8 of 10".
        static const QRegularExpression score("^\\d+ of \\d+ right$");
        return m_road.findObject<controls::Label>(
            [](auto& label) { return score.match(label.text()).hasMatch(); });
    }

    void goOnPlaying(const QString& work, const QString& marks)
    {
        if (m_road.isInSight("Check my answer"))
            return answerQuestion(marks);
        // Tried from the furthest point back: the summary, the next question, the work itself, and
        // last the topic that holds it. One press is enough for one look, since the screen changes
        // after it.
        for (const QString& text :
             {QString("See how I did"), QString("Next question"), work, QString("Adding")}) {
            if (pressIfThere(text))
                return;
        }
    }

    // A message about the answer before would come over the keypad.
    void answerQuestion(const QString& marks)
    {
        if (!m_road.network.isQuiet())
            return;
        m_road.settle();
        if (m_road.application().view().popUpContainer().isVisible())
            return;
        // The number is read from the screen and not counted, since a trouble can bring a question
        // back. With "++-++-++++" and "Question 3 of 10", marks[2] is '-', so the answer is wrong
        // on purpose.
        for (int question = 1; question <= marks.size(); ++question) {
            if (!m_road.isInSight(QString("Question %1 of %2").arg(question).arg(marks.size())))
                continue;
            m_isDone = question == marks.size();
            return answer(m_road, marks[question - 1] == '+');
        }
    }

    void leave()
    {
        // Each call makes one step: confirm, else go back, else press the way out in the header,
        // so signOut() has to repeat it.
        if (m_road.isInSight("Do you want to sign out?"))
            pressIfThere("Sign out");
        else if (!pressIfThere("‹ Back"))
            pressIfThere(m_road.findObject<Button>(
                [](Button& button) { return button.styleName() == "Button_Logout"; }));
    }

    Road& m_road;
    QString m_name;
    QString m_password;
    bool m_isDone = false;
};

// Two students on one tablet, and one call that goes wrong: in the end the school has each of their answers
// once, under the right name, class and course.
class TwoStudentsTest : public QObject
{
    Q_OBJECT

private slots:
    void play_data()
    {
        QTest::addColumn<QString>("work");
        QTest::addColumn<QString>("call");
        QTest::addColumn<int>("trouble");
        using enum Trouble;
        const QMap<Trouble, QString> names{
            {Hang, "no answer"}, {HttpError, "request lost"},     {CutOff, "answer lost"},
            {Fault, "fault"},    {TokenRefused, "session ended"}, {SessionTaken, "session taken"}};
        struct Row
        {
            QString work;
            QString call;
            QList<Trouble> troubles;
        };
        const Row rows[] = {
            {ACTIVITY, "MobileFastLogin", {CutOff}},
            {ACTIVITY, "GetMobileInitialisationData", {Fault}},
            {ACTIVITY, "RefreshData", {TokenRefused}},
            {ACTIVITY, "GetActivityInfo", {SessionTaken}},
            {ACTIVITY, "SubmitActivityAnswer", {CutOff}},
            {ACTIVITY, "CompleteActivity", {TokenRefused}},
            {TEST, "GetTestCollectionInfo", {HttpError}},
            {TEST, "SubmitTestCollectionAnswer", {TokenRefused}},
            {TEST, "CompleteTestCollection", {Fault}},
            {TEST, "SynchronizeOfflineMobileActivities", {Fault}},
        };
        // A sign-in has no session yet that could be refused or taken.
        const QList<Trouble> withoutSession{Hang, HttpError, CutOff, Fault};
        for (const auto& [work, call, troubles] : rows) {
            // The whole table has 58 rows, nine calls with six troubles and the sign-in with four;
            // the short one has 10.
            const QList<Trouble> whole = call == "MobileFastLogin" ? withoutSession : names.keys();
            for (const Trouble trouble : playsWholeTable() ? whole : troubles)
                QTest::addRow("%s: %s", qPrintable(call), qPrintable(names[trouble]))
                    << work << call << int(trouble);
        }
    }
    void play()
    {
        QFETCH(QString, work);
        QFETCH(QString, call);
        QFETCH(int, trouble);
        const bool isTest = work == TEST;
        const bool isSynchronisation = call.startsWith("Synchronize");
        // The marks differ between the two, so an answer filed under the wrong name shows up in
        // the comparison.
        const QString miasMarks = isTest ? "+-++++" : "++-++-++++";
        const QString tomsMarks = isTest ? "-+++++" : "-+++++++++";
        Road road;
        Pupil mia(road, "mia", "apple7");
        Pupil tom(road, "tom", "river4");
        try {
            // Set before anybody signs in, since the call may be the sign-in itself.
            road.school.expectTrouble(call, Trouble(trouble));
            if (isSynchronisation) // which then has something to send
                road.school.expectTrouble(isTest ? "CompleteTestCollection" : "CompleteActivity",
                                          Trouble::Fault);
            mia.play(work, miasMarks);
            mia.signOut();
            tom.play(work, tomsMarks);
            tom.signOut();
            // Mia comes twice after a failed synchronisation: if her first sign-in meets the
            // fault, the second can still send.
            for (Pupil* pupil : isSynchronisation ? QList{&mia, &mia, &tom} : QList{&mia, &tom}) {
                pupil->signIn();
                pupil->signOut();
            }
        } catch (const std::exception& exception) {
            QFAIL(exception.what());
        }
        // Without this a row would pass although its trouble never happened.
        QVERIFY2(road.school.areTroublesOver(), "The call that was to go wrong was never made.");
        QStringList attempts;
        road.school.visit([&](service::School& school) { attempts = school.attempts(); });
        attempts.sort();
        // A completion has no id: where its answer alone was lost, the school counts it again.
        const bool isAnswerLost = Trouble(trouble) == Trouble::CutOff || Trouble(trouble) == Trouble::Hang;
        // Only equal entries go: mia, mia, tom becomes mia, tom, while a third attempt with other
        // marks stays and fails the comparison.
        if (call.startsWith("Complete") && isAnswerLost && attempts.size() == 3)
            attempts.removeDuplicates();
        const QString place = QString(": %1 of class 201, course 31: ").arg(isTest ? 3112 : 1001);
        QCOMPARE(attempts.join('\n'), "mia" + place + miasMarks + "\ntom" + place + tomsMarks);
    }

private:
    static inline const QString ACTIVITY = "Adding to 20";
    static inline const QString TEST = "Test";
};

QTEST_MAIN(TwoStudentsTest)
#include "TwoStudentsTest.moc"
