/*
 * Puts the time before each message and signals it through one shared instance to whoever is
 * connected.
 */
#include "app/util/Annunciator.h"

#include <QTime>

namespace app {

Annunciator& Annunciator::instance()
{
    static Annunciator announcer;
    return announcer;
}

void Annunciator::annunciate(const QString& message, bool isTrace)
{
    emit annunciated(QTime::currentTime().toString(QStringLiteral("HH:mm:ss ")) + message, isTrace);
}

} // namespace app
