/*
 * Tests how configuration travels from the services to the model and on to its stores and service
 * settings. ConfigService sends requests through a scripted network, and its outcomes arrive as
 * actions on the bus, where test handlers note them. The model tests run update actions on the
 * same bus or call setters, then read back stores, paths, menu buttons and named settings. Static
 * state in RemoteSingleton and LogMessage outlives a test, so init() and cleanup() reset it around
 * each one.
 */
#include "app/actions/SharedActions.h"
#include "app/communication/RemoteService.h"
#include "app/communication/RemoteSingleton.h"
#include "app/logging/LogMessage.h"
#include "app/models/ConfigService.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "app/models/MainConfigModel.h"
#include "app/models/Product.h"
#include "preferences/DataPreferenceManager.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "preferences/OfflineFileManager.h"
#include "support/ManualClock.h"
#include "support/ScriptedNetwork.h"

#include <QtTest>

using namespace app;
namespace Key = preferences::DevicePreferenceKeyEnum;

// The configuration model with a store of its own, and the service that fills it.
class ConfigurationTest : public QObject
{
    Q_OBJECT

private slots:
    void init();
    // The flag is static and would otherwise carry over into the next test or row.
    void cleanup() { LogMessage::qaEnvironment = false; }

    void overlappingRequestsKeepTheirOutcomes();
    void failedConfigurationIsReported_data();
    void failedConfigurationIsReported();
    void entryPointsFillTheConfiguration();
    void ssoButtonsFollowTheList();

    void storageRootFollowsTheEnvironment_data();
    void storageRootFollowsTheEnvironment();
    void newUserNameEndsTheStore();
    void cleanUpForgetsTheStudent();
    void configurationReachesStoresAndServices();
    void menuItems_data();
    void menuItems();
    void settingsAreReadByName();
    void productsHaveNames();

private:
    // Each call makes a new manager over the same files, so a value kept by one store can be
    // looked for in the next.
    PreferencesPointer makeStore() { return std::make_shared<preferences::DataPreferenceManager>(*m_files); }
    ConfigurationPointer configuration(const QVariantMap& values);

    // Declared in order of dependence: destruction runs backwards, from the model to its bus, then
    // the files and last the folder that holds them.
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<preferences::OfflineFileManager> m_files;
    std::unique_ptr<Commander> m_bus;
    std::unique_ptr<MainConfigModel> m_model;
    values::ManualClock m_clock;
};

void ConfigurationTest::init()
{
    // Assigning a fresh object resets the shared instance; appId is static and is set separately.
    RemoteSingleton::instance() = RemoteSingleton();
    RemoteSingleton::appId = "Veltrano/";
    m_folder = std::make_unique<QTemporaryDir>();
    m_files = std::make_unique<preferences::OfflineFileManager>(m_folder->path() + '/', "Veltrano/");
    m_bus = std::make_unique<Commander>();
    // The live entry point is the sole device setting, and it later shows up as the default entry
    // point of the login settings.
    const device::Settings settings(QJsonObject{{"liveEntryPoint", "https://live/service"}});
    m_model = std::make_unique<MainConfigModel>(settings, m_folder->path() + '/');
    m_model->setCommander(m_bus.get());
    m_model->setDevicePref(makeStore());
}

// Builds a configuration as a service answer would leave it, with one field for each map entry.
ConfigurationPointer ConfigurationTest::configuration(const QVariantMap& values)
{
    const auto result = std::make_shared<ConfigurationVO>();
    for (auto value = values.begin(); value != values.end(); ++value)
        result->setField(value.key(), *value);
    return result;
}

