/*
 * Shapes the parts that a reader has decoded into lists, maps, dates and records, so that the
 * results take the same form whichever reader calls.
 */
#include "platform/amf/Convert.h"

#include "platform/amf/Input.h"
#include "platform/amf/Record.h"

namespace amf {

QVariant dateOf(double milliseconds)
{
    const double latest = 8.64e15;
    // The check stands before the cast, as casting a double beyond the range of qint64 is
    // undefined.
    if (!(qAbs(milliseconds) <= latest)) // also not a number
        return null();
    return QDateTime::fromMSecsSinceEpoch(qint64(milliseconds), Qt::UTC);
}

QVariant arrayOf(const QVariantMap& named, const QVariantList& items)
{
    if (named.isEmpty())
        return items;
    QVariantMap result = named;
    // Item 0 goes in under "0" and replaces a named entry of that name.
    for (qsizetype index = 0; index < items.size(); ++index)
        result.insert(QString::number(index), items.at(index));
    return result;
}

static bool isPlain(const QVariant& key)
{
    switch (key.typeId()) {
    case QMetaType::Int:
    case QMetaType::Double:
    case QMetaType::Bool:
    case QMetaType::QString:
        return true;
    default:
        return false;
    }
}

QVariant dictionaryOf(const QList<std::pair<QVariant, QVariant>>& entries)
{
    QVariantMap map;
    QVariantList pairs;
    for (const auto& [key, value] : entries) {
        if (isPlain(key))
            map.insert(key.toString(), value);
        // The pairs are collected even for plain keys, as a later key may be an object. Int 1 and
        // text "1" share one place in the map, where the later value stays.
        pairs.append(QVariantMap{{"key", key}, {"value", value}});
    }
    // No entries give an empty map.
    const bool allPlain =
        std::all_of(entries.begin(), entries.end(), [](const auto& entry) { return isPlain(entry.first); });
    return allPlain ? QVariant(map) : QVariant(pairs);
}

QVariant objectOf(const QString& className, const QVariantMap& members, Input& input)
{
    if (className.isEmpty())
        return members;
    const RecordPointer record = makeRecord(className);
    for (auto member = members.begin(); member != members.end(); ++member) {
        // Typed lists are copied, so one list shared by many records counts each time.
        input.countValues(toList(*member).size());
        if (!input.ok())
            return {};
        record->setMember(member.key(), *member);
    }
    return QVariant::fromValue(record);
}

} // namespace amf
