#pragma once

#include "render/WidgetTypes.h"

#include <QSet>

namespace render {

// Keeps one widget of each type from page to page.
class WidgetCache
{
public:
    // For activity and results pages, and for support pages. They last as long as the program.
    static WidgetCache& forPages();
    static WidgetCache& forSupport();

    // The kept widget, or a new one, which is kept when asked for. None for a type that nobody registered.
    std::shared_ptr<IWidget> widget(const QString& typeName, const WidgetSource& source, bool keep);
    // Lets go of all others.
    void keepOnly(const QSet<QString>& typeNames);

private:
    struct Kept
    {
        std::shared_ptr<IWidget> widget;
        QString question;
        std::weak_ptr<ActivityAssets> assets;
    };
    QHash<QString, Kept> m_kept;
};

} // namespace render
