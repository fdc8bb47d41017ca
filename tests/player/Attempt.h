/*
 * Sets up what an attempt needs to run in a test, and drives it from the opening to the last
 * answer. A test lays down a package, opens an activity or a test, and then answers the request
 * itself or, offline, moves the clock on; after that, play gives the answers. Requests gather in
 * the fake framework, while chosen bus actions and the model's giving up become texts in one list,
 * in the order in which they happen.
 */
#pragma once

#include "FakeFramework.h"
#include "app/actions/ActivityCommanderEnum.h"
#include "app/actions/SharedActions.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "platform/web/SilentBrowser.h"
#include "player/CFrameworkLogic.h"
#include "support/ManualClock.h"
#include "support/ScriptedNetwork.h"

#include <QTemporaryDir>
#include <QTest>
#include <QUrl>

// What the player stands on: a bus, a results store, and a service that answers when it is told to.
class Ground : public QObject
{
public:
    explicit Ground(const QString& packagesFolder = "/")
        : packages(QUrl::fromLocalFile(packagesFolder).toString())
        , database(folder.filePath("results.db"))
        , store(database, bus, "ann")
    {
        // The store works on this connection, so a failed opening ends the program here and not in
        // some later check.
        if (const auto opened = database.openConnection(); !opened)
            qFatal("%s", qPrintable(opened.error().message));
        namespace Key = app::ConfigurationKeyEnum;
        const auto addresses = std::make_shared<app::ConfigurationVO>();
        addresses->setField(Key::WRENFOLDSERVICEPATHURL, "http://curriculum/");
        addresses->setField(Key::CLICK_VIEW_API_URL, "http://videos/v2/videos/");
        addresses->setField(Key::CLICK_VIEW_API_TOKEN, "secret");
        // The config gets the bus first, since the addresses are handed over as an action on it.
        config.setCommander(&bus);
        bus.run(app::SharedActions::UPDATE_CONFIG, addresses);
        using namespace app::ActivityCommanderEnum;
        note(ACTIVITYRESULT);
        note(TESTRESULT);
        note(GOTOSUMMARYEVENT);
        note(SHOW_CREDIT_EVENT);
        note(REDOWNLOADACTIVITYEVENT);
        note(SWITCH_TO_WF_EVENT);
    }

    player::Surroundings surroundings()
    {
        // The shared pointer to the store has an empty owner: it points at the member but deletes
        // nothing. Ground stays the owner, so nothing built on these surroundings may outlive it.
        return {remote, bus, network, browser, clock, config, packages, {std::shared_ptr<void>(), &store}};
    }

    const preferences::MobileActivityDataLocation packages;
    // Members are built in this order. The folder precedes the database and the config, which take
    // their paths from it, and the bus and the database precede the store.
    QTemporaryDir folder;
    app::Commander bus;
    storage::OfflineDataBase database;
    storage::OfflineMobileDataController store;
    FakeFramework remote;
    app::MainConfigModel config{device::Settings(), folder.path() + '/'};
    values::ManualClock clock;
    ScriptedNetwork network;
    web::SilentBrowser browser;
    QStringList told; // the actions that leave the attempt

private:
    void note(const auto& action)
    {
        // The arguments follow the name with spaces between, as in "ShowCreditEvent 12"; an action
        // without arguments leaves its name alone.
        bus.registerAction(action, this, [this, name = action.name()](const QVariantList& arguments) {
            QStringList texts{name};
            for (const QVariant& argument : arguments)
                texts << argument.toString();
            told << texts.join(' ');
        });
    }
};

// An attempt without a screen, with packages whose questions are named by their level, as in "L2Q7".
class Attempt : public Ground
{
public:
    static constexpr int QUESTIONS_A_LEVEL = 10;

    Attempt()
        : logic(model, videos, surroundings())
    {
        // Giving up is a signal and no bus action; the word "message" puts it in the same list, in
        // order with the actions.
        connect(&model, &player::ActivityModel::gaveUp, this, [this] { told << "message"; });
    }

