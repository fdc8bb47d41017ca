#pragma once

#include "model/language/Parser.h"
#include "platform/display/Group.h"
#include "render/components/SkinnableButton.h"
#include "render/renderers/Annunciators.h"
#include "render/renderers/ItemDisplay.h"

namespace render {

class ActivityAssets;
class CustomInput;
class CustomUIComponent;
class IWidget;

// What the builders of one page share.
struct PageFrame
{
    model::Parser& parser;
    model::Activity& activity;
    model::PageLayout& layout;
    display::Group& container;
    std::shared_ptr<ActivityAssets> assets;
    Annunciators& annunciators;
    QObject& objects;                                          // owns all that is made for the page
    QObject& listeners;                                        // ends the page's handlers when it goes
    std::vector<std::shared_ptr<display::Component>>& widgets; // kept for as long as the page shows them
    std::function<void(model::Input&)> focus;                  // a tap on an answer box calls it
    int rendererIndex;
    bool isSupport;
    bool isOffline;
};

// Makes display objects of the items of one page layout, kind by kind, puts them into their groups or the
// page container, and sets their parameters as properties.
class PageBuilder
{
public:
    explicit PageBuilder(const PageFrame& frame)
        : m_frame(frame)
        , m_layout(frame.layout)
    {
    }

    enum class Answering { Live, Shown };

    void renderGroups();
    void renderLabels(const QString& pageStyle);
    void renderInputs(Answering answering);
    void renderWorkingInputs(Answering answering);
    // Everything that stands above the answer boxes. The answers are those that the page shows again, none on
    // a live page.
    void renderPageLayout(const QString& pageStyle, const std::optional<QStringList>& answers, bool showHint);

    // See FlexQuestionRenderer.
    display::Component* addOlderLabel(const model::DisplayItem& item, const QString& text,
                                      bool isRecoloured = false);

private:
    void renderQuestions(const QString& pageStyle);
    void renderImages();
    void renderButtons();
    void renderLines();
    void renderWidgets(const std::optional<QStringList>& answers);
    void renderRectangles();
    void renderHint(bool isShown);
    void renderTables();

    void addButton(model::Button& item, PageText& button);
    void connectButton(model::Button& item, PageText& button);
    QRectF dragBounds(const PageText& button) const;
    void addAudioButton(const QString& parentName, const display::DisplayObject& target, const QString& text,
                        const QString& placement);
    display::Component& addOlderText(const model::DisplayItem& item, const QString& text);
    display::Component& addOlderHtml(const model::DisplayItem& item, const QString& text);
    display::Component& addOlderFormula(const model::DisplayItem& item, QString text, bool isRecoloured);
    void addInput(model::Input& item, int tabIndex, Answering answering);
    void addImage(model::BaseImage& item, const QString& index);
    CustomUIComponent& loadImage(const QString& key, const model::BaseImage& item);
    QString assetIndexToKey(const QString& index) const;
    void renderWidget(model::Widget& item, const std::shared_ptr<IWidget>& widget,
                      const std::optional<QStringList>& answers);
    void setWidgetParameter(display::Component& widget, const QString& name, const QString& value);

    // For all kinds.
    template <typename T, typename... Arguments>
    T& make(Arguments&&... arguments)
    {
        auto* object = new T(std::forward<Arguments>(arguments)...);
        object->setParent(&m_frame.objects);
        return *object;
    }
    model::Resolver& resolver() const { return m_frame.parser.resolver; }
    // Clamped to what a screen can have anything to do with.
    int resolve(const QString& expression) const;
    void placeAt(display::DisplayObject& object, const model::DisplayItem& item) const;
    void turn(display::DisplayObject& object, const model::DisplayItem& item) const;
    void addItemToParent(const QString& parentName, display::DisplayObject& element);
    // Stores the object in its item and gives it the item's parameters.
    void finish(model::DisplayItem& item, display::DisplayObject& object);
    void processParameters(model::DisplayItem& item, display::DisplayObject& object);

    const PageFrame& m_frame;
    model::PageLayout& m_layout;
};

// Sets one parameter of an activity file as the property of that name; what the object lacks is ignored.
void processParameter(display::DisplayObject& object, const QString& name, const QString& value);

// Of lines and backgrounds, whose digits are hexadecimal with and without a "#". Invalid when it is none.
QColor drawingColour(const QString& text);

// The answer box item with that name: registered, or else by the name of its box.
model::DisplayItem* itemNamed(const QString& name, const model::PageLayout& layout,
                              const model::Activity& activity);

} // namespace render
