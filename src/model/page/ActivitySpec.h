#pragma once

#include "model/page/Activity.h"
#include "platform/values/Pattern.h"

namespace model {

// A worked explanation in steps, with a page of its own.
struct Support
{
    Support(QuestionState& question, bool isEnabled)
        : layout(question, QStringLiteral("Support"))
        , enabled(isEnabled)
    {
    }

    PageLayout layout;
    std::vector<SupportStep*> steps;
    bool enabled;

    QString toText() const;
};

struct QuestionSubtype
{
    int subtype;
    Activity* activity;
    Support* support = nullptr;

    bool hasSupport() const { return support && support->enabled; }
    QString toText() const;
};

// One level of difficulty.
struct ActivityLevel
{
    int level = 0;
    QMap<int, QuestionSubtype*> questionTypes;
    std::optional<values::Pattern> answerPattern; // splits the answer hash into the correct inputs
    std::optional<QList<int>> answerOrder;
    QStringList pronumerals; // the letters that the keypad offers

    // The correct inputs in an answer hash; none when the level has no pattern or the hash does not fit it.
    std::optional<QStringList> splitAnswerHash(const QString& hash) const;
    QString toText() const;
};

// An activity file, read with the data of one question.
struct ActivitySpec
{
    int activityID = 0;
    QMap<int, ActivityLevel*> levels;
    QMap<int, int> clones;

    // The level, or the one it duplicates; none when neither exists.
    ActivityLevel* getLevel(int number) const;
    bool isValidLevelAndSubtype(int level, int subtype) const { return find(level, subtype); }
    bool hasSupportForLevelAndSubtype(int level, int subtype) const;
    QString toText() const;

private:
    const QuestionSubtype* find(int level, int subtype) const;
};

} // namespace model
