#pragma once

#include "model/language/Value.h"

#include <QMap>
#include <QRectF>
#include <optional>

namespace model {

// A drawn page item, as far as the actions of a page touch it. The renderer puts one around each object it
// makes and stores it in the item; when the page is taken down it lets them go, and everything that still
// runs on them ends. Names of properties and operations come from files: each object answers only to those it
// lists.
class DrawnObject
{
public:
    enum class Kind {
        Other,     // groups, lines, rectangles, tables, frames
        AnswerBox, // property "text"
        Symbol,    // holder of one symbol of the asset library; see symbolInstance()
        Label,     // a label button that shows a label or a question
        Button,
        Widget, // answers to answer(), okToSubmit() and call()
    };

    virtual ~DrawnObject() = default;

    virtual Kind kind() const { return Kind::Other; }

    // x, y, width, height, visible, alpha, text, styleName, glow, color, htmlText and what else the object
    // has.
    virtual bool hasProperty(const QString& name) const = 0;
    virtual Value property(const QString& name) const = 0;
    virtual void setProperty(const QString& name, const Value& value) = 0;
    // What setProperty() takes to make the property again what it is now, or will be when what moves has
    // arrived. Files read no colour as black.
    virtual Value restorable(const QString& name) const { return property(name); }

    virtual std::shared_ptr<DrawnObject> child(const QString&) const { return {}; }

    // Its place among the elements of its parent.
    virtual int childIndex() const { return 0; }
    virtual void setChildIndex(int) {}
    virtual void moveToFront() {}
    // Follows the pointer within the bounds, keeping its offset from it.
    virtual void startDrag(const QRectF&) {}
    virtual void stopDrag() {}

    // For a symbol holder: the instance it holds, or none. An instance shows frames and has "totalFrames".
    virtual std::shared_ptr<DrawnObject> symbolInstance() const { return {}; }
    // A frame by its number (digits only) or its label; the symbol stops there.
    virtual void showFrame(const QString&) {}
    // Whether this is a text field inside a symbol.
    virtual bool isTextField() const { return false; }

    // For a widget: the student's answer, or none while there is no answer yet.
    virtual std::optional<QString> answer() const { return std::nullopt; }
    virtual bool okToSubmit() const { return true; }
    // Calls an operation that the widget lists; does nothing for any other name.
    virtual void call(const QString&, const Value&) {}
};

// Moves the properties of one object to new values. Numbers arrive as numbers, colours as numbers under
// "color".
struct PropertyChange
{
    std::weak_ptr<DrawnObject> target;
    QMap<QString, Value> values;
    double seconds = 0;
};

// What the actions of a page need of the program around it.
class PageServices
{
public:
    virtual ~PageServices() = default;
    // Plays the animations one after another; those without values are pauses.
    virtual void play(const std::vector<PropertyChange>& animations) = 0;
    // Brings whatever still moves to its end.
    virtual void finish() = 0;
    virtual void readAloud(const QString& text) = 0;
};

} // namespace model
