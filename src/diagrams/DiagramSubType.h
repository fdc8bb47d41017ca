#pragma once

#include "diagrams/DiagramBase.h"
#include "widgets/parts/Parameters.h"
#include "widgets/parts/Parts.h"

namespace diagrams {

using display::DisplayObject;
using widgets::Texts;

// The base of all kinds of diagrams: what they draw with, and the answer of those that are only looked at.
// Whatever the question's data or the activity's pictures lack is left out.
class DiagramSubType : public QObject, public render::SubType
{
public:
    explicit DiagramSubType(DiagramBase& widget);

    // Draws into the empty widget. Calls that files have made by name come before.
    virtual void initialise() = 0;
    // None holds the submission back.
    virtual std::optional<QString> getAnswer() const { return QString(""); }
    virtual bool okToSubmit() { return true; }
    // Chooses what was chosen when this answer was given.
    virtual void showGivenAnswer(const QString& answer) { Q_UNUSED(answer) }

protected:
    DiagramBase& widget() const { return m_widget; }
    const render::WidgetModel& model() const { return m_widget.model(); }
    // The question's data, numbered from 0.
    QString data(int place) const { return model().data.value(place); }
    Texts list(int place) const { return Texts(data(place)); }
    double number(int place) const { return list(place).number(0); }

    // A picture of the activity, an empty object when it has none of that name.
    DisplayObject& addPicture(DisplayObject& holder, const QString& name, QPointF position = {}) const;
    // Turned about its left edge, that many points below its top.
    DisplayObject& addTurned(DisplayObject& holder, const QString& name, QPointF position, double degrees,
                             double middle = 0) const;
    // The halves of the axes, which the activity has as pictures numbered from the first on.
    void addHalfAxes(DisplayObject& holder, int first, QPointF origin) const;

    struct Stroke
    {
        double thickness = 2;
        QColor colour = Qt::red;
        QList<double> dashes = {};
    };
    // With the activity's arrowheads at its ends, which are those of a line from left to right.
    DisplayObject& addArrowedLine(DisplayObject& holder, const QLineF& line, const Stroke& stroke,
                                  const QString& startHead, const QString& endHead, double middle = 0) const;

    // One tick or cross at a time.
    void showVerdict(bool isRight, const QRectF& box);

private:
    DiagramBase& m_widget;
    QPointer<DisplayObject> m_verdict;
};

// The text fields in a picture; activities may lack some.
void write(const DisplayObject& picture, const QString& field, const QString& text);
void writeHtml(const DisplayObject& picture, const QString& field, const QString& html);

} // namespace diagrams
