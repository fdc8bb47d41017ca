#include "main/application/joining/Joining.h"

namespace application {

// There are no web pages in the application yet.
void joinWeb(shell::Subsystems&) {}

} // namespace application
