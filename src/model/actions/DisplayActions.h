#pragma once

#include "model/page/DisplayItem.h"

namespace model {

class PageLayout;
class QuestionState;

// Base of the actions that change one page item, found by its name when they run.
class DisplayAction : public BaseAction
{
public:
    DisplayAction(QuestionState& question, PageLayout& layout, const QString& itemName);
    QString toText() const override { return name() + u' ' + m_itemName; }

protected:
    // The drawn item under the name; none, with a trace, when there is no such item or the page is not drawn.
    DrawnObject* find(const QString& itemName, const char* moment) const;
    DrawnObject* findResolved(const char* moment) const;

    QuestionState& m_question;
    PageLayout& m_layout;
    QString m_itemName;
};

// Offsets with a sign are added, others set the position.
class MoveAction : public DisplayAction
{
public:
    MoveAction(QuestionState& question, PageLayout& layout, const QString& itemName, const QString& newX,
               const QString& newY);
    void execute() override;
    void undo() override;
    QString name() const override { return QStringLiteral("MoveAction"); }
    QString toText() const override;

private:
    QString m_x, m_y;
};

class ScaleAction : public DisplayAction
{
public:
    ScaleAction(QuestionState& question, PageLayout& layout, const QString& itemName, double factor);
    void execute() override;
    void undo() override;
    QString name() const override { return QStringLiteral("ScaleAction"); }

private:
    double m_factor;
};

class HideAction : public DisplayAction
{
public:
    using DisplayAction::DisplayAction;
    void execute() override;
    void undo() override;
    bool onlyShowsOrHides() const override { return true; }
    QString name() const override { return QStringLiteral("HideAction"); }
};

// Keeps the name that it worked out the first time.
class ShowAction : public DisplayAction
{
public:
    using DisplayAction::DisplayAction;
    void execute() override;
    void undo() override;
    const DrawnObject* broughtOut() const override { return findResolved("broughtOut"); }
    bool onlyShowsOrHides() const override { return true; }
    QString name() const override { return QStringLiteral("ShowAction"); }
};

// Gives the frame of a group the highlight style.
class HighlightAction : public DisplayAction
{
public:
    using DisplayAction::DisplayAction;
    void execute() override;
    QString name() const override { return QStringLiteral("HighlightAction"); }
};

// Calls an operation of a widget without an argument; no line of a file gives one.
class WidgetMethodCallAction : public DisplayAction
{
public:
    WidgetMethodCallAction(QuestionState& question, PageLayout& layout, const QString& itemName,
                           const QString& method);
    void execute() override;
    QString name() const override { return QStringLiteral("WidgetMethodCallAction"); }

private:
    QString m_method;
};

// A text that a support step shows in its speech bubble.
class SpeechAction : public BaseAction
{
public:
    SpeechAction(QuestionState& question, int speechIndex);
    void execute() override;
    void undo() override;
    QString name() const override { return QStringLiteral("SpeechAction"); }

    const int index;
    const QString text; // null when the question has no such text
};

// Made by the renderer for its read-aloud buttons.
class PlayAudioAction : public BaseAction
{
public:
    PlayAudioAction(QuestionState& question, const QString& text);
    void execute() override;
    QString name() const override { return QStringLiteral("PlayAudioAction"); }

private:
    QuestionState& m_question;
    QString m_text;
};

} // namespace model
