/*
 * Reads AMF 3 values by recursion. value() bounds count and depth, valueOf() goes by the marker,
 * and composite values pass through tracked(), which settles whether a reference or content
 * follows. Texts, objects and class traits have separate tables for as long as the reader lives;
 * entries must be added in the order of the bytes, also for content that is not used, or later
 * references would hit the wrong one. Failures stay in the shared Input.
 */
#include "platform/amf/Reader3.h"

#include "platform/amf/Convert.h"
#include "platform/amf/Marker.h"
#include "platform/amf/Record.h"

#include <QUuid>

namespace amf {

QVariant Reader3::value()
{
    m_input.countValues(1);
    QVariant result;
    if (m_input.enter())
        result = valueOf(m_input.byte());
    m_input.leave();
    return result;
}

QVariant Reader3::valueOf(quint8 marker)
{
    switch (Marker3(marker)) {
    case Marker3::Undefined:
        return {};
    case Marker3::Null:
        return null();
    case Marker3::False:
        return false;
    case Marker3::True:
        return true;
    case Marker3::Integer:
        return integer();
    case Marker3::Double:
        return m_input.number<double>();
    case Marker3::String:
        return text();
    case Marker3::XmlDocument:
    case Marker3::Xml:
        return tracked(marker, [this](quint32 length) { return m_input.text(length); });
    case Marker3::Date:
        return tracked(marker, [this](quint32) { return dateOf(m_input.number<double>()); });
    case Marker3::Array:
        return tracked(marker, [this](quint32 count) { return array(count); });
    case Marker3::Object:
        return tracked(marker, [this](quint32 head) { return object(head); });
    case Marker3::ByteArray:
        return tracked(marker, [this](quint32 length) { return m_input.bytes(length); });
    case Marker3::IntVector:
        return tracked(marker, [this](quint32 count) { return vector<qint32>(count); });
    case Marker3::UintVector:
        return tracked(marker, [this](quint32 count) { return vector<quint32>(count); });
    case Marker3::DoubleVector:
        return tracked(marker, [this](quint32 count) { return vector<double>(count); });
    case Marker3::ObjectVector:
        return tracked(marker, [this](quint32 count) { return objectVector(count); });
    case Marker3::Dictionary:
        return tracked(marker, [this](quint32 count) { return dictionary(count); });
    }
    m_input.fail(QStringLiteral("Unknown type %1").arg(marker));
    return {};
}

// Reads a value of the object table: a reference, or the content after its head.
QVariant Reader3::tracked(quint8 marker, const Content& content)
{
    // The lowest bit tells content from a reference: 7 is content with count 3, 6 a reference to
    // entry 3.
    const quint32 head = u29();
    if ((head & 1) == 0)
        return reference(marker, head >> 1);
    const qsizetype index = m_objects.size();
    // Entered before the content, so that outer values get lower numbers and a reference to this
    // one from inside is found unfinished.
    m_objects.append(Entry{marker, false, {}});
    const QVariant result = content(head >> 1);
    m_objects[index].value = result;
    m_objects[index].isFinished = true;
    return result;
}

// The program's values are trees, so a value that contains itself is refused.
QVariant Reader3::reference(quint8 marker, quint32 index)
{
    if (!m_input.ok())
        return {};
    // The marker must agree too: an Array that refers to the entry of a Date is refused.
    if (index >= m_objects.size() || m_objects.at(index).marker != marker)
        m_input.fail(QStringLiteral("A reference leads nowhere"));
    else if (!m_objects.at(index).isFinished)
        m_input.fail(QStringLiteral("A value contains itself"));
    return m_input.ok() ? m_objects.at(index).value : QVariant();
}

quint32 Reader3::u29()
{
    quint32 result = 0;
    // The first three bytes give 7 bits each, and a set high bit says that another follows; a
    // fourth gives all 8, in total 29. The bytes 81 00 give 128.
    for (int index = 0; index < 3; ++index) {
        const quint8 byte = m_input.byte();
        result = result << 7 | (byte & 0x7F);
        if ((byte & 0x80) == 0)
            return result;
    }
    return result << 8 | m_input.byte();
}

QVariant Reader3::integer()
{
    const quint32 number = u29();
    // Bit 28 is the sign of a 29-bit number: 0x1FFFFFFF is 536870911, less 536870912 gives -1.
    const bool isNegative = number & 1u << 28;
    return int(number) - (isNegative ? 1 << 29 : 0);
}

QString Reader3::text()
{
    const quint32 head = u29();
    const quint32 rest = head >> 1;
    if (head & 1) {
        const QString result = m_input.text(rest);
        // An empty text takes no place in the table; entering it would shift the numbers of later
        // ones.
        if (rest > 0)
            m_texts.append(result);
        // Empty, but not null, as toValue() would turn a null text into a null value.
        return result.isNull() ? QStringLiteral("") : result;
    }
    if (rest >= m_texts.size()) {
        m_input.fail(QStringLiteral("A reference to a text leads nowhere"));
        return {};
    }
    return m_texts.at(rest);
}

QVariant Reader3::array(quint32 count)
{
    QVariantMap named;
    // Named entries come before the counted items and end at an empty key. After a failure text()
    // reads a head of 0 and may return the first text of the table, so ok() has to end the loop.
    for (QString key = text(); !key.isEmpty() && m_input.ok(); key = text())
        named.insert(key, value());
    if (!m_input.require(count, 1))
        return {};
    QVariantList items;
    while (count-- > 0 && m_input.ok())
        items.append(value());
    return arrayOf(named, items);
}

template <typename Number>
QVariant Reader3::vector(quint32 count)
{
    m_input.byte(); // whether its length is fixed
    if (!m_input.require(count, sizeof(Number)))
        return {};
    // These numbers do not pass through value(), so they are counted here at once.
    m_input.countValues(count);
    QVariantList items;
    while (count-- > 0 && m_input.ok())
        items.append(numberOf(m_input.number<Number>()));
    return items;
}

QVariant Reader3::objectVector(quint32 count)
{
    m_input.byte();
    // Must be read through text(), which enters a new name in the table.
    text(); // the class, which each item tells again
    if (!m_input.require(count, 1))
        return {};
    QVariantList items;
    while (count-- > 0 && m_input.ok())
        items.append(value());
    return items;
}

QVariant Reader3::dictionary(quint32 count)
{
    m_input.byte(); // whether its keys are weak
    // A key and a value take at least one byte each.
    if (!m_input.require(count, 2))
        return {};
    QList<std::pair<QVariant, QVariant>> entries;
    while (count-- > 0 && m_input.ok()) {
        const QVariant key = value();
        entries.append({key, value()});
    }
    return dictionaryOf(entries);
}

QVariant Reader3::object(quint32 head)
{
    // A copy, as objects among the members may add to m_traits.
    const Traits shape = traits(head);
    if (!m_input.ok())
        return {};
    if (shape.isExternalizable)
        return externalizable(shape.className);

    QVariantMap members;
    // Values stand in the order of the names, without names of their own.
    for (const QString& name : shape.names) {
        if (!m_input.ok())
            return {};
        members.insert(name, value());
    }
    if (shape.isDynamic) {
        for (QString name = text(); !name.isEmpty() && m_input.ok(); name = text())
            members.insert(name, value());
    }
    return objectOf(shape.className, members, m_input);
}

Reader3::Traits Reader3::traits(quint32 head)
{
    if ((head & 1) == 0) {
        if (head >> 1 < m_traits.size())
            return m_traits.at(head >> 1);
        m_input.fail(QStringLiteral("A reference to a class leads nowhere"));
        return {};
    }
    // A head of 0x23 comes here as 0x11: new traits, neither externalizable nor dynamic, with two
    // names.
    Traits result;
    result.isExternalizable = head & 2;
    result.isDynamic = head & 4;
    result.className = text();
    quint32 count = result.isExternalizable ? 0 : head >> 3;
    if (m_input.require(count, 1)) {
        while (count-- > 0 && m_input.ok())
            result.names.append(text());
    }
    m_traits.append(result);
    return result;
}

// The content of an externalizable class has no length, so only the classes known here can be read.
QVariant Reader3::externalizable(const QString& className)
{
    // Only the part after the last dot counts. These classes hold one value, which takes their
    // place.
    for (const char* wrapper : {"ArrayCollection", "ArrayList", "ObjectProxy"}) {
        if (className.section(u'.', -1) == QLatin1String(wrapper))
            return value();
    }
    if (className == u"DSK" || className == u"DSA" || className == u"DSC")
        return smallMessage(className);
    m_input.fail(QStringLiteral("Content of the class '%1' is not known").arg(className),
                 Error::Kind::Refused);
    return {};
}

QVariant Reader3::smallMessage(const QString& className)
{
    QVariantMap members;
    // The groups follow one another in the bytes, so each must be read, even the one of DSK
    // without known names.
    smallMessageGroup(members,
                      {{"body", "clientId", "destination", "headers", "messageId", "timestamp", "timeToLive"},
                       {"clientId", "messageId"}});
    // Either bit fills the same member; with both set the second value stays.
    smallMessageGroup(members, {{"correlationId", "correlationId"}});
    if (className == u"DSK")
        smallMessageGroup(members, {});
    if (className == u"DSC")
        smallMessageGroup(members, {{"operation"}});
    return objectOf(className, members, m_input);
}

// Flag bytes, then one value for each bit set in them. Unknown bits carry values too.
void Reader3::smallMessageGroup(QVariantMap& members, const QList<QStringList>& names)
{
    QByteArray flags;
    do
        flags.append(char(m_input.byte()));
    while (m_input.ok() && (flags.back() & 0x80));

    // All flag bytes precede the values. In the first group, flags 88 02 mean headers, then, from
    // the second byte, messageId.
    for (qsizetype index = 0; index < flags.size(); ++index) {
        const QStringList known = names.value(index);
        for (int bit = 0; bit < 7 && m_input.ok(); ++bit) {
            if ((flags.at(index) & 1 << bit) == 0)
                continue;
            QVariant content = value();
            // Sixteen bytes are taken as an identifier and become its text in capitals.
            if (content.typeId() == QMetaType::QByteArray && content.toByteArray().size() == 16)
                content = QUuid::fromRfc4122(content.toByteArray()).toString(QUuid::WithoutBraces).toUpper();
            // An unknown value is read and dropped, to reach the next one.
            if (bit < known.size())
                members.insert(known.at(bit), content);
        }
    }
}

} // namespace amf
