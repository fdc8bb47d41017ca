#pragma once

#include "app/Orvendel/Authentication.h"
#include "app/communication/util/ActionType.h"
#include "app/models/ConfigurationVO.h"

// Actions of the sign-in: the login screen's controller and its services handle them.
namespace app::LoginActions {

using LoginRequest = std::shared_ptr<wire::MobileFastLoginRequest>;
using LoginAnswer = std::shared_ptr<wire::MobileFastLoginResponse>;

// The ways in. Online and offline take what stands in the fields of the login screen. Nothing depends on the
// flag of the first; that of the second goes on after the warning that an online sign-in is due soon.
inline constexpr ActionType<void(Default<false> flag)> ONLINE_LOGIN_CLICKED{"ONLINE_LOGIN_CLICKED"};
inline constexpr ActionType<void(Default<false> skipChecks)> OFFLINE_LOGIN_CLICKED{"OFFLINE_LOGIN_CLICKED"};
inline constexpr ActionType<void(QString userName, QString password)> RELOGIN_CLICKED{"RELOGIN_CLICKED"};

// How the steps of a sign-in end.
inline constexpr ActionType<void(ConfigurationPointer configuration)> CONFIG_RETRIEVED{"CONFIG_RETRIEVED"};
inline constexpr ActionType<void(ConfigurationPointer configuration)> SSO_LOGIN_SUCCESS{"SSO_LOGIN_SUCCESS"};
inline constexpr ActionType<void(LoginRequest request, LoginAnswer answer)> LOGIN_SUCCESS{"LOGIN_SUCCESS"};
inline constexpr ActionType<void(QString userName, bool isReActivate)> OFFLINE_LOGIN_SUCCESS{
    "OFFLINE_LOGIN_SUCCESS"};
// The code is one of ErrorTypeEnum; the detail is a number, or an object with a message.
inline constexpr ActionType<void(Optional<QString> code, Default<false> isReActivate,
                                 Optional<QString> userName, Optional<QVariant> detail)>
    LOGIN_FAILED{"LOGIN_FAILED"};

// What the login screen needs to know when it comes up.
inline constexpr ActionType<void(Optional<ConfigurationPointer> configuration)> GET_INITIAL_CONFIG{
    "GET_INITIAL_CONFIG"};
inline constexpr ActionType<void(Optional<QString> code)> GET_INITIAL_CONFIG_FAILED{
    "GET_INITIAL_CONFIG_FAILED"};
inline constexpr ActionType<void(QVariantMap settings)> SHOW_SSO_BUTTONS{"SHOW_SSO_BUTTONS"};

// The login screen's fields.
inline constexpr ActionType<void()> REENABLE_LOGIN_TEXTINPUT{"REENABLE_LOGIN_TEXTINPUT"};
inline constexpr ActionType<void()> DISABLE_LOGIN_TEXTINPUT{"DISABLE_LOGIN_TEXTINPUT"};
inline constexpr ActionType<void()> CLEAN_PASSWORD_DISPLAY{"CLEAN_PASSWORD_DISPLAY"};

// Its links.
inline constexpr ActionType<void(bool keep)> KEEP_SSO_SIGN_IN{"KEEP_SSO_SIGN_IN"};
inline constexpr ActionType<void()> SHOW_ONLINE_NO_INTERNET_MESSAGE{"SHOW_ONLINE_NO_INTERNET_MESSAGE"};
inline constexpr ActionType<void()> LAUNCH_TERMS_CONDITIONS{"LAUNCH_TERMS_CONDITIONS"};
inline constexpr ActionType<void()> CLOSE_TERMS_CONDITIONS{"CLOSE_TERMS_CONDITIONS"};
inline constexpr ActionType<void()> LAUNCH_VELTRANO_TRIAL{"LAUNCH_VELTRANO_TRIAL"};

// What the device remembers of its students for the sign-in without a network.
inline constexpr ActionType<void(QString userName, Optional<QString> password, Optional<QDateTime> onlineDate,
                                 Optional<QVariant> notifications)>
    STORE_LOGIN_USER_DATA{"STORE_LOGIN_USER_DATA"};
inline constexpr ActionType<void(QString userName)> STORE_LOGIN_DEFAULT_USERNAME{
    "STORE_LOGIN_DEFAULT_USERNAME"};
// The code tells what is forgotten.
inline constexpr ActionType<void(QString userName, QString code)> CLEAR_DEFAULTUSER_LOGIN_INFO{
    "CLEAR_DEFAULTUSER_LOGIN_INFO"};
// Forgets the password of the student who is named on the login screen.
inline constexpr ActionType<void()> CLEAN_OFFLINE_PASSWORD{"CLEAN_OFFLINE_PASSWORD"};

// For testers' builds only.
inline constexpr ActionType<void()> RELOAD_HTML_PAGE{"RELOAD_HTML_PAGE"};
inline constexpr ActionType<void()> LOAD_INPUT_HTML_PAGE{"LOAD_INPUT_HTML_PAGE"};
inline constexpr ActionType<void()> SAVE_INPUT_HTML_PAGE{"SAVE_INPUT_HTML_PAGE"};
inline constexpr ActionType<void()> LOAD_SERVICE_URL{"LOAD_SERVICE_URL"};
inline constexpr ActionType<void()> RESET_LOGIN_SERVICE_TYPE{"RESET_LOGIN_SERVICE_TYPE"};
inline constexpr ActionType<void(QString userName, QString password)> SET_USER_LOGIN_DATA{
    "SET_USER_LOGIN_DATA"};

} // namespace app::LoginActions
