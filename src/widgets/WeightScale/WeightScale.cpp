/*
 * Builds a row of at most ten dials with needles and lets one be picked by a tap. A fresh start
 * empties the row and then adds one scale per object number, and each scale's tap leads to
 * select(). The list of scales and the selected place belong together, because the place is an
 * index into that list. Places count from 0 in here and from 1 in answers, so getAnswer() adds one
 * and highlightUserAns() takes one away.
 */
#include "widgets/WeightScale/WeightScale.h"

#include "platform/clips/TextPart.h"
#include "platform/values/Numbers.h"
#include "widgets/WeightScale/ThingsToWeigh.h"
#include "widgets/parts/Parts.h"

namespace widgets {

void WeightScale::initialise()
{
    constexpr qsizetype mostScales = 10;
    clear();
    m_scales.clear();
    // A place kept from the former row could lie past the end of the new list, where select()
    // would look it up.
    m_selected.reset();
    const qsizetype count = std::min(m_objectNumber.size(), mostScales);
    // Three scales stand at 110, 295 and 480, two at 196 and 396.
    double x = count == 3 ? 110 : count == 4 ? 60 : 196;
    for (qsizetype place = 0; place < count; ++place) {
        addScale(place, x);
        x += count == 2 ? 200 : count == 3 ? 185 : 160;
    }
}

void WeightScale::addScale(qsizetype place, double x)
{
    const QString number = QString::number(place);
    auto& scale = make<DisplayObject>();
    scale.setName("mxUIComponent" + number);
    scale.setTouchedAsWhole(true);
    connect(&scale, &DisplayObject::tapped, this, [this, place] { select(place); });
    addArtwork(scale, "smallScale", "scale", {x, 42});
    clips::Clip& dial = addArtwork(scale, "smallScale", "dial", {x + 25, 79});
    dial.setName("tMc" + number);
    dial.setScales(0.5, 0.5);
    auto& light = dial.part<clips::TextPart>("lightTxt");
    auto& heavy = dial.part<clips::TextPart>("heavyTxt");
    light.setText(m_scaleTexts.text(0));
    heavy.setText(m_scaleTexts.text(1));
    constexpr double room = 190; // for both, side by side
    // Both texts shrink by the same factor: widths of 180 and 200 give 190 / 380 = 0.5. Texts that
    // fit keep their size, and a sum of 0 divides to infinity, which gives 1.
    const double size = std::min(1.0, room / (light.textWidth() + heavy.textWidth()));
    light.scaleText(size);
    heavy.scaleText(size);
    dial.part("needle_mc").setRotation(m_objectOrder.number(place) * 45);
    m_scales.append(&scale);

    static const QSizeF sizes[]{{80, 35}, {100, 35}, {80, 70}, {60, 70}, {100, 40},
                                {70, 66}, {60, 110}, {80, 55}, {70, 65}, {55, 85}};
    const int picture = int(m_objectNumber.number(place));
    clips::Clip* thing = addThingToWeigh(*this, picture, {x + 80, picture == 10 ? 39.0 : 44.0});
    // A missing or unknown number leaves the scale empty but still tappable, and keeps the index
    // into the ten sizes valid.
    if (!thing)
        return;
    thing->setName("ObjectItem" + number);
    thing->setSize(sizes[picture - 1].width(), sizes[picture - 1].height());
}

void WeightScale::select(qsizetype place)
{
    if (m_selected)
        m_scales[*m_selected]->clearGlow();
    m_selected = place;
    m_scales[place]->setGlowing(true);
}

std::optional<QString> WeightScale::getAnswer() const
{
    if (m_selected)
        return QString::number(*m_selected + 1);
    // A stored text counts as an answer only if it reads as a number above 0.
    return m_storedAnswer && numbers::fromText(*m_storedAnswer) > 0 ? m_storedAnswer : std::nullopt;
}

void WeightScale::highlightUserAns(const QString& place)
{
    const double position = numbers::fromText(place);
    // The range is checked before the cast, and a position that is no number fails it. "2.7"
    // lights the second scale.
    if (position >= 1 && position <= double(m_scales.size()))
        m_scales[qsizetype(position) - 1]->setGlowing(true);
}

const display::PropertyTable& WeightScale::properties() const
{
    static const auto table = display::PropertyTable(baseProperties())
                                  .field("objectNumber", &WeightScale::m_objectNumber)
                                  .field("objectOrder", &WeightScale::m_objectOrder)
                                  .field("scaleTexts", &WeightScale::m_scaleTexts)
                                  .field("scaleLabels", &WeightScale::m_scaleLabels)
                                  .field("level", &WeightScale::m_level)
                                  .operation("highlightUserAns", &WeightScale::highlightUserAns);
    return table;
}

} // namespace widgets
