/*
 * Joins the student area to the shell by making its course data, views and activity player
 * together, so that the views share the courses object of the data.
 */
#include "main/application/joining/CourseViews.h"
#include "main/application/joining/Courses.h"
#include "main/application/joining/Joining.h"

namespace application {

void joinStudentArea(shell::Subsystems& subsystems)
{
    subsystems.student = [](const shell::Core& core, const shell::Subsystems::Results& results,
                            display::DisplayObject& activityContent) {
        shell::StudentParts parts;
        auto courses = std::make_unique<CourseData>(core);
        // The views take their reference before the pointer is moved away. Moving it leaves the
        // object at its address, so the reference stays valid.
        parts.views = courseViews(courses->courses());
        parts.courses = std::move(courses);
        parts.player = makePlayer(core, results, activityContent);
        return parts;
    };
}

} // namespace application
