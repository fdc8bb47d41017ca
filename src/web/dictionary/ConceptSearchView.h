#pragma once

#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"
#include "platform/controls/List.h"
#include "platform/controls/RichText.h"
#include "platform/controls/ScrollArea.h"
#include "platform/controls/TextInput.h"
#include "platform/web/View.h"
#include "web/dictionary/Sounds.h"
#include "web/dictionary/TermData.h"
#include "web/dictionary/TermDownloads.h"
#include "web/dictionary/ViewingHistory.h"

namespace dictionary {

// The screen of the maths dictionary: terms by age group or by what is typed, and one of them with its
// description, its picture or animation, related terms and recordings.
class ConceptSearchView : public display::Group
{
    Q_OBJECT

public:
    struct Surroundings
    {
        net::Network& network;
        values::Clock& clock;
        sound::Player& sounds;
        web::Browser& browser;
    };
    explicit ConceptSearchView(const Surroundings& surroundings);

    // Opens the dictionary, also when it is open already.
    void InitConceptSearch(const TermFiles& files, const QString& termsUrl, bool isOffline);
    // Forgets what it showed. Downloads go on.
    void HideConceptSearch();
    void conceptSearchOffline(bool isOffline);
    // Stops bringing all terms onto the device; the next file of terms, or connection, begins again.
    void cancelDownloadAll() { m_downloads.cancelAll(); }

    // The page of the term over everything else, or back in its place.
    void fullScreen(bool isFull);
    // Through the terms that were looked at: on with -1, back with 1.
    void onSwipe(int direction) { moveInHistory(-direction); }
    // Puts a text into the search field, for the student to go on with; the list stays as it is.
    void ShowTermDescriptionConceptSearch(const QString& text) { m_search.setText(text); }
    // A picture of an area of the screen, or of one thing on it.
    QImage crop(const QRectF& area, const display::DisplayObject* element = nullptr) const
    {
        return (element ? element : this)->snapshot(area);
    }

    bool isShowing() const { return m_web != nullptr; }
    bool isOffline() const { return m_isOffline; }

protected:
    void arrange(QSizeF size) override;

private:
    void buildTermColumn();
    void buildTermPage();
    void buildErrors();

    void initDatabase();
    void onLoaded(const QString& text);
    void showTermsError();
    void downloadAll();
    void showWalk(int place, int total);

    void changeAgeGroup(int group);
    void search(const QString& text);
    void showList(const Terms& terms);
    void chooseTerm();
    void chooseRelatedTerm(const QString& name);
    void moveInHistory(int steps);
    void showHistory();
    void showTermInformation(const TermPointer& term);
    void playSound();

    void makeWebView();
    void placeWebView();
    void showTermPage();
    void showAnimation();
    void pageLoaded();
    void pageFailed();

    Surroundings m_surroundings;
    TermData m_data;
    TermDownloads m_downloads;
    Sounds m_sounds;
    TermFiles m_files;
    QString m_termsUrl;
    bool m_isOffline = false;

    Terms m_terms;
    bool m_hasTerms = false; // whether the file was ever read
    int m_currentAgeGroup = 1;
    bool m_isSearch = false; // rows tell the age group too
    TermPointer m_currentTerm;
    ViewingHistory m_history;
    bool m_isAnimation = false;
    bool m_isFullscreen = false;

    controls::BorderBox m_panel;
    std::array<controls::Button, 4> m_ageGroups;
    controls::TextInput m_search;
    controls::Label m_termCount;
    controls::List m_termList;
    controls::Label m_downloadMessage;

    controls::Label m_term;
    controls::Button m_play;
    controls::RichText m_description;
    controls::ScrollArea m_descriptionArea;
    controls::Button m_previous;
    controls::Button m_next;
    controls::Label m_relatedTitle;
    controls::List m_relatedList;

    controls::BorderBox m_pageFrame;
    controls::Label m_pageError;
    controls::BorderBox m_errorCover;
    controls::Label m_termsError;
    std::unique_ptr<web::View> m_web;
};

} // namespace dictionary
