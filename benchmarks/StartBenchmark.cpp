/*
 * Starts the program that lies beside this benchmark as a process of its own and waits until it
 * ends with exit code 0, so the time includes its shutdown.
 */
#include <QProcess>
#include <QTemporaryDir>
#include <QTest>

// From the start of the program to its first screen.
class StartBenchmark : public QObject
{
    Q_OBJECT

private slots:
    void start()
    {
        const QTemporaryDir folder;
        QProcess program;
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        // Data and configuration go to a temporary folder, away from the user's own. All rounds
        // share it, so later ones find whatever the first left there.
        environment.insert("XDG_DATA_HOME", folder.path());
        environment.insert("XDG_CONFIG_HOME", folder.path());
        environment.insert("QT_QPA_PLATFORM", "offscreen");
        program.setProcessEnvironment(environment);
        QBENCHMARK {
            program.start(QCoreApplication::applicationDirPath() + "/veltrano", {"--until-shown"});
            QVERIFY(program.waitForFinished());
            QCOMPARE(program.exitCode(), 0);
        }
    }
};

QTEST_GUILESS_MAIN(StartBenchmark)
#include "StartBenchmark.moc"
