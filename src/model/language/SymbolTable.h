#pragma once

#include "model/language/Value.h"

#include <QHash>

namespace model {

class Resolver;

// The variables of one question. Every name is made canonical first, so that x[i] is x[2] while i holds 2.
class SymbolTable
{
public:
    explicit SymbolTable(Resolver& resolver);
    ~SymbolTable();
    Q_DISABLE_COPY_MOVE(SymbolTable)

    void put(const QString& name, const Value& value);
    // The value, or the name itself when nothing is stored under it.
    Value get(const QString& name) const;
    bool contains(const QString& name) const;
    // Writes all variables to the trace, sorted by name.
    void dump() const;

    // Remembers a list that holds other lists. It may come to hold itself and would then never be let go.
    void watchNested(const SharedList& list) { m_nested.push_back(list); }

private:
    Resolver& m_resolver;
    QHash<QString, Value> m_symbols;
    std::vector<SharedList> m_nested;
};

} // namespace model
