#pragma once

#include "model/actions/DisplayActions.h"
#include "platform/values/Clock.h"

namespace model {

// Shows frame after frame of a symbol. Ends with the last tick or with the symbol.
class FrameRun
{
public:
    // "START,TICKS,MILLISECONDS"; without ticks the run goes on to the symbol's last frame.
    FrameRun(values::Clock& clock, const std::shared_ptr<DrawnObject>& symbol, const QString& description);
    bool isRunning() const { return m_timer.isRunning(); }
    void finish();

private:
    void tick();

    std::weak_ptr<DrawnObject> m_symbol;
    int m_frame = 0;
    int m_ticksLeft = 0;
    values::Timer m_timer;
};

// What the tweens of one page share.
struct TweenState
{
    // Set between "tween sequence" or "tween flash" and "tween execute".
    std::optional<std::vector<PropertyChange>> sequence;
    bool flash = false;
    std::vector<std::shared_ptr<FrameRun>> frameRuns;
};

// Animates properties of an item or of a named part of it, and sets at once what cannot be animated.
class TweenAction : public DisplayAction
{
public:
    TweenAction(QuestionState& question, PageLayout& layout, const QString& itemName,
                const Parameters& parameters);
    void execute() override;
    void undo() override;
    const DrawnObject* broughtOut() const override;
    bool onlyShowsOrHides() const override;
    QString name() const override { return QStringLiteral("Tween"); }
    QString toText() const override;

private:
    struct Run;

    bool takeControlWord();
    void apply(Run& run, const QString& key, const Value& given);
    Value goalOf(const std::shared_ptr<DrawnObject>& target, const QString& property,
                 const QString& offset) const;
    void set(Run& run, const QString& property, const Value& value);
    void setOnSymbol(Run& run, const QString& property, const Value& value);
    void animateForUndo(Run& run, const QString& property, const Value& value);
    void startFrames(const std::shared_ptr<DrawnObject>& symbol, const QString& description);
    void play(const Run& run);

    Parameters m_parameters;
    std::weak_ptr<FrameRun> m_frames;

    // What the animated properties held before the last run.
    struct Original
    {
        std::weak_ptr<DrawnObject> object;
        Value value;
    };
    QMap<QString, Original> m_originals;
};

} // namespace model
