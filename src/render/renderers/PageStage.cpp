/*
 * Turns the property changes of a page's actions into tweens and plays them as one timeline.
 * Running animations are remembered by guarded pointers, so those already destroyed are skipped.
 * Without a page or a reader, finish() and readAloud() do nothing.
 */
#include "render/renderers/PageStage.h"

#include "render/renderers/ItemDisplay.h"

namespace render {

void PageStage::play(const std::vector<model::PropertyChange>& animations)
{
    QList<display::Tween> tweens;
    for (const model::PropertyChange& animation : animations) {
        const auto item = std::static_pointer_cast<ItemDisplay>(animation.target.lock());
        display::Tween tween{.target = item ? item->object() : nullptr, .seconds = animation.seconds};
        for (auto value = animation.values.begin(); value != animation.values.end(); ++value)
            tween.values.insert(value.key(), toVariant(*value));
        tweens.append(tween);
    }
    play(tweens);
}

void PageStage::play(const QList<display::Tween>& timeline)
{
    m_running.removeIf([](const auto& animation) { return !animation; });
    if (!timeline.isEmpty())
        m_running.append(&display::play(timeline));
}

void PageStage::stopAll()
{
    // The list is emptied before the first stop(), so a handler that starts a new timeline
    // meanwhile does not change the list being walked.
    for (const auto& animation : std::exchange(m_running, {})) {
        if (animation)
            animation->stop();
    }
}

void PageStage::finish()
{
    if (m_page)
        display::finishTweensIn(*m_page);
}

void PageStage::readAloud(const QString& text)
{
    if (m_reader)
        m_reader(text);
}

} // namespace render
