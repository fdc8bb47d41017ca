#pragma once

#include "diagrams/DiagramSubType.h"

namespace diagrams {

// Five pictures, of which the student marks any with a green circle. The answer lists their names in the
// order of their numbers, as "2;5".
class Diagram829 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;

    void initialise() override;
    std::optional<QString> getAnswer() const override;
    bool okToSubmit() override { return !getAnswer()->isEmpty(); }
    void showGivenAnswer(const QString& answer) override;
    // Ticks and crosses on the marked pictures, arrows at the right ones that are not.
    void submission();
    // The same for the answer that the page shows again.
    void showAnswerObject();
    const render::SubTypeOperations& operations() const override;

private:
    struct Button
    {
        QString name;
        DisplayObject* face;
        DisplayObject* circle; // visible on marked pictures
        QPointer<DisplayObject> sign = nullptr;
    };

    void addButton(int place);

    QList<Button> m_buttons;
};

} // namespace diagrams
