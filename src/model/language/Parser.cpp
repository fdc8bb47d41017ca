/*
 * Reads an activity file line by line and turns each line into calls of keyword handlers, which
 * build levels, pages, items and actions. A line is either stored in the function being read or
 * split into statements, and each statement is matched against the keywords. Outside blocks the
 * handler runs at once; inside one, most are kept as steps of the innermost scope. Actions go to
 * whatever section or handler is open. enterPage() later points the same state at the page to be
 * shown, so it belongs after parse().
 */
#include "model/language/Parser.h"

#include "model/language/Keywords.h"
#include "model/language/LineReader.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

ActivitySpec& Parser::parse(int activityID, const QString& file)
{
    Trace::clearCategories();
    activitySpec.activityID = activityID;
    symbols.put(u"currentLevel"_s, QString::number(data->level));
    symbols.put(u"currentType"_s, QString::number(data->subtype));
    // The global scope stays at the bottom for good, which keeps m_scopes.back() valid from here
    // on. A size of 1 therefore means outside every block.
    m_scopes = {std::make_shared<ExecutionScope>(*this)};

    LineReader reader(file);
    while (const auto line = reader.next()) {
        // Set before the line is read, because traces and registered items take their number from
        // it. For a joined line it is the number of the last part.
        m_line = reader.lineNumber();
        readLine(reader, *line);
    }

    // What a file leaves open must not catch the actions of the page in use.
    open = {};
    currentSupportStep = nullptr;
    m_function = nullptr;
    m_scopes.resize(1);
    return activitySpec;
}

QuestionSubtype* Parser::enterPage(int level, int subtype)
{
    ActivityLevel* page = activitySpec.getLevel(level);
    QuestionSubtype* found = page ? page->questionTypes.value(subtype) : nullptr;
    // Nothing has changed so far, so asking for a page that does not exist leaves the former one
    // in use.
    if (!found)
        return nullptr;
    // These pointers, the resolver's activity and the two symbols must change together, or names
    // would be looked up on one page while items and actions belong to another.
    currentLevel = page;
    currentSubtype = found;
    currentActivity = found->activity;
    currentSupport = found->support;
    currentLayout = &found->activity->layout;
    currentSupportStep = nullptr;
    resolver.activity = found->activity;
    symbols.put(u"currentLevel"_s, QString::number(level));
    symbols.put(u"currentType"_s, QString::number(subtype));
    tweens = {};
    return found;
}

void Parser::readLine(LineReader& reader, const QString& line)
{
    if (line.isEmpty())
        return;
    // The lines of a function are stored as written, short forms included. They go through
    // statements() only when a call puts them in its place, and so again at each call.
    if (m_function) {
        if (Trace::isOn("functions"))
            Trace::log("Parser.parse() - adding line to ", m_function->name, "() ... ", line);
        m_function->add(line);
        if (m_function->isComplete())
            m_function = nullptr;
        return;
    }
    for (const QString& text : linesOf(line)) {
        for (const QString& statement : reader.statements(text))
            readStatement(statement);
    }
}

// NAME() stands for the lines of that function. Calls inside these lines are not looked at again.
QStringList Parser::linesOf(const QString& line)
{
    static const Pattern call("^([_a-zA-Z][_a-zA-Z0-9]*)\\s*\\(\\)$");
    const auto match = line.endsWith("()"_L1) ? call.match(line) : std::nullopt;
    if (!match)
        return {line};
    const QString name = match->captures[1];
    const Value value = resolver.resolveToValue(name);
    if (const auto* function = value.as<const Subroutine*>())
        return (*function)->lines;
    if (value.isNone())
        Trace::log("FunctionCallAction.execute() - I can't find a subroutine called '", name, "'");
    else
        Trace::log("FunctionCallAction.execute() - subroutine is null! ... resolved is \"", value,
                   "\" of type ", value.typeName());
    // An empty list makes the faulty call vanish; reading goes on with the next line.
    return {};
}

void Parser::readStatement(const QString& text)
{
    if (Trace::isOn("processed_lines"))
        Trace::log("Parser.processLine() - processing line ", lineNumber(), " ... ", text);
    // The first pattern that matches takes the statement, so the order of the keywords counts. The
    // assignment is tried only when none of them fits.
    for (const Keyword& keyword : keywords()) {
        if (const auto match = keyword.pattern.match(text)) {
            if (Trace::isOn("keywords"))
                Trace::log("Parser.processLine() - the following line matched /", keyword.pattern.source(),
                           "/", keyword.scoped ? " (scoped)    " : "    ", text);
            handle(keyword, match->captures);
            return;
        }
    }
    if (const auto match = assignment().pattern.match(text)) {
        handle(assignment(), match->captures);
        return;
    }
    Trace::log("Parser.processLine() - Sorry, I don't understand line ", lineNumber(), " ...");
    Trace::log("  ", text);
}

void Parser::handle(const Keyword& keyword, const QStringList& captures)
{
    // Scoped keywords act during reading at any depth. The others, inside a block, are kept with
    // their captures and run when the block does.
    if (keyword.scoped || m_scopes.size() == 1)
        keyword.handler(*this, captures);
    else
        m_scopes.back()->addStep(std::make_shared<PendingStep>(*this, keyword.handler, captures));
}

