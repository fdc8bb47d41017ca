#pragma once

#include "model/page/Score.h"
#include "platform/values/Result.h"

#include <optional>

namespace model {

class SymbolTable;

// A press on a page, and what the student had answered by then.
struct Press
{
    int place; // among PageLayout::pressables(); -1 is the submission
    QStringList typed = {};
    QStringList provided = {};
};

// What the student did on the page of a question, and how the answer was marked.
struct GivenAnswer
{
    std::vector<Press> presses;
    Score score;
};

// The data of one question, as its question file gives it.
struct ActivityData
{
    int activityID = 0;
    QString guid;
    QString questionHash;
    int level = 1;
    int select = 0;
    int subtype = 1;
    int supportSteps = 0;
    QString answerHashEnglish;
    QString answerHashLocal;
    QString questionSoundFile, answerSoundFile, visualSoundFile;
    QStringList questions;
    QStringList answersEnglish;
    QStringList answersLocal; // marking may replace them with the parts of the answer hash
    QStringList data;
    QStringList text;
    QStringList speech;

    // Kept for the summary, once the question is answered.
    std::optional<GivenAnswer> givenAnswer;

    // Texts, answers and data can have names of their own: with a symbol table they are variables there.
    static Result<ActivityData> fromXml(const QByteArray& questionFile, SymbolTable* symbols = nullptr);

    // Puts the answers of the file back, so that each parse starts from them.
    void restoreAnswersLocal() { answersLocal = m_answersAsRead.value_or(answersLocal); }

    // All that a question asks and says, for people who check questions.
    QString toText() const;

private:
    void take(const QString& element, const QString& value);
    // The list that collects these elements; none for those that stand alone.
    QStringList* listFor(const QString& element);

    std::optional<QStringList> m_answersAsRead;
};

} // namespace model
