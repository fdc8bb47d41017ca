/*
 * Sets up a login controller on a temporary folder, a manual clock and a scripted network, and
 * writes down what it runs on the bus. A test fills the view and runs an action; the requests wait
 * in the network until deliver answers them in order, sign-ins from answer and nearly all others
 * from configuration. What follows comes back over the bus as lines in heard. Offline password
 * checks run on another thread, so those attempts have to be waited for and not just delivered.
 */
#pragma once

#include "app/Orvendel/Records.h"
#include "app/actions/LoginActions.h"
#include "app/actions/SharedActions.h"
#include "app/communication/RemoteService.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "app/models/MainConfigModel.h"
#include "login/LoginViewController.h"
#include "platform/amf/Packet.h"
#include "preferences/DataPreferenceManager.h"
#include "preferences/OfflineFileManager.h"
#include "support/FakeDevice.h"
#include "support/ManualClock.h"
#include "support/ScriptedNetwork.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QTemporaryDir>
#include <QTest>

// A login screen made of plain members.
struct PlainLoginView : login::ILoginView
{
    QString userName, password;
    bool isOnScreen = true;
    bool areFieldsEnabled = true;
    bool hasOnlineButton = false;
    // These two start as true, so a test that finds false knows that the controller has switched
    // them off.
    bool hasTerms = true;
    bool hasTrial = true;
    QStringList offlineUsers;
    int ssoButtons = 0;
    QString serviceName, serviceUrl; // what a tester has chosen

    void setCommander(app::Commander*) override {}
    bool isShown() const override { return isOnScreen; }
    void enableLoginFields(bool enable) override { areFieldsEnabled = enable; }
    void enableOnlineButton(bool hasInternet) override { hasOnlineButton = hasInternet; }
    // Just the name is trimmed. A password may begin or end with a blank and is passed on as it
    // is.
    QString usernameInputData() const override { return userName.trimmed(); }
    void setUsernameInputData(const QString& name) override { userName = name; }
    QString passwordInputData() const override { return password; }
    void setPasswordInputData(const QString& given) override { password = given; }
    void setKeepSignInData(bool) override {}
    void setOfflineUserList(const QStringList& names) override { offlineUsers = names; }
    void initSSOButtons(const QVariantMap& settings) override
    {
        // Only the number of buttons is kept; settings without a list count as none.
        ssoButtons = int(settings.value("ButtonList").toList().size());
    }
    void enableTermsAndConditions(bool enable) override { hasTerms = enable; }
    void enableHomeTrialButton(bool enable) override { hasTrial = enable; }
    void showTermsAndConditions() override {}
    bool termsConditionsBack() override { return false; }
    void showLoginPanel(bool) override {}
    void createSelectServicesPanel(const QVariantList&) override {}
    void updateSelectServicesPanel(bool, const QString&) override {}
    QString selectedServiceName() const override { return serviceName; }
    QString selectedServiceUrl() const override { return serviceUrl; }
    void setEntryPointInputData(const QString&) override {}
    QString htmlPageLink() const override { return {}; }
    void setHtmlPageLink(const QString&) override {}
    bool isHTMLEnabled() const override { return false; }
};

// The login controller on a device of its own, with services that answer as told.
class LoginFixture
{
public:
    using Answer = app::wire::MobileFastLoginResponse;

    // Members are built in this order and destroyed in reverse. Those that others refer to come
    // first, and the controller comes after all it is given, so it is gone before the network, the
    // bus and the view are.
    values::ManualClock clock;
    QTemporaryDir folder;
    FakeDevice device;
    preferences::OfflineFileManager files{folder.path() + '/', "Veltrano/"};
    ScriptedNetwork network;
    app::RemoteService remote{network, clock, folder.path() + '/'};
    app::Commander bus;
    app::MainConfigModel model{device::Settings(QJsonObject{{"liveEntryPoint", "https://entry"}}),
                               folder.path() + '/'};
    PlainLoginView view;
    // Built in the constructor's body, since the model must have its commander and device
    // preferences first. A test may drop it early to have pending data written.
    std::unique_ptr<login::LoginViewController> controller;
    // What was run on the bus, as "NAME argument, argument".
    QStringList heard;
    // What the services say to the next calls.
    QVariantMap configuration{{"Shared.AuthenticationServicePathUrl", "https://login/"},
                              {"Shared.WrenfoldServicePathUrl", "https://main/"},
                              {"Shared.QuorraResultsServicePathUrl", "https://results/"}};
    std::shared_ptr<Answer> answer = accepted();

    LoginFixture()
    {
        app::wire::registerRecords();
        // The handlers are in place before the controller exists, so nothing it runs at startup
        // goes unheard.
        listen();
        model.setCommander(&bus);
        model.setDevicePref(std::make_shared<preferences::DataPreferenceManager>(files));
        controller = std::make_unique<login::LoginViewController>(
            view, bus,
            login::LoginViewController::Surroundings{remote, network, files, clock, device,
                                                     model.testSettings, 1000},
            model.loginConfig());
        // Answers what the controller asks for at startup and then forgets the lines, so a test
        // hears just what it causes itself.
        deliver();
        heard.clear();
    }

    // By default one student profile without error, which is let in. An empty list with error code
    // 1 stands for a wrong password. A new object is made each time, so a test may change its
    // answer freely.
    static std::shared_ptr<Answer> accepted(const QList<int>& profiles = {1}, int errorCode = 0)
    {
        auto result = std::make_shared<Answer>();
        result->AuthToken = "token";
        result->ErrorCode = errorCode;
        for (const int type : profiles) {
            result->ProfileList.append(std::make_shared<app::wire::Profile>());
            result->ProfileList.last()->UserProfileTypeEnum = type;
        }
        return result;
    }

