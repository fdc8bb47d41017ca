#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "courses/WrenfoldModel.h"
#include "courseviews/DownloadCourseBox.h"

namespace courseviews {

// Lists what the class still needs, and asks the download queue for one activity, for those of a topic, or
// for all. The queue tells how far it is, and refuses without a connection.
class DownloadBoxController : public QObject, public app::ComponentBaseClass
{
    Q_OBJECT

public:
    DownloadBoxController(DownloadCourseBox& view, courses::WrenfoldModel& model);

    void showCourseData();
    void resetView();
    bool androidBackButtonHandler() { return false; }
    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void downloadSelected();
    void downloadAll();
    void showUpdateAllButton(const QString& status);

    courses::WrenfoldModel& m_model;
    DownloadCourseBox& m_view;
    std::shared_ptr<controls::Collection> m_displayList;
};

} // namespace courseviews
