#pragma once

#include "platform/controls/Button.h"

namespace controls {

// A button that stays chosen until it is tapped again; with its usual style a tick box with a label. While it
// is chosen it shows "selectedSkin".
class Toggle : public Button
{
    Q_OBJECT

public:
    explicit Toggle(const QString& label = {}, const QString& kind = "Toggle");

    bool isSelected() const { return m_isSelected; }
    void setSelected(bool selected);

    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

signals:
    // By the user's tap alone.
    void toggled(bool selected);

protected:
    style::Picture skin() const override;

private:
    bool m_isSelected = false;
};

} // namespace controls
