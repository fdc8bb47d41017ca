#pragma once

#include "shell/Subsystems.h"

// Where the subsystems join the shell: one file for each, which says how it is made and adapts it to the
// shell's interfaces. Only these files know the classes of a subsystem.
namespace application {

void joinLogin(shell::Subsystems& subsystems);
void joinMessages(shell::Subsystems& subsystems);
void joinStudentArea(shell::Subsystems& subsystems);
void joinWeb(shell::Subsystems& subsystems);

// The part of the student area that plays activities.
std::unique_ptr<shell::IActivityPlayer> makePlayer(const shell::Core& core,
                                                   const shell::Subsystems::Results& results,
                                                   display::DisplayObject& content);

inline shell::Subsystems allSubsystems()
{
    shell::Subsystems subsystems;
    joinLogin(subsystems);
    joinMessages(subsystems);
    joinStudentArea(subsystems);
    joinWeb(subsystems);
    return subsystems;
}

} // namespace application
