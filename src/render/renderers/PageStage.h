#pragma once

#include "model/page/DrawnObject.h"
#include "platform/display/Tween.h"

#include <functional>

namespace render {

// Plays what the actions of a page ask for.
class PageStage : public model::PageServices
{
public:
    using Reader = std::function<void(const QString& text)>;

    void setReader(Reader reader) { m_reader = std::move(reader); }
    void setPage(const display::DisplayObject& page) { m_page = &page; }

    void play(const std::vector<model::PropertyChange>& animations) override;
    void play(const QList<display::Tween>& timeline);
    // Leaves everything where it is by now.
    void stopAll();
    void finish() override;
    void readAloud(const QString& text) override;

private:
    Reader m_reader;
    QPointer<const display::DisplayObject> m_page;
    QList<QPointer<display::Animation>> m_running;
};

} // namespace render
