/*
 * Signs in at the sample school through a real browser engine, once with a wrong password and once
 * with the right one, and checks that the token which reaches the bus belongs to a valid session.
 * The service, the browser and the view run together in one process, and the test waits for each
 * page before it fills in the form.
 */
#include "app/actions/SharedActions.h"
#include "demo/service/Service.h"
#include "login/sso/SSOLoginView.h"
#include "platform/web/EngineBrowser.h"

#include <QApplication>
#include <QJsonDocument>
#include <QTest>

// The sample school's own sign-in page in the real browser: the token arrives in a redirect.
class SchoolPageTest : public QObject
{
    Q_OBJECT
private slots:
    void formEndsInASession();
};

// Lets the test type into the page that the view makes for itself.
class WatchedBrowser : public web::EngineBrowser
{
public:
    using EngineBrowser::EngineBrowser;
    QPointer<web::View> page;

    // Remembers the page in a guarded pointer, which turns null when the page is deleted; the end
    // of the test waits for that.
    std::unique_ptr<web::View> makePrivateView() override
    {
        auto view = EngineBrowser::makePrivateView();
        page = view.get();
        return view;
    }
};

void SchoolPageTest::formEndsInASession()
{
    service::Service school;
    QWidget window;
    window.resize(800, 600);
    window.show();
    WatchedBrowser browser(window);
    values::SystemClock clock;
    app::Commander bus;
    QString token;
    bus.registerAction(app::SharedActions::LOGIN_WITH_TOKEN, app::Host(this),
                       [&](const QVariantList& given) { token = given.value(0).toString(); });
    const QVariantMap settings{{"TokenKeyStart", "(?<=[?&]token=)[^&]+"}};
    login::SSOLoginView view(browser, clock, bus, settings, false);
    int pages = 0;
    // Counts loaded pages: the form is the first, and the answer to the wrong password the second.
    connect(browser.page, &web::View::loaded, this, [&] { ++pages; });
    view.createSSOWebView({0, 0, 800, 600});
    view.load(school.address() + "signon/in");

    const auto signIn = [&](const QString& password) {
        browser.page->run("document.forms[0].name.value = 'mia';"
                          "document.forms[0].password.value = '" +
                          password + "'; document.forms[0].submit()");
    };
    // The script needs the form to be there, so it must not run before the page has loaded.
    QTRY_COMPARE_WITH_TIMEOUT(pages, 1, 30'000);
    signIn("wrong");
    QTRY_COMPARE_WITH_TIMEOUT(pages, 2, 30'000);
    QVERIFY(token.isEmpty());
    signIn("apple7");
    QTRY_VERIFY_WITH_TIMEOUT(!token.isEmpty(), 30'000);
    school.visit([&](service::School& known) { QCOMPARE(known.session(token), service::Session::Valid); });
    QTRY_VERIFY_WITH_TIMEOUT(!browser.page, 30'000);
}

int main(int count, char** arguments)
{
    // Schemes have to be registered before the application object exists, which is why the test
    // has its own main() and not the usual macro.
    web::EngineBrowser::registerSchemes();
    QApplication application(count, arguments);
    SchoolPageTest test;
    return QTest::qExec(&test, count, arguments);
}

#include "SchoolPageTest.moc"
