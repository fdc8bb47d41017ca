/*
 * Loads an activity's artwork file and makes its exported symbols available by key. The
 * constructor only queues the work; load then reads the file, builds two clips from the same
 * artwork and fills the lookup tables from them, and one of the two callbacks reports the outcome.
 * Pictures are keyed by their number, other symbols by their name.
 */
#include "render/ActivityAssets.h"

#include "model/language/Trace.h"
#include "platform/values/Annunciator.h"
#include "platform/values/EventLoopEntry.h"

#include <QFile>
#include <QRegularExpression>

namespace render {

using clips::Artwork;
using clips::Clip;
using model::Trace;

ActivityAssets::ActivityAssets(const QString& file, Loaded loaded, Failed failed)
{
    const auto start = [=, this] {
        const auto result = load(file);
        values::fromEventLoop([&] {
            if (result && loaded)
                loaded(*this);
            else if (!result && failed)
                failed(*this, result.error());
        });
    };
    // Queued, so the constructor returns before either callback can run. With this object as the
    // context, Qt drops the call if the object is destroyed first.
    QMetaObject::invokeMethod(this, start, Qt::QueuedConnection);
}

Result<void> ActivityAssets::load(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return failure(Error::Kind::NotFound, path + ": " + file.errorString());
    const auto artwork = Artwork::read(file.readAll());
    if (!artwork)
        return tl::unexpected(artwork.error());
    // The order matters: the clips are made from the artwork, and both store steps go through the
    // exported names and the clips.
    m_artwork = *artwork;
    m_definitions = m_artwork->movie().exportedNames;
    m_source = std::make_unique<Clip>(m_artwork);
    m_secondSource = std::make_unique<Clip>(m_artwork);
    storeFirstCopy();
    storeSecondCopy();
    return {};
}

// The digits are kept as they are written: picture 07 is another one than 7.
static QString pictureNumber(const QString& symbol)
{
    static const QRegularExpression picture("^image([0-9]+)$");
    // "image07" gives "07"; "image7b" and "logo" do not match and give an empty string, which
    // callers take as not a picture.
    return picture.match(symbol).captured(1);
}

QString ActivityAssets::keyOf(const QString& symbol)
{
    const QString number = pictureNumber(symbol);
    return number.isEmpty() ? symbol : number;
}

void ActivityAssets::storeFirstCopy()
{
    for (const QString& name : m_definitions) {
        const QString key = keyOf(name);
        if (Trace::isOn("assets"))
            Trace::log("ActivityAssets.assetsLoaded() - storing asset ", name, " as ", key);
        // Two symbols with the same key, such as "image7" and one named "7", share an entry, and
        // the later one stays.
        m_clips[key] = m_source->child(name);
        m_characters[key] = m_artwork->movie().symbols.value(name);
        m_keys.append(key);
    }
    m_clips["source"] = m_source.get();
    m_keys.append("source");
}

void ActivityAssets::storeSecondCopy()
{
    for (const QString& name : m_definitions) {
        const QString number = pictureNumber(name);
        display::DisplayObject* instance = m_secondSource->child(name);
        if (number.isEmpty()) {
            if (Trace::isOn("image_names"))
                values::Annunciator::instance().annunciate("Asset name " + name + " does not match");
        } else if (instance) {
            // The second instance of picture 7 is found under "_7", beside the first under "7";
            // its size is kept under "7".
            m_clips["_" + number] = instance;
            m_sizes[number] = {instance->width(), instance->height()};
        } else if (Trace::isOn("images") || Trace::isOn("movies")) {
            Trace::log("ActivityAssets.assetsSupportLoaded() - image exists but not defined on stage - ",
                       number);
        }
    }
}

display::DisplayObject* ActivityAssets::makePicture(const QString& key) const
{
    // Every successful call makes a new clip; an unknown key gives null.
    return clip(key) && m_characters.contains(key) ? new Clip(m_artwork, m_characters[key]) : nullptr;
}

void ActivityAssets::cleanUp()
{
    // The key list is emptied as it is taken, so a second call finds nothing to remove. The source
    // clips themselves stay.
    for (const QString& key : std::exchange(m_keys, {}))
        m_clips.remove(key);
}

} // namespace render