void ConfigurationTest::overlappingRequestsKeepTheirOutcomes()
{
    ScriptedNetwork network;
    RemoteService framework(network, m_clock, m_folder->path() + '/');
    ConfigService service(framework, network, *m_bus);
    QStringList heard;
    for (const char* action : {"CONFIG_RETRIEVED", "GET_INITIAL_CONFIG", "GET_INITIAL_CONFIG_FAILED"}) {
        // The action name is captured by value, since one lambda is made per loop turn; the list
        // is shared by reference.
        m_bus->registerAction(action, Host(this), Handler([&heard, action](const QVariantList& arguments) {
                                  const auto values = arguments.at(0).value<ConfigurationPointer>();
                                  heard << action;
                                  // A failure carries no configuration, so the pointer is null and
                                  // the action name stands alone.
                                  if (values)
                                      heard << values->getField("ENTRY_POINT").toString()
                                            << values->getField("a").toString();
                              }));
    }
    // Two requests are open at once: the first names its own outcome actions, the second relies on
    // the defaults.
    service.GetConfigurations("http://one", {"a"}, {}, "GET_INITIAL_CONFIG", "GET_INITIAL_CONFIG_FAILED");
    service.GetConfigurations("http://two", {"a"});
    // The later request is answered first. Its result must carry its own address and the default
    // action, not those of the request still open.
    network.answer(1, net::Answer{.body = R"({"d": {"Configurations": [{"Key": "a", "Value": 5}]}})"});
    QCOMPARE(heard, (QStringList{"CONFIG_RETRIEVED", "http://two", "5"}));
    heard.clear();
    // The failure goes to the action named by the first request, although another request has
    // finished since.
    network.answer(0, tl::unexpected(net::statusFailure(500)));
    QCOMPARE(heard, QStringList{"GET_INITIAL_CONFIG_FAILED"});
}

void ConfigurationTest::failedConfigurationIsReported_data()
{
    QTest::addColumn<QStringList>("keys");
    QTest::addColumn<QByteArray>("body");
    QTest::addColumn<QStringList>("heard");
    // Without keys nothing is sent, and the failure goes to LOGIN_FAILED instead of the action
    // that the caller named.
    QTest::newRow("no keys") << QStringList{} << QByteArray() << QStringList{"LOGIN_FAILED ConfigFailed"};
    QTest::newRow("no list") << QStringList{"a"} << QByteArray(R"({"d": {}})")
                             << QStringList{"FAILED ConfigFailed"};
    // An empty list counts as success, so DONE comes first; the exception from its handler then
    // turns into a FAILED as well. DONE is followed by a bare space because a configuration has no
    // text form.
    QTest::newRow("empty list") << QStringList{"a"} << QByteArray(R"({"d": {"Configurations": []}})")
                                << QStringList{"DONE ", "FAILED ConfigFailed"}; // the handler of DONE throws
}

void ConfigurationTest::failedConfigurationIsReported()
{
    QFETCH(QStringList, keys);
    QFETCH(QByteArray, body);
    ScriptedNetwork network;
    RemoteService framework(network, m_clock, m_folder->path() + '/');
    ConfigService service(framework, network, *m_bus);
    QStringList heard;
    for (const char* action : {"LOGIN_FAILED", "DONE", "FAILED"}) {
        m_bus->registerAction(action, Host(this), Handler([&heard, action](const QVariantList& arguments) {
                                  // value(0) gives an invalid variant when there is no argument,
                                  // where at(0) would assert.
                                  heard << QString(action) + ' ' + arguments.value(0).toString();
                                  if (heard.last() == u"DONE ")
                                      throw std::runtime_error("The screen broke.");
                              }));
    }
    service.GetConfigurations("http://one", keys, {}, "DONE", "FAILED");
    // The row without keys sends no request, so there is nothing to answer.
    if (!network.requests.isEmpty())
        network.answer(0, net::Answer{.body = body});
    QTEST(heard, "heard");
}

