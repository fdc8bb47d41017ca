#pragma once

#include <QList>
#include <QString>
#include <memory>
#include <optional>

namespace app {

// One button of the header. The header shows these records and changes them in place.
struct HeaderButtonInfo
{
    QString id;
    QString label;
    QString styleName;
    QString viewEnum;         // the view it stands for
    bool isPopupView = false; // a press shows a message in place of the view
    bool enableLock = false;
    bool lock = false;
    QString labelMessage = {};
    QString messageDisplayCondition = {};
    QString badgeDisplayCondition = {}; // "all", or "positive" for badges above 0
    std::optional<double> badgeValue = {};
};

using HeaderButtonList = QList<std::shared_ptr<HeaderButtonInfo>>;

HeaderButtonList makeHeaderButtons(bool isOffline, bool hasConceptSearch);

} // namespace app
