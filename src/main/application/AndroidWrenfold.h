#pragma once

#include "main/application/ScreenFit.h"
#include "platform/display/Stage.h"
#include "shell/MainNavigatorController.h"
#include "shell/database/FacesDbSql.h"
#include "shell/debug/DebugBox.h"

namespace application {

// The application itself: the root view on its stage and the controller at the top, with all subsystems.
class AndroidWrenfold : public QObject
{
    Q_OBJECT

public:
    AndroidWrenfold(const shell::Surroundings& surroundings, display::Stage& stage, const ScreenFit& fit);

    shell::MainNavigatorView& view() { return m_mainScreen; }
    shell::MainNavigatorController& controller() { return *m_mainController; }

signals:
    void exitRequested();

private:
    void openLog();
    void reportScreen(const QString& event);

    const shell::Surroundings m_surroundings;
    shell::FacesDbSql m_faces;
    shell::MainNavigatorView m_mainScreen;
    std::unique_ptr<shell::MainNavigatorController> m_mainController;
    // For testers.
    std::unique_ptr<app::ErrorTracker> m_errorTracker;
    std::unique_ptr<shell::DebugBox> m_debugBox;
};

} // namespace application
