#pragma once

#include "courses/StudentCourses.h"
#include "shell/Subsystems.h"

namespace application {

// The views of the course by view type, as the shell asks for them.
std::map<QString, std::unique_ptr<shell::IContentView>> courseViews(courses::StudentCourses& courses);

} // namespace application
