#pragma once

#include "render/IWidget.h"
#include "render/WidgetModel.h"

#include <functional>

namespace render {

// Makes a type of widget known to activity files. The libraries that hold widgets call it once at the start:
//
//     registerWidget("ClockClue", [] { return std::make_unique<Clock>(Clock::Form::Clue); });
//     registerWidget("Diagram", [](const WidgetSource& source) { return
//     std::make_unique<DiagramBase>(source); });
//
// A widget that is made from nothing is shared by the next pages of the same kind, which give it other
// properties. One that is made from the question's data and pictures serves the pages of that question only.
void registerWidget(const QString& typeName, std::function<std::unique_ptr<IWidget>()> make);
void registerWidget(const QString& typeName,
                    std::function<std::unique_ptr<IWidget>(const WidgetSource&)> make);

struct WidgetType
{
    std::function<std::unique_ptr<IWidget>(const WidgetSource&)> make;
    bool servesOneQuestion = false;
};
// None when nobody registered it.
const WidgetType* widgetType(const QString& typeName);

} // namespace render