    void type(const QString& userName, const QString& password)
    {
        view.userName = userName;
        view.password = password;
    }

    // Answers all requests, and those that the answers lead to.
    void deliver()
    {
        // The size is read anew in each round because an answer can lead to further requests. The
        // mark stays where the loop ends, so a later call does not answer anything twice.
        for (; m_answered < network.requests.size(); ++m_answered)
            network.answer(m_answered, outcome(network.requests[m_answered]));
    }

    // The same, when the test has answered those before itself.
    void deliverFrom(qsizetype index)
    {
        // Needed after a test has called the network's answer itself, which leaves the mark
        // behind.
        m_answered = index;
        deliver();
    }

    void signInOnline(const QString& userName, const QString& password)
    {
        type(userName, password);
        bus.run(app::LoginActions::ONLINE_LOGIN_CLICKED);
        deliver();
        // The student area keeps a file for each student.
        model.setUserName(userName.toLower());
        // The name is set first and in lower case, so Ann's file is ann.pref, while displayName
        // keeps the typed form. This also happens when the sign-in was refused.
        model.setUserPref(std::make_shared<preferences::DataPreferenceManager>(files));
        model.userPref()->setPreference("displayName", userName);
    }

    // What is heard of an attempt whose password is checked on a thread of its own.
    QStringList signInOffline(const QString& userName, const QString& password, bool skipChecks = false)
    {
        type(userName, password);
        // Cleared before the action runs, so the returned lines belong to this attempt alone.
        heard.clear();
        bus.run(app::LoginActions::OFFLINE_LOGIN_CLICKED, skipChecks);
        return outcomes();
    }

    QStringList relogin(const QString& userName, const QString& password)
    {
        heard.clear();
        bus.run(app::LoginActions::RELOGIN_CLICKED, userName, password);
        // An online session is decided by the service's answer, an offline one by the check on the
        // thread. Delivering and then waiting covers both.
        deliver();
        return outcomes();
    }

    // Waits until the attempt has ended one way or the other.
    QStringList outcomes()
    {
        // Just these four actions end an attempt; lines such as SWITCH_TO_OFFLINE may come
        // earlier. If none arrives within a minute, the lines so far are returned and the test's
        // comparison fails on them.
        const auto isOver = [&] {
            return !heard
                        .filter(QRegularExpression("^(LOGIN_SUCCESS_HANDLER|LOGIN_ERROR_HANDLER|LOG_OFF|"
                                                   "SHOW_RELOGIN)"))
                        .isEmpty();
        };
        (void)QTest::qWaitFor(isOver, 60'000);
        return heard;
    }

private:
    void listen()
    {
        using namespace app::LoginActions;
        using namespace app::SharedActions;
        // Just these actions are recorded. A test that expects another one needs its name added
        // here.
        for (const QString& name :
             {UPDATE_CONFIG.name(), SWITCH_TO_OFFLINE.name(), STORE_LOGIN_USER_DATA.name(),
              STORE_LOGIN_DEFAULT_USERNAME.name(), CLEAR_DEFAULTUSER_LOGIN_INFO.name(),
              LOGIN_SUCCESS_HANDLER.name(), LOGIN_ERROR_HANDLER.name(), SHOW_RELOGIN.name(), LOG_OFF.name(),
              REENABLE_LOGIN_TEXTINPUT.name(), QString("LOW_STORAGE_SPACE")}) {
            bus.registerAction(name, app::Host(this), app::Handler([this, name](const QVariantList& given) {
                                   QStringList texts;
                                   for (const QVariant& argument : given)
                                       texts << textOf(argument);
                                   // Missing arguments are cut at the end but kept in the middle,
                                   // as in "true, ann, -, false", so the positions stay readable.
                                   while (!texts.isEmpty() && texts.last() == u"-")
                                       texts.removeLast();
                                   // Trimming removes the blank after the name when no arguments
                                   // are left, so the line is plain LOG_OFF.
                                   heard << (name + ' ' + texts.join(", ")).trimmed();
                               }));
        }
    }

    static QString textOf(const QVariant& argument)
    {
        if (amf::isNone(argument))
            return "-";
        // A map is shown by the value of its smallest key, so it must not be empty.
        if (argument.typeId() == QMetaType::QVariantMap)
            return argument.toMap().first().toString();
        // Objects without a text form, such as the configuration, become a mark that shows just
        // their presence.
        return argument.canConvert<QString>() ? argument.toString() : "…";
    }

    net::Outcome outcome(const net::Request& request)
    {
        // Sign-ins are told apart by the path alone, so the host in the configuration can be
        // anything.
        if (request.url.path().endsWith("Gateway.aspx")) {
            const auto packet = amf::readPacket(request.body);
            amf::Packet reply;
            reply.messages << amf::resultOf(packet->messages.first(), amf::toValue(answer));
            return net::Answer{.body = amf::writePacket(reply)};
        }
        // A test picks this host in an address to have that one service fail.
        if (request.url.host() == "missing")
            return tl::unexpected(net::statusFailure(404));
        // Everything else gets the current configuration as a list of keys and values, read when
        // the answer is given. Changes to the map therefore count even for requests already sent.
        QJsonArray values;
        for (auto value = configuration.begin(); value != configuration.end(); ++value)
            values << QJsonObject{{"Key", value.key()}, {"Value", value->toString()}};
        const QJsonObject body{{"d", QJsonObject{{"Configurations", values}}}};
        return net::Answer{.body = QJsonDocument(body).toJson()};
    }

    // Index of the first request that deliver has not answered yet.
    qsizetype m_answered = 0;
};
