/*
 * Turns one page of the parsed model into plain text. dumpPage() has the parser enter the page and
 * then walks through its activity, from the layout and answer boxes to the handlers and the
 * support page. The helpers nest: layoutText() calls itemTexts() for each kind of item, which
 * joins itemText(), details() and actionTexts() into lines.
 */
#include "model/Dump.h"

#include "model/language/Parser.h"

using namespace Qt::StringLiterals;

namespace model {

static QString itemText(const DisplayItem& item)
{
    QString text = item.toText();
    // The test is for null, so a parent name that is empty but not null would still be written.
    if (!item.parentName.isNull())
        text += u" in "_s + item.parentName;
    // Parameters follow as key="value" with the id left out; a width of 20 is written as
    // width="20".
    for (auto parameter = item.parameters.begin(); parameter != item.parameters.end(); ++parameter) {
        if (parameter.key() != "id"_L1)
            text += u' ' + parameter.key() + u"=\""_s + parameter->toText() + u'"';
    }
    return text;
}

static QString details(const DisplayItem& item)
{
    // Buttons and lines have more to tell than itemText() gives. A line from 1, 2 to 3, 4 adds (1,
    // 2) to (3, 4); other items add nothing.
    if (const auto* button = dynamic_cast<const Button*>(&item)) {
        QString text;
        for (const ButtonLabel& label : button->labels)
            text += u' ' + label.toText();
        return text;
    }
    if (const auto* line = dynamic_cast<const Line*>(&item))
        return u" ("_s + line->startX + u", "_s + line->startY + u") to ("_s + line->endX + u", "_s +
               line->endY + u')';
    return {};
}

static QString actionTexts(const ActionList& actions, const QString& indent)
{
    QString text;
    for (const auto& action : actions)
        text += indent + action->toText() + u'\n';
    return text;
}

template <typename Items>
static QString itemTexts(const Items& items)
{
    QString text;
    for (const auto* item : items) {
        text += u"  "_s + itemText(*item) + details(*item) + u'\n';
        // Settled at compile time for each kind of item: a type without an actions member skips
        // this step, so one template serves all the lists.
        if constexpr (requires { item->actions; })
            text += actionTexts(item->actions, u"    on tap: "_s);
    }
    return text;
}

static QString layoutText(const PageLayout& layout)
{
    QString text = itemTexts(layout.groups) + itemTexts(layout.labels) + itemTexts(layout.questions) +
                   itemTexts(layout.staticImages) + itemTexts(layout.draggableImages) +
                   itemTexts(layout.buttons) + itemTexts(layout.lines) + itemTexts(layout.widgets) +
                   itemTexts(layout.rectangles) + itemTexts(layout.tables);
    if (layout.hint)
        text += u"  hint: "_s + itemText(*layout.hint) + u'\n';
    return text;
}

static QString section(const char* title, const QString& text)
{
    // An empty section loses its title too, so callers need not check first.
    return text.isEmpty() ? QString() : QString::fromLatin1(title) + u'\n' + text;
}

QString dumpPage(Parser& parser, int level, int subtype)
{
    const QuestionSubtype* page = parser.enterPage(level, subtype);
    if (!page)
        return u"There is no page for level %1, type %2.\n"_s.arg(level).arg(subtype);
    const Activity& activity = *page->activity;
    QString text = u"level %1, type %2\n"_s.arg(level).arg(subtype);
    text += layoutText(activity.layout);
    text += section("answer boxes", itemTexts(activity.inputs));
    text += section("working boxes", itemTexts(activity.workingInputs));
    // A hash that splits into 3 and 4 is written as 3 | 4. When the pattern does not match, the
    // dump says so rather than leaving the line out.
    if (activity.level.answerPattern) {
        const auto inputs = activity.level.splitAnswerHash(parser.data->answerHashLocal);
        text += u"correct inputs: "_s + (inputs ? inputs->join(u" | "_s) : u"the pattern does not match"_s) +
                u'\n';
    }
    if (!activity.answerSplitPattern.isNull())
        text += u"boxes joined by "_s + activity.answerSplitPattern + u'\n';
    text += section("initialisation", actionTexts(activity.initialisation, u"  "_s));
    text += section("submission", actionTexts(activity.submission, u"  "_s));
    if (activity.showAnswers)
        text += section("show_answers", actionTexts(activity.showAnswers->actions, u"  "_s));
    if (page->support) {
        text += u"support\n"_s + layoutText(page->support->layout);
        // A step gets its heading even when it has no items, so the steps can still be counted in
        // the dump.
        for (const SupportStep* step : page->support->steps)
            text += u"  step\n"_s + actionTexts(step->items, u"    "_s);
    }
    return text;
}

} // namespace model
