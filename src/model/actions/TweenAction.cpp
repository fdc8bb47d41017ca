/*
 * Turns the parameters of a tween into property changes and has the question's services play them,
 * or collects them for later. An execution resolves names and values, finds the target, sorts each
 * "new_" property into set at once or animated, and hands the gathered entries to play(). The
 * page's shared TweenState links separate tweens: the item names "sequence" and "flash" open a
 * list, the tweens after them add to it, and "execute" plays it. Symbols can also run through
 * their frames on a timer, apart from those animations.
 */
#include "model/actions/TweenAction.h"

#include "model/language/QuestionState.h"
#include "model/language/Trace.h"
#include "model/page/PageLayout.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

// The timer calls back through this, so the run has to stay at one address while it lives;
// TweenState therefore holds it by shared_ptr. The symbol is held weakly, so a run does not keep
// it alive.
FrameRun::FrameRun(values::Clock& clock, const std::shared_ptr<DrawnObject>& symbol,
                   const QString& description)
    : m_symbol(symbol)
    , m_timer(
          clock, [this] { tick(); }, values::Timer::Repeat::Always)
{
    const QStringList pieces = description.split(u',');
    const auto number = [&](int place) {
        return numbers::toInt32(numbers::leadingInteger(pieces.value(place)));
    };
    m_frame = number(0);
    m_ticksLeft = number(1);
    // Zero ticks means up to the last frame, both ends included: from frame 5 of 20 that is 20 - 5
    // + 1 = 16 ticks.
    if (m_ticksLeft == 0)
        m_ticksLeft =
            numbers::toInt32(numbers::fromText(symbol->property(u"totalFrames"_s).toText())) - m_frame + 1;
    // The start frame shows at once, and the first tick shows it again before the number goes up.
    // A negative tick count leaves the symbol standing here, because the timer is not started.
    symbol->showFrame(QString::number(m_frame));
    if (m_ticksLeft > 0)
        m_timer.start(pieces.size() > 2 ? std::max(1, number(2)) : 40);
}

// m_frame is the frame that the next tick will show. A symbol that has gone stops the timer just
// as the last tick does.
void FrameRun::tick()
{
    const auto symbol = m_symbol.lock();
    if (symbol)
        symbol->showFrame(QString::number(m_frame++));
    if (!symbol || --m_ticksLeft <= 0)
        m_timer.stop();
}

// Jumps to where the run would have ended. With frame 8 next and 3 ticks left that is 8 + 3 - 1 =
// 10, or the symbol's last frame if that is lower. The sum is made in 64 bits so that large
// numbers cannot overflow. A run that has already stopped shows nothing new.
void FrameRun::finish()
{
    const auto symbol = m_symbol.lock();
    if (symbol && isRunning()) {
        const qint64 last = numbers::toInt32(numbers::fromText(symbol->property(u"totalFrames"_s).toText()));
        symbol->showFrame(QString::number(std::min(last, qint64(m_frame) + m_ticksLeft - 1)));
    }
    m_timer.stop();
}

// The target of one execution and what is to be animated.
struct TweenAction::Run
{
    // All changes to one object in this execution. The reversions hold the values from before
    // under the same keys, which a flash needs for its way back.
    struct Entry
    {
        std::shared_ptr<DrawnObject> object;
        QMap<QString, Value> values;
        QMap<QString, Value> reversions;
    };

    std::shared_ptr<DrawnObject> object;
    // The object whose properties are animated. It can be a named part of the item, while object
    // is the item itself and decides by its kind how a property is treated.
    std::shared_ptr<DrawnObject> field;
    std::shared_ptr<DrawnObject> symbol; // what a symbol holder holds
    // Stands unless a duration above zero is given.
    double seconds = 0.01;
    std::vector<Entry> entries;

    // Finds the target's entry or adds one. Adding can move the vector's contents, so the
    // reference is good only until the next call.
    Entry& entry(const std::shared_ptr<DrawnObject>& target)
    {
        for (Entry& known : entries) {
            if (known.object == target)
                return known;
        }
        entries.push_back({target, {}, {}});
        return entries.back();
    }

