/*
 * Fills the shell page with real widgets in fixed states, each in a captioned row. The header
 * buttons take four rows on the left, one for each state, with the connection row below them; the
 * class selectors, the box for signing out and the loading view stand on the right. The states are
 * set by hand on the data or the widget, so no running app is needed.
 */
#include "app/models/HeaderButtonInfo.h"
#include "gallery/Pages.h"
#include "shell/LoadingView.h"
#include "shell/components/CallOutComboBox.h"
#include "shell/components/ConnectionStatusButton.h"
#include "shell/components/HeaderItemRenderer.h"
#include "shell/components/LogoutBox.h"

using namespace shell;

static HeaderItemRenderer& headerButton(display::Group& row,
                                        const std::shared_ptr<app::HeaderButtonInfo>& info)
{
    auto& button = row.make<HeaderItemRenderer>();
    button.bind(0, QVariant::fromValue(info));
    return button;
}

static void onColour(display::Group& row)
{
    // The plate starts left of and above the row's origin, so it reaches from -12 to 628 across
    // and from -6 to 74 down and leaves a margin around the buttons.
    row.graphics().beginFill(QColor("#A1CAEE"));
    row.graphics().drawRoundRect(-12, -6, 640, 80, 14);
}

void showShell(display::Group& page)
{
    enum State { Up, Down, Selected, Locked };
    double y = 20;
    for (const auto& [state, caption] : {std::pair(Up, "Header buttons"), std::pair(Down, "Pressed"),
                                         std::pair(Selected, "Selected"), std::pair(Locked, "Locked")}) {
        auto& row = gallerySection(page, 52, y, caption);
        onColour(row);
        for (const auto& info : app::makeHeaderButtons(false, true)) {
            if (info->id == "progressReportBtn")
                info->labelMessage = "1250";
            if (info->id == "updateBtn")
                info->badgeValue = state == Up ? 3 : 128;
            info->lock = state == Locked;
            info->isPopupView = false;
            // The info is complete before it is bound, so the row does not depend on the button
            // noticing later changes.
            auto& button = headerButton(row, info);
            button.setSelected(state == Selected);
            // The press is emitted by hand and no release follows, so the button is left as
            // pressed.
            display::PointerEvent event;
            if (state == Down)
                emit button.pressed(event);
        }
        // The rows start at 20, 138, 256 and 374, which leaves 492 for the connection row.
        y += 118;
    }

    auto& connection = gallerySection(page, 52, y, "Online, could go online, offline, sign out");
    onColour(connection);
    for (const QString& status : {ConnectionStatusButton::ONLINE, ConnectionStatusButton::READY_ONLINE,
                                  ConnectionStatusButton::OFFLINE})
        connection.make<ConnectionStatusButton>().setIndicatorStatus(status);
    connection.make<controls::Button>().setStyleName("Button_Logout");

    auto& selectors = gallerySection(page, 720, 20, "Class selector: several, one, none");
    for (int count = 2; count >= 0; --count) {
        auto& selector = selectors.make<CallOutComboBox>();
        selector.setSize(168, 46);
        selector.setLabelField("ClassroomName");
        selector.setPrompt("Pick a class");
        CallOutComboBox::Classes classes;
        for (int i = 0; i < count; ++i) {
            classes.append(std::make_shared<app::wire::MobileStudentClassroomCourse>());
            classes.last()->ClassroomName = "3 Blue";
        }
        // The counts 2, 1 and 0 give the three cases of the caption. Index 0 is chosen even when
        // the list is empty.
        selector.setDataList(classes);
        selector.setSelectedIndex(0);
    }

    auto& leaving = gallerySection(page, 720, 138, "Signing out");
    auto& box = leaving.make<LogoutBox>(leaving);
    box.show();

    auto& busy = page.make<LoadingView>();
    busy.setMessage("Sending the results you made offline");
    busy.setPos(720, 330);
    busy.setSize(500, 240);
    busy.show();
}
