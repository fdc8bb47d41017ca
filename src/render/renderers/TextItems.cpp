// Labels, questions, answer boxes and buttons.

#include "model/actions/DisplayActions.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"
#include "render/components/CustomInput.h"
#include "render/components/PageLabel.h"
#include "render/renderers/ActivityInputFieldFocusEvent.h"
#include "render/renderers/PageBuilder.h"

namespace render {

using display::DisplayObject;
using model::ButtonLabel;
using model::Trace;

// The list is taken by value, so the item's own parts stay as they are and only the copy for the
// display carries the line number and kind.
static QList<ButtonLabel> partsOf(QList<ButtonLabel> labels, const model::DisplayItem& item, const char* kind)
{
    for (ButtonLabel& part : labels) {
        part.lineNumber = item.lineNumber;
        part.parentType = kind;
    }
    return labels;
}

void PageBuilder::renderLabels(const QString& pageStyle)
{
    for (model::TextLabel* item : m_layout.labels) {
        // The page style is written into the item itself, so that whatever reads the item's
        // parameters later finds the style it was drawn with.
        if (!item->hasParameter("css"_name))
            item->parameters["css"] = pageStyle;
        auto& label = make<PageLabel>(item->parameter("css"_name));
        placeAt(label, *item);
        // A depth that is zero or negative leaves the label's own setting alone.
        if (const int depth = resolve(item->parameter("depth"_name)); depth > 0)
            label.setDepth(depth);
        label.setLabels(partsOf(item->labels, *item, "label"));
        turn(label, *item);
        addItemToParent(item->parentName, label);
        // The audio button comes after placing and filling the label, because its position is
        // reckoned from the label's box and its default text is the label's. It gets the same
        // parent, so both positions are measured from the same origin.
        if (item->hasParameter("audio"_name))
            addAudioButton(item->parentName, label,
                           item->hasParameter("audioText"_name) ? item->parameter("audioText"_name)
                                                                : label.text(),
                           item->parameter("audio"_name));
        finish(*item, label);
    }
}

// A question can have the actions of a button.
void PageBuilder::renderQuestions(const QString& pageStyle)
{
    for (model::Question* item : m_layout.questions) {
        // Unlike a label, a question always takes the page style, even if it brings a style of its
        // own.
        item->parameters["css"] = pageStyle;
        const QString text = m_frame.parser.data->questions.value(item->index);
        const QString format = item->hasParameter("format"_name) ? item->parameter("format"_name) : "text";
        auto& button = m_frame.parser.make<model::Button>(m_frame.parser, m_layout);
        button.x = item->x;
        button.y = item->y;
        button.width = item->width;
        button.height = item->height;
        button.labels = {{text, format, item->lineNumber, {}}};
        button.parentName = item->parameter("parent"_name);
        button.parameters = item->parameters;
        button.lineNumber = item->lineNumber;
        auto& label = make<PageLabel>(pageStyle);
        addButton(button, label);
        // Button and question share one label. The button's link is set directly, and only the
        // question goes through finish(), so the parameters are processed once.
        button.displayObject = std::make_shared<ItemDisplay>(label);
        if (item->hasParameter("audio"_name))
            addAudioButton({}, label,
                           item->hasParameter("audioText"_name) ? item->parameter("audioText"_name) : text,
                           item->parameter("audio"_name));
        finish(*item, label);
    }
}

// A style of the item's own wins; an empty one counts as none.
static QString styleOf(const model::Button& item)
{
    const QString style = item.parameter("css"_name);
    if (!style.isEmpty())
        return style;
    return item.isAction("drop") ? ".drop" : ".button";
}

void PageBuilder::renderButtons()
{
    // The order of the passes decides what lies on top: draggable buttons come after drop targets
    // and so above them, and buttons without an action come last. A button whose action is not
    // listed here matches no pass and is not built.
    static const std::optional<QString> passes[] = {"click", "answer", "drop", "drag", std::nullopt};
    for (const auto& action : passes) {
        for (model::Button* item : m_layout.buttons) {
            const bool isBuiltNow =
                action ? item->parameter("action"_name) == *action : !item->hasParameter("action"_name);
            if (!isBuiltNow)
                continue;
            auto& button = make<SkinnableButton>(styleOf(*item));
            addButton(*item, button);
            finish(*item, button);
        }
    }
}

void PageBuilder::addButton(model::Button& item, PageText& button)
{
    // Placing has to come before connecting, since the bounds of a drag are worked out from the
    // button's size.
    placeAt(button, item);
    connectButton(item, button);
    button.setLabels(partsOf(item.labels, item, "button"));
    turn(button, item);
    addItemToParent(item.parentName, button);
    // Null when the button found no parent; then there is no index to keep or to change.
    DisplayObject* parent = button.container();
    // Remembers the place among the siblings. In renderButtons() the drop targets are moved to
    // index 1 before the drag pass begins, so those moves do not shift the indexes recorded in it.
    if (parent && item.isAction("drag"))
        item.originalIndex = int(parent->children().indexOf(&button));
    // Just above the lowest element, so that what is dropped on it lies above it.
    if (parent && item.isAction("drop"))
        parent->setIndexOf(button, 1);
}

void PageBuilder::connectButton(model::Button& item, PageText& button)
{
    const QString action = item.parameter("action"_name);
    QObject* listeners = &m_frame.listeners;
    // The test is for a null action, so an action that is present but unknown still gets a touch
    // box, though no handler.
    if (!action.isNull())
        button.setTouchBox(true);
    // Drop targets lie below what is dragged onto them, and leave it its margin.
    if (!action.isNull() && action != "drop")
        button.keepOwnTouches();
    // Both kinds are pressed in the same way; an answer button is also listed in the layout.
    if (action == "click" || action == "answer") {
        if (action == "answer")
            m_layout.answerButtons.push_back(&item);
        // The handler holds the item by reference, so the item must not go before the listeners
        // object that ends the connection. The same holds for the drag handlers below.
        QObject::connect(&button, &DisplayObject::tapped, listeners,
                         [&item, &activity = m_frame.activity] { activity.press(item); });
    } else if (action == "drag") {
        // Worked out once, from the size at this moment; a later change of the button's size does
        // not reach these bounds.
        item.dragBounds = dragBounds(button);
        QObject::connect(&button, &DisplayObject::pressed, listeners, [&item] { item.dragStart(); });
        QObject::connect(&button, &DisplayObject::released, listeners, [&item] { item.dragStop(); });
        // A touch that is cancelled brings no release, so it has to end the drag as well.
        QObject::connect(&button, &DisplayObject::cancelled, listeners, [&item] { item.dragStop(); });
    } else if (action == "drop") {
        m_layout.dropTargets.push_back(&item);
        m_frame.activity.dropTargets.push_back(&item);
    } else if (Trace::isOn("buttons")) {
        Trace::log("FlexQuestionRenderer.addButton() - button ", item.toText(),
                   action.isNull() ? " has no action parameter" : " has an action of no known form");
    }
}

QRectF PageBuilder::dragBounds(const PageText& button) const
{
    const display::Group& page = m_frame.container;
    // The size is the room left for the button's corner, not the page's own: on a page 800 wide, a
    // button 100 wide gets 700.
    return {page.x(), -page.y(), page.width() - button.width(), page.height() - button.height()};
}

// The placement is a side and up to two distances: "left", "right 10 -3".
void PageBuilder::addAudioButton(const QString& parentName, const DisplayObject& target, const QString& text,
                                 const QString& placement)
{
    // The first group is the side and the second is all that follows, so "right 10 -3" gives
    // "right" and " 10 -3", which the next pattern cuts into 10 and -3.
    static const values::Pattern form("([A-Za-z]+)([^]*)$");
    static const values::Pattern distances("^\\s*(-?\\d+)?\\s*(-?\\d+)?\\s*$");
    constexpr int size = 38;
    if (m_frame.isOffline)
        return;
    const auto parts = form.match(placement);
    const auto offset = parts ? distances.match(parts->captures[2]) : std::nullopt;
    // Distances that cannot be read are reported but do not stop the button: "right ten" is built
    // with both distances 0. Only a missing or unknown side ends the work.
    if (!offset)
        Trace::log("FlexQuestionRenderer.addAudioButton() - the format of the \"audio\" parameter [",
                   placement, "] is incorrect; please check the documentation");
    if (!parts)
        return;
    const auto distance = [&](int number) {
        return offset ? numbers::toInt32(numbers::leadingInteger(offset->captures[number])) : 0;
    };
    const QString side = parts->captures[1];
    if (side != "left" && side != "right") {
        Trace::log("FlexQuestionRenderer.renderAudioButton() - the \"audio\" parameter must be set to either "
                   "\"left\" "
                   "or \"right\"");
        return;
    }
    // A positive distance leads away from the target on either side. For a target at x 100 and 200
    // wide, "left 4" gives 100 - (4 + 38 + 8) = 50, and "right 10" gives 100 + 200 + 10 + 5 = 315.
    const double x = side == "left" ? target.x() - (distance(1) + size + 8)
                                    : target.x() + target.width() + distance(1) + 5;

    auto& item = m_frame.parser.make<model::Button>(m_frame.parser, m_layout);
    // Positions are written as text because items hold expressions, which placeAt() resolves
    // again.
    item.x = QString::number(int(x));
    item.y = QString::number(int(target.y()) + distance(2) - 5);
    item.width = item.height = QString::number(size);
    item.parentName = parentName;
    item.parameters = {{"css", ".Audio"}, {"action", "click"}};
    item.actions.push_back(std::make_shared<model::PlayAudioAction>(m_frame.parser, text));
    auto& button = make<SkinnableButton>(".Audio");
    addButton(item, button);
    item.displayObject = std::make_shared<ItemDisplay>(button);
    // The layout's list shares the display handle with the item, so both refer to the same button.
    m_layout.audioButtons.push_back(item.displayObject);
}

void PageBuilder::renderInputs(Answering answering)
{
    // Counts in the order of the activity's inputs, and also gives boxes without an id their name:
    // the third one becomes "input[2]".
    int tabIndex = 0;
    for (model::Input* item : m_frame.activity.inputs)
        addInput(*item, tabIndex++, answering);
}

void PageBuilder::renderWorkingInputs(Answering answering)
{
    // An index of -1 is the mark by which addInput() makes a working input of the box.
    for (model::Input* item : m_frame.activity.workingInputs)
        addInput(*item, -1, answering);
}

static QColor colourOf(const QString& text)
{
    // Text of digits alone is passed on as a number, so "255" means the number 255, while
    // "#ff0000" stays text. Digits too many for an unsigned number give 0.
    static const values::Pattern digits("^\\d+$");
    return style::colourOf(digits.matches(text) ? QVariant(text.toUInt()) : QVariant(text));
}

void PageBuilder::addInput(model::Input& item, int tabIndex, Answering answering)
{
    auto& box = make<CustomInput>();
    placeAt(box, item);
    box.setMaxChars(item.chars);
    box.setStyleName(item.hasParameter("css"_name) ? item.parameter("css"_name) : ".InputAnswer");
    if (item.hasParameter("cornerRadius"_name))
        box.setCornerRadius(item.intParameter("cornerRadius"_name, 0));
    if (tabIndex < 0)
        box.setWorkingInput();
    if (item.hasParameter("fontSize"_name))
        box.setStyle("fontSize", item.intParameter("fontSize"_name, 0));
    // Without a valid colour, the one from the style name stays. This and the font size come after
    // setStyleName(), as exceptions to that style.
    if (const QColor colour = colourOf(item.parameter("fontColor"_name)); colour.isValid())
        box.setStyle("color", colour);

    const QString id = item.hasParameter("id"_name) ? item.id() : "input[" + QString::number(tabIndex) + "]";
    // The resolved name is also the key in displayItems, where table cells and parents are looked
    // up. If two boxes resolve to the same name, the later one takes the entry.
    box.setName(resolver().resolveToName(id));
    // On a results page, the presses that are done again need the name, too.
    m_layout.displayItems[box.name()] = &item;
    if (Trace::isOn("registrations"))
        Trace::log("FlexQuestionRenderer.addInput() - registered ", box.name());
    // Shown boxes get no tap handler, so tapping them does not move the focus. Naming,
    // registration and parameters are the same for both.
    if (answering == Answering::Live) {
        QObject::connect(&box, &DisplayObject::tapped, &m_frame.listeners,
                         [&item, focus = m_frame.focus] { focus(item); });
    }
    addItemToParent(item.parentName, box);
    finish(item, box);
}

} // namespace render
