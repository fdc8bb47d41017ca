#pragma once

#include "player/model/ActivityModel.h"
#include "webview/stageviewOrvendel.h"

namespace player {

// One question of an HTML activity, which is a web page. Pages call "submit", "next" and the other names that
// are registered here; everything else goes unheard.
class HtmlActivityView : public webview::stageviewOrvendel
{
    Q_OBJECT

public:
    HtmlActivityView(ActivityModel& activityModel, web::Browser& browser);

    // The model's present question; the answers are shown in it.
    Result<void> loadQuestion(const QStringList& answers);
    // A key code of the keypad.
    void sendKeystroke(const QString& key);

signals:
    // Whoever hears of these may destroy the view.
    void submitted(const QString& answers, bool isCorrect);
    void nextWanted();
    // The page asks to be loaded anew.
    void refreshWanted(const QString& reason, const QStringList& answers);

private:
    void giveWay();
    void addCallbacks();
    QVariant submit(const QVariantList& arguments);

    ActivityModel& m_model;
};

} // namespace player
