/*
 * Takes an SSOLoginView through single sign-on in a browser without windows. SingleSignOn opens
 * the sign-in page; the tests then navigate that page as a school would and compare the actions
 * heard, their order and the addresses visited. Some of the work is posted to the event loop, so
 * several results are awaited and not read at once. The address builder and the token search are
 * also tested alone, from tables.
 */
#include "app/actions/SharedActions.h"
#include "app/actions/WebBrowserActions.h"
#include "login/sso/SSOLoginView.h"
#include "platform/web/SilentBrowser.h"
#include "support/ManualClock.h"
#include "webview/BridgeMessage.h"

#include <QTest>

using login::SSOLoginView;

static const QString SignInPage = "https://id.school/in";

// A sign-in page in a browser without windows.
struct SingleSignOn
{
    web::SilentBrowser browser;
    values::ManualClock clock;
    app::Commander bus;
    QStringList heard;
    QStringList visited; // addresses without what follows the question mark
    // Declared last and so destroyed first, while the browser, the clock and the bus it was given
    // still exist.
    std::unique_ptr<SSOLoginView> view;

    explicit SingleSignOn(bool keepSignedIn = false)
    {
        using namespace app::WebBrowserActions;
        for (const QString& name : {SHOW_BROWSER_BG.name(), app::SharedActions::LOGIN_WITH_TOKEN.name()}) {
            bus.registerAction(name, app::Host(this), app::Handler([this, name](const QVariantList& given) {
                                   QStringList texts{name};
                                   for (const QVariant& argument : given)
                                       texts << argument.toString();
                                   heard << texts.join(' ');
                               }));
        }
        // The pattern looks behind itself for "token=", so the match begins after the equals sign.
        const QVariantMap settings{
            {"ButtonList",
             QVariantList{QVariantMap{{"url", SignInPage}, {"signOut", "https://id.school/out"}}}},
            {"TokenKeyStart", "(?<=token=).+"}};
        view = std::make_unique<SSOLoginView>(browser, clock, bus, settings, keepSignedIn);
        // The page exists as soon as the view is constructed. Connecting before load() puts the
        // sign-in page itself first in visited.
        QObject::connect(&page(), &web::View::addressChanged, &page(),
                         [this](const QUrl& address) { visited << address.toString(QUrl::RemoveQuery); });
        view->createSSOWebView({10, 20, 300, 200});
        view->load(SignInPage);
        QCoreApplication::processEvents();
    }

    // The entry in the browser's list becomes null once the page is deleted, so this may be called
    // only while the page lives.
    web::SilentView& page() { return *browser.views.first(); }
};

class SSOLoginTest : public QObject
{
    Q_OBJECT
private slots:
    void addresses_data();
    void addresses();
    void tokens_data();
    void tokens();
    void tokenSignsInAndOut();
    void sleepingSignOutHoldsUpNobody();
    void keptSignInIsNotSignedOut();
    void closedByTheStudent();
    void pageCalls();
};

// Both parameters are added where they are missing, and a value that is already there is left
// alone: keepSignIn=x stays although the test passes false, and timestamp=1 stays although it
// passes 7.
void SSOLoginTest::addresses_data()
{
    QTest::addColumn<QString>("url");
    QTest::addColumn<QString>("address");
    QTest::newRow("plain") << "https://id/in"
                           << "https://id/in?keepSignIn=false&timestamp=7";
    QTest::newRow("asks") << "https://id/in?keepSignIn=x"
                          << "https://id/in?keepSignIn=x&timestamp=7";
    QTest::newRow("complete") << "https://id/in?keepSignIn=x&timestamp=1"
                              << "https://id/in?keepSignIn=x&timestamp=1";
}

void SSOLoginTest::addresses()
{
    QFETCH(QString, url);
    QTEST(login::signInAddress(url, false, 7), "address");
}

// An empty token stands for "nothing found", whatever the cause: no match, an empty match, a
// pattern that cannot be used or an address that does not qualify.
void SSOLoginTest::tokens_data()
{
    QTest::addColumn<QString>("pattern");
    QTest::addColumn<QString>("address");
    QTest::addColumn<QString>("token");
    const QString usual = "(?<=token=).+";
    // The pattern alone would run on to the end, "ab/c&d=e"; the search has to stop at the next
    // parameter.
    QTest::newRow("to the next parameter") << usual << "https://a/?token=ab/c&d=e"
                                           << "ab/c";
    // The case of the key does not matter, and the escapes stay as they are in the address.
    QTest::newRow("space") << usual << "https://a/?TOKEN=a%20b"
                           << "a%20b";
    QTest::newRow("any code") << usual << "https://a/?token=%u0107%E9%3D"
                              << "%u0107%E9%3D";
    QTest::newRow("none") << usual << "https://a/?tok=1"
                          << "";
    QTest::newRow("empty") << "(?<=token=)[^&]*"
                           << "https://a/?token=&x=1"
                           << "";
    // The match is the separator itself, and nothing is left once the text is cut there.
    QTest::newRow("only the separator") << "&"
                                        << "https://a/?token=1&x=1"
                                        << "";
    // A token that came over plain http is refused, except from the machine itself, as the next
    // row shows.
    QTest::newRow("read on the way") << usual << "http://a/?token=abc"
                                     << "";
    QTest::newRow("the school's own") << usual << "http://127.0.0.1:80/?token=abc"
                                      << "abc";
    QTest::newRow("broken pattern") << "(token"
                                    << "https://a/?token=abc"
                                    << "";
    // Sixty letters can be split into groups in 2 to the power of 59 ways, and the "!" makes each
    // of them fail. The search has to give up and report no token.
    QTest::newRow("endless pattern") << "(a+)+$"
                                     << "https://a/?token=" + QString(60, 'a') + "!"
                                     << "";
}