void ConfigurationTest::entryPointsFillTheConfiguration()
{
    ScriptedNetwork network;
    RemoteService framework(network, m_clock, m_folder->path() + '/');
    ConfigService service(framework, network, *m_bus);
    ConfigurationPointer values;
    int failures = 0;
    // Keeps the pointer itself, which allows the later check that the very same object came back.
    m_bus->registerAction("CONFIG_RETRIEVED", Host(this), Handler([&](const QVariantList& arguments) {
                              values = arguments.at(0).value<ConfigurationPointer>();
                          }));
    m_bus->registerAction("LOGIN_FAILED", Host(this), Handler([&](const QVariantList&) { ++failures; }));
    service.GetEntryPoints("http://one");
    QCOMPARE(network.requests.at(0).url.toString(), "http://one/GetEntryPoints");
    // The body is compared as exact text, so the order of keys and the lack of spaces matter too.
    QCOMPARE(network.requests.at(0).body, R"({"request":{"AppId":"ipad"}})");
    network.answer(0, net::Answer{.body = R"({"d": {"WrenfoldJsonUri": "http://w/"}})"});
    QVERIFY(values);
    // The answer's WrenfoldJsonUri is stored under another key, the one the configuration uses for
    // that service.
    QCOMPARE(values->getField("Shared.WrenfoldServicePathUrl").toString(), "http://w/");
    QCOMPARE(values->getField("ENTRY_POINT").toString(), "http://one");
    service.GetEntryPoints("http://one");
    // An answer without the outer "d" object is a failure.
    network.answer(1, net::Answer{.body = "{}"});
    // An empty address fails at once and sends nothing, which is why the count is 2 here with two
    // requests made so far.
    service.GetEntryPoints({});
    QCOMPARE(failures, 2);

    const auto given = configuration({{"a", 5}});
    // This request, number 2, stays unanswered, but the configuration passed with it is what the
    // service goes on filling.
    service.GetConfigurations("http://one", {"a"}, given);
    service.GetEntryPoints("http://one");
    // Request 3 is the one for entry points. Its values are added to the given object, so field
    // "a" keeps its 5.
    network.answer(3, net::Answer{.body = R"({"d": {"WrenfoldJsonUri": "http://w/"}})"});
    QCOMPARE(values, given);
    QCOMPARE(given->getField("a").toInt(), 5);
    // Disposing empties the fields while the object itself can still be asked.
    given->dispose();
    QVERIFY(amf::isNone(given->getField("a")));
}

void ConfigurationTest::ssoButtonsFollowTheList()
{
    ScriptedNetwork network;
    RemoteService framework(network, m_clock, m_folder->path() + '/');
    ConfigService service(framework, network, *m_bus);
    QStringList shown;
    m_bus->registerAction("SHOW_SSO_BUTTONS", Host(this), Handler([&](const QVariantList& arguments) {
                              QStringList labels;
                              // The list of schools is nested in the first argument, and a missing
                              // label would show as empty text.
                              for (const QVariant& entry : arguments[0].toMap()["ButtonList"].toList())
                                  labels << entry.toMap()["label"].toString();
                              shown << labels.join(',');
                          }));
    // A list without schools takes away the buttons that were there; a wrong letter costs none.
    for (const char* body : {"<html>", "{}", R"({"ButtonList": [{"label": "Élan"}, {"label": "Hill"}]})",
                             R"({"ButtonList": []})", "{\"ButtonList\": [{\"label\": \"Sacr\xE9\"}]}"}) {
        // The same address is scripted anew in each turn, so each request gets the next body.
        network.script("http://sso", body);
        service.getSSOConfigs("http://sso");
        network.deliver();
    }
    // Five bodies give three entries: the page and the object without a list show nothing, while
    // an empty list is passed on. The lone byte E9 is not valid UTF-8 and still arrives as é.
    QCOMPARE(shown, QStringList({"Élan,Hill", "", "Sacré"}));
}

void ConfigurationTest::storageRootFollowsTheEnvironment_data()
{
    QTest::addColumn<QString>("versionLabel");
    QTest::addColumn<QString>("environment");
    QTest::addColumn<QString>("root");
    QTest::newRow("release") << "1.2.3"
                             << "STAGE"
                             << "Veltrano/";
    // A test build is told by "qa" in the label, in upper or lower case, and keeps its files under
    // the name of its environment.
    QTest::newRow("test build") << "1.2.3 qa"
                                << "STAGE"
                                << "STAGE/";
    QTest::newRow("test build, live") << "1.2.3 QA"
                                      << "LIVE"
                                      << "Veltrano/";
    // "aqua" contains "qa" and so counts as a test build, but an empty environment falls back to
    // the usual root.
    QTest::newRow("test build, none chosen") << "aqua"
                                             << ""
                                             << "Veltrano/";
}

void ConfigurationTest::storageRootFollowsTheEnvironment()
{
    QFETCH(QString, versionLabel);
    QFETCH(QString, environment);
    m_model->setVersionLabel(versionLabel);
    m_model->setRootPath(environment);
    QTEST(m_model->rootPath(), "root");
    // The remote layer builds its paths from the static appId, so both must change together.
    QCOMPARE(RemoteSingleton::appId, m_model->rootPath());
}

void ConfigurationTest::newUserNameEndsTheStore()
{
    m_model->setUserName("Ann");
    m_model->setUserPref(makeStore());
    // The write is put off, so dropping the store below must not lose the value.
    m_model->userPref()->setPreference("countryCode", "AU", preferences::IUserPreferences::Write::Later);
    // Setting the same name again keeps the store.
    m_model->setUserName("Ann");
    QCOMPARE(m_model->countryCode(), "AU");
    // Names are compared by letter case here, so this counts as another user and the store is let
    // go.
    m_model->setUserName("ANN");
    QVERIFY(!m_model->userPref());
    m_model->setUserPref(makeStore()); // the same file, whatever the letter case
    QCOMPARE(m_model->countryCode(), "AU");
    QVERIFY(!m_model->isSSO());
    // The user name "sso" by itself marks the single sign-on user.
    m_model->setUserName("sso");
    QVERIFY(m_model->isSSO());
}

void ConfigurationTest::cleanUpForgetsTheStudent()
{
    m_model->setUserName("Ann");
    m_model->setUserToken("token");
    m_model->setUserPref(makeStore());
    // Taken before the clean-up to show that a settings object already handed out loses its token
    // too.
    const auto courses = m_model->courseConfig();
    QCOMPARE(courses->authToken, "token");
    m_model->cleanUp();
    QVERIFY(m_model->userToken().isEmpty());
    QVERIFY(courses->authToken.isEmpty());
    QVERIFY(!m_model->userPref());
    // The device store and the user name belong to the device rather than to the session, so they
    // stay.
    QVERIFY(m_model->devicePref());
    QCOMPARE(m_model->userName(), "Ann");
    // run() returns false when nobody listens: the model has left the bus.
    QVERIFY(!m_bus->run(SharedActions::SWITCH_TO_OFFLINE, true));
}

void ConfigurationTest::configurationReachesStoresAndServices()
{
    // Both settings objects are fetched before the update, which must therefore reach them in
    // place.
    const auto courses = m_model->courseConfig();
    const auto synchronisation = m_model->syncConfig();
    QVERIFY(courses->serviceSetting().isEmpty());
    // Stored beforehand and absent from the update below, so it must be gone afterwards.
    m_model->devicePref()->setPreference(Key::BATCH_SIZE, "20");

    // The empty address is deliberate: a service without one gets no setting, so one setting is
    // expected from two addresses.
    m_bus->run(SharedActions::UPDATE_CONFIG,
               configuration({{ConfigurationKeyEnum::WRENFOLDSERVICEPATHURL, "https://main/"},
                              {ConfigurationKeyEnum::DUELRIXSTUDENTSERVICEURI, ""},
                              {ConfigurationKeyEnum::OFFLINETIMEOUT, "60000"}}));
    QCOMPARE(courses->serviceSetting().size(), 1);
    QCOMPARE(courses->serviceSetting().at(0).endPoint, "https://main/Gateway.aspx");
    QVERIFY(amf::isNone(courses->getSettingProperty("duelrixAlias")));
    QCOMPARE(synchronisation->curriculumEndpoint, "https://main/Gateway.aspx");
    QVERIFY(m_model->getServiceEndPointUrl(ConfigurationKeyEnum::DUELRIXSTUDENTSERVICEURI).isNull());
    // The timeout arrives as text and is read as a number.
    QCOMPARE(m_model->offlineTimeoutTime(), 60000.0);
    // What the services no longer say does not live on.
    QVERIFY(amf::isNone(m_model->devicePref()->getPreference(Key::BATCH_SIZE)));
}

static QVariantMap item(const QString& name, bool isEnabled = true)
{
    return {{"Name", name}, {"Url", "https://" + name}, {"IsEnabled", isEnabled}};
}

void ConfigurationTest::menuItems_data()
{
    QTest::addColumn<QString>("platform");
    QTest::addColumn<int>("density");
    QTest::addColumn<QVariantList>("items");
    QTest::addColumn<bool>("hasConceptSearch");
    QTest::addColumn<QString>("themeAssets");
    const QString android = "MobileThemeAssetsUrl_SAMSUNG", usual = "MobileThemeAssetsUrl",
                  dense = "MobileThemeAssetsUrl_Ipad_Retina";
    // Concept search needs both items, and a disabled one counts as absent, as the second list
    // shows.
    const QVariantList both{item("MobileConceptSearchAssetPath"), item("MobileConceptSearchDataFilePath")};
    const QVariantList half{item("MobileConceptSearchAssetPath"),
                            item("MobileConceptSearchDataFilePath", false)};
    QTest::newRow("concept search") << "SAMSUNG" << 160 << both << true << "";
    QTest::newRow("half of it") << "SAMSUNG" << 160 << half << false << "";
    // In the rows with two theme items the expected one comes first, so a later item must not
    // overwrite it.
    QTest::newRow("tablet") << "SAMSUNG" << 160 << QVariantList{item(android), item(usual)} << false
                            << "https://" + android;
    QTest::newRow("dense pictures first")
        << "IOS" << 320 << QVariantList{item(dense), item(usual)} << false << "https://" + dense;
    // A dense screen falls back to the usual pictures when there are no others.
    QTest::newRow("no dense pictures")
        << "IOS" << 320 << QVariantList{item(usual)} << false << "https://" + usual;
    QTest::newRow("usual screen") << "IOS" << 160 << QVariantList{item(usual), item(dense)} << false
                                  << "https://" + usual;
}

void ConfigurationTest::menuItems()
{
    QFETCH(QString, platform);
    QFETCH(int, density);
    QFETCH(QVariantList, items);
    QFETCH(bool, hasConceptSearch);
    // Platform and density must be set before the update, because they decide which theme item is
    // stored.
    m_model->device_platform = platform;
    m_model->applicationDPI = density;
    // Wrapped in a QVariant, the list travels as one argument after the offline flag.
    m_bus->run(SharedActions::UPDATE_MENU_ITEMS, false, QVariant(items));
    // Concept search adds a fifth button to the four that are there in either case.
    QCOMPARE(m_model->headerButtonList().size(), hasConceptSearch ? 5 : 4);
    QVERIFY(!m_model->headerButtonList().at(1)->isPopupView);
    QTEST(amf::toText(m_model->devicePref()->getPreference(Key::THEME_ASSETS_URL)), "themeAssets");

    // No items are passed, so the same number of buttons shows that the first update stored what
    // it needs. The button at index 1 now opens as a popup.
    m_bus->run(SharedActions::UPDATE_MENU_ITEMS, true); // offline: from what is stored
    QCOMPARE(m_model->headerButtonList().size(), hasConceptSearch ? 5 : 4);
    QVERIFY(m_model->headerButtonList().at(1)->isPopupView);
    QVERIFY(!m_model->isOffline()); // data that come late change nothing for a student at work
}

void ConfigurationTest::settingsAreReadByName()
{
    const auto login = m_model->loginConfig();
    QCOMPARE(login->getSettingProperty("alias"), "authenticationSerivce");
    QCOMPARE(login->getSettingProperty("defaultEntryPoint"), "https://live/service");
    // The named property yields the very store that the model holds, not a copy.
    QCOMPARE(login->getSettingProperty("devicePref").value<PreferencesPointer>(), m_model->devicePref());
    login->setSettingProperty("authEndpoint", "https://auth/Gateway.aspx");
    // The settings are asked for again, to show that a change made by name is kept by the model.
    QCOMPARE(m_model->loginConfig()->serviceSetting().at(0).endPoint, "https://auth/Gateway.aspx");

    // The course settings are not told of the change; the named property reads the device store
    // when asked.
    m_model->devicePref()->setPreference(Key::THEME_XML_URL, "https://themes");
    QCOMPARE(m_model->courseConfig()->getSettingProperty("themeXMLFile"), "https://themes");
}

void ConfigurationTest::productsHaveNames()
{
    QStringList names;
    // Id 0 and unknown products share the range with real ones; names exist for 1 to 4, though the
    // collection offers just two.
    for (int id = 0; id < 5; ++id)
        names << Product::getString(id);
    QCOMPARE(names.join(' '), "Unknown Veltrano Quorra Lettrova Glyphrun");
    QCOMPARE(Product::ProductTypeCollection().size(), 2);
}

QTEST_GUILESS_MAIN(ConfigurationTest)
#include "ConfigurationTest.moc"
