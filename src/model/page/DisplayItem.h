#pragma once

#include "model/actions/BaseAction.h"
#include "model/page/DrawnObject.h"

#include <QStringList>

namespace model {

using Parameters = QMap<QString, Value>;

struct DisplayFont
{
    QString family = QStringLiteral("Arial");
    int size = 24;
    QString weight = QStringLiteral("normal");

    // "Verdana, 30, bold" in any order; without a text, the default font.
    static DisplayFont parse(const QString& text);
};

// One part of a label or button; the format is "text", "html" or "mathml".
struct ButtonLabel
{
    QString text;
    QString format;
    int lineNumber = 0;
    QString parentType;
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

    QString id() const { return parameter("id"); }
    // The parameter's text form; null when the line has no such parameter.
    QString parameter(const char* name) const;
    bool hasParameter(const char* name) const { return parameters.contains(QLatin1String(name)); }
    // The whole number that a parameter begins with; the fallback when there is no parameter, 0 when no
    // number.
    int intParameter(const char* name, int fallback) const;

    // The fields that expressions of a file may read, by name.
    virtual bool hasField(const QString& name) const;
    virtual Value field(const QString& name) const;
    virtual void setField(const QString& name, const Value& value);

    virtual QString toText() const;
};

struct Question : DisplayItem
{
    Question();
    int index = 0; // among the question texts of the data
    DisplayFont font;
};

// "Group", "HorizontalGroup" or "VerticalGroup".
struct BaseGroup : DisplayItem
{
    using DisplayItem::DisplayItem;
    std::shared_ptr<DrawnObject> border; // the frame drawn for a "border" parameter
    QString toText() const override;
};

struct Line : DisplayItem
{
    Line();
    QString startX, startY, endX, endY;
};

// "StaticImage" (image, movie, tick, cross and arrow lines) or "DraggableImage".
struct BaseImage : DisplayItem
{
    using DisplayItem::DisplayItem;
    QString index; // a number, data[N], a symbol's name or a style name that begins with a point
    ActionList actions;

    void click() { executeAll(actions); }
    QString toText() const override;
};

// The type is the name of the widget's class.
struct Widget : DisplayItem
{
    using DisplayItem::DisplayItem;
    bool externalAnswer = false;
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
};

// An answer box.
struct Input : DisplayItem
{
    Input();
    int index = 0;
    int chars = 2;
    DisplayFont font;
};

// The actions that run when an answered page is shown again.
struct ShowAnswers : DisplayItem
{
    ShowAnswers();
    ActionList actions;

    void performActions() { executeAll(actions); }
};

// One step of a support page.
struct SupportStep : DisplayItem
{
    SupportStep();
    ActionList items;
    std::vector<DisplayItem*> texts;
    ActionList undoStack;
    QString previousSpeech;
    int pauseMilliseconds = 0; // for a step that is only a pause
};

struct Hint : DisplayItem
{
    Hint();
};

} // namespace model
