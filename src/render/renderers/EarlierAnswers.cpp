/*
 * Works out, from stored answers and the page as built, what the answers were and which presses
 * led to them. wholeAnswers() settles how the text is cut; pressesFor() takes the answers by
 * position and lets a Way collect the presses in the order in which they must come. Visibility is
 * read from the display objects, so the page has to be rendered before pressesFor() is called.
 * Nothing is pressed or shown here: the presses are just returned.
 */
#include "render/renderers/EarlierAnswers.h"

#include "render/renderers/ItemDisplay.h"

namespace render {

using model::Activity;
using model::Button;
using model::DisplayItem;
using model::Pressable;

static bool isOnButton(const Activity& activity, qsizetype position, const QString& answer)
{
    return std::ranges::any_of(activity.layout.buttons, [&](const Button* button) {
        // Buttons for dragging and clicking are not bound to a position; any other counts just for
        // its own.
        const bool isForPosition =
            button->isAction("drag") || button->isAction("click") || button->answerPosition() == position;
        return isForPosition && button->storedValue().compare(answer, Qt::CaseInsensitive) == 0;
    });
}

// How many answers the page takes. Drop targets decide first; without them and without boxes it is
// the pattern of the right answer, or else the number of right answers.
static qsizetype answerCount(const Activity& activity, const model::ActivityData& data)
{
    if (!activity.dropTargets.empty())
        return qsizetype(activity.dropTargets.size());
    if (activity.inputs.empty()) {
        const auto ofPattern = activity.level.splitAnswerHash(data.answerHashLocal);
        return ofPattern ? ofPattern->size() : data.answersLocal.size();
    }
    // A set, as several boxes and buttons may serve one position: boxes at 0 and 1 and a button at
    // 1 make two answers.
    QSet<int> positions;
    int i = 0;
    for (const model::Input* input : activity.inputs)
        positions.insert(input->answerPosition(i++));
    for (const Button* button : activity.layout.buttons) {
        if (button->hasParameter("index"_name))
            positions.insert(button->answerPosition());
    }
    return positions.size();
}

QStringList wholeAnswers(const Activity& activity, const model::ActivityData& data, const QStringList& cut)
{
    const qsizetype count = answerCount(activity, data);
    if (cut.size() == count)
        return cut;
    // With a single answer and no boxes, all the commas must be its own.
    if (count == 1 && activity.inputs.empty())
        return {cut.join(',')};
    QStringList answers;
    // For three answers, the pieces a | 1 | 000 | b have a surplus of 1. "a,1" is on no button, so
    // "a" stands alone; "1,000" is on one and uses up the surplus; "b" is left. With too few
    // pieces the surplus is negative, and each piece stays as it is.
    qsizetype surplus = cut.size() - count; // commas that belong to answers
    for (qsizetype next = 0; next < cut.size();) {
        qsizetype length = std::max<qsizetype>(surplus, 0) + 1;
        // The longest join is tried first. A single piece is taken even if no button has it, so
        // the loop always moves on, and the result may still have more answers than the page
        // takes.
        while (length > 1 && !isOnButton(activity, answers.size(), cut.mid(next, length).join(',')))
            --length;
        answers << cut.mid(next, length).join(',');
        surplus -= length - 1;
        next += length;
    }
    return answers;
}

// A way through the page, on which everything is brought into sight before it is pressed.
class Way
{
public:
    explicit Way(const Activity& activity)
        : m_activity(activity)
        , m_items(activity.layout.pressables())
    {
    }

    // The item must be one of the page's pressables, since its place in that list is used as an
    // index later.
    void press(const Pressable& item)
    {
        if (m_known.contains(&item))
            return;
        // Entered before bringOut(), which may come back here: two items that bring out each other
        // would otherwise recurse without end.
        m_known << &item;
        bringOut(item);
        // Comes after bringOut(), so what uncovers an item stands before it in the list.
        presses.push_back({int(std::ranges::find(m_items, &item) - m_items.begin())});
    }

