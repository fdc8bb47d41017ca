/*
 * Keeps variables under canonical names, so different spellings of one element share an entry.
 * Storing and reading both send the name through the resolver, which may come back here for the
 * value of an index before the key is known. An entry whose value is none counts as absent when it
 * is read or looked for, though dump still lists it as NULL.
 */
#include "model/language/SymbolTable.h"

#include "model/language/Resolver.h"
#include "model/language/Trace.h"

namespace model {

SymbolTable::SymbolTable(Resolver& resolver)
    : m_resolver(resolver)
{
}

SymbolTable::~SymbolTable()
{
    // Emptying the lists breaks rings in which they hold each other. The contents move to a local
    // first, so a list is already empty when its former values are destroyed.
    for (const SharedList& list : m_nested)
        const ValueList items = std::exchange(*list, {});
}

void SymbolTable::put(const QString& name, const Value& value)
{
    const QString key = m_resolver.resolveToName(name);
    if (Trace::isOn("symbol_sets"))
        Trace::log("SymbolTable.put() - setting \"", name, "\" (resolved to \"", key, "\") to \"", value,
                   "\"");
    m_symbols[key] = value;
}

Value SymbolTable::get(const QString& name) const
{
    const QString key = m_resolver.resolveToName(name);
    const auto found = m_symbols.constFind(key);
    // The fallback is the name as it was given, not the key: with i holding 2 and nothing under
    // x[2], asking for x[i] returns x[i]. replaceIndex relies on this to notice that nothing
    // changed.
    const Value value = found == m_symbols.constEnd() || found->isNone() ? Value(name) : *found;
    if (Trace::isOn("symbol_gets"))
        Trace::log("SymbolTable.get() - returning \"", name, "\" (resolved to \"", key, "\") = \"", value,
                   "\"");
    return value;
}

bool SymbolTable::contains(const QString& name) const
{
    const auto found = m_symbols.constFind(m_resolver.resolveToName(name));
    return found != m_symbols.constEnd() && !found->isNone();
}

void SymbolTable::dump() const
{
    if (!Trace::isOn())
        return;
    QStringList names = m_symbols.keys();
    names.sort();
    qsizetype longest = 0;
    for (const QString& name : names)
        longest = std::max(longest, name.size());
    Trace::log("");
    Trace::log("Current Contents of Symbol Table ...");
    for (const QString& name : names) {
        const Value value = m_symbols[name];
        Trace::log("   ", name.leftJustified(longest), " = \"", value.isNone() ? Value("NULL") : value, "\"");
    }
    Trace::log("");
}

} // namespace model
