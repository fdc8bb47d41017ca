/*
 * Converts a value to JSON recursively: records and maps become objects, lists and collections
 * become arrays, and everything else is left to Qt's conversion.
 */
#include "app/communication/Json.h"

#include "platform/amf/Record.h"

#include <QJsonArray>
#include <QJsonObject>

namespace app {

QJsonValue jsonOf(const QVariant& value)
{
    // For a value of another type this gives an empty pointer, so the fetch is the type test too.
    if (const auto record = value.value<amf::RecordPointer>()) {
        QJsonObject object;
        for (const QString& name : record->memberNames())
            object.insert(name, jsonOf(record->member(name)));
        return object;
    }
    if (value.typeId() == QMetaType::QVariantMap) {
        QJsonObject object;
        const QVariantMap members = value.toMap();
        for (auto member = members.begin(); member != members.end(); ++member)
            object.insert(member.key(), jsonOf(*member));
        return object;
    }
    // Items are converted one by one here because Qt's conversion does not know the record type
    // and would lose the members of a record inside a list.
    if (value.typeId() == QMetaType::QVariantList ||
        value.metaType() == QMetaType::fromType<amf::Collection>()) {
        QJsonArray array;
        for (const QVariant& item : amf::toList(value))
            array.append(jsonOf(item));
        return array;
    }
    return QJsonValue::fromVariant(value);
}

} // namespace app
