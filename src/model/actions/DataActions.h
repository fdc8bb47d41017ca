#pragma once

#include "model/actions/BaseAction.h"
#include "model/language/Value.h"

namespace model {

class Activity;
class PageLayout;
class Parser;

// NAME = VALUE, worked out each time it runs.
class AssignmentAction : public BaseAction
{
public:
    AssignmentAction(Parser& parser, const QString& variable, const QString& value);
    void execute() override;
    void undo() override;
    QString name() const override { return QStringLiteral("AssignmentAction"); }
    QString toText() const override { return name() + u' ' + m_variable + QStringLiteral(" = ") + m_value; }

private:
    Parser& m_parser;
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
    TraceAction(Parser& parser, const QString& text);
    void execute() override;
    void undo() override {}
    QString name() const override { return QStringLiteral("TraceAction"); }

private:
    Parser& m_parser;
    QString m_text;
};

class DumpSymbolsAction : public BaseAction
{
public:
    explicit DumpSymbolsAction(Parser& parser)
        : m_parser(parser)
    {
    }
    void execute() override;
    QString name() const override { return QStringLiteral("DumpSymbolsAction"); }

private:
    Parser& m_parser;
};

// answer N is VALUE: gives an answer that stands in no answer box.
class AnswerAction : public BaseAction
{
public:
    AnswerAction(Parser& parser, PageLayout& layout, int position, const QString& value);
    void execute() override;
    void undo() override;
    QString name() const override { return QStringLiteral("AnswerAction"); }
    QString toText() const override;

private:
    Value answer() const;

    Parser& m_parser;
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
