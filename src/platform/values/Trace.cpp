#include "platform/values/Trace.h"

#include "platform/values/Annunciator.h"

#include <QDebug>

namespace values {

static std::function<void(const QString&)>& sink()
{
    static std::function<void(const QString&)> function;
    return function;
}

void Trace::setSink(std::function<void(const QString&)> function)
{
    sink() = std::move(function);
    traceEnable = static_cast<bool>(sink());
}

void Trace::write(const QString& line)
{
    // A copy, since the sink may be changed by what it is told.
    if (const auto function = sink()) {
        function(line);
        return;
    }
    Annunciator::instance().annunciate(line, true);
    qDebug().noquote() << line;
}

} // namespace values
