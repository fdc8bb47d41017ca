#pragma once

#include "platform/values/Trace.h"

#include <QStringList>

namespace model {

// The program's trace, with the categories of lines that activity files switch on with the "debug" keyword.
class Trace : public values::Trace
{
public:
    static bool isOn() { return traceEnable; }
    // Whether lines of this category are wanted.
    static bool isOn(const char* category) { return traceEnable && isCategoryOn(QLatin1String(category)); }

    // The categories that a file may switch; false for a name that is none of them.
    static bool isCategory(const QString& name);
    static void setCategory(const QString& name, bool on);
    static void clearCategories();
    // The categories that were switched since the last clearing, be it off.
    static QStringList currentDebugOptions();
    // Exactly these are on.
    static void setDebugOptions(const QStringList& categories);
    // While disabled, no file can switch a category on; outlives the files.
    static void setCategoriesEnabled(bool enabled);

private:
    static bool isCategoryOn(QLatin1String category);
};

// Numbers the objects of one class from 1, so that lines of the trace can tell them apart.
template <typename Class>
int nextIndex()
{
    static int count = 0;
    return ++count;
}

} // namespace model
