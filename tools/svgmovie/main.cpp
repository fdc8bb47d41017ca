/*
 * Runs the conversion from the command line: the folder becomes a movie in memory, which is then
 * written to the output file. Errors from either step come back as a Result, and main prints the
 * message and returns 1.
 */
#include "Manifest.h"
#include "moviewriter/MovieWriter.h"

#include <QGuiApplication>
#include <QSaveFile>
#include <cstdio>

// Turns a folder of pictures into one asset movie; Manifest.h tells what the folder may hold.

static Result<void> build(const QString& folder, const QString& output)
{
    const auto movie = movieOfFolder(folder);
    if (!movie)
        return tl::unexpected(movie.error());
    QSaveFile file(output);
    // QSaveFile replaces the target only in commit, so a failed write leaves an existing movie as
    // it was.
    if (!file.open(QIODevice::WriteOnly) || file.write(movie::writeMovie(*movie)) < 0 || !file.commit())
        return failure(Error::Kind::Unavailable, output + ": " + file.errorString());
    return {};
}

int main(int argc, char** argv)
{
    // Must be set before the application object is built; then no display is needed.
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    // Silences Qt's own messages, leaving the error line below.
    qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString&) {});
    QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    // The program's name counts as an argument, hence 3.
    const Result<void> done = arguments.size() == 3
                                  ? build(arguments[1], arguments[2])
                                  : failure(Error::Kind::Refused, "usage: svgmovie FOLDER OUT.swf");
    if (!done)
        std::fprintf(stderr, "svgmovie: %s\n", qUtf8Printable(done.error().message));
    return done ? 0 : 1;
}
