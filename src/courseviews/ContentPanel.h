#pragma once

#include "platform/controls/BorderBox.h"

namespace courseviews {

// The sheet on which every view of the courses writes, in the middle of the student area, below the header.
// Its parts stand in a column.
class ContentPanel : public controls::BorderBox
{
    Q_OBJECT

public:
    explicit ContentPanel(const QString& kind = "CoursePanel");
};

} // namespace courseviews
