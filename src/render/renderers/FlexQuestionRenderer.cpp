/*
 * Renders the question or the support of one page into a group of the caller, and shows how given
 * answers were marked. Both ways begin with startPage(), which clears the page before, and then
 * hand a PageFrame to a PageBuilder; the parser is in Rendering mode meanwhile and in Executing
 * mode afterwards. The objects made for a page hang on m_objects and its connections on
 * m_listeners, so cleanUp() can drop both together. The items of the model outlive the display,
 * and have to forget it before it goes.
 */
#include "render/renderers/FlexQuestionRenderer.h"

#include "model/language/Trace.h"
#include "render/ActivityAssets.h"
#include "render/IWidget.h"
#include "render/components/CustomInput.h"
#include "render/controllers/SupportController.h"
#include "render/renderers/ActivityInputFieldFocusEvent.h"
#include "render/renderers/EarlierAnswers.h"
#include "render/renderers/GivenAnswers.h"
#include "render/renderers/PageBuilder.h"

#include <QGuiApplication>

namespace render {

using display::DisplayObject;
using model::Trace;

FlexQuestionRenderer::FlexQuestionRenderer(std::shared_ptr<model::Parser> parser, int level, int type,
                                           std::shared_ptr<ActivityAssets> assets, bool isOffline)
    : m_index(model::nextIndex<FlexQuestionRenderer>())
    , m_parser(std::move(parser))
    , m_page(m_parser->enterPage(level, type))
    , m_assets(std::move(assets))
    , m_isOffline(isOffline)
{
    m_parser->services = &m_stage;
    if (!m_page)
        Trace::log("FlexQuestionRenderer - there is no page of level ", level, " and type ", type);
}

FlexQuestionRenderer::~FlexQuestionRenderer()
{
    if (m_objects)
        cleanUp();
    // The parser is shared, and another renderer may have entered its own services since; those
    // must stay.
    if (m_parser->services == &m_stage)
        m_parser->services = nullptr;
}

void FlexQuestionRenderer::startPage(display::Group& parent)
{
    // Has to come before m_parent changes, since cleanUp() empties the group that was drawn into
    // last.
    if (m_objects)
        cleanUp();
    m_annunciators.clear();
    forgetDisplay();
    m_parser->mode = model::Mode::Rendering;
    m_parent = &parent;
    m_stage.setPage(parent);
    m_objects = new QObject;
    m_listeners = std::make_unique<QObject>();
}

// Holds references to the parent, the objects and the listeners, so it may be asked for after
// startPage() only, and must not be kept beyond the next cleanUp().
PageFrame FlexQuestionRenderer::frame(model::PageLayout& layout, bool isSupport)
{
    return {.parser = *m_parser,
            .activity = activity(),
            .layout = layout,
            .container = *m_parent,
            .assets = m_assets,
            .annunciators = m_annunciators,
            .objects = *m_objects,
            .listeners = *m_listeners,
            .widgets = m_widgets,
            .focus =
                [this](model::Input& input) {
                    clearGlows();
                    focusOn(input);
                },
            .rendererIndex = m_index,
            .isSupport = isSupport,
            .isOffline = m_isOffline};
}

void FlexQuestionRenderer::renderActivityInto(display::Group& parent,
                                              const std::optional<QStringList>& answers)
{
    if (!m_page)
        return;
    startPage(parent);
    const PageFrame page = frame(activity().layout, false);
    // An empty list of answers still counts as answers; just a missing one makes the page live.
    const auto answering = answers ? PageBuilder::Answering::Shown : PageBuilder::Answering::Live;
    PageBuilder builder(page);
    // Groups come first, because the items after them may name one as their parent.
    builder.renderGroups();
    builder.renderLabels(".Question");
    builder.renderInputs(answering);
    builder.renderPageLayout(".Question", answers, true);
    builder.renderWorkingInputs(answering);
    // Needs the inputs to be built. The initialisation below still runs in Rendering mode.
    setFocus();
    activity().executeInitialisation();
    m_parser->mode = model::Mode::Executing;
}

// Adds to a page that stands already, with a fresh frame, as the one it was built with is gone.
// Null when nothing has been rendered.
display::Component* FlexQuestionRenderer::addOlderLabel(const model::DisplayItem& item, const QString& text,
                                                        bool isRecoloured)
{
    if (!m_page || !m_objects)
        return nullptr;
    const PageFrame page = frame(activity().layout, false);
    return PageBuilder(page).addOlderLabel(item, text, isRecoloured);
}

void FlexQuestionRenderer::renderSupportInto(display::Group& parent)
{
    if (!m_page || !m_page->support)
        return;
    startPage(parent);
    model::Support& support = *m_page->support;
    auto* panel = new controls::BorderBox;
    panel->setParent(m_objects);
    panel->setStyleName(".classroomPanel");
    panel->setStyle("borderVisible", false);
    panel->setSize(parent.width(), 570);
    // Added before everything else, so that it lies behind the contents.
    parent.add(*panel);

    // Names are to be found among the items of the support now, not those of the question, so this
    // comes before anything is built.
    m_parser->currentLayout = &support.layout;
    const PageFrame page = frame(support.layout, true);
    PageBuilder builder(page);
    builder.renderGroups();
    builder.renderLabels(".SupportGeneric");
    builder.renderPageLayout(".SupportGeneric", std::nullopt, false);
    m_supportController = new SupportController(*m_parser, support, QGuiApplication::layoutDirection());
    m_supportController->setParent(m_objects);
    parent.add(*m_supportController);
    m_parser->mode = model::Mode::Executing;
    // The first step comes last: it acts on items that must exist by then, and in Executing mode.
    m_supportController->start();
}

SupportController* FlexQuestionRenderer::supportController() const
{
    return m_supportController;
}

void FlexQuestionRenderer::clearGlows()
{
    for (const auto* boxes : {&activity().inputs, &activity().workingInputs}) {
        for (const model::Input* input : *boxes) {
            // An input that isn't on display has no box.
            if (DisplayObject* box = shown(*input))
                box->clearGlow();
        }
    }
}

void FlexQuestionRenderer::focusOn(model::Input& input)
{
    // Set before the event is sent, so that listeners already find the new input as the current
    // one.
    activity().currentInput = &input;
    if (m_parent)
        ActivityInputFieldFocusEvent::send(*m_parent, input);
}

void FlexQuestionRenderer::setFocus()
{
    // "none" wants no focus, and no name at all means the first box.
    const QString& wanted = activity().initialFocus;
    if (activity().inputs.empty() || wanted == "none")
        return;
    model::Input* input = activity().inputs.front();
    // A name that leads to nothing, or to an item that is no input, gives null and so no focus.
    if (!wanted.isNull())
        input = dynamic_cast<model::Input*>(
            itemNamed(m_parser->resolver.resolveToName(wanted), activity().layout, activity()));
    if (input)
        focusOn(*input);
}

// Searches from the first box, not from the current one, for a visible box that is empty and has
// no default. If there is none, the current input stays, but its glow is gone.
void FlexQuestionRenderer::setFocusToNextInput()
{
    if (!m_page)
        return;
    clearGlows();
    for (model::Input* input : activity().inputs) {
        const auto* box = shownAs<CustomInput>(*input);
        if (box && box->text().isEmpty() && !input->hasParameter("default"_name) && box->isVisible()) {
            focusOn(*input);
            return;
        }
    }
}

// Brings out the items that belong to the score. Without a timeline they show at once; with one
// they are appended to it, as steps of a hundredth of a second, and show when it is played.
void FlexQuestionRenderer::mark(const QStringList& answers, const std::optional<model::Score>& score,
                                QList<display::Tween>* timeline)
{
    if (!m_page || !score) {
        Trace::log("FlexQuestionRenderer.mark() - ERROR: the score object provided was null!");
        return;
    }
    const QStringList answersLocal = m_parser->data->answersLocal;
    if (Trace::isOn("marking"))
        Trace::log("FlexQuestionRenderer.mark() - ", answers.size(), " answers, the first is ",
                   answers.value(0));
    for (model::DisplayItem* item : m_annunciators.shownFor(*score, answers, answersLocal)) {
        DisplayObject* object = shown(*item);
        if (object && timeline)
            timeline->append({.target = object, .seconds = 0.01, .values = {{"visible", true}}});
        else if (object)
            object->show();
    }
    // Widgets are told the right answer just after a wrong one, and only if it is known.
    if (score->correct() || answersLocal.isEmpty())
        return;
    for (const model::Widget* item : activity().layout.widgets) {
        if (auto* widget = shownAs<IWidget>(*item))
            widget->setCorrectAnswer(answersLocal[0]);
    }
}

// The first widget may only show something. The one that was answered needs to know, too: some show what was
// given only beside what is right.
void FlexQuestionRenderer::tellRightAnswer()
{
    const QStringList& answersLocal = m_parser->data->answersLocal;
    const auto& widgets = activity().layout.widgets;
    for (const model::Widget* item : widgets) {
        // front() is reached inside the loop only, so an empty list does no harm.
        const bool isTold = item == activity().answeringWidget() || item == widgets.front();
        auto* widget = isTold ? shownAs<IWidget>(*item) : nullptr;
        if (widget && !answersLocal.isEmpty())
            widget->setCorrectAnswer(answersLocal[0]);
    }
}

void FlexQuestionRenderer::renderAnswersIntoParent(const QStringList& answers, display::Group& parent)
{
    if (!m_page)
        return;
    if (Trace::isOn("results_screen_answers"))
        Trace::log("FlexQuestionRenderer.renderAnswersIntoParent() - ", answers.join(", "));
    model::Resolver& resolver = m_parser->resolver;
    // Set before rendering, so that whatever on the page refers to the answers finds them while it
    // is built.
    resolver.providedAnswers = answers;
    resolver.userAnswers = answers;
    renderActivityInto(parent, answers);
    parent.validateNow(); // what stands in rows has its place

    resolver.providedAnswers = resolver.userAnswers = {}; // as before the first press
    // Answers of an earlier sitting come as mere text, to be cut and marked anew.
    const auto& known = m_parser->data->givenAnswer;
    // A known score has the answers whole already. Mere text may have been cut too often: a single
    // answer "1,000" arrives as "1" and "000" and is joined again, which needs the page's layout.
    const QStringList given =
        known ? known->score.answersInOrder() : wholeAnswers(activity(), *m_parser->data, answers);
    QList<display::Tween> timeline = showGivenAnswers(activity(), given, known);
    resolver.providedAnswers = resolver.userAnswers = answers;
    if (activity().showAnswers)
        activity().showAnswers->performActions();
    // If showAnswers has put in answers of its own, those stay. Otherwise the answers put together
    // again take the place of the cut pieces, because checkAnswers() comes next.
    if (resolver.providedAnswers == answers)
        resolver.providedAnswers = given;
    auto score = activity().checkAnswers();
    // The check has run in either case, but the mark given at the time goes before its result.
    if (known)
        score = known->score;
    tellRightAnswer();
    activity().hideAudioButtons();
    const bool isAnimated = !timeline.isEmpty();
    // With an animation the marks join its end, so they don't give away the result before the
    // presses are shown; without one they show at once.
    mark(m_parser->data->answersLocal, score, isAnimated ? &timeline : nullptr);
    if (isAnimated)
        m_stage.play(timeline);
}

// Question and support are both cleared, whichever was shown last, since their items keep pointers
// to display objects.
void FlexQuestionRenderer::forgetDisplay()
{
    if (m_page)
        activity().forgetDisplay();
    if (m_page && m_page->support)
        m_page->support->layout.forgetDisplay();
}

// Only what was made for the page goes: cached widgets and clips of the asset library stay whole.
void FlexQuestionRenderer::cleanUp()
{
    // Movements stop first, while the objects they act on still exist.
    m_stage.stopAll();
    m_parser->tweens = {};
    forgetDisplay();
    if (m_parent)
        m_parent->clear();
    if (!m_listeners)
        Trace::log(
            "ListenerPool.cleanUp() - WARNING: failed to find the list of event listeners for the specified "
            "creator object FlexQuestionRenderer[",
            m_index, "]");
    // Ends the page's connections at once, while the objects themselves live on until the event
    // loop deletes them. No press can reach the page in between.
    m_listeners.reset();
    // Deleted later, as this may run inside a signal of one of these objects. The pointer is null
    // from now on, which tells startPage() and the destructor that nothing is left to clean up.
    if (m_objects)
        std::exchange(m_objects, nullptr)->deleteLater();
    m_widgets.clear();
}

} // namespace render
