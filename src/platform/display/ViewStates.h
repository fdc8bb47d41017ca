#pragma once

#include "platform/display/Tween.h"

namespace display {

// Named looks of a view. A state is a list of properties that differ from the look the view was built with;
// going to another state sets the rest back. With a transition the numbers glide there.
class ViewStates : public QObject
{
    Q_OBJECT

public:
    struct Setting
    {
        QPointer<DisplayObject> object;
        QString property;
        QVariant value;
    };

    // The view owns its states.
    explicit ViewStates(DisplayObject& view, const QString& first = {});

    // A state without settings is the look as built.
    void define(const QString& state, const QList<Setting>& settings);
    void setTransition(double seconds, const QEasingCurve& easing = QEasingCurve::InOutQuad);
    // Whether a way back that is asked for half-way starts from there, taking only the time already spent.
    // Otherwise an interrupted transition first jumps to its end.
    void setAutoReverse(bool autoReverse) { m_autoReverse = autoReverse; }

    const QString& current() const { return m_current; }
    bool isInTransition() const { return m_transition; }
    void go(const QString& state);
    // Shows the end of a running transition at once, without telling arrived().
    void finish();

signals:
    void changed(const QString& state); // as soon as it was asked for
    void arrived(const QString& state); // after the transition; not when it was interrupted

private:
    struct Change
    {
        Setting target;
        QVariant from;
    };

    QList<Change> changesTo(const QString& state);
    void startTransition();
    void show(double progress);

    QHash<QString, QList<Setting>> m_states;
    QList<Setting> m_asBuilt; // what the states have changed so far, as it was before
    QString m_current;
    QString m_former;
    QList<Change> m_changes; // of the last transition that was not a way back
    double m_progress = 1;   // between what these changes started from, 0, and their values, 1
    double m_target = 1;
    DisplayObject
        m_pace; // a target of its own, so that nobody stops the transition by stopping the view's tweens
    QPointer<Animation> m_transition;
    double m_seconds = 0;
    QEasingCurve m_easing;
    bool m_autoReverse = false;
};

} // namespace display
