#pragma once

#include "render/WidgetBase.h"

namespace diagrams {

class DiagramSubType;

// A diagram of one of the kinds in Diagrams.cpp, chosen by its name. The kind draws itself into this widget
// from the question's data and the activity's pictures, always in the same size, and takes the answer where
// there is one to give. It is made anew whenever the widget is set up.
class DiagramBase : public render::WidgetBase
{
    Q_OBJECT

public:
    explicit DiagramBase(const render::WidgetSource& source);
    ~DiagramBase() override;

    void initialise() override;
    std::optional<QString> getAnswer() const override;
    // Some kinds show their marking when they are asked, so this is for the submission alone.
    bool okToSubmit() const override;
    void setUserAnswer(const std::optional<QString>& answers) override;

    // The answer that was last shown again; live pages leave it alone. Empty at first.
    const QString& storedAnswer() const { return m_storedAnswer; }

    const display::PropertyTable& properties() const override;

protected:
    render::SubType* subType() const override;

private:
    QString m_key;
    std::unique_ptr<DiagramSubType> m_subType;
    QString m_storedAnswer;
    bool m_isReview = false;
};

} // namespace diagrams
