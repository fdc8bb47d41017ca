/*
 * Turns a header record into the look of one button: itemChanged() hands the record's fields to
 * the base renderer, while two free functions work out the badge and the lock, the latter also
 * consulted by setSelected().
 */
#include "shell/components/HeaderItemRenderer.h"

namespace shell {

std::optional<QString> badgeOf(const app::HeaderButtonInfo& info)
{
    // A value without a condition shows all the same.
    const QString condition = info.badgeDisplayCondition.isEmpty() && info.badgeValue
                                  ? HeaderBarEnums::ALL
                                  : info.badgeDisplayCondition;
    // A missing value counts as 0: "all" then shows "0", while "positive" shows nothing. A value
    // of 2.6 is rounded to "3" under either.
    const double value = info.badgeValue.value_or(0);
    const bool isShown =
        condition == HeaderBarEnums::ALL || (condition == HeaderBarEnums::POSITIVE && value > 0);
    return isShown ? std::optional(QString::number(value, 'f', 0)) : std::nullopt;
}

bool isLocked(const app::HeaderButtonInfo& info)
{
    return info.enableLock && info.lock;
}

HeaderItemRenderer::HeaderItemRenderer()
    : ButtomItemRendererBase("HeaderButton")
{
}

void HeaderItemRenderer::itemChanged()
{
    const auto info = item().value<std::shared_ptr<app::HeaderButtonInfo>>();
    if (!info)
        return;
    m_info = info;
    if (styleName() != info->styleName)
        setStyleName(info->styleName);
    setName(info->id);
    setLabel(info->label);
    setMessage(info->labelMessage.isEmpty() ? std::nullopt : std::optional(info->labelMessage));
    setLock(isLocked(*info));
    setBadge(badgeOf(*info));
}

void HeaderItemRenderer::setSelected(bool selected)
{
    // Until a record is bound m_info is null, and the button stays unselected.
    ButtomItemRendererBase::setSelected(selected && m_info && !m_info->isPopupView && !isLocked(*m_info));
}

} // namespace shell
