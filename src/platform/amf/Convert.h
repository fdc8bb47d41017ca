#pragma once

#include "platform/amf/Value.h"

// How what is on the wire becomes the program's values, the same for AMF 0 and AMF 3.
namespace amf {

class Input;

// Numbers are int where they fit, otherwise double.
inline QVariant numberOf(qint32 number)
{
    return number;
}
inline QVariant numberOf(double number)
{
    return number;
}
inline QVariant numberOf(quint32 number)
{
    return number <= INT_MAX ? QVariant(int(number)) : QVariant(double(number));
}

// Null when the time lies outside what a date can hold.
QVariant dateOf(double milliseconds);

// A list; with named entries a map, in which the others stand under their index.
QVariant arrayOf(const QVariantMap& named, const QVariantList& items);

// A map by the text of the keys; where a key is itself an object, a list of maps of "key" and "value".
QVariant dictionaryOf(const QList<std::pair<QVariant, QVariant>>& entries);

// A map where there is no class, otherwise the record registered for it, or an Object.
QVariant objectOf(const QString& className, const QVariantMap& members, Input& input);

} // namespace amf
