/*
 * While tracing is enabled, passes each message to the Annunciator, marked as trace, and to Qt's
 * debug output.
 */
#include "app/util/Trace.h"

#include "app/util/Annunciator.h"

#include <QDebug>

namespace app::Trace {

void log(const QString& message)
{
    if (!traceEnable)
        return;
    Annunciator::instance().annunciate(message, true);
    qDebug().noquote() << message;
}

} // namespace app::Trace
