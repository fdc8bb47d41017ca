/*
 * Sorts the items of a page by what they tell about an answer, and picks those that a score brings
 * out. While the page is built, take() enters items under a number or under a key of position and
 * text; after marking, shownFor() looks up the same keys, so both must build them through
 * answerKey(). The lists hold plain pointers to items of the page and own nothing.
 */
#include "render/renderers/Annunciators.h"

#include "model/language/Resolver.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"

namespace render {

using model::DisplayItem;
using model::operator""_name;
using model::Score;

// Positions count from 1 here: the second answer "7" has the key "[answer 2] 7".
static QString answerKey(int position, const QString& answer)
{
    return "[answer " + QString::number(position) + "] " + answer;
}

bool Annunciators::take(DisplayItem& item, const QString& parameter, const QString& written,
                        const model::Value& worth)
{
    if (parameter != "correct" && parameter != "incorrect" && parameter != "answer")
        return false;
    // True although nothing is entered: the parameter was one of the three, it just has no worth.
    if (worth.isNone())
        return true;
    const QString text = worth.toText();
    if (parameter == "answer") {
        // Without an "index" the item speaks for the first answer.
        const int position = item.intParameter("index"_name, 1);
        m_answers[answerKey(position, written)].append(&item);
        m_worths[answerKey(position, text)].append(&item);
        // Names, such as data[1] or @right, are as good as what they stand for.
        if (written != text && !model::Resolver::isCalculation(written))
            m_answers[answerKey(position, text)].append(&item);
    } else {
        // What is no number counts as 0, for any answer.
        const int number = numbers::toInt32(numbers::fromText(text));
        (parameter == "correct" ? m_correct : m_incorrect)[number].append(&item);
    }
    if (model::Trace::isOn("annunciators"))
        model::Trace::log("FlexQuestionRenderer - ", parameter, " = ", text, " registered for ",
                          item.toText());
    return true;
}

// An item with an "index" belongs to that answer only.
static QList<DisplayItem*> relevant(const QList<DisplayItem*>& items, const Score& score)
{
    QList<DisplayItem*> found;
    for (DisplayItem* item : items) {
        // An "index" lets an item through just when its position is among the wrong answers.
        if (!item->hasParameter("index"_name) || score.wrongAnswers.contains(item->answerPosition()))
            found.append(item);
    }
    return found;
}

QList<DisplayItem*> Annunciators::shownFor(const Score& score, const QStringList& answers,
                                           const QStringList& answersLocal) const
{
    if (score.correct()) {
        QList<DisplayItem*> items = relevant(m_correct.value(0), score);
        const QString first = answers.value(0);
        const int number = first.toInt();
        // toInt() gives 0 for what is no number, so the text is compared again: "3" passes, "03"
        // and "abc" do not.
        if (QString::number(number) == first)
            items += m_correct.value(number);
        return items;
    }
    QList<DisplayItem*> items = relevant(m_incorrect.value(0), score);
    // Wrong answers count from 0, the numbers in the activity file from 1: wrong answer 0 brings
    // out what is marked incorrect="1". Number 0 was taken above, for any wrong answer.
    for (const int wrong : score.wrongAnswers)
        items += relevant(m_incorrect.value(wrong + 1), score);
    for (int i = 0; i < answersLocal.size(); ++i) {
        const QString key = answerKey(i + 1, answersLocal[i]);
        items += relevant(m_answers.value(key, m_worths.value(key)), score);
    }
    return items;
}

} // namespace render
