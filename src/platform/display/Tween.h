#pragma once

#include "platform/display/DisplayObject.h"

#include <QEasingCurve>

namespace display {

// A change of an object's properties, by the names of its table, from what they are when it begins to new
// values. Numbers and colours pass through all values between; anything else is set at the beginning.
struct Tween
{
    QPointer<DisplayObject> target;
    double seconds = 0;
    QVariantMap values = {};
    QEasingCurve easing = QEasingCurve::OutQuad;
    double delay = 0;
    // For what has no name: called with the eased progress from 0 to 1.
    std::function<void(double)> step = {};
};

// One tween, or several one after another, under way. It deletes itself when it is over, so keep a QPointer
// to it if at all. A tween whose target is gone shows nothing; the next one keeps its time.
class Animation : public QObject
{
    Q_OBJECT

public:
    // Leaves everything as it is by now; ended() is not told.
    void stop();
    // Shows the end of all tweens at once.
    void finish();

signals:
    // Never before the event loop had a turn, so there is time to connect. Not told when all targets are
    // gone.
    void ended();

private:
    friend class RunningAnimations;

    struct Change
    {
        QString name;
        QVariant from;
        QVariant to;
    };

    explicit Animation(const QList<Tween>& sequence);
    void advance(double now);
    void begin();
    void show(double progress);
    bool concerns(const DisplayObject& target) const;
    bool isWithin(const DisplayObject& container) const;
    // Where the property ends; invalid where this animation doesn't change it any more.
    QVariant goalOf(const DisplayObject& target, const QString& name) const;
    void forget(const DisplayObject& target);
    void giveWay(const DisplayObject& target, const QVariantMap& values);
    void retire();

    QList<Tween> m_waiting;
    Tween m_current;
    QList<Change> m_changes;
    double m_start = 0; // of the current tween, in seconds on the shared clock
    bool m_hasBegun = false;
    bool m_isOver = false;
};

// A later tween of the same property of the same object takes it over from an earlier one.
Animation& play(const Tween& tween);
Animation& play(const QList<Tween>& sequence);

bool hasTweens(const DisplayObject& target);
// What a property will be once the tweens that are under way are over: without any, what it is.
QVariant settledProperty(const DisplayObject& target, const QString& name);
// Ends all tweens of an object where they are.
void stopTweens(const DisplayObject& target);
// Runs to their end at once all animations that are under way now.
void finishAllTweens();
// The same for what moves within one object, in the order of time, with all that an end sets off.
void finishTweensIn(const DisplayObject& container);
void stopAllTweens();

} // namespace display
