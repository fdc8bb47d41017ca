#pragma once

#include "platform/display/Component.h"

namespace render {

// The base of every question widget. A page gives it its properties, position, size and answers, puts it in
// its place and then calls initialise(); pages may share one widget, so all of this can come again.
//
// A widget provides what it needs of the operations below, and a property table, properties(): its names are
// words of the activity files. Setters take the plain types of display::readAs, or Flag for a text that must
// be "true"; what a page calls by name (tween keys "call_NAME") is an operation of the table.
class IWidget : public display::Component
{
    Q_OBJECT

public:
    // Builds or rebuilds the content.
    virtual void initialise() {}
    // None while the student has not answered, and always for a widget that takes no answer.
    virtual std::optional<QString> getAnswer() const { return std::nullopt; }
    // Shows the right answer.
    virtual void setCorrectAnswer(const QString& answer) { Q_UNUSED(answer) }
    // The given answers, joined by commas, for a page that is shown again; none on a live page.
    virtual void setUserAnswer(const std::optional<QString>& answers) { Q_UNUSED(answers) }
    // Whether the answer may be submitted as it stands.
    virtual bool okToSubmit() const { return true; }

    // Scripts may empty any widget, and call what shows answers.
    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

private:
    void showUserAnswer(const QString& answers) { setUserAnswer(answers); }
};

} // namespace render
