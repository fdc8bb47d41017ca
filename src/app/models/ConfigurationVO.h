#pragma once

#include <QVariant>
#include <memory>

namespace app {

// Configuration values by key; shared by those who fetch, apply and read them.
class ConfigurationVO
{
public:
    // Undefined when the key is absent.
    QVariant getField(const QString& key) const { return m_fields.value(key); }
    void setField(const QString& key, const QVariant& value) { m_fields.insert(key, value); }
    void dispose() { m_fields.clear(); }
    const QVariantMap& toJson() const { return m_fields; }

private:
    QVariantMap m_fields;
};

using ConfigurationPointer = std::shared_ptr<ConfigurationVO>;

} // namespace app
