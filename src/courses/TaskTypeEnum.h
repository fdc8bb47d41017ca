#pragma once

// What a teacher's task is set on.
namespace courses::TaskTypeEnum {

enum : int { ACTIVITY = 1, GROUP = 2 };

} // namespace courses::TaskTypeEnum
