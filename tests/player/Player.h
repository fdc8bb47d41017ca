/*
 * Runs the whole ActivityViewer for tests without a window. A test opens an activity, finds parts
 * by their names and taps them through the pointer of the stage, as a finger would. Time passes
 * only when the clock is advanced, so each step ends in settle, which lets due timers, events and
 * validation catch up. Files come from the packages folder, and calls of services wait in the
 * remote layer until they are answered.
 */
#pragma once

#include "Attempt.h"
#include "Folders.h"
#include "app/Orvendel/Records.h"
#include "platform/display/SharedClock.h"
#include "platform/display/Stage.h"
#include "player/ActivityViewer.h"

using display::DisplayObject;

// The player on a stage, with the sample activities, touched as by a finger. With PICTURES=FOLDER in the
// environment each screen that a test takes a picture of is written there.
class Player : public Ground
{
public:
    explicit Player(const QString& packagesFolder = PACKAGES_FOLDER "/")
        : Ground(packagesFolder)
        , clocks(clock)
        , viewer(surroundings())
    {
        app::wire::registerRecords();
        // Should end in a slash, as the remote layer puts the path of a file straight behind it.
        remote.filesFolder = packagesFolder;
        stage.add(viewer);
        viewer.setSize(1280, 752);
    }

    // Leaves the clock alone, so a test can look at the player before anything put off by the
    // start has happened. open goes on from here to a settled screen.
    void openAtOnce(int activityId, bool isHtml = false, bool isOffline = true)
    {
        player::ActivityInfoModel activity;
        activity.activityId = activityId;
        activity.versionNumber = 1;
        activity.locale = "en_AU";
        activity.courseId = 7;
        activity.classId = 3;
        activity.isHtml = isHtml;
        activity.htmlVersion = {1, 1};
        activity.topicName = "Add and take away";
        viewer.initialise({.isOffline = isOffline});
        viewer.startActivity(activity);
    }

    void open(int activityId, bool isHtml = false)
    {
        openAtOnce(activityId, isHtml);
        clock.advance(200);
        settle();
    }

    // Pictures of questions are read in the next turn of the event loop.
    void settle()
    {
        clock.advance(1);
        QCoreApplication::processEvents();
        // Comes last, so that it takes in what timers and events have just changed.
        viewer.validateNow();
    }

    // For support with the question, and what the video service then answers.
    void offerVideo()
    {
        const auto video = std::make_shared<app::wire::ActivityItemVideo>();
        video->VideoId = "815";
        video->DifficultyLevel = 1;
        viewer.viewer().videoModel().createVideoList({video});
        settle();
    }
    // The body of an answer from the video service: one chapter with a single resolution that is
    // available.
    static constexpr auto FILM = "{\"chapters\":[{\"resolutions\":[{\"available\":true,"
                                 "\"url\":\"https://films/a.mp4\"}]}]}";

    DisplayObject* part(const QString& name, DisplayObject* in = nullptr)
    {
        in = in ? in : &viewer;
        if (in->name() == name && in->container()->isVisible())
            return in;
        // Hidden children are skipped with all that is in them, so a part is found only if it can
        // be seen. The search goes depth first, and the first part of that name wins.
        for (DisplayObject* child : in->children()) {
            if (DisplayObject* found = child->isVisible() ? part(name, child) : nullptr)
                return found;
        }
        return nullptr;
    }

    void tap(const QString& name)
    {
        if (name == "submitBtn")
            clock.advance(400); // after the press before
        DisplayObject* target = part(name);
        if (!target)
            qFatal("There is no %s on the screen.", qPrintable(name));
        // The point is in coordinates of the stage, because the tap goes through its pointer and
        // not to the part itself.
        const QPointF middle = target->toGlobal(target->contentBounds().center());
        stage.pointer().press(middle);
        stage.pointer().release(middle);
        settle();
    }

    model::Activity& page() { return *viewer.viewer().specification().activity(); }
    player::ActivityModel& model() { return viewer.viewer().activityModel(); }

    void typeAnswer(bool isRight)
    {
        // A right "1.5" taps id1, iddot and id5. A wrong answer is as many nines as the right one
        // has characters, at most four: for "12" it taps id9 twice.
        for (const QString& answer : model().currentActivityData->answersLocal) {
            for (const QChar character : isRight ? answer : QString("9999").left(answer.size()))
                tap(QString("id") + (character == '.' ? QString("dot") : QString(character)));
        }
    }

    void answer(bool isRight)
    {
        typeAnswer(isRight);
        tap("submitBtn");
    }

    void picture(const QString& name)
    {
        const QString pictures = qEnvironmentVariable("PICTURES");
        // Without PICTURES the clock stands still here, and with it two seconds pass, so no check
        // may depend on the time after a picture.
        if (pictures.isEmpty())
            return;
        clock.advance(2000);
        settle();
        stage.snapshot().save(pictures + "/" + name + ".png");
    }

    // Declared before the stage and the viewer, so it is made first and outlives both.
    display::ClockScope clocks;
    display::Stage stage;
    player::ActivityViewer viewer;
};
