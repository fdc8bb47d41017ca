#pragma once

#include "platform/controls/ScrollView.h"

namespace controls {

// Shows one object that may be longer than the area. The object gets the area's width (or height, when
// scrolled sideways) and as much length as it asks for.
class ScrollArea : public ScrollView
{
    Q_OBJECT

public:
    explicit ScrollArea(display::DisplayObject& content, Qt::Orientation orientation = Qt::Vertical);

    // An area without a given length is as long as its content, up to this.
    void setMaxLength(double length);

protected:
    QSizeF measure() override;
    void arrange(QSizeF size) override;
    void contentChanged() override { invalidateSize(); }

private:
    QPointer<DisplayObject> m_content;
    double m_maxLength = std::numeric_limits<double>::infinity();
};

} // namespace controls
