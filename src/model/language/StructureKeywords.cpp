// The keywords that divide a file into levels, pages, sections and steps.

#include "model/actions/DataActions.h"
#include "model/actions/DisplayActions.h"
#include "model/language/Keywords.h"
#include "model/language/Parser.h"
#include "model/language/Trace.h"
#include "platform/values/Annunciator.h"
#include "platform/values/Numbers.h"

using namespace Qt::StringLiterals;

namespace model {

static int wholeNumber(const QString& text)
{
    return numbers::toInt32(numbers::leadingInteger(text, 10));
}

void addLevel(Parser& parser, const QStringList& captures)
{
    const int number = wholeNumber(captures[1]);
    // A third group makes the level a duplicate: 4 and 2 store clones[4] = 2. No level is made,
    // and the current one stays open.
    if (!captures[3].isNull()) {
        parser.activitySpec.clones[number] = wholeNumber(captures[3]);
        if (Trace::isOn("duplicates"))
            Trace::log("Parser.addLevel() - level ", number, " is a duplicate of level ", captures[3]);
        return;
    }
    parser.currentLevel = &parser.make<ActivityLevel>();
    parser.currentLevel->level = number;
    parser.activitySpec.levels[number] = parser.currentLevel;
    // Clearing these keeps the lines that follow from being added to the subtype or step of the
    // previous level.
    parser.currentSubtype = nullptr;
    parser.currentSupportStep = nullptr;
}

void addType(Parser& parser, const QStringList& captures)
{
    if (parser.currentLevel)
        parser.addSubtype(wholeNumber(captures[1]));
    else
        parser.needSubtype();
}

// Later sections such as initialisation, submission and show_answers attach to currentActivity, so
// this decides where they go.
void addActivity(Parser& parser, const QStringList&)
{
    if (parser.needSubtype())
        parser.currentActivity = parser.currentSubtype->activity;
}

void addNoSubmitCheck(Parser& parser, const QStringList&)
{
    if (parser.needSubtype())
        parser.currentSubtype->activity->submitCheck = false;
}

void addFocus(Parser& parser, const QStringList& captures)
{
    if (parser.needSubtype())
        parser.currentActivity->initialFocus = captures[1];
}

void addSupport(Parser& parser, const QStringList& captures)
{
    // Both sections close before the subtype is checked, so they end even when the support section
    // itself is not made.
    parser.open.initialisation = nullptr;
    parser.open.submission = nullptr;
    if (!parser.needSubtype())
        return;
    const bool isEnabled = !captures[1].contains("disabled"_L1, Qt::CaseInsensitive);
    parser.currentSupport = &parser.make<Support>(parser, isEnabled);
    parser.currentSubtype->support = parser.currentSupport;
    // From here on, whatever is added to the current layout lands on the support page.
    parser.currentLayout = &parser.currentSupport->layout;
}

// Appends a step to the current support section, or returns null when there is no subtype or no
// support section. The caller decides whether the new step becomes the current one.
static SupportStep* addStep(Parser& parser)
{
    if (!parser.needSubtype())
        return nullptr;
    if (!parser.currentSupport) {
        Trace::log("Parser - WARNING: there is no support section for the step at line ",
                   parser.lineNumber());
        return nullptr;
    }
    auto& step = parser.make<SupportStep>();
    parser.currentSupport->steps.push_back(&step);
    return &step;
}

void addSupportStep(Parser& parser, const QStringList&)
{
    if (SupportStep* step = addStep(parser))
        parser.currentSupportStep = step;
}

// A pause is an entry of its own among the steps, but currentSupportStep does not change.
void addPause(Parser& parser, const QStringList& captures)
{
    if (SupportStep* step = addStep(parser))
        step->pauseMilliseconds = numbers::toInt32(numbers::fromText(captures[1]));
}

// A label that shows one text of the question's data.
static void addDataLabel(Parser& parser, QStringList captures, const QString& list)
{
    // A first group of 3 with the list "text" becomes the reference text[3], which addLabel
    // receives in place of the number. The captures are taken by value so that they can be
    // rewritten.
    captures[1] = list + u'[' + captures[1] + u']';
    addLabel(parser, captures);
}

void addText(Parser& parser, const QStringList& captures)
{
    // The label has to be added first, because the code below takes the last label of the layout
    // to be this one. Outside a support step it stays as it was added.
    addDataLabel(parser, captures, u"text"_s);
    if (!parser.currentSupportStep)
        return;
    // It waits hidden for its step, which finds it by a name.
    TextLabel& label = *parser.currentLayout->labels.back();
    label.parameters[u"visible"_s] = u"false"_s;
    // The id comes from the number of labels with this one included, so the third label becomes
    // stepText[3]. It is registered after the id is set, and the ShowAction below uses the same
    // id.
    if (!label.hasParameter("id"_name)) {
        label.parameters[u"id"_s] =
            u"stepText["_s + QString::number(parser.currentLayout->labels.size()) + u']';
        parser.registerItem(label);
    }
    parser.currentSupportStep->items.push_back(
        std::make_shared<ShowAction>(parser, *parser.currentLayout, label.id()));
}

void addSpeech(Parser& parser, const QStringList& captures)
{
    const bool hasPlace = captures.size() > 3;
    // A current step comes first: even a speech with a place then becomes an action of the step
    // and no label. More than three captures mean that the keyword came with a place, which a
    // label needs.
    if (parser.currentSupportStep)
        parser.currentSupportStep->items.push_back(
            std::make_shared<SpeechAction>(parser, numbers::toInt32(numbers::leadingInteger(captures[1]))));
    else if (hasPlace)
        addDataLabel(parser, captures, u"speech"_s);
    else
        Trace::log("Parser.addSpeech() - WARNING: there is no place for the speech at line ",
                   parser.lineNumber());
}

void addInitialisation(Parser& parser, const QStringList&)
{
    if (!parser.needSubtype())
        return;
    // One of these three is open at a time, so opening a section closes the other two. A missing
    // subtype leaves them as they were.
    parser.open.initialisation = &parser.currentActivity->initialisation;
    parser.open.submission = nullptr;
    parser.open.showAnswers = nullptr;
}

void addSubmission(Parser& parser, const QStringList&)
{
    if (!parser.needSubtype())
        return;
    parser.open.submission = &parser.currentActivity->submission;
    parser.open.initialisation = nullptr;
    parser.open.showAnswers = nullptr;
}

void addShowAnswers(Parser& parser, const QStringList& captures)
{
    if (!parser.needSubtype())
        return;
    auto& section = parser.make<ShowAnswers>();
    section.parameters = parser.parseParameters(captures[2]);
    parser.currentActivity->showAnswers = &section;
    // Called before the new section is entered in parser.open, so the check still meets the
    // handlers as they were before this keyword.
    warnOfOpenHandlers(parser, "addShowAnswers", section);
    parser.open.showAnswers = &section;
    parser.open.initialisation = nullptr;
    parser.open.submission = nullptr;
}

void addEndHandler(Parser& parser, const QStringList&)
{
    Parser::Open& open = parser.open;
    if (!open.image && !open.button && !open.showAnswers)
        Trace::log("EndHandler.handle() - WARNING: there is no current image, button or show_answers for the "
                   "end_handler at line ",
                   parser.lineNumber());
    // One end closes all three kinds together, whichever was open. An open initialisation or
    // submission is not touched.
    open.image = nullptr;
    open.button = nullptr;
    open.showAnswers = nullptr;
}

void configureDebugging(Parser&, const QStringList& captures)
{
    const QString& word = captures[1];
    if (word == "on"_L1) {
        Trace::setCategoriesEnabled(true);
        Trace::log("Parser.configureDebugging() - debugging trace messages have been enabled");
    } else if (word == "off"_L1) {
        // The message goes out before the switch, the reverse of "on". Afterwards all categories
        // are cleared, and naming one has no effect until debugging is on again.
        Trace::log("Parser.configureDebugging() - ALL DEBUGGING TRACE MESSAGES HAVE BEEN DISABLED");
        Trace::setCategoriesEnabled(false);
    } else if (!Trace::isCategory(word)) {
        const QString message =
            u"Parser.configureDebugging() - unknown debug type \""_s + word + u"\" ignored"_s;
        Trace::log(message);
        values::Annunciator::instance().annunciate(message);
    } else {
        // Naming a category alone switches it on; a third group other than "on" switches it off.
        Trace::setCategory(word, captures[3].isNull() || captures[3] == "on"_L1);
    }
}

// Unlike other actions, messages in an initialisation or submission are spoken while the file is read.
void handleSay(Parser& parser, const QStringList& captures)
{
    // Reading with value() gives a null message when the group is absent, where an index would be
    // out of range.
    const QString message = captures.value(1);
    const Parser::Open& open = parser.open;
    // The order is the precedence, and the first open place takes the message. A button gets it
    // only when neither a show_answers section nor a support step is current.
    ActionList* const places[] = {
        open.showAnswers ? &open.showAnswers->actions : nullptr,
        parser.currentSupportStep ? &parser.currentSupportStep->items : nullptr,
        open.button ? &open.button->actions : nullptr,
        open.image ? &open.image->actions : nullptr,
    };
    for (ActionList* place : places) {
        if (place) {
            place->push_back(std::make_shared<TraceAction>(parser, message));
            return;
        }
    }
    parser.say(message);
}

} // namespace model
