#pragma once

#include "courses/GenericCourse.h"
#include "courseviews/ActivityItemRendererBase.h"

namespace courseviews {

struct RowStatus
{
    QString name;    // a value of DownloadStatusEnum, or empty
    int missing = 0; // activities that a test still needs
};

// Shows one node of the course: whether it can be played or must be downloaded first, and the score of the
// last attempt. On a press, a row that can never be played here says so for a moment in place of its name.
// A disabled look is only a look: the row takes presses all the same, and the owner of the list decides by
// the status.
class CourseAllItemRenderer : public ActivityItemRendererBase
{
    Q_OBJECT

public:
    explicit CourseAllItemRenderer(const QString& styleName = "Button_Search_Renderer");

    // A value of DownloadStatusEnum, or empty.
    const QString& status() const { return m_status; }
    // Until the item changes.
    void setStatus(const QString& status);
    // Null for rows of other things.
    courses::CourseNode node() const { return item().value<courses::CourseNode>(); }

protected:
    void itemChanged() override;
    virtual QString rendererLabelText() const;
    virtual bool isShowScore() const;
    // The score that fills the bar.
    virtual int score() const;
    virtual RowStatus getNewStatus() const;
    // Whether the row looks as if it could be pressed.
    virtual bool looksEnabled() const;
    // Whether a press makes it say that it is not available.
    virtual bool saysNotAvailable() const;

    style::Picture backgroundSkin() const override;
    style::Picture pressIcon() const override;

private:
    void applyKind();
    RowContent scoreContent() const;
    void startFade();
    void fade();
    void stopFade();

    QString m_status;
    int m_missing = 0;
    int m_type = 0; // of the node
    QString m_skinPrefix;

    values::Timer m_fadeTimer;
    int m_fadeStep = 0;
    double m_fadeAlpha = 1;
};

} // namespace courseviews
