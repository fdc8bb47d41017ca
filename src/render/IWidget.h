#pragma once

#include <QString>
#include <optional>

namespace render {

// The contract of every question widget, which is a display component as well. A page gives it its
// properties, position, size and answers, puts it in its place and then calls initialise(); pages may share
// one widget, so all of this can come again. Its public operations and properties, as far as its table names
// them, are words of the activity files.
class IWidget
{
public:
    virtual ~IWidget() = default;

    // Builds or rebuilds the content.
    virtual void initialise() = 0;
    // None while the student has not answered.
    virtual std::optional<QString> getAnswer() const = 0;
    // Shows the right answer.
    virtual void setCorrectAnswer(const QString& answer) = 0;
    // The given answers, joined by commas, for a page that is shown again; none on a live page.
    virtual void setUserAnswer(const std::optional<QString>& answers) = 0;
    // Whether the answer may be submitted as it stands.
    virtual bool okToSubmit() const = 0;
};

} // namespace render
