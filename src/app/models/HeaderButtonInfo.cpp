#include "app/models/HeaderButtonInfo.h"

#include "platform/style/Texts.h"

namespace app {

static std::shared_ptr<HeaderButtonInfo> button(HeaderButtonInfo info)
{
    info.label = style::text(info.label);
    return std::make_shared<HeaderButtonInfo>(std::move(info));
}

HeaderButtonList makeHeaderButtons(bool isOffline, bool hasConceptSearch)
{
    HeaderButtonList buttons{
        button(
            {.id = "courseBtn", .label = "Activities", .styleName = "Button_course", .viewEnum = "course"}),
        button({.id = "quorraBtn",
                .label = "Quorra",
                .styleName = "Button_Quorra",
                .viewEnum = "quorra",
                .isPopupView = isOffline,
                .enableLock = true}),
        button({.id = "progressReportBtn",
                .label = "Points",
                .styleName = "Button_Points",
                .viewEnum = "progress_report",
                .isPopupView = true,
                .enableLock = true,
                .labelMessage = "0",
                .messageDisplayCondition = "all"}),
    };
    if (hasConceptSearch) {
        buttons.append(button({.id = "conceptSearchBtn",
                               .label = "ConceptSearch",
                               .styleName = "Button_ConceptSearch",
                               .viewEnum = "concept_search",
                               .enableLock = true}));
    }
    buttons.append(button({.id = "updateBtn",
                           .label = "Update",
                           .styleName = "Button_Update",
                           .viewEnum = "download",
                           .badgeDisplayCondition = "positive"}));
    return buttons;
}

} // namespace app
