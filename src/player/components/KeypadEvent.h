#pragma once

#include <QString>

// The codes by which key presses travel from the keypad and the keyboard to answer boxes and web pages.
// Digits and letters stand for themselves.
namespace player::KeypadEvent {

inline const QString CHAR_dot = QStringLiteral("dot");
inline const QString SYMBOL_POSSITIVENEGATIVE = QStringLiteral("-"); // changes the sign
inline const QString KEY_DELETE = QStringLiteral("DELETE");          // the last character
inline const QString KEY_CLEAR = QStringLiteral("CLEAR");

} // namespace player::KeypadEvent
