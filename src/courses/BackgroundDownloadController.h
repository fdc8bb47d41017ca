#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "courses/ThemeUtils.h"
#include "courses/WrenfoldModel.h"
#include "platform/values/Clock.h"

namespace courses {

// Chooses the two pictures behind the student area, has them fetched and shown. The time of day is that of
// the beginning: the sky does not change while the student works.
class BackgroundDownloadController : public app::ComponentBaseClass
{
public:
    // Takes its bus from the model.
    BackgroundDownloadController(WrenfoldModel& model, const values::Clock& clock);

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void setDefaultBackground();
    void downloadSky();
    void downloadBackground(int themeId, const QString& themeList);
    void updateThemeList(const QString& themeList) { downloadBackground(-1, themeList); }
    void showOfflineTheme(const QString& themeName);
    void showPicture(const QString& folderUrl, const QString& screenAction, const QString& fileName);

    QString backgroundFile() const;
    void downloadTheme();

    WrenfoldModel& m_model;
    ThemeUtils m_themes;
    QString m_themeName;
};

} // namespace courses
