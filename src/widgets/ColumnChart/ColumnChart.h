#pragma once

#include "platform/values/Random.h"
#include "render/Flag.h"
#include "render/IWidget.h"
#include "widgets/parts/Parameters.h"

namespace controls {
class Label;
}

namespace widgets {

// Four columns on a scale from 0 to 12. The support layout is smaller and has marks for the answer's columns,
// which scripts show and hide.
class ColumnChart : public render::IWidget
{
    Q_OBJECT

public:
    void initialise() override;
    void drawColumChart();
    void drawSupportColumChart();

    // These do something in the support layout only.
    void makeTxtRed() { colourAnswerLabels(Qt::red); }
    void revertTextWhite() { colourAnswerLabels(Qt::black); }
    void drawAnsLine();
    void hideAnsLine();
    void getClear();

    // The parts of the chart proper are found here too.
    DisplayObject* child(const QString& name) const override;
    const display::PropertyTable& properties() const override;

private:
    struct Layout;
    struct Mark // of one answer
    {
        QString text;
        QPointer<controls::Label> columnLabel;
        QPointer<DisplayObject> line, greyBox, box, movingBox;
        void setVisible(bool visible) const;
    };

    static const Layout& normalLayout();
    static const Layout& supportLayout();
    void drawChart(const Layout& layout);
    void addScale(const Layout& layout);
    void addColumns(const Layout& layout);
    QList<QColor> fourColours();
    void addMark(const QString& answer, const QString& suffix);
    void colourAnswerLabels(const QColor& colour);
    void flyOut(const Mark& mark);

    Texts m_chartData;
    Texts m_chartLabel;
    QString m_ansData;
    Whole m_level{1};
    render::Flag m_isSupport;

    values::Random m_random;
    QPointer<DisplayObject> m_chart;
    QList<QPointer<controls::Label>> m_scaleLabels;
    QList<QPointer<controls::Label>> m_columnLabels;
    QList<Mark> m_marks; // empty outside the support layout
};

} // namespace widgets
