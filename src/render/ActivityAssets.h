#pragma once

#include "platform/clips/Clip.h"
#include "platform/values/Result.h"

namespace render {

// The asset library of the question being played: the symbols of its asset movie, for pictures by number
// ("image7" is 7), for all others by name.
class ActivityAssets : public QObject
{
    Q_OBJECT

public:
    using Loaded = std::function<void(ActivityAssets&)>;
    using Failed = std::function<void(ActivityAssets&, const Error&)>;

    // Reads the file in the next turn of the event loop and then calls one of the two, once; neither when the
    // library is gone by then.
    ActivityAssets(const QString& file, Loaded loaded, Failed failed);

    // The key of an exported name.
    static QString keyOf(const QString& symbol);
    // A symbol's one instance, wherever it stands by now. None where there is no such key or
    // the symbol stands on no stage.
    display::DisplayObject* clip(const QString& key) const { return m_clips.value(key); }
    // A still picture of a symbol, to be placed any number of times; the caller owns it. None where clip()
    // is.
    display::DisplayObject* makePicture(const QString& key) const;
    // The natural size of picture N; zero when there is none.
    QSizeF naturalSize(const QString& key) const { return m_sizes.value(key, {0, 0}); }
    // The root of the movie. What was placed on a page is no longer found in it.
    clips::Clip* source() const { return qobject_cast<clips::Clip*>(clip("source")); }

    // The keys of the movie, and "source".
    const QStringList& keys() const { return m_keys; }

    // Forgets the entries of the movie. What stands on a page by now stays there.
    void cleanUp();

private:
    Result<void> load(const QString& file);
    void storeSymbols();
    void storeSize(const QString& symbol);

    std::unique_ptr<clips::Clip> m_source;
    QStringList m_definitions;
    QStringList m_keys;
    QHash<QString, QPointer<display::DisplayObject>> m_clips;
    QHash<QString, QSizeF> m_sizes;
    QHash<QString, int> m_characters; // of the artwork, by key
    std::shared_ptr<const clips::Artwork> m_artwork;
};

} // namespace render
