#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "platform/controls/Image.h"
#include "platform/display/Group.h"

namespace shell {

// What lies behind every view: a fixed picture, over it the sky of the time of day and the student's theme.
// The latter two come from files.
class BackgroundContentor : public display::Group, public app::ComponentBaseClass
{
    Q_OBJECT

public:
    BackgroundContentor();

    // Of a picture in the style sheet.
    void setLoginImageName(const QString& name) { m_loginImage.setPictureName(name); }

    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    struct Layer
    {
        const char* name; // in reports
        QString link;
        std::unique_ptr<controls::Image> picture;
    };

    void setTheme(const QString& link);
    void setBackground(const QString& link);
    void showTheme(bool visible);
    void load(Layer& layer, const QString& link, double depth);
    void reportFailure(Layer& layer, const controls::Image* picture);

    controls::Image m_loginImage;
    Layer m_background{"background", {}, {}};
    Layer m_theme{"theme", {}, {}};
    bool m_isThemeVisible = true;
};

} // namespace shell
