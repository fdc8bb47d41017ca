/*
 * Adds a lasting state to Button: a tap flips it and then emits toggled(), while setSelected()
 * changes it without that signal.
 */
#include "platform/controls/Toggle.h"

namespace controls {

Toggle::Toggle(const QString& label, const QString& kind)
    : Button(label, kind)
{
    connect(this, &DisplayObject::tapped, this, [this] {
        // The state changes before the signal, so listeners already read the new one.
        setSelected(!m_isSelected);
        emit toggled(m_isSelected);
    });
}

void Toggle::setSelected(bool selected)
{
    // stateHasChanged() runs for real changes only.
    if (selected == m_isSelected)
        return;
    m_isSelected = selected;
    stateHasChanged();
}

style::Picture Toggle::skin() const
{
    return m_isSelected ? skinNamed({"selectedSkin", "upSkin"}) : Button::skin();
}

const display::PropertyTable& Toggle::baseProperties()
{
    static const auto table = display::PropertyTable(Button::baseProperties())
                                  .property("selected", &Toggle::isSelected, &Toggle::setSelected);
    return table;
}

} // namespace controls
