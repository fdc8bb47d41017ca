#pragma once

#include "storage/Attempt.h"
#include "storage/OfflineDataBase.h"

// What the statements on the results store are made of. Names of tables and columns come from this library
// only; everything else is bound.
namespace storage {

OfflineDataBase::Statement insertInto(const QString& table, const QVariantMap& columns);
OfflineDataBase::Statement deleteFrom(const QString& table, const QVariantMap& columns);
QString matching(const QVariantMap& columns);

QVariantMap joined(QVariantMap columns, const QVariantMap& more);
QVariantMap inProgress(const QVariantMap& place);
QVariantMap inAllClasses(QVariantMap place);

QVariantMap columnsOf(const Answer& answer);
QVariantMap columnsOf(const Task& task);
QVariantMap columnsOf(const TestSize& size);

} // namespace storage
