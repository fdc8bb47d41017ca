#pragma once

#include "player/model/ActivityAnswerModel.h"
#include "player/model/GuidList.h"
#include "preferences/MobileActivityDataLocation.h"

#include <QColor>

namespace render {
class ActivityAssets;
}

namespace player {

enum class ActivityModeEnum { ACTIVITY = 1, SUPPORT, RESULT, VIDEO_SUPPORT };

// What the question panel shows.
enum class PanelState {
    Disabled,                // busy
    HtmlView,                // a question that is a web page
    Submit,                  // a question to be answered
    Next,                    // a marked question
    Result,                  // an answered question, looked at again
    SupportAdaptive,         // a support video, and buttons for other levels
    SupportNonAdaptive,      // … and one button for another video
    SupportVideoNonAdaptive, // … and nothing else
};

// Where the player runs. On the device each version of an activity has a folder of its own.
enum class Environment { BROWSER, EMULATOR, DESKTOP, MOBILE };

// A file of the activity's package: its place below the storage root, and where to fetch it when it is
// missing.
struct PackageFile
{
    QString url;
    QString folder;
    QString name;
};

// The running attempt, shared by the controllers and views of the player. The views follow its signals.
class ActivityModel : public QObject
{
    Q_OBJECT

public:
    explicit ActivityModel(const preferences::MobileActivityDataLocation& packages)
        : m_packages(packages)
    {
    }

    Environment environment = Environment::MOBILE;

    // Prepares for a new attempt of the work that activityInfo or testInfo names.
    void refresh();

    ActivityInfoModel activityInfo; // in a test: that of the present question
    TestInfoModel testInfo;
    bool isTest = false;
    bool isOffline = false; // answers stay on the device until the next sign-in
    QVariantList maxQuestionsRules;

    QString firstQuestion; // its id, by which the attempt is known also in a later sitting
    int questionCount = 1; // the number of the present question, from 1
    int numQuestions = 5;
    int correctCount = 0;
    int percentCorrect() const;
    int currentLevel = 1;
    bool isAdaptive = false;
    std::optional<GuidList> actGuids; // of the present package, once it was read
    QString guidToLoad;               // for authors: this question in place of the one drawn

    std::shared_ptr<model::ActivityData> currentActivityData;
    std::shared_ptr<model::ActivityData> supportActivityData; // of a question shown for support
    QString specification;                                    // the text of the activity file
    std::shared_ptr<render::ActivityAssets> assets;

    ActivityModeEnum currentMode = ActivityModeEnum::ACTIVITY;
    std::optional<bool> submittedAnswer; // whether it was right; none before the question is answered

    QColor backgroundColor{0xBB, 0xBB, 0xBB};
    QColor backgroundContrastColor{0xBB, 0xBB, 0xBB};

    PanelState currentState() const { return m_currentState; }
    void setCurrentState(PanelState state);
    // Support covers the question, and gives it back as it was. The mode is one of the two for support.
    void enterSupport(ActivityModeEnum mode);
    void leaveSupport();

    bool showTryAgain() const { return m_showTryAgain; }
    void setShowTryAgain(bool show);
    bool showKeypad() const { return m_showKeypad; }
    void setShowKeypad(bool show);
    // The letters that the question allows.
    const QStringList& pronumerals() const { return m_pronumerals; }
    void setPronumerals(const QStringList& letters);

    // Ends the waiting with a sentence for the student.
    void giveUp(const QString& message) { emit gaveUp(message); }
    // A sentence for the student; the attempt goes on.
    void warn(const QString& message) { emit warned(message); }

    // The package of the present activity. The folder's name is never empty.
    QString relativePath() const;
    PackageFile guidList() const;
    PackageFile questionXML(const QString& guid) const;
    PackageFile spec() const;
    PackageFile assetLibrary() const;

signals:
    void currentStateChanged();
    void showTryAgainChanged();
    void showKeypadChanged();
    void pronumeralsChanged();
    void keypadGlowWanted();
    void gaveUp(const QString& message);
    void warned(const QString& message);

private:
    const preferences::MobileActivityDataLocation m_packages;
    PanelState m_currentState = PanelState::Disabled;
    PanelState m_prevState = PanelState::Submit;
    ActivityModeEnum m_prevMode = ActivityModeEnum::ACTIVITY;
    bool m_showTryAgain = false;
    bool m_showKeypad = false;
    QStringList m_pronumerals;
};

} // namespace player
