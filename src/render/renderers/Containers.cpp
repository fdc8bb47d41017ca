// Groups and the hint box.

#include "platform/controls/BorderBox.h"
#include "platform/controls/Label.h"
#include "platform/controls/RichText.h"
#include "platform/style/Texts.h"
#include "platform/values/Pattern.h"
#include "render/renderers/PageBuilder.h"

namespace render {

using controls::BorderBox;

// The frame of a group. A style that an action gives it later fills it, and leaves the line its own colour
// and thickness.
class GroupBorder : public BorderBox
{
public:
    explicit GroupBorder(const QColor& colour)
    {
        setStyle("borderColor", colour);
        setStyle("borderWeight", 1);
        setStyle("backgroundAlpha", 0);
    }

    // Lets "styleName" be set by name like other properties, but through highlight(), so that the
    // fill comes with the style. The table is built once and shared by all frames.
    const display::PropertyTable& properties() const override
    {
        static const auto table =
            display::PropertyTable(BorderBox::baseProperties())
                .property("styleName", &GroupBorder::highlighting, &GroupBorder::highlight);
        return table;
    }

private:
    QString highlighting() const { return styleName(); }
    void highlight(const QString& style)
    {
        // The frame's own alpha of 0 has to go, or it would keep the background of the new style
        // out of sight.
        setStyle("backgroundAlpha", {});
        setStyleName(style);
    }
};

static Qt::Alignment alignmentOf(const model::BaseGroup& item)
{
    // A word that is missing or unknown falls back to left and top, so the result has a flag for
    // either direction.
    static const QHash<QString, Qt::Alignment> meanings{
        {"center", Qt::AlignHCenter}, {"right", Qt::AlignRight},   {"left", Qt::AlignLeft},
        {"middle", Qt::AlignVCenter}, {"bottom", Qt::AlignBottom}, {"top", Qt::AlignTop}};
    return meanings.value(item.parameter("horizontalAlign"_name), Qt::AlignLeft) |
           meanings.value(item.parameter("verticalAlign"_name), Qt::AlignTop);
}

// Runs before labels, inputs and images are built, as those may name a group as their parent. Each
// group gets its place first, since the background is drawn from its width and height.
void PageBuilder::renderGroups()
{
    for (model::BaseGroup* item : m_layout.groups) {
        auto& group = make<display::Group>();
        if (item->type == "HorizontalGroup")
            group.layOutInRow(alignmentOf(*item));
        else if (item->type == "VerticalGroup")
            group.layOutInColumn(alignmentOf(*item));
        placeAt(group, *item);
        group.setName(item->id());

        const QColor background = drawingColour(item->parameter("opaqueBackground"_name));
        if (item->type != "Group" && background.isValid()) {
            group.graphics().beginFill(background);
            // With a border the fill keeps one pixel away on each side, so that the line stays
            // clear: a group of 100 by 50 is filled from 1, 1 with 98 by 48.
            const double frame = item->hasParameter("border"_name) ? 1 : 0;
            group.graphics().drawRect(frame, frame, group.width() - 2 * frame, group.height() - 2 * frame);
        }
        if (item->hasParameter("border"_name)) {
            const QString value = item->parameter("border"_name);
            // Just a value with "#" in front is read as a colour; with any other value the line is
            // black.
            const QColor colour = value.startsWith('#') ? style::colourOf(value) : QColor();
            auto& border = make<GroupBorder>(colour.isValid() ? colour : QColor(Qt::black));
            placeAt(border, *item);
            // The frame has taken over the place on the page. Were the group left at, say, 40, 30
            // inside a frame at 40, 30, the offset would count twice.
            group.setPos(0, 0);
            border.add(group);
            // The item keeps the frame apart from the group: finish() below is given the group in
            // either case, so the frame is reached through this pointer.
            item->border = std::make_shared<ItemDisplay>(border);
            addItemToParent(item->parentName, border);
        } else {
            addItemToParent(item->parentName, group);
        }
        finish(*item, group);
    }
}

// Builds the box even when it is not to be seen yet, so that it can be shown later without
// building anything. A page without a hint is left as it is.
void PageBuilder::renderHint(bool isShown)
{
    model::Hint* item = m_layout.hint;
    if (!item)
        return;
    auto& box = make<BorderBox>();
    placeAt(box, *item);
    box.setStyleName(item->hasParameter("css"_name) ? item->parameter("css"_name) : ".hint");
    box.setStyle("textAlign", "center");
    if (item->hasParameter("fontWeight"_name))
        box.setStyle("fontWeight", item->parameter("fontWeight"_name));
    if (item->hasParameter("fontSize"_name))
        box.setStyle("fontSize", item->intParameter("fontSize"_name, 0));
    // A colour that is missing or can't be read leaves the one of the style in force.
    if (const QColor colour = style::colourOf(item->parameter("fontColor"_name)); colour.isValid())
        box.setStyle("color", colour);
    box.layOutInColumn(Qt::AlignHCenter | Qt::AlignTop, {.top = 10});
    box.setGap(10);
    box.make<controls::Label>(style::Texts::application().find("activity", "Hint").value_or("Hint"));
    auto& text = box.make<controls::RichText>(resolver().resolveToValue(item->parameter("text"_name)).text());
    // Leaves 20 of the box's width free: a box 200 wide has text 180 wide, centred by the column.
    text.setWidth(box.width() - 20);
    text.place({.percentHeight = 100});
    box.setVisible(isShown);
    // Goes straight into the page container, not into a group, and so lies above what was added
    // there before.
    m_frame.container.add(box);
    finish(*item, box);
}

} // namespace render
