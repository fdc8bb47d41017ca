#pragma once

#include "platform/values/Random.h"
#include "render/IWidget.h"
#include "render/WidgetModel.h"
#include "widgets/parts/Parameters.h"

#include <array>

namespace widgets {

// A grid of two columns and two rows with headings, into which the student sorts dice or squares with a text.
// The answer lists what lies in each cell.
class CarrollDiagram : public render::IWidget
{
    Q_OBJECT

public:
    explicit CarrollDiagram(const render::WidgetSource& source)
        : m_rightAnswer(source.model.answersLocal.value(0))
    {
    }

    void initialise() override;
    // "1;3,2,,4": cells by comma, the last characters of the ids in each by semicolon. Answers are compared
    // letter by letter, but the order in a cell means nothing: the right dice are told as in the right
    // answer.
    std::optional<QString> getAnswer() const override;

    const display::PropertyTable& properties() const override;

private:
    // Where an item goes back to when it is dropped nowhere.
    struct Rest
    {
        QPointF position;
        double rotation = 0;
    };
    struct Place // in a cell
    {
        DisplayObject* item = nullptr;
        Rest former;
    };
    using Cell = std::array<Place, 4>;

    void createInterface();
    void addHeadings();
    void addGrid();
    void addItem(qsizetype number);
    QColor colour(qsizetype number) const;
    // Where squares wait until they are sorted.
    QPointF home(qsizetype number) const;
    void pick(DisplayObject& item);
    void drop(DisplayObject& item);
    Cell* cellFor(const DisplayObject& item);
    QRectF boxOf(const Cell& cell) const;
    void putInto(Cell& cell, DisplayObject& item);

    QString m_rightAnswer;
    Whole m_level;
    Texts m_data0; // one entry for each item
    Texts m_data1; // files give it, nothing needs it
    Texts m_colours;
    Texts m_ids;
    Texts m_question5;                          // the texts on squares
    QString m_text1, m_text2, m_text3, m_text4; // the headings of the columns, then of the rows
    values::Random m_random;
    std::array<Cell, 4> m_cells;
    DisplayObject* m_dragged = nullptr;
    Rest m_rest; // of the dragged item
};

} // namespace widgets
