/*
 * Turns a course node into the look of its row: the kind picks colours and skins, the merged
 * record the status, and the last score the bar. itemChanged reads all of this from the node and
 * passes it to the base class, while setStatus replaces the status alone. The status then decides
 * whether the row looks enabled and which icon it has. Pressing a row that is not available fades
 * its name out, shows a message and brings the name back, driven by a repeating timer.
 */
#include "courseviews/CourseAllItemRenderer.h"

#include "courseviews/DownloadStatusEnum.h"
#include "platform/display/SharedClock.h"
#include "platform/style/Texts.h"

#include <cmath>

namespace courseviews {

using courses::GenericCourse;
using style::text;
namespace Status = DownloadStatusEnum;

CourseAllItemRenderer::CourseAllItemRenderer(const QString& styleName)
    : ActivityItemRendererBase(styleName)
    , m_fadeTimer(
          display::clock(), [this] { fade(); }, values::Timer::Repeat::Always)
{
    connect(this, &DisplayObject::pressed, this, &CourseAllItemRenderer::startFade);
}

void CourseAllItemRenderer::itemChanged()
{
    if (!item().isValid())
        return;
    applyKind();
    // A row may get another node in the middle of a fade. This ends the fade and also writes the
    // new node's name, which is set nowhere else here.
    stopFade();
    setContent(scoreContent());
    const RowStatus status = getNewStatus();
    m_status = status.name;
    m_missing = status.missing;
    showBusyStatus(m_status, m_missing);
}

// Keeps the count of missing packages from the last itemChanged, as only the name of the status is
// given.
void CourseAllItemRenderer::setStatus(const QString& status)
{
    if (status == m_status)
        return;
    m_status = status;
    showBusyStatus(m_status, m_missing);
    update();
}

QString CourseAllItemRenderer::rendererLabelText() const
{
    return node() ? node()->objectName : QString();
}

// Topics, tests and activities have texts and backgrounds of their own.
void CourseAllItemRenderer::applyKind()
{
    const auto course = node();
    const int type = course ? course->objectType : 0;
    const bool isGroup = type == GenericCourse::Group;
    // Left empty for all but groups, so that a topic or activity that happens to bear the name of
    // a test doesn't get its skin.
    const QString name = isGroup ? course->objectName.toLower() : QString();
    m_skinPrefix = type == GenericCourse::Unit                      ? "topic"
                   : name == GenericCourse::GroupTestNameLowerCase  ? "test"
                   : name == GenericCourse::GroupReadyNameLowerCase ? "ready"
                                                                    : "";
    // Comes after the prefix, because two groups of the same type can need different skins. Weight
    // and colour depend on the type alone and can stay.
    if (type == m_type)
        return;
    m_type = type;
    const QString kind = type == GenericCourse::Unit ? "topic" : isGroup ? "group" : "act";
    setStyle("fontWeight", styleValue(kind + "FontWeight"));
    setStyle("color", styleValue(kind + "Color"));
}

static QString downloadStatus(bool isMobile, bool isDownloading, bool requiresUpdate)
{
    // The order matters: a package on its way is still missing, so downloading has to be asked
    // before requiresUpdate.
    return !isMobile        ? Status::DISABLE
           : isDownloading  ? Status::DOWNLOADING
           : requiresUpdate ? Status::MISSINGCONTENT
                            : Status::ACTIVATED;
}

// A record that doesn't belong to this kind of node disables the row.
RowStatus CourseAllItemRenderer::getNewStatus() const
{
    const auto course = node();
    const int type = course ? course->objectType : 0;
    if (type == GenericCourse::Group) {
        // Only groups tell how many packages are missing. A record of the wrong kind falls through
        // to the last line.
        if (const auto test = course->dataAs<courses::GroupDataMergeInfo>())
            return {downloadStatus(test->IsMobile(), test->downloading(), test->requireUpdate()),
                    int(test->downloadList().size())};
    } else if (type == GenericCourse::Unit) {
        if (course->dataAs<courses::TopicDataMergeInfo>())
            return {Status::TOPIC};
    } else if (type == GenericCourse::Item) {
        if (const auto activity = course->dataAs<courses::ActivityDataMergeInfo>())
            return {downloadStatus(activity->IsMobile, activity->downloading, activity->requireUpdate)};
    }
    return {Status::DISABLE};
}

// Rows that are missing content or downloading look disabled as well, but only DISABLE makes a
// press show the message.
bool CourseAllItemRenderer::looksEnabled() const
{
    return m_status == Status::TOPIC || m_status == Status::ASSESSMENT || m_status == Status::ACTIVATED;
}

bool CourseAllItemRenderer::isShowScore() const
{
    return node() && node()->objectType != GenericCourse::Unit;
}

int CourseAllItemRenderer::score() const
{
    return node() && node()->data ? node()->data->mostRecentAttemptScore : 0;
}

RowContent CourseAllItemRenderer::scoreContent() const
{
    if (!isShowScore())
        return {};
    const int value = score();
    // Tested from the top down, so 100 gets its own message before the gold limit is asked. A
    // score of 0 or less shows the outline without a filling.
    if (value >= 100)
        return {true, value, "goldScoreSkin", text("Perfect"), "messageTextStyle_Perfect"};
    if (value >= MedalEnum::GOLDSCORE)
        return {true, value, "goldScoreSkin", text("Great_Work"), "messageTextStyle_GreatWork"};
    const QString fill = value <= 0 ? "" : value < MedalEnum::SILVERSCORE ? "redScoreSkin" : "blueScoreSkin";
    return {true, value, fill, {}, {}};
}

style::Picture CourseAllItemRenderer::backgroundSkin() const
{
    // The property name is put together from both parts: "topic" and "downSkin" give
    // "topicdownSkin", an empty prefix just "downSkin".
    const auto skin = [this](const char* state) { return stylePicture(m_skinPrefix + state); };
    const style::Picture special = !looksEnabled() ? skin("disabledSkin")
                                   : isPressed()   ? skin("downSkin")
                                   : isHovered()   ? skin("overSkin")
                                                   : style::Picture();
    // A style may leave out the pictures for special states; the row then keeps its normal one.
    return special.isEmpty() ? skin("upSkin") : special;
}

style::Picture CourseAllItemRenderer::pressIcon() const
{
    return looksEnabled() ? stylePicture(m_status + "Icon") : style::Picture();
}

bool CourseAllItemRenderer::saysNotAvailable() const
{
    return m_status == Status::DISABLE;
}

void CourseAllItemRenderer::startFade()
{
    // Presses during a fade are ignored, so it runs to its end and isn't started over.
    if (!saysNotAvailable() || m_fadeTimer.isRunning())
        return;
    // No tick is shorter than 17 ms, 16.6 rounded up. At 50 ms the four steps take a little over
    // two seconds.
    m_fadeTimer.start(qint64(std::ceil(std::max(16.6, styleNumber("fadeInterval", 50)))));
}

// The name goes, the message comes and goes, and the name comes back.
void CourseAllItemRenderer::fade()
{
    // Even steps fade out and odd ones fade in: 0 the name, 1 and 2 the message, 3 the name again.
    const bool isComing = m_fadeStep % 2 == 1;
    // Sums of 0.1 can miss 0 or 1 by a hair. The next tick is then cut to the exact limit, which
    // lets the comparison below succeed.
    m_fadeAlpha = std::clamp(m_fadeAlpha + (isComing ? 0.1 : -0.1), 0.0, 1.0);
    label().setAlpha(m_fadeAlpha);
    if (m_fadeAlpha != (isComing ? 1 : 0))
        return;
    ++m_fadeStep;
    // The text is exchanged only after steps 0 and 2, when the label is fully transparent, so the
    // change is not seen.
    if (m_fadeStep == 1)
        label().setText(text(m_type == GenericCourse::Item ? "ActivityNotAvailable" : "NotAvailable"));
    else if (m_fadeStep == 3)
        label().setText(rendererLabelText());
    else if (m_fadeStep > 3)
        stopFade();
}

// Works without a running fade too and leaves the label opaque, with the name of the present node.
void CourseAllItemRenderer::stopFade()
{
    m_fadeTimer.stop();
    m_fadeStep = 0;
    m_fadeAlpha = 1;
    label().setAlpha(1);
    label().setText(rendererLabelText());
}

} // namespace courseviews
