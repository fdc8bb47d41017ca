#pragma once

#include "model/language/QuestionState.h"
#include "model/language/Trace.h"

namespace model {

// Keeps an expression within bounds: how deep it is looked into, how many values take the place of names, and
// how much text is read in all. Files can hold variables that name each other in a ring; beyond the limits an
// expression is given back as far as it was read.
class Resolver::Step
{
public:
    explicit Step(Resolver& resolver)
        : m_resolver(resolver)
    {
        ++resolver.m_depth;
    }
    ~Step()
    {
        if (--m_resolver.m_depth == 0)
            startAnew();
    }
    Q_DISABLE_COPY_MOVE(Step)

    // Whether the text may be looked into.
    bool isAllowed(const QString& reached) const
    {
        // A look costs time even where there is hardly any text.
        constexpr qsizetype effort = 100;
        m_resolver.m_question.countText(reached.size());
        m_resolver.m_readLength += reached.size() + effort;
        return isWithin(m_resolver.m_depth <= deepest && reached.size() <= longest &&
                            m_resolver.m_readLength <= mostText,
                        reached);
    }
    // Whether one more value may take the place of a name.
    bool mayReplace(const QString& reached) const
    {
        return isWithin(++m_resolver.m_replacements <= mostReplacements, reached) && isAllowed(reached);
    }
    // Each placeholder of a text is an expression of its own, unless the text itself stands in one.
    void beginPlaceholder() const
    {
        if (m_resolver.m_depth == 1)
            startAnew();
    }

    static constexpr int mostReplacements = 1000;

private:
    static constexpr int deepest = 400;
    static constexpr qint64 mostText = 2'000'000;
    static constexpr int longest = 100'000;

    void startAnew() const
    {
        m_resolver.m_replacements = 0;
        m_resolver.m_readLength = 0;
    }
    static bool isWithin(bool limits, const QString& reached)
    {
        if (!limits)
            Trace::log("Resolver - WARNING: gave up on an endless expression at ", reached.left(100));
        return limits;
    }

    Resolver& m_resolver;
};

} // namespace model
