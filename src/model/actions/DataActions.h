#pragma once

#include "model/actions/BaseAction.h"
#include "model/language/Value.h"

namespace model {

class Activity;
class PageLayout;
class QuestionState;

// NAME = VALUE, worked out each time it runs.
class AssignmentAction : public BaseAction
{
public:
    AssignmentAction(QuestionState& question, const QString& variable, const QString& value);
    void execute() override;
    void undo() override;
    bool isCount() const override;
    QString name() const override { return QStringLiteral("AssignmentAction"); }
    QString toText() const override { return name() + u' ' + m_variable + QStringLiteral(" = ") + m_value; }

private:
    QuestionState& m_question;
    QString m_variable;
    QString m_value;
};

// Runs the page's initialisation again.
class ReinitialiseAction : public BaseAction
{
public:
    explicit ReinitialiseAction(Activity& activity)
        : m_activity(activity)
    {
    }
    void execute() override;
    void undo() override {}
    QString name() const override { return QStringLiteral("ReinitialiseAction"); }

private:
    Activity& m_activity;
};

// A message of the file's author to the trace.
class TraceAction : public BaseAction
{
public:
    TraceAction(QuestionState& question, const QString& text);
    void execute() override;
    void undo() override {}
    QString name() const override { return QStringLiteral("TraceAction"); }

private:
    QuestionState& m_question;
    QString m_text;
};

class DumpSymbolsAction : public BaseAction
{
public:
    explicit DumpSymbolsAction(QuestionState& question)
        : m_question(question)
    {
    }
    void execute() override;
    QString name() const override { return QStringLiteral("DumpSymbolsAction"); }

private:
    QuestionState& m_question;
};

// answer N is VALUE: gives an answer that stands in no answer box.
class AnswerAction : public BaseAction
{
public:
    AnswerAction(QuestionState& question, PageLayout& layout, int position, const QString& value);
    void execute() override;
    void undo() override;
    int position() const { return m_position; }
    // What it answers as things stand; null where "@" says that only a press can tell.
    QString text() const;
    bool isCount() const override { return m_value.contains(QStringLiteral("providedAnswer")); }
    QString name() const override { return QStringLiteral("AnswerAction"); }
    QString toText() const override;

private:
    Value answer() const;

    QuestionState& m_question;
    PageLayout& m_layout;
    int m_position;
    QString m_value;
};

// Joins what lies on the drop targets.
class CollectAnswersAction : public BaseAction
{
public:
    explicit CollectAnswersAction(Activity& activity)
        : m_activity(activity)
    {
    }
    void execute() override;
    QString name() const override { return QStringLiteral("CollectAnswersAction"); }

private:
    Activity& m_activity;
};

} // namespace model
