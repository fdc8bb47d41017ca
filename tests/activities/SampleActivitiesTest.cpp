/*
 * Runs the sample questions through pages without a display and checks how they are marked. For
 * each catalogue, the test reads the question ids, loads each question and hands it to check(),
 * which builds a page and lets a Student answer it. The student first gives the right answers,
 * then spoils one position after another on the same page. Each way of answering therefore has to
 * replace what the previous attempt left behind.
 */
#include "Folders.h"
#include "model/Page.h"

#include <QDir>
#include <QTest>

using namespace model;

// Answers a question page as a student would, whatever it is answered with: boxes, buttons, dragging, taps on
// pictures, or a widget.
class Student
{
public:
    // Keeps a reference to the page, which must outlive the student.
    explicit Student(Page& page);

    // The right answers, by position.
    const QStringList& rightAnswers() const { return m_right; }
    // The right answers but for a wrong one at the position.
    QStringList wrongAt(int position) const;
    void answer(const QStringList& answers);

private:
    Activity& activity() const { return *m_page.activity; }
    const std::vector<Button*>& buttons() const { return activity().layout.buttons; }
    // One answer is then spread over several boxes, and the activity's pattern tells how to take
    // it apart.
    bool joinsBoxes() const { return !activity().answerSplitPattern.isNull() && !activity().inputs.empty(); }
    // A widget with an external answer doesn't count, since its answer is given by other means on
    // the page.
    bool answersByWidget() const { return activity().widget && !activity().widget->externalAnswer; }
    // What remains when a page has no widget, boxes, drop targets or answer buttons: the answer is
    // an amount, made up by tapping pictures.
    bool countsPictures() const
    {
        return !activity().widget && activity().inputs.empty() && activity().dropTargets.empty() &&
               activity().layout.answerButtons.empty();
    }
    void fillBoxes(const QStringList& answers);
    void drop(const QStringList& answers);
    void choose(const QStringList& answers);
    void tapPictures(int amount);

    Page& m_page;
    QStringList m_right;
};

static QString valueOf(const Button& button)
{
    return button.hasParameter("value"_name) ? button.parameter("value"_name) : button.value();
}

Student::Student(Page& page)
    : m_page(page)
{
    const ActivityData& question = *page.parser.data;
    // The order of these cases matters. Drop targets take the plain list of answers, even if there
    // is a widget. A widget gives a single answer, so only the first is kept. For the rest, the
    // level may know how to split the answer hash; otherwise it is cut at commas and semicolons.
    if (!activity().dropTargets.empty())
        m_right = question.answersLocal;
    else if (answersByWidget())
        m_right = activity()
                      .level.splitAnswerHash(question.answerHashLocal)
                      .value_or(question.answersLocal)
                      .first(1);
    else
        m_right = activity()
                      .level.splitAnswerHash(question.answerHashLocal)
                      .value_or(values::Pattern("[,;]").split(question.answerHashLocal));
}

QStringList Student::wrongAt(int position) const
{
    QStringList answers = m_right;
    QString& answer = answers[position];
    const QString right = answer;
    if (!activity().dropTargets.empty()) {
        // Swapping keeps every dragged text available. The last position swaps with the first: of
        // three, position 2 goes with 0.
        answers.swapItemsAt(position, (position + 1) % answers.size());
        return answers;
    }
    // Where there are buttons for this position, the wrong answer must be one of them, as choose()
    // can press nothing else. Their index counts from 1.
    for (const Button* button : buttons()) {
        if (button->isAction("answer") && button->intParameter("index"_name, 1) == position + 1 &&
            valueOf(*button) != right) {
            answer = valueOf(*button);
            return answers;
        }
    }
    if (countsPictures()) {
        // Doubling, say 6 to 12, gives an amount that the same pictures can still add up to.
        answer = QString::number(2 * answer.toInt());
        return answers;
    }
    // Another last digit or letter.
    const bool isDigit = answer.back().isDigit();
    // The length stays the same, so the text still fits its box: "17" becomes "11", "21" becomes
    // "22" and "cat" becomes "cax".
    answer.back() = isDigit ? (answer.back() == '1' ? '2' : '1') : (answer.back() == 'x' ? 'y' : 'x');
    return answers;
}