    void addPackage(int activityId, const QList<int>& levels = {1, 2, 3})
    {
        // The folder is the id with version 1, the version that open and openTest give: 1001 lies
        // in "1001_1/".
        const QString root = QString("%1_1/").arg(activityId);
        QString list;
        for (const int level : levels) {
            for (int i = 0; i < QUESTIONS_A_LEVEL; ++i) {
                const QString guid = QString("L%1Q%2").arg(level).arg(i);
                list +=
                    QString("<question questionid=\"%1\" level=\"%2\" type=\"1\"/>\n").arg(guid).arg(level);
                remote.files[root + "en-AU/" + guid + ".QuestionXML.xml"] =
                    QString("<Q><ActivityData><actGUID>%1</actGUID><actDifficultyLevel>%2"
                            "</actDifficultyLevel></ActivityData></Q>")
                        .arg(guid)
                        .arg(level)
                        .toUtf8();
            }
        }
        remote.files[root + QString("%1.en-AU.Activity.xml").arg(activityId)] = list.toUtf8();
    }

    void open(int activityId)
    {
        player::ActivityInfoModel activity;
        activity.activityId = activityId;
        activity.versionNumber = 1;
        activity.locale = "en-AU";
        activity.courseId = 7;
        activity.classId = 3;
        model.refresh();
        model.isTest = false;
        model.activityInfo = activity;
        logic.startAttempt();
    }

    void openTest(const QList<int>& activityIds)
    {
        model.refresh();
        model.isTest = true;
        model.testInfo = {};
        model.testInfo.testCollectionId = 55;
        model.testInfo.courseId = 7;
        model.testInfo.classId = 3;
        for (const int id : activityIds) {
            player::ActivityInfoModel activity;
            activity.activityId = id;
            activity.versionNumber = 1;
            activity.locale = "en-AU";
            model.testInfo.activities << activity;
        }
        logic.startAttempt();
    }

    // What the service tells of an activity: "R" and "W" are right and wrong answers of an earlier sitting.
    template <typename Info>
    static std::shared_ptr<Info> info(const QString& option, const QString& saved)
    {
        auto info = std::make_shared<Info>();
        info->ActivityOptions = {option};
        info->MappedCultureCode = "en-AU";
        info->QuestionSaveList = QList<QVariant>();
        // Each mark becomes one entry, all for the same question: "RW" gives two. The text is
        // "AB,True" for both, so only IsCorrect tells right from wrong.
        for (const QChar mark : saved)
            info->QuestionSaveList << QVariantMap{
                {"ID", "L1-Q0"}, {"Answer", "AB,True"}, {"IsCorrect", mark == 'R' ? "True" : "False"}};
        info->QuestionList = QList<QVariant>();
        // The levels take turns: i = 0 gives L1-Q0, i = 1 gives L2-Q0 and i = 29 gives L3-Q9.
        // These ids have a dash that the names in the package lack.
        for (int i = 0; i < 3 * QUESTIONS_A_LEVEL; ++i)
            info->QuestionList << QVariantMap{{"ID", QString("L%1-Q%2").arg(i % 3 + 1).arg(i / 3)},
                                              {"Level", i % 3 + 1}};
        return info;
    }

    // Answers questions, and tells the level after each answer.
    QString play(const QString& answers)
    {
        QString levels;
        for (const QChar mark : answers) {
            // The level is read before the next question is asked for, since it is the answer that
            // moves it.
            logic.SubmitAnswer("5", mark == 'R');
            levels += QString::number(model.currentLevel);
            logic.GetNextQuestion();
        }
        return levels;
    }

    // The logic is built on the model and the videos, so both are declared before it.
    player::ActivityModel model{packages};
    player::VideoModel videos;
    player::CFrameworkLogic logic;
};
