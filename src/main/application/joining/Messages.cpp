/*
 * Joins the messages to the shell: an adapter fills the message controller's set of needs from the
 * core and passes the commander and cleaning up on to it. Opening pages and making faces are given
 * as functions, so the controller needs neither the device nor the face database itself.
 */
#include "app/communication/RemoteService.h"
#include "main/application/joining/Joining.h"
#include "messages/MainMessageController.h"
#include "platform/device/Device.h"
#include "shell/MainNavigatorView.h"
#include "shell/faceMaker/DatabaseFaceHolder.h"

namespace application {

class Messages : public app::ComponentBaseClass
{
public:
    // The functions hold references to the core's device and faces, so both must outlive the
    // controller.
    explicit Messages(const shell::Core& core)
        : m_controller({
              .isNetworkAvailable = core.isNetworkAvailable,
              .service = core.remoteService,
              .config = core.config,
              .dialog = core.surroundings.dialog,
              .layer = core.view.popUpContainer(),
              .openPage = [&device = core.surroundings.device](const QUrl& page) { device.openPage(page); },
              .makeFace =
                  [&faces = core.faces](const QString& setting) {
                      // Each call makes a new holder, sets its face and gives ownership to the
                      // caller.
                      auto face = std::make_unique<shell::DatabaseFaceHolder>(faces);
                      face->setFace(setting);
                      return face;
                  },
          })
    {
    }

    void cleanUp() override { m_controller.cleanUp(); }

protected:
    void registerLocalCommanderActions(app::Commander& commander) override
    {
        m_controller.setCommander(&commander);
    }

private:
    messages::MainMessageController m_controller;
};

void joinMessages(shell::Subsystems& subsystems)
{
    subsystems.messages = [](const shell::Core& core) { return std::make_unique<Messages>(core); };
}

} // namespace application
