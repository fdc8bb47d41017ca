#pragma once

#include "platform/values/Result.h"

#include <QList>
#include <QString>

#include <utility>

namespace formula {

// One node of a formula's document: an element, or a text when it has no name. Entity references other than
// the five of XML stay in the texts literally; texts of blanks alone are gone, the others trimmed.
struct Node
{
    QString name; // without a prefix
    QString text;
    QList<std::pair<QString, QString>> attributes;
    QList<Node> children;

    bool isElement() const { return !name.isEmpty(); }
    // The value of an attribute, or null where it is absent.
    const QString* attribute(QLatin1StringView attributeName) const;
    // The texts of this node and all below it.
    QString fullText() const;
};

// Reads a whole document. Refuses declarations of entities, nesting beyond 200 and very long texts.
Result<Node> readDocument(const QString& xml);

} // namespace formula