    void bringOut(const DisplayItem& item)
    {
        for (const model::DrawnObject* hidden : hiddenAround(item)) {
            // The first item in page order that brings it out is taken. If there is none, the
            // object stays hidden and no press is added.
            const auto found = std::ranges::find_if(
                m_items, [&](const Pressable* press) { return bringsOut(*press, hidden); });
            if (found != m_items.end())
                press(**found);
        }
    }

    // What can't be told apart: one of them was in sight.
    void bringOutOne(const std::vector<const Pressable*>& items)
    {
        const auto isSeen = [this](const Pressable* item) { return hiddenAround(*item).empty(); };
        if (!items.empty() && std::ranges::none_of(items, isSeen))
            bringOut(*items[0]);
    }

    std::vector<model::Press> presses;

private:
    static bool bringsOut(const Pressable& press, const model::DrawnObject* hidden)
    {
        return std::ranges::any_of(press.actions,
                                   [&](const auto& action) { return action->broughtOut() == hidden; });
    }

    // What still keeps an item out of sight: itself or groups around it.
    std::vector<const model::DrawnObject*> hiddenAround(const DisplayItem& item) const
    {
        std::vector<const model::DrawnObject*> hidden;
        const display::DisplayObject* object = shown(item);
        const auto take = [&](const DisplayItem& around) {
            const display::DisplayObject* box = shown(around);
            // An object with an alpha of 0 is as hidden as an invisible one. An item without a
            // display object has nothing hidden around it.
            const bool isHidden = object && box && (box == object || box->contains(*object)) &&
                                  (!box->isVisible() || box->alpha() == 0);
            // The display doesn't change while presses are collected, so what an earlier press
            // brings out has to be counted as seen here.
            const auto isBroughtOut = [&](const model::Press& press) {
                return bringsOut(*m_items[size_t(press.place)], around.displayObject.get());
            };
            if (isHidden && std::ranges::none_of(presses, isBroughtOut))
                hidden.push_back(around.displayObject.get());
        };
        take(item);
        for (const model::BaseGroup* group : m_activity.layout.groups)
            take(*group);
        return hidden;
    }

    const Activity& m_activity;
    const std::vector<Pressable*> m_items;
    QSet<const Pressable*> m_known;
};

static std::vector<const Pressable*> choicesAt(const Activity& activity, int position)
{
    std::vector<const Pressable*> items;
    for (const auto& choice : activity.layout.choices()) {
        if (choice.position == position)
            items.push_back(choice.item);
    }
    return items;
}

std::vector<model::Press> pressesFor(const Activity& activity, const QStringList& answers)
{
    Way way(activity);
    if (const model::Widget* widget = activity.answeringWidget()) {
        way.bringOut(*widget);
        return way.presses;
    }
    if (!activity.dropTargets.empty()) {
        for (const Button* button : activity.layout.buttons) {
            // Where answers are dragged, the buttons that were used and those for dropping are
            // just brought into sight, not pressed.
            const bool isAnswer =
                button->isAction("drag") && answers.contains(button->storedValue(), Qt::CaseInsensitive);
            if (isAnswer || button->isAction("drop"))
                way.bringOut(*button);
        }
        return way.presses;
    }

    std::vector<const model::Input*> boxes;
    QSet<int> ofBoxes;
    int i = 0;
    for (const model::Input* input : activity.inputs) {
        const int position = input->answerPosition(i++);
        // Positions with a box are left out of the loop below: what stands there may have been
        // typed.
        ofBoxes << position;
        // A box left empty has its default, and may never have been seen.
        if (!input->hasParameter("default"_name) ||
            answers.value(position) != input->parameter("default"_name))
            boxes.push_back(input);
    }
    for (int position = 0; position < answers.size(); ++position) {
        if (ofBoxes.contains(position))
            continue;
        // One single source is pressed. With several, one of them just has to be in sight; with
        // none, the same goes for the choices at this position.
        const auto giving = activity.choicesFor(position, answers[position]);
        if (giving.size() == 1 && !activity.showsAnswersItself())
            way.press(*giving[0]);
        else
            way.bringOutOne(giving.empty() ? choicesAt(activity, position) : giving);
    }
    for (const model::Input* box : boxes) // what was chosen may have led there
        way.bringOut(*box);
    return way.presses;
}

} // namespace render
