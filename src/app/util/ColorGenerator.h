#pragma once

#include <QList>

namespace app {

// Colours related to a base colour: lighter, darker, and with hue, saturation or lightness shifted. A colour is
// a number 0xRRGGBB.
class ColorGenerator
{
public:
    // A negative base leaves the sets empty.
    explicit ColorGenerator(int base = -1);

    // Towards white and towards black; the factor 1 keeps the colour, as does one outside of 0 to 1.
    static int getLightColor(int colour, double factor);
    static int getDarkColor(int colour, double factor);

    // Ten variants each, from shifts of -0.5 to 0.4.
    void generateColorSet(int base);
    QList<int> hueSet;
    QList<int> satSet;
    QList<int> lumSet;

    // All shifts are from -1 to 1; that of the hue turns it by up to a quarter circle.
    int getHueColor(int colour, double hueShift, double saturationShift = 0, double lightnessShift = 0);
    // What the last getHueColor() arrived at: the hue in degrees.
    double getHue() const { return m_hue; }
    double getSat() const { return m_saturation; }
    double getLum() const { return m_lightness; }

private:
    double m_hue = 0;
    double m_saturation = 0;
    double m_lightness = 0;
};

} // namespace app
