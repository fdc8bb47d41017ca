#pragma once

#include "platform/controls/Row.h"

namespace dictionary {

// The name of a related term, on a button of its own.
class RelatedTermRow : public controls::TextRow
{
public:
    RelatedTermRow()
        : TextRow({}, "RelatedTermRow")
    {
    }

protected:
    void draw(QPainter& painter) override;
};

} // namespace dictionary
