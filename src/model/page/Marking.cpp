// How the answers of a page are marked.

#include "model/language/QuestionState.h"
#include "model/language/Trace.h"
#include "model/page/ActivitySpec.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

static QStringList piecesOfHash(const QString& hash)
{
    static const Pattern separator("[,;]");
    return hash.isNull() ? QStringList() : separator.split(hash);
}

// The right answers by position. With a pattern they also become the question's local answers, which the page
// shows after a wrong one.
static QStringList correctValues(const ActivityLevel& level, ActivityData& data)
{
    if (!level.answerPattern)
        return piecesOfHash(data.answerHashLocal);
    const auto values = level.splitAnswerHash(data.answerHashLocal);
    if (!values) {
        Trace::log("Activity.parseAnswerHashIntoCorrectInputs() - the answer hash ... ", data.answerHashLocal,
                   " ... does not match ", level.answerPattern->source());
        return {};
    }
    data.answersLocal = *values;
    return *values;
}

// As it can be typed: without white space, and with the minus of the keypad.
static QString typeable(const QString& text, bool keepsSpaces = false)
{
    static const Pattern spaces("\\s+");
    const QString typed = QString(text).replace(QChar(0x2212), u'-');
    return keepsSpaces ? typed : spaces.replace(typed, u""_s, Pattern::Replace::All);
}

static bool isNumeric(const QString& text)
{
    static const Pattern number("^([-\\+]?)\\s*(((\\d+)(\\.\\d*)?)|(\\.\\d+))$");
    return number.matches(text);
}

// A minus without its number is the beginning of an answer, unless the sign itself is asked for.
static bool isBegun(const QString& entry, const QString& correct)
{
    return typeable(entry) == "-"_L1 && isNumeric(typeable(correct));
}

static bool equalIgnoringCase(const QString& left, const QString& right)
{
    return left.toLower() == right.toLower();
}

static bool showsDecimals(const QString& entry, int places)
{
    static const Pattern form("^[-+]?\\d+\\.(\\d*)$");
    const auto match = form.match(entry);
    return match && match->captures[1].size() == places;
}

static bool isEntryRight(const Input& box, const QString& entry, const QString& correct)
{
    if (box.parameter("exact"_name) == "true"_L1) {
        const bool withoutZero =
            correct.startsWith("0."_L1) && entry.startsWith(u'.') && QStringView(correct).sliced(1) == entry;
        return equalIgnoringCase(entry, correct) || withoutZero;
    }
    if (!isNumeric(correct))
        return entry == correct;
    if (box.hasParameter("dp"_name) && !showsDecimals(entry, box.intParameter("dp"_name, 0)))
        return false;
    return numbers::fromText(entry) == numbers::fromText(correct);
}

static QString textOf(const Input& box)
{
    return box.displayObject ? box.displayObject->property(u"text"_s).toText() : u""_s;
}

static void enter(Score& score, int position, const QString& answer, bool isRight)
{
    score.userAnswers[position] = answer;
    if (!isRight)
        score.wrongAnswers << position;
}

// A right answer that the question's data lacks is null, and nothing equals it.
static std::optional<Score> scoreBoxes(const std::vector<Input*>& boxes, const QStringList& correct)
{
    Score score;
    int place = 0;
    for (const Input* box : boxes) {
        const int ownPlace = place++;
        const double number = numbers::leadingInteger(box->parameter("index"_name));
        const int position = !box->hasParameter("index"_name) ? ownPlace
                             : qIsNaN(number)                 ? 0
                                                              : numbers::toInt32(number - 1);
        const QString expected = correct.value(position);
        QString entry = textOf(*box);
        if (typeable(entry).isEmpty() && box->hasParameter("default"_name))
            entry = box->parameter("default"_name);
        else if (typeable(entry).isEmpty() ||
                 (isBegun(entry, expected) && entry != box->parameter("default"_name)))
            return std::nullopt;
        const bool keepsSpaces = box->parameter("keepSeparators"_name) == "true"_L1;
        enter(score, position, entry,
              !expected.isNull() &&
                  isEntryRight(*box, typeable(entry, keepsSpaces), typeable(expected, keepsSpaces)));
    }
    return score;
}

// All boxes together hold one answer, as the digits of a sum do.
static std::optional<Score> scoreJoinedBoxes(const Activity& activity, const QString& correct)
{
    QString joined = u""_s;
    for (const Input* box : activity.inputs) {
        const QString entry = textOf(*box);
        if (numbers::trimmed(entry).isEmpty())
            return std::nullopt;
        joined += entry;
    }
    if (activity.joinInputsInReverse)
        std::reverse(joined.begin(), joined.end());
    const QString expected = typeable(correct);
    const bool isRight =
        !correct.isNull() &&
        (isNumeric(expected) ? numbers::fromText(joined) == numbers::fromText(expected) : joined == expected);
    Score score;
    enter(score, 0, joined, isRight);
    return score;
}

