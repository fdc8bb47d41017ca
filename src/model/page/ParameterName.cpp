/*
 * Keeps the texts of constructed names in a set made on first use, which globals of other files
 * may need early.
 */
#include "model/page/ParameterName.h"

#include <QSet>

namespace model {

static QSet<QString>& knownNames()
{
    static QSet<QString> names;
    return names;
}

ParameterName::ParameterName(const QString& text)
    : m_text(text)
{
    knownNames().insert(m_text);
}

bool ParameterName::isKnown(const QString& name)
{
    return knownNames().contains(name);
}

} // namespace model
