/*
 * Feeds randomly damaged activity files to the parser and uses the resulting pages, to see that
 * nothing crashes or takes too long. Good lines come from the sample activities and a fixed list;
 * mutated() damages them, and a handful of them make up one file. Each file has its own random
 * seed, so a failing one can be built again from its number. The content of the result is not
 * checked, just that the run comes to its end in time.
 */
#include "Folders.h"
#include "Page.h"

#include "model/Dump.h"

#include <QDir>
#include <QElapsedTimer>
#include <QTest>

using namespace model;

// Damaged files must neither crash nor hang. MUTATED_LINES=1000000 build-sanitize/tests/MutationTest looks
// harder; SEED=N starts elsewhere.
class MutationTest : public QObject
{
    Q_OBJECT

    static QStringList goodLines()
    {
        QStringList lines;
        const QDir folder(SOURCE_FOLDER "/tests/model/activities");
        for (const QString& name : folder.entryList({"*.act"})) {
            QFile file(folder.filePath(name));
            // A file that cannot be opened is passed over. The fixed lines below keep the list
            // from being empty, which mutated() needs in order to pick one.
            if (file.open(QFile::ReadOnly))
                lines << QString(file.readAll()).split('\n', Qt::SkipEmptyParts);
        }
        // These add what is hard to survive: a list pushed into itself, names that refer to each
        // other, patterns that can match nothing, and ends without a beginning.
        return lines << "x = [1, 'b', y]"
                     << "x.push(x)"
                     << "y = x.choose(2)"
                     << "y = x.join(',')"
                     << "y = 1..x"
                     << "y = 'a,b'.split(/(,)|b*/)"
                     << "z = y.mapTo(droppedItem)"
                     << "z = y.sum(visible)"
                     << "z = item.invert(visible)"
                     << "w = x[@i]"
                     << "w = x[1..i]"
                     << "w = data[0..i+1]"
                     << "w = 'a'.replace(/(a)*/g, '$1$&')"
                     << "for i in 1..3"
                     << "for i in x"
                     << "end"
                     << "end"
                     << "else"
                     << "if (x == 1) || (y != 2 && z > 1)"
                     << "@x = @x + 1"
                     << "@y = @x"
                     << "x = '#{y}'"
                     << "y = '#{@x}#{x}'"
                     << "answer 1 is x.text"
                     << "reinitialise"
                     << "dumpSymbols"
                     << "step"
                     << "input[1](0, 0, 1 x 1) default=1 dp=2"
                     << "movie[m](0, 0) id=\"m\""
                     << "tween m new_gotoAndPlay=\"1\""
                     << "scale m 2"
                     << "move m (+1, 2)"
                     << "debug scopes"
                     << "splitAnswerIntoInputs /(.)/"
                     << "pronumerals [x, y]"
                     << "highlight bar"
                     << "end_handler";
    }

    static QString mutated(const QStringList& lines, values::Random& random)
    {
        // Mostly signs with a meaning in the language. The newline at the end can break one line
        // into two.
        static const QString signs = "()[]{}#@'\"\\/*=.,:;?+-%|&<>! x10a9i\n";
        QString line = lines[random.below(lines.size())];
        // Up to three changes, so some lines stay good. A removal can use up the whole line, and
        // then there is no position left to pick.
        for (int changes = random.below(4); changes > 0 && !line.isEmpty(); --changes) {
            const int at = random.below(line.size());
            switch (random.below(5)) {
            case 0:
                line.remove(at, 1 + random.below(4));
                break;
            case 1:
                line.insert(at, signs[random.below(signs.size())]);
                break;
            case 2:
                line[at] = signs[random.below(signs.size())];
                break;
            case 3:
                // Repeats up to 29 characters of the line inside itself, which yields doubled
                // brackets and nested expressions.
                line.insert(at, line.mid(random.below(line.size()), random.below(30)));
                break;
            default: {
                const QString& other = lines[random.below(lines.size())];
                // Joins the head of this line to the tail of another one.
                line = line.left(at) + other.mid(random.below(other.size()));
            }
            }
        }
        return line;
    }

    static void use(Page& page)
    {
        // Damage can leave no page to enter, and then activity is null.
        if (!page.activity)
            return;
        // The second round meets the state that the first one left behind, such as answers given
        // and items added.
        for (int round = 0; round < 2; ++round) {
            // By position: a tap may add items.
            for (size_t i = 0; i < page.activity->layout.buttons.size() && i < 50; ++i) {
                // The limit of 50 keeps the loop finite when taps go on adding buttons.
                Button& button = *page.activity->layout.buttons[i];
                button.click();
                button.answer();
                button.dragStart();
                button.dragStop();
            }
            // Time is moved by hand, so nothing really waits.
            page.clock.advance(200);
            page.activity->executeSubmission();
            page.activity->checkAnswers();
        }
        if (page.activity->showAnswers)
            page.activity->showAnswers->performActions();
        // The dump is made for its own sake, as it walks through the page once more.
        dumpPage(page.parser, 1, 1);
    }

private slots:
    void damagedFilesAreRead()
    {
        const int wanted = qEnvironmentVariableIntValue("MUTATED_LINES");
        // An unset or unreadable variable gives 0, which stands for the default here.
        const int total = wanted ? wanted : 20'000;
        const int seed = qEnvironmentVariableIntValue("SEED");
        const QStringList lines = goodLines();
        qint64 slowest = 0;
        // The total counts lines, not files, and the last file may go beyond it. The seed is the
        // file's number, so SEED set to a reported number begins with that same file.
        for (int read = 0, number = seed; read < total; ++number) {
            values::Random random(number);
            QString file = "level 1\n";
            const int count = 1 + random.below(60);
            for (int i = 0; i < count; ++i)
                file += mutated(lines, random) + '\n';
            read += count;
            QElapsedTimer timer;
            timer.start();
            {
                // The inner block ends the page before the timer is read, so its destruction is
                // timed too.
                Page page(file, Page::question("3/4;2", {"4", "3", "x"}));
                // This has to follow the constructor, which installs a sink of its own. Parsing is
                // therefore traced for every file, and just the use of the page goes without.
                if (number % 16)
                    Trace::setSink({}); // traces are put together only now and then
                use(page);
            }
            if (timer.elapsed() > slowest) {
                slowest = timer.elapsed();
                if (slowest > 1000)
                    qWarning("file %d took %lld ms", number, slowest);
            }
            // Read after the page is done; the message is the whole file, ready to be tried alone.
            QVERIFY2(timer.elapsed() < 60'000, qPrintable(file));
        }
        qInfo("slowest file: %lld ms", slowest);
    }
};

QTEST_GUILESS_MAIN(MutationTest)
#include "MutationTest.moc"
