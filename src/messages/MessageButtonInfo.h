#pragma once

#include "app/actions/SharedActions.h"

#include <QList>
#include <QString>
#include <functional>

namespace messages {

// One button of a message. It closes the message, and then runs its action or else its function, if any.
struct MessageButtonInfo
{
    QString label;
    QString actionName = {}; // run without arguments
    std::function<void()> func = {};
    QString style = {}; // "Main_Button" when empty

    bool isAction() const { return !actionName.isEmpty(); }
    bool signsOut() const { return actionName == app::SharedActions::LOG_OFF.name(); }
};

using MessageButtons = QList<MessageButtonInfo>;

} // namespace messages
