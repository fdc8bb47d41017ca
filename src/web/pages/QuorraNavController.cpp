/*
 * Runs the live match as one embedded page, driven by commander actions. Showing it works out the
 * page address, switches the shell to the match and creates the view on first use; later shows
 * load the new address into the same view. Activation, back and token changes are handed to that
 * view and do nothing while there is none. Leaving is a matter of shell actions alone, whereas a
 * reset takes the view away, so that the next show builds another.
 */
#include "web/pages/QuorraNavController.h"

#include "app/actions/HeaderActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/actions/WebActions.h"
#include "app/communication/EndpointEnum.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "app/models/ViewTypeEnum.h"
#include "web/pages/QuorraParentActionEnum.h"

#include <cmath>

namespace webpages {

using namespace QuorraParentActionEnum;
namespace Shared = app::SharedActions;
namespace Web = app::WebActions;

QuorraNavController::QuorraNavController(app::MainConfigModel& config, web::Browser& browser,
                                         const display::DisplayObject& applicationView)
    : m_config(config)
    , m_browser(browser)
    , m_applicationView(applicationView)
{
}

void QuorraNavController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = QuorraNavController;
    commander.registerAction(APPENDUSERPOINTS, this, &This::appendPoints);
    commander.registerAction(BACKTOSTUDENT, this, &This::backToStudent);
    commander.registerAction(Shared::UPDATE_USER_TOKEN, this, &This::updateUserToken);
    commander.registerAction(Shared::QUORRA_BACK_HANDLER, this, &This::back);
    commander.registerAction(Web::EXIT_QUORRA, this, &This::exit);
    commander.registerAction(Web::SHOW_QUORRA, this, &This::show);
    commander.registerAction(Web::ACTIVATE_QUORRA, this, &This::activate);
    commander.registerAction(Web::RESET_QUORRA, this, &This::reset);
}

void QuorraNavController::show(int classId, double width, double height)
{
    // Asked first, so that without a configured page nothing of the shell has been hidden or
    // switched yet.
    const QString address = pageAddress(classId);
    if (address.isEmpty())
        return;
    runCommander(Web::HIDE_CONCEPT_SEARCH);
    runCommander(Shared::SHOW_THEME, false);
    runCommander(app::StudentAreaActions::CHANGE_SELECTED_VIEW, app::ViewTypeEnum::QUORRA);
    // A view that is still there keeps the size of its first show. A new width and height count
    // only after a reset.
    if (!m_view) {
        m_view = std::make_unique<HtmlQuorraView>(m_browser.makeStudentView(), m_applicationView,
                                                  QSizeF(std::floor(width), std::floor(height)));
        m_view->setCommander(commander());
    }
    // Class and token are set before the load; childConfiguration later reads the class back from
    // the view.
    m_view->setClassId(classId);
    m_view->setUserToken(m_config.userToken());
    m_view->loadURL(address);
}

// Holds the session's token: never to be logged.
QString QuorraNavController::pageAddress(int classId) const
{
    const QString page = m_config.htmlQuorraUrl();
    if (page.isEmpty())
        return {};
    // The same characters stay plain as with JavaScript's encodeURIComponent. A "&", "+" or "=" in
    // the token is escaped and so cannot split the query.
    QStringList parameters{"userToken=" +
                           QString::fromLatin1(QUrl::toPercentEncoding(m_config.userToken(), "!*'()"))};
    const QString environment = m_config.environment();
    // Case is ignored only in the comparison: "Live" adds no parameter, while "Test" is passed on
    // as "env=Test".
    if (!QStringList{"veltrano", "live"}.contains(environment.toLower()))
        parameters << "env=" + environment;
    parameters << "classId=" + QString::number(classId) << "isMobile=true";
    return page + '?' + parameters.join('&');
}

QVariantMap QuorraNavController::childConfiguration() const
{
    const app::ConfigurationPointer configuration = m_config.mobileEntryConfig();
    if (!configuration)
        return {};
    // Here the token goes in as it is, without the escaping that the address needs.
    configuration->setField("userToken", m_config.userToken());
    // 0 stands for the class as long as no match is open.
    configuration->setField("classId", m_view ? m_view->classId() : 0);
    configuration->setField("env", m_config.environment());
    configuration->setField("isMobile", true);
    return configuration->toJson();
}

QVariantList QuorraNavController::childEndpoints() const
{
    namespace Key = app::ConfigurationKeyEnum;
    namespace Name = app::EndpointEnum;
    QVariantList endpoints;
    // Two of the names share one key and therefore get the same address.
    for (const auto& [name, key] :
         {std::pair{Name::QUORRA_FINALIS_SERVICE_NAMESPACE, Key::QUORRARESULTSSERVICEPATHURL},
          {Name::QUORRA_USERPROFILE_SERVICE_NAMESPACE, Key::QUORRARESULTSSERVICEPATHURL},
          {Name::EVENTSTATS_SERVICE_NAMESPACE, Key::EVENTSTATSSERVICEPATHURL},
          {Name::FEED_ENDPOINT, Key::LIVEFEEDSERVICEPATHURL}})
        endpoints << QVariantMap{{"name", name}, {"value", m_config.getServiceEndPointUrl(key)}};
    return endpoints;
}

// A nested call finds m_view null and ends at once. The old view lives until the end of the if,
// after its own reset has returned.
void QuorraNavController::reset()
{
    // Taken out first: what it runs may lead here again.
    if (const auto view = std::move(m_view))
        view->reset();
}

// Leaves m_view in place; only reset, by its action or from cleanUp, takes it away.
void QuorraNavController::exit()
{
    runCommander(EXIT_TO_SPLASH);
    runCommander(Shared::SWITCH_VIEW, app::ViewTypeEnum::COURSE);
    runCommander(app::HeaderActions::SHOW_HEADER);
}

void QuorraNavController::activate(bool active)
{
    if (!m_view)
        return;
    if (active)
        m_view->activated();
    else
        m_view->deactivated();
}

void QuorraNavController::back()
{
    if (m_view)
        m_view->back();
}

// By the action's declaration refresh is true unless the sender says otherwise.
void QuorraNavController::backToStudent(bool refresh)
{
    runCommander(Shared::SWITCH_VIEW, app::ViewTypeEnum::COURSE);
    if (refresh)
        runCommander(Shared::CLOSE_QUORRA_WITH_REFRESH);
}

void QuorraNavController::appendPoints(const QVariant&, double points)
{
    runCommander(Shared::APPEND_WEEKLY_POINT, points);
}

// Without a view nothing needs keeping, since show takes the token from the configuration.
void QuorraNavController::updateUserToken(const QString& token)
{
    if (m_view)
        m_view->setUserToken(token);
}

void QuorraNavController::cleanUp()
{
    // Before the base class cleans up, because the view was given the commander and may still run
    // actions during its reset.
    reset();
    ComponentBaseClass::cleanUp();
}

} // namespace webpages
