// The keywords that put something on a page.

#include "model/language/Keywords.h"
#include "model/language/Labels.h"
#include "model/language/Parser.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

// The value of an expression where only a text will do; null for anything else.
static QString valueText(Parser& parser, const QString& expression)
{
    return parser.resolver.resolveToValue(expression).text();
}

// Works in two steps: the expression gives a text, and then the variables named inside that text
// are filled in.
static QString filledValueText(Parser& parser, const QString& expression)
{
    return parser.resolver.resolveVariableInterpolations(valueText(parser, expression), Mode::Parsing);
}

// Leaves the expression as the file has it. It takes a parser only to have the signature that
// place() expects.
static QString raw(Parser&, const QString& expression)
{
    return expression;
}

// Takes position and size from four captures that follow each other.
static void place(Parser& parser, DisplayItem& item, const QStringList& captures, int first,
                  QString (*read)(Parser&, const QString&))
{
    // Captures count from 1, so with first = 2 the four values come from captures 2 to 5, in the
    // order x, y, width, height.
    item.x = read(parser, captures[first]);
    item.y = read(parser, captures[first + 1]);
    item.width = read(parser, captures[first + 2]);
    item.height = read(parser, captures[first + 3]);
}

static QString nameOrNone(Parser& parser, const QString& reference)
{
    // A missing or empty reference is not looked up; the null text stands for an item without a
    // parent.
    return reference.isEmpty() ? QString() : parser.resolver.resolveToName(reference);
}

static void resolveParameters(Parser& parser, DisplayItem& item, std::initializer_list<ParameterName> names)
{
    for (const ParameterName& name : names) {
        // Absent parameters must stay absent: writing to the map would create them, and later
        // calls of hasParameter() would then take them as given.
        if (item.hasParameter(name))
            item.parameters[name] = parser.resolver.resolveToValue(item.parameter(name));
    }
}

// The values for which marking shows an item. An answer that names nothing is the answer itself: 3/4 is no
// division then.
static void resolveAnnunciators(Parser& parser, DisplayItem& item)
{
    static const Pattern name("[_a-zA-Z]");
    // 3/4 has neither a letter nor an underscore, so it stays a text and is not worked out as a
    // number.
    if (name.matches(item.parameter("answer"_name)))
        resolveParameters(parser, item, {"answer"_name});
    // These two have no such exception: where they are given, they are resolved, whatever they
    // contain.
    resolveParameters(parser, item, {"incorrect"_name, "correct"_name});
}

static void traceItem(const Parser& parser, const char* category, const DisplayItem& item)
{
    if (Trace::isOn(category))
        Trace::log("Parser - line ", parser.lineNumber(), " adds ", item.toText());
}

// Adds an item to the list of its kind in the current page and under its name.
template <typename Item, typename Listed>
static bool add(Parser& parser, Item& item, std::vector<Listed*> PageLayout::*list, const char* category)
{
    // needSubtype() may have to make the page first, and this sets currentLayout, so it must come
    // before the list is used. When it fails, the item is on no list and under no name, though the
    // parser still owns it. Callers use the result to decide whether a handler may be opened.
    if (!parser.needSubtype())
        return false;
    // Traced before registerItem() replaces the id by its resolved name.
    traceItem(parser, category, item);
    (parser.currentLayout->*list).push_back(&item);
    parser.registerItem(item);
    return true;
}

// Only traces; nothing is closed here. It has to be called before a new handler takes over,
// because the pointers in parser.open are all it has to tell what was left open. The item itself
// is left out, so that it does not warn of its own handler.
void warnOfOpenHandlers(Parser& parser, const char* handler, const DisplayItem& item)
{
    const std::pair<const char*, const DisplayItem*> handlers[] = {{"image", parser.open.image},
                                                                   {"button", parser.open.button},
                                                                   {"show_answers", parser.open.showAnswers}};
    for (const auto& [kind, opened] : handlers) {
        if (opened && opened != &item && Trace::isOn())
            Trace::log("Parser.", handler, "() - WARNING: there may be a missing ", kind,
                       " \"end_handler\" before line ", parser.lineNumber(), " for ", opened->toText());
    }
}

void addQuestion(Parser& parser, const QStringList& captures)
{
    auto& item = parser.make<Question>();
    place(parser, item, captures, 2, raw);
    // Only the whole number at the start of the capture counts as the index.
    item.index = numbers::toInt32(numbers::leadingInteger(captures[1]));
    item.parameters = parser.parseParameters(captures[6]);
    // Set after the parameters are read, so it replaces any "css" from the file. The choice
    // depends on whether a support section is current at this moment.
    item.parameters[u"css"_s] = parser.currentSupport ? u".SupportGeneric"_s : u".Question"_s;
    // The parameter arrives as references and is replaced by the text they stand for.
    if (item.hasParameter("audioText"_name))
        item.parameters[u"audioText"_s] = joinedAudioText(parser.resolver, item.parameter("audioText"_name));
    item.font = DisplayFont::parse(item.parameter("font"_name));
    add(parser, item, &PageLayout::questions, "labels");
}

