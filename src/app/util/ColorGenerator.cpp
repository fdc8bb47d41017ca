/*
 * Computes colour variants by splitting a colour into channels, changing them and packing them
 * again. Lighter and darker ones scale the channels directly; shifted ones go through hue,
 * saturation and lightness in getHueColor(), which leaves these in the fields behind the getters.
 * generateColorSet() calls it for each variant, so afterwards the getters tell of the last
 * lightness variant.
 */
#include "app/util/ColorGenerator.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace app {

using Channels = std::array<double, 3>;

static Channels channelsOf(int colour)
{
    return {double(colour >> 16 & 0xFF), double(colour >> 8 & 0xFF), double(colour & 0xFF)};
}

static int packed(const Channels& channels)
{
    return int(channels[0]) << 16 | int(channels[1]) << 8 | int(channels[2]);
}

static double usable(double factor)
{
    // NaN fails both comparisons and so counts as 1 too.
    return factor >= 0 && factor <= 1 ? factor : 1;
}

ColorGenerator::ColorGenerator(int base)
{
    if (base >= 0)
        generateColorSet(base);
}

int ColorGenerator::getLightColor(int colour, double factor)
{
    Channels channels = channelsOf(colour);
    // Shrinks the distance to 256: with the factor 0.5, 100 becomes 256 - 156 * 0.5 = 178. The
    // factor 0 gives 256, which without the cap would spill into the next channel.
    for (double& channel : channels)
        channel = std::min(255.0, 256 - (256 - channel) * usable(factor));
    return packed(channels);
}

int ColorGenerator::getDarkColor(int colour, double factor)
{
    Channels channels = channelsOf(colour);
    for (double& channel : channels)
        channel *= usable(factor);
    return packed(channels);
}

static double shifted(double value, double shift)
{
    // Scales instead of adding, so a grey, whose saturation is 0, stays grey. The limit of 0.99
    // keeps the resulting channels below 256.
    return std::clamp(value * (1 + std::clamp(shift, -1.0, 1.0)), -0.99, 0.99);
}

static double channelAt(double position, double p, double q)
{
    position += position < 0 ? 1 : 0;
    position -= position > 1 ? 1 : 0;
    if (position < 1.0 / 6)
        return p + (q - p) * 6 * position;
    if (position < 1.0 / 2)
        return q;
    return position < 2.0 / 3 ? p + (q - p) * 6 * (2.0 / 3 - position) : p;
}

int ColorGenerator::getHueColor(int colour, double hueShift, double saturationShift, double lightnessShift)
{
    Channels channels = channelsOf(colour);
    for (double& channel : channels)
        channel = std::min(channel, 240.0) / 256;
    const auto [r, g, b] = channels;
    const double max = std::max({r, g, b}), min = std::min({r, g, b}), range = max - min;

    m_lightness = (max + min) / 2;
    m_hue = m_saturation = 0;
    if (range > 0) {
        // The 360 keeps the hue from being negative: 0xFF0040 gives -16 at first, then 344.
        m_hue = max == r   ? std::fmod(60 * (g - b) / range + 360, 360)
                : max == g ? 60 * (b - r) / range + 120
                           : 60 * (r - g) / range + 240;
        m_saturation = range / (m_lightness < 0.5 ? max + min : 2 - max - min);
    }
    // The hue may now lie between -90 and 450; channelAt() takes off or adds the one turn that
    // this needs.
    m_hue += 90 * (std::abs(hueShift) <= 1 ? hueShift : 1);
    m_saturation = shifted(m_saturation, saturationShift);
    m_lightness = shifted(m_lightness, lightnessShift);

    const double q = m_lightness < 0.5 ? m_lightness * (1 + m_saturation)
                                       : m_lightness + m_saturation - m_lightness * m_saturation;
    const double p = 2 * m_lightness - q;
    const double position = m_hue / 360;
    return packed({channelAt(position + 1.0 / 3, p, q) * 256, channelAt(position, p, q) * 256,
                   channelAt(position - 1.0 / 3, p, q) * 256});
}

void ColorGenerator::generateColorSet(int base)
{
    for (QList<int>* set : {&hueSet, &satSet, &lumSet})
        set->clear();
    for (int i = 0; i < 10; ++i) {
        const double shift = 0.1 * i - 0.5;
        hueSet.append(getHueColor(base, shift));
        satSet.append(getHueColor(base, 0, shift));
        lumSet.append(getHueColor(base, 0, 0, shift));
    }
}

} // namespace app
