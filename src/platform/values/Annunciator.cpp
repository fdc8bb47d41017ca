/*
 * Puts the local time before each message and emits it as a signal from one shared object.
 */
#include "platform/values/Annunciator.h"

#include <QTime>

namespace values {

Annunciator& Annunciator::instance()
{
    static Annunciator announcer;
    return announcer;
}

void Annunciator::annunciate(const QString& message, bool isTrace)
{
    emit annunciated(QTime::currentTime().toString(QStringLiteral("HH:mm:ss ")) + message, isTrace);
}

} // namespace values
