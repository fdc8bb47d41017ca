#pragma once

#include <QString>

namespace app {

// An address that arrives with the student's data, and the device preference that keeps it.
struct MenuItem
{
    enum class Group { None, ConceptSearch, ProblemSolving };
    enum class Density { Any, Usual, High };

    const char* name;
    QString preference;
    const char* platform = nullptr; // none: every platform
    Group group = Group::None;
    Density density = Density::Any;
};

// Null when the name is not known.
const MenuItem* findMenuItem(const QString& name);

} // namespace app
