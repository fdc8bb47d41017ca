/*
 * Moves properties of display objects over time. play() hands a sequence to the one
 * RunningAnimations, whose alarm on the shared clock advances the animations in the order they
 * were started. Each shows its current tween through begin() and show(), and goes on to the next
 * once the time has passed its end. Setters, step functions and ended() handlers may stop
 * animations or delete targets in the middle of this, so the frame pass runs over a copy of
 * guarded pointers. An animation that is over leaves the list at once, but is deleted later by the
 * event loop.
 */
#include "platform/display/Tween.h"

#include "platform/display/SharedClock.h"
#include "platform/values/EventLoopEntry.h"

#include <ranges>

namespace display {

// Gives all animations their turn in one go, so that the screen is drawn once for all of them.
class RunningAnimations
{
public:
    static RunningAnimations& instance()
    {
        static RunningAnimations running;
        return running;
    }

    Animation& start(const QList<Tween>& sequence);

    void remove(Animation& animation)
    {
        m_animations.removeOne(&animation);
        // With nothing left to move, the clock need not wake anybody.
        if (m_animations.isEmpty())
            m_alarm.reset();
    }

    // A copy, since what an animation sets off may end others; constant, or a loop would make one more.
    const QList<QPointer<Animation>> all() const { return m_animations; }

    // Goes on to the next begin or end of a tween within an object; false when everything stands still.
    bool stepWithin(const DisplayObject& container) const
    {
        // The moment at which an animation next has something to do. Started at 2 with a delay of
        // 0.5 and 1 second to run, it is 2.5 before the tween has begun and 3.5 afterwards. A
        // tween without a target has no beginning to show, so only its end counts.
        const auto timeOf = [](const Animation& animation) {
            const double begin = animation.m_start + animation.m_current.delay;
            const bool isBegin = animation.m_current.target && !animation.m_hasBegun;
            return isBegin ? begin : begin + animation.m_current.seconds;
        };
        Animation* next = nullptr;
        for (const auto& animation : m_animations) {
            if (animation->isWithin(container) && (!next || timeOf(*animation) < timeOf(*next)))
                next = animation;
        }
        // The animation is given the time of its own event, which may lie ahead of the clock.
        if (next)
            next->advance(timeOf(*next));
        return next;
    }

    bool concern(const DisplayObject& target) const
    {
        return std::ranges::any_of(m_animations,
                                   [&](const auto& animation) { return animation->concerns(target); });
    }
    QVariant goalOf(const DisplayObject& target, const QString& name) const
    {
        // The animation started last is asked first, since it takes the property over from earlier
        // ones.
        for (const auto& animation : m_animations | std::views::reverse) {
            if (const QVariant goal = animation->goalOf(target, name); goal.isValid())
                return goal;
        }
        return {};
    }
    static void forget(Animation& animation, const DisplayObject& target) { animation.forget(target); }

private:
    void schedule()
    {
        constexpr qint64 millisecondsPerFrame = 16;
        // One alarm serves all animations, so a second one is not set while a frame is due.
        if (!m_alarm && !m_animations.isEmpty())
            m_alarm = clock().callAfter(millisecondsPerFrame, [this] { advance(); });
    }

    void advance()
    {
        // Cleared before anything is called: a handler that plays something new must be able to
        // schedule the next frame.
        m_alarm.reset();
        const double now = clock().elapsed() / 1000.0;
        for (const auto& animation : all()) {
            // The copy may still hold animations that an earlier one in this pass has stopped or
            // deleted.
            if (animation && !animation->m_isOver)
                animation->advance(now);
        }
        schedule();
    }

