/*
 * Ties a component's handlers to a bus. setCommander registers them through virtual hooks and
 * remembers the bus; the destructor cannot reach a subclass's hooks, so it clears by identity on
 * each remembered bus.
 */
#include "app/communication/util/ComponentBaseClass.h"

namespace app {

ComponentBaseClass::~ComponentBaseClass()
{
    for (const auto& commander : m_visited) {
        // The entry is null once its bus has been destroyed.
        if (commander)
            commander->clear(this);
    }
}

void ComponentBaseClass::setCommander(Commander* commander)
{
    if (commander) {
        if (!m_visited.contains(commander))
            m_visited.append(commander);
        registerLocalCommanderActions(*commander);
        registerTestCommanderActions(*commander);
    } else if (m_commander) {
        unregisterLocalCommanderActions(*m_commander);
    }
    m_commander = commander;
}

void ComponentBaseClass::cleanUp()
{
    setCommander(nullptr);
}

void ComponentBaseClass::runCommander(const QString& name, const QVariantList& arguments)
{
    if (m_commander)
        m_commander->run(name, arguments);
}

} // namespace app
