#pragma once

#include "platform/values/Clock.h"

#include <QVariantList>

namespace app {

// The service ends a session after half an hour without a request. A request that carries a token and comes
// later than this after the one before is refused here; the refusal counts as a request as well.
inline constexpr double SESSION_EXPIRED_IN_SECONDS = 29 * 60;

// Whether a request with a token would be refused now.
bool isSessionUnused(const values::Clock& clock);

// Whether to refuse a request with these arguments, sent now. A sign-in starts a new session.
bool isSessionExpired(const QVariantList& arguments, const values::Clock& clock);

} // namespace app