    void animate(const std::shared_ptr<DrawnObject>& target, const QString& property, const Value& value,
                 const Value& before)
    {
        Entry& found = entry(target);
        found.values[property] = value;
        found.reversions[property] = before;
    }
};

// Variables are filled in twice: here in parsing mode, and again in execute() in executing mode
// for what can only be known then.
TweenAction::TweenAction(QuestionState& question, PageLayout& layout, const QString& itemName,
                         const Parameters& parameters)
    : DisplayAction(question, layout,
                    question.resolver.resolveVariableInterpolations(itemName, Mode::Parsing))
    , m_parameters(parameters)
{
    for (Value& value : m_parameters) {
        if (value.isText())
            value = question.resolver.resolveToValue(
                question.resolver.resolveVariableInterpolations(value.text(), Mode::Parsing));
    }
}

QString TweenAction::toText() const
{
    QString text = u"Tween{itemName: \""_s + m_itemName + u'"';
    for (auto parameter = m_parameters.begin(); parameter != m_parameters.end(); ++parameter) {
        if (parameter.key().startsWith("new_"_L1))
            text += u' ' + parameter.key() + u"=\""_s + parameter->toText() + u'"';
    }
    return text + u'}';
}

// Returns true when the item name is a control word, which ends the execution before a target is
// looked for. Opening a sequence or flash throws away a list that was not yet played.
bool TweenAction::takeControlWord()
{
    TweenState& state = m_question.tweens;
    if (m_itemName == "sequence"_L1 || m_itemName == "flash"_L1) {
        state.sequence.emplace();
        state.flash = m_itemName == "flash"_L1;
        return true;
    }
    if (m_itemName != "execute"_L1)
        return false;
    // The list is taken out and the state reset before anything plays, so collecting is over even
    // when the list is empty or there are no services.
    const auto sequence = std::exchange(state.sequence, std::nullopt);
    state.flash = false;
    if (sequence && !sequence->empty() && m_question.services)
        m_question.services->play(*sequence);
    return true;
}

void TweenAction::execute()
{
    Resolver& resolver = m_question.resolver;
    // The results replace the stored parameters, and broughtOut() and toText() then work with
    // them.
    for (Value& value : m_parameters) {
        if (value.isText())
            value = resolver.resolveToValue(
                resolver.resolveVariableInterpolations(value.text(), Mode::Executing));
    }
    if (takeControlWord())
        return;
    m_itemName = resolver.resolveVariableInterpolations(m_itemName, Mode::Executing);
    const auto target = resolver.resolveToField(m_itemName, m_layout);
    if (!target || !target->object || !target->field) {
        Trace::log("Tween.execute() - failed to resolve \"", m_itemName, "\" using Resolver[", resolver.index,
                   "].layout[", m_layout.index, "]{", m_layout.context, "}");
        return;
    }

    if (Trace::isOn("tweens") || Trace::isOn("tween_execution"))
        Trace::log("Tween.execute() - ", toText());
    Run run;
    run.object = target->object;
    run.field = target->field;
    m_originals.clear();
    if (run.object->kind() == DrawnObject::Kind::Symbol)
        run.symbol = run.object->symbolInstance();
    // The symbol gets an entry even if no property follows. In a plain sequence this adds a step
    // with a duration and no change; outside a sequence, and in a flash, play() leaves it out.
    if (run.symbol)
        run.entry(run.symbol);
    // The place of "duration" among the keys does not matter, since play() reads the seconds after
    // all of them are applied.
    for (auto parameter = m_parameters.constBegin(); parameter != m_parameters.constEnd(); ++parameter)
        apply(run, parameter.key(), *parameter);
    play(run);
}

