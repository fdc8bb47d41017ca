#include "model/language/Trace.h"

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

static QSet<QString>& categoriesOn()
{
    static QSet<QString> names;
    return names;
}

static bool categoriesEnabled = true;

bool Trace::isCategory(const QString& name)
{
    static const QStringList list = QString::fromLatin1(categoryNames).simplified().split(u' ');
    static const QSet<QString> names(list.begin(), list.end());
    return names.contains(name);
}

bool Trace::isCategoryOn(QLatin1String category)
{
    return categoriesOn().contains(category);
}

void Trace::setCategory(const QString& name, bool on)
{
    if (!categoriesEnabled)
        return;
    if (on)
        categoriesOn().insert(name);
    else
        categoriesOn().remove(name);
}

void Trace::clearCategories()
{
    categoriesOn().clear();
}

QStringList Trace::currentDebugOptions()
{
    return categoriesOn().values();
}

void Trace::setDebugOptions(const QStringList& categories)
{
    categoriesOn() = {categories.begin(), categories.end()};
}

void Trace::setCategoriesEnabled(bool enabled)
{
    categoriesEnabled = enabled;
    if (!enabled)
        clearCategories();
}

} // namespace model