void Parser::storeAction(const std::shared_ptr<BaseAction>& action)
{
    if (Trace::isOn("actions"))
        Trace::log("Parser.storeAction() - storing ", action->toText());
    // The first place that is open wins, so this order is the precedence: an open submission
    // section takes an action even if a button is open too. open.initialisation only says that the
    // section is open; the list used is that of the current activity.
    ActionList* const places[] = {
        open.initialisation ? &currentActivity->initialisation : nullptr,
        open.submission,
        open.showAnswers ? &open.showAnswers->actions : nullptr,
        currentSupportStep ? &currentSupportStep->items : nullptr,
        open.button ? &open.button->actions : nullptr,
        open.image ? &open.image->actions : nullptr,
    };
    for (ActionList* place : places) {
        if (place) {
            place->push_back(action);
            return;
        }
    }
    if (mode == Mode::Parsing)
        Trace::log(
            "Parser.storeAction() - there is no current button, image, function or support step at line ",
            lineNumber(), " for ", action->toText());
    // With nothing open the action runs at once. While the file is read this is traced as well, as
    // it may come from a misplaced line.
    action->execute();
}

void Parser::storeOrRun(const std::shared_ptr<BaseAction>& action)
{
    if (mode == Mode::Parsing) {
        storeAction(action);
        return;
    }
    // Recorded before it runs, on the step that is current at that moment.
    if (currentSupportStep)
        currentSupportStep->undoStack.push_back(action);
    action->execute();
}

void Parser::addSubtype(int number)
{
    // Needs a current level; needSubtype() checks this before it calls. A number used again
    // replaces the page in the level, but the old page lives on with the parser, so pointers to it
    // stay valid.
    auto& activity = make<Activity>(*this, *currentLevel);
    currentSubtype = &make<QuestionSubtype>(QuestionSubtype{number, &activity});
    currentLevel->questionTypes[number] = currentSubtype;
    currentActivity = &activity;
    currentSupport = nullptr;
    currentLayout = &activity.layout;
    currentSupportStep = nullptr;
    resolver.activity = &activity;
}

bool Parser::needSubtype()
{
    if (currentSubtype)
        return true;
    if (currentLevel) {
        addSubtype(1);
        return true;
    }
    Trace::log("Parser - WARNING: there is no level yet for line ", lineNumber());
    return false;
}

void Parser::registerItem(DisplayItem& item)
{
    item.lineNumber = lineNumber();
    // An item without an id is on its page but cannot be found by name.
    if (!item.hasParameter("id"_name))
        return;
    const QString id = resolver.resolveToName(item.id());
    item.parameters[u"id"_s] = id;
    if (Trace::isOn("registrations"))
        Trace::log("Parser[", index, "].registerDisplayItem() - registering \"", id, "\" in layout[",
                   currentLayout->index, "]{", currentLayout->context, "} as ", item.toText());
    // A later item with the same id takes the name over from the earlier one.
    currentLayout->displayItems[id] = &item;
}

Parameters Parser::parseParameters(const QString& text)
{
    // A value is either digits or a text in quotes, so a minus sign or a fraction needs quotes.
    // Each round takes one pair and leaves the rest: chars=3 font="bold" gives chars first and
    // then font. The first piece that does not fit ends the reading, and the pairs found before it
    // are kept.
    static const Pattern form("^\\s*([^=]+)\\s*=\\s*(\\d+|\"[^\"]*\")\\s*(.*)$");
    Parameters parameters;
    QString rest = text;
    while (!rest.isEmpty()) {
        const auto match = form.match(rest);
        if (!match)
            break;
        QString value = resolver.resolveVariableInterpolations(match->captures[2], Mode::Parsing);
        // The length test makes sure that the two quotes are different characters; a lone one
        // would give a negative length.
        if (value.size() > 1 && value.startsWith(u'"') && value.endsWith(u'"'))
            value = value.sliced(1, value.size() - 2);
        // The pattern lets the name run up to the equals sign, blanks included.
        const QString key = numbers::trimmed(match->captures[1]);
        if (Trace::isOn("parameters"))
            Trace::log("    ", key, " -> \"", value, "\"");
        parameters[key] = value;
        rest = match->captures[3];
    }
    return parameters;
}

void Parser::listParameters(const Parameters& parameters)
{
    for (auto parameter = parameters.begin(); parameter != parameters.end(); ++parameter)
        Trace::log("Parser.listParameters() - parameters[", Trace::quoted(parameter.key()), "] = \"",
                   *parameter, "\"");
}

void Parser::pushScope(const std::shared_ptr<ExecutionScope>& scope)
{
    if (Trace::isOn("scopes"))
        Trace::log("Parser.pushScope() ... ", scope->toText());
    // The outermost blocks run at their end, or go to what is open then; nothing runs the global scope.
    if (m_scopes.size() > 1)
        m_scopes.back()->addStep(scope);
    // An inner block has joined its parent while still empty. Both places share the one object, so
    // the steps read from now on appear in the parent too, at the point where the block began.
    m_scopes.push_back(scope);
}

std::shared_ptr<ExecutionScope> Parser::popScope()
{
    // The global scope must not be popped. Callers get null for an extra "end" and have no block
    // to run then.
    if (m_scopes.size() == 1) {
        Trace::log("Extraneous \"end\" on line ", lineNumber(), " ignored");
        return nullptr;
    }
    const auto scope = m_scopes.back();
    m_scopes.pop_back();
    if (Trace::isOn("scopes"))
        Trace::log("Parser.popScope() - the depth is now ", qint64(m_scopes.size()),
                   " and the scope has returned to ", m_scopes.back()->toText());
    return scope;
}

} // namespace model
