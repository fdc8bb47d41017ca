/*
 * Joins question widgets to their asset library and to the subtype that may do their drawing.
 * Calls such as "[setTypeOfGraph;Parabola]" are either kept until callSubTypes() or run at once by
 * subTypeMethod(); both ways lead through callByName() to the subtype's table of operations.
 * Pictures come through liveClip(), which also serves copyOfClip() as the pattern to copy.
 */
#include "render/WidgetBase.h"

#include "model/language/Trace.h"
#include "platform/values/Pattern.h"

namespace render {

using display::DisplayObject;

WidgetBase::WidgetBase(const WidgetSource& source)
    : m_source(source)
{
}

const display::PropertyTable& WidgetBase::baseProperties()
{
    static const auto table = display::PropertyTable(IWidget::baseProperties())
                                  .setter("callSubType", &WidgetBase::callSubType)
                                  .operation("subTypeMethod", &WidgetBase::subTypeMethod);
    return table;
}

// Uses the first bracket group only: its first item is the operation, its second the argument,
// null when missing. False means that no group was found; an unknown operation or a missing
// subtype still gives true.
bool WidgetBase::callByName(const QString& call)
{
    const auto groups = matchBracketArrayString(call);
    if (groups.isEmpty())
        return false;
    if (SubType* called = subType())
        called->operations().call(*called, groups[0][0], groups[0].value(1));
    return true;
}

static QString typeName(const WidgetBase& widget)
{
    // The meta object is that of the actual subclass; "render::DiagramBase" is cut to
    // "DiagramBase".
    return QString(widget.metaObject()->className()).section("::", -1);
}

void WidgetBase::callSubTypes()
{
    for (const QString& call : m_subTypeCalls) {
        // The subtype is asked for first, so a widget without one passes over its calls without a
        // trace.
        if (subType() && !callByName(call))
            model::Trace::log("Error with callSubType in `callSubTypes` on `", typeName(*this),
                              "` widget, check your parameters:", call);
    }
}

void WidgetBase::subTypeMethod(const QString& call)
{
    if (!callByName(call))
        model::Trace::log("Error with subTypeMethod on `", typeName(*this),
                          "` widget, check your parameters:", call);
}

std::unique_ptr<controls::Label> WidgetBase::createTextField(const QString& text, const TextLook& look)
{
    auto label = std::make_unique<controls::Label>(text);
    label->setSize(look.width, look.height);
    label->setStyle("fontFamily", "Arial");
    label->setStyle("fontSize", look.size);
    label->setStyle("color", look.colour);
    label->setStyle("textAlign", look.alignment);
    label->setTouchable(false);
    if (look.hasBorder) {
        label->graphics().lineStyle(1);
        label->graphics().drawRect(0, 0, look.width, look.height);
    }
    return label;
}

QList<QStringList> WidgetBase::matchBracketArrayString(const QString& text)
{
    // In the class, ",-;" is a range from comma to semicolon, which also admits dots, slashes,
    // digits and colons.
    static const values::Pattern group("\\[([\\w\\s,-;]+)\\]");
    QList<QStringList> lists;
    for (auto match = group.match(text); match; match = group.match(text, match->end)) {
        QString items = match->captures[1];
        // Only the first blank of a group goes: "[a; b c]" gives "a" and "b c".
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

// A clip that this widget showed before stands nowhere once the widget was emptied.
clips::Clip* WidgetBase::liveClip(const QString& name) const
{
    display::DisplayObject* found = nullptr;
    if (assets() && assets()->source())
        found = assets()->source()->child(name);
    // A child of the source may be taken as it is. One found by key counts only while it has no
    // container, because otherwise it is already in use.
    if (!found && assets()) {
        found = assets()->clip(ActivityAssets::keyOf(name));
        if (found && found->container())
            found = nullptr;
    }
    auto* clip = qobject_cast<clips::Clip*>(found);
    if (!clip)
        model::Trace::log("Error `instantiateMovieClip` there was is no asset with the name ", name);
    return clip;
}

std::unique_ptr<DisplayObject> WidgetBase::copyOfClip(const QString& name) const
{
    // The original is only read and stays where it is, so copies can be repeated. Once it has been
    // placed on a widget, liveClip() no longer offers it and the result is null.
    const clips::Clip* clip = liveClip(name);
    return clip ? clips::smoothedCopy(*clip) : nullptr;
}

// The bounds are for the middle of the piece. At scale 1, with the widget at x 100, a page 800
// wide and a piece 40 wide, x runs from -80 to 680, which is 20 to 780 on the page. Without a
// page, or at scale 0, which cannot be divided by, the bounds are empty.
QRectF ActivityWidget::dragBounds(const DisplayObject& piece) const
{
    const DisplayObject* page = container();
    if (!page || scaleX() == 0 || scaleY() == 0)
        return {};
    return {-x() / scaleX() + piece.width() / 2, -y() / scaleY() + piece.height() / 2,
            (page->width() - piece.width()) / scaleX(), (page->height() - piece.height()) / scaleY()};
}

} // namespace render
