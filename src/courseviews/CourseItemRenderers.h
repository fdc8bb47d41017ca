#pragma once

#include "courseviews/CourseAllItemRenderer.h"

// The rows of the single lists, by what they do otherwise than the rows of a search.
namespace courseviews {

// On the pages of the course, topics have a bar too: it shows the score of their test.
class CourseCategoryItemRenderer : public CourseAllItemRenderer
{
    Q_OBJECT

public:
    CourseCategoryItemRenderer()
        : CourseAllItemRenderer("Button_Course_Renderer")
    {
    }

protected:
    bool isShowScore() const override { return true; }
};

// A task, or the topic that heads its tasks. What was scored before doesn't count for a task.
class AssignTaskItemRenderer : public CourseAllItemRenderer
{
    Q_OBJECT

public:
    AssignTaskItemRenderer()
        : CourseAllItemRenderer("Button_Download_Renderer")
    {
    }

protected:
    bool isShowScore() const override { return false; }
};

// A scheduled assessment, by its number in the list and its last day.
class AssignAssessmentItemRenderer : public CourseAllItemRenderer
{
    Q_OBJECT

public:
    AssignAssessmentItemRenderer()
        : CourseAllItemRenderer("Button_Assessment_Renderer")
    {
    }

protected:
    QString rendererLabelText() const override;
    RowStatus getNewStatus() const override;
    bool isShowScore() const override { return false; }
};

// What has to be downloaded. Every row can be pressed.
class CourseDownloadItemRenderer : public CourseAllItemRenderer
{
    Q_OBJECT

public:
    CourseDownloadItemRenderer()
        : CourseAllItemRenderer("Button_Download_Renderer TopicButton")
    {
    }

protected:
    RowStatus getNewStatus() const override;
    bool isShowScore() const override { return false; }
    bool looksEnabled() const override { return true; }
    bool saysNotAvailable() const override { return false; }
};

} // namespace courseviews
