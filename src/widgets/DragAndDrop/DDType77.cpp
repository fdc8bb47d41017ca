/*
 * Shows a row of coloured shapes with gaps and, below it, a supply of shapes to drag into them.
 * The same function draws a shape for the pattern, the supply and the corrections, so it looks
 * alike in each. Zones are numbered from 1, and the review and the corrections use that index to
 * find a gap's shape in the comma-separated answer.
 */
#include "widgets/DragAndDrop/DDType77.h"

#include "widgets/parts/Parameters.h"
#include "widgets/parts/Parts.h"

namespace widgets {

// Numbered from 1 in the data.
static const QList<QRgb> shapeColours{0x339900, 0x99CC00, 0xCC0000, 0xFFFF00, 0xFF6600,
                                      0xF8A95C, 0xFF00FF, 0x0066FF, 0x33CCFF, 0x6600FF};

// Shapes other than "0" give an object in any case, though an empty one if the clip or its parts
// are not found.
std::unique_ptr<display::DisplayObject> DDType77::picture(const QString& shape) const
{
    if (shape == "0")
        return board().copyOfClip("Shape0");
    auto whole = std::make_unique<DisplayObject>();
    const clips::Clip* clip = board().liveClip("Shape" + shape);
    for (const char* name : {"Clip_hl", "Clip_bg"}) {
        if (const DisplayObject* part = clip ? clip->child(name) : nullptr)
            addOwned(*whole, clips::smoothedCopy(*part)).setName(name);
    }
    // Shape "3" reads the third colour number; if that is 2, the tint is 0x99CC00. A number below
    // 1 or past the table gives black.
    const auto number = Texts(board().model().data.value(5)).number(shape.toInt() - 1);
    if (DisplayObject* ground = whole->child("Clip_bg"))
        ground->setTint(number < 1 ? QColor(Qt::black)
                                   : QColor::fromRgb(shapeColours.value(int(number) - 1)));
    return whole;
}

void DDType77::initialise()
{
    constexpr qsizetype mostShapes = 20;
    addPattern();
    // Each data entry from the offset on stands for one shape; here only their number matters.
    const qsizetype count = std::min(board().model().data.size() - m_shapeDataOffset, mostShapes);
    QPointF position(180, 430);
    for (int shape = 1; shape <= count; ++shape) {
        const DropItem& item = addShape(QString::number(shape), position);
        position.rx() += std::trunc(item.box().width()) + 40;
    }
    if (auto frame = board().copyOfClip("PaternBorder"))
        board().show(Layer::Covers, std::move(frame), {80, 410});
}

void DDType77::addPattern()
{
    constexpr qsizetype longest = 40;
    QStringList pattern = dataList(6);
    // The dashes go before the cut, so they do not count towards the longest pattern.
    pattern.removeAll("-");
    const int level = board().model().level;
    QPointF position(level == 3 ? 40 : level == 2 ? 130 : 190, 200);
    for (const QString& shape : pattern.first(std::min(pattern.size(), longest))) {
        auto shown = picture(shape);
        if (!shown)
            continue;
        // Measured here because shown is moved away before the position advances.
        const double width = shown->width();
        if (shape == "0")
            board().addDropZone({.name = "Shape0", .box = {position - QPointF(0, 10), QSizeF()}},
                                std::move(shown));
        else
            board().show(Layer::Zones, std::move(shown), position);
        position.rx() += std::trunc(width) + 4;
    }
}

const DropItem& DDType77::addShape(const QString& shape, QPointF position)
{
    DropItem& item =
        board().addDropItem(std::make_unique<DropItem>("Shape" + shape, picture(shape), position));
    // Holds copies of the shape and its first position, so the successor appears there even though
    // this item has moved.
    item.replace = [this, shape, position] { addShape(shape, position); };
    return item;
}

QString DDType77::getAnswer() const
{
    QStringList shapes;
    for (const DropZone& zone : board().zones()) {
        // "Shape7" gives "7": only the length of the prefix is used, not its spelling. A gap
        // without a shape adds nothing.
        if (const DropItem* item = board().itemIn(zone))
            shapes.append(item->name().mid(QString("shape").size()));
    }
    return shapes.join(',');
}

void DDType77::showReviewPage(const QString& answer)
{
    const QStringList shapes = answer.split(',');
    for (const DropZone& zone : board().zones()) {
        const QString shape = shapes.value(zone.index - 1);
        DropItem* item = shape.isEmpty() ? nullptr : board().getNextDropItemNameNotMoved("shape" + shape);
        // The successor is made at once, so that a shape needed in two gaps is there again for the
        // second.
        if (item && moveItemToZone(&zone, *item) && item->replace)
            item->replace();
    }
}

// The right shapes stand below the gaps.
void DDType77::showStepAnswer(bool correct, const QString& answer)
{
    board().showVerdict(correct);
    DisplayObject& corrections = board().newCorrections();
    // A right answer leaves this list empty, so the loop below ends at the first zone and draws
    // nothing.
    const QStringList shapes = correct ? QStringList() : answer.split(',');
    for (const DropZone& zone : board().zones()) {
        if (zone.index > shapes.size())
            break;
        addOwned(corrections, picture(shapes[zone.index - 1]))
            .setPos(zone.box.bottomLeft() + QPointF(10, 10));
    }
}

void DDType77::showCorrectAnswerStep(const QString&)
{
    // The answer is stored whether right or not, but a verdict appears only on an exact match of
    // the texts.
    board().currentUserAnswer = getAnswer();
    if (board().currentUserAnswer == board().model().answerHashLocal)
        board().showVerdict(true);
}

const render::SubTypeOperations& DDType77::operations() const
{
    // The offset is read when initialise counts the shapes, so it has to be set before that.
    static const auto table = render::SubTypeOperations(DDTypeDefault::operations())
                                  .operation("setShapeDataOffset", &DDType77::setShapeDataOffset);
    return table;
}

} // namespace widgets
