#pragma once

#include "platform/controls/Button.h"
#include "platform/controls/Image.h"
#include "platform/display/Group.h"
#include "player/model/ActivityModel.h"

namespace player {

// Types into the answer boxes of a question: digits, a point, a change of sign, and the letters that the
// question allows. While a question has no boxes, a character stands in its place and looks at the question.
class Keypad : public display::Group
{
    Q_OBJECT

public:
    explicit Keypad(ActivityModel& activityModel);

    // Another answer box is the current one.
    void attend(bool takesDecimals);
    void glow();
    void displayCharacterFacingRight() { faceCharacter(1); }
    void displayCharacterFacingLeft() { faceCharacter(-1); }

signals:
    // As soon as the finger is down. The code is one of KeypadEvent, a digit or a letter.
    void keyPressed(const QString& code);

private:
    void placeParts(QSizeF size);
    void placeKeys(QSizeF size);
    controls::Button& addKey(const QString& code, const QString& label, const QString& style);
    void showPronumerals();
    void showKeys();
    void faceCharacter(int direction);

    ActivityModel& m_model;
    display::Group m_keys;
    QList<QList<controls::Button*>> m_rows; // of the basic keys
    QList<controls::Button*> m_pronumerals;
    controls::Button* m_point = nullptr;
    controls::Image m_character;
    int m_facing = 1;
};

} // namespace player