void Student::answer(const QStringList& answers)
{
    if (answersByWidget()) {
        // The cast is unchecked and relies on the widget's display object being a FakeObject on
        // these pages.
        static_cast<FakeObject&>(*activity().widget->displayObject).widgetAnswer = answers[0];
        return;
    }
    // Boxes are filled whatever else the page has, since they can stand beside drop targets or
    // buttons.
    fillBoxes(answers);
    if (!activity().dropTargets.empty())
        drop(answers);
    else if (!activity().layout.answerButtons.empty())
        choose(answers);
    else if (countsPictures())
        tapPictures(answers[0].toInt());
}

void Student::fillBoxes(const QStringList& answers)
{
    const auto& boxes = activity().inputs;
    QStringList pieces = answers;
    if (joinsBoxes()) {
        const auto match = values::Pattern(activity().answerSplitPattern).match(answers[0]);
        // The first capture is the whole match and is dropped. A pattern with two groups for hours
        // and minutes turns "7:30" into "7" and "30". Without a match, all boxes are emptied.
        pieces = match ? match->captures.sliced(1) : QStringList();
        if (activity().joinInputsInReverse)
            std::ranges::reverse(pieces);
    }
    int place = 0;
    for (const Input* box : boxes) {
        // The counter moves on for each box, even one that has its own index, so a box without one
        // falls back to its position in the row. A missing piece gives an empty text, which
        // overwrites that of an earlier attempt.
        const QString text = pieces.value(box->intParameter("index"_name, ++place) - 1);
        QVERIFY2(text.size() <= box->chars, qPrintable(text + " does not fit its box"));
        box->displayObject->setProperty("text", text);
    }
}

void Student::drop(const QStringList& answers)
{
    // Everything is taken back first; otherwise the buttons of the last attempt would still count
    // as used.
    for (Button* button : buttons())
        button->droppedOn = nullptr;
    for (int i = 0; i < int(activity().dropTargets.size()); ++i) {
        const auto dragged = std::ranges::find_if(buttons(), [&](const Button* button) {
            // A button serves one target only, so an answer that occurs twice needs two buttons
            // with that value.
            return button->isAction("drag") && !button->droppedOn && valueOf(*button) == answers.value(i);
        });
        QVERIFY2(dragged != buttons().end(), qPrintable("nothing to drag says " + answers.value(i)));
        (*dragged)->droppedOn = activity().dropTargets[i];
        activity().dropTargets[i]->droppedItem = *dragged;
    }
}

void Student::choose(const QStringList& answers)
{
    for (Button* button : activity().layout.answerButtons) {
        // Buttons without an index belong to the first answer.
        if (valueOf(*button) == answers.value(button->intParameter("index"_name, 1) - 1))
            button->answer();
    }
}

// Pictures that count are numbered by how much they add.
void Student::tapPictures(int amount)
{
    // Pictures without actions, or whose index is no number, are worth 0 and are never tapped for
    // an amount.
    const auto worth = [](const BaseImage* image) {
        return image->actions.empty() ? 0 : image->index.toInt();
    };
    // Begins anew.
    activity().executeInitialisation();
    // Takes the largest picture that still fits, again and again: with 5, 2 and 1, an amount of 12
    // is tapped as 5, 5 and 2. If none fits, the check ends the loop, which would otherwise never
    // finish.
    while (amount > 0) {
        BaseImage* best = nullptr;
        for (BaseImage* image : activity().layout.staticImages) {
            if (worth(image) > 0 && worth(image) <= amount && (!best || worth(image) > worth(best)))
                best = image;
        }
        QVERIFY2(best, "no picture adds so little");
        best->click();
        amount -= worth(best);
    }
}

