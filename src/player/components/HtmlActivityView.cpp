/*
 * Runs a question as a web page and carries messages both ways between the page and the player.
 * loadQuestion() has the page written for the model's present question and loads it; the page then
 * calls the handlers of addCallbacks(), which change the model or emit signals, while
 * sendKeystroke() passes key codes to the page.
 */
#include "player/components/HtmlActivityView.h"

#include "app/util/ReadText.h"
#include "app/util/Trace.h"
#include "platform/values/Random.h"
#include "player/utils/HtmlQuestionFiles.h"

#include <QFileInfo>

namespace player {

static constexpr QSizeF PAGE{744, 644};

// The package's folder on the device.
static QString packageFolder(const ActivityModel& model)
{
    return QFileInfo(QUrl(model.spec().url).toLocalFile()).path();
}

// A list within the list is one text, as a page's script writes it.
static QStringList texts(const QVariant& list)
{
    QStringList found;
    // The list [1, [2, 3]] becomes the two texts "1" and "2,3".
    for (const QVariant& value : list.toList())
        found << (value.typeId() == QMetaType::QVariantList ? texts(value).join(',') : value.toString());
    return found;
}

HtmlActivityView::HtmlActivityView(ActivityModel& activityModel, web::Browser& browser)
    : stageviewOrvendel(browser.makeStudentView(), PAGE, {4, 4})
    , m_model(activityModel)
{
    addCallbacks();
    // Only the activity's own files and those of the frameworks, which lie beside it.
    const QString package = packageFolder(m_model);
    web::View& page = bridge().view();
    page.readableFolders = {package, package + "/../common", package + "/../vendor"};
    // The lambda outlives the constructor. That is sound because page refers to the bridge's view
    // and not to a local object.
    bridge().mayOpen = [&page](const QUrl& address) {
        return address.isLocalFile() && page.mayRead(address);
    };
    connect(&m_model, &ActivityModel::currentStateChanged, this, &HtmlActivityView::giveWay);
    // The signal tells only of later changes, so the present mode is applied once by hand.
    giveWay();
}

// The page would lie over a support video.
void HtmlActivityView::giveWay()
{
    // The mode has no signal of its own, and this runs when the state changes. Code that switches
    // the mode must therefore set it before the state, as leaveSupport() does.
    setVisible(m_model.currentMode != ActivityModeEnum::VIDEO_SUPPORT);
}

Result<void> HtmlActivityView::loadQuestion(const QStringList& answers)
{
    const ActivityInfoModel& activity = m_model.activityInfo;
    const HtmlQuestion question{
        activity.activityId, m_model.currentActivityData->guid, activity.locale, m_model.isOffline, answers,
        activity.htmlVersion};
    return writeHtmlQuestion(packageFolder(m_model), question, values::Random().guid())
        .map([this](const QString& page) { bridge().view().load(QUrl::fromLocalFile(page)); });
}

void HtmlActivityView::sendKeystroke(const QString& key)
{
    // A question that is already marked takes no more keys.
    if (m_model.currentState() != PanelState::Next)
        bridge().call("keystroke", {key});
}

QVariant HtmlActivityView::submit(const QVariantList& arguments)
{
    // A listener may destroy the view during the emit, so no member may be touched after it. An
    // argument that the page left out reads as an empty list or as false.
    emit submitted(texts(arguments.value(0)).join(','), arguments.value(1).toBool());
    return "Submission complete";
}

void HtmlActivityView::addCallbacks()
{
    using Arguments = QVariantList;
    const auto add = [this](const QString& name, auto handler) { bridge().registerHandler(name, handler); };
    add("submit", [this](const Arguments& arguments) { return submit(arguments); });
    add("next", [this](const Arguments&) {
        emit nextWanted();
        return QVariant();
    });
    add("refreshStageWebView", [this](const Arguments& arguments) {
        emit refreshWanted(arguments.value(0).toString(), texts(arguments.value(1)));
        return QVariant();
    });
    add("setPronumerals", [this](const Arguments& arguments) {
        // Splitting at the empty string gives single characters, with empty pieces at both ends
        // that are skipped: "yx" becomes x, y once sorted. Sorting also makes the same letters in
        // another order equal, so that setPronumerals() does not have the keys rebuilt for
        // nothing.
        QStringList letters = arguments.value(0).toString().split(QString(), Qt::SkipEmptyParts);
        letters.sort();
        m_model.setPronumerals(letters);
        return QVariant();
    });
    add("showKeypad", [this](const Arguments& arguments) {
        m_model.setShowKeypad(arguments.value(0).toBool());
        return QVariant("SUCCESS: The keypad is as this activity asked for it.");
    });
    add("keypadGlow", [this](const Arguments&) {
        emit m_model.keypadGlowWanted();
        return QVariant("keypadGlow completed");
    });
    add("readText", [](const Arguments& arguments) {
        app::ReadText::Instance().play(arguments.value(0).toString());
        return QVariant();
    });
    add("trace", [](const Arguments& arguments) {
        app::Trace::log(arguments.value(0).toString());
        return QVariant();
    });
}

} // namespace player
