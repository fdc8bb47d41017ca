/*
 * Dresses the items of a board, tells which of them lie on zones, and marks them against the right
 * names. Subclasses set Traits, which choose the separator, the data lists for angles and colours,
 * the drawings, and whether an item counts that merely lies in a zone without having been assigned
 * to it. isPlaced is the one test for this, shared by the answers, the restoring and the marks.
 * Answers are built from placedNames in the order of the items, not of the zones.
 */
#include "widgets/DragAndDrop/DDTypeBoard.h"

#include "platform/clips/Clip.h"
#include "platform/values/Numbers.h"
#include "widgets/parts/Parameters.h"
#include "widgets/parts/Parts.h"

#include <cmath>

namespace widgets {

// Black for what is no number of a colour.
static QColor colourNumbered(const QString& list, qsizetype place)
{
    static const QList<QRgb> colours{0x99CC00, 0xCC0000, 0xFFFF00, 0xFF6600, 0xFF00FF, 0x0066FF, 0x33CCFF};
    const QStringList numbers = list.split(',');
    // For the list "1,6" the first item gets 0xCC0000 and the second 0x33CCFF; a third item, a 7
    // or a 1.5 gets black. The checks come before the list is indexed.
    const double number = place < numbers.size() ? numbers::fromText(numbers[place]) : -1;
    const bool isColour = number >= 0 && number < double(colours.size()) && number == std::floor(number);
    return isColour ? QColor::fromRgb(colours[qsizetype(number)]) : QColor(Qt::black);
}

void DDTypeBoard::initialise()
{
    for (qsizetype i = 0; i < board().items().size(); ++i)
        decorate(*board().items()[i], i);
}

void DDTypeBoard::decorate(DropItem& item, qsizetype place)
{
    const QStringList& data = board().model().data;
    const double turn = Texts(data.value(m_traits.turns)).number(place);
    // Measured before the item is turned: the drawing is placed at this corner and then turned
    // around its own middle by the same angle.
    const QRectF whole = item.picture().bounds();
    item.turn(turn);
    item.picture().setTint(colourNumbered(data.value(m_traits.colours), place));

    // With the prefix "Graphic" an item "3" uses the clip "Graphic3"; without a prefix "apple"
    // uses "Apple". An item whose clip is missing keeps just its tinted picture.
    const QString name = m_traits.drawingPrefix.isEmpty() ? DragAndDrop::toUpperCaseFirstLetter(item.name())
                                                          : m_traits.drawingPrefix + item.name();
    const clips::Clip* drawing = board().liveClip(name);
    if (!drawing)
        return;
    const auto clip = drawing->another();
    // Hidden so that the tinted picture shows behind the drawing. This has to happen before the
    // copy is taken from the clip.
    if (DisplayObject* background = clip->child("bg"))
        background->setAlpha(0);
    DisplayObject& copy = addOwned(item.face(), clips::smoothedCopy(*clip));
    copy.setPos(whole.topLeft());
    copy.rotateAroundMiddle(turn);
}

bool DDTypeBoard::isPlaced(const DropItem& item) const
{
    const auto holds = [&](const DropZone& zone) { return item.isLaidInto(zone); };
    return item.zone || (m_traits.countsLaidItems && std::ranges::any_of(board().zones(), holds));
}

QStringList DDTypeBoard::placedNames() const
{
    QStringList names;
    for (const DropItem* item : board().items()) {
        if (isPlaced(*item))
            names.append(item->name());
    }
    return names;
}

QString DDTypeBoard::placedNamesAndGaps() const
{
    // With three items and only "apple" placed, the list becomes apple, n/a, n/a.
    QStringList names = placedNames();
    while (names.size() < board().items().size())
        names.append("n/a");
    return answerOf(names);
}

QString DDTypeBoard::answerOf(const QStringList& names) const
{
    const QString right = board().model().answersLocal.value(0);
    // A permutation needs the same names equally often and in the same case. For the right answer
    // "Pear;Apple", placed items Apple and Pear are told as "Pear;Apple"; any other set keeps the
    // order of the items.
    const bool isRight = std::ranges::is_permutation(names, right.split(m_traits.separator));
    return isRight ? right : names.join(m_traits.separator);
}

static QStringList capitalised(QStringList names)
{
    for (QString& name : names)
        name = DragAndDrop::toUpperCaseFirstLetter(name);
    return names;
}

QString DDTypeBoard::getAnswer() const
{
    return answerOf(capitalised(placedNames()));
}

void DDTypeBoard::showReviewPage(const QString& answer)
{
    for (const QString& name : answer.split(m_traits.separator)) {
        // Items already dealt with have moved set, here or by moveItemToZone, so a name that
        // occurs twice in the answer leads to two different items.
        DropItem* item = name == "n/a" ? nullptr : board().getNextDropItemNameNotMoved(name);
        if (item && isPlaced(*item))
            item->moved = true; // where it is
        else if (item)
            moveItemToZone(board().getNextAvailableZone(), *item);
    }
}

void DDTypeBoard::showStepAnswer(bool correct, const QString& answer)
{
    if (!correct && !answer.isEmpty())
        showCorrectDropItemsByName(answer.split(m_traits.separator));
}

void DDTypeBoard::showCorrectAnswerStep(const QString& text)
{
    if (!text.isEmpty())
        markCorrectItemsFromName(text);
}

void DDTypeBoard::markCorrectItemsFromName(const QString& text)
{
    const render::WidgetModel& model = board().model();
    // The text only decides whether to mark at all; the names come from answerHashLocal.
    if (text == "0" || !model.answersLocal.join(',').isEmpty())
        showCorrectDropItemsByName(model.answerHashLocal.split(m_traits.separator));
}

void DDTypeBoard::showCorrectDropItemsByName(const QStringList& names)
{
    for (DropItem* item : board().items()) {
        // Case is ignored, as the names in an answer may be capitalised while those of the items
        // are not. An item that is neither placed nor right gets no mark.
        const bool isRight = names.contains(item->name(), Qt::CaseInsensitive);
        if (isPlaced(*item))
            board().mark(*item, isRight ? Sign::Tick : Sign::Cross);
        else if (isRight)
            board().mark(*item, Sign::Arrow);
    }
}

const render::SubTypeOperations& DDTypeBoard::operations() const
{
    static const auto table =
        render::SubTypeOperations(DDTypeDefault::operations())
            .operation("markCorrectItemsFromName", &DDTypeBoard::markCorrectItemsFromName)
            .operation("showCorrectDropItemsByName", &DDTypeBoard::showCorrectDropItemsByName);
    return table;
}

// Older questions have one list for both angles and colours.
DDTypeBoard834::DDTypeBoard834(DragAndDrop& board)
    : DDTypeBoard(board,
                  {.turns = 1, .colours = board.model().data.size() > 2 ? 2 : 1, .drawingPrefix = "Graphic"})
{
}

QString DDTypeBoard834::getAnswer() const
{
    // Sorted by value, so that 3 comes before 12, which a comparison of texts would reverse. The
    // order is thus settled without answerOf.
    return capitalised(sortedByNumber(placedNames())).join(traits().separator);
}

void DDTypeTable::showCorrectAnswerStep(const QString&)
{
    // Takes the names from the first right answer whatever the text is, where the base class would
    // use answerHashLocal.
    showCorrectDropItemsByName(board().model().answersLocal.value(0).split(traits().separator));
}

} // namespace widgets
