#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "messages/ShopCreditLines.h"
#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"
#include "platform/controls/Image.h"

namespace messages {

// Draws a student's face by its setting into a component.
using FaceMaker = std::function<std::unique_ptr<display::Component>(const QString& faceSetting)>;

// Tells which credits a student has just earned, beside their face.
class ShopCreditsMessage : public controls::BorderBox, public app::ComponentBaseClass
{
    Q_OBJECT

public:
    explicit ShopCreditsMessage(FaceMaker makeFace);

    // None hides the face.
    void setFaceSetting(const QString& setting);
    void setShopCreditData(const ShopCreditLines& lines);

    controls::Button& closeButton() { return m_close; }
    void onCloseSelected();

private:
    void addLine(const QString& textKey, int points, const QString& styleName);

    FaceMaker m_makeFace;
    std::unique_ptr<display::Component> m_face;
    display::Group m_faceHolder;
    controls::Label m_title;
    controls::Image m_certificateIcon;
    display::Group m_lines;
    controls::Button m_close;
};

} // namespace messages
