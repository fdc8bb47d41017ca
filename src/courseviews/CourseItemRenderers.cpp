/*
 * Works out the label and the status of rows for assessments and for downloads from the data of
 * their item. Where an item doesn't hold the expected data the status stays empty, and the
 * controller opens nothing for it.
 */
#include "courseviews/CourseItemRenderers.h"

#include "app/Orvendel/ScheduledChallenges.h"
#include "courseviews/DownloadStatusEnum.h"
#include "platform/style/Texts.h"

#include <QLocale>

namespace courseviews {

using AssessmentPointer = std::shared_ptr<app::wire::EmberwingScheduledChallengeInfo>;
namespace Status = DownloadStatusEnum;

QString AssignAssessmentItemRenderer::rendererLabelText() const
{
    const auto assessment = item().value<AssessmentPointer>();
    if (!assessment || !assessment->AvailableToUTC.isValid())
        return {};
    // The day is taken after the change to local time: 23:30 UTC on 1 March is 2 March one hour
    // further east. The C locale keeps the month names English whatever the device is set to.
    const QString lastDay =
        QLocale::c().toString(assessment->AvailableToUTC.toLocalTime().date(), "dd MMM yyyy");
    return style::text("assessmentItemLabel", {QString::number(index() + 1), lastDay});
}

// An assessment without a last day shows nothing and does nothing.
RowStatus AssignAssessmentItemRenderer::getNewStatus() const
{
    const auto assessment = item().value<AssessmentPointer>();
    if (!assessment || !assessment->AvailableToUTC.isValid())
        return {};
    return {assessment->IsHtmlReady ? Status::ASSESSMENT : Status::DISABLE};
}

RowStatus CourseDownloadItemRenderer::getNewStatus() const
{
    const auto course = node();
    if (!course)
        return {};
    // One activity left to download is enough to mark the whole topic.
    if (const auto topic = course->dataAs<courses::TopicDataMergeInfo>())
        return {topic->downloadActCount() > 0 ? Status::MISSINGCONTENT : Status::ACTIVATED};
    // A running download comes first, even if the activity still requires its update.
    if (const auto activity = course->dataAs<courses::ActivityDataMergeInfo>())
        return {activity->downloading     ? Status::DOWNLOADING
                : activity->requireUpdate ? Status::MISSINGCONTENT
                                          : Status::ACTIVATED};
    return {};
}

} // namespace courseviews
