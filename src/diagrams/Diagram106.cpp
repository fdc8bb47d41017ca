/*
 * Draws a see-saw with one place left empty, lets the student try one of four weights there, and
 * tilts the beam by the loads on its sides. Taps, given answers and shown answers all go through
 * pick, which sets m_answer; submission judges what it finds there. Weights on the see-saw are
 * children of the beam and turn with it. m_beam is null until initialise has run, and pick and
 * submission do nothing before that.
 */
#include "diagrams/Diagram106.h"

#include "platform/display/Tween.h"

namespace diagrams {

constexpr double slant = 5; // degrees, with the right end down

// The first frame is the usual look, the second that of the picked weight. Weights stand on their place.
static void setPicked(const DisplayObject& weight, bool isPicked)
{
    auto* picture = dynamic_cast<clips::Clip*>(weight.children().first());
    if (!picture)
        return;
    picture->goTo(isPicked ? 2 : 1);
    // Follows goTo, as the height is that of the frame now shown. A picture 40 high gets y -40, so
    // its lower edge lies on the weight's own position.
    picture->setY(-picture->height());
}

DisplayObject& Diagram106::addWeight(DisplayObject& holder, const QString& number, const Place& place) const
{
    auto& weight = holder.make<DisplayObject>();
    weight.setPos(place.position);
    weight.setScaleX(place.isMirrored ? -1 : 1);
    // With "3" in data(0), weight "2" is the picture "Graphics3_2".
    addPicture(weight, QStringLiteral("Graphics%1_%2").arg(data(0), number));
    setPicked(weight, false);
    return weight;
}

void Diagram106::initialise()
{
    addPicture(widget(), "SelectionBox", {70, 230});
    DisplayObject& seesaw = addPicture(widget(), "seesaw");
    seesaw.setTouchable(false);
    DisplayObject* beam = seesaw.child("MovingPlate");
    // Without a separate plate the whole picture turns.
    m_beam = beam ? beam : &seesaw;
    loadSide(1);
    loadSide(2);
    // Both sides must be loaded first, since that finds the empty place. The end with the empty
    // place goes up: if it is on the right, the angle is negative and the left end is down.
    tilt(m_emptyPlace && m_emptyPlace->isMirrored ? -slant : slant);

    for (int i = 0; i < int(m_buttons.size()); ++i) {
        const QString number = QString::number(i + 1);
        DisplayObject& button = addWeight(widget(), number, {{150 + 110.0 * i, 385}});
        // pick and submission find the button again by this name.
        button.setName("mxButton" + number);
        button.setTouchedAsWhole(true);
        button.setTouchMargin(12);
        connect(&button, &DisplayObject::tapped, this, [this, number] { pick(number); });
        m_buttons[size_t(i)] = &button;
    }
}

void Diagram106::loadSide(int side)
{
    // Side 1 reads list 2 and side 2 list 3, as load does. An entry's index names its spot on the
    // beam, and "0" marks the empty place.
    const Texts weights = list(1 + side);
    for (int i = 0; i < weights.size(); ++i) {
        const DisplayObject* spot = m_beam->child(QStringLiteral("side%1_%2").arg(side).arg(i));
        if (!spot)
            continue;
        const Place place{spot->pos(), side == 2};
        if (weights[i] == "0")
            m_emptyPlace = place;
        else
            addWeight(*m_beam, weights[i], place);
    }
}

void Diagram106::pick(const QString& number)
{
    // The buttons are null as well until the beam is there, so this also guards the loop.
    if (!m_beam)
        return;
    m_answer = number;
    for (DisplayObject* button : m_buttons)
        setPicked(*button, button->name() == "mxButton" + number);
    // The pointer becomes null by itself on deletion, so with an empty number nothing stale
    // remains.
    delete m_shown;
    if (m_emptyPlace && !number.isEmpty())
        m_shown = &addWeight(*m_beam, number, *m_emptyPlace);
}

void Diagram106::tilt(double degrees)
{
    display::play({.target = m_beam, .seconds = 1, .values = {{"rotation", degrees}}});
}

void Diagram106::submission()
{
    if (!m_beam) // called before there is a drawing
        return;
    const QString right = model().answersLocal.value(0);
    const bool isRight = m_answer == right;
    showVerdict(isRight, {490, 460, 50, 50});
    delete m_arrow;
    if (isRight)
        return tilt(0);
    // The number of a weight is also its load.
    const double picked = Texts(m_answer).number(0);
    const bool isOnTheRight = data(4) == "right";
    const double left = load(1) + (isOnTheRight ? 0 : picked);
    const double rightLoad = load(2) + (isOnTheRight ? picked : 0);
    // With 4 and 0 on the left, 3 and 3 on the right and weight 1 picked for the left, 5 stands
    // against 6 and the right end goes down.
    tilt(left < rightLoad ? slant : -slant);
    // For weight 2, whose button is at (260, 385), the arrow comes at (275, 375).
    if (const DisplayObject* button = widget().child("mxButton" + right))
        m_arrow = &widgets::addSign(widget(), widgets::Sign::Arrow,
                                    {button->pos() + QPointF(15, -10), QSizeF(30, 30)});
}

void Diagram106::showAnswerObject(const QString& number)
{
    // Must come first, as submission judges m_answer; the student's own pick is replaced.
    pick(number);
    submission();
}

const render::SubTypeOperations& Diagram106::operations() const
{
    static const auto table = render::SubTypeOperations()
                                  .operation("submission", &Diagram106::submission)
                                  .operation("showAnswerObject", &Diagram106::showAnswerObject);
    return table;
}

} // namespace diagrams
