/*
 * Makes clips from movies in the program's Qt resources. Both forms of builtIn fetch the artwork
 * from a table filled on demand, choose a character and give a new clip that shares the artwork,
 * so a caller may change its clip without touching another one.
 */
#include "platform/clips/BuiltIn.h"

#include <QFile>
#include <stdexcept>

namespace clips {

namespace {

// Each movie is read once and kept: the program has few, and opens them again and again.
std::shared_ptr<const Artwork> builtInArtwork(const QString& name)
{
    static QHash<QString, std::shared_ptr<const Artwork>> known;
    // An unknown name gives a null pointer and goes on to the file.
    if (const auto artwork = known.value(name))
        return artwork;
    QFile file(":/artwork/" + name + ".swf");
    if (!file.open(QIODevice::ReadOnly))
        throw std::runtime_error("There is no built-in artwork \"" + name.toStdString() + "\".");
    const auto artwork = Artwork::read(file.readAll());
    if (!artwork)
        throw std::runtime_error("Built-in artwork \"" + name.toStdString() +
                                 "\": " + artwork.error().message.toStdString());
    // Reached after a successful read alone; a failure has thrown by now, and the next call tries
    // again.
    known.insert(name, *artwork);
    return *artwork;
}

std::unique_ptr<Clip> clipOf(std::shared_ptr<const Artwork> artwork, int character, const QString& name)
{
    auto clip = std::make_unique<Clip>(std::move(artwork), character);
    clip->setName(name);
    return clip;
}

} // namespace

std::unique_ptr<Clip> builtIn(const QString& name)
{
    const auto artwork = builtInArtwork(name);
    // Without a symbol of that name the main timeline is shown, still under the name of the movie.
    return clipOf(artwork, artwork->movie().symbols.value(name, movie::mainTimeline), name);
}

std::unique_ptr<Clip> builtIn(const QString& name, const QString& symbol)
{
    const auto artwork = builtInArtwork(name);
    const movie::Movie& movie = artwork->movie();
    // Checked first because value() would give a default number for an unknown symbol, and so
    // perhaps another character.
    if (!movie.symbols.contains(symbol))
        throw std::runtime_error(QStringLiteral("The artwork \"%1\" has no symbol \"%2\". It has: %3.")
                                     .arg(name, symbol, movie.exportedNames.join(", "))
                                     .toStdString());
    return clipOf(artwork, movie.symbols.value(symbol), symbol);
}

} // namespace clips
