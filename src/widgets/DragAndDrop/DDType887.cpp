/*
 * Builds a number tree to be filled in, turns what the user entered into an answer, and marks it.
 * The buttons show decimals, while the answer and the solution give the boxes in tenths, so tenths
 * and fromTenths translate at each crossing; the final value from the page's answer box is never
 * scaled. The answer lists the boxes in the board's order and puts the final value last, and both
 * showReviewPage and markAnswers rely on that order. submission and setInputAnswer both lead to
 * markAnswers, which reads the zones and the answer box afresh.
 */
#include "widgets/DragAndDrop/DDType887.h"

#include "platform/values/Numbers.h"
#include "render/components/CustomInput.h"
#include "widgets/parts/Parts.h"

#include <cmath>

namespace widgets {

const QColor lineColour(0x0E, 0x2B, 0x8D);

// Labels are decimals: 0.07 × 10 must be 0.7.
static double rounded(double number)
{
    return std::round(number * 1e10) / 1e10;
}

// What the answer holds for a button: "0.5" becomes 5. The result is rounded so that markAnswers
// can compare it with == against a rounded piece of the solution.
static double tenths(const QString& label)
{
    return rounded(10 * numbers::fromText(label));
}

static QString fromTenths(const QString& piece)
{
    return numbers::toText(rounded(numbers::fromText(piece) / 10));
}

void DDType887::initialise()
{
    addTree();
    // Each box starts 10 to the right of where addTree ends a branch: two at x 210 after the first
    // fork, four at x 450 after the second ones.
    for (const QPointF place : {QPointF(210, 167.5), QPointF(210, 275), QPointF(450, 132.5),
                                QPointF(450, 192.5), QPointF(450, 247.5), QPointF(450, 310)})
        board().addDropZone({.name = {}, .box = {place, QSizeF()}}, board().copyOfClip("DropBox"));
    const QStringList labels = board().model().questions.value(4).split(',');
    // At most nine buttons, from x -60 for the first to x 580 for the ninth.
    for (int i = 0; i < std::min<int>(int(labels.size()), 9); ++i)
        addButton(labels[i], {-60.0 + 80 * i, 380});
}

void DDType887::addTree()
{
    static const QList<QLineF> branches{{60, 240, 200, 195},  {60, 250, 200, 295},  {300, 185, 440, 160},
                                        {300, 195, 440, 220}, {300, 295, 440, 270}, {300, 305, 440, 330}};
    auto tree = std::make_unique<DisplayObject>();
    tree->graphics().lineStyle(4, lineColour);
    for (const QLineF& branch : branches) {
        tree->graphics().moveTo(branch.x1(), branch.y1());
        tree->graphics().lineTo(branch.x2(), branch.y2());
    }
    board().show(Layer::Areas, std::move(tree), {});
}

DropItem& DDType887::addButton(const QString& label, QPointF position)
{
    auto picture = board().copyOfClip("btn");
    if (!picture)
        picture = std::make_unique<DisplayObject>();
    DropItem& item = board().addDropItem(std::make_unique<DropItem>(label, std::move(picture), position));
    item.dropOffset = {0, 2};
    // Puts another button with the same label at the starting place, so that a number can be used
    // again. Label and position are captured by value because the callback is kept in the item
    // after this call has returned.
    item.replace = [this, label, position] { addButton(label, position); };
    addText(item.face(), label, {0, 10, 68, 40}, {.size = 16, .colour = lineColour});
    return item;
}

render::CustomInput* DDType887::answerBox() const
{
    // Runs through all children because the last box counts, not the first. The result is null
    // without a page or without such a box, and the callers have to allow for that.
    render::CustomInput* last = nullptr;
    const auto* page = board().container();
    for (DisplayObject* object : page ? page->children() : QList<DisplayObject*>()) {
        if (auto* box = qobject_cast<render::CustomInput*>(object))
            last = box;
    }
    return last;
}

// As a number: 0.50 is 0.5, and nothing is 0.
static QString valueIn(const render::CustomInput* box)
{
    return numbers::toText(numbers::fromText(box ? box->text() : QString()));
}

bool DDType887::okToSubmit() const
{
    return answerBox() && !answerBox()->text().isEmpty() && isEveryZoneFilled();
}

QString DDType887::getAnswer() const
{
    QStringList answers;
    for (const DropZone& zone : board().zones()) {
        if (const DropItem* item = board().itemIn(zone))
            answers.append(numbers::toText(tenths(item->name())));
    }
    answers.append(valueIn(answerBox()));
    return answers.join(',');
}

void DDType887::showReviewPage(const QString& answer)
{
    // split gives at least one piece even for an empty text, so last() and removeLast() are valid.
    // "5,5,3,7,2,8,0.15" puts 0.15 into the answer box and leaves six pieces, the first of which
    // becomes a button 0.5.
    QStringList pieces = answer.split(',');
    if (render::CustomInput* box = answerBox())
        box->setText(pieces.last());
    pieces.removeLast();
    // The buttons laid into the zones are made for this, so the row from initialise stays
    // complete.
    for (int i = 0; i < std::min<int>(int(pieces.size()), int(board().zones().size())); ++i)
        moveItemToZone(board().getNextAvailableZone(),
                       addButton(fromTenths(pieces[i]), {-60.0 + 80 * i, 200}));
}

void DDType887::submission()
{
    if (okToSubmit())
        markAnswers();
}

// Where a box has its mark and, beside that, its right value: above the first, below the second, to the right
// of the others.
static std::pair<QPointF, QPointF> placesOfMarks(const DropZone& zone)
{
    static const std::pair<QPointF, QPointF> above{{10, -30}, {50, -34}};
    static const std::pair<QPointF, QPointF> below{{10, 64}, {50, 60}};
    static const std::pair<QPointF, QPointF> beside{{90, 14}, {130, 12}};
    return zone.index == 1 ? above : zone.index == 2 ? below : beside;
}

void DDType887::markAnswers()
{
    constexpr QSizeF small(24, 24);
    const TextLook red{.size = 22, .colour = QColor(0xFF, 0, 0), .alignment = "left"};
    const QStringList right = board().model().answersLocal.value(0).split(',');
    DisplayObject& corrections = board().newCorrections();
    const auto write = [&](const QString& text, QPointF place) {
        addText(corrections, text, {place, QSizeF(68, 40)}, red);
    };
    const auto sign = [&](bool isRight, QPointF place, const QSizeF& size) {
        // The board creates the sign, which is then put under the corrections, together with the
        // texts.
        DisplayObject& shown = board().addSign(isRight ? Sign::Tick : Sign::Cross, {place, size});
        shown.setParent(&corrections);
        corrections.add(shown);
    };

    if (const render::CustomInput* box = answerBox()) {
        const QPointF place = box->pos() + QPointF(100, -104);
        // Both sides are texts here: valueIn brings the input into the form of numbers::toText, so
        // that 0.150 matches a stored 0.15.
        const bool isRight = valueIn(box) == right.last();
        sign(isRight, place - QPointF(40, 0), 2 * small);
        if (!isRight)
            write(right.last(), place + QPointF(14, 8));
    }
    for (const DropZone& zone : board().zones()) {
        const DropItem* item = board().itemIn(zone);
        if (!item)
            continue;
        // zone.index counts from 1, the pieces from 0. For a piece "3" the button 0.3 is right,
        // and beside any other one fromTenths writes 0.3.
        const QString piece = right.value(zone.index - 1);
        const bool isRight = tenths(item->name()) == rounded(numbers::fromText(piece));
        const auto [mark, value] = placesOfMarks(zone);
        sign(isRight, zone.box.topLeft() + mark, small);
        if (!isRight)
            write(fromTenths(piece), zone.box.topLeft() + value);
    }
}

// The stored answer lies there since the page was built.
void DDType887::setInputAnswer()
{
    // okToSubmit is not asked here; markAnswers itself passes over empty zones and a missing
    // answer box.
    if (board().storedAnswer())
        markAnswers();
}

const render::SubTypeOperations& DDType887::operations() const
{
    // The base is named explicitly, since a plain virtual call would come back to this function.
    // The table is built once and holds member functions, not objects, so all instances can share
    // it.
    static const auto table = render::SubTypeOperations(DDTypeDefault::operations())
                                  .operation("submission", &DDType887::submission)
                                  .operation("setInputAnswer", &DDType887::setInputAnswer);
    return table;
}

} // namespace widgets
