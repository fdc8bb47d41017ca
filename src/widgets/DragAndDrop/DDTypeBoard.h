#pragma once

#include "widgets/DragAndDrop/DDTypeDefault.h"

namespace widgets {

// Named items go onto zones, whichever are free; the answer names those that lie on one. The pictures of the
// items take the colours that the question's data give them, each with a drawing of its own above.
class DDTypeBoard : public DDTypeDefault
{
public:
    explicit DDTypeBoard(DragAndDrop& board)
        : DDTypeBoard(board, {})
    {
    }

    void initialise() override;
    // "Apple;Pear"
    QString getAnswer() const override;
    bool okToSubmit() const override { return isAnyZoneFilled(); }
    void showReviewPage(const QString& answer) override;
    void showStepAnswer(bool correct, const QString& answer) override;
    void showCorrectAnswerStep(const QString& text) override;
    // Marks the items by the names of the question's right answer.
    void markCorrectItemsFromName(const QString& text);
    // Items on zones get a tick or a cross; an arrow points at those that are missing there.
    void showCorrectDropItemsByName(const QStringList& names);
    const render::SubTypeOperations& operations() const override;

protected:
    // What the types of this family differ in. Lists of the data count from 0; -1 is none.
    struct Traits
    {
        QChar separator = ';';
        int turns = -1; // the list of angles
        int colours = 1;
        QString drawingPrefix = {};   // the drawing is named as the item, after this
        bool countsLaidItems = false; // those that the file itself laid on a zone
    };
    DDTypeBoard(DragAndDrop& board, const Traits& traits)
        : DDTypeDefault(board)
        , m_traits(traits)
    {
    }

    const Traits& traits() const { return m_traits; }
    DropZone* zoneFor(const DropItem& item) const override { return freeZoneOrAreaUnder(item); }
    // Names of the items on zones, in lower case.
    QStringList placedNames() const;
    // The same, then "n/a" in place of each other item.
    QString placedNamesAndGaps() const;
    // Answers are compared letter by letter, and of two things of one name either may lie there: the right
    // names are told as in the right answer, whatever their order.
    QString answerOf(const QStringList& names) const;

private:
    bool isPlaced(const DropItem& item) const;
    void decorate(DropItem& item, qsizetype place);

    Traits m_traits;
};

// Items may be turned. "apple,n/a": as many entries as there are items.
class DDTypeBoard86N87 : public DDTypeBoard
{
public:
    explicit DDTypeBoard86N87(DragAndDrop& board)
        : DDTypeBoard(board, {.separator = ',', .turns = 1, .colours = 2, .drawingPrefix = "Graphic"})
    {
    }
    QString getAnswer() const override { return placedNamesAndGaps(); }
};

// Items are named by numbers, and the answer is in their order. "3;12"
class DDTypeBoard834 : public DDTypeBoard
{
public:
    explicit DDTypeBoard834(DragAndDrop& board);
    QString getAnswer() const override;
};

class DDTypeBoardNA : public DDTypeBoard
{
public:
    explicit DDTypeBoardNA(DragAndDrop& board)
        : DDTypeBoard(board, {.drawingPrefix = "Shape", .countsLaidItems = true})
    {
    }
    QString getAnswer() const override { return placedNamesAndGaps(); }
};

// Items keep their looks.
class DDTypeTable : public DDTypeBoard
{
public:
    explicit DDTypeTable(DragAndDrop& board)
        : DDTypeBoard(board, {.separator = ',', .countsLaidItems = true})
    {
    }
    void initialise() override {}
    QString getAnswer() const override { return placedNamesAndGaps(); }
    void showCorrectAnswerStep(const QString& text) override;
    const render::SubTypeOperations& operations() const override { return DDTypeDefault::operations(); }
};

} // namespace widgets
