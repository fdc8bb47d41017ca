#pragma once

#include "render/IWidget.h"
#include "widgets/parts/Parameters.h"

namespace controls {
class Label;
}

namespace widgets {

// One bar divided into shares of 100 per cent, over a scale, with a legend. For support it is drawn in white,
// and scripts make shares blink and scale texts red.
class BarChart : public render::IWidget
{
    Q_OBJECT

public:
    void initialise() override;
    void startHighLightRegions();
    void HighLighTextRed();
    void HighLighTextWhite();

    const display::PropertyTable& properties() const override;

private:
    struct Layout;
    static const Layout& normalLayout();
    static const Layout& supportLayout();

    void addShares(const Layout& layout);
    void addLegendEntry(const Layout& layout, qsizetype share, double x);
    void addScale(const Layout& layout);
    void chooseHighlights();
    // At level 2 everything is highlighted twice.
    bool isDouble() const { return m_level == 2; }

    Texts m_quantity;
    Texts m_colorCode;
    Texts m_colorNames;
    Texts m_percent;
    Whole m_questionType;
    Given m_isSupport;
    Whole m_level;
    QString m_highlightRegion;
    Texts m_highlightText;

    // What the support parameters chose; none where they chose nothing that is there.
    QList<QPointer<DisplayObject>> m_blinking;
    QList<QPointer<controls::Label>> m_chosenTexts;
};

} // namespace widgets
