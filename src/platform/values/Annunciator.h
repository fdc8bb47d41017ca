#pragma once

#include <QObject>

namespace values {

// Turns messages into events that carry the time: those of the trace, and what activities say.
class Annunciator : public QObject
{
    Q_OBJECT

public:
    static Annunciator& instance();

    void annunciate(const QString& message, bool isTrace = false);

signals:
    // The message begins with the local time, as in "09:05:07 message".
    void annunciated(const QString& message, bool isTrace);
};

} // namespace values
