/*
 * Lets tests run a page without a window. Page builds a parser with a hand-moved clock and a fixed
 * random seed, parses the file, enters one level and gives its items fake drawn objects.
 * FakeObject stores the properties it is given, and FakeStage notes what it is asked to play and
 * applies the end values at once. Tests then act on the items and read properties, logs and
 * traces. The parser points at members of the page, so it must not outlive them.
 */
#pragma once

#include "model/language/Parser.h"
#include "model/language/Trace.h"
#include "support/ManualClock.h"

using model::operator""_name;

// A drawn item that takes whatever it is given.
struct FakeObject : model::DrawnObject
{
    Kind ownKind = Kind::Other;
    QMap<QString, model::Value> properties;
    // Mutable because child() is const and still adds the parts that it makes up.
    mutable QMap<QString, std::shared_ptr<FakeObject>> children;
    bool hasEveryPart = false; // answers to any child name
    std::shared_ptr<FakeObject> instance;
    QStringList log;
    // Unset means that the widget has no answer yet; an empty string is an answer.
    std::optional<QString> widgetAnswer;
    bool textField = false;
    int place = 0;

    Kind kind() const override { return ownKind; }
    bool hasProperty(const QString& name) const override { return properties.contains(name); }
    // A missing name gives a default value, so hasProperty() is needed to tell it from one that
    // was set.
    model::Value property(const QString& name) const override { return properties.value(name); }
    void setProperty(const QString& name, const model::Value& value) override { properties[name] = value; }
    std::shared_ptr<DrawnObject> child(const QString& name) const override
    {
        // The made-up part is kept, so asking again for the name gives the same object with its
        // properties.
        if (hasEveryPart && !children.contains(name))
            children[name] = std::make_shared<FakeObject>();
        return children.value(name);
    }
    int childIndex() const override { return place; }
    void setChildIndex(int index) override { place = index; }
    // One fixed high place, so several items moved to the front share it.
    void moveToFront() override { place = 1000; }
    std::shared_ptr<DrawnObject> symbolInstance() const override { return instance; }
    void showFrame(const QString& frame) override { log << frame; }
    bool isTextField() const override { return textField; }
    std::optional<QString> answer() const override { return widgetAnswer; }
    void call(const QString& name, const model::Value& value) override
    {
        log << name + '(' + value.toText() + ')';
    }

    QString text(const QString& name) const { return properties.value(name).toText(); }
};

// Writes down what it is asked to play, and brings every animation to its end at once.
struct FakeStage : model::PageServices
{
    QStringList log;

    // A call adds one log entry, with its steps joined by commas, such as "b x=10 in 0.5". The
    // values are set here without waiting for the seconds.
    void play(const std::vector<model::PropertyChange>& animations) override
    {
        QStringList steps;
        for (const model::PropertyChange& animation : animations) {
            // The cast relies on the drawn objects of a test page being FakeObjects.
            const auto target = std::static_pointer_cast<FakeObject>(animation.target.lock());
            QStringList changes;
            for (auto value = animation.values.begin(); value != animation.values.end(); ++value) {
                changes << value.key() + "=" + value->toText();
                if (target)
                    target->setProperty(value.key(), *value);
            }
            steps << target->text("id") + ' ' + changes.join(' ') + " in " +
                         QString::number(animation.seconds);
        }
        log << steps.join(", ");
    }
    // Nothing is left to finish, since play() has already set the end values.
    void finish() override {}
    void readAloud(const QString& text) override { log << "reads " + text; }
};

// A question read and its page drawn, without a window.
struct Page
{
    // The local answers stay empty here; a test that needs them sets them before it builds the
    // page.
    static std::shared_ptr<model::ActivityData> question(const QString& answerHash,
                                                         const QStringList& texts = {})
    {
        auto data = std::make_shared<model::ActivityData>();
        data->answerHashLocal = answerHash;
        data->data = texts;
        return data;
    }

