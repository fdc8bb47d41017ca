/*
 * Shows a dial scale and a thing that is dragged onto it; when it lands, the pan sinks and the
 * needle turns. showWeightScale() builds everything anew, with the scale first and the thing after
 * it. From there either drop() leads to weigh(), which animates the weighing, or
 * resultsPageWeighingScale() sets the final state at once. Both end in the same picture apart from
 * a few points sideways.
 */
#include "widgets/WeightScale/HowHeavyScale.h"

#include "platform/clips/TextPart.h"
#include "platform/display/DragGesture.h"
#include "platform/display/Tween.h"
#include "platform/values/Numbers.h"
#include "widgets/WeightScale/ThingsToWeigh.h"
#include "widgets/parts/Parts.h"

namespace widgets {

constexpr QPointF scalePosition(150, 250);
constexpr QPointF thingHome(325, 140);

HowHeavyScale::HowHeavyScale(const QStringList& answersEnglish)
    : m_answerWeight(numbers::fromText(answersEnglish.value(0)))
{
}

void HowHeavyScale::setWeight(const QString& text)
{
    // The text comes first and the answer from the constructor second: "12" wins over 40, while
    // "0" leaves it at 40. The comparison also rejects NaN, and if neither is above 0 the former
    // weight stays.
    for (const double weight : {numbers::fromText(text), m_answerWeight}) {
        if (weight > 0) {
            m_weight = bounded(weight);
            return;
        }
    }
}

void HowHeavyScale::initialise()
{
    showWeightScale();
    // The flag is used up here, so the next initialise() gives a scale that can be used again.
    if (std::exchange(m_isReview, false))
        resultsPageWeighingScale();
}

void HowHeavyScale::showWeightScale()
{
    clear();
    m_isPlaced = false;
    addScale();
    addThing();
}

// All get the size at which each keeps clear of its neighbours; the first and the last have only marks beside
// them.
static void writeLabels(const clips::Clip& dial, const Texts& labels)
{
    constexpr int last = 10;
    const auto field = [&](int i) -> clips::TextPart& {
        return dial.part<clips::TextPart>(QStringLiteral("tick%1_mc.tick_txt").arg(i));
    };
    double size = 1;
    for (int i = 0; i <= last; ++i) {
        // Without labels the dial reads 0, 10 and so on up to 100.
        field(i).setText(labels.isEmpty() ? QString::number(10 * i) : labels.text(i));
        // Starting from 1, the size can only shrink. If the widest inner text takes 40, all get 30
        // / 40 = 0.75. A width of 0 divides to infinity and changes nothing.
        size = std::min(size, (i == 0 || i == last ? 35 : 30) / field(i).textWidth());
    }
    // A second loop, since the size is known only after the last text was measured.
    for (int i = 0; i <= last; ++i)
        field(i).scaleText(size);
}

void HowHeavyScale::addScale()
{
    m_scale = &addArtwork(*this, "dialScale", "dialScale", scalePosition);
    m_scale->setScales(0.85, 0.85);
    const auto& dial = m_scale->part<clips::Clip>("scalescreen_mc");
    // Exactly one of the two sets of marks is seen; any text in m_smallTickMark picks the small
    // ones.
    dial.part("bigMarkings").setVisible(m_smallTickMark.isEmpty());
    dial.part("smallMarkings").setVisible(!m_smallTickMark.isEmpty());
    dial.part<clips::TextPart>("unit_txt").setText(m_unit);
    writeLabels(dial, m_scaleLabels);
}

void HowHeavyScale::addThing()
{
    m_thing = addThingToWeigh(*this, m_thingName, thingHome);
    // Without a thing the scale stands alone, and no gesture is made that could reach drop().
    if (!m_thing)
        return;
    m_thing->setScales(0.8, 0.8);
    m_thing->setTouchMargin(16);
    auto* drag = new display::DragGesture(*m_thing);
    // The thing owns the gesture, which is deleted along with it.
    drag->setParent(m_thing);
    connect(drag, &display::DragGesture::moved, this, [this](const display::DragStep& step) {
        // The position is needed in the widget's coordinates, in which the thing and its limits
        // are measured.
        const QPointF finger = step.in(*this).position;
        m_thing->setPos(std::clamp(finger.x(), -100.0, 550.0), std::clamp(finger.y(), 0.0, 620.0));
    });
    connect(drag, &display::DragGesture::ended, this, &HowHeavyScale::drop);
}

void HowHeavyScale::drop()
{
    if (m_thing->overlaps(m_scale->part("dropZone")))
        weigh();
    else
        m_thing->setPos(thingHome);
}

void HowHeavyScale::weigh()
{
    m_isPlaced = true;
    // Once weighed, the thing cannot be dragged off while the pan and the needle move.
    m_thing->setTouchable(false);
    // It starts at 200 less lift() and sinks by 30, so it comes to rest at 230 less lift().
    m_thing->setPos(scalePosition - QPointF(0, 50 + lift()));
    DisplayObject& pan = m_scale->part("pan_mc");
    display::play(display::Tween{m_thing.data(), 1, {{"y", m_thing->y() + 30}}});
    display::play(display::Tween{&pan, 1, {{"y", pan.y() + 10}}});
    display::play(
        display::Tween{&m_scale->part("scalescreen_mc.needle_mc"), 1, {{"rotation", needleAngle()}}});
}

void HowHeavyScale::resultsPageWeighingScale()
{
    if (!m_scale)
        return;
    DisplayObject& pan = m_scale->part("pan_mc");
    // The 10 points are added to where the pan stands, so this counts on a pan that has not sunk
    // yet.
    pan.setY(pan.y() + 10);
    m_scale->part("scalescreen_mc.needle_mc").setRotation(needleAngle());
    if (!m_thing)
        return;
    m_thing->setTouchable(false);
    // 140 + 90 less lift() is the height at which weigh() lets the thing come to rest.
    m_thing->setPos(thingHome + QPointF(-170, 90 - lift()));
}

const display::PropertyTable& HowHeavyScale::properties() const
{
    static const auto table =
        display::PropertyTable(baseProperties())
            .setter("answerText", &HowHeavyScale::setWeight)
            .field("objectName", &HowHeavyScale::m_thingName)
            .field("unit", &HowHeavyScale::m_unit)
            .field("scaleLabels", &HowHeavyScale::m_scaleLabels)
            .field("smallTickMark", &HowHeavyScale::m_smallTickMark)
            .operation("resultsPageWeighingScale", &HowHeavyScale::resultsPageWeighingScale)
            .operation("showWeightScale", &HowHeavyScale::showWeightScale)
            .operation("cleanup", &DisplayObject::clear);
    return table;
}

} // namespace widgets
