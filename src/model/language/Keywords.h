#pragma once

#include "platform/values/Pattern.h"

namespace model {

class Parser;
struct DisplayItem;

// One form of line. The handler gets what the pattern's groups took; a group that took no part is null.
struct Keyword
{
    using Handler = void (*)(Parser& parser, const QStringList& captures);

    values::Pattern pattern;
    Handler handler;
    // Acts as soon as its line is read; all others wait inside an open block.
    bool scoped = false;
};

// The grammar of lines: the first entry that matches wins.
const std::vector<Keyword>& keywords();
// NAME = VALUE, in the form VALUE id="NAME"; tried when no keyword matches.
const Keyword& assignment();

// Says that an "end_handler" may be missing where something opens a handler of its own.
void warnOfOpenHandlers(Parser& parser, const char* handler, const DisplayItem& item);

// The handlers, by subject.
void addQuestion(Parser&, const QStringList&);
void addInput(Parser&, const QStringList&);
void addTable(Parser&, const QStringList&);
void addStaticImage(Parser&, const QStringList&);
void addMovieClip(Parser&, const QStringList&);
void addDraggableImage(Parser&, const QStringList&);
void addTick(Parser&, const QStringList&);
void addCross(Parser&, const QStringList&);
void addArrow(Parser&, const QStringList&);
void addRectangle(Parser&, const QStringList&);
void addButton(Parser&, const QStringList&);
void addWidget(Parser&, const QStringList&);
void addLabel(Parser&, const QStringList&);
void addLine(Parser&, const QStringList&);
void addInnerGroup(Parser&, const QStringList&);
void addOuterGroup(Parser&, const QStringList&);
void addInnerHorizontalGroup(Parser&, const QStringList&);
void addOuterHorizontalGroup(Parser&, const QStringList&);
void addInnerVerticalGroup(Parser&, const QStringList&);
void addOuterVerticalGroup(Parser&, const QStringList&);
void addHint(Parser&, const QStringList&);

void addLevel(Parser&, const QStringList&);
void addType(Parser&, const QStringList&);
void addActivity(Parser&, const QStringList&);
void addNoSubmitCheck(Parser&, const QStringList&);
void addFocus(Parser&, const QStringList&);
void addSupport(Parser&, const QStringList&);
void addSupportStep(Parser&, const QStringList&);
void addPause(Parser&, const QStringList&);
void addText(Parser&, const QStringList&);
void addSpeech(Parser&, const QStringList&);
void addInitialisation(Parser&, const QStringList&);
void addSubmission(Parser&, const QStringList&);
void addShowAnswers(Parser&, const QStringList&);
void addEndHandler(Parser&, const QStringList&);
void configureDebugging(Parser&, const QStringList&);
void handleSay(Parser&, const QStringList&);

void addAssignment(Parser&, const QStringList&);
void handlePush(Parser&, const QStringList&);
void addAnswer(Parser&, const QStringList&);
void addSplitAnswerIntoInputs(Parser&, const QStringList&);
void addMapAnswerHashToCorrectInputs(Parser&, const QStringList&);
void addPronumerals(Parser&, const QStringList&);

void addForLoop(Parser&, const QStringList&);
void addFunction(Parser&, const QStringList&);
void addCompoundIfStatement(Parser&, const QStringList&);
void addElseStatement(Parser&, const QStringList&);
void addEnd(Parser&, const QStringList&);
void addBreak(Parser&, const QStringList&);
// The older forms of "if" and of calls to widgets: LEFT, COMPARISON, RIGHT, and ITEM, OPERATION. No line of a
// file has them any more.
void addIfStatement(Parser&, const QStringList&);
void addWidgetMethodCall(Parser&, const QStringList&);

void addMove(Parser&, const QStringList&);
void addScale(Parser&, const QStringList&);
void addHide(Parser&, const QStringList&);
void addShow(Parser&, const QStringList&);
void addTween(Parser&, const QStringList&);
void addHighlight(Parser&, const QStringList&);
void addDumpSymbols(Parser&, const QStringList&);
void addCollectAnswers(Parser&, const QStringList&);
void addReinitialise(Parser&, const QStringList&);

} // namespace model