    explicit Page(const QString& file, std::shared_ptr<model::ActivityData> data = question("1"),
                  int level = 1, int subtype = 1)
        : parser(std::move(data), clock, random)
    {
        // The sink holds this page's address, so the page can be neither copied nor moved, and the
        // destructor has to take the sink away. It is set before parsing so that parsing is traced
        // too.
        model::Trace::setSink([this](const QString& line) { trace << line; });
        parser.services = &stage;
        parser.parse(7, file);
        // Without such a level and subtype activity stays null, and nothing is drawn.
        if (const auto* page = parser.enterPage(level, subtype)) {
            activity = page->activity;
            draw();
        }
    }
    // The sink is shared by all pages: the newest one receives the lines, and the end of either of
    // two pages clears it.
    ~Page() { model::Trace::setSink({}); }
    Q_DISABLE_COPY_MOVE(Page)

    // The drawn item under the name.
    FakeObject& drawn(const QString& name)
    {
        auto* item = activity->layout.displayItems.value(name);
        // Stops the test with the name, instead of following a null pointer.
        if (!item)
            qFatal("there is no item %s", qPrintable(name));
        return static_cast<FakeObject&>(*item->displayObject);
    }
    model::Button& button(const QString& name)
    {
        // The name must belong to an existing item; one of another kind makes the cast throw
        // std::bad_cast.
        return dynamic_cast<model::Button&>(*activity->layout.displayItems.value(name));
    }
    QString value(const QString& expression) { return parser.resolver.resolveToValue(expression).toText(); }

    // Members are built in this order and destroyed in reverse. The clock and the random source
    // must exist before the parser that is given them, and the stage must outlast it.
    values::ManualClock clock;
    values::Random random{1};
    QStringList trace;
    FakeStage stage;
    model::Parser parser;
    model::Activity* activity = nullptr;

private:
    template <typename Items>
    void draw(const Items& items, model::DrawnObject::Kind kind)
    {
        for (auto* item : items) {
            auto object = std::make_shared<FakeObject>();
            object->ownKind = kind;
            object->properties["id"] = item->id();
            // Position and size are expressions in the file, so they are worked out by the
            // resolver and stored as whole numbers.
            for (const auto& [name, expression] :
                 {std::pair{"x", item->x}, {"y", item->y}, {"width", item->width}, {"height", item->height}})
                object->properties[name] = parser.resolver.resolveToIntValue(expression);
            // An empty text makes an untouched answer box count as not filled in.
            object->properties["text"] = "";
            object->properties["visible"] = true;
            // A movie's parts are not known from the file, so a child is made up for whatever name
            // is asked for.
            object->hasEveryPart = item->hasParameter("movie"_name);
            item->displayObject = object;
        }
    }

    void draw()
    {
        using Kind = model::DrawnObject::Kind;
        // The mode stays at Rendering until the items are drawn and the initialisation has run;
        // tests then act in Executing.
        parser.mode = model::Mode::Rendering;
        auto& layout = activity->layout;
        draw(layout.groups, Kind::Other);
        draw(layout.rectangles, Kind::Other);
        draw(layout.labels, Kind::Label);
        draw(layout.staticImages, Kind::Symbol);
        draw(layout.buttons, Kind::Button);
        draw(layout.widgets, Kind::Widget);
        draw(activity->inputs, Kind::AnswerBox);
        for (auto* button : layout.buttons) {
            // Both lists are needed: the activity's own list is the one that tests walk to fill
            // the targets.
            if (button->isAction("drop")) {
                layout.dropTargets.push_back(button);
                activity->dropTargets.push_back(button);
            }
            if (button->isAction("answer"))
                layout.answerButtons.push_back(button);
        }
        // With several widgets the last one answers for the page.
        if (!layout.widgets.empty())
            activity->widget = layout.widgets.back();
        // Comes after the drawing and the lists, so that what it addresses already has its drawn
        // object.
        activity->executeInitialisation();
        parser.mode = model::Mode::Executing;
    }
};
