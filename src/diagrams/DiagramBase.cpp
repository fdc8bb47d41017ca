/*
 * Hosts a diagram whose kind is picked by the "diagram" property, and forwards answers and
 * submission to it. An unknown kind leaves a widget that draws nothing, answers with an empty
 * string and never blocks submission.
 */
#include "diagrams/DiagramBase.h"

#include "diagrams/DiagramSubType.h"
#include "diagrams/Diagrams.h"
#include "model/language/Trace.h"

namespace diagrams {

DiagramBase::DiagramBase(const render::WidgetSource& source)
    : WidgetBase(source)
{
}

DiagramBase::~DiagramBase() = default;

void DiagramBase::initialise()
{
    WidgetBase::initialise();
    if (m_key.isEmpty())
        model::Trace::log("Error with diagram on `DiagramBase` widget: there is no name of a diagram");
    m_subType = makeSubType(m_key, *this);
    if (!m_subType)
        return;
    // Comes before the drawing, because calls such as setTypeOfGraph set what initialise reads.
    callSubTypes();
    m_subType->initialise();
    if (m_isReview)
        m_subType->showGivenAnswer(m_storedAnswer);
}

render::SubType* DiagramBase::subType() const
{
    return m_subType.get();
}

std::optional<QString> DiagramBase::getAnswer() const
{
    return m_subType ? m_subType->getAnswer() : QString("");
}

bool DiagramBase::okToSubmit() const
{
    return !m_subType || m_subType->okToSubmit();
}

void DiagramBase::setUserAnswer(const std::optional<QString>& answers)
{
    m_isReview = answers.has_value();
    // Without an answer the previous one stays stored; only the review flag is dropped.
    m_storedAnswer = answers.value_or(m_storedAnswer);
}

const display::PropertyTable& DiagramBase::properties() const
{
    static const auto table =
        display::PropertyTable(WidgetBase::baseProperties()).field("diagram", &DiagramBase::m_key);
    return table;
}

} // namespace diagrams
