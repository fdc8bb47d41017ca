/*
 * Draws five pictures that act as toggles: pressing one shows or hides the circle inside it. The
 * circles' visibility is the only record of the choice, so the answer is read from it and an
 * answer to be shown again is written back to it. Marking compares the circled names with the
 * right ones and hangs a sign on a picture where one is due.
 */
#include "diagrams/Diagram829.h"

namespace diagrams {

void Diagram829::initialise()
{
    for (int place = 0; place < 5; ++place)
        addButton(place);
}

void Diagram829::addButton(int place)
{
    auto& face = widget().make<DisplayObject>();
    face.setName(data(place));
    face.setPos(20 + 156 * place, 160);
    face.setTouchedAsWhole(true);
    addPicture(face, "pic" + data(place));
    DisplayObject& circle = addPicture(face, "circle_mc" + QString::number(place + 1));
    // Centres the circle on the point (14, 14) of the picture whatever its size: one 40 wide
    // starts at x = -6.
    circle.setPos(14 - circle.width() / 2, 14 - circle.height() / 2);
    circle.hide();
    connect(&face, &DisplayObject::pressed, this, [&circle] { circle.setVisible(!circle.isVisible()); });
    m_buttons.append({data(place), &face, &circle});
}

std::optional<QString> Diagram829::getAnswer() const
{
    QStringList names;
    for (const Button& button : m_buttons) {
        if (button.circle->isVisible())
            names.append(button.name);
    }
    // With nothing marked this is an empty string and not nullopt, which okToSubmit relies on when
    // it dereferences the result.
    return widgets::sortedByNumber(names).join(';');
}

void Diagram829::showGivenAnswer(const QString& answer)
{
    const QStringList names = answer.split(';');
    for (const Button& button : m_buttons)
        button.circle->setVisible(names.contains(button.name));
}

void Diagram829::submission()
{
    using widgets::Sign;
    // Joined first and split again, so that a single entry "2;5" counts as two names just as two
    // entries do.
    const QStringList right = model().answersLocal.join(';').split(';');
    for (Button& button : m_buttons) {
        // Marking can run repeatedly. The old sign goes first, and the QPointer then clears
        // itself, so a picture that needs no sign now keeps none.
        delete button.sign;
        const DisplayObject& face = *button.face;
        const QSizeF size(face.width(), face.height());
        const bool isRight = right.contains(button.name);
        if (button.circle->isVisible())
            button.sign = &widgets::addSign(*button.face, isRight ? Sign::Tick : Sign::Cross,
                                            {size.width() / 4, size.height() - 20, 40, 40});
        else if (isRight)
            button.sign = &widgets::addSign(*button.face, Sign::Arrow,
                                            {size.width() / 2 - 20, size.height() - 10, 40, 40});
    }
}

void Diagram829::showAnswerObject()
{
    if (!widget().storedAnswer().isEmpty())
        showGivenAnswer(widget().storedAnswer());
    submission();
}

const render::SubTypeOperations& Diagram829::operations() const
{
    static const auto table = render::SubTypeOperations()
                                  .operation("submission", &Diagram829::submission)
                                  .operation("showAnswerObject", &Diagram829::showAnswerObject);
    return table;
}

} // namespace diagrams