// Handles one parameter. "duration" sets the time, "call_NAME" calls NAME on a widget and is
// ignored for other kinds, and "new_NAME" sets or animates NAME.
void TweenAction::apply(Run& run, const QString& key, const Value& given)
{
    static const Pattern colour("^#[\\da-fA-F]+$");
    if (key == "duration"_L1) {
        const double seconds = numbers::fromText(given.toText());
        run.seconds = seconds > 0 ? seconds : run.seconds;
        return;
    }
    const bool isCall = key.startsWith("call_"_L1);
    if (!isCall && !key.startsWith("new_"_L1)) {
        Trace::log("Tween.execute() - unknown key \"", key,
                   "\".  Valid keys are \"duration\" and \"new_property\" to set a new value for a property");
        return;
    }
    Value value = given.isText() ? m_question.resolver.resolveToValue(given.text()) : given;
    if (isCall) {
        if (run.object->kind() == DrawnObject::Kind::Widget)
            run.object->call(key.sliced(5), value);
        return;
    }
    const QString property = key.sliced(4);
    const QString text = value.text();
    // Texts become typed values before set() sees them: "true" a bool, "#ff0000" the number
    // 16711680, "+50" a goal worked out from the present value. A leading minus is not relative
    // here, unlike in MoveAction.
    if (text == "true"_L1 || text == "false"_L1)
        value = text == "true"_L1;
    else if (colour.matches(text))
        value = numbers::leadingInteger(text.sliced(1), 16);
    else if (text.startsWith(u'+'))
        value = goalOf(run.field, property, text);
    set(run, property, value);
}

// "+50" goes 50 further from where the target stands, or will stand when its turn in a sequence comes.
Value TweenAction::goalOf(const std::shared_ptr<DrawnObject>& target, const QString& property,
                          const QString& offset) const
{
    Value start = target->restorable(property);
    if (const auto& sequence = m_question.tweens.sequence) {
        // Goes through the whole list so that the latest planned value wins. With x at 100, two
        // "+50" steps in a sequence aim at 150 and 200. In a flash the way back is listed too, so
        // the second starts from 100 again.
        for (const PropertyChange& change : *sequence) {
            if (change.target.lock() == target)
                start = change.values.value(property, start);
        }
    }
    const double* from = start.as<double>();
    const double distance = numbers::fromText(offset);
    // Without a number to start from, or with an offset that is none, the text is passed on
    // unchanged.
    return from && !qIsNaN(distance) ? Value(*from + distance) : Value(offset);
}

// Whether a property is set at once or animated depends on what the item was drawn as.
void TweenAction::set(Run& run, const QString& property, const Value& value)
{
    using Kind = DrawnObject::Kind;
    // The order of the cases matters: a symbol takes all its properties to setOnSymbol(), and a
    // button sets all of its own at once. Labels animate even "glow" and "visible". Only what
    // reaches animateForUndo() is remembered for undo().
    const Kind kind = run.object->kind();
    const bool isVisible = property == "visible"_L1;
    const bool* flag = value.as<bool>();
    if (run.symbol)
        setOnSymbol(run, property, value);
    else if (kind == Kind::AnswerBox && property == "text"_L1)
        run.object->setProperty(property, value.isText() ? value : Value(""));
    else if (kind == Kind::AnswerBox && isVisible)
        run.object->setProperty(property, flag ? *flag : value.text() == "1"_L1);
    else if (kind == Kind::Button)
        run.object->setProperty(property, value);
    else if (kind != Kind::Label && property == "glow"_L1)
        run.object->setProperty(property, value);
    else if (kind != Kind::Label && isVisible)
        run.object->setProperty(property, flag ? *flag : !value.text().isEmpty());
    else
        animateForUndo(run, property, value);
}

