#pragma once

#include "app/communication/util/ActionType.h"
#include "messages/MessageButtonInfo.h"

// Actions of the pop-up queue. Texts are finished ones; without buttons there is one, "Close".
namespace messages::PopupActions {

using app::ActionType;
using app::Default;
using app::Optional;

inline constexpr ActionType<void(QString text, QString title, Optional<MessageButtons> buttons,
                                 Optional<double> countDownSeconds, Default<-1> defaultIndex,
                                 Optional<QString> countDownTextKey)>
    SHOW_MSG_BOX{"SHOW_MSG_BOX"};
// The open box has closed. What waits belongs to the student, and stays away when they sign out by this.
inline constexpr ActionType<void(Default<false> signsOut)> CLOSE{"close"};
// Drops the first of those that wait.
inline constexpr ActionType<void()> CLEAR_QUEUED_POPUP_MSG{"CLEAR_QUEUED_POPUP_MSG"};

} // namespace messages::PopupActions
