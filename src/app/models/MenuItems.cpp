/*
 * Maps the names of the service's menu items to the device preferences that keep their addresses,
 * together with the platform, group and screen density each is meant for. MainConfigModel looks up
 * each entry it receives and applies those conditions itself.
 */
#include "app/models/MenuItems.h"

#include "preferences/DevicePreferenceKeyEnum.h"

#include <algorithm>
#include <array>

namespace app {

namespace Key = preferences::DevicePreferenceKeyEnum;

// Returns null for an unknown name. The pointer leads into a static table, so it stays valid after
// the call and must not be deleted.
const MenuItem* findMenuItem(const QString& name)
{
    // Entries that share a preference are alternatives, told apart by platform or density: the
    // three theme asset names all fill one address.
    static const std::array items{
        MenuItem{"MobileStudentNewVersionUrl_SAMSUNG", Key::APP_DOWNLOAD_URL, "SAMSUNG"},
        MenuItem{"MobileStudentNewVersionUrl", Key::APP_DOWNLOAD_URL, "IOS"},
        MenuItem{"MobileFaceMakerBasePath", Key::FACE_MAKER_ASSET_URL},
        MenuItem{"MobileConceptSearchAssetPath", Key::CONCEPT_SEARCH_ASSET_URL, nullptr,
                 MenuItem::Group::ConceptSearch},
        MenuItem{"MobileConceptSearchDataFilePath", Key::CONCEPT_SEARCH_DATA_URL, nullptr,
                 MenuItem::Group::ConceptSearch},
        MenuItem{"ProblemSolvingXmlUrl", Key::PROBLEMSOLVING_XML_URL, nullptr,
                 MenuItem::Group::ProblemSolving},
        MenuItem{"GameAssetUrl", Key::GAME_ASSET_URL, nullptr, MenuItem::Group::ProblemSolving},
        MenuItem{"MyGamesXmlUrl", Key::GAME_XML_URL, nullptr, MenuItem::Group::ProblemSolving},
        MenuItem{"MobileActivitiesBaseUrl", Key::ACTIVITY_ASSET_URL},
        MenuItem{"MobileActivitiesFrameworkUrl", Key::ACTIVITY_FRAMEWORK_URL},
        MenuItem{"MobileActivitiesQuestionUrl", Key::QUESTION_ASSET_URL},
        MenuItem{"MobileThemeXmlv2Url", Key::THEME_XML_URL},
        MenuItem{"MobileThemeAssetsUrl_SAMSUNG", Key::THEME_ASSETS_URL, "SAMSUNG"},
        MenuItem{"MobileThemeAssetsUrl", Key::THEME_ASSETS_URL, "IOS", MenuItem::Group::None,
                 MenuItem::Density::Usual},
        MenuItem{"MobileThemeAssetsUrl_Ipad_Retina", Key::THEME_ASSETS_URL, "IOS", MenuItem::Group::None,
                 MenuItem::Density::High},
    };
    // Compares whole names, case included, so "MobileThemeAssetsUrl" does not match its "_SAMSUNG"
    // variant and the order of the table does not matter.
    const auto found = std::find_if(items.begin(), items.end(),
                                    [&](const MenuItem& item) { return name == QLatin1String(item.name); });
    return found == items.end() ? nullptr : &*found;
}

} // namespace app
