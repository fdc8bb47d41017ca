#pragma once

#include "render/WidgetBase.h"
#include "widgets/DragAndDrop/BoardLists.h"
#include "widgets/DragAndDrop/DropItem.h"
#include "widgets/DragAndDrop/DropZone.h"
#include "widgets/parts/Parts.h"

#include <deque>

namespace widgets {

class DDTypeDefault;

// A board on which the student drags items onto zones. Files describe zones, areas and items in lists; an
// answer type, chosen by name, decides where a dropped item goes and what the answer is, and may put its own
// things on the board.
class DragAndDrop : public render::WidgetBase
{
    Q_OBJECT

public:
    explicit DragAndDrop(const render::WidgetSource& source);
    ~DragAndDrop() override;

    void initialise() override;
    std::optional<QString> getAnswer() const override;
    void setCorrectAnswer(const QString& answer) override;
    void setUserAnswer(const std::optional<QString>& answers) override { m_storedAnswer = answers; }
    bool okToSubmit() const override;

    // What lies on the board. Zones and areas are never taken away while it is shown.
    std::deque<DropZone>& zones() { return m_zones; }
    const std::deque<DropZone>& zones() const { return m_zones; }
    const std::deque<DropArea>& areas() const { return m_areas; }
    const QList<DropItem*>& items() const { return m_items; }
    DropItem* itemIn(const DropZone& zone) const;
    // The last item of that name, whatever its case; none, with a trace, when there is none.
    DropItem* getDropItem(const QString& name) const;
    DropItem* getNextDropItemNameNotMoved(const QString& name) const;
    DropArea* getDropArea(const QString& name);
    // The first free one, if possible without anything that the file laid there.
    DropZone* getNextAvailableZone();

    // From bottom to top.
    enum class Layer { Areas, Zones, Items, Covers, Signs, Held };
    // Only items take touches.
    DisplayObject& show(Layer layer, std::unique_ptr<DisplayObject> object, QPointF position);
    DropZone& addDropZone(DropZone zone, std::unique_ptr<DisplayObject> picture = nullptr);
    DropArea& addDropArea(const DropArea& area, std::unique_ptr<DisplayObject> picture = nullptr);
    DropItem& addDropItem(std::unique_ptr<DropItem> item);

    using Sign = widgets::Sign;
    DisplayObject& addSign(Sign sign, const QRectF& box);
    // An item has one mark at a time, which follows it.
    void mark(DropItem& item, Sign sign);
    void pointAt(const DropZone& zone);
    void crossOut(const DropArea& area);
    // The tick or cross for the whole board; there is one.
    void showVerdict(bool correct, QPointF position = {570, 590});
    // A clean layer above the items for the right answers; the former one goes.
    DisplayObject& newCorrections();

    // The number of the zone that took the last item, none after one went home; on a results page at first
    // the stored answer.
    std::optional<QString> currentUserAnswer;
    const std::optional<QString>& storedAnswer() const { return m_storedAnswer; }

    const display::PropertyTable& properties() const override;

protected:
    render::SubType* subType() const override;

private:
    void setDropZones(const QString& list) { keep(m_zoneList, lists::addZone, list); }
    void setDropIDZones(const QString& list) { keep(m_zoneList, lists::addNamedZone, list); }
    void setDropZoneLabels(const QString& list) { keep(m_zoneList, lists::addZoneWithLabel, list); }
    void setDropItems(const QString& list) { keep(m_itemList, lists::addItem, list); }
    void setDropItemBtns(const QString& list) { keep(m_itemList, lists::addButton, list); }
    void setItemDropAreas(const QString& list) { keep(m_itemList, lists::addAreaWithItems, list); }
    void setDropAreas(const QString& list) { keep(m_areaList, lists::addArea, list); }
    void setZoneDropAreas(const QString& list) { keep(m_areaList, lists::addAreaWithZones, list); }
    void setAnswerType(const QString& key);

    // In place of what lies on the board.
    void showUserAnswer(const QString& answer);
    void moveDropItem(const QString& call);
    void addMeasureItem(const QString& call);
    void showCorrectAnswerStep(const QString& text);
    void setDropItemLabelName(const QString& call);
    void setDropAreaMarkingPosition(const QString& call);

    struct List
    {
        lists::Add add = nullptr;
        QString text;
    };
    // The first list of its group holds.
    static void keep(List& list, lists::Add add, const QString& text);
    void build(const List& list);
    void pick(DropItem& item);
    void drop(DropItem& item);

    List m_zoneList;
    List m_areaList;
    List m_itemList;
    QString m_answerTypeKey;
    std::optional<QString> m_storedAnswer;

    std::deque<DropZone> m_zones;
    std::deque<DropArea> m_areas;
    QList<DropItem*> m_items;
    std::unique_ptr<DDTypeDefault> m_answerType;
    QPointer<DisplayObject> m_verdict;
    QPointer<DisplayObject> m_corrections;
    QHash<const void*, QPointer<DisplayObject>> m_pointers; // at zones and areas
};

} // namespace widgets
