/*
 * Runs the built program once as a child process, in a home folder that starts with nothing but
 * the service's settings, and checks that it reports its first screen and ends with code 0.
 */
#include "demo/service/Service.h"
#include "platform/files/Files.h"

#include <QJsonDocument>
#include <QProcess>
#include <QTemporaryDir>
#include <QTest>

// The built program, with the real device, network, browser and sound.
class ProgramTest : public QObject
{
    Q_OBJECT

private slots:
    void reachesItsFirstScreenAndEndsWell()
    {
        const service::Service school;
        QCOMPARE(school.problem(), "");
        const QTemporaryDir home;
        QVERIFY(files::writeFile(home.filePath(".config/Veltrano/settings.json"),
                                 QJsonDocument(school.settings()).toJson()));

        // The rest is inherited, the options of the sanitizers too.
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("HOME", home.path());
        // An XDG folder set by the caller would win over HOME and lead the child out of the
        // temporary folder.
        for (const char* name : {"VELTRANO_SETTINGS", "XDG_CONFIG_HOME", "XDG_DATA_HOME", "XDG_CACHE_HOME"})
            environment.remove(name);
        QProcess program;
        program.setProcessEnvironment(environment);
        program.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        program.start(PROGRAM, {"--until-shown"});

        // This also fails when the program could not be started, hence the error string in the
        // message.
        QVERIFY2(program.waitForFinished(120'000), qPrintable(program.errorString()));
        QCOMPARE(program.exitStatus(), QProcess::NormalExit);
        QCOMPARE(program.exitCode(), 0);
        QCOMPARE(program.readAllStandardOutput(), "The first screen is shown.\n");
    }
};

QTEST_GUILESS_MAIN(ProgramTest)
#include "ProgramTest.moc"
