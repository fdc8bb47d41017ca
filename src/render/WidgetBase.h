#pragma once

#include "platform/controls/Label.h"
#include "render/ActivityAssets.h"
#include "render/IWidget.h"
#include "render/WidgetModel.h"

namespace render {

// The base of the widgets that are drawn from the activity's asset library and fed with the question's data.
class WidgetBase : public display::Component, public IWidget
{
    Q_OBJECT

public:
    WidgetBase(std::shared_ptr<ActivityAssets> assets, const WidgetModel& model);

    // Empties the widget. Subclasses build their content after it.
    void initialise() override { clear(); }
    void setUserAnswer(const std::optional<QString>&) override {}

    struct TextLook
    {
        int size = 20;
        QColor colour = Qt::white;
        double width = 100;
        double height = 30;
        QString alignment = "center";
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

protected:
    const std::shared_ptr<ActivityAssets>& assets() const { return m_assets; }
    const WidgetModel& model() const { return m_model; }

    // The one live clip of that name, or none, with a trace. Add it to this widget.
    clips::Clip* liveClip(const QString& name) const;
    // A smoothed picture of it, any number of times.
    std::unique_ptr<display::DisplayObject> copyOfClip(const QString& name) const;

private:
    std::shared_ptr<ActivityAssets> m_assets;
    WidgetModel m_model;
};

// The base of widgets in which the student drags a piece.
class ActivityWidget : public display::Component, public IWidget
{
    Q_OBJECT

public:
    // Where a piece may go so that it stays on the page, in the widget's own coordinates.
    QRectF dragBounds(const display::DisplayObject& piece) const;
};

} // namespace render
