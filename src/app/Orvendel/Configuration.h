#pragma once

#include "app/Orvendel/Service.h"

// The configuration service; its requests travel as JSON.
namespace app::wire {

struct GetConfigurationsRequest : amf::Record
{
    List<QString> Keys;

    AMF_RECORD(ConfigurationPackage, GetConfigurationsRequest, amf::Record, Keys)
};

struct GetEntryPointsRequest : amf::Record
{
    QString AppId;

    AMF_RECORD(ConfigurationPackage, GetEntryPointsRequest, amf::Record, AppId)
};

} // namespace app::wire
