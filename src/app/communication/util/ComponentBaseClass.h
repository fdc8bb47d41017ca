#pragma once

#include "app/communication/util/Commander.h"

#include <QPointer>

namespace app {

// Base of every controller and service on the bus. Giving it the bus registers its handlers; taking the bus
// away removes them, and so does destroying it.
class ComponentBaseClass
{
public:
    ComponentBaseClass() = default;
    ComponentBaseClass(const ComponentBaseClass&) = delete;
    ComponentBaseClass& operator=(const ComponentBaseClass&) = delete;
    virtual ~ComponentBaseClass();

    Commander* commander() const { return m_commander; }
    void setCommander(Commander* commander);

    // Leaves the bus. Components that override it release what they own and call this one.
    virtual void cleanUp();

protected:
    virtual void registerLocalCommanderActions(Commander&) {}
    // Handlers for QA builds only: each component asks isQAEnvironment() itself.
    virtual void registerTestCommanderActions(Commander&) {}
    virtual void unregisterLocalCommanderActions(Commander& commander) { commander.clear(this); }

    // Does nothing without a bus.
    void runCommander(const QString& name, const QVariantList& arguments = {});
    template <typename Signature, typename... Arguments>
    void runCommander(const ActionType<Signature>& type, const Arguments&... arguments)
    {
        runCommander(type.name(), type.arguments(arguments...));
    }

private:
    QPointer<Commander> m_commander;
    // Every bus that may still hold handlers of this component.
    QList<QPointer<Commander>> m_visited;
};

} // namespace app
