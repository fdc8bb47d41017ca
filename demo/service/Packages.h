#pragma once

#include "app/Orvendel/UserProfile.h"

// The sample activities, one folder each, named and filled as on a device: "1001_1/" for activity 1001 in
// version 1. They are offered to every class, and zipped when a device asks for the archives.
namespace service::packages {

app::wire::List<std::shared_ptr<app::wire::MobileActivity>> offered(const QString& folder);

// The questions of an activity, as the curriculum service lists them for an attempt: ID and Level.
QList<QVariant> questions(const QString& folder, int activityId, const QString& culture);

// The file that a host gives for the path below its address, as in "1001/v1/en_AU.zip". Nothing when there
// is no such file.
std::optional<QByteArray> file(const QString& folder, const QString& path);

} // namespace service::packages
