#pragma once

#include "platform/clips/Clip.h"
#include "render/IWidget.h"
#include "widgets/parts/Parameters.h"

namespace widgets {

// A scale with a dial from 0 to 100, and a thing that the student puts on it. The weight is asked for
// elsewhere on the page, which can be submitted once the thing was weighed.
class HowHeavyScale : public render::IWidget
{
    Q_OBJECT

public:
    // A weight that makes no sense gives way to the first of these answers.
    explicit HowHeavyScale(const QStringList& answersEnglish = {});

    void initialise() override;
    void setUserAnswer(const std::optional<QString>& answers) override { m_isReview = answers.has_value(); }
    bool okToSubmit() const override { return m_isPlaced; }
    void showWeightScale();
    // As if it had been weighed before.
    void resultsPageWeighingScale();

    const display::PropertyTable& properties() const override;

private:
    void setWeight(const QString& text);
    void addScale();
    void addThing();
    void drop();
    void weigh();
    double needleAngle() const { return m_weight / 10 * 18; }
    // One of the things reaches lower than its foot.
    double lift() const { return m_thingName == 10 ? 10 : 0; }

    double m_answerWeight;
    double m_weight = 0;
    QString m_unit;
    Whole m_thingName;
    Texts m_scaleLabels;
    QString m_smallTickMark; // any text asks for them
    bool m_isReview = false;
    bool m_isPlaced = false;
    QPointer<clips::Clip> m_scale;
    QPointer<clips::Clip> m_thing;
};

} // namespace widgets
