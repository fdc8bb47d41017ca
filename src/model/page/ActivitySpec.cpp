/*
 * Finds the page for a level and a subtype, splits answer hashes into the correct inputs, and
 * prints the activity as text. Lookups pass through getLevel, which sends a cloned number on to
 * the level that it repeats, and then through that level's subtypes. The toText calls go down the
 * same tree, but list explicit levels only.
 */
#include "model/page/ActivitySpec.h"

#include "model/language/Trace.h"

using namespace Qt::StringLiterals;

namespace model {

std::optional<QStringList> ActivityLevel::splitAnswerHash(const QString& hash) const
{
    if (!answerPattern || hash.isNull())
        return std::nullopt;
    const auto match = answerPattern->match(hash);
    if (!match)
        return std::nullopt;
    if (!answerOrder)
        return match->captures.sliced(1);
    QStringList parts;
    // An order of 2, 1 gives the second capture and then the first. A number outside the captures
    // adds a null string, so the result is as long as the order.
    for (const int group : *answerOrder)
        parts << match->captures.value(group);
    return parts;
}

ActivityLevel* ActivitySpec::getLevel(int number) const
{
    if (ActivityLevel* found = levels.value(number))
        return found;
    if (!clones.contains(number)) {
        Trace::log("ActivitySpec.level() - ERROR: there is no explicit level ", number,
                   " nor is it a clone of another level!");
        return nullptr;
    }
    if (Trace::isOn("clones"))
        Trace::log("ActiviySpec.getLevel() - level ", number, " is a clone of level ", clones[number]);
    // Followed for one step only: a clone must name an explicit level, or the result is null.
    return levels.value(clones[number]);
}

const QuestionSubtype* ActivitySpec::find(int level, int subtype) const
{
    const ActivityLevel* found = getLevel(level);
    return found ? found->questionTypes.value(subtype) : nullptr;
}

bool ActivitySpec::hasSupportForLevelAndSubtype(int level, int subtype) const
{
    const QuestionSubtype* found = find(level, subtype);
    return found && found->hasSupport();
}

static QString count(const char* kind, size_t number)
{
    return QLatin1String(kind) + u": "_s + QString::number(number);
}

QString Support::toText() const
{
    return u"Support ("_s + count("steps", steps.size()) + u')';
}

QString QuestionSubtype::toText() const
{
    // Needs an activity, whereas support may be null.
    return u"QuestionSubtype{"_s + QString::number(subtype) + u"}\n      "_s + activity->layout.toText() +
           u"\n      "_s + (support ? support->toText() : u"null"_s) + u'\n';
}

QString ActivityLevel::toText() const
{
    QString text = u"ActivityLevel{"_s + QString::number(level) + u"}\n"_s;
    for (const QuestionSubtype* type : questionTypes)
        text += u"   "_s + type->toText();
    return text;
}

QString ActivitySpec::toText() const
{
    QString text = u"ActivitySpec{"_s + QString::number(activityID) + u"}\n"_s;
    for (const ActivityLevel* level : levels)
        text += level->toText();
    return text;
}

} // namespace model
