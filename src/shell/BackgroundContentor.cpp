/*
 * Shows the backdrop and swaps its two file pictures on command. Both go through load, which
 * replaces the picture of a Layer when its link changes, and reportFailure takes away one that
 * cannot be loaded. Whether the theme shows is kept apart from its picture, so it outlasts a
 * change of theme.
 */
#include "shell/BackgroundContentor.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/SharedActions.h"
#include "app/logging/FlurryLogTypeEnum.h"

#include <QUrl>

namespace shell {

using app::SharedActions::SET_BACKGROUND;
using app::SharedActions::SET_THEME;
using app::SharedActions::SHOW_THEME;
using controls::Image;

// Fixed depths keep the theme over the background, whichever is loaded last.
constexpr double backgroundDepth = 2, themeDepth = 3;

BackgroundContentor::BackgroundContentor()
    : m_loginImage("backgroundImageSkin")
{
    m_loginImage.place({.percentWidth = 100, .percentHeight = 100});
    add(m_loginImage);
    setTouchable(false);
}

void BackgroundContentor::registerLocalCommanderActions(app::Commander& commander)
{
    commander.registerAction(SET_THEME, this, &BackgroundContentor::setTheme);
    commander.registerAction(SET_BACKGROUND, this, &BackgroundContentor::setBackground);
    commander.registerAction(SHOW_THEME, this, &BackgroundContentor::showTheme);
}

void BackgroundContentor::setTheme(const QString& link)
{
    load(m_theme, link, themeDepth);
    // load may have made a new picture, which does not know the remembered visibility yet.
    showTheme(m_isThemeVisible);
}

void BackgroundContentor::setBackground(const QString& link)
{
    load(m_background, link, backgroundDepth);
}

void BackgroundContentor::showTheme(bool visible)
{
    m_isThemeVisible = visible;
    if (m_theme.picture)
        m_theme.picture->setVisible(visible);
}

void BackgroundContentor::load(Layer& layer, const QString& link, double depth)
{
    if (link == layer.link)
        return;
    layer.link = link;
    layer.picture.reset();
    if (link.isEmpty())
        return;
    layer.picture = std::make_unique<Image>();
    Image* picture = layer.picture.get();
    // Connected before setFile, so that a failure during that call is heard too. The reference to
    // the layer holds because both layers are members.
    connect(picture, &Image::loadFailed, this, [this, &layer, picture] { reportFailure(layer, picture); });
    picture->place({.percentWidth = 100, .percentHeight = 100});
    picture->setDepth(depth);
    add(*picture);
    const QUrl address(link);
    picture->setFile(address.isLocalFile() ? address.toLocalFile() : link);
}

// The link stays remembered, so that asking for the same file again does nothing.
void BackgroundContentor::reportFailure(Layer& layer, const Image* picture)
{
    // Ignores a picture that the layer no longer holds.
    if (layer.picture.get() != picture)
        return;
    layer.picture->removeFromContainer();
    // The picture is still sending the signal that led here, so it must not be deleted at once.
    layer.picture.release()->deleteLater();
    runCommander(app::FlurryActions::LOG_ERROR, app::FlurryLogTypeEnum::SET_BACKGROUND_FAILED,
                 QVariant(QString("%1: %2").arg(layer.name, layer.link)));
}

void BackgroundContentor::cleanUp()
{
    ComponentBaseClass::cleanUp();
    // An empty link removes the picture and forgets the old link, so the same file can be loaded
    // again later.
    setTheme({});
    setBackground({});
    showTheme(true);
}

} // namespace shell
