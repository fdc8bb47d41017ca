#pragma once

// Why a remote call or a download failed; the errorCode of a FrameworkFaultEvent.
namespace app::ErrorCode {

enum : int {
    SERVICE_ERROR = -1,
    RECOVERABLE = 0, // for the caller alone to deal with
    SESSION_TAKEN = 1,
    SESSION_EXPIRED = 2,
    TIME_OUT = 3,
    LOST_CONNECTION = 4,
    CANCEL_DOWNLOAD = 5,
    SERVICE_BUSY_UNZIP = 6,
    SYNC_SERVICE_NO_RESPONSE = 7,
    SYNC_SERVICE_HTTP_STATUS_ERROR = 8,
    FLEX_MISSING_FILE = 2032, // a file is missing or cannot be reached
};

} // namespace app::ErrorCode
