#pragma once

#include "platform/controls/Label.h"
#include "render/ActivityAssets.h"
#include "render/IWidget.h"
#include "render/SubType.h"
#include "render/WidgetModel.h"

namespace render {

// The base of the widgets that are drawn from the activity's asset library and fed with the question's data.
class WidgetBase : public IWidget
{
    Q_OBJECT

public:
    explicit WidgetBase(const WidgetSource& source);

    // Empties the widget. Subclasses build their content after it.
    void initialise() override { clear(); }

    // Calls by name into the subtype, as "[operation;argument]". The property callSubType keeps each of them
    // for callSubTypes(), which repeats them all whenever the widget is set up; subTypeMethod() calls at
    // once.
    void callSubType(const QString& call) { m_subTypeCalls.append(call); }
    void callSubTypes();
    void subTypeMethod(const QString& call);

    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

    struct TextLook
    {
        int size = 20;
        QColor colour = Qt::white;
        double width = 100;
        double height = 30;
        QString alignment = "center";
        bool hasBorder = false;
    };
    static std::unique_ptr<controls::Label> createTextField(const QString& text, const TextLook& look);
    static std::unique_ptr<controls::Label> createTextField(const QString& text)
    {
        return createTextField(text, TextLook());
    }
    // "[a;b][c;d]" is (a, b) and (c, d). Groups with other characters than names and numbers need are
    // skipped.
    static QList<QStringList> matchBracketArrayString(const QString& text);
    static QString toUpperCaseFirstLetter(const QString& text);

    const std::shared_ptr<ActivityAssets>& assets() const { return m_source.assets; }
    const WidgetModel& model() const { return m_source.model; }

    // The one live clip of that name, to be added to this widget or to something in it. None, with a trace,
    // when there is no such clip or it already stands somewhere.
    clips::Clip* liveClip(const QString& name) const;
    // A smoothed picture of it, any number of times.
    std::unique_ptr<display::DisplayObject> copyOfClip(const QString& name) const;

protected:
    // What the widget leaves its drawing to, where it does.
    virtual SubType* subType() const { return nullptr; }

private:
    bool callByName(const QString& call);

    WidgetSource m_source;
    QStringList m_subTypeCalls;
};

// The base of widgets in which the student drags a piece.
class ActivityWidget : public IWidget
{
    Q_OBJECT

public:
    // Where a piece may go so that it stays on the page, in the widget's own coordinates.
    QRectF dragBounds(const display::DisplayObject& piece) const;
};

} // namespace render
