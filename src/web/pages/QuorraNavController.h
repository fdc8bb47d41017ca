#pragma once

#include "app/models/MainConfigModel.h"
#include "web/pages/HtmlQuorraView.h"

namespace webpages {

// Opens and closes the live match, at most one at a time.
class QuorraNavController : public app::ComponentBaseClass
{
public:
    // The match lies over the application's view.
    QuorraNavController(app::MainConfigModel& config, web::Browser& browser,
                        const display::DisplayObject& applicationView);

    void cleanUp() override;

    // For a match that speaks with the services itself: the configuration with what the page is told of the
    // student, and the service addresses as records of "name" and "value". An address may be null.
    QVariantMap childConfiguration() const;
    QVariantList childEndpoints() const;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void show(int classId, double width, double height);
    void reset();
    void exit();
    void activate(bool active);
    void back();
    void backToStudent(bool refresh);
    void appendPoints(const QVariant& event, double points);
    void updateUserToken(const QString& token);
    QString pageAddress(int classId) const;

    app::MainConfigModel& m_config;
    web::Browser& m_browser;
    const display::DisplayObject& m_applicationView;
    std::unique_ptr<HtmlQuorraView> m_view;
};

} // namespace webpages
