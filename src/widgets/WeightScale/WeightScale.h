#pragma once

#include "render/IWidget.h"
#include "widgets/parts/Parameters.h"

namespace widgets {

// A row of scales, each with a thing on it and a needle between light and heavy. The student taps one; the
// answer is its place in the row.
class WeightScale : public render::IWidget
{
    Q_OBJECT

public:
    void initialise() override;
    // The stored answer until a scale was tapped.
    std::optional<QString> getAnswer() const override;
    void setUserAnswer(const std::optional<QString>& answers) override { m_storedAnswer = answers; }
    // Makes a scale glow without choosing it.
    void highlightUserAns(const QString& place);

    const display::PropertyTable& properties() const override;

private:
    void addScale(qsizetype place, double x);
    void select(qsizetype place);

    Texts m_objectNumber;
    Texts m_objectOrder;
    Texts m_scaleTexts;
    // Files may give these; the row looks the same.
    Texts m_scaleLabels;
    Whole m_level;
    std::optional<QString> m_storedAnswer;
    QList<DisplayObject*> m_scales;
    std::optional<qsizetype> m_selected;
};

} // namespace widgets
