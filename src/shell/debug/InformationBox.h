#pragma once

#include "platform/controls/Button.h"
#include "platform/controls/TextInput.h"
#include "platform/display/Group.h"

class QPlainTextEdit;

namespace shell {

// Shows a long text to be read and searched: each letter that is typed selects the first match so far.
class InformationBox : public display::Group
{
    Q_OBJECT

public:
    InformationBox();

    void setText(const QString& text);
    void search(const QString& text);
    QString selectedText() const;

signals:
    void clear();
    // Nobody takes reports yet.
    void report();

private:
    QPlainTextEdit* m_text; // belongs to its place in the scene
    display::Group m_tools;
    controls::TextInput m_search;
    controls::Button m_clear;
    controls::Button m_report;
};

} // namespace shell
