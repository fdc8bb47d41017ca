#include "model/language/Parser.h"

#include "model/language/Keywords.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

static int nextIndex()
{
    static int count = 0;
    return ++count;
}

static std::shared_ptr<ActivityData> restored(std::shared_ptr<ActivityData> data)
{
    data->restoreAnswersLocal();
    return data;
}

Parser::Parser(std::shared_ptr<ActivityData> questionData, values::Clock& systemClock,
               values::Random& randomSource)
    : data(restored(std::move(questionData)))
    , clock(systemClock)
    , random(randomSource)
    , index(nextIndex())
    , resolver(*this, *data)
    , symbols(resolver)
{
}

Parser::~Parser() = default;

ActivitySpec& Parser::parse(int activityID, const QString& file)
{
    Trace::clearCategories();
    activitySpec.activityID = activityID;
    symbols.put(u"currentLevel"_s, QString::number(data->level));
    symbols.put(u"currentType"_s, QString::number(data->subtype));
    m_scopes = {std::make_shared<ExecutionScope>(*this)};

    const QStringList lines = QString(file).replace("\r\n"_L1, "\n"_L1).split(u'\n');
    for (m_line = 0; m_line < lines.size(); ++m_line)
        readLine(nextLine(lines));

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
    if (!found)
        return nullptr;
    currentLevel = page;
    currentSubtype = found;
    currentActivity = found->activity;
    currentSupport = found->support;
    currentLayout = &found->activity->layout;
    resolver.activity = found->activity;
    symbols.put(u"currentLevel"_s, QString::number(level));
    symbols.put(u"currentType"_s, QString::number(subtype));
    tweens = {};
    return found;
}

// The next line without its comment, joined with those that continue it.
QString Parser::nextLine(const QStringList& lines)
{
    // "\//" stands for itself and begins no comment.
    static const QString protectedSlashes = u"\\//"_s;
    static const QString placeholder = u"BACKSLASH_SLASHSLASH"_s;
    if (Trace::isOn("script_lines"))
        Trace::log("Parser.parse() - line ", lineNumber(), " is ... ", lines[m_line]);
    QString line = lines[m_line];
    line.replace(protectedSlashes, placeholder);
    if (const qsizetype comment = line.indexOf("//"_L1); comment >= 0)
        line.truncate(comment);
    // A line taken in this way keeps its comments.
    while (m_line + 1 < lines.size()) {
        const QString text = numbers::trimmed(line);
        if (!text.endsWith(u'\\'))
            break;
        line = line.first(line.lastIndexOf(u'\\')) + u' ' + lines[++m_line];
    }
    return numbers::trimmed(line).replace(placeholder, protectedSlashes);
}

void Parser::readLine(const QString& line)
{
    if (line.isEmpty())
        return;
    if (m_function) {
        if (Trace::isOn("functions"))
            Trace::log("Parser.parse() - adding line to ", m_function->name, "() ... ", line);
        m_function->add(line);
        if (m_function->isComplete())
            m_function = nullptr;
    } else if (!callFunction(line)) {
        readLogicalLine(line);
    }
}

// NAME() stands for the lines of that function. Calls inside these lines are not looked at again.
bool Parser::callFunction(const QString& line)
{
    static const Pattern call("^([_a-zA-Z][_a-zA-Z0-9]*)\\s*\\(\\)$");
    if (!line.endsWith("()"_L1))
        return false;
    const auto match = call.match(line);
    if (!match)
        return false;
    const QString name = match->captures[1];
    const Value value = resolver.resolveToValue(name);
    if (const auto* function = value.as<const Subroutine*>()) {
        const QStringList body = (*function)->lines;
        for (const QString& text : body)
            readLogicalLine(text);
    } else if (value.isNone()) {
        Trace::log("FunctionCallAction.execute() - I can't find a subroutine called '", name, "'");
    } else {
        Trace::log("FunctionCallAction.execute() - subroutine is null! ... resolved is \"", value,
                   "\" of type ", value.typeName());
    }
    return true;
}

static QStringList withoutConditionalValue(const QString& line)
{
    static const Pattern form("^(.*)\\s*=\\s*\\(\\s*(.*)\\)\\s*\\?\\s*(.*)\\s*:\\s*(.*)");
    if (!line.contains(u'?'))
        return {line};
    const auto match = form.match(line);
    if (!match)
        return {line};
    const QStringList& part = match->captures;
    return {u"if "_s + part[2], part[1] + u" = "_s + part[3], u"else"_s, part[1] + u" = "_s + part[4],
            u"end"_s};
}

static QStringList withoutTrailingTest(const QString& line)
{
    static const Pattern form("^\\s*(.+)\\s+(if\\s+.*)$");
    if (!line.contains("if"_L1))
        return {line};
    const auto match = form.match(line);
    return match ? QStringList{match->captures[2], match->captures[1], u"end"_s} : QStringList{line};
}

void Parser::readLogicalLine(QString line)
{
    if (m_inBlockComment) {
        const qsizetype close = line.lastIndexOf("*/"_L1);
        if (close < 0)
            return;
        if (Trace::isOn("block_comments"))
            Trace::log("Parser.incorporateLine() - found close of block comment at line ", lineNumber());
        m_inBlockComment = false;
        line = line.sliced(close + 2);
        while (!line.isEmpty() && numbers::isSpace(line.front()))
            line.remove(0, 1);
    } else if (const qsizetype start = line.lastIndexOf("/*"_L1); start >= 0) {
        if (Trace::isOn("block_comments"))
            Trace::log("Parser.incorporateLine() - found opening of block comment at line ", lineNumber());
        m_inBlockComment = true;
        line = line.first(start);
    }
    if (line.isEmpty())
        return;
    for (const QString& part : withoutConditionalValue(line)) {
        for (const QString& statement : withoutTrailingTest(part))
            readStatement(statement);
    }
}