void SSOLoginTest::tokens()
{
    QFETCH(QString, pattern);
    QFETCH(QString, address);
    QTEST(login::TokenSearch(pattern).find(QUrl(address)), "token");
}

void SSOLoginTest::tokenSignsInAndOut()
{
    SingleSignOn sso;
    QVERIFY(sso.page().isPrivate && sso.page().isConfidential && sso.page().followsNewWindows);
    QVERIFY(sso.page().isVisible);
    QCOMPARE(sso.page().rectangle, QRectF(10, 20, 300, 200));
    // An address without a token is part of the way and causes no action.
    sso.page().navigate(QUrl("https://id.school/second"));
    QVERIFY(sso.heard.isEmpty());
    sso.page().navigate(QUrl("https://app.school/?token=abc&more=1"));
    // The order matters: first the frame goes while the panels wait, then the token is handed
    // over, and the panels are released last, after the sign-out.
    QTRY_COMPARE(sso.heard, (QStringList{"SHOW_BROWSER_BG false false", "LOGIN_WITH_TOKEN abc",
                                         "SHOW_BROWSER_BG false true"}));
    // The token has already ended the session, so there is nothing left to close.
    QVERIFY(!sso.view->cleanUp());
    QTRY_VERIFY(!sso.browser.views.first());
    const QString signOut = "https://id.school/out";
    // The address with the token is missing here because it is taken before the page goes there.
    // The sign-out page is expected twice.
    QCOMPARE(sso.visited, (QStringList{SignInPage, "https://id.school/second", signOut, signOut}));
}

void SSOLoginTest::sleepingSignOutHoldsUpNobody()
{
    SingleSignOn sso;
    sso.page().navigate(QUrl("https://app.school/?token=abc"));
    // Delivers just the events posted to the view, so that the page can be stopped before the
    // sign-out has loaded.
    QCoreApplication::sendPostedEvents(sso.view.get());
    sso.page().stop(); // the sign-out page never comes
    QCoreApplication::processEvents();
    QCOMPARE(sso.heard.last(), "LOGIN_WITH_TOKEN abc");
    // The panels are released after 15'000 at the latest, even if the sign-out page never answers.
    sso.clock.advance(15'000);
    QCOMPARE(sso.heard.last(), "SHOW_BROWSER_BG false true");
}

void SSOLoginTest::keptSignInIsNotSignedOut()
{
    SingleSignOn sso(true);
    QVERIFY(!sso.page().isPrivate);
    QVERIFY(sso.page().address().toString().contains("keepSignIn=true"));
    sso.page().navigate(QUrl("https://app.school/?token=abc"));
    // Nothing is signed out, so there is nothing to wait for: the panels are released at once,
    // even before the token is handed over.
    QTRY_COMPARE(sso.heard, (QStringList{"SHOW_BROWSER_BG false true", "LOGIN_WITH_TOKEN abc"}));
}

void SSOLoginTest::closedByTheStudent()
{
    SingleSignOn sso;
    QVERIFY(sso.view->cleanUp());
    // The first call closes the open page and says so; the second finds nothing open and must not
    // report the closing again.
    QVERIFY(!sso.view->cleanUp());
    QCOMPARE(sso.heard, QStringList{"SHOW_BROWSER_BG false true"});
    // The provider is told, out of sight, also when the view is gone.
    sso.view.reset();
    QVERIFY(!sso.page().isVisible);
    // The page outlives the view until the sign-out is done and is then deleted.
    QTRY_VERIFY(!sso.browser.views.first());
    QCOMPARE(sso.visited.last(), "https://id.school/out");
}

void SSOLoginTest::pageCalls()
{
    // Wraps a call in the form a page uses: the encoded message follows a prefix in an address,
    // and navigating there delivers it.
    const auto call = [](SingleSignOn& sso, const QString& method, const QString& argument = {}) {
        const webview::BridgeMessage message{method, {argument}};
        sso.page().navigate(QUrl("vevev:[SWVData]" + QString::fromLatin1(message.encoded())));
    };
    SingleSignOn sso(true);
    // Comes before addCallbacks() and must stay unheard, as must the call with an empty token
    // below. Of the three calls just "abc" counts.
    call(sso, "userToken", "unheard");
    sso.view->addCallbacks();
    call(sso, "userToken");
    call(sso, "userToken", "abc");
    QTRY_COMPARE(sso.heard, (QStringList{"SHOW_BROWSER_BG false true", "LOGIN_WITH_TOKEN abc"}));

    SingleSignOn closing(true);
    closing.view->addCallbacks();
    call(closing, "exit");
    // The page's "exit" has closed the view already, so cleanUp() reports false.
    QVERIFY(!closing.view->cleanUp());
}

QTEST_MAIN(SSOLoginTest)
#include "SSOLoginTest.moc"
