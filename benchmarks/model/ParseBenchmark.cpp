/*
 * Times the parser on an activity file of exactly 1,000 lines, made by repeating a small sample.
 * Reading the samples from disk is done beforehand.
 */
#include "Folders.h"
#include "model/language/Parser.h"

#include <QFile>
#include <QTest>

using namespace model;

// One question is shown: its activity file of 1,000 lines is read anew. Aim: under 5 ms.
class ParseBenchmark : public QObject
{
    Q_OBJECT
private slots:
    void thousandLines()
    {
        const auto contents = [](const char* name) {
            QFile file(SOURCE_FOLDER "/tests/model/activities/" + QString(name));
            return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
        };
        QStringList lines;
        // Whole copies are added until there are enough lines, then the surplus is cut: a file of
        // 300 lines would go in four times and lose 200.
        while (lines.size() < 1000)
            lines << QString(contents("fractions.act")).split('\n');
        const QString file = lines.mid(0, 1000).join('\n');
        const QByteArray question = contents("fractions.xml");
        values::SystemClock clock;
        values::Random random;
        QBENCHMARK
        {
            Parser parser(std::make_shared<ActivityData>(ActivityData::fromXml(question).value()), clock,
                          random);
            parser.parse(1, file);
        }
    }
};

QTEST_GUILESS_MAIN(ParseBenchmark)
#include "ParseBenchmark.moc"
