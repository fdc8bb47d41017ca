/*
 * Holds the switches of the trace categories in one table for the whole program, so they outlast a
 * single question or file. Requests by setCategory pass through a master switch, while
 * setDebugOptions writes to the table directly. A category without an entry counts as off.
 */
#include "model/language/Trace.h"

#include <QHash>
#include <QSet>

namespace model {

static const char* const categoryNames = R"(
    actions answer_hash answer_patterns answers array_subsets assignments block_comments buttons choices
    clones collect_answers drag drag_drop drop duplicates execution fields for_loops functions groups hides
    hint if_statement_groupings if_statements image_names images inputs interpolations joins keywords labels
    lines loops matches moves movie_clips operations parameters pending_steps processed_lines pronumerals
    provided_answers registrations reinitialise resolution resolution_failures resolved_values reverses says
    scales scopes script_lines show_answers shows sorts splits symbol_gets symbol_sets syntactic_sugar
    tables text traces tween_creation tween_execution tweens widgets)";

// Whether each that was ever switched is on.
static QHash<QString, bool>& switches()
{
    // Created at the first call, so it is ready even for code that runs during static
    // initialisation.
    static QHash<QString, bool> names;
    return names;
}

static bool categoriesEnabled = true;

bool Trace::isCategory(const QString& name)
{
    // simplified() turns the line breaks and indentation into single spaces, so the split gives no
    // empty names. The set is built once.
    static const QStringList list = QString::fromLatin1(categoryNames).simplified().split(u' ');
    static const QSet<QString> names(list.begin(), list.end());
    return names.contains(name);
}

bool Trace::isCategoryOn(QLatin1String category)
{
    // value() gives false for an unknown key without adding it; operator[] would insert it and
    // make it show up in currentDebugOptions.
    return switches().value(category);
}

void Trace::setCategory(const QString& name, bool on)
{
    if (categoriesEnabled)
        switches()[name] = on;
}

void Trace::clearCategories()
{
    switches().clear();
}

QStringList Trace::currentDebugOptions()
{
    return switches().keys();
}

void Trace::setDebugOptions(const QStringList& categories)
{
    // Entries are set to false and not removed, so currentDebugOptions goes on listing them.
    for (bool& isOn : switches())
        isOn = false;
    for (const QString& name : categories)
        switches()[name] = true;
}

void Trace::setCategoriesEnabled(bool enabled)
{
    categoriesEnabled = enabled;
    // Enabling again does not bring back the categories cleared here; they have to be switched on
    // anew.
    if (!enabled)
        clearCategories();
}

} // namespace model
