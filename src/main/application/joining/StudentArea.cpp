#include "main/application/joining/Courses.h"
#include "main/application/joining/Joining.h"

namespace application {

void joinStudentArea(shell::Subsystems& subsystems)
{
    subsystems.student = [](const shell::Core& core, display::DisplayObject& /*activityContent*/) {
        shell::StudentParts parts;
        parts.courses = std::make_unique<CourseData>(core);
        return parts;
    };
}

} // namespace application
