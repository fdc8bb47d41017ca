#pragma once

#include "platform/controls/ButtonBadge.h"
#include "platform/controls/Image.h"
#include "platform/controls/Row.h"

namespace controls {

// A row of a list that looks like a button: a picture for each state, a label, and as asked for a second
// text, a lock and a badge. The pieces that are asked for exist, the others do not. By style:
//   upSkin, overSkin, downSkin, selectedSkin, lockSkin, icon   pictures; the icon lies on the skin,
//   iconTop, iconLeft   its place there, in the middle unless it is told
//   labelStyleName, messageStyleName   the looks and the places of the two texts
class ButtomItemRendererBase : public Row
{
    Q_OBJECT

public:
    using Row::Row;

protected:
    void setLabel(const QString& label);
    // None takes the text away.
    void setMessage(const std::optional<QString>& message);
    void setLock(bool isLocked);
    void setBadge(const std::optional<QString>& count);

    QSizeF measure() override;
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;
    void styleChanged() override;

private:
    style::Picture skin() const;
    void dressText(Label& text, const QString& property);
    QRectF placeOfText(const Label& text) const;

    Label m_label;
    std::unique_ptr<Label> m_message;
    std::unique_ptr<Image> m_lock;
    std::unique_ptr<ButtonBadge> m_badge;
    QRectF m_background; // the area of the skin
};

} // namespace controls
