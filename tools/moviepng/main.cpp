/*
 * Runs one of two commands and reports a failure as one line on the error stream, with exit code
 * 1. Drawing is a chain of steps: read the movie, find the character, find the frame, paint, save.
 * The first step that fails hands its error up and ends the chain, so nothing is saved before the
 * others have succeeded. Listing needs the reading only.
 */
#include "platform/movie/MoviePainter.h"
#include "platform/movie/MovieReader.h"

#include <QFile>
#include <QGuiApplication>
#include <QPainter>
#include <cmath>
#include <cstdio>

// Draws the main timeline or one exported symbol of an asset movie into a PNG file, or lists the symbols'
// names.

namespace {

constexpr const char* usage =
    "usage: moviepng FILE.swf OUT.png [SYMBOL] [FRAME]  or  moviepng --list FILE.swf";
// Width times height, so 8000 by 8000 is just allowed.
constexpr double mostPixels = 64'000'000;

Result<movie::Movie> readFile(const QString& name)
{
    QFile file(name);
    if (!file.open(QIODevice::ReadOnly))
        return failure(Error::Kind::NotFound, name + ": " + file.errorString());
    // The reader gets bytes only, so the file's name is put in front of its message here.
    auto movie = movie::readMovie(file.readAll());
    if (!movie)
        return failure(movie.error().kind, name + ": " + movie.error().message);
    return movie;
}

Result<int> characterOf(const movie::Movie& movie, const QString& symbol)
{
    // A missing argument arrives here as an empty one. Passing "" therefore picks the main
    // timeline and still leaves room for a frame number.
    if (symbol.isEmpty())
        return movie::mainTimeline;
    const auto found = movie.symbols.constFind(symbol);
    if (found == movie.symbols.constEnd())
        return failure(Error::Kind::NotFound, QStringLiteral("There is no symbol \"%1\".").arg(symbol));
    return *found;
}

// Frames are counted from 1 on the command line. Beyond the last one, a movie goes on showing it.
Result<int> frameOf(const QString& number)
{
    bool isNumber = false;
    const int frame = number.toInt(&isNumber);
    // Text and numbers beyond an int fail in `toInt`; 0 and below are refused here. The result is
    // thus never negative, but has no upper limit.
    if (!isNumber || frame < 1)
        return failure(Error::Kind::NotFound, QStringLiteral("There is no frame \"%1\".").arg(number));
    return frame - 1;
}

Result<QImage> picture(const movie::Movie& movie, int character, int frame)
{
    // The main timeline is shown with its whole stage, empty margins included; a symbol is cut to
    // what it covers in this frame.
    const QRectF area =
        character == movie::mainTimeline ? movie.stage : movie::bounds(movie, character, frame);
    // Rounding in the file's numbers must not add a row of pixels.
    const auto pixels = [](double length) { return std::max(1.0, std::ceil(length - 0.001)); };
    // 100.0005 gives 100 pixels, 100.2 gives 101, and an empty area still gives 1.
    const double width = pixels(area.width());
    const double height = pixels(area.height());
    // Compared as doubles, before the conversion to int, so that huge sizes cannot overflow.
    if (width * height > mostPixels)
        return failure(Error::Kind::TooLarge, QStringLiteral("It is too large to be drawn."));
    QImage image(int(width), int(height), QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    // Brings the area's corner to pixel (0, 0), since a symbol may reach into negative
    // coordinates.
    painter.translate(-area.topLeft());
    movie::paint(painter, movie, character, frame);
    return image;
}

Result<void> draw(const QStringList& arguments)
{
    const auto movie = readFile(arguments[0]);
    if (!movie)
        return tl::unexpected(movie.error());
    const auto character = characterOf(*movie, arguments.value(2));
    if (!character)
        return tl::unexpected(character.error());
    const auto frame = frameOf(arguments.value(3, "1"));
    if (!frame)
        return tl::unexpected(frame.error());
    const auto image = picture(*movie, *character, *frame);
    if (!image)
        return tl::unexpected(image.error());
    if (!image->save(arguments[1], "png"))
        return failure(Error::Kind::Unavailable, arguments[1] + " cannot be written.");
    return {};
}

Result<void> list(const QString& file)
{
    const auto movie = readFile(file);
    if (!movie)
        return tl::unexpected(movie.error());
    for (const QString& name : movie->exportedNames)
        std::puts(qUtf8Printable(name));
    return {};
}

} // namespace

int main(int argc, char** argv)
{
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    // What Qt has to say about the surroundings would hide the one line that matters.
    qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString&) {});
    QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments().mid(1);
    // The usage stands as the error until one of the commands replaces it. A first argument such
    // as "--help" matches neither and leaves it in place.
    Result<void> done = failure(Error::Kind::Refused, usage);
    if (arguments.size() == 2 && arguments[0] == "--list")
        done = list(arguments[1]);
    else if (arguments.size() >= 2 && arguments.size() <= 4 && !arguments[0].startsWith("--"))
        done = draw(arguments);
    if (!done)
        std::fprintf(stderr, "moviepng: %s\n", qUtf8Printable(done.error().message));
    return done ? 0 : 1;
}
