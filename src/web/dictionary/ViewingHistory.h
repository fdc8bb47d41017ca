#pragma once

#include "web/dictionary/ConceptTerm.h"

#include <algorithm>

namespace dictionary {

// The terms that were looked at, each once, and the place among them.
class ViewingHistory
{
public:
    // Puts the term at the present place.
    void add(const TermPointer& term)
    {
        m_terms.removeOne(term);
        m_terms.insert(std::clamp<qsizetype>(m_position, 0, m_terms.size()), term);
    }
    // Puts the term behind the present one and goes there, so that the way back leads to that.
    void follow(const TermPointer& term)
    {
        const TermPointer present = m_terms.value(m_position);
        m_terms.removeOne(term);
        m_position = m_terms.indexOf(present) + 1;
        m_terms.insert(m_position, term);
    }
    void clear() { *this = {}; }

    // As far as there are terms. Gives the term at the new place.
    TermPointer move(int steps)
    {
        m_position = std::clamp<qsizetype>(m_position + steps, 0, std::max<qsizetype>(0, m_terms.size() - 1));
        return m_terms.value(m_position);
    }

    // None beyond the ends.
    TermPointer previous() const { return m_terms.value(m_position - 1); }
    TermPointer next() const { return m_terms.value(m_position + 1); }
    const Terms& terms() const { return m_terms; }

private:
    Terms m_terms;
    qsizetype m_position = 0;
};

} // namespace dictionary
