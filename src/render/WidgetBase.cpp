#include "render/WidgetBase.h"

#include "model/language/Trace.h"
#include "platform/values/Pattern.h"

namespace render {

using display::DisplayObject;

WidgetBase::WidgetBase(std::shared_ptr<ActivityAssets> assets, const WidgetModel& model)
    : m_assets(std::move(assets))
    , m_model(model)
{
}

std::unique_ptr<controls::Label> WidgetBase::createTextField(const QString& text, const TextLook& look)
{
    auto label = std::make_unique<controls::Label>(text);
    label->setSize(look.width, look.height);
    label->setStyle("fontFamily", "Arial");
    label->setStyle("fontSize", look.size);
    label->setStyle("color", look.colour);
    label->setStyle("textAlign", look.alignment);
    return label;
}

QList<QStringList> WidgetBase::matchBracketArrayString(const QString& text)
{
    static const values::Pattern group("\\[([\\w\\s,-;]+)\\]");
    QList<QStringList> lists;
    for (auto match = group.match(text); match; match = group.match(text, match->end)) {
        QString items = match->captures[1];
        if (const auto blank = items.indexOf(' '); blank >= 0)
            items.remove(blank, 1);
        lists.append(items.split(';'));
    }
    return lists;
}

QString WidgetBase::toUpperCaseFirstLetter(const QString& text)
{
    return text.left(1).toUpper() + text.mid(1).toLower();
}

clips::Clip* WidgetBase::liveClip(const QString& name) const
{
    const clips::Clip* source = m_assets ? m_assets->source() : nullptr;
    auto* clip = source ? qobject_cast<clips::Clip*>(source->child(name)) : nullptr;
    if (!clip)
        model::Trace::log("Error `instantiateMovieClip` there was is no asset with the name ", name);
    return clip;
}

std::unique_ptr<DisplayObject> WidgetBase::copyOfClip(const QString& name) const
{
    const clips::Clip* clip = liveClip(name);
    return clip ? clips::smoothedCopy(*clip) : nullptr;
}

QRectF ActivityWidget::dragBounds(const DisplayObject& piece) const
{
    const DisplayObject* page = container();
    if (!page || scaleX() == 0 || scaleY() == 0)
        return {};
    return {-x() / scaleX() + piece.width() / 2, -y() / scaleY() + piece.height() / 2,
            (page->width() - piece.width()) / scaleX(), (page->height() - piece.height()) / scaleY()};
}

} // namespace render
