// The keywords that change a page while the student works with it.

#include "model/actions/DataActions.h"
#include "model/actions/DisplayActions.h"
#include "model/language/Keywords.h"
#include "model/language/Parser.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"

using namespace Qt::StringLiterals;

namespace model {

// The action's text is built only when its trace category is on. The actions made here hold
// references to the parser, as their question, or to the layout or activity, so these must outlive
// them.
static void keep(Parser& parser, const char* category, const std::shared_ptr<BaseAction>& action)
{
    if (Trace::isOn(category))
        Trace::log("Parser - line ", parser.lineNumber(), " gives ", action->toText());
    parser.storeOrRun(action);
}

// The offsets stay text, because MoveAction tells "+10" from "10" by the sign. The layout is
// dereferenced only after needSubtype() has agreed.
void addMove(Parser& parser, const QStringList& captures)
{
    const QString name = parser.resolver.resolveToName(captures[1]);
    if (parser.needSubtype())
        keep(parser, "moves",
             std::make_shared<MoveAction>(parser, *parser.currentLayout, name, captures[2], captures[3]));
}

// The factor is turned into a number here, so it is fixed from now on, unlike the offsets of a
// move.
void addScale(Parser& parser, const QStringList& captures)
{
    const QString name = parser.resolver.resolveToName(captures[1]);
    if (parser.needSubtype())
        keep(parser, "scales",
             std::make_shared<ScaleAction>(parser, *parser.currentLayout, name,
                                           numbers::fromText(captures[2])));
}

void addHide(Parser& parser, const QStringList& captures)
{
    const QString name = parser.resolver.resolveToName(captures[1]);
    if (parser.needSubtype())
        keep(parser, "hides", std::make_shared<HideAction>(parser, *parser.currentLayout, name));
}

// The name is worked out when the action first runs, unlike those of the other actions.
void addShow(Parser& parser, const QStringList& captures)
{
    if (parser.needSubtype())
        keep(parser, "shows", std::make_shared<ShowAction>(parser, *parser.currentLayout, captures[1]));
}

// A variable may hold the name of the item to animate.
void addTween(Parser& parser, const QStringList& captures)
{
    QString name = captures[1];
    // If a variable holds the text "box2", the tween is made for box2. While answers are shown
    // this step is left out, and the name goes to TweenAction as written.
    if (!parser.open.showAnswers) {
        name = parser.resolver.resolveToName(name);
        const Value value = parser.resolver.resolveToValue(name);
        if (value.isText())
            name = value.text();
    }
    if (parser.needSubtype())
        keep(parser, "tweens",
             std::make_shared<TweenAction>(parser, *parser.currentLayout, name,
                                           parser.parseParameters(captures[2])));
}

// The name is passed as written, since HighlightAction resolves it when it runs. The action is
// stored and never run from here.
void addHighlight(Parser& parser, const QStringList& captures)
{
    if (parser.currentLayout)
        parser.storeAction(std::make_shared<HighlightAction>(parser, *parser.currentLayout, captures[1]));
    else
        parser.needSubtype();
}

// Needs neither a layout nor an activity. While parsing, the dump is stored for later; in other
// modes it is made immediately and shows the symbols as they stand.
void addDumpSymbols(Parser& parser, const QStringList&)
{
    const auto action = std::make_shared<DumpSymbolsAction>(parser);
    if (parser.mode == Mode::Parsing)
        parser.storeAction(action);
    else
        action->execute();
}

void addCollectAnswers(Parser& parser, const QStringList&)
{
    if (parser.needSubtype())
        parser.storeAction(std::make_shared<CollectAnswersAction>(*parser.currentActivity));
}

// Works on the whole activity, so it takes no item name.
void addReinitialise(Parser& parser, const QStringList&)
{
    if (parser.needSubtype())
        keep(parser, "reinitialise", std::make_shared<ReinitialiseAction>(*parser.currentActivity));
}

} // namespace model
