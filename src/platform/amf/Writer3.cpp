/*
 * Turns a variant into AMF 3 bytes: value() picks the type, and the method for that type appends a
 * marker and then the content, calling value() again for nested values. Texts, class descriptions
 * and objects are numbered in the order in which they go out, and a repeated one is written as its
 * number. A reader counts in the same way, so each step that takes a number must happen in exactly
 * this order.
 */
#include "platform/amf/Writer3.h"

#include <QtEndian>
#include <cmath>

namespace amf {

// The class under which other codecs know lists. Older files have another name for it, and are read too.
static const QString ListClass = QStringLiteral("flex.messaging.io.ArrayCollection");

static constexpr quint32 Externalizable = 4;
static constexpr quint32 Dynamic = 8;

void Writer3::value(const QVariant& value)
{
    if (isNone(value))
        return marker(value.isValid() ? Marker3::Null : Marker3::Undefined);
    // These types are compared by metatype because their ids are given at run time and cannot be
    // case labels.
    if (value.metaType() == QMetaType::fromType<RecordPointer>())
        return record(value.value<RecordPointer>());
    if (value.metaType() == QMetaType::fromType<Collection>())
        return collection(value.value<Collection>().items);
    if (value.metaType() == QMetaType::fromType<Dictionary>())
        return dictionary(value.value<Dictionary>().entries);

    switch (value.typeId()) {
    case QMetaType::Bool:
        return marker(value.toBool() ? Marker3::True : Marker3::False);
    case QMetaType::Int:
        return integer(value.toInt());
    case QMetaType::QDateTime:
        return date(value.toDateTime());
    case QMetaType::QByteArray:
        return bytes(value.toByteArray());
    case QMetaType::QVariantList:
    case QMetaType::QStringList:
        return list(value.toList());
    case QMetaType::QVariantMap:
        return map(value.toMap());
    case QMetaType::QString:
        marker(Marker3::String);
        return text(value.toString());
    default:
        break;
    }
    Q_ASSERT_X(value.canConvert<double>(), "Writer3", "a value that AMF does not know");
    number(value.toDouble());
}

// An integer has 29 bits in two's complement, from -268435456 to 268435455; what lies outside goes
// out as a double. -1 is masked to 0x1FFFFFFF.
void Writer3::integer(int number)
{
    const int limit = 1 << 28;
    if (number < -limit || number >= limit)
        return this->number(number);
    marker(Marker3::Integer);
    u29(quint32(number) & 0x1FFFFFFF);
}

void Writer3::number(double number)
{
    marker(Marker3::Double);
    real(number);
}

void Writer3::date(const QDateTime& date)
{
    if (!date.isValid())
        return marker(Marker3::Null);
    marker(Marker3::Date);
    // A date takes an object number although it is not remembered for reuse; without the count,
    // later references would point to the wrong object.
    ++m_objectCount;
    // The lowest bit 1 says that the content follows; 0 would make it a reference.
    u29(1);
    real(double(date.toMSecsSinceEpoch()));
}

void Writer3::bytes(const QByteArray& bytes)
{
    marker(Marker3::ByteArray);
    ++m_objectCount;
    u29(quint32(bytes.size()) << 1 | 1);
    m_output.append(bytes);
}

void Writer3::list(const QVariantList& items)
{
    marker(Marker3::Array);
    // Copies of a list share their data, so its address serves as identity. An empty list has no
    // such address and is written out again. A QStringList was converted to a new list on the way,
    // so it is not recognized either.
    if (wasWritten(items.isEmpty() ? nullptr : items.constData(), items))
        return;
    u29(quint32(items.size()) << 1 | 1);
    text({}); // no named entries
    for (const QVariant& item : items)
        value(item);
}

void Writer3::collection(const QVariantList& items)
{
    marker(Marker3::Object);
    // The collection takes its number before the list inside it takes the next, as a reader meets
    // them in that order.
    ++m_objectCount;
    classHead(ListClass, {}, Externalizable);
    list(items);
}

void Writer3::map(const QVariantMap& members)
{
    marker(Marker3::Object);
    // The address of the first value stands for the shared data of the map.
    if (wasWritten(members.isEmpty() ? nullptr : &*members.constBegin(), members))
        return;
    classHead({}, {}, Dynamic);
    for (auto member = members.begin(); member != members.end(); ++member) {
        // An empty name would end the object, so such an entry cannot be written.
        if (member.key().isEmpty())
            continue;
        text(member.key());
        value(*member);
    }
    text({});
}

void Writer3::dictionary(const QVariantMap& entries)
{
    marker(Marker3::Dictionary);
    ++m_objectCount;
    // The number of entries comes first, so unlike in map() an empty key does no harm.
    u29(quint32(entries.size()) << 1 | 1);
    m_output.append('\0'); // its keys are not weak
    for (auto entry = entries.begin(); entry != entries.end(); ++entry) {
        value(entry.key());
        value(*entry);
    }
}

void Writer3::record(const RecordPointer& record)
{
    if (!record)
        return marker(Marker3::Null);
    marker(Marker3::Object);
    // The record is numbered before its members are written, so a record that holds itself ends in
    // a reference instead of endless recursion.
    if (wasWritten(record.get(), QVariant::fromValue(record)))
        return;
    // One list of names serves both the head and the values, which are matched by position alone.
    const QStringList names = record->memberNames();
    classHead(record->alias(), names, 0);
    for (const QString& name : names)
        value(record->member(name));
}

void Writer3::u29(quint32 number)
{
    Q_ASSERT(number < 1u << 29);
    // Four bytes carry 7, 7, 7 and 8 bits, hence the shifts by 22, 15 and 8. The cast to char
    // drops the higher bits, and 0x80 says that more follows: 2097152 gives 80 C0 80 00.
    if (number >= 1 << 21) {
        m_output.append(char(0x80 | number >> 22));
        m_output.append(char(0x80 | number >> 15));
        m_output.append(char(0x80 | number >> 8));
        m_output.append(char(number));
        return;
    }
    // Shorter forms carry 7 bits in a byte: 300 gives 82 2C, as 2 * 128 + 44.
    if (number >= 1 << 14)
        m_output.append(char(0x80 | number >> 14));
    if (number >= 1 << 7)
        m_output.append(char(0x80 | number >> 7));
    m_output.append(char(number & 0x7F));
}

void Writer3::real(double number)
{
    char buffer[sizeof number];
    qToBigEndian(number, buffer);
    m_output.append(buffer, sizeof buffer);
}

void Writer3::text(const QString& text)
{
    // The empty text has a fixed form and takes no number in the table.
    if (text.isEmpty())
        return u29(1);
    if (const auto known = m_texts.constFind(text); known != m_texts.constEnd())
        return u29(*known << 1);
    // The size before the insertion is the new number, so the first text is 0.
    m_texts.insert(text, quint32(m_texts.size()));
    const QByteArray bytes = text.toUtf8();
    // The length counts UTF-8 bytes, not characters: a new "abc" starts with 7, and its reference,
    // as number 0, is 0.
    u29(quint32(bytes.size()) << 1 | 1);
    m_output.append(bytes);
}

void Writer3::classHead(const QString& className, const QStringList& names, quint32 flags)
{
    // Names and flags belong to the key, since records of one alias can differ in their members.
    const QStringList description = QStringList{className, QString::number(flags)} + names;
    if (const auto known = m_classes.constFind(description); known != m_classes.constEnd())
        return u29(*known << 2 | 1);
    m_classes.insert(description, quint32(m_classes.size()));
    // The two lowest bits 11 announce a new class, 01 a known one. Three names without flags give
    // 51; a reference to class 2 gives 9.
    u29(quint32(names.size()) << 4 | flags | 3);
    text(className);
    for (const QString& name : names)
        text(name);
}

bool Writer3::wasWritten(const void* identity, const QVariant& holder)
{
    if (const auto known = m_objects.constFind(identity); identity && known != m_objects.constEnd()) {
        u29(*known << 1);
        return true;
    }
    if (identity) {
        m_objects.insert(identity, m_objectCount);
        m_written.append(holder);
    }
    // Counted even without an identity, so the number can run ahead of the size of m_objects. A
    // reference returns earlier and takes no number.
    ++m_objectCount;
    return false;
}

} // namespace amf
