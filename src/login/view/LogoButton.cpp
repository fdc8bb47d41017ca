/*
 * Plays a short show on each press: the version fades in while the pictures after the first appear
 * one by one, then the version fades out again. Each fade starts the next when it ends, through
 * fadeIn(). The first picture stays visible throughout and sets the size of the whole.
 */
#include "login/view/LogoButton.h"

#include "platform/display/Tween.h"

namespace login {

static constexpr double LogoFade = 0.3; // seconds
static constexpr double VersionFade = 0.3;
static constexpr double VersionStays = 2;

LogoButton::LogoButton(const QString& version)
    : Control("LogoButton")
    , m_version(version)
{
    for (size_t i = 0; i < m_logos.size(); ++i) {
        m_logos[i].setPictureName(QString("logo%1").arg(i + 1));
        add(m_logos[i]);
    }
    add(m_version);
    m_version.setAlpha(0);
    reset();
    connect(this, &DisplayObject::pressed, this, &LogoButton::play);
}

void LogoButton::setRatio(double ratio)
{
    // measure() depends on the ratio, so the old size no longer holds.
    m_ratio = ratio;
    invalidateSize();
}

void LogoButton::reset()
{
    // Starts at 1 to leave the first picture alone. Tweens stop before alpha is set, or a running
    // one would raise it again.
    for (size_t i = 1; i < m_logos.size(); ++i) {
        display::stopTweens(m_logos[i]);
        m_logos[i].setAlpha(0);
    }
}

void LogoButton::play()
{
    reset();
    // Also cancels a fade-out still waiting from the last round.
    display::stopTweens(m_version);
    display::play({.target = &m_version, .seconds = VersionFade, .values = {{"alpha", 1.0}}});
    fadeIn(1);
}

void LogoButton::fadeIn(size_t index)
{
    // Past the last picture. With four, that is 3 * 0.3 = 0.9 seconds after the start.
    if (index == m_logos.size()) {
        display::play({.target = &m_version,
                       .seconds = VersionFade,
                       .values = {{"alpha", 0.0}},
                       .delay = VersionStays});
        return;
    }
    const auto& fade =
        display::play({.target = &m_logos[index], .seconds = LogoFade, .values = {{"alpha", 1.0}}});
    connect(&fade, &display::Animation::ended, this, [this, index] { fadeIn(index + 1); });
}

QSizeF LogoButton::measure()
{
    // The ratio scales the picture but not the text below: 200 by 100 at 0.5 with a line of 20
    // gives 100 by 70. arrange() takes the line off again.
    const QSizeF logo = m_ratio * m_logos[0].preferredSize();
    return {logo.width(), logo.height() + m_version.preferredSize().height()};
}

void LogoButton::arrange(QSizeF size)
{
    const double below = m_version.preferredSize().height();
    for (controls::Image& logo : m_logos)
        logo.takeSize({size.width(), size.height() - below});
    m_version.setPos(0, size.height() - below);
    m_version.takeSize({size.width(), below});
    Control::arrange(size);
}

} // namespace login
