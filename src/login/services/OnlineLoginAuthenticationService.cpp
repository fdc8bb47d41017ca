#include "login/services/OnlineLoginAuthenticationService.h"

#include "app/actions/LoginActions.h"
#include "app/logging/Log.h"
#include "app/models/ErrorTypeEnum.h"
#include "platform/style/Texts.h"

namespace login {

using Request = app::wire::MobileFastLoginRequest;
using Answer = app::wire::MobileFastLoginResponse;

OnlineLoginAuthenticationService::OnlineLoginAuthenticationService(
    app::IFramework& framework, app::Commander& commander, std::shared_ptr<app::LoginServiceConfigs> config)
    : m_framework(framework)
    , m_config(std::move(config))
{
    setCommander(&commander);
    for (const app::ServiceEntityCollection& source : m_config->serviceSetting()) {
        if (const auto added = m_framework.addSource(source); !added)
            app::error(added.error().message);
    }
}

OnlineLoginAuthenticationService::~OnlineLoginAuthenticationService()
{
    m_framework.unregisterAllCommands(m_config->alias, this);
}

void OnlineLoginAuthenticationService::login(const QString& userName, const QString& password,
                                             bool isReActivate, bool)
{
    const auto request = std::make_shared<Request>();
    request->Username = userName;
    request->Password = password;
    request->ProductID = m_config->productID;
    request->IsReActivate = isReActivate;
    request->CurrentApplicationVersion = m_config->mobileVersion;

    const QString method = QStringLiteral("MobileFastLogin");
    m_framework.setUpCommander(m_config->alias, this, method,
                               &OnlineLoginAuthenticationService::onMobileFastLoginResultHandler,
                               &OnlineLoginAuthenticationService::onMobileFastLoginFaultHandler);
    m_framework.sendRequest({.alias = m_config->alias,
                             .method = method,
                             .arguments = {amf::toValue(request)},
                             .busyMessage = style::text("Busy_Login_Message")});
}

void OnlineLoginAuthenticationService::onMobileFastLoginResultHandler(const app::FrameworkResultEvent& event)
{
    const auto request = amf::record<Request>(event.args.value(0));
    const auto answer = amf::record<Answer>(event.result);
    if (request && answer && !answer->IsError)
        return runCommander(app::LoginActions::LOGIN_SUCCESS, request, answer);
    const QVariant message = amf::member(event.result, "ResponseMessage");
    fail(event.args, app::ErrorTypeEnum::ONLINE_LOGIN_ERROR,
         message.isValid() ? QVariantMap{{"message", amf::toText(message)}} : QVariant());
}

void OnlineLoginAuthenticationService::onMobileFastLoginFaultHandler(const app::FrameworkFaultEvent& fault)
{
    fail(fault.args, {}, {});
}

void OnlineLoginAuthenticationService::fail(const QVariantList& arguments, const QString& code,
                                            const QVariant& detail)
{
    using app::LoginActions::LOGIN_FAILED;
    if (const auto request = amf::record<Request>(arguments.value(0)))
        runCommander(LOGIN_FAILED, code, request->IsReActivate, request->Username, detail);
    else
        runCommander(LOGIN_FAILED);
}

} // namespace login
