#pragma once

#include "app/communication/FrameworkEvents.h"
#include "app/communication/util/ActionType.h"

// What the shell asks the messages to tell the student.
namespace app::MessageActions {

// Of the header. The flag tells whether the student works offline.
inline constexpr ActionType<void(bool isOffline)> SHOW_PROGRESS_REPORT_MSG{"SHOW_PROGRESS_REPORT_MSG"};
inline constexpr ActionType<void()> SHOW_QUORRA_OFFLINE_MSG{"SHOW_QUORRA_OFFLINE_MSG"};
inline constexpr ActionType<void()> SHOW_TO_ONLINE_MSG{"SHOW_TO_ONLINE_MSG"};
inline constexpr ActionType<void()> SHOW_TO_OFFLINE_MSG{"SHOW_TO_OFFLINE_MSG"};

// After a sign-in: the school's notices, and the address of a newer version when there is one.
inline constexpr ActionType<void(QString applicationUrl)> SHOW_NOTIFICATION{"SHOW_NOTIFICATION"};
inline constexpr ActionType<void(QString text)> SSO_INVALID_TOKEN{"SSO_INVALID_TOKEN"};

// Of remote calls.
inline constexpr ActionType<void(FrameworkFaultEvent fault)> RECORD_FAILED_REQUEST{"RECORD_FAILED_REQUEST"};
inline constexpr ActionType<void()> RESET_TIMEOUT_RESEND{"RESET_TIMEOUT_RESEND"};
inline constexpr ActionType<void(QString method)> SERVICECALL_SUCCESSRESET{"SERVICECALL_SUCCESSRESET"};
inline constexpr ActionType<void(Optional<QString> detail)> SERVICECALL_ERROR_UNKNOWN{
    "SERVICECALL_ERROR_UNKNOWN"};
inline constexpr ActionType<void(Default<false> isLoginView, Optional<QString> userName,
                                 Optional<QString> detail, Default<true> mayResend,
                                 Optional<QString> operation, Default<false> hadToken)>
    NO_INTERNET_CONNECTION{"NO_INTERNET_CONNECTION"};

// A call that the way to the student's data needs has failed, and nobody sends it again.
inline constexpr ActionType<void()> SERVICECALL_GIVEN_UP{"SERVICECALL_GIVEN_UP"};

// A page of the school's cannot be had.
inline constexpr ActionType<void()> SHOW_PAGE_FAILED_MSG{"SHOW_PAGE_FAILED_MSG"};

// For testers: a handler has failed.
inline constexpr ActionType<void(QString report)> SHOW_QA_CRUSH_REPORT{"SHOW_QA_CRUSH_REPORT"};

} // namespace app::MessageActions
