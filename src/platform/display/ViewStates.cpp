/*
 * Switches a view between named sets of property values, at once or gliding. go() lets changesTo()
 * collect what must change and from which values, then startTransition() plays a tween on m_pace
 * whose step calls show(). Progress 0 stands for the starting values and 1 for the new ones; a way
 * back keeps the same changes and runs the progress the other way.
 */
#include "platform/display/ViewStates.h"

namespace display {

ViewStates::ViewStates(DisplayObject& view, const QString& first)
    : QObject(&view)
    , m_current(first)
{
}

void ViewStates::define(const QString& state, const QList<Setting>& settings)
{
    m_states[state] = settings;
}

void ViewStates::setTransition(double seconds, const QEasingCurve& easing)
{
    m_seconds = seconds;
    m_easing = easing;
}

void ViewStates::go(const QString& state)
{
    if (state == m_current)
        return;
    if (isInTransition() && m_autoReverse && state == m_former) {
        std::swap(m_current, m_former);
        // Turned round at a progress of 0.4 with 0.5 seconds set, the way back leads from 0.4 to 0
        // and takes 0.2 seconds.
        m_target = 1 - m_target;
    } else {
        // Must come before changesTo(), which reads the present values as the new starting point.
        finish();
        m_changes = changesTo(state);
        m_former = std::exchange(m_current, state);
        m_progress = 0;
        m_target = 1;
    }
    startTransition();
    emit changed(state);
}

// All that any state has touched goes to the new state's value, or back to what it was as built.
QList<ViewStates::Change> ViewStates::changesTo(const QString& state)
{
    const QList<Setting> settings = m_states.value(state);
    const auto settingFor = [](const QList<Setting>& list, const Setting& wanted) {
        return std::ranges::find_if(list, [&](const Setting& setting) {
            return setting.object == wanted.object && setting.property == wanted.property;
        });
    };
    const auto valueNow = [](const Setting& setting) {
        return setting.object->properties().get(*setting.object, setting.property);
    };
    for (const Setting& setting : settings) {
        // Only the first touch is recorded. Later the property may hold another state's value,
        // which must not pass for the look as built.
        if (setting.object && settingFor(m_asBuilt, setting) == m_asBuilt.end())
            m_asBuilt.append({setting.object, setting.property, valueNow(setting)});
    }
    QList<Change> changes;
    for (const Setting& built : m_asBuilt) {
        if (!built.object)
            continue;
        const auto setting = settingFor(settings, built);
        // What the new state doesn't mention goes back to the value as built.
        changes.append({setting == settings.end() ? built : *setting, valueNow(built)});
    }
    return changes;
}

void ViewStates::startTransition()
{
    if (m_transition)
        m_transition->stop();
    const double from = m_progress;
    const double to = m_target;
    const double seconds = m_seconds * std::abs(to - from);
    if (seconds <= 0) {
        show(to);
        emit arrived(m_current);
        return;
    }
    m_transition = &play(Tween{.target = &m_pace,
                               .seconds = seconds,
                               .easing = QEasingCurve::Linear,
                               .step = [this, from, to](double part) { show(from + (to - from) * part); }});
    connect(m_transition, &Animation::ended, this, [this] {
        m_transition = nullptr;
        emit arrived(m_current);
    });
    show(from);
}

// What hides stays visible until it has arrived, and what appears is there from the beginning.
static QVariant valueAt(const QString& property, const QVariant& from, const QVariant& to, double progress,
                        const QEasingCurve& easing)
{
    const auto start = readAs<double>(from), end = readAs<double>(to);
    // Both ends are returned as they are, untouched by the easing.
    if (progress == 0 || progress == 1)
        return progress == 0 ? from : to;
    if (property == "visible")
        return true;
    // Only a property held as a double glides. Others, such as colours and whole numbers, take the
    // new value as soon as the progress leaves 0.
    if (from.typeId() == QMetaType::Double && end)
        return *start + (*end - *start) * easing.valueForProgress(progress);
    return to;
}

void ViewStates::show(double progress)
{
    m_progress = progress;
    // A copy, since a setter may lead to go(), which replaces m_changes.
    const auto changes = m_changes;
    for (const auto& [target, from] : changes) {
        if (target.object)
            target.object->properties().set(*target.object, target.property,
                                            valueAt(target.property, from, target.value, progress, m_easing));
    }
}

void ViewStates::finish()
{
    if (!m_transition)
        return;
    m_transition->stop();
    m_transition = nullptr;
    show(m_target);
}

} // namespace display