// x += 2 becomes x = x + 2, and NAME = REST becomes REST id="NAME".
static QString withoutSugar(const QString& line)
{
    static const Pattern compound("^(\\S+)\\s*([\\+\\-\\*\\/\\%])=\\s*(.*)");
    static const Pattern function("^function\\s+([_a-zA-Z][_a-zA-Z0-9]*)\\s*\\(\\s*(.*)\\s*\\)$");
    static const Pattern assigned("^(\\S+)\\s*=\\s*(.*)$");
    QString text = line;
    if (line.contains(u'=')) {
        if (const auto match = compound.match(text)) {
            const QStringList& part = match->captures;
            text = part[1] + u" = "_s + part[1] + u' ' + part[2] + u' ' + part[3];
        }
    }
    if (const auto match = function.match(text))
        return u"function("_s + match->captures[2] + u") id=\""_s + match->captures[1] + u'"';
    if (const auto match = text.contains(u'=') ? assigned.match(text) : std::nullopt)
        return match->captures[2] + u" id=\""_s + match->captures[1] + u'"';
    return text;
}

void Parser::readStatement(const QString& line)
{
    const QString text = withoutSugar(line);
    if (text != line && Trace::isOn("syntactic_sugar")) {
        Trace::log("Parser.applySyntacticSugar() - original  ... ", line);
        Trace::log("Parser.applySyntacticSugar() - canonical ... ", text);
    }
    if (Trace::isOn("processed_lines"))
        Trace::log("Parser.processLine() - processing line ", lineNumber(), " ... ", text);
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
    if (keyword.scoped || m_scopes.size() == 1)
        keyword.handler(*this, captures);
    else
        m_scopes.back()->addStep(std::make_shared<PendingStep>(*this, keyword.handler, captures));
}

void Parser::storeAction(const std::shared_ptr<BaseAction>& action)
{
    if (Trace::isOn("actions"))
        Trace::log("Parser.storeAction() - storing ", action->toText());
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
    action->execute();
}

void Parser::storeOrRun(const std::shared_ptr<BaseAction>& action)
{
    if (mode == Mode::Parsing) {
        storeAction(action);
        return;
    }
    if (currentSupportStep)
        currentSupportStep->undoStack.push_back(action);
    action->execute();
}

void Parser::addSubtype(int number)
{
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
    if (!item.hasParameter("id"))
        return;
    const QString id = resolver.resolveToName(item.id());
    item.parameters[u"id"_s] = id;
    if (Trace::isOn("registrations"))
        Trace::log("Parser[", index, "].registerDisplayItem() - registering \"", id, "\" in layout[",
                   currentLayout->index, "]{", currentLayout->context, "} as ", item.toText());
    currentLayout->displayItems[id] = &item;
}

Parameters Parser::parseParameters(const QString& text)
{
    static const Pattern form("^\\s*([^=]+)\\s*=\\s*(\\d+|\"[^\"]*\")\\s*(.*)$");
    Parameters parameters;
    QString rest = text;
    while (!rest.isEmpty()) {
        const auto match = form.match(rest);
        if (!match)
            break;
        QString value = resolver.resolveVariableInterpolations(match->captures[2], Mode::Parsing);
        if (value.size() > 1 && value.startsWith(u'"') && value.endsWith(u'"'))
            value = value.sliced(1, value.size() - 2);
        const QString key = numbers::trimmed(match->captures[1]);
        if (Trace::isOn("parameters"))
            Trace::log("    ", key, " -> \"", value, "\"");
        parameters[key] = value;
        rest = match->captures[3];
    }
    return parameters;
}

void Parser::pushScope(const std::shared_ptr<ExecutionScope>& scope)
{
    if (Trace::isOn("scopes"))
        Trace::log("Parser.pushScope() ... ", scope->toText());
    // The outermost blocks run at their end, or go to what is open then; nothing runs the global scope.
    if (m_scopes.size() > 1)
        m_scopes.back()->addStep(scope);
    m_scopes.push_back(scope);
}

std::shared_ptr<ExecutionScope> Parser::popScope()
{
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

bool Parser::countStatement()
{
    constexpr int most = 100'000;
    if (mode != Mode::Parsing && m_countedRun != ActionRun::number()) {
        m_countedRun = ActionRun::number();
        m_work = 0;
        m_gaveUp = false;
    }
    if (++m_work <= most)
        return true;
    if (!m_gaveUp)
        Trace::log("Parser.countStatement() - WARNING: gave up after the work of ", most,
                   " statements in blocks");
    m_gaveUp = true;
    return false;
}

void Parser::say(const QString& message)
{
    static const Pattern reference("^(.*)#{([^}]+)}(.*)$");
    constexpr int mostReferences = 1000;
    if (!Trace::isOn())
        return;
    QString text = message;
    for (int i = 0; i < mostReferences; ++i) {
        const auto match = reference.match(text);
        if (!match)
            break;
        text = match->captures[1] + resolver.resolveToValue(match->captures[2]).toText() + match->captures[3];
    }
    Trace::log("[", clock.now().toString(u"yyyy-MM-dd HH:mm:ss.zzz"_s), "] ", text);
}

} // namespace model
