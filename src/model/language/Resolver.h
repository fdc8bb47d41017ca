#pragma once

#include "model/language/SymbolTable.h"

#include <QStringList>

namespace model {

class Activity;
class PageLayout;
class QuestionState;
struct ActivityData;
struct ActivityLevel;

// When an expression is read: while the file is parsed, while the page is drawn, or while the student works.
enum class Mode { Parsing, Rendering, Executing };

// An item's display object and the part of it that a dotted name leads to; either may be missing.
struct ObjectAndField
{
    std::shared_ptr<DrawnObject> object;
    std::shared_ptr<DrawnObject> field;
};

// Turns the names and expressions of an activity file into names, texts and values. Nothing here fails: a
// name that stands for nothing stands for itself, and what leads nowhere ends after a bounded number of
// steps.
class Resolver
{
public:
    Resolver(QuestionState& question, const ActivityData& data);

    const int index;
    Activity* activity = nullptr;
    const ActivityLevel* levelWithPattern = nullptr; // the first one; levels without a pattern use its
    QStringList userAnswers;                         // null entries are not set
    QStringList providedAnswers;                     // likewise

    // The name under which a reference is stored: x[i] gives x[2] while i holds 2.
    QString resolveToName(const QString& expression);
    // The text with #{name} replaced, or in the mode Executing with #{@name} replaced. Null stays null.
    QString resolveVariableInterpolations(const QString& text, Mode mode);
    Value resolveToValue(const QString& expression);
    int resolveToIntValue(const QString& expression);
    double resolveToFloatValue(const QString& expression);
    // Whether a sign outside brackets and quotes divides the expression.
    static bool isCalculation(const QString& expression);
    // What an answer is worth: 7 for 3+4, and 3/4 for '3/4'. Its calculations are those of mathematics, with
    // fractions and with products before sums.
    Value worthOf(const QString& answer);
    // What the student chose is worth; null when that is no text.
    QString valueOfChoice(const QString& choice) { return worthOf(choice).text(); }
    // A page item, or a part of it by a dotted path; none when the page has no such item.
    std::optional<ObjectAndField> resolveToField(const QString& name, const PageLayout& layout);

    // Fills a provided answer; places outside 0 to 99 are traced and dropped.
    void provideAnswer(int position, const QString& answer);

private:
    class Step;
    struct Form;

    QString nameOfPlain(const QString& expression);
    std::optional<QString> replaceIndex(const QString& text);
    Value valueOf(const QString& name);
    Value storedOrItem(const QString& reference);
    Value followName(const QString& expression);
    Value entryOf(const char* listName, const QStringList& list, const QString& index);
    Value givenAnswer(const char* listName, const QStringList& answers, const QString& position);
    const QStringList& correctInputs();

    // The forms of expressions; each takes the groups of its pattern.
    static const std::vector<Form>& forms();
    static const Form* formOf(const QString& expression, QStringList& captures); // null for a name
    Value replaceIn(const QStringList& captures);
    Value correctInput(const QStringList& captures);
    Value quoted(const QStringList& captures);
    Value dataAt(const QStringList& captures);
    Value textAt(const QStringList& captures);
    Value speechAt(const QStringList& captures);
    Value questionAt(const QStringList& captures);
    Value answerAt(const QStringList& captures);
    Value userAnswerAt(const QStringList& captures);
    Value providedAnswerAt(const QStringList& captures);
    Value calculate(const QStringList& captures);
    Value calculateAsInMathematics(const QString& calculation);
    Value lengthOf(const QStringList& captures);
    Value element(const QStringList& captures);
    Value indexed(const QStringList& captures);

    QuestionState& m_question;
    // The lists as they were at the start: marking may replace those of the question's data later.
    const QString m_answerHash;
    const QStringList m_data, m_speech, m_text, m_answersLocal, m_questions;
    QHash<const ActivityLevel*, QStringList> m_correctInputs;
    bool m_readsChoice = false;
    int m_depth = 0;
    int m_replacements = 0;
    qint64 m_readLength = 0;
};

} // namespace model
