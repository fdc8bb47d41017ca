#pragma once

#include "app/communication/util/ComponentBaseClass.h"

namespace app {

// Passes events from the bus on to the analytics service, each with the flag "isQA".
class UsageReportManager : public ComponentBaseClass
{
public:
    void setIsQAEvnironment(bool isQA) { m_isQA = isQA; }

    // Ends the timed events that are still running. Stays on the bus.
    void cleanUp() override;

protected:
    void registerLocalCommanderActions(Commander& commander) override;

private:
    void logError(const QString& eventName, const QVariant& detail);
    void logUsage(const QString& eventName, const QVariantMap& parameters);
    void logPeriod(const QString& eventName, bool start, const QVariantMap& parameters);
    QVariantMap withFlag(QVariantMap parameters) const;

    bool m_isQA = false;
    // Whether each timed event was last started or ended.
    QMap<QString, bool> m_periods;
};

} // namespace app
