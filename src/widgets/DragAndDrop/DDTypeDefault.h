#pragma once

#include "widgets/DragAndDrop/DragAndDrop.h"

namespace widgets {

// What a board leaves to its answer type, and the type that holds where a file names none: one item goes onto
// one of several zones, and the answer is the zone's number. Other types differ in what they override;
// scripts reach the operations of their tables.
class DDTypeDefault : public render::SubType
{
public:
    explicit DDTypeDefault(DragAndDrop& board)
        : m_board(board)
    {
    }

    // Once the board has what its file lists.
    virtual void initialise() {}
    virtual QString getAnswer() const;
    virtual bool okToSubmit() const;
    // An item was let go. It is in no zone then.
    virtual void handleDropItemMouseUp(DropItem& item);
    // Puts the items as they were when this answer was given.
    virtual void showReviewPage(const QString& answer);
    // The question was marked; the text is the right answer.
    virtual void showStepAnswer(bool correct, const QString& answer);
    virtual void showCorrectAnswerStep(const QString& text) { Q_UNUSED(text) }
    // Takes the items off the board.
    void cleanup();
    const render::SubTypeOperations& operations() const override;

protected:
    using DisplayObject = display::DisplayObject;
    using Sign = DragAndDrop::Sign;
    using Layer = DragAndDrop::Layer;

    DragAndDrop& board() const { return m_board; }
    // Numbers of this list come from 0 on.
    QStringList dataList(int number) const { return m_board.model().data.value(number).split(','); }
    int dataNumber(int number, int most) const;

    // The zone that takes a released item; none sends it home.
    virtual DropZone* zoneFor(const DropItem& item) const { return freeZoneUnder(item); }
    bool isFree(const DropZone& zone) const { return !m_board.itemIn(zone); }
    // The first one.
    DropZone* freeZoneIn(const DropArea& area) const;
    // The free zone that the item was meant for.
    DropZone* freeZoneUnder(const DropItem& item) const;
    // The same, or else one in the area with room below it.
    DropZone* freeZoneOrAreaUnder(const DropItem& item) const;

    // False when the zone holds an item.
    bool moveItemToZone(const DropZone* zone, DropItem& item);
    void moveItemOutOfZones(DropItem& item);

    bool isAnyZoneFilled() const;
    bool isEveryZoneFilled() const;

private:
    DragAndDrop& m_board;
};

} // namespace widgets
