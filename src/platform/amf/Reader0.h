#pragma once

#include "platform/amf/Marker.h"
#include "platform/amf/Reader3.h"

namespace amf {

// Reads the AMF 0 values of one header or body of a packet, with the AMF 3 values inside.
class Reader0
{
public:
    explicit Reader0(Input& input)
        : m_input(input)
        , m_reader3(input)
    {
    }

    QVariant value();

private:
    QVariant valueOf(Marker0 marker);
    QVariant tracked(const std::function<QVariant()>& content);
    QVariant reference();
    QVariantMap properties();
    QVariantList strictArray();
    QString text() { return m_input.text(m_input.number<quint16>()); }
    QString longText() { return m_input.text(m_input.number<quint32>()); }

    Input& m_input;
    Reader3 m_reader3;
    // Nothing stands for a value whose content is still being read.
    QList<std::optional<QVariant>> m_objects;
};

} // namespace amf
