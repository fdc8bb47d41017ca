/*
 * Takes three analytics actions from the bus and forwards them to the current client, looked up
 * anew for each call. Errors become usage events; periods are tracked in m_periods so that repeats
 * can be dropped and open ones closed by cleanUp().
 */
#include "app/logging/UsageReportManager.h"

#include "app/actions/FlurryActions.h"
#include "app/logging/AnalyticsClient.h"

namespace app {

void UsageReportManager::registerLocalCommanderActions(Commander& commander)
{
    commander.registerAction(FlurryActions::LOG_ERROR, this, &UsageReportManager::logError);
    commander.registerAction(FlurryActions::LOG_USAGE, this, &UsageReportManager::logUsage);
    commander.registerAction(FlurryActions::LOG_PERIOD, this, &UsageReportManager::logPeriod);
}

QVariantMap UsageReportManager::withFlag(QVariantMap parameters) const
{
    // Replaces an "isQA" that the caller may have put in.
    parameters.insert("isQA", m_isQA);
    return parameters;
}

void UsageReportManager::logError(const QString& eventName, const QVariant& detail)
{
    // Plain text is wrapped as "errorMsg"; a detail that is neither text nor a map becomes an
    // empty map.
    const bool isText = detail.typeId() == QMetaType::QString;
    logUsage(eventName, isText ? QVariantMap{{"errorMsg", detail}} : detail.toMap());
}

void UsageReportManager::logUsage(const QString& eventName, const QVariantMap& parameters)
{
    AnalyticsClient::current().logEvent(eventName, withFlag(parameters));
}

void UsageReportManager::logPeriod(const QString& eventName, bool start, const QVariantMap& parameters)
{
    // A second start in a row without parameters is dropped, but one with parameters is sent
    // again. An end with no earlier start also goes through, as the name is not yet in the map.
    const bool isRepeated = m_periods.contains(eventName) && m_periods.value(eventName) == start;
    if (isRepeated && parameters.isEmpty())
        return;
    const QVariantMap details = withFlag(parameters);
    if (start)
        AnalyticsClient::current().startTimedEvent(eventName, details);
    else
        AnalyticsClient::current().endTimedEvent(eventName, details);
    m_periods.insert(eventName, start);
}

void UsageReportManager::cleanUp()
{
    // Emptying the map first means that a second call finds nothing to end.
    const auto periods = std::exchange(m_periods, {});
    for (auto period = periods.begin(); period != periods.end(); ++period) {
        if (*period)
            AnalyticsClient::current().endTimedEvent(period.key());
    }
}

} // namespace app
