#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "app/logging/LogMessage.h"
#include "platform/values/Clock.h"

#include <QSet>

namespace app {

// The levelled log of QA builds: keeps the entries that testers read on screen, and writes them to "log.txt"
// when that is allowed. A level is silent until it is switched on.
class ErrorTracker : public QObject, public ComponentBaseClass
{
    Q_OBJECT

public:
    // Takes up the log's earlier content. The storage folder ends in "/".
    ErrorTracker(const QString& storageFolder, const values::Clock& clock);

    void setShown(LogLevel level, bool isShown);
    void setAllowWrite(bool allow) { m_allowWrite = allow; }

    QString messages() const { return m_messages; }
    // Empties the log and removes its file.
    void clearMessage();

    // For errors that nobody caught. Those of handlers called by the event loop come here by themselves.
    void reportUncaught(const QString& name, const QString& text);

signals:
    void messageChanged();

protected:
    void registerLocalCommanderActions(Commander& commander) override;

private:
    void log(LogLevel level, const QString& message);
    QString stamp(LogLevel level) const;
    void append(const QString& entry);

    QString m_fileName;
    const values::Clock& m_clock;
    QSet<LogLevel> m_shown;
    bool m_allowWrite = false;
    QString m_messages;
};

// Where the first match of a search begins in the log, or -1. A pattern that is only half typed matches
// nothing.
qsizetype findInLog(const QString& log, const QString& search);

} // namespace app
