/*
 * Listens on the logging bus with one handler per level, and passes each message through log() to
 * append(), which updates the text in memory, the file and the listeners. Errors that nobody
 * caught come in beside the bus, through reportUncaught(). Both ways in drop entries whose level
 * is not in m_shown. The clock is held by reference and must outlive the tracker.
 */
#include "app/logging/ErrorTracker.h"

#include "app/util/Trace.h"
#include "platform/values/EventLoopEntry.h"
#include "platform/values/Pattern.h"

#include <QFile>
#include <QPointer>

namespace app {

ErrorTracker::ErrorTracker(const QString& storageFolder, const values::Clock& clock)
    : m_fileName(storageFolder + "log.txt")
    , m_clock(clock)
{
    QFile file(m_fileName);
    const QByteArray earlier = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    // Entries in memory end in '\r', those in the file in '\n'. A missing file leaves just the
    // '\r'.
    m_messages = QString::fromUtf8(earlier) + '\r';
    setCommander(&LogMessage::commander());
    // The hook can outlive this tracker, so it holds a QPointer and does nothing once the tracker
    // is gone.
    values::failureHeard = [tracker = QPointer(this)](const QString& text) {
        if (tracker)
            tracker->reportUncaught("Error", text);
    };
}

void ErrorTracker::registerLocalCommanderActions(Commander& commander)
{
    using enum LogLevel;
    for (const LogLevel level : {Debug, ServiceDebug, Info, Error, Warn, Fatal}) {
        // The lambdas made in this loop share one type, so as handlers they compare equal; only
        // the action name tells the levels apart.
        const auto handler = [this, level](const QVariantList& arguments) {
            log(level, arguments.value(0).toString());
        };
        commander.registerAction(actionOf(level), Host(this), Handler(handler));
    }
}

void ErrorTracker::setShown(LogLevel level, bool isShown)
{
    if (isShown)
        m_shown.insert(level);
    else
        m_shown.remove(level);
}

void ErrorTracker::log(LogLevel level, const QString& message)
{
    if (!m_shown.contains(level))
        return;
    const QString entry = stamp(level) + message;
    append(entry);
    // Service messages stay in this log and do not reach the trace.
    if (level != LogLevel::ServiceDebug)
        Trace::log(entry);
}

void ErrorTracker::reportUncaught(const QString& name, const QString& text)
{
    if (m_shown.contains(LogLevel::Error))
        append(stamp(LogLevel::Error) + name + '\n' + text + "\n\n");
}

QString ErrorTracker::stamp(LogLevel level) const
{
    return QStringLiteral("[%1] [%2] ").arg(LogMessage::timestamp(m_clock.now()), labelOf(level));
}

void ErrorTracker::append(const QString& entry)
{
    QFile file(m_fileName);
    // Without permission, or when the file cannot be opened, the entry is still kept in memory and
    // announced.
    if (m_allowWrite && file.open(QIODevice::Append))
        file.write(entry.toUtf8() + '\n');
    m_messages += entry + '\r';
    emit messageChanged();
}

void ErrorTracker::clearMessage()
{
    m_messages.clear();
    if (m_allowWrite)
        QFile::remove(m_fileName);
    emit messageChanged();
}

qsizetype findInLog(const QString& log, const QString& search)
{
    if (search.isEmpty())
        return -1;
    const auto match = values::Pattern(search).match(log);
    return match ? match->start : -1;
}

} // namespace app