    QList<QPointer<Animation>> m_animations;
    values::Clock::Alarm m_alarm;
};

Animation::Animation(const QList<Tween>& sequence)
    : m_waiting(sequence)
{
    m_start = clock().elapsed() / 1000.0;
    // Needs at least one tween, so play() puts an empty one in place of an empty list.
    m_current = m_waiting.takeFirst();
}

// Everything below calls setters and handlers that may end this animation or delete its target.
void Animation::advance(double now)
{
    // A late frame may pass several tweens. With three of 0.1 seconds each and 0.25 seconds gone,
    // the first two are shown at 1 and the third at 0.5.
    while (!m_isOver) {
        const double begin = m_start + m_current.delay;
        const double end = begin + m_current.seconds;
        if (m_current.target && now >= begin)
            values::fromEventLoop([&] { show(now < end ? (now - begin) / m_current.seconds : 1); });
        if (m_isOver || now < end)
            return;
        if (m_waiting.isEmpty()) {
            const bool hasTarget = m_current.target;
            // Retired before ended() is told, so a handler finds this animation no longer counted
            // by hasTweens(), and its stop() or finish() does nothing.
            retire();
            if (hasTarget)
                values::fromEventLoop([&] { emit ended(); });
            return;
        }
        // The next tween starts where this one should have ended, not at the present time, so late
        // frames don't add up.
        m_start = end;
        m_current = m_waiting.takeFirst();
        m_hasBegun = false;
    }
}

void Animation::begin()
{
    // show() calls this for each frame, but the starting values must be read only once for each
    // tween.
    if (std::exchange(m_hasBegun, true))
        return;
    // Animations already changing the same properties let go of them, or both would set them in
    // turn.
    for (const auto& other : RunningAnimations::instance().all()) {
        if (other && other != this)
            other->giveWay(*m_current.target, m_current.values);
    }
    m_changes.clear();
    const PropertyTable& properties = m_current.target->properties();
    for (auto value = m_current.values.begin(); value != m_current.values.end(); ++value) {
        // A name the table doesn't have leaves this invalid, so the value goes straight to set()
        // below.
        const QVariant from =
            properties.has(value.key()) ? properties.get(*m_current.target, value.key()) : QVariant();
        const bool isColour = from.typeId() == QMetaType::QColor;
        const bool isNumber = from.typeId() == QMetaType::Double || from.typeId() == QMetaType::Int;
        // Values are converted here once. A whole number glides as a double, so from 3 to 4 the
        // setter is handed 3.5 half-way.
        if (isColour && readAs<QColor>(*value))
            m_changes.append({value.key(), from, *readAs<QColor>(*value)});
        else if (isNumber && readAs<double>(*value))
            m_changes.append({value.key(), from.toDouble(), *readAs<double>(*value)});
        else
            properties.set(*m_current.target, value.key(), *value);
        // The setter may have deleted the target.
        if (!m_current.target)
            return;
    }
}

static QVariant between(const QVariant& from, const QVariant& to, double progress)
{
    const auto mixed = [progress](double start, double end) { return start + (end - start) * progress; };
    // The end returns the goal itself, in its own type and without rounding.
    if (from.typeId() != QMetaType::QColor)
        return progress == 1 ? to : mixed(from.toDouble(), to.toDouble());
    const auto start = from.value<QColor>(), end = to.value<QColor>();
    // Some easing curves overshoot. From 200 to 250 at 1.2 would give 260, which no colour channel
    // takes, so it becomes 255.
    const auto channel = [&](int a, int b) { return std::clamp(int(std::lround(mixed(a, b))), 0, 255); };
    return QColor(channel(start.red(), end.red()), channel(start.green(), end.green()),
                  channel(start.blue(), end.blue()), channel(start.alpha(), end.alpha()));
}

void Animation::show(double progress)
{
    begin();
    // The end is exact even for curves that don't finish at 1.
    const double eased = progress == 1 ? 1 : m_current.easing.valueForProgress(progress);
    // A copy, since a setter may start another animation, whose begin() removes entries from
    // m_changes through giveWay().
    const auto changes = m_changes;
    for (const Change& change : changes) {
        if (m_current.target && !m_isOver)
            m_current.target->properties().set(*m_current.target, change.name,
                                               between(change.from, change.to, eased));
    }
    if (m_current.target && !m_isOver && m_current.step)
        m_current.step(eased);
}

bool Animation::concerns(const DisplayObject& target) const
{
    return m_current.target == &target ||
           std::ranges::any_of(m_waiting, [&](const Tween& tween) { return tween.target == &target; });
}

bool Animation::isWithin(const DisplayObject& container) const
{
    const auto isInside = [&](const Tween& tween) {
        return tween.target && container.contains(*tween.target);
    };
    return isInside(m_current) || std::ranges::any_of(m_waiting, isInside);
}

QVariant Animation::goalOf(const DisplayObject& target, const QString& name) const
{
    // The last waiting tween that names the property decides where it ends, so the search runs
    // backwards.
    for (const Tween& tween : m_waiting | std::views::reverse) {
        if (tween.target == &target && tween.values.contains(name))
            return tween.values[name];
    }
    if (m_current.target != &target)
        return {};
    if (!m_hasBegun)
        return m_current.values.value(name);
    // Once begun, only m_changes counts: names taken over by another animation are gone from it,
    // and values set outright at the beginning never were in it.
    const auto change = std::ranges::find(m_changes, name, &Change::name);
    return change == m_changes.end() ? QVariant() : change->to;
}

// Waiting tweens of the target are dropped, while the current one only loses its target and still
// runs out its time. If A moves for 1 second and then B, stopping A half-way leaves B to start at
// 1 second.
void Animation::forget(const DisplayObject& target)
{
    m_waiting.removeIf([&](const Tween& tween) { return tween.target == &target; });
    if (m_current.target == &target)
        m_current.target = nullptr;
    if (m_waiting.isEmpty() && !m_current.target)
        retire();
}

void Animation::giveWay(const DisplayObject& target, const QVariantMap& values)
{
    // A tween that has not begun keeps its values, since it will take the properties over itself
    // when it begins.
    if (m_hasBegun && m_current.target == &target)
        m_changes.removeIf([&](const Change& change) { return values.contains(change.name); });
}

// Deletion is left to the event loop because advance() or show() of this same object may still be
// running further up the stack.
void Animation::retire()
{
    m_isOver = true;
    RunningAnimations::instance().remove(*this);
    deleteLater();
}

void Animation::stop()
{
    if (!m_isOver)
        retire();
}

void Animation::finish()
{
    // At an infinite time every end has passed, so the loop in advance() shows each remaining
    // tween at 1.
    if (!m_isOver)
        advance(std::numeric_limits<double>::infinity());
}

Animation& RunningAnimations::start(const QList<Tween>& sequence)
{
    auto* animation = new Animation(sequence);
    m_animations.append(animation);
    schedule();
    // What takes no time is seen at once; its end is told with the next frame.
    Tween& first = animation->m_current;
    if (first.target && first.seconds <= 0 && first.delay <= 0) {
        animation->show(1);
        // The next frame calls show() again before it tells the end. Without changes and step it
        // then sets nothing, and what was changed meanwhile stays.
        animation->m_changes.clear();
        first.step = {};
    }
    return *animation;
}

Animation& play(const Tween& tween)
{
    return play(QList<Tween>{tween});
}

Animation& play(const QList<Tween>& sequence)
{
    return RunningAnimations::instance().start(sequence.isEmpty() ? QList<Tween>{Tween{}} : sequence);
}

bool hasTweens(const DisplayObject& target)
{
    return RunningAnimations::instance().concern(target);
}

QVariant settledProperty(const DisplayObject& target, const QString& name)
{
    const QVariant goal = RunningAnimations::instance().goalOf(target, name);
    return goal.isValid() ? goal : target.properties().get(target, name);
}

void stopTweens(const DisplayObject& target)
{
    for (const auto& animation : RunningAnimations::instance().all())
        RunningAnimations::forget(*animation, target);
}

void finishAllTweens()
{
    for (const auto& animation : RunningAnimations::instance().all()) {
        if (animation)
            animation->finish();
    }
}

void finishTweensIn(const DisplayObject& container)
{
    constexpr int most = 10'000; // some things move for ever
    // The earliest event is looked for anew each time, so animations started by a handler are run
    // as well.
    for (int step = 0; step < most && RunningAnimations::instance().stepWithin(container); ++step) {
    }
}

void stopAllTweens()
{
    for (const auto& animation : RunningAnimations::instance().all()) {
        if (animation)
            animation->stop();
    }
}

} // namespace display