void addInput(Parser& parser, const QStringList& captures)
{
    auto& item = parser.make<Input>();
    place(parser, item, captures, 2, filledValueText);
    item.parentName = captures[7];
    item.parameters = parser.parseParameters(captures[8]);
    // Unlike in addQuestion(), the index is an expression here: it is resolved first, and the
    // leading whole number of the result is taken.
    item.index = numbers::toInt32(numbers::leadingInteger(valueText(parser, captures[1])));
    item.chars = item.intParameter("chars"_name, 2);
    item.font = DisplayFont::parse(item.parameter("font"_name));
    // Inputs are listed in the activity and not in the layout, so add() does not fit and its steps
    // are repeated here. The check comes first because it may set currentActivity.
    if (!parser.needSubtype())
        return;
    // When both names are given, "workingInput" decides alone: workingInput="false" with
    // working="true" still makes an ordinary input.
    const ParameterName& working =
        item.hasParameter("workingInput"_name) ? "workingInput"_name : "working"_name;
    Activity& activity = *parser.currentActivity;
    (item.parameter(working) == "true"_L1 ? activity.workingInputs : activity.inputs).push_back(&item);
    traceItem(parser, "inputs", item);
    parser.registerItem(item);
}

void addTable(Parser& parser, const QStringList& captures)
{
    auto& item = parser.make<Table>();
    place(parser, item, captures, 1, filledValueText);
    // The parent is kept as written here, without being resolved. Capture 5 is not used.
    item.parentName = captures[6];
    item.parameters = parser.parseParameters(captures[7]);
    add(parser, item, &PageLayout::tables, "tables");
}

// Images without a size are drawn at their symbol's own.
static BaseImage& makeImage(Parser& parser, const char* type, const QStringList& captures, int width,
                            int parent)
{
    // The patterns of the keywords differ, so the callers say where things are: width and parent
    // are capture numbers. The height follows the width, and the parameters follow the parent.
    // With 5 and 8, as for static images, the size is in captures 5 and 6, the parent in 8 and the
    // parameters in 9.
    auto& item = parser.make<BaseImage>(QString::fromLatin1(type));
    // A null capture means that the optional size was not written at all.
    const bool hasSize = !captures[width].isNull();
    item.index = valueText(parser, captures[1]);
    item.x = valueText(parser, captures[2]);
    item.y = valueText(parser, captures[3]);
    item.width = hasSize ? valueText(parser, captures[width]) : u"0"_s;
    item.height = hasSize ? valueText(parser, captures[width + 1]) : u"0"_s;
    item.parentName = nameOrNone(parser, captures[parent]);
    item.parameters = parser.parseParameters(captures[parent + 1]);
    return item;
}

static void openImageHandler(Parser& parser, BaseImage& item, const char* handler)
{
    // Must come before the assignments below, which forget the handlers that the warning reports.
    warnOfOpenHandlers(parser, handler, item);
    parser.open.image = &item;
    // storeAction() asks for showAnswers and button before image, so either of them left open
    // would catch the actions meant for this image.
    parser.open.button = nullptr;
    parser.open.showAnswers = nullptr;
}

void addStaticImage(Parser& parser, const QStringList& captures)
{
    BaseImage& item = makeImage(parser, "StaticImage", captures, 5, 8);
    resolveParameters(parser, item, {"scaleX"_name, "scaleY"_name, "rotation"_name});
    resolveAnnunciators(parser, item);
    // The handler opens only if the image really got onto a page. Here any action opens it, while
    // a movie clip needs "click".
    if (add(parser, item, &PageLayout::staticImages, "images") && item.hasParameter("action"_name))
        openImageHandler(parser, item, "addStaticImage");
}

void addMovieClip(Parser& parser, const QStringList& captures)
{
    // A movie clip is a static image in all but its "movie" parameter: it has the same type and
    // goes into the same list. Its size and parent are one capture further on than those of
    // addStaticImage().
    BaseImage& item = makeImage(parser, "StaticImage", captures, 6, 9);
    resolveParameters(parser, item, {"scaleX"_name, "scaleY"_name});
    item.parameters[u"movie"_s] = true;
    // Other actions than "click" open no handler, so the lines that follow go to whatever was open
    // before.
    if (add(parser, item, &PageLayout::staticImages, "movie_clips") &&
        item.parameter("action"_name) == "click"_L1)
        openImageHandler(parser, item, "addMovieClip");
}

