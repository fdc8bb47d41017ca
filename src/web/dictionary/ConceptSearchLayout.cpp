// How the dictionary's screen is put together.

#include "platform/style/Texts.h"
#include "web/dictionary/ConceptSearchView.h"
#include "web/dictionary/TermRows.h"

namespace dictionary {

// The panel stands in the middle of the screen; all else is placed in it.
static constexpr double panelWidth = 1024;
static constexpr double panelTop = 92;
static constexpr double panelHeight = 652;

static void place(display::DisplayObject& container, display::Component& part, const QRectF& area)
{
    part.setSize(area.width(), area.height());
    part.place({.left = area.x(), .top = area.y()});
    container.add(part);
}

ConceptSearchView::ConceptSearchView(const Surroundings& surroundings)
    : m_surroundings(surroundings)
    , m_data(surroundings.network)
    , m_downloads(surroundings.network, surroundings.clock)
    , m_sounds(surroundings.network, surroundings.sounds)
    , m_panel("DictionaryPanel")
    , m_termList([this] {
        return std::make_unique<controls::TextRow>(
            [this](const QVariant& item) {
                const auto term = item.value<TermPointer>();
                return m_isSearch ? term->term + " (" + term->age_group + ')' : term->term;
            },
            "TermRow");
    })
    , m_descriptionArea(m_description)
    , m_relatedList([] { return std::make_unique<RelatedTermRow>(); })
    , m_pageFrame("TermPageFrame")
    , m_errorCover("DictionaryCover")
{
    Group::place({.percentWidth = 100, .percentHeight = 100});
    m_panel.setSize(panelWidth, panelHeight);
    m_panel.place({.top = panelTop, .horizontalCentre = 0});
    add(m_panel);
    buildTermColumn();
    buildTermPage();
    buildErrors();
    m_downloads.walked = [this](int place, int total) { showWalk(place, total); };
}

void ConceptSearchView::buildTermColumn()
{
    for (int index = 0; index < int(m_ageGroups.size()); ++index) {
        controls::Button& button = m_ageGroups[size_t(index)];
        button.setLabel(style::text("Dictionary_Level", {QString::number(index + 1)}));
        button.setStyleName("AgeGroupButton");
        connect(&button, &DisplayObject::tapped, this, [=, this] { changeAgeGroup(index + 1); });
        dictionary::place(m_panel, button, {20.0 + index * 80, 16, 72, 46});
    }
    m_search.setPrompt(style::text("Dictionary_Search"));
    connect(&m_search, &controls::TextInput::edited, this, &ConceptSearchView::search);
    m_termCount.setStyleName("DictionaryNote");
    m_termList.setStyleName("TermList");
    connect(&m_termList, &controls::List::selected, this, &ConceptSearchView::chooseTerm);
    m_downloadMessage.setStyleName("DictionaryNote");
    dictionary::place(m_panel, m_search, {20, 74, 312, 46});
    dictionary::place(m_panel, m_termCount, {20, 126, 312, 24});
    dictionary::place(m_panel, m_termList, {20, 154, 312, 450});
    dictionary::place(m_panel, m_downloadMessage, {20, 614, 312, 24});
}

void ConceptSearchView::buildTermPage()
{
    m_term.setStyleName("DictionaryTerm");
    m_play.setStyleName("PlayTermButton");
    connect(&m_play, &DisplayObject::tapped, this, &ConceptSearchView::playSound);
    for (const auto& [button, steps, name] :
         {std::tuple{&m_previous, -1, "PreviousTermButton"}, {&m_next, 1, "NextTermButton"}}) {
        button->setStyleName(name);
        button->hide();
        connect(button, &DisplayObject::tapped, this, [this, steps = steps] { moveInHistory(steps); });
    }
    m_relatedTitle.setText(style::text("Dictionary_Related"));
    m_relatedTitle.setStyleName("DictionaryNote");
    m_relatedList.setStyleName("RelatedTermList");
    connect(&m_relatedList, &controls::List::rowTapped, this,
            [this](int index) { chooseRelatedTerm(m_relatedList.items()->at(index).toString()); });
    dictionary::place(m_panel, m_play, {352, 16, 56, 56});
    dictionary::place(m_panel, m_term, {422, 16, 560, 56});
    dictionary::place(m_panel, m_descriptionArea, {352, 90, 286, 318});
    dictionary::place(m_panel, m_previous, {655, 110, 156, 48});
    dictionary::place(m_panel, m_next, {822, 110, 156, 48});
    dictionary::place(m_panel, m_pageFrame, {652, 175, 329, 236});
    dictionary::place(m_panel, m_relatedTitle, {352, 424, 626, 24});
    dictionary::place(m_panel, m_relatedList, {352, 454, 626, 184});
}

void ConceptSearchView::buildErrors()
{
    m_pageError.setText(style::text("Dictionary_No_Page"));
    m_termsError.setText(style::text("Dictionary_No_Terms"));
    for (auto* label : {&m_pageError, &m_termsError}) {
        label->setMaxLines(0);
        label->setStyleName("DictionaryError");
        label->place({.left = 24, .right = 24, .verticalCentre = 0});
    }
    m_pageError.hide();
    m_pageFrame.add(m_pageError);
    m_errorCover.add(m_termsError);
    m_errorCover.hide();
    dictionary::place(m_panel, m_errorCover, {0, 0, panelWidth, panelHeight});
}

} // namespace dictionary
