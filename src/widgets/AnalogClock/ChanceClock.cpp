/*
 * A question answered by turning a pointer on a half dial with up to five labelled slots. Pressing
 * the pointer starts a drag that is followed on the stage; moving turns the pointer and withdraws
 * the answer, and releasing snaps to a slot in use and chooses it. The answer is the place of that
 * slot among those in use, counted from 1, not the slot's own number. A restored answer must be
 * set before initialise, which builds everything anew; the right answer can be shown only after
 * it.
 */
#include "widgets/AnalogClock/ChanceClock.h"

#include "platform/clips/BuiltIn.h"
#include "platform/clips/TextPart.h"
#include "platform/display/Stage.h"
#include "platform/values/Numbers.h"
#include "widgets/parts/Parts.h"

#include <cmath>

namespace widgets {

constexpr int slotCount = 5;
// Ten degrees below the left end at 270, so the pointer rests on none of the slots.
constexpr double restingAngle = 260;

void ChanceClock::initialise()
{
    clear();
    m_wasPressed = m_choosesByTap = m_isDragging = m_isFollowing = false;
    m_informationSlot = 0;
    // Not a number fails the test in getAnswer, so an untouched clock has no answer.
    if (!m_isRestored)
        m_answer = std::nan("");
    m_usedCount = int(usedSlots().size());
    addFace();
    addLabels();
    m_correctNumbers.clear();
    if (m_areNumbersShown)
        addNumbers();
    // The flag is used up here: another initialise without a new setUserAnswer starts empty.
    turnPointer(m_isRestored ? angleOf(numbers::toText(m_answer)) : restingAngle);
    m_isRestored = false;
    m_information = &addText(*this, {}, QRectF(112, 394, 406, 112),
                             {.size = 22, .colour = QColor(0x00, 0x00, 0x79), .isMiddle = true, .lines = 4});
    m_information->setName("displayInformation");
}

void ChanceClock::addFace()
{
    m_face = clips::builtIn("chanceClock");
    m_face->setPos(80, 10);
    m_face->setScales(0.95, 0.9);
    add(*m_face);
    m_face->part("arrow_mc").hide();
    m_face->part("actualclock_mc").hide();
    m_face->part("info_mc").setAlpha(0);
    m_face->part<clips::TextPart>("Question2_txt").setText(m_question);
    auto& pointer = m_face->part("minutehand_mc");
    pointer.setTouchMargin(16);
    connect(&pointer, &DisplayObject::pressed, this, &ChanceClock::press);
}

// The slots that a page can choose; those without a label are out of use.
QList<int> ChanceClock::usedSlots() const
{
    // With labels in the first, third and fifth place this gives 1, 3, 5.
    QList<int> used;
    for (int slot = 1; slot <= slotCount; ++slot) {
        if (!m_chanceLabels.text(slot - 1).isEmpty())
            used.append(slot);
    }
    return used;
}

void ChanceClock::addLabels()
{
    struct Place
    {
        QPointF corner;
        QString alignment;
    };
    static const Place places[slotCount] = {{{-118, 331}, "right"},
                                            {{-64, 197}, "right"},
                                            {{190.5, 143}, "center"},
                                            {{446, 198}, "left"},
                                            {{498, 331}, "left"}};
    for (int i = 0; i < slotCount; ++i) {
        const QString text = m_chanceLabels.text(i);
        addText(
            *this, text, {places[i].corner, QSizeF(250, 75)},
            {.size = 22, .colour = QColor(0x80, 0x80, 0x80), .alignment = places[i].alignment, .lines = 2})
            .setName("txt" + QString::number(i));
        // The markers are in both the dial and the hidden clock of the right answer, so an unused
        // slot is hidden in both.
        for (const QString holder : {"", "actualclock_mc."})
            m_face->part(holder + "marker" + QString::number(i + 1)).setVisible(!text.isEmpty());
    }
}

void ChanceClock::addNumbers()
{
    // A middle number of "0" is shown as a half, in both clocks.
    const QString middle = m_clockNumbers.text(1) == "0" ? "1/2" : m_clockNumbers.text(1);
    const QStringList numbers{m_clockNumbers.text(0), middle, m_clockNumbers.text(2)};
    // The ends of the small clock are 0 and 1, whatever numbers the page gives for the large one.
    const QStringList correctNumbers{"0", middle, "1"};
    const QPointF places[]{{155, 324}, {285, 201}, {420, 324}};
    const QPointF correctPlaces[]{{528, 178}, {581, 128}, {635, 178}};
    const QColor colour(0x2E, 0x16, 0x45);
    for (int i = 0; i < 3; ++i) {
        addText(*this, numbers[i], {places[i], QSizeF(60, 75)},
                {.size = 26, .colour = colour, .isBold = true})
            .setName("txtNum" + QString::number(i));
        auto& correct = addText(*this, correctNumbers[i], {correctPlaces[i], QSizeF(50, 75)},
                                {.size = 14, .colour = colour, .isBold = true});
        correct.setName("txtCorrectNum" + QString::number(i));
        correct.hide();
        m_correctNumbers.append(&correct);
    }
}

// Slots lie 45 degrees apart with slot 3 upright: -45 gives -1 + 3 = 2, and 90 gives 5. The left
// end may come as -90 or 270; the latter would give 9 and is therefore taken by itself.
int ChanceClock::slotAt(double angle)
{
    return angle == 270 ? 1 : int(angle / 45) + 3;
}

// With slots 1, 3 and 5 in use, "2" means slot 3 and gives 0 degrees. A position outside the list,
// such as 9, falls to slot 5 at 90 degrees.
double ChanceClock::angleOf(const QString& answer) const
{
    const double position = numbers::fromText(answer);
    const QList<int> used = usedSlots();
    const int slot = position >= 1 && position <= double(used.size()) ? used[int(position) - 1] : slotCount;
    return 45 * (slot - 3);
}

void ChanceClock::turnPointer(double angle)
{
    m_face->part("minutehand_mc").setRotation(angle);
}

// A drag may go on after the finger was lifted, so it is the stage that tells of moves and releases.
void ChanceClock::press()
{
    hideInformation();
    // Only the first press since initialise can choose by a mere tap, and any followed move takes
    // that away again.
    m_choosesByTap = m_choosesByTap || !m_wasPressed;
    m_wasPressed = m_isDragging = m_isFollowing = true;
    // release leaves the connections in place, so without this each further press would add a pair
    // and every move would be handled several times.
    disconnect(m_moves);
    disconnect(m_releases);
    display::Pointer& pointer = stage()->pointer();
    m_moves = connect(&pointer, &display::Pointer::moved, this,
                      [this](QPointF finger) { move(fromGlobal(finger)); });
    m_releases = connect(&pointer, &display::Pointer::released, this,
                         [this](QPointF finger) { release(fromGlobal(finger)); });
}

void ChanceClock::RemoveListener()
{
    disconnect(m_moves);
    disconnect(m_releases);
    if (m_face)
        m_face->part("minutehand_mc").setTouchable(false);
}

static bool isUpperHalf(double angle)
{
    // Negative angles, left of upright, pass by the first test; 270 and above by the second.
    return angle <= 90 || angle >= 270;
}

// Below its ends the dial takes the finger for the end it is at.
void ChanceClock::move(QPointF finger)
{
    if (!m_isFollowing)
        return;
    // 0 counts as no answer, so one given earlier is gone until a slot is chosen again.
    m_answer = 0;
    m_choosesByTap = false;
    hideInformation();
    const DisplayObject& pointer = m_face->part("minutehand_mc");
    // Measured within the face, whose two scales differ; the angle on the stage would be
    // distorted.
    m_angle = directionFrom(pointer.pos(), m_face->fromGlobal(toGlobal(finger)));
    if (isUpperHalf(m_angle))
        turnPointer(m_angle);
    // Between 390 and 400, under the pivot, neither end is taken.
    const bool isBelow = finger.y() >= 459;
    if (isBelow && finger.x() < 390)
        choose(1);
    else if (isBelow && finger.x() > 400)
        choose(slotCount);
    // From 93 to 259 degrees the pointer lets go of the finger until the next press. The release
    // still works with the last angle.
    const double degrees = std::round(m_angle);
    if (degrees >= 93 && degrees <= 259)
        m_isFollowing = false;
}

void ChanceClock::release(QPointF finger)
{
    // A release this far down does not end the drag.
    if (finger.y() >= 470 || !m_isDragging)
        return;
    m_isDragging = m_isFollowing = false;
    // A first tap without a move chooses the left end.
    if (std::exchange(m_choosesByTap, false))
        m_angle = 270;
    const double angle = snapped(m_angle);
    if (isUpperHalf(angle))
        turnPointer(angle);
    const int slot = slotAt(angle);
    // If the slot is not in use, the answer stays as it is and the text of the slot chosen last
    // comes back.
    if (isUpperHalf(angle) && std::fmod(angle, 45) == 0 && usedSlots().contains(slot))
        choose(slot);
    else
        showInformation();
}

// To the nearest slot in use. With four of them the top is the border between two.
double ChanceClock::snapped(double angle) const
{
    // Three slots are taken to lie 90 degrees apart: 50 goes to 90, but with five slots to 45.
    // With four, 60 goes to 45 and 70 to 90, and 0 goes to 45, as the top has no slot. On the
    // borders, -67.5 goes to -45 and 67.5 to 90.
    if (m_usedCount != 4 || angle > 90) {
        const double step = m_usedCount == 3 ? 90 : 45;
        return std::round(angle / step) * step;
    }
    const double size = std::abs(angle) < 67.5 || angle == -67.5 ? 45 : 90;
    return angle < 0 ? -size : size;
}

void ChanceClock::choose(int slot)
{
    turnPointer(45 * (slot - 3));
    // With 1, 3 and 5 in use, slot 5 has index 2 and gives 3. A slot out of use has index -1 and
    // gives 0, no answer.
    m_answer = double(usedSlots().indexOf(slot)) + 1;
    m_informationSlot = slot;
    showInformation();
}

void ChanceClock::hideInformation()
{
    m_face->part("info_mc").setAlpha(0);
    m_information->hide();
}

void ChanceClock::showInformation()
{
    m_information->show();
    // Nothing was chosen since initialise, also when an answer was restored, so there is no text
    // to fill in.
    if (m_informationSlot == 0)
        return;
    m_face->part("info_mc").setAlpha(1);
    // The list holds five names and then their five explanations: slot 2 reads entries 1 and 6.
    m_information->setText(m_chanceLabels.text(m_informationSlot - 1) + ":\n" +
                           m_chanceLabels.text(m_informationSlot - 1 + slotCount));
}

std::optional<QString> ChanceClock::getAnswer() const
{
    return m_answer > 0 ? std::optional(numbers::toText(m_answer)) : std::nullopt;
}

void ChanceClock::setUserAnswer(const std::optional<QString>& answers)
{
    // Takes effect at the next initialise, which turns the pointer; without an answer that call
    // clears the old one.
    m_isRestored = answers.has_value();
    if (m_isRestored)
        m_answer = numbers::leadingInteger(*answers, 10);
}

void ChanceClock::setCorrectAnswer(const QString& answer)
{
    // A right answer needs no correction, and before initialise there is no face to show it on.
    if (!m_face || answer == getAnswer())
        return;
    for (controls::Label* number : m_correctNumbers)
        number->show();
    // The text is a position among the slots in use, just like the user's answer.
    m_face->part("actualclock_mc.minutehand_mc").setRotation(angleOf(answer));
    m_face->part("actualclock_mc").show();
    m_face->part("arrow_mc").show();
}

const display::PropertyTable& ChanceClock::properties() const
{
    // Built once for all clocks: it names members, not the values of one object.
    static const auto table = display::PropertyTable(baseProperties())
                                  .field("chanceLabels", &ChanceClock::m_chanceLabels)
                                  .field("question1", &ChanceClock::m_question)
                                  .field("clockNumbers", &ChanceClock::m_clockNumbers)
                                  .field("clockNumbersVisible", &ChanceClock::m_areNumbersShown)
                                  .operation("RemoveListener", &ChanceClock::RemoveListener)
                                  .operation("Cleanup", &DisplayObject::removeAll);
    return table;
}

} // namespace widgets
