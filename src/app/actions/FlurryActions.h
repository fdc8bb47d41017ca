#pragma once

#include "app/communication/util/ActionType.h"

// Actions of the usage reporter.
namespace app::FlurryActions {

// The detail is a text or an object.
inline constexpr ActionType<void(QString eventName, QVariant detail)> LOG_ERROR{"LOG_ERROR"};
inline constexpr ActionType<void(QString eventName, Optional<QVariantMap> parameters)> LOG_USAGE{"LOG_USAGE"};
inline constexpr ActionType<void(QString eventName, Default<false> start, Optional<QVariantMap> parameters)>
    LOG_PERIOD{"LOG_PERIOD"};

} // namespace app::FlurryActions
