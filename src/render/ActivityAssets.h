#pragma once

#include "platform/clips/Clip.h"
#include "platform/values/Result.h"

namespace render {

// The asset library of the question being played: the symbols of its asset movie, for pictures by number
// ("image7" is 7), for all others by name. It holds two copies, so that a support page leaves the clips of
// the question page alone.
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
    // A symbol's one instance, wherever it stands by now; "_7" is that of picture 7 in the second copy. None
    // where there is no such key or the symbol stands on no stage.
    display::DisplayObject* clip(const QString& key) const { return m_clips.value(key); }
    // A still picture of a symbol, to be placed any number of times; the caller owns it. None where clip()
    // is.
    display::DisplayObject* makePicture(const QString& key) const;
    // The natural size of picture N; zero when there is none.
    QSizeF naturalSize(const QString& key) const { return m_sizes.value(key, {0, 0}); }
    // The root of the first copy. What was placed on a page is no longer found in it.
    clips::Clip* source() const { return qobject_cast<clips::Clip*>(clip("source")); }

    // The exported names, in the file's order.
    const QStringList& definitions() const { return m_definitions; }
    // The keys of the first copy, and "source".
    const QStringList& keys() const { return m_keys; }

    // Forgets the entries of the first copy. What stands on a page by now stays there.
    void cleanUp();

private:
    Result<void> load(const QString& file);
    void storeFirstCopy();
    void storeSecondCopy();

    std::unique_ptr<clips::Clip> m_source;
    std::unique_ptr<clips::Clip> m_secondSource;
    QStringList m_definitions;
    QStringList m_keys;
    QHash<QString, QPointer<display::DisplayObject>> m_clips;
    QHash<QString, QSizeF> m_sizes;
    QHash<QString, int> m_characters; // of the artwork, by key
    std::shared_ptr<const clips::Artwork> m_artwork;
};

} // namespace render
