#pragma once

#include "app/communication/ServiceEntityCollection.h"
#include "platform/amf/Record.h"

namespace app {

// What one group of services needs to know. Services read and write it by the exact names of its members.
class IServiceConfigs : public amf::Members
{
public:
    // The sources that the services register with the remote-call layer; empty while their addresses are
    // unknown.
    virtual QList<ServiceEntityCollection> serviceSetting() const = 0;

    QVariant getSettingProperty(const QString& name) const { return member(name); }
    void setSettingProperty(const QString& name, const QVariant& value) { setMember(name, value); }

    virtual void cleanUp() {}
};

} // namespace app
