/*
 * Holds the steps by which items of a page layout become display objects. Builders place and turn
 * an object, join it to a parent with addItemToParent() and end with finish(), which stores it in
 * its item and applies the item's parameters. A parent group is found through that stored object,
 * so a group has to be finished before anything is put into it. itemNamed() looks items up for
 * other builders.
 */
#include "render/renderers/PageBuilder.h"

#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"
#include "render/components/CustomUIComponent.h"

namespace render {

using display::DisplayObject;
using model::DisplayItem;
using model::Trace;

// Later items lie above earlier ones.
void PageBuilder::renderPageLayout(const QString& pageStyle, const std::optional<QStringList>& answers,
                                   bool showHint)
{
    renderQuestions(pageStyle);
    renderImages();
    renderButtons();
    renderLines();
    renderWidgets(answers);
    renderRectangles();
    renderHint(showHint);
    renderTables();
}

// An expression that resolves to 50000 gives 20000, and one that resolves to -50000 gives -20000.
int PageBuilder::resolve(const QString& expression) const
{
    constexpr int farthest = 20'000;
    return std::clamp(resolver().resolveToIntValue(expression), -farthest, farthest);
}

void PageBuilder::placeAt(DisplayObject& object, const DisplayItem& item) const
{
    object.setPos(resolve(item.x), resolve(item.y));
    object.setSize(resolve(item.width), resolve(item.height));
}

// Call this after placeAt(): the pivot is half the object's size, so a later change of size would
// leave it off centre.
void PageBuilder::turn(DisplayObject& object, const DisplayItem& item) const
{
    if (!item.hasParameter("rotation"_name))
        return;
    object.setPivot({object.width() / 2, object.height() / 2});
    object.setRotation(item.intParameter("rotation"_name, 0));
}

// An item whose parent is not there stays out of the page; the others are built.
void PageBuilder::addItemToParent(const QString& parentName, DisplayObject& element)
{
    if (parentName.isEmpty()) {
        m_frame.container.add(element);
        return;
    }
    const QString resolved = resolver().resolveToName(parentName);
    // A name that is not registered gives null here, which is logged apart from a registered
    // parent that has no display object yet.
    const DisplayItem* parent = m_layout.displayItems.value(resolved);
    if (!parent) {
        Trace::log("FlexQuestionRenderer.addItemToParent() - item ", element.metaObject()->className(),
                   " (parent ", parentName, " resolves to ", resolved, ") is not in displayItems[]");
        return;
    }
    if (!parent->displayObject) {
        Trace::log("FlexQuestionRenderer[", m_frame.rendererIndex, "].addItemToParent() - ", parentName,
                   " is null in layout[", m_layout.index, "]");
        return;
    }
    auto* group = shownAs<display::Group>(*parent);
    // An element that is the group itself, or already holds it, would close a loop in the display
    // tree. Such an element is left out without a trace message, as is one whose parent is shown
    // as something other than a group.
    if (group && group != &element && !element.contains(*group)) {
        group->add(element);
        if (Trace::isOn("parents"))
            Trace::log("FlexQuestionRenderer.addItemToParent() - added an item to ", resolved);
    }
}

void PageBuilder::finish(DisplayItem& item, DisplayObject& object)
{
    item.displayObject = std::make_shared<ItemDisplay>(object);
    processParameters(item, object);
}

void PageBuilder::processParameters(DisplayItem& item, DisplayObject& object)
{
    for (auto parameter = item.parameters.cbegin(); parameter != item.parameters.cend(); ++parameter) {
        const QString& name = parameter.key();
        const QString text = parameter->toText();
        // These three names go to the annunciators and never become properties. An answer is
        // valued by worthOf(), the other two by resolveToValue().
        if (name == "answer")
            m_frame.annunciators.take(item, name, text, resolver().worthOf(text));
        else if (name == "correct" || name == "incorrect")
            m_frame.annunciators.take(item, name, text, resolver().resolveToValue(text));
        else
            processParameter(object, name, text);
    }
}

// Scripts may paint over whatever is drawn; the lines of a file may colour texts and pictures.
static bool takesColour(const DisplayObject& object)
{
    return dynamic_cast<const PageText*>(&object) || dynamic_cast<const CustomUIComponent*>(&object);
}

// A name that nobody knows is misspelt: the table tells the author.
void processParameter(DisplayObject& object, const QString& name, const QString& value)
{
    // "-3.5" is set as a number, while "+3", ".5" and "1e3" do not match and stay text.
    static const values::Pattern decimal("^-?\\d+(\\.\\d+)?$");
    if (name == "visible") {
        // Only the exact text "true" shows the object; "TRUE" or "1" hides it.
        object.setVisible(value == "true");
        return;
    }
    if (name == "color" && !takesColour(object)) {
        Trace::log(object.metaObject()->className(), " has no \"color\"");
        return;
    }
    const auto& properties = object.properties();
    // Names with a meaning elsewhere are dropped silently here when the object has no such
    // property; other unknown names go on to set().
    if (!properties.has(name) && (model::ParameterName::isKnown(name) || name.startsWith("set_")))
        return;
    // A gap becomes a whole number. Of the other values, a leading "#" is rewritten, so "#ff8000"
    // is set as "0xff8000".
    if (name == "gap"_name)
        properties.set(object, name, numbers::toInt32(numbers::leadingInteger(value)));
    else if (decimal.matches(value))
        properties.set(object, name, numbers::fromText(value));
    else
        properties.set(object, name, value.startsWith('#') ? "0x" + value.mid(1) : value);
}

DisplayItem* itemNamed(const QString& name, const model::PageLayout& layout, const model::Activity& activity)
{
    if (DisplayItem* item = layout.displayItems.value(name))
        return item;
    // Boxes that are not built yet have no name to compare and are passed over. Working inputs are
    // not searched.
    const auto found = std::ranges::find_if(activity.inputs, [&](const model::Input* input) {
        const DisplayObject* box = shown(*input);
        return box && box->name() == name;
    });
    return found == activity.inputs.end() ? nullptr : *found;
}

} // namespace render
