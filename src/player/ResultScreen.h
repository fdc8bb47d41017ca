#pragma once

#include "platform/controls/List.h"
#include "player/ViewerController.h"
#include "player/videos/SupportButtons.h"

namespace player {

// The summary of an attempt: how well it went, and every question with the answer that was given, to be
// looked at again.
class ResultScreen : public display::Group
{
    Q_OBJECT

public:
    explicit ResultScreen(ViewerController& viewer);

    void showActivity();
    void removePreview();
    // In place of a question that cannot be shown.
    void showNoQuestion();

    bool supportMode() const { return m_support.supportMode(); }
    void toggleSupport() { m_support.close(); }

private:
    void placeParts(QSizeF size);
    void placeBoxParts(QSizeF size);
    void showScore();
    void render(int index);

    ViewerController& m_viewer;
    ActivitySpecificationViewer m_activityScreen;
    controls::BorderBox m_resultBox;
    display::Group m_stars;
    controls::Label m_score;
    controls::Label m_praise;
    controls::List m_questionList;
    SupportButtons m_support;
};

} // namespace player