class SampleActivitiesTest : public QObject
{
    Q_OBJECT
private slots:
    void everyQuestionIsMarked_data()
    {
        QTest::addColumn<QString>("file");
        QTest::addColumn<QString>("catalogue");
        const QDir packages(PACKAGES_FOLDER);
        for (const QString& package : packages.entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
            const QDir folder(packages.filePath(package));
            // The specification is named by the part of the folder's name before the underscore:
            // "1007_1" holds "1007.act".
            const QString file = folder.filePath(package.section('_', 0, 0) + ".act");
            for (const QString& catalogue : folder.entryList({"*.Activity.xml"})) {
                if (QFile::exists(file)) // web pages mark themselves
                    QTest::addRow("%s", qPrintable(catalogue)) << file << folder.filePath(catalogue);
            }
        }
    }

    void everyQuestionIsMarked()
    {
        QFETCH(QString, file);
        QFETCH(QString, catalogue);
        const QString specification = QString::fromUtf8(contents(file));
        // The culture is the second part of the catalogue's name between points, and also the name
        // of the folder with its questions.
        const QString culture = QFileInfo(catalogue).fileName().section('.', 1, 1);
        // Cutting at the text before and after each id leaves the ids at the odd places, which is
        // why the loop below starts at 1 and goes in steps of 2.
        const QStringList guids =
            values::Pattern("questionid=\"|\" level=").split(QString::fromUtf8(contents(catalogue)));
        // An unreadable catalogue gives a single piece, and the loop would pass without checking a
        // question.
        QVERIFY(guids.size() > 60);
        for (int i = 1; i < guids.size(); i += 2) {
            const QString path = QFileInfo(file).path() + '/' + culture + '/' + guids[i] + ".QuestionXML.xml";
            const auto question = ActivityData::fromXml(contents(path));
            QVERIFY2(question, qPrintable(path));
            check(specification, *question);
            // A failed check inside check() only leaves that function, so the failure has to be
            // asked for here to stop and name the question.
            if (QTest::currentTestFailed())
                return qWarning("in %s", qPrintable(path));
        }
    }

    // Between two taps on the 5, the purse takes the amount back to nothing. That must count as
    // unanswered rather than as 0, and the last tap must give 5, not 10.
    void anEmptiedPurseIsNoAnswer()
    {
        const QString package = PACKAGES_FOLDER "/1007_1";
        const auto question = Page::question("5");
        question->answersLocal = QStringList{"5"};
        Page page(QString::fromUtf8(contents(package + "/1007.act")), question);
        const auto tap = [&](const char* picture) {
            for (BaseImage* image : page.activity->layout.staticImages) {
                if (image->index == picture)
                    image->click();
            }
        };
        QVERIFY(!page.activity->checkAnswers());
        tap("5");
        QVERIFY(page.activity->checkAnswers());
        tap("purse");
        QVERIFY(!page.activity->checkAnswers());
        tap("5");
        QCOMPARE(page.activity->checkAnswers()->userAnswersAsString(), "5");
    }

private:
    static QByteArray contents(const QString& path)
    {
        QFile file(path);
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    }

    static void check(const QString& specification, const ActivityData& question)
    {
        Page page(specification, std::make_shared<ActivityData>(question), question.level, question.subtype);
        QVERIFY(page.activity);
        // Comparing the joined trace with an empty text prints the complaints when it fails.
        QCOMPARE(page.trace.join("\n"), QString());
        QVERIFY2(!page.activity->checkAnswers(), "marked before it was answered");

        Student student(page);
        student.answer(student.rightAnswers());
        auto score = page.activity->checkAnswers();
        QVERIFY2(score, "incomplete");
        QVERIFY2(score->correct(), qPrintable("marked wrong: " + score->userAnswersAsString()));

        for (int position = 0; position < student.rightAnswers().size(); ++position) {
            student.answer(student.wrongAt(position));
            score = page.activity->checkAnswers();
            // It is not enough that the answer is marked wrong: the spoiled position itself must
            // be among the wrong ones.
            QVERIFY2(score && score->wrongAnswers.contains(position),
                     qPrintable("marked right: " + student.wrongAt(position).join(", ")));
        }
        QCOMPARE(page.trace.join("\n"), QString());
    }
};

// Only a core application is started, so nothing here may need fonts or windows.
QTEST_GUILESS_MAIN(SampleActivitiesTest)
#include "SampleActivitiesTest.moc"
