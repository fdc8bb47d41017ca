#pragma once

#include "demo/service/School.h"

namespace service {

// One remote method: how to run it, and an empty answer of its type for when it cannot be run.
struct Method
{
    using Response = std::shared_ptr<wire::ServiceResponseBase>;

    bool needsSession;
    std::function<Response(School& school, const QVariant& request)> run; // nothing for a wrong request
    std::function<Response()> emptyResponse;
};

// By the target that a call names: namespace, point, method. Null when there is none.
const Method* methodOf(const QString& target);

} // namespace service
