/*
 * Answers what can be pressed or chosen on a page and where a dragged item lands, and drops what
 * displaying the page left on its items. Marking reads choices() to learn whether a right answer
 * can be picked as written. The drop methods depend on the list of drop targets, which
 * forgetDisplay() empties while the items themselves stay in their lists.
 */
#include "model/page/PageLayout.h"

#include "model/actions/DataActions.h"
#include "model/language/QuestionState.h"
#include "model/language/Trace.h"

using namespace Qt::StringLiterals;

namespace model {

// The smallest overlap that counts.
static constexpr int overlapMinimum = 2;

PageLayout::PageLayout(QuestionState& question, const QString& pageContext)
    : index(nextIndex<PageLayout>())
    , context(pageContext)
    , m_question(question)
{
}

std::vector<Pressable*> PageLayout::pressables() const
{
    std::vector<Pressable*> found(buttons.begin(), buttons.end());
    for (const auto* images : {&staticImages, &draggableImages})
        found.insert(found.end(), images->begin(), images->end());
    return found;
}

// Gathers from two sources: buttons whose own action is an answer or a click and that carry a
// "value", then the answer actions attached to whatever can be pressed. A button that fits both is
// listed twice, so callers may test for a match but not count entries.
std::vector<PageLayout::Choice> PageLayout::choices() const
{
    std::vector<Choice> found;
    for (const Button* button : buttons) {
        const bool isPressed = button->isAction("answer") || button->isAction("click");
        if (isPressed && button->hasParameter("value"_name))
            found.push_back({button, button->answerPosition(), button->parameter("value"_name)});
    }
    for (const Pressable* item : pressables()) {
        for (const auto& action : item->actions) {
            if (const auto* answer = dynamic_cast<const AnswerAction*>(action.get()))
                found.push_back({item, answer->position(), answer->text()});
        }
    }
    return found;
}

// How far two rectangles lie over each other, the first being the one further left. Not clipped to the
// narrower one: a rectangle that spans the other counts for more than their common area.
static qint64 overlap(const QRect& first, const QRect& second)
{
    // Widened before adding, so that neither the sums nor the product overflow an int.
    // QRect::right() would not do, as it lies one less than x plus width.
    const auto right = [](const QRect& area) { return qint64(area.x()) + area.width(); };
    const auto bottom = [](const QRect& area) { return qint64(area.y()) + area.height(); };
    const qint64 across = right(first) - second.x();
    // The caller orders the two only from left to right, so which one is higher is settled here.
    // With tops at 0 and 30 and an upper height of 40, down is 10.
    const qint64 down = first.y() < second.y() ? bottom(first) - second.y() : bottom(second) - first.y();
    // Both must be positive: rectangles apart in both directions, say by -5 and -4, would
    // otherwise multiply to 20.
    return across > 0 && down > 0 ? across * down : 0;
}

// The target that the dragged area overlaps most, or null when none is overlapped enough. Targets
// that already hold an item compete too.
Button* PageLayout::dropTargetFor(const QRect& dragged) const
{
    Button* best = nullptr;
    // One below the minimum because the comparison is strict: a measure of 2 is accepted, 1 is
    // not. On a tie the earlier target stays.
    qint64 largest = overlapMinimum - 1;
    Resolver& resolver = m_question.resolver;
    for (Button* target : dropTargets) {
        const QRect area(resolver.resolveToIntValue(target->x), resolver.resolveToIntValue(target->y),
                         resolver.resolveToIntValue(target->width),
                         resolver.resolveToIntValue(target->height));
        // overlap() needs the one further left first. Dragged 50 by 50 at (10, 10) over a target
        // at (40, 20) gives 20 across times 40 down, 800.
        const qint64 measure = dragged.x() <= area.x() ? overlap(dragged, area) : overlap(area, dragged);
        if (measure > largest) {
            largest = measure;
            best = target;
        }
    }
    return best;
}

// Goes by the order of the list; null when every target is taken or there is none.
Button* PageLayout::firstEmptyTarget() const
{
    for (Button* target : dropTargets) {
        if (!target->droppedItem)
            return target;
    }
    return nullptr;
}

QString PageLayout::toText() const
{
    const std::pair<const char*, size_t> counts[] = {{"questions", questions.size()},
                                                     {"labels", labels.size()},
                                                     {"buttons", buttons.size()},
                                                     {"static images", staticImages.size()},
                                                     {"draggable images", draggableImages.size()},
                                                     {"groups", groups.size()},
                                                     {"lines", lines.size()},
                                                     {"widgets", widgets.size()},
                                                     {"rectangles", rectangles.size()}};
    QStringList texts;
    for (const auto& [kind, count] : counts)
        texts << QLatin1String(kind) + u": "_s + QString::number(count);
    return u"PageLayout {"_s + texts.join(u", "_s) + u'}';
}

template <typename Items>
static void forget(const Items& items)
{
    // The links between a dropped item and its target are plain pointers kept on both sides, so
    // both are cleared along with the drawn object.
    for (DisplayItem* item : items) {
        item->displayObject.reset();
        item->droppedItem = nullptr;
        item->droppedOn = nullptr;
    }
}

void PageLayout::forgetDisplay()
{
    forget(questions);
    forget(staticImages);
    forget(draggableImages);
    forget(labels);
    forget(buttons);
    forget(lines);
    forget(widgets);
    forget(rectangles);
    forget(tables);
    forget(groups);
    // An item that is also in one of the lists above is merely cleared again, which changes
    // nothing.
    forget(displayItems);
    // The frame is a second drawn object beside the group's own, which forget() does not reach.
    for (BaseGroup* group : groups)
        group->border.reset();
    for (Button* button : buttons)
        button->usedAsAnswer = false;
    if (hint)
        hint->displayObject.reset();
    dropTargets.clear();
    answerButtons.clear();
    audioButtons.clear();
}

} // namespace model
