#pragma once

#include "model/language/QuestionState.h"
#include "model/language/Trace.h"

namespace model {

// Counts how deep and how often an expression is looked into. Files can hold variables that name each other
// in a ring; beyond the limits an expression is given back as far as it was read.
class Resolver::Step
{
public:
    explicit Step(Resolver& resolver)
        : m_resolver(resolver)
    {
        ++resolver.m_depth;
        ++resolver.m_steps;
    }

    ~Step()
    {
        if (--m_resolver.m_depth == 0) {
            m_resolver.m_steps = 0;
            m_resolver.m_readLength = 0;
        }
    }
    Q_DISABLE_COPY_MOVE(Step)

    bool isAllowed(const QString& reached) const
    {
        constexpr int deepest = 100;
        constexpr int most = 1000;
        constexpr qint64 mostText = 2'000'000;
        m_resolver.m_question.countText(reached.size());
        m_resolver.m_readLength += reached.size();
        if (m_resolver.m_depth <= deepest && m_resolver.m_steps <= most && reached.size() <= longest &&
            m_resolver.m_readLength <= mostText)
            return true;
        Trace::log("Resolver - WARNING: gave up on an endless expression at ", reached.left(100));
        return false;
    }

private:
    static constexpr int longest = 100'000;

    Resolver& m_resolver;
};

} // namespace model
