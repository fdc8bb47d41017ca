/*
 * Shows a diagram whose slots are labelled with numbered buttons, and marks the result. A table of
 * layouts, picked by the question's subtype, tells where the slots lie, which buttons are long,
 * which labels are formulas and where corrections go. initialise creates zones and buttons from
 * it, and submission makes further buttons from it as corrections. Buttons are named by their
 * numbers, and these names are what the answer and the solution contain, one for each slot in the
 * order of zone.index. A subtype without a layout gets the diagram alone.
 */
#include "widgets/DragAndDrop/DDType942.h"

#include "platform/clips/TextPart.h"
#include "plumeris/mathml/formula/MathML.h"
#include "render/components/FormulaPart.h"
#include "widgets/parts/Parts.h"

namespace widgets {

using display::DisplayObject;

static const QString longKind = "LONG";
static const QString shortKind = "SHORT";
const QColor labelColour(0x2C, 0x32, 0xB7);

// The kind is a reference, so it has to refer to a string that outlives the table, as longKind and
// shortKind do.
struct Slot
{
    const char* name;
    const QString& kind;
    QPointF position;
};

// What differs between the subtypes. The n-th entry of places belongs to the zone with index n,
// and so does the n-th of corrections where that list is given. The names of the slots play no
// part in this: in some layouts they start at "2".
struct DDType942::Layout
{
    QList<int> subtypes;
    QList<Slot> places;
    // Where the right buttons are shown; beside their places without it.
    QList<QPointF> corrections = {};
    QList<int> formulas = {}; // the buttons labelled with one
    int longButtons = 0;      // how many there are beside the six short ones; none: the six are long
};

const DDType942::Layout* DDType942::layout() const
{
    static const QList<Layout> layouts{
        {.subtypes = {1, 3, 5},
         .places = {{"1", longKind, {140, 230}}, {"2", longKind, {140, 300}}, {"3", longKind, {30, 370}}},
         .corrections = {{564, 230}, {564, 300}, {564, 370}},
         .formulas = {1, 2, 3, 4, 5, 6}},
        {.subtypes = {2, 4, 6},
         .places = {{"1", longKind, {330, 230}}, {"2", longKind, {330, 300}}, {"3", longKind, {330, 370}}}},
        {.subtypes = {7},
         .places = {{"1", longKind, {200, 200}},
                    {"2", shortKind, {290, 320}},
                    {"3", shortKind, {390, 280}},
                    {"4", shortKind, {480, 320}},
                    {"5", longKind, {330, 370}}},
         .formulas = {9, 10},
         .longButtons = 4},
        {.subtypes = {8},
         .places = {{"1", longKind, {330, 200}},
                    {"2", shortKind, {290, 280}},
                    {"3", shortKind, {390, 320}},
                    {"4", shortKind, {480, 280}},
                    {"5", longKind, {330, 370}}},
         .longButtons = 4},
        {.subtypes = {9},
         .places = {{"2", shortKind, {280, 260}},
                    {"3", shortKind, {480, 200}},
                    {"4", shortKind, {580, 260}},
                    {"5", longKind, {330, 330}}},
         .longButtons = 2},
        {.subtypes = {10},
         .places = {{"2", shortKind, {280, 200}},
                    {"3", shortKind, {480, 260}},
                    {"4", shortKind, {570, 200}},
                    {"5", longKind, {330, 330}}},
         .longButtons = 2},
    };
    // Null if no layout lists the current subtype. Callers check this before they use button,
    // which does not check again.
    for (const Layout& layout : layouts) {
        if (layout.subtypes.contains(board().model().currentType))
            return &layout;
    }
    return nullptr;
}

void DDType942::initialise()
{
    addDiagram();
    const Layout* shown = layout();
    if (!shown)
        return;
    for (const Slot& slot : shown->places) {
        board().addDropZone({.name = slot.name, .box = {slot.position, QSizeF()}, .kind = slot.kind},
                            board().copyOfClip(slot.kind == longKind ? "longDropBtn" : "shortDropBtn"));
    }
    // Buttons 1 to 6 fill two rows of three. With four long ones, 7 to 10 follow in two rows of
    // two; with two, 7 and 8 take a single row, which starts lower.
    addButtons(1, 6, 3, {44, shown->longButtons > 0 ? 490.0 : 470.0});
    if (shown->longButtons > 0)
        addButtons(7, 6 + shown->longButtons, 2, {230, shown->longButtons > 2 ? 470.0 : 500.0});
}

void DDType942::addDiagram()
{
    const render::WidgetModel& model = board().model();
    const clips::Clip* clip = board().liveClip("shapesMC");
    if (!clip)
        return;
    // A separate instance is moved to the frame of the subtype and gets the texts, so the clip
    // held by the board is left as it is.
    auto diagram = clip->another();
    diagram->goTo(model.currentType);
    // Subtypes 1 to 6 have no texts to fill in, 7 and 8 have four, later ones five. The first text
    // comes from questions entry 6, the fifth from entry 10.
    const int labels = model.currentType > 8 ? 5 : model.currentType > 6 ? 4 : 0;
    for (int label = 1; label <= labels; ++label) {
        if (auto* text = diagram->find<clips::TextPart>(QString("l%1_txt").arg(label)))
            text->setText(model.questions.value(5 + label));
    }
    board().show(Layer::Areas, std::move(diagram), {30, 10});
}

// Used for the buttons to drag and for the green corrections. Needs a layout for the current
// subtype; returns null if the board has no clip for the picture.
std::unique_ptr<DropItem> DDType942::button(int number, QPointF position) const
{
    // With four long buttons, 1 to 6 are short and 7 to 10 long; with longButtons at 0, all six
    // are long.
    const bool isLong = number > 6 || layout()->longButtons == 0;
    auto picture = board().copyOfClip(isLong ? "longBtn" : "shortBtn");
    if (!picture)
        return nullptr;
    // Has to be read before the picture is moved into the item.
    const QSizeF size(picture->width(), picture->height());
    auto item = std::make_unique<DropItem>(QString::number(number), std::move(picture), position);
    // freeZoneUnder offers an item only zones of its own kind, so this keeps long buttons out of
    // short slots.
    item->kind = isLong ? longKind : shortKind;
    item->signOffset = {-20, -18}; // beside the label of a short one
    // The label of button 1 is questions entry 21.
    const QString label = board().model().questions.value(20 + number);
    // Their colour is meant for another background.
    const auto formula =
        formula::parse(preparedFormula(label, {{R"(mathsize="12")", R"(mathsize="8")"},
                                               {R"(mathcolor="white")", R"(mathcolor="#2c32b7")"}}));
    // A label that is listed as a formula but can't be parsed is shown as plain text instead.
    if (layout()->formulas.contains(number) && formula) {
        const double left = (size.width() - formula->size().width()) / 2;
        item->face().make<render::FormulaPart>(*formula, QColor()).setPos(left, 10);
    } else {
        controls::Label& text =
            addText(item->face(), label, {{0, 0}, size},
                    {.size = 18, .smallestSize = 14, .colour = labelColour, .isMiddle = true});
        // Brings the layout up to date, so that isTruncated speaks of this label in its present
        // size.
        text.validateNow();
        if (text.isTruncated()) {
            text.setMaxLines(0);
            text.setStyle("fontSize", 14);
        }
    }
    return item;
}

void DDType942::addButtons(int first, int last, int inRow, QPointF start)
{
    QPointF position = start;
    for (int number = first; number <= last; ++number) {
        auto made = button(number, position);
        if (!made)
            return;
        // The size is taken from the item on the board, so rows follow the real pictures. In rows
        // of two starting at 7, the line breaks after 8, as (8 - 7 + 1) % 2 is 0.
        const QSizeF size = board().addDropItem(std::move(made)).box().size();
        position.rx() += size.width() + 10;
        if ((number - first + 1) % inRow == 0)
            position = {start.x(), position.y() + size.height() + 10};
    }
}

QString DDType942::getAnswer() const
{
    // Empty slots leave no entry. okToSubmit asks for every slot to be filled, and then the n-th
    // name belongs to the n-th slot, as showReviewPage expects.
    QStringList names;
    for (const DropZone& zone : board().zones()) {
        if (const DropItem* item = board().itemIn(zone))
            names.append(item->name());
    }
    return names.join(';');
}

void DDType942::showReviewPage(const QString& answer)
{
    const QStringList names = answer.split(';');
    for (const DropZone& zone : board().zones()) {
        // An answer with fewer names than slots gives an empty name here, and the slot stays
        // empty.
        const QString name = names.value(zone.index - 1);
        if (DropItem* item = name.isEmpty() ? nullptr : board().getDropItem(name))
            moveItemToZone(&zone, *item);
    }
}

void DDType942::submission()
{
    const Layout* shown = layout();
    if (!shown)
        return;
    DisplayObject& corrections = board().newCorrections();
    const QStringList& answers = board().model().answersLocal;
    for (const DropZone& zone : board().zones()) {
        // A slot is passed over, with no mark at all, if the solution has no entry for it or
        // "n/a", or if nothing lies in it.
        const QString right = answers.value(zone.index - 1, "n/a");
        DropItem* item = right == "n/a" ? nullptr : board().itemIn(zone);
        if (!item)
            continue;
        board().mark(*item, item->name() == right ? Sign::Tick : Sign::Cross);
        // Only the name of an existing button gets past this, so the number passed to button below
        // is one from the layout.
        if (item->name() == right || !board().getDropItem(right))
            continue;
        const auto& places = shown->corrections;
        // In the first layout the correction for slot 3 comes to (574, 380); without a list it
        // stands 10 to the right of the slot.
        const QPointF place = places.isEmpty() ? zone.box.topRight() + QPointF(10, 0)
                                               : places.value(zone.index - 1) + QPointF(10, 10);
        // The copy belongs to the corrections and is not added to the board's items, so getAnswer
        // and getDropItem don't meet it.
        if (auto copy = button(right.toInt(), place))
            addOwned(corrections, std::move(copy)).picture().setTint(QColor(0x33, 0xFF, 0x00));
    }
}

// The stored answer lies there since the page was built.
const render::SubTypeOperations& DDType942::operations() const
{
    static const auto table = render::SubTypeOperations(DDTypeDefault::operations())
                                  .operation("submission", &DDType942::submission)
                                  .operation("showAnswers", &DDType942::submission);
    return table;
}

} // namespace widgets
