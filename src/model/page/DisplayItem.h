#pragma once

#include "model/actions/BaseAction.h"
#include "model/page/DrawnObject.h"
#include "model/page/ParameterName.h"

#include <QStringList>

namespace model {

class ItemFields;

using Parameters = QMap<QString, Value>;

struct DisplayFont
{
    QString family = QStringLiteral("Arial");
    int size = 24;
    QString weight = QStringLiteral("normal");

    // "Verdana, 30, bold" in any order; without a text, the default font.
    static DisplayFont parse(const QString& text);

    // As a list of styles.
    QString asStyle() const;
    void setStyleForLabel(DrawnObject& label) const;
    void setStyleForButton(DrawnObject& button) const { setStyleForLabel(button); }
    QString toText() const;
};

// One part of a label or button; the format is "text", "html" or "mathml".
struct ButtonLabel
{
    QString text;
    QString format;
    int lineNumber = 0;
    QString parentType;

    QString toText() const { return u'[' + format + QStringLiteral(": ") + text + u']'; }
};

// What one line of an activity file puts on a page. Positions and sizes stay expressions until the page is
// drawn (Resolver::toInt). Texts that a line does not give are null.
struct DisplayItem
{
    explicit DisplayItem(const QString& itemType)
        : type(itemType)
    {
    }
    virtual ~DisplayItem() = default;

    QString type;
    QString parentName; // the group that holds the item; null is the page itself
    QString x, y, width, height;
    Parameters parameters;
    int lineNumber = 0;
    std::shared_ptr<DrawnObject> displayObject; // set by the renderer
    DisplayItem* droppedItem = nullptr;         // on a drop target: what lies on it
    DisplayItem* droppedOn = nullptr;           // on a dragged button: the target it lies on

    QString id() const { return parameter("id"_name); }
    // The parameter's text form; null when the line has no such parameter.
    QString parameter(const ParameterName& name) const;
    bool hasParameter(const ParameterName& name) const { return parameters.contains(name); }
    // The whole number that a parameter begins with; the fallback when there is no parameter, 0 when no
    // number.
    int intParameter(const ParameterName& name, int fallback) const;
    // Which answer the item belongs to, counted from 0: its "index" parameter counts from 1.
    int answerPosition(int unset = 0) const;

    // What expressions of a file may read of this kind of item, by name.
    virtual const ItemFields& fields() const { return baseFields(); }
    static const ItemFields& baseFields();

    virtual QString toText() const;
};

struct Question : DisplayItem
{
    Question();
    int index = 0; // among the question texts of the data
    DisplayFont font;

    const ItemFields& fields() const override;
    QString toText() const override;
};

// "Group", "HorizontalGroup" or "VerticalGroup".
struct BaseGroup : DisplayItem
{
    using DisplayItem::DisplayItem;
    std::shared_ptr<DrawnObject> border; // the frame drawn for a "border" parameter

    const ItemFields& fields() const override;
    QString toText() const override;
};

struct Line : DisplayItem
{
    Line();
    QString startX, startY, endX, endY;

    const ItemFields& fields() const override;
};

// What does something when it is tapped.
struct Pressable : DisplayItem
{
    using DisplayItem::DisplayItem;
    ActionList actions;

    void performActions() { executeAll(actions); }
    virtual void click() { performActions(); }
};

// "StaticImage" (image, movie, tick, cross and arrow lines) or "DraggableImage".
struct BaseImage : Pressable
{
    using Pressable::Pressable;
    QString index; // a number, data[N], a symbol's name or a style name that begins with a point

    const ItemFields& fields() const override;
    QString toText() const override;
};

// The type is the name of the widget's class.
struct Widget : DisplayItem
{
    using DisplayItem::DisplayItem;
    bool externalAnswer = false;

    const ItemFields& fields() const override;
};

struct Rectangle : DisplayItem
{
    Rectangle();
};

struct Table : DisplayItem
{
    Table();
};

struct TextLabel : DisplayItem
{
    TextLabel();
    QString originalText;
    QList<ButtonLabel> labels;
    DisplayFont font;

    // The plain text parts, joined by blanks.
    QString text() const;
    const ItemFields& fields() const override;
    QString toText() const override;
};

// An answer box.
struct Input : DisplayItem
{
    Input();
    int index = 0;
    int chars = 2;
    DisplayFont font;

    bool takesDecimals() const { return parameter("noDecimals"_name) != QLatin1String("true"); }

    const ItemFields& fields() const override;
};

// The actions that run when an answered page is shown again.
struct ShowAnswers : DisplayItem
{
    ShowAnswers();
    ActionList actions;

    void performActions() { executeAll(actions); }
    const ItemFields& fields() const override;
};

// One step of a support page.
struct SupportStep : DisplayItem
{
    SupportStep();
    ActionList items;
    ActionList undoStack;
    QString previousSpeech;
    int pauseMilliseconds = 0; // for a step that is only a pause

    const ItemFields& fields() const override;
    QString toText() const override;
};

struct Hint : DisplayItem
{
    Hint();
};

} // namespace model
