#pragma once

#include "model/language/Parser.h"
#include "platform/display/Group.h"
#include "platform/display/Tween.h"
#include "render/renderers/Annunciators.h"
#include "render/renderers/PageStage.h"

namespace render {

class ActivityAssets;
class SupportController;
struct PageFrame;

// Turns one parsed page of one question into display objects inside a container, marks it, and takes it down
// again. Make a new renderer for every page that is shown; it keeps the parser alive.
//
// When another answer box becomes the current one, the container tells an ActivityInputFieldFocusEvent.
class FlexQuestionRenderer
{
public:
    FlexQuestionRenderer(std::shared_ptr<model::Parser> parser, int level, int type,
                         std::shared_ptr<ActivityAssets> assets, bool isOffline);
    ~FlexQuestionRenderer();
    Q_DISABLE_COPY_MOVE(FlexQuestionRenderer)

    // Whether the activity has the page at all; without it nothing is ever shown.
    bool hasPage() const { return m_page; }
    model::Activity& activity() const { return *m_page->activity; }
    // Counts the renderers of this run of the program, from 1.
    int index() const { return m_index; }
    void setReader(PageStage::Reader reader) { m_stage.setReader(std::move(reader)); }

    // The live question page. With answers it is the page to be shown again, whose boxes take no taps.
    void renderActivityInto(display::Group& parent, const std::optional<QStringList>& answers = std::nullopt);
    // The results page: the answers put back, and marked.
    void renderAnswersIntoParent(const QStringList& answers, display::Group& parent);
    // The worked explanation, at its first step; nothing when the page has none.
    void renderSupportInto(display::Group& parent);
    SupportController* supportController() const;

    // Adds a label of earlier activities to the live page: one text in the format that the item's parameters
    // give
    // ("html", "mathml" or plain). None for any other format. No keyword makes one by now.
    display::Component* addOlderLabel(const model::DisplayItem& item, const QString& text,
                                      bool isRecoloured = false);

    // Goes on to the next answer box that is empty; stays when there is none.
    void setFocusToNextInput();
    // Shows what the page has to say about the answer. With a timeline it appears in its course.
    void mark(const QStringList& answers, const std::optional<model::Score>& score,
              QList<display::Tween>* timeline = nullptr);

    // Empties the container and ends everything that still runs on the page.
    void cleanUp();

private:
    void startPage(display::Group& parent);
    PageFrame frame(model::PageLayout& layout, bool isSupport);
    void forgetDisplay();
    void tellRightAnswer();
    void setFocus();
    void focusOn(model::Input& input);
    void clearGlows();

    int m_index;
    std::shared_ptr<model::Parser> m_parser;
    model::QuestionSubtype* m_page;
    std::shared_ptr<ActivityAssets> m_assets;
    bool m_isOffline;
    PageStage m_stage;
    Annunciators m_annunciators;
    QPointer<display::Group> m_parent;
    std::vector<std::shared_ptr<display::Component>> m_widgets;
    QPointer<SupportController> m_supportController;
    QObject* m_objects = nullptr;
    std::unique_ptr<QObject> m_listeners;
};

} // namespace render
