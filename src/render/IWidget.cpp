/*
 * Lets activity files act on a widget by name; setUserAnswer passes through showUserAnswer(),
 * since the file gives a plain text, not an optional one.
 */
#include "render/IWidget.h"

namespace render {

const display::PropertyTable& IWidget::baseProperties()
{
    static const auto table = display::PropertyTable(Component::baseProperties())
                                  .operation("cleanup", &DisplayObject::removeAll)
                                  .operation("setCorrectAnswer", &IWidget::setCorrectAnswer)
                                  .operation("setUserAnswer", &IWidget::showUserAnswer);
    return table;
}

} // namespace render
