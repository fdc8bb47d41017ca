#pragma once

#include <QDateTime>
#include <QVariant>
#include <memory>

// Loosely typed values: an invalid QVariant is undefined, a nullptr is null; numbers are int or double; then
// bool, QString, QDateTime, QByteArray, QVariantList, QVariantMap and std::shared_ptr<amf::Record>.
namespace amf {

// Written as the gateway's list collection; read back, it is a plain QVariantList.
struct Collection
{
    QVariantList items;
    bool operator==(const Collection&) const = default;
};

// Written as a dictionary; read back, it is a plain QVariantMap.
struct Dictionary
{
    QVariantMap entries;
    bool operator==(const Dictionary&) const = default;
};

inline QVariant null()
{
    return QVariant::fromValue(nullptr);
}
// Undefined or null.
bool isNone(const QVariant& value);

// None gives 0, NaN, a null text and an empty list.
int toInt(const QVariant& value);
double toNumber(const QVariant& value);
QString toText(const QVariant& value);
QVariantList toList(const QVariant& value);

} // namespace amf
