#include "web/dictionary/ConceptSearchView.h"

#include "app/logging/AnalyticsClient.h"
#include "platform/style/Texts.h"

namespace dictionary {

// Of the page, in the panel.
static constexpr QRectF pageArea{655, 178, 323, 230};
static constexpr QRectF fullArea{0, 18, 1024, 560};

void ConceptSearchView::InitConceptSearch(const TermFiles& files, const QString& termsUrl, bool isOffline)
{
    m_files = files;
    m_files.country = dictionaryCountry(files.country);
    m_downloads.setFiles(m_files);
    m_termsUrl = termsUrl;
    m_isOffline = isOffline;
    m_downloads.setOffline(isOffline);
    m_history.clear();
    showHistory();
    initDatabase();
}

void ConceptSearchView::initDatabase()
{
    m_data.load({m_termsUrl, m_files.folder, m_isOffline}, [this](const std::optional<QString>& text) {
        if (text)
            onLoaded(*text);
        else
            showTermsError();
    });
}

void ConceptSearchView::onLoaded(const QString& text)
{
    m_errorCover.hide();
    m_pageError.hide();
    m_terms = termsOf(text, m_files.country);
    m_hasTerms = true;
    if (text.contains('\n')) {
        if (!m_web)
            makeWebView();
        changeAgeGroup(m_currentAgeGroup);
        m_termList.setSelectedIndex(0);
        chooseTerm();
    }
    if (!m_isOffline)
        downloadAll();
}

void ConceptSearchView::showTermsError()
{
    fullScreen(false);
    if (m_web)
        m_web->setVisible(false);
    m_errorCover.show();
}

void ConceptSearchView::downloadAll()
{
    if (m_hasTerms)
        m_downloads.fetchAll(m_terms);
    else
        initDatabase();
}

void ConceptSearchView::showWalk(int place, int total)
{
    m_downloadMessage.setVisible(place > 0);
    m_downloadMessage.setText(
        style::text("Dictionary_Downloading", {QString::number(place), QString::number(total)}));
}

void ConceptSearchView::conceptSearchOffline(bool isOffline)
{
    m_isOffline = isOffline;
    m_downloads.setOffline(isOffline);
    if (isOffline)
        return;
    downloadAll();
    showTermPage();
}

void ConceptSearchView::changeAgeGroup(int group)
{
    m_search.setText({});
    m_currentAgeGroup = group;
    m_isSearch = false;
    Terms terms;
    for (const TermPointer& term : std::as_const(m_terms)) {
        if (term->age_group.toInt() == group)
            terms << term;
    }
    showList(terms);
    m_ageGroups[size_t(group - 1)].setEnabled(false);
}

void ConceptSearchView::search(const QString& text)
{
    if (text.isEmpty() || text == m_search.prompt())
        return changeAgeGroup(m_currentAgeGroup);
    m_isSearch = true;
    Terms matches;
    for (const TermPointer& term : std::as_const(m_terms)) {
        if (term->term.contains(text, Qt::CaseInsensitive))
            matches << term;
    }
    // What was found last stays in sight while a word is being mistyped.
    if (!matches.isEmpty())
        showList(matches);
    for (controls::Button& button : m_ageGroups)
        button.setEnabled(true);
}

void ConceptSearchView::showList(const Terms& terms)
{
    const auto items = std::make_shared<QVariantList>();
    for (const TermPointer& term : terms)
        items->append(QVariant::fromValue(term));
    m_termList.setItems(std::make_shared<controls::Collection>(items));
    m_termCount.setText(QString::number(terms.size()) +
                        (terms.size() == 1 ? " mathematics term" : " mathematics terms"));
    for (controls::Button& button : m_ageGroups)
        button.setEnabled(true);
}

void ConceptSearchView::chooseTerm()
{
    const auto term = m_termList.selectedItem().value<TermPointer>();
    if (!term || term == m_currentTerm)
        return;
    m_history.add(term);
    showTermInformation(term);
    showHistory();
}

void ConceptSearchView::chooseRelatedTerm(const QString& name)
{
    const auto found = std::find_if(m_terms.begin(), m_terms.end(),
                                    [&](const TermPointer& term) { return term->term == name; });
    if (found == m_terms.end() || *found == m_currentTerm)
        return;
    const TermPointer term = *found;
    m_termList.setSelectedIndex(-1);
    m_history.follow(term);
    showTermInformation(term);
    showHistory();
}

void ConceptSearchView::moveInHistory(int steps)
{
    const TermPointer term = m_history.move(steps);
    if (!term)
        return;
    m_termList.setSelectedIndex(-1); // so that the term chosen there last can be chosen again
    showHistory();
    showTermInformation(term);
}

void ConceptSearchView::showHistory()
{
    for (const auto& [button, term] :
         {std::pair{&m_previous, m_history.previous()}, {&m_next, m_history.next()}}) {
        button->setVisible(term != nullptr);
        button->setLabel(!term ? QString() : button == &m_next ? term->term + " ›" : "‹ " + term->term);
    }
}

void ConceptSearchView::showTermInformation(const TermPointer& term)
{
    m_currentTerm = term;
    m_description.setHtml("<p>" + QString(term->desc).replace("%3Cbr%3E", "<br/>") + "</p>");
    m_descriptionArea.setScrollPosition(0);
    m_term.setText(term->term);
    const auto names = std::make_shared<QVariantList>();
    for (const QString& name : term->related.split(", "))
        names->append(name);
    m_relatedList.setItems(std::make_shared<controls::Collection>(names));
    m_relatedTitle.setVisible(!term->related.isEmpty());
    showTermPage();
    app::AnalyticsClient::current().logEvent("CS - Show Term", {{"termName", term->term}});
}

void ConceptSearchView::playSound()
{
    if (m_currentTerm)
        m_sounds.play(m_files, m_currentTerm, m_isOffline);
}

void ConceptSearchView::makeWebView()
{
    m_web = m_surroundings.browser.makeStudentView();
    m_web->readableFolders = {m_files.folder};
    connect(m_web.get(), &web::View::loaded, this, &ConceptSearchView::pageLoaded);
    connect(m_web.get(), &web::View::failed, this, &ConceptSearchView::pageFailed);
}

void ConceptSearchView::placeWebView()
{
    m_web->placeWithin(m_panel.globalTransform(), m_isFullscreen ? fullArea : pageArea);
}

void ConceptSearchView::fullScreen(bool isFull)
{
    m_isFullscreen = isFull;
    m_errorCover.setVisible(isFull);
    m_termsError.setVisible(!isFull);
    if (m_web)
        placeWebView();
}

void ConceptSearchView::arrange(QSizeF size)
{
    Group::arrange(size);
    if (m_web)
        placeWebView();
}

// With a connection the picture leads on to the animation, which is never kept.
void ConceptSearchView::showTermPage()
{
    m_isAnimation = false;
    if (!m_currentTerm || !m_web)
        return;
    m_pageError.hide();
    placeWebView();
    m_web->setVisible(true);
    const ConceptTerm& term = *m_currentTerm;
    if (m_isOffline) {
        const auto page = m_files.localPath(TermFile::PicturePage, term);
        return page ? void(m_web->load(QUrl::fromLocalFile(*page))) : pageFailed();
    }
    if (m_files.isStored(term))
        return showAnimation();
    m_downloads.fetch(term);
    m_web->load(m_files.remoteAddress(TermFile::PicturePage, term));
}

void ConceptSearchView::showAnimation()
{
    m_isAnimation = true;
    m_web->load(m_files.animationPage(*m_currentTerm));
}

void ConceptSearchView::pageLoaded()
{
    m_pageError.hide();
    if (!m_isOffline && !m_isAnimation && m_currentTerm)
        showAnimation();
}

void ConceptSearchView::pageFailed()
{
    m_pageError.show();
    m_web->setVisible(false);
}

void ConceptSearchView::HideConceptSearch()
{
    m_web.reset();
    m_data.stop();
    m_downloads.forgetTerms();
    m_terms.clear();
    m_currentTerm.reset();
    m_history.clear();
    showHistory();
    changeAgeGroup(1);
    m_relatedList.setItems(std::make_shared<controls::Collection>());
    fullScreen(false);
}

} // namespace dictionary
