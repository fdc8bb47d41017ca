#pragma once

#include "app/models/HeaderButtonInfo.h"
#include "platform/controls/ButtomItemRendererBase.h"

namespace shell {

namespace HeaderBarEnums {
inline const QString ALL = QStringLiteral("all");
inline const QString POSITIVE = QStringLiteral("positive");
} // namespace HeaderBarEnums

// Shows one button of the header as its record tells.
class HeaderItemRenderer : public controls::ButtomItemRendererBase
{
    Q_OBJECT

public:
    HeaderItemRenderer();

    // None while no record was bound.
    app::HeaderButtonInfo* info() const { return m_info.get(); }
    // A button that is locked, or that stands for a message, never shows as selected.
    void setSelected(bool selected) override;

protected:
    void itemChanged() override;

private:
    std::shared_ptr<app::HeaderButtonInfo> m_info;
};

// What the badge of a button says; none when it has none.
std::optional<QString> badgeOf(const app::HeaderButtonInfo& info);
bool isLocked(const app::HeaderButtonInfo& info);

} // namespace shell