void addDraggableImage(Parser& parser, const QStringList& captures)
{
    // The size begins at capture 4 here, which puts the parent in 7 and the parameters in 8.
    BaseImage& item = makeImage(parser, "DraggableImage", captures, 4, 7);
    resolveParameters(parser, item, {"scaleX"_name, "scaleY"_name});
    resolveAnnunciators(parser, item);
    if (add(parser, item, &PageLayout::draggableImages, "drag_drop") && item.hasParameter("action"_name))
        openImageHandler(parser, item, "addDraggableImage");
}

// Marks that the style sheet draws. They wait hidden; tick and cross can be shown by these names.
static void addStyledImage(Parser& parser, const QStringList& captures, const char* style, const char* name)
{
    auto& item = parser.make<BaseImage>(u"StaticImage"_s);
    place(parser, item, captures, 1, valueText);
    // The index holds the style name itself; unlike in makeImage(), no expression is resolved for
    // it.
    item.index = QString::fromLatin1(style);
    item.parentName = captures[6].isNull() ? QString() : valueText(parser, captures[6]);
    item.parameters = parser.parseParameters(captures[7]);
    resolveParameters(parser, item, {"scaleX"_name, "scaleY"_name});
    if (!add(parser, item, &PageLayout::staticImages, "images"))
        return;
    // Set after the file's own parameters, so a "visible" given there has no effect at this point.
    item.parameters[u"visible"_s] = u"false"_s;
    // This name comes in addition to the id under which registerItem() may have put the item. A
    // later mark of the same kind on the page takes the name over.
    if (name)
        parser.currentLayout->displayItems[QString::fromLatin1(name)] = &item;
}

void addTick(Parser& parser, const QStringList& captures)
{
    addStyledImage(parser, captures, ".Tick", "tick");
    // Without a subtype nothing was added, and back() would have no tick to refer to. With one,
    // the last static image is the tick just added. Its id changes after registration, so the
    // entry under an id from the file remains.
    if (parser.currentSubtype)
        parser.currentLayout->staticImages.back()->parameters[u"id"_s] = u"tick"_s;
}

void addCross(Parser& parser, const QStringList& captures)
{
    addStyledImage(parser, captures, ".Cross", "cross");
}

void addArrow(Parser& parser, const QStringList& captures)
{
    // Without a fixed name, an arrow can be found only by an id of its own.
    addStyledImage(parser, captures, ".CorrectAnswerArrow", nullptr);
}

void addRectangle(Parser& parser, const QStringList& captures)
{
    auto& item = parser.make<Rectangle>();
    place(parser, item, captures, 1, valueText);
    item.parentName = captures[6];
    item.parameters = parser.parseParameters(captures[7]);
    // The colours may be references, so they are resolved; the other parameters stay as
    // parseParameters() left them.
    resolveParameters(parser, item, {"borderColour"_name, "fillColour"_name});
    add(parser, item, &PageLayout::rectangles, "images");
}

static QList<int> verticalOffsets(const QString& text)
{
    // Commas are tried before plain blanks, so the blanks around a comma belong to it: "5 , 10 15"
    // gives 5, 10 and 15, with no empty piece between 5 and 10.
    static const Pattern separator("\\s*,\\s*|\\s+");
    QList<int> offsets;
    // A null text gives an empty list; it is not split, as that could yield an offset from
    // nothing.
    for (const QString& piece : text.isNull() ? QStringList() : separator.split(text))
        offsets << numbers::toInt32(numbers::leadingInteger(piece));
    return offsets;
}

void addButton(Parser& parser, const QStringList& captures)
{
    const QString parent = captures[6].isEmpty() ? QString() : captures[6];
    const Parameters parameters = parser.parseParameters(captures[7]);
    // Checked before the button is made, not only in add(), because the constructor takes a
    // reference to the current layout.
    if (!parser.needSubtype())
        return;
    auto& item = parser.make<Button>(parser, *parser.currentLayout);
    item.x = filledValueText(parser, captures[2]);
    item.y = filledValueText(parser, captures[3]);
    // A button without a size still has to be seen and hit.
    item.width = captures[4].isNull() ? u"100"_s : filledValueText(parser, captures[4]);
    item.height = captures[5].isNull() ? u"50"_s : filledValueText(parser, captures[5]);
    item.parentName = parser.resolver.resolveVariableInterpolations(parent, Mode::Parsing);
    item.parameters = parameters;
    // The parameters must already be in place, since the labels take their common format and font
    // size from the item.
    item.labels = buildLabelList(parser.resolver, captures[1], item);
    item.labelOffsets = verticalOffsets(item.parameter("verticalOffsets"_name));
    item.font = DisplayFont::parse(item.parameter("font"_name));
    resolveParameters(parser, item, {"value"_name});
    // An "answer" button that brings its value with it gives no warning; a button with any other
    // action does, if a handler is still open.
    if (item.hasParameter("action"_name) && !(item.isAction("answer") && item.hasParameter("value"_name)))
        warnOfOpenHandlers(parser, "addButton", item);
    if (item.isAction("click")) {
        // Only a click button collects the actions that follow. The other two are closed so that
        // one click handler is open at a time; showAnswers would even come before the button in
        // storeAction().
        parser.open.button = &item;
        parser.open.image = nullptr;
        parser.open.showAnswers = nullptr;
    }
    // The subtype is known to exist by now, so the result needs no check.
    add(parser, item, &PageLayout::buttons, "buttons");
}

