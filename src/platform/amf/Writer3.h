#pragma once

#include "platform/amf/Marker.h"
#include "platform/amf/Record.h"

#include <QHash>

namespace amf {

// Writes AMF 3 values that share one set of reference tables. A record held twice is written once.
class Writer3
{
public:
    explicit Writer3(QByteArray& output)
        : m_output(output)
    {
    }

    void value(const QVariant& value);

private:
    void number(double number);
    void integer(int number);
    void date(const QDateTime& date);
    void bytes(const QByteArray& bytes);
    void list(const QVariantList& items);
    void collection(const QVariantList& items);
    void map(const QVariantMap& members);
    void dictionary(const QVariantMap& entries);
    void record(const RecordPointer& record);

    void marker(Marker3 marker) { m_output.append(char(marker)); }
    void u29(quint32 number);
    void real(double number);
    void text(const QString& text);
    void classHead(const QString& className, const QStringList& names, quint32 flags);

    // Writes a reference and gives true when the same shared data went out before.
    bool wasWritten(const void* identity, const QVariant& holder);

    QByteArray& m_output;
    QHash<QString, quint32> m_texts;
    QHash<QStringList, quint32> m_classes;
    QHash<const void*, quint32> m_objects;
    // Keeps what was written alive, so that no later value takes the same address.
    QVariantList m_written;
    quint32 m_objectCount = 0;
};

} // namespace amf
