/*
 * Builds the header's buttons in a fixed order as new shared records. Since each call starts
 * afresh, locks, messages and badges that the header set on earlier records do not carry over.
 */
#include "app/models/HeaderButtonInfo.h"

#include "app/models/ViewTypeEnum.h"
#include "platform/style/Texts.h"

namespace app {

// Takes the record by value so that it can change the label and then move the whole into shared
// ownership.
static std::shared_ptr<HeaderButtonInfo> button(HeaderButtonInfo info)
{
    // The label comes in as the name of a text and leaves as the text itself.
    info.label = style::text(info.label);
    return std::make_shared<HeaderButtonInfo>(std::move(info));
}

HeaderButtonList makeHeaderButtons(bool isOffline, bool hasConceptSearch)
{
    // Being offline changes one thing here: Quorra shows a message instead of its view.
    HeaderButtonList buttons{
        button({.id = "courseBtn",
                .label = "Activities",
                .styleName = "Button_course",
                .viewEnum = ViewTypeEnum::COURSE}),
        button({.id = "quorraBtn",
                .label = "Quorra",
                .styleName = "Button_Quorra",
                .viewEnum = ViewTypeEnum::QUORRA,
                .isPopupView = isOffline,
                .enableLock = true}),
        button({.id = "progressReportBtn",
                .label = "Points",
                .styleName = "Button_Points",
                .viewEnum = ViewTypeEnum::PROGRESS_REPORT,
                .isPopupView = true,
                .enableLock = true,
                .labelMessage = "0",
                .messageDisplayCondition = "all"}),
    };
    // Appended at this point so that it stands between Points and Update.
    if (hasConceptSearch) {
        buttons.append(button({.id = "conceptSearchBtn",
                               .label = "ConceptSearch",
                               .styleName = "Button_ConceptSearch",
                               .viewEnum = ViewTypeEnum::CONCEPT_SEARCH,
                               .enableLock = true}));
    }
    // Its badge value starts unset, and only values above 0 are to show.
    buttons.append(button({.id = "updateBtn",
                           .label = "Update",
                           .styleName = "Button_Update",
                           .viewEnum = ViewTypeEnum::DOWNLOAD,
                           .badgeDisplayCondition = "positive"}));
    return buttons;
}

} // namespace app