void addWidget(Parser& parser, const QStringList& captures)
{
    auto& item = parser.make<Widget>(captures[1]);
    place(parser, item, captures, 2, filledValueText);
    item.parentName = captures[7];
    item.parameters = parser.parseParameters(captures[8]);
    // answer="external" is a mark and not an answer to compare with; the flag records it.
    item.externalAnswer = item.parameter("answer"_name) == "external"_L1;
    add(parser, item, &PageLayout::widgets, "widgets");
}

void addLabel(Parser& parser, const QStringList& captures)
{
    auto& item = parser.make<TextLabel>();
    place(parser, item, captures, 2, filledValueText);
    // Variables in the parent's name are filled in first; only then is the result resolved as a
    // reference.
    item.parentName =
        nameOrNone(parser, parser.resolver.resolveVariableInterpolations(captures[7], Mode::Parsing));
    item.parameters = parser.parseParameters(captures[8]);
    // Keeps the references as the file has them, next to the labels built from them in the next
    // step.
    item.originalText = numbers::trimmed(captures[1]);
    item.labels = buildLabelList(parser.resolver, item.originalText, item);
    item.font = DisplayFont::parse(item.parameter("font"_name));
    if (item.hasParameter("audioText"_name))
        item.parameters[u"audioText"_s] = joinedAudioText(parser.resolver, item.parameter("audioText"_name));
    resolveAnnunciators(parser, item);
    add(parser, item, &PageLayout::labels, "labels");
}

void addLine(Parser& parser, const QStringList& captures)
{
    auto& item = parser.make<Line>();
    // A line has two end points in place of a position and size, so place() is not used.
    item.startX = valueText(parser, captures[1]);
    item.startY = valueText(parser, captures[2]);
    item.endX = valueText(parser, captures[3]);
    item.endY = valueText(parser, captures[4]);
    item.parentName = nameOrNone(parser, captures[5]);
    item.parameters = parser.parseParameters(captures[6]);
    add(parser, item, &PageLayout::lines, "lines");
}

static void addGroup(Parser& parser, const QStringList& captures, const char* type, bool isInner)
{
    auto& item = parser.make<BaseGroup>(QString::fromLatin1(type));
    place(parser, item, captures, 1, raw);
    // An outer group has no parent capture, so its parameters are in capture 5; an inner one has
    // the parent there and the parameters in 6.
    item.parentName = isInner ? nameOrNone(parser, captures[5]) : QString();
    item.parameters = parser.parseParameters(captures[isInner ? 6 : 5]);
    add(parser, item, &PageLayout::groups, "groups");
}

// The six handlers from here on differ only in type and in whether a parent is expected. A keyword
// calls its handler with nothing but the parser and the captures, so each combination needs a
// function of its own.
void addInnerGroup(Parser& parser, const QStringList& captures)
{
    addGroup(parser, captures, "Group", true);
}

void addOuterGroup(Parser& parser, const QStringList& captures)
{
    addGroup(parser, captures, "Group", false);
}

void addInnerHorizontalGroup(Parser& parser, const QStringList& captures)
{
    addGroup(parser, captures, "HorizontalGroup", true);
}

void addOuterHorizontalGroup(Parser& parser, const QStringList& captures)
{
    addGroup(parser, captures, "HorizontalGroup", false);
}

void addInnerVerticalGroup(Parser& parser, const QStringList& captures)
{
    addGroup(parser, captures, "VerticalGroup", true);
}

void addOuterVerticalGroup(Parser& parser, const QStringList& captures)
{
    addGroup(parser, captures, "VerticalGroup", false);
}

void addHint(Parser& parser, const QStringList& captures)
{
    auto& item = parser.make<Hint>();
    place(parser, item, captures, 1, raw);
    item.parameters = parser.parseParameters(captures[5]);
    // Replaces an id from the file and makes sure that registerItem() does not pass the hint over
    // for want of one.
    item.parameters[u"id"_s] = u"hint"_s;
    // A layout has one place for a hint and no list, so add() is not used, and a second hint takes
    // the place of the first. The check comes first because currentLayout is needed below.
    if (!parser.needSubtype())
        return;
    (parser.currentSupport ? parser.currentSupport->layout : *parser.currentLayout).hint = &item;
    traceItem(parser, "hint", item);
    parser.registerItem(item);
}

} // namespace model
