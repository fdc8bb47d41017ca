/*
 * Reads AMF 0 values by recursion: value() bounds count and depth, and valueOf() picks the content
 * by the marker. Objects and arrays go through tracked(), which numbers them for later references.
 * Failures are kept in the shared Input, so the loops stop there and the caller checks it at the
 * end.
 */
#include "platform/amf/Reader0.h"

#include "platform/amf/Convert.h"

namespace amf {

QVariant Reader0::value()
{
    m_input.countValues(1);
    QVariant result;
    if (m_input.enter())
        result = valueOf(Marker0(m_input.byte()));
    // Due even when enter() failed, which has raised the depth by then.
    m_input.leave();
    return result;
}

QVariant Reader0::valueOf(Marker0 marker)
{
    switch (marker) {
    case Marker0::Number:
        return m_input.number<double>();
    case Marker0::Boolean:
        return m_input.byte() != 0;
    case Marker0::String:
        return text();
    case Marker0::Object:
        return tracked([this] { return properties(); });
    case Marker0::Null:
        return null();
    case Marker0::Undefined:
    case Marker0::Unsupported:
        return {};
    case Marker0::Reference:
        return reference();
    case Marker0::EcmaArray:
        return tracked([this] {
            m_input.number<quint32>(); // only a hint of the length
            return properties();
        });
    case Marker0::StrictArray:
        return tracked([this] { return strictArray(); });
    case Marker0::Date: {
        const double milliseconds = m_input.number<double>();
        m_input.number<qint16>(); // a time zone that nobody fills
        return dateOf(milliseconds);
    }
    case Marker0::LongString:
    case Marker0::XmlDocument:
        return longText();
    case Marker0::TypedObject:
        return tracked([this] {
            // Read in a statement of its own, as the order in which arguments are evaluated is not
            // fixed.
            const QString className = text();
            return objectOf(className, properties(), m_input);
        });
    case Marker0::Amf3:
        // One Reader3 serves the whole block, so that later AMF 3 values can refer to earlier
        // ones.
        return m_reader3.value();
    case Marker0::ObjectEnd:
        break;
    }
    m_input.fail(QStringLiteral("Unknown type %1").arg(int(marker)));
    return {};
}

QVariant Reader0::tracked(const std::function<QVariant()>& content)
{
    const qsizetype index = m_objects.size();
    // The place is taken before the content is read: an outer object gets 0, the first one inside
    // it 1. The index is used afterwards because inner values may make the list move.
    m_objects.append(std::nullopt);
    m_objects[index] = content();
    return *m_objects.at(index);
}

QVariant Reader0::reference()
{
    const quint16 index = m_input.number<quint16>();
    if (index >= m_objects.size())
        m_input.fail(QStringLiteral("A reference leads nowhere"));
    else if (!m_objects.at(index))
        m_input.fail(QStringLiteral("A value contains itself"));
    return m_input.ok() ? *m_objects.at(index) : QVariant();
}

// Ends at an empty name that an end mark follows; an empty name before anything else is a property.
QVariantMap Reader0::properties()
{
    QVariantMap result;
    while (m_input.ok()) {
        const QString name = text();
        if (name.isEmpty() && m_input.peek() == quint8(Marker0::ObjectEnd)) {
            m_input.byte();
            break;
        }
        result.insert(name, value());
    }
    return result;
}

QVariantList Reader0::strictArray()
{
    quint32 count = m_input.number<quint32>();
    // Each item has at least its marker byte, so a count beyond the bytes left is refused before
    // any item is read.
    if (!m_input.require(count, 1))
        return {};
    QVariantList items;
    while (count-- > 0 && m_input.ok())
        items.append(value());
    return items;
}

} // namespace amf
