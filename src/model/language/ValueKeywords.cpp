// The keywords that give names their values and say how answers are split and matched.

#include "model/actions/DataActions.h"
#include "model/language/Expressions.h"
#include "model/language/Keywords.h"
#include "model/language/Parser.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

// Where an assignment waits for its moment. Click handlers come before the support step here, unlike for
// actions.
static ActionList* placeForAssignment(Parser& parser)
{
    // The order of these tests decides when several blocks are open: inside a button within a
    // support step, the button gets the assignment. Null means that there is nowhere to wait.
    const Parser::Open& open = parser.open;
    if (open.initialisation)
        return open.initialisation;
    if (open.submission)
        return open.submission;
    if (open.showAnswers)
        return &open.showAnswers->actions;
    if (open.button)
        return &open.button->actions;
    if (open.image)
        return &open.image->actions;
    return parser.currentSupportStep ? &parser.currentSupportStep->items : nullptr;
}

// Takes the value from captures[1] and the name from captures[2]. The value is either worked out
// and stored at once, or wrapped in an AssignmentAction that runs later.
void addAssignment(Parser& parser, const QStringList& captures)
{
    const QString& value = captures[1];
    QString name = parser.resolver.resolveVariableInterpolations(captures[2], parser.mode);
    bool isLater = true;
    // Outside a showAnswers block an "@" before the name or anywhere in the value makes the
    // assignment wait: "@x" with 5 waits, x with 5 is done at once. Inside such a block each
    // assignment waits, and the name keeps its "@".
    if (!parser.open.showAnswers) {
        const bool hasAtSign = name.startsWith(u'@');
        name = parser.resolver.resolveToName(hasAtSign ? name.sliced(1) : name);
        isLater = hasAtSign || value.contains(u'@');
    }
    if (parser.currentLevel)
        parser.needSubtype();
    if (Trace::isOn("assignments"))
        Trace::log("Parser.addAssignment() - ", name, " = ", value, isLater ? " at execution time" : "");

    if (!isLater) {
        parser.symbols.put(name, evaluate(parser, value));
        return;
    }
    // Outside parsing the open blocks are not asked; storeOrRun() takes the action instead.
    if (parser.mode != Mode::Parsing) {
        parser.storeOrRun(std::make_shared<AssignmentAction>(parser, name, value));
        return;
    }
    if (ActionList* place = placeForAssignment(parser)) {
        place->push_back(std::make_shared<AssignmentAction>(parser, name, value));
        return;
    }
    Trace::log(
        "Parser.addAssignment() - WARNING: the value contains \"@\", which implies execution-time "
        "resolution, "
        "but the assignment is not inside an initialisation, submission, support step, button or image click "
        "handler!");
    // With no block to wait in, the value is stored as written, "@" included. It is worked out
    // when the resolver follows the name.
    parser.symbols.put(name, value);
}

void handlePush(Parser& parser, const QStringList& captures)
{
    const Value target = parser.resolver.resolveToValue(captures[1]);
    // This is the stored list itself, not a copy, so the push below reaches everyone who holds it
    // and nothing has to be put back into the symbols.
    const SharedList list = target.list();
    if (!list) {
        Trace::log("Parser.handlePush() - \"", captures[1], "\" is not an Array; it's ", target.typeName());
        return;
    }
    const Value value = parser.resolver.resolveToValue(
        parser.resolver.resolveVariableInterpolations(captures[2], Mode::Parsing));
    // The symbol table is told that a list goes into this one, as push_back() below does not pass
    // through the table.
    if (value.list())
        parser.symbols.watchNested(list);
    list->push_back(value);
}

void addAnswer(Parser& parser, const QStringList& captures)
{
    if (!parser.needSubtype())
        return;
    const int position = numbers::toInt32(numbers::leadingInteger(captures[1]));
    if (Trace::isOn("answers"))
        Trace::log("Parser.addAnswer() - answer ", position, " is ", captures[2]);
    parser.storeOrRun(std::make_shared<AnswerAction>(parser, *parser.currentLayout, position, captures[2]));
}

void addSplitAnswerIntoInputs(Parser& parser, const QStringList& captures)
{
    if (!parser.needSubtype())
        return;
    const Parameters parameters = parser.parseParameters(captures[3]);
    // Both fields are set each time, so a later line without reverse=true also takes back an
    // earlier one.
    parser.currentActivity->answerSplitPattern = captures[1];
    parser.currentActivity->joinInputsInReverse = parameters.value(u"reverse"_s).text() == "true"_L1;
}

void addMapAnswerHashToCorrectInputs(Parser& parser, const QStringList& captures)
{
    static const Pattern separator("[,\\s]+");
    if (!parser.currentLevel) {
        parser.needSubtype();
        return;
    }
    // Names within the pattern are replaced now, in parsing mode whatever mode the parser is in,
    // because the pattern is compiled here.
    parser.currentLevel->answerPattern =
        Pattern(parser.resolver.resolveVariableInterpolations(captures[1], Mode::Parsing));
    // Only the first level with a pattern is noted. Resolver::correctInputs() falls back on it
    // when the activity's own level has no pattern.
    if (!parser.resolver.levelWithPattern)
        parser.resolver.levelWithPattern = parser.currentLevel;
    // Without an order in the line, an order set before stays in force.
    if (captures[2].isNull())
        return;
    QList<int> order;
    // Commas and blanks both separate, so "2, 1 3" gives the order 2, 1, 3.
    for (const QString& piece : separator.split(captures[2]))
        order << numbers::toInt32(numbers::leadingInteger(piece));
    parser.currentLevel->answerOrder = order;
}

void addPronumerals(Parser& parser, const QStringList& captures)
{
    static const Pattern separator("\\s*,\\s*");
    static const Pattern tag("<[^>]*>");
    static const Pattern noLetter("[^a-zA-Z]");
    if (!parser.currentLevel) {
        parser.needSubtype();
        return;
    }
    QStringList letters;
    for (const QString& item : separator.split(captures[1])) {
        // Tags go first of all: their slashes would be read as a division.
        const QString written = tag.replace(item, u""_s, Pattern::Replace::All);
        const QString value =
            tag.replace(parser.resolver.resolveToValue(written).text(), u""_s, Pattern::Replace::All);
        // The value may bring tags of its own, so it was stripped a second time above. What is
        // left is cut down to the letters a to z in either case, each kept once in order of
        // appearance: a value 2xyx gives x and y, while X would count as another letter.
        for (const QChar letter : noLetter.replace(value, u""_s, Pattern::Replace::All)) {
            if (!letters.contains(letter))
                letters << letter;
        }
    }
    parser.currentLevel->pronumerals = letters;
    if (Trace::isOn("pronumerals"))
        Trace::log("Parser.addPronumerals() - ", letters.join(u' '));
}

} // namespace model
