// Images, lines and rectangles.

#include "model/language/Trace.h"
#include "platform/controls/Image.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"
#include "render/ActivityAssets.h"
#include "render/components/CustomMovieClip.h"
#include "render/renderers/PageBuilder.h"

namespace render {

using display::Component;
using display::DisplayObject;
using model::Trace;

void PageBuilder::renderImages()
{
    // An index with a dot in front is the selector of a style and must not be resolved as an
    // expression. Draggable images have no such exception here; for them the resolved text
    // decides.
    for (model::BaseImage* item : m_layout.staticImages)
        addImage(*item,
                 item->index.startsWith('.') ? item->index : resolver().resolveToValue(item->index).toText());
    for (model::BaseImage* item : m_layout.draggableImages)
        addImage(*item, resolver().resolveToValue(item->index).toText());
}

// Numbers name assets by their value: 7 and 007 are the same.
static QString withoutLeadingZeros(const QString& index)
{
    static const values::Pattern digits("^\\d+$");
    return digits.matches(index) ? numbers::toText(numbers::fromText(index)) : index;
}

// Turns what an index resolved to into the key of an asset. With "007" as entry 2 of the data,
// data[2] gives the key "7", since the zeros are taken off after the lookup.
QString PageBuilder::assetIndexToKey(const QString& index) const
{
    static const values::Pattern dataIndex("^data\\[(\\d+)\\]$");
    const auto match = dataIndex.match(index);
    return withoutLeadingZeros(match ? m_frame.parser.data->data.value(match->captures[1].toInt()) : index);
}

void PageBuilder::addImage(model::BaseImage& item, const QString& index)
{
    const QString key = assetIndexToKey(index);
    // Asks the key, not the index: an entry of the data may name a style as well.
    const bool isStyled = key.startsWith('.');
    QSizeF size(resolve(item.width), resolve(item.height));
    // A width of 0 stands for no size at all: the natural size replaces both measures, even a
    // height that was given.
    if (size.width() == 0)
        size = m_frame.assets ? m_frame.assets->naturalSize(key) : QSizeF(0, 0);
    CustomUIComponent& holder = loadImage(key, item);
    holder.setPos(resolve(item.x), resolve(item.y));
    // Where no width is known, the holder keeps the size it has. A styled image is sized in any
    // case, even to 0.
    if (size.width() > 0 || isStyled)
        holder.setSize(size.width(), size.height());
    // What its line turns is scaled about its middle, too, as buttons are. But a styled image that its line
    // turns goes about its corner: files reckon with that.
    const bool isTurned = item.hasParameter("rotation"_name);
    using Scaling = CustomUIComponent::Scaling;
    // Three cases: an image with a "rotation" scales about its middle, one without from its
    // origin, styled or not, and a styled one with a "rotation" is left alone.
    if (!isStyled || !isTurned)
        holder.turnAboutMiddle(isTurned ? Scaling::AboutMiddle : Scaling::FromOrigin);
    holder.setRotation(item.intParameter("rotation"_name, 0));
    if (item.hasParameter("depth"_name))
        holder.setDepth(resolve(item.parameter("depth"_name)));
    // Refers to the item and the activity themselves, not to this builder, which is gone by the
    // time of a press. The connection ends when the page's listeners are deleted.
    QObject::connect(&holder, &DisplayObject::tapped, &m_frame.listeners,
                     [&item, &activity = m_frame.activity] { activity.press(item); });
    holder.setTouchable(!item.actions.empty());
    addItemToParent(item.parentName, holder);
    finish(item, holder);
}

// What a style names: a moving picture, else a still one, else a button of that style.
static std::unique_ptr<Component> styledImage(const QString& selector)
{
    // May be null for an unknown selector, which then ends as a button.
    const auto* declaration = style::StyleSheet::application().find(selector);
    for (const char* property : {"movie", "image"}) {
        if (declaration && declaration->has(property))
            return std::make_unique<controls::Image>(declaration->text(property));
    }
    return std::make_unique<SkinnableButton>(selector);
}

// Returns a holder in any case, an empty one where the picture can't be had, so that the item
// still has something to place, show and hide. The "movie" parameter asks for a clip, but a style
// goes before it.
CustomUIComponent& PageBuilder::loadImage(const QString& key, const model::BaseImage& item)
{
    if (!item.hasParameter("movie"_name) || key.startsWith('.')) {
        auto& holder = make<CustomUIComponent>();
        DisplayObject* picture = nullptr;
        if (key.startsWith('.'))
            picture = styledImage(key).release();
        else if (m_frame.assets)
            picture = m_frame.assets->makePicture(key);
        if (picture) {
            // The holder owns the picture from here on, which is why the styled one was released
            // above.
            picture->setParent(&holder);
            holder.hold(*picture);
        }
        return holder;
    }
    auto& holder = make<CustomMovieClip>();
    // Clips of a support page have keys of their own: "12" is looked up as "_12".
    const QString assetKey = m_frame.isSupport ? "_" + key : key;
    // Without a library, without such a clip, or with an asset of another kind this is null, which
    // is logged and leaves the holder empty.
    if (auto* clip = m_frame.assets ? qobject_cast<clips::Clip*>(m_frame.assets->clip(assetKey)) : nullptr)
        holder.hold(*clip);
    else
        Trace::log("FlexQuestionRenderer.loadImage() - ERROR: assets[", Trace::quoted(assetKey),
                   "] is null!");
    return holder;
}

QColor drawingColour(const QString& text)
{
    // One to six hexadecimal digits are read as a number: "ff00" becomes 0x00FF00. Everything
    // else, such as "#ff0000", goes to colourOf() as text.
    static const values::Pattern digits("^[\\da-fA-F]{1,6}$");
    return style::colourOf(digits.matches(text) ? QVariant(numbers::leadingInteger(text, 16)) : text);
}

void PageBuilder::renderLines()
{
    for (model::Line* item : m_layout.lines) {
        const QColor colour = drawingColour(item->parameter("colour"_name));
        auto& line = make<DisplayObject>();
        line.setTouchable(false);
        line.setName(item->id());
        // Without a readable colour the line is drawn in magenta, without a width it is 10 thick.
        line.graphics().lineStyle(item->intParameter("strokeWidth"_name, 10),
                                  colour.isValid() ? colour : QColor(0xFF00FF));
        line.graphics().moveTo(resolve(item->startX), resolve(item->startY));
        line.graphics().lineTo(resolve(item->endX), resolve(item->endY));
        addItemToParent(item->parentName, line);
        finish(*item, line);
    }
}

// Keeps its outline and corners when its size changes.
class RoundedBox : public Component
{
public:
    RoundedBox(const QPen& outline, const QBrush& fill, double radius)
        : m_outline(outline)
        , m_fill(fill)
        , m_radius(radius)
    {
        setTouchable(false);
    }

protected:
    // Draws anew for each size instead of stretching, so the pen and the radius stay the same.
    // Without clear() the outlines of earlier sizes would stay.
    void arrange(QSizeF size) override
    {
        graphics().clear();
        graphics().lineStyle(m_outline);
        graphics().beginFill(m_fill);
        graphics().drawRoundRect(0, 0, size.width(), size.height(), m_radius);
    }

private:
    QPen m_outline;
    QBrush m_fill;
    double m_radius;
};

void PageBuilder::renderRectangles()
{
    const auto colourFrom = [this](const model::Rectangle& item, const model::ParameterName& name,
                                   int unset) {
        // Colours of rectangles are resolved to numbers, unlike those of lines, so they may come
        // from an expression. Just the lower 24 bits count: 0x1FF8000 gives 0xFF8000, fully
        // opaque.
        const int colour =
            item.hasParameter(name) ? resolver().resolveToIntValue(item.parameter(name)) : unset;
        return QColor::fromRgb(QRgb(colour) & 0xFFFFFF);
    };
    for (model::Rectangle* item : m_layout.rectangles) {
        // Without "fillColour" the inside stays empty, and "alpha" has no effect.
        QBrush fill(Qt::NoBrush);
        if (item->hasParameter("fillColour"_name)) {
            QColor colour = colourFrom(*item, "fillColour"_name, 0);
            const double alpha = numbers::leadingNumber(
                item->hasParameter("alpha"_name) ? item->parameter("alpha"_name) : "1");
            // What is no number counts as opaque, and the rest is kept within the range that
            // setAlphaF() takes: 1.5 becomes 1, -0.2 becomes 0.
            colour.setAlphaF(qIsNaN(alpha) ? 1 : std::clamp(alpha, 0.0, 1.0));
            fill = colour;
        }
        const double radius = item->hasParameter("radius"_name) ? resolve(item->parameter("radius"_name)) : 5;
        auto& box = make<RoundedBox>(QPen(colourFrom(*item, "borderColour"_name, 0xFFFFFF), 2), fill, radius);
        placeAt(box, *item);
        addItemToParent(item->parentName, box);
        finish(*item, box);
    }
}

} // namespace render
