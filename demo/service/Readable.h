#pragma once

#include "platform/amf/Record.h"
#include "platform/values/Result.h"

#include <QJsonObject>
#include <QJsonValue>

// The readable files under data/, turned into what the services send.
namespace service {

QString dataFolder();

// Reads a JSON file, with "{service}" replaced by the service's own address.
Result<QJsonObject> readFile(const QString& path, const QString& address);

// A JSON value as the services' own type. Objects become records by the name of the member they stand in, as
// "Tasks" holds StudentTaskInformation records; objects of other names stay plain.
QVariant valueOf(const QJsonValue& value, const QString& member);

// Sets each member of the record that the object names.
void fill(amf::Record& record, const QJsonObject& members);

template <typename Type>
std::shared_ptr<Type> recordOf(const QJsonObject& members)
{
    auto record = std::make_shared<Type>();
    fill(*record, members);
    return record;
}

} // namespace service
