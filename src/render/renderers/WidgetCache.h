#pragma once

#include "render/WidgetTypes.h"

#include <QSet>

namespace render {

// Keeps one widget of each type from page to page. It looks as new on each, but its settings stay in it, so
// it serves only one kind of question: those of the same activity, level and type.
class WidgetCache
{
public:
    // For activity and results pages, and for support pages. They last as long as the program.
    static WidgetCache& forPages();
    static WidgetCache& forSupport();

    // The kept widget, or a new one that is kept from now on; without "keep" always one of its own. None for
    // a type that nobody registered.
    std::shared_ptr<IWidget> widget(const QString& typeName, const WidgetSource& source, bool keep);
    // Lets go of all others.
    void keepOnly(const QSet<QString>& typeNames);

private:
    struct Kept
    {
        std::shared_ptr<IWidget> widget;
        WidgetModel question; // of the page that it was made for
        std::weak_ptr<ActivityAssets> assets;
    };
    QHash<QString, Kept> m_kept;
};

} // namespace render
