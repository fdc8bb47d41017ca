#pragma once

#include "platform/amf/Input.h"
#include "platform/amf/Value.h"

#include <functional>

namespace amf {

// Reads AMF 3 values that share one set of reference tables. Failures are left in the input.
class Reader3
{
public:
    explicit Reader3(Input& input)
        : m_input(input)
    {
    }

    QVariant value();

private:
    struct Traits
    {
        QString className;
        QStringList names;
        bool isDynamic = false;
        bool isExternalizable = false;
    };
    // A value of the object table; unfinished while its content is being read.
    struct Entry
    {
        quint8 marker;
        bool isFinished = false;
        QVariant value;
    };
    using Content = std::function<QVariant(quint32 count)>;

    QVariant valueOf(quint8 marker);
    QVariant tracked(quint8 marker, const Content& content);
    QVariant reference(quint8 marker, quint32 index);

    quint32 u29();
    QVariant integer();
    QString text();
    QVariant array(quint32 count);
    QVariant dictionary(quint32 count);
    QVariant objectVector(quint32 count);
    template <typename Number>
    QVariant vector(quint32 count);

    QVariant object(quint32 head);
    Traits traits(quint32 head);
    QVariant externalizable(const QString& className);
    QVariant smallMessage(const QString& className);
    void smallMessageGroup(QVariantMap& members, const QList<QStringList>& names);

    Input& m_input;
    QStringList m_texts;
    QList<Entry> m_objects;
    QList<Traits> m_traits;
};

} // namespace amf
