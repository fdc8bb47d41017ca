#pragma once

#include "platform/controls/Button.h"

namespace shell {

// Shows how the student works; its status is also the name of its looks.
class ConnectionStatusButton : public controls::Button
{
    Q_OBJECT

public:
    static inline const QString ONLINE = QStringLiteral("Button_Online_Status");
    static inline const QString READY_ONLINE = QStringLiteral("Button_Ready_Status"); // offline, but could
    static inline const QString OFFLINE = QStringLiteral("Button_Offline_Status");

    ConnectionStatusButton() { setIndicatorStatus(ONLINE); }

    QString indicatorStatus() const { return styleName(); }
    void setIndicatorStatus(const QString& status) { setStyleName(status); }
};

} // namespace shell