void TweenAction::setOnSymbol(Run& run, const QString& property, const Value& value)
{
    static const Pattern unsignedNumber("^\\d+(\\.\\d+)?$");
    if (property == "color"_L1) {
        animateForUndo(run, property, value.as<double>() ? value : Value(0));
    } else if (property == "gotoAndStop"_L1) {
        run.symbol->showFrame(value.toText());
    } else if (property == "gotoAndPlay"_L1) {
        startFrames(run.symbol, value.toText());
    } else if (run.field->isTextField()) {
        // A text field has only its content changed: any property but "htmlText" is written to
        // "text".
        run.field->setProperty(property == "htmlText"_L1 ? property : u"text"_s, value);
    } else {
        const Value before = run.field->restorable(property);
        // "12.5" becomes a number, while "-3" does not fit the pattern and stays text.
        const Value after =
            unsignedNumber.matches(value.text()) ? Value(numbers::fromText(value.text())) : value;
        const bool isSize = property == "width"_L1 || property == "height"_L1;
        // A holder gives its symbol the size that it takes itself.
        if (isSize && run.field != run.object)
            run.animate(run.symbol, property, after, run.symbol->restorable(property));
        run.animate(run.field, property, after, before);
    }
}

void TweenAction::animateForUndo(Run& run, const QString& property, const Value& value)
{
    const Value before = run.field->restorable(property);
    // An empty text is marked as not a number, so that the value goes on as it came.
    const double number = value.text().isEmpty() ? qQNaN() : numbers::fromText(value.text());
    m_originals[property] = {run.field, before};
    run.animate(run.field, property, qIsNaN(number) ? value : Value(number), before);
}

void TweenAction::startFrames(const std::shared_ptr<DrawnObject>& symbol, const QString& description)
{
    auto& runs = m_question.tweens.frameRuns;
    const auto previous = m_frames.lock();
    // Drops this action's previous run and any that have stopped; runs started by other actions go
    // on. The list owns the runs, and m_frames only watches the latest one.
    std::erase_if(runs, [&](const auto& run) { return run == previous || !run->isRunning(); });
    runs.push_back(std::make_shared<FrameRun>(m_question.clock, symbol, description));
    m_frames = runs.back();
}

// Inside a sequence the entries are only collected, one step per object. A flash adds a second
// step of the same length with the old values: alpha from 1 to 0.3, then back to 1. Outside a
// sequence each entry plays at once.
void TweenAction::play(const Run& run)
{
    TweenState& state = m_question.tweens;
    for (const Run::Entry& entry : run.entries) {
        if (state.flash && entry.values.isEmpty())
            continue; // nothing to change and change back
        const PropertyChange animation{entry.object, entry.values, run.seconds};
        if (state.sequence) {
            state.sequence->push_back(animation);
            if (state.flash)
                state.sequence->push_back({entry.object, entry.reversions, run.seconds});
        } else if (!entry.values.isEmpty() && m_question.services) {
            m_question.services->play({animation});
        }
    }
}

// Names the item only if the tween makes it visible or brings its alpha to 1 or more; an alpha of
// 0.5 does not count. Otherwise the result is null.
const DrawnObject* TweenAction::broughtOut() const
{
    const QString visible = m_parameters.value(u"new_visible"_s).toText();
    const bool isSeen = visible == "true"_L1 || visible == "1"_L1 ||
                        numbers::fromText(m_parameters.value(u"new_alpha"_s).toText()) >= 1;
    const auto target = isSeen ? m_question.resolver.resolveToField(m_itemName, m_layout) : std::nullopt;
    return target ? target->object.get() : nullptr;
}

// Looks at the names of the parameters, not their values, so one "new_x" makes it false. A tween
// without parameters gives true.
bool TweenAction::onlyShowsOrHides() const
{
    static const QStringList names{u"new_visible"_s, u"new_alpha"_s, u"duration"_s};
    return std::ranges::all_of(m_parameters.keys(), [](const QString& name) { return names.contains(name); });
}

void TweenAction::undo()
{
    // Puts the old values back at once, without animation, and passes over objects that no longer
    // exist.
    for (auto original = m_originals.constBegin(); original != m_originals.constEnd(); ++original) {
        if (const auto object = original->object.lock())
            object->setProperty(original.key(), original->value);
    }
}

} // namespace model