static std::optional<Score> scoreBoxesAndButtons(const Activity& activity, const QStringList& correct,
                                                 const Resolver& resolver)
{
    auto score = scoreBoxes(activity.inputs, correct);
    if (!score)
        return std::nullopt;
    for (const Button* button : activity.layout.buttons) {
        if (!button->hasParameter("index"_name))
            continue;
        const int position = button->answerPosition();
        const QString answer = resolver.providedAnswers.value(position);
        if (answer.isNull())
            return std::nullopt;
        score->userAnswers[position] = answer;
        const QString expected = correct.value(position);
        const bool isRight = !expected.isNull() && answer == expected;
        if (!isRight && !score->wrongAnswers.contains(position))
            score->wrongAnswers << position;
    }
    return score;
}

static std::optional<Score> scoreDropTargets(const Activity& activity, const QStringList& answersLocal)
{
    static const Pattern separator("\\s*,\\s*");
    const auto answers = activity.answersFromDropTargets();
    if (!answers)
        return std::nullopt;
    const QStringList expected = answersLocal.size() == answers->size() ? answersLocal
                                 : answersLocal.isEmpty()               ? QStringList()
                                                                        : separator.split(answersLocal[0]);
    Score score;
    for (int i = 0; i < answers->size(); ++i)
        enter(score, i, answers->at(i),
              i < expected.size() && equalIgnoringCase(answers->at(i), expected[i]));
    return score;
}

// Where several choices are worth the same, only the text tells which one was chosen.
static bool isWorthOfOne(const PageLayout& layout, Resolver& resolver, const QString& value)
{
    return std::ranges::count_if(layout.buttons, [&](const Button* button) {
               return button->hasParameter("value"_name) &&
                      equalIgnoringCase(resolver.valueOfChoice(button->parameter("value"_name)), value);
           }) <= 1;
}

// Whether the right answer itself can be chosen. Then what another choice is worth does not count: 3/4 is no
// decimal beside 0.75.
static bool canBeChosen(const PageLayout& layout, int position, const QString& answer)
{
    return std::ranges::any_of(layout.choices(), [&](const PageLayout::Choice& choice) {
        return choice.position == position && !choice.text.isNull() && equalIgnoringCase(choice.text, answer);
    });
}

// A choice is right as it stands, as 3/4 is, or by what it is worth, as 3+4 is for 7. Stored is what made it
// right: variables may hold something else when the page is drawn again. Of @count, which is read only now,
// the value is stored in any case.
static std::optional<Score> scoreProvidedAnswers(const PageLayout& layout, Resolver& resolver,
                                                 const QStringList& answersLocal)
{
    Score score;
    for (int i = 0; i < answersLocal.size(); ++i) {
        const QString chosen = resolver.providedAnswers.value(i);
        if (chosen.isNull())
            return std::nullopt;
        const QString& correct = answersLocal[i];
        const bool countsAsWritten = equalIgnoringCase(chosen, correct) ||
                                     (!chosen.startsWith(u'@') && canBeChosen(layout, i, correct));
        const QString value = countsAsWritten ? chosen : resolver.valueOfChoice(chosen);
        const bool isRight = !value.isNull() && equalIgnoringCase(value, correct);
        const bool isReadNow = chosen.startsWith(u'@') && !value.isNull();
        const bool isValueStored = isReadNow || (isRight && isWorthOfOne(layout, resolver, value));
        enter(score, i, isValueStored ? value : chosen, isRight);
    }
    return score;
}

static std::optional<Score> scoreWidget(const Widget& widget, const QStringList& answersLocal)
{
    const auto answer = widget.displayObject ? widget.displayObject->answer() : std::nullopt;
    if (!answer)
        return std::nullopt;
    Score score;
    enter(score, 0, *answer, !answersLocal.isEmpty() && *answer == answersLocal[0]);
    return score;
}

// Beside buttons, such as one for a hint, boxes are joined where there is less than one value for each.
bool Activity::joinsInputs() const
{
    if (inputs.empty() || !dropTargets.empty() || answeringWidget() || level.answerPattern ||
        answerSplitPattern.isNull())
        return false;
    const bool hasButtonAnswers = std::ranges::any_of(
        layout.buttons, [](const Button* button) { return button->hasParameter("index"_name); });
    const auto values = size_t(piecesOfHash(m_question.data->answerHashLocal).size());
    return layout.buttons.empty() || (!hasButtonAnswers && values < inputs.size());
}

std::optional<Score> Activity::checkAnswers()
{
    ActivityData& data = *m_question.data;
    Resolver& resolver = m_question.resolver;
    if (joinsInputs())
        return scoreJoinedBoxes(*this, piecesOfHash(data.answerHashLocal).value(0));

    const QStringList correct = correctValues(level, data);
    if (Trace::isOn("answer_hash"))
        Trace::log("Activity.checkAnswers() - correct values = ", correct.join(u' '));
    if (const Widget* answered = answeringWidget())
        return scoreWidget(*answered, data.answersLocal);
    if (!dropTargets.empty())
        return scoreDropTargets(*this, data.answersLocal);
    if (!inputs.empty() && layout.buttons.empty())
        return scoreBoxes(inputs, correct);
    if (!inputs.empty())
        return scoreBoxesAndButtons(*this, correct, resolver);
    return scoreProvidedAnswers(layout, resolver, data.answersLocal);
}

} // namespace model
