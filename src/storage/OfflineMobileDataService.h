#pragma once

#include "storage/Attempt.h"
#include "storage/OfflineDataBase.h"

namespace storage {

struct WorkTables;

// Keeps each answer of the signed-in student, and each attempt completed offline, until the curriculum
// service has them. What a call reports as done is on the disk.
class OfflineMobileDataService
{
public:
    OfflineMobileDataService(OfflineDataBase& database, QString user);

    const QString& username() const { return m_username; }
    void setUsername(const QString& user) { m_username = user; }
    Result<void> createTables() { return m_database.createTables(); }

    // Marks the attempt as the one in progress; it takes the place of any other of the same work.
    Result<void> submitActivityData(const Attempt& activity, int questions);
    Result<void> submitTestData(const Attempt& test, const TestSize& size);

    Result<void> activityAnswerData(const Attempt& activity, const Answer& answer);
    Result<void> testAnswerData(const Attempt& test, int activityId, const Answer& answer,
                                const TestSize& size);

    // Online the service already has the answers and they go; offline they are numbered and wait to be sent.
    Result<void> completeActivityData(const Attempt& activity, const Task& task, WorkingMode mode);
    Result<void> completeTestData(const Attempt& test, const Task& task, const TestSize& size,
                                  WorkingMode mode);

    Result<void> deleteActivityAnswersInProgress(const Attempt& activity);
    Result<void> deleteTestAnswersInProgress(const Attempt& test);

    // The answers in progress, in the order in which they were given.
    Result<void> readActivityAnswers(const Attempt& activity, const OfflineDataBase::RowReader& onRow);
    Result<void> readTestAnswers(const Attempt& test, const OfflineDataBase::RowReader& onRow);

private:
    using Columns = QVariantMap;

    Columns place(const WorkTables& tables, const Attempt& attempt) const;
    Result<void> complete(const WorkTables& tables, const Attempt& attempt, const Columns& completion,
                          WorkingMode mode);
    Result<int> nextAttemptNumber(const WorkTables& tables, Columns scope);

    OfflineDataBase& m_database;
    QString m_username;
};

} // namespace storage
