#pragma once

#include "model/page/DisplayItem.h"
#include "platform/display/DisplayObject.h"

#include <QMetaType>

namespace render {

// Told on the page container when another answer box becomes the current one:
//
//     container.listen(ActivityInputFieldFocusEvent::type, this, [](display::Event& event) {
//         model::Input& input = ActivityInputFieldFocusEvent::input(event); … });
struct ActivityInputFieldFocusEvent
{
    static constexpr auto type = "ActivityInputFieldFocus";

    static void send(display::DisplayObject& container, model::Input& input)
    {
        container.notify(type, QVariant::fromValue(static_cast<void*>(&input)));
    }
    static model::Input& input(const display::Event& event)
    {
        return *static_cast<model::Input*>(event.data.value<void*>());
    }
};

} // namespace render
