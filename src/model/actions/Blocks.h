#pragma once

#include "model/actions/BaseAction.h"

#include <QStringList>

namespace model {

class Parser;
class QuestionState;

// A line inside a block: it is handled anew each time the block runs, in the state of that moment.
class PendingStep : public BaseAction
{
public:
    using Handler = void (*)(Parser& parser, const QStringList& captures);

    PendingStep(Parser& parser, Handler handler, const QStringList& captures);
    void execute() override;
    bool onlyLeadsToActions() const override { return true; }
    QString name() const override { return QStringLiteral("PendingStep"); }
    QString toText() const override { return m_captures.value(0); }

private:
    Parser& m_parser;
    Handler m_handler;
    QStringList m_captures;
};

// A block of items that run in order. As it stands it is the outermost block of a file, which never runs.
class ExecutionScope : public BaseAction
{
public:
    explicit ExecutionScope(QuestionState& question)
        : m_question(question)
    {
    }

    virtual void addStep(const std::shared_ptr<BaseAction>& item) { m_sequence.push_back(item); }
    // False where the block has no other branch.
    virtual bool switchToElse() { return false; }
    void execute() override { run(m_sequence); }
    bool onlyLeadsToActions() const override { return true; }
    QString name() const override { return QStringLiteral("GlobalScope"); }

protected:
    // Actions are remembered for undo while a support step is shown.
    void run(const ActionList& items);

    QuestionState& m_question;
    ActionList m_sequence;
};

// Groups in parentheses first, then "||", then "&&", then comparisons of two values.
bool isTrue(QuestionState& question, const QString& condition);
// One comparison. Its values are taken as they stand, whatever characters are in them.
bool isTrue(QuestionState& question, const QString& left, const QString& comparison, const QString& right);

// if CONDITION … else … end
class CompoundIfStatement : public ExecutionScope
{
public:
    CompoundIfStatement(QuestionState& question, const QString& condition);
    void addStep(const std::shared_ptr<BaseAction>& item) override;
    bool switchToElse() override;
    void execute() override;
    QString name() const override { return QStringLiteral("CompoundIfStatement"); }
    QString toText() const override;

protected:
    virtual bool holds() { return isTrue(m_question, m_condition); }

private:
    QString m_condition;
    ActionList m_elseSequence;
    bool m_inElse = false;
};

// An "if" of which the parts are known already; no line of a file gives one.
class IfStatement : public CompoundIfStatement
{
public:
    IfStatement(QuestionState& question, const QString& left, const QString& comparison, const QString& right)
        : CompoundIfStatement(question, left + u' ' + comparison + u' ' + right)
        , m_left(left)
        , m_comparison(comparison)
        , m_right(right)
    {
    }
    QString name() const override { return QStringLiteral("IfStatement"); }

protected:
    bool holds() override { return isTrue(m_question, m_left, m_comparison, m_right); }

private:
    QString m_left;
    QString m_comparison;
    QString m_right;
};

// for VARIABLE in COLLECTION … end
class ForLoop : public ExecutionScope
{
public:
    ForLoop(QuestionState& question, const QString& variable, const QString& collection);
    void execute() override;
    QString name() const override { return QStringLiteral("ForLoop"); }
    QString toText() const override;

private:
    void runOver(const QString& first, const QString& last, bool inclusive);

    QString m_variable;
    QString m_collection;
};

// The lines of a function, kept as they were written.
struct Subroutine
{
    QString name;
    QStringList lines;
    int scopeLevel = 1;

    void add(const QString& line);
    bool isComplete() const { return scopeLevel == 0; }
};

} // namespace model
