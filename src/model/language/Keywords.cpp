/*
 * Holds the grammar of lines as a table that pairs each pattern with the handler for its line,
 * plus a separate form for assignments. The table is meant to be tried from the top, and the
 * handler of the matching entry receives the captured groups. Nothing is worked out here: bounds,
 * names and options leave as the text the groups took, sometimes with blanks at the end. Both the
 * table and the assignment form are built on first use and shared from then on.
 */
#include "model/language/Keywords.h"

namespace model {

using values::Pattern;

// Kept exactly as the activity files were written against them, in this order: the oddities are part of the
// language. A group clause "in G" may need white space around it or not, and "button" may stand anywhere.
const std::vector<Keyword>& keywords()
{
    // Narrow forms stand before wider ones that would also take their lines. A speech line with a
    // place fits the short speech form too, with its coordinates in the last group, and an outer
    // group's last group would swallow the "in G" of an inner one. The data[N] entry for draggable
    // is needed because the general one stops at the first closing bracket. The button pattern is
    // not tied to the start of the line, so moving it changes which lines it takes from its
    // neighbours. The closing true marks the block forms: for, function, if, else and end.
    static const std::vector<Keyword> table = {
        {Pattern(R"(^debug\s*(\S+)(\s+(\S+)){0,1}\s*$)"), configureDebugging},
        {Pattern(R"(^highlight\s+(\S+)(\s+(.*)){0,1}$)"), addHighlight},
        {Pattern(R"(^level\s*(\d+)(\s*duplicates\s*(\d+)\s*){0,1}$)"), addLevel},
        {Pattern(R"(^type\s*(\d+)$)"), addType},
        {Pattern(R"(^activity$)"), addActivity},
        {Pattern(R"(^noSubmitCheck$)"), addNoSubmitCheck},
        {Pattern(R"(^support\s*(.*)\s*$)"), addSupport},
        {Pattern(R"(^question\[(.+)\]\s*\(([^,]+),\s*([^,]+),\s*([^x]+)\s*x\s*([^\)]+)\)\s*(.*)$)"),
         addQuestion},
        {Pattern(
             R"(^input\[(.+?)\]\s*\(([^,]+),\s*([^,]+),\s*([^x]+)\s*x\s*([^\)]+)\)(\s+in\s+(\S+)){0,1}\s*(.*)$)"),
         addInput},
        {Pattern(R"(^table\s*\(([^,]+),\s*([^,]+),\s*([^x]+)\s*x\s*([^\)]+)\)(\s+in\s+(\S+)){0,1}\s*(.*)$)"),
         addTable},
        {Pattern(
             R"(^image\[(.*)\]\s*\(([^,]+),\s*([^,]+)(,\s*([^x]+)\s*x\s*([^,]+)){0,1}\s*\)(\s+in\s+(\S+)){0,1}\s*(.*)$)"),
         addStaticImage},
        {Pattern(
             R"(^movie\[(.*)\]\s*\(([^,\s]+),\s*([^,\s]+)(,\s*(([^,\s]+)\s*x\s*([^,\s]+))){0,1}\s*\)(\s+in\s+(\S+)){0,1}\s*(.*)$)"),
         addMovieClip},
        {Pattern(
             R"(^draggable\[(data\[\d+\])\]\s*\((\d+),\s*(\d+),\s*(\d+)\s*x\s*(\d+)\)(\s+in\s+(\S+)){0,1}\s*(.*)$)"),
         addDraggableImage},
        {Pattern(
             R"(^draggable\[(\d+)\]\s*\((\d+),\s*(\d+),\s*(\d+)\s*x\s*(\d+)\)(\s+in\s+(\S+)){0,1}\s*(.*)$)"),
         addDraggableImage},
        {Pattern(
             R"(^draggable\[([^\]]+)\]\s*\((\d+),\s*(\d+),\s*(\d+)\s*x\s*(\d+)\)(\s+in\s+(\S+)){0,1}\s*(.*)$)"),
         addDraggableImage},
        {Pattern(R"(^tick\s*\(([^,]+),\s*([^,]+),\s*([^x]+)\s*x\s*([^\)]+)\)(\s*in\s+(\S+)){0,1}\s*(.*)$)"),
         addTick},
        {Pattern(R"(^cross\s*\(([^,]+),\s*([^,]+),\s*([^x]+)\s*x\s*([^\)]+)\)(\s*in\s+(\S+)){0,1}\s*(.*)$)"),
         addCross},
        {Pattern(R"(^arrow\s*\(([^,]+),\s*([^,]+),\s*([^x]+)\s*x\s*([^\)]+)\)(\s*in\s+(\S+)){0,1}\s*(.*)$)"),
         addArrow},
        {Pattern(
             R"(^rectangle\s*\(([^,]+),\s*([^,]+),\s*([^x]+)\s*x\s*([^\)]+)\)(\s*in\s+(\S+)){0,1}\s*(.*)$)"),
         addRectangle},
        {Pattern(
             R"(button\s*\[\s*(.*)\s*\]\s*\((?:(\s*[^,]*\s*))\s*,(?:(\s*[^,]*\s*))\s*(?:,([^x]+)\s*x\s*(.*?))?\)\s*(?:in\s*(\S*))?\s*(.*))"),
         addButton},
        {Pattern(
             R"(^widget\[(.+)\]\s*\(([^,]+),\s*([^,]+),\s*([^x]+)\s*x\s*([^\)]+)\)(\s*in\s*(\S+)){0,1}\s*(.*)$)"),
         addWidget},
        {Pattern(
             R"(^label\[(.*)\]\s*\(([^,]+),\s*([^,]+),\s*([^,]+)\s*x\s*([^\)]+)\)(\s*in \s*(\S+)){0,1}\s*(.*)$)"),
         addLabel},
        {Pattern(R"(^step$)"), addSupportStep},
        {Pattern(
             R"(^speech\[(.*)\]\s*\(([^,]+),\s*([^,]+),\s*([^,]+)\s*x\s*([^\)]+)\)(\s*in\s*(\S+)){0,1}\s*(.*)$)"),
         addSpeech},
        {Pattern(R"(^speech\[(.*)\]\s*(.*)$)"), addSpeech},
        {Pattern(R"(^(.*)\.push\s*\(\s*(.*)\s*\)$)"), handlePush},
        {Pattern(
             R"(^text\[(.*)\]\s*\(([^,]+),\s*([^,]+),\s*([^,]+)\s*x\s*([^\)]+)\)(\s*in\s*(\S+)){0,1}\s*(.*)$)"),
         addText},
        {Pattern(R"(^pause\s*(\d+)$)"), addPause},
        {Pattern(R"(^group\s*\(([^,]+),\s*([^,]+),\s*([^x]+)\s*x\s*(\d+)\)\s*in\s+(\S+)\s*(.*)$)"),
         addInnerGroup},
        {Pattern(R"(^group\s*\(([^,]+),\s*([^,]+),\s*([^x]+)\s*x\s*(\d+)\)\s*(.*)$)"), addOuterGroup},
        {Pattern(R"(^hgroup\s*\((\d+),\s*(\d+),\s*(\d+)\s*x\s*(\d+)\)\s*in\s+(\S+)\s*(.*)$)"),
         addInnerHorizontalGroup},
        {Pattern(R"(^hgroup\s*\((\d+),\s*(\d+),\s*(\d+)\s*x\s*(\d+)\)\s*(.*)$)"), addOuterHorizontalGroup},
        {Pattern(R"(^vgroup\s*\((\d+),\s*(\d+),\s*(\d+)\s*x\s*(\d+)\)\s*in\s+(\S+)\s*(.*)$)"),
         addInnerVerticalGroup},
        {Pattern(R"(^vgroup\s*\((\d+),\s*(\d+),\s*(\d+)\s*x\s*(\d+)\)\s*(.*)$)"), addOuterVerticalGroup},
        {Pattern(
             R"(^line\s*\(([^,]+)\s*,\s*([^,]+)\s*\)\s*to\s*\(([^,]+)\s*,\s*([^,]+)\s*\)\s*(?:in\s*(\S*))?\s*(.*)$)"),
         addLine},
        {Pattern(R"(^focus\s+(.*)$)"), addFocus},
        {Pattern(R"(^break\s+(.*)$)"), addBreak},
        {Pattern(R"(^pronumerals\s*\[(.*)\]$)"), addPronumerals},
        {Pattern(R"(^hint\s*\((\d+),\s*(\d+),\s*(\d+)\s*x\s*(\d+)\)\s*(.*)$)"), addHint},
        {Pattern(R"(^initialisation$)"), addInitialisation},
        {Pattern(R"(^submission$)"), addSubmission},
        {Pattern(R"(^mapAnswerHashToCorrectInputs\s+\/(.*?)\/\s*(?:\[\s*(.*)\s*\])?$)"),
         addMapAnswerHashToCorrectInputs},
        {Pattern(R"(^say$)"), handleSay},
        {Pattern(R"(^say\s*'(.*)'$)"), handleSay},
        {Pattern(R"re(^say\s*"(.*)"$)re"), handleSay},
        {Pattern(R"(^dumpSymbols$)"), addDumpSymbols},
        {Pattern(R"(^splitAnswerIntoInputs\s*\/(.*)\/(?:\s*\[\s*(.*?)\s*\]){0,1}\s*(.*)$)"),
         addSplitAnswerIntoInputs},
        {Pattern(R"(^answer\s+(\d+)\s+is\s+(.*)$)"), addAnswer},
        {Pattern(R"(^show_answers(\s+(.*)){0,1}$)"), addShowAnswers},
        {Pattern(R"(^end_handler)"), addEndHandler},
        {Pattern(R"(^for\s+([a-z]+)\s+in\s+(.*)\s*$)"), addForLoop, true},
        {Pattern(R"(^function\s*\(\s*(.*)\s*\)\s*(.*)$)"), addFunction, true},
        {Pattern(R"(^if\s+(.*)$)"), addCompoundIfStatement, true},
        {Pattern(R"(^else$)"), addElseStatement, true},
        {Pattern(R"(^end$)"), addEnd, true},
        {Pattern(R"(^move\s*(\S+)\s+\(([\-\+]{0,1}\d+),\s*([\-\+]{0,1}\d+)\)\s*(.*)$)"), addMove},
        {Pattern(R"(^scale\s*(\S+)\s+(\d+(\.\d+){0,1})\s*(.*)$)"), addScale},
        {Pattern(R"(^hide\s*(\S+)\s*(.*)$)"), addHide},
        {Pattern(R"(^show\s*(\S+)\s*(.*)$)"), addShow},
        {Pattern(R"(^tween\s*(\S+)\s*(.*)$)"), addTween},
        {Pattern(R"(^collect\s*answers$)"), addCollectAnswers},
        {Pattern(R"(^reinitialise$)"), addReinitialise},
    };
    // Captures are told apart by position alone, so a new capturing group shifts all those after
    // it; (?:...) does not. "rectangle (10, 20, 30 x 40) in g red" gives 10, 20, "30 " with its
    // blank, 40, " in g", g and red.
    return table;
}

// Kept out of the table because its first group takes anything: "rectangle (1, 2, 3 x 4) id="r""
// fits this form as well, and would become an assignment if this were tried before the keywords.
const Keyword& assignment()
{
    // The value comes first and the name second, so "5 id="n"" gives 5 and n. The first group is
    // greedy, so the last id on the line is the name. The re delimiter is needed because the
    // pattern contains a parenthesis followed by a quote, which would end a plain raw string.
    static const Keyword form{Pattern(R"re(^(.*)\s+id="(.*)"$)re"), addAssignment};
    return form;
}

} // namespace model
