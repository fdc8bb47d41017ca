/*
 * Signs a student in at a sample school that the test itself holds, plays the school's match and
 * assessment pages in a real browser engine, and waits for the commands that the application's bus
 * then carries. The token fetched in initTestCase goes into both page addresses, so that step has
 * to come first. What the bus carries is gathered in m_heard, which the tests poll while the event
 * loop runs. The match is also checked against the points that the school itself has on record.
 */
#include "app/actions/SharedActions.h"
#include "demo/service/Service.h"
#include "platform/display/Group.h"
#include "platform/web/EngineBrowser.h"
#include "web/pages/HtmlAssessmentView.h"
#include "web/pages/HtmlQuorraView.h"

#include <QApplication>
#include <QTest>

using namespace webpages;

// The sample school's own pages in the real browser. With PICTURES=FOLDER in the environment it writes what
// they look like.
class SchoolPagesTest : public QObject
{
    Q_OBJECT

    service::Service m_school;
    QWidget m_window;
    std::unique_ptr<web::EngineBrowser> m_browser;
    display::Group m_view;
    app::Commander m_bus;
    // A command without arguments is noted with a trailing space, as in "backToStudent ", because
    // value(0) of an empty list gives an empty text.
    QStringList m_heard;
    QString m_token;

    // In what is run, answer() answers one question rightly.
    static void run(webview::WebViewBridge& bridge, const QString& script)
    {
        // A text such as "3 + 4 = ?" is cut to "3 + 4 " and evaluated to 7, which the loose ==
        // finds equal to a button's text "7".
        bridge.view().run(
            "function answer() {"
            "  [...document.querySelectorAll('#choices button')]"
            "    .find(b => eval(question.textContent.replace('= ?', '')) == b.textContent).click();"
            "}" +
            script);
    }
    void picture(web::View& view, const QString& name)
    {
        const QString folder = qEnvironmentVariable("PICTURES");
        if (folder.isEmpty())
            return;
        QTest::qWait(500);
        view.snapshot().save(folder + '/' + name + ".png");
    }

    int weeklyPoints()
    {
        int points = 0;
        // The lambda writes to a local variable, so visit() has to have run it before it returns.
        m_school.visit([&](service::School& school) {
            app::wire::RefreshDataRequest request;
            request.UserAuthToken = m_token;
            points = school.refreshData(request)->WeeklyStats->WeeklyPoints;
        });
        return points;
    }

private slots:
    void initTestCase()
    {
        QVERIFY2(m_school.problem().isEmpty(), qPrintable(m_school.problem()));
        m_school.visit([this](service::School& school) {
            app::wire::MobileFastLoginRequest student;
            student.Username = "mia";
            student.Password = "apple7";
            m_token = school.signIn(student)->AuthToken;
        });
        m_window.resize(1280, 752);
        m_window.show();
        m_browser = std::make_unique<web::EngineBrowser>(m_window);
        m_view.setSize(1280, 752);
        connect(&m_bus, &app::Commander::ran, this, [this](const QString& name, const QVariantList& given) {
            m_heard << name + ' ' + given.value(0).toString();
        });
    }

    void match_data()
    {
        QTest::addColumn<QString>("play");
        QTest::addColumn<int>("points");
        // The loop holds the page's thread, so it can end only if a click changes the choices at
        // once.
        QTest::newRow("all answered") << "while (document.querySelector('#choices button')) answer();" << 50;
        QTest::newRow("the robot arrives first")
            << "answer(); for (let i = 0; i < 5; ++i) robotMoves();" << 10;
    }

    void match()
    {
        QFETCH(QString, play);
        QFETCH(int, points);
        // Both rows share the list: a "backToStudent " left from the first would end the second's
        // last wait too early.
        m_heard.clear();
        // Points add up from row to row, so only the difference is compared.
        const int before = weeklyPoints();
        HtmlQuorraView match(m_browser->makePrivateView(), m_view, {1280, 752});
        match.setCommander(&m_bus);
        match.setClassId(201);
        match.loadURL(m_school.address() + "match?userToken=" + m_token);
        QTRY_VERIFY_WITH_TIMEOUT(match.isVisible(), 30'000);
        picture(match.bridge().view(), "match");
        run(match.bridge(), play);
        QTRY_VERIFY_WITH_TIMEOUT(m_heard.contains("APPEND_WEEKLY_POINT " + QString::number(points)), 30'000);
        // The class is read anew afterwards.
        QCOMPARE(weeklyPoints(), before + points);
        picture(match.bridge().view(), "match-end");
        match.back();
        QTRY_VERIFY_WITH_TIMEOUT(m_heard.contains("backToStudent "), 30'000);
    }

    void assessment()
    {
        HtmlAssessmentView view(m_browser->makePrivateView(), m_view);
        view.setCommander(&m_bus);
        int loads = 0;
        // Connected before the loading starts, so that the one load cannot be missed.
        connect(&view.bridge().view(), &web::View::loaded, this, [&] { ++loads; });
        view.loadAssessment({}, m_token, m_school.address() + "assessment/");
        QTRY_COMPARE_WITH_TIMEOUT(loads, 1, 30'000);
        picture(view.bridge().view(), "assessment");
        run(view.bridge(), "while (document.querySelector('#choices button')) answer();");
        // The way out opens when the school knows of the answers.
        view.bridge().view().run("setInterval(() => leave.click(), 20)");
        QTRY_VERIFY_WITH_TIMEOUT(m_heard.contains("REFRESH_CLASS_CLICK "), 30'000);
    }

    // The browser goes while m_window, on which it was made, still exists.
    void cleanupTestCase() { m_browser.reset(); }
};

int main(int count, char** arguments)
{
    // Qt WebEngine wants custom schemes registered before the application object is made.
    web::EngineBrowser::registerSchemes();
    QApplication application(count, arguments);
    SchoolPagesTest test;
    return QTest::qExec(&test, count, arguments);
}
#include "SchoolPagesTest.moc"
