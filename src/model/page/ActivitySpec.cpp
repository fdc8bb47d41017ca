#include "model/page/ActivitySpec.h"

#include "model/language/Trace.h"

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
    return levels.value(clones[number]);
}

} // namespace model
