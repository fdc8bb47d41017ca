/*
 * Runs the demo service as a command line program until it is stopped. It starts the service,
 * writes a settings file if asked, and only then prints the address, so whoever waits for that
 * line can already read the file. A service that cannot start or settings that cannot be written
 * end it with exit code 1.
 */
#include "demo/service/Service.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QJsonDocument>
#include <QSaveFile>
#include <cstdio>

int main(int count, char** arguments)
{
    QCoreApplication application(count, arguments);
    QCommandLineParser parser;
    parser.setApplicationDescription(
        "A local stand-in for the application's services, with one sample school.");
    parser.addHelpOption();
    parser.addOption({"port", "The port to listen on; 0 is any free one.", "number", "8080"});
    parser.addOption(
        {"settings", "Writes the settings with which the application uses this service.", "file"});
    parser.process(application);

    // Text that is no number becomes 0 and so asks for any free port.
    const service::Service service(parser.value("port").toInt());
    if (!service.problem().isEmpty()) {
        std::fprintf(stderr, "%s\n", qPrintable(service.problem()));
        return 1;
    }
    if (parser.isSet("settings")) {
        QJsonObject settings = service.settings();
        settings["screen"] = "1280x752@160"; // a window of a tablet's size
        QSaveFile file(parser.value("settings"));
        file.open(QIODevice::WriteOnly);
        file.write(QJsonDocument(settings).toJson());
        // The file appears under its name only here, complete or not at all; a failed opening or
        // writing is reported here too.
        if (!file.commit()) {
            std::fprintf(stderr, "The settings cannot be written: %s\n", qPrintable(file.errorString()));
            return 1;
        }
    }
    std::printf("%s\n", qPrintable(service.address()));
    // Output to a pipe is buffered, and the event loop below would hold the address back from a
    // waiting reader.
    std::fflush(stdout);
    return application.exec();
}
