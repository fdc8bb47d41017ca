// The keywords that build loops, conditions and functions out of the lines between them.

#include "model/actions/DisplayActions.h"
#include "model/language/Keywords.h"
#include "model/language/Parser.h"
#include "model/language/Trace.h"

using namespace Qt::StringLiterals;

namespace model {

// Outside a level needSubtype() is not asked, so a loop can stand there too. Its answer is not
// used: the scope is pushed either way, which keeps the later "end" matched.
void addForLoop(Parser& parser, const QStringList& captures)
{
    if (parser.currentLevel)
        parser.needSubtype();
    parser.pushScope(std::make_shared<ForLoop>(parser, captures[1], captures[2]));
}

void addCompoundIfStatement(Parser& parser, const QStringList& captures)
{
    if (parser.currentLevel)
        parser.needSubtype();
    parser.pushScope(std::make_shared<CompoundIfStatement>(parser, captures[1]));
}

// Takes the condition in three captured parts, where the compound form takes it as one text.
void addIfStatement(Parser& parser, const QStringList& captures)
{
    if (parser.currentLevel)
        parser.needSubtype();
    parser.pushScope(std::make_shared<IfStatement>(parser, captures[1], captures[2], captures[3]));
}

// The name is not resolved here, nor by the action when it runs, so it has to be the item's own
// name.
void addWidgetMethodCall(Parser& parser, const QStringList& captures)
{
    if (parser.needSubtype())
        parser.storeAction(std::make_shared<WidgetMethodCallAction>(parser, *parser.currentLayout,
                                                                    captures[1], captures[2]));
}

void addElseStatement(Parser& parser, const QStringList&)
{
    if (!parser.currentScope()->switchToElse())
        Trace::log("Parser.eStatement() - ignoring \"else\" because we are not in an if statement");
}

void addEnd(Parser& parser, const QStringList&)
{
    // The block is popped first, so isInsideBlock() asks about the blocks around it. For an "if"
    // within a loop, the first "end" stops here, and the second passes on the loop with the "if"
    // inside it.
    const auto scope = parser.popScope();
    // An inner block is a step of the one around it already.
    if (!scope || parser.isInsideBlock())
        return;
    // A finished outer block goes to the open support step first, then to an open button or image.
    // With none of these it runs straight away.
    if (parser.currentSupportStep)
        parser.currentSupportStep->items.push_back(scope);
    else if (parser.open.button || parser.open.image)
        parser.storeAction(scope);
    else
        scope->execute();
}

void addFunction(Parser& parser, const QStringList& captures)
{
    const Parameters parameters = parser.parseParameters(captures[2]);
    if (parser.currentLevel)
        parser.needSubtype();
    auto& function = parser.make<Subroutine>();
    function.name = parameters.value(u"id"_s).text();
    // The symbol is a plain pointer to the function, which the parser made, so it must not be used
    // after that object is gone. Without an id no symbol is added, but the function is still
    // started.
    if (!function.name.isEmpty())
        parser.symbols.put(function.name, &function);
    parser.startFunction(function);
}

// Marks a place for a developer; nothing ever stops there.
void addBreak(Parser& parser, const QStringList&)
{
    parser.needSubtype();
}

} // namespace model
