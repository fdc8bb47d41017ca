#pragma once

#include "storage/Attempt.h"
#include "storage/OfflineDataBase.h"

namespace storage {

struct WorkTables;

// Keeps each answer of the signed-in student, and each completed attempt, until the curriculum service has
// them. What a call reports as done is on the disk; what could not be written is tried again by itself.
class OfflineMobileDataService
{
public:
    OfflineMobileDataService(OfflineDataBase& database, QString user);
    Q_DISABLE_COPY_MOVE(OfflineMobileDataService)

    const QString& username() const { return m_username; }
    void setUsername(const QString& user) { m_username = user; }
    Result<void> createTables() { return m_database.createTables(); }

    // Marks the attempt as the one in progress; it takes the place of any other of the same work.
    Result<void> submitActivityData(const Attempt& activity, int questions);
    Result<void> submitTestData(const Attempt& test, const TestSize& size);

    Result<void> activityAnswerData(const Attempt& activity, const Answer& answer);
    Result<void> testAnswerData(const Attempt& test, int activityId, const Answer& answer,
                                const TestSize& size);

    // The answers in progress become an attempt of their own, which waits to be sent under the item id.
    Result<void> completeActivityData(const Attempt& activity, const Task& task,
                                      const QString& itemId = newItemId());
    Result<void> completeTestData(const Attempt& test, const Task& task, const TestSize& size,
                                  const QString& itemId = newItemId());
    // The service has the completed attempt.
    Result<void> deleteCompletion(const QString& itemId);
    // The newest answer in progress on the disk, 0 without one; and that the service has it and those before
    // it.
    qint64 newestAnswer(const WorkTables& tables, const Attempt& attempt);
    Result<void> markSent(const WorkTables& tables, qint64 newestAnswer);
    // For a name that several people share: nothing that was kept under it belongs to who comes now.
    Result<void> forgetUser();
    static QString newItemId();

    // With which answers an attempt goes on that the service knows too, and the store then holds: those of
    // the service, or its own while the service lacks one of them or has those of another attempt: one that
    // was completed, or that goes on in another class. All are as the student gave them, without the marks
    // that the service may keep behind them.
    QList<SavedAnswers> resumeActivity(const Attempt& activity, const QList<SavedAnswers>& served);
    QList<SavedAnswers> resumeTest(const Attempt& test, const QList<SavedAnswers>& served,
                                   const TestSize& size);

    // The answers in progress, in the order in which they were given.
    Result<void> readActivityAnswers(const Attempt& activity, const OfflineDataBase::RowReader& onRow);
    Result<void> readTestAnswers(const Attempt& test, const OfflineDataBase::RowReader& onRow);

    // The row of an answer in the form of SavedAnswers.
    static QVariant savedAnswer(const QSqlQuery& row);

    Result<void> writeWaiting() { return m_database.writeWaiting(); }

private:
    using Columns = QVariantMap;

    Columns place(const WorkTables& tables, const Attempt& attempt) const;
    Result<void> read(const WorkTables& tables, const Attempt& attempt,
                      const OfflineDataBase::RowReader& onRow);
    QList<SavedAnswers> resume(const WorkTables& tables, const Attempt& attempt,
                               const QList<SavedAnswers>& served, const Columns& testSize);
    bool moveToThisClass(const WorkTables& tables, const Attempt& attempt, const QStringList& served,
                         int questions);
    Result<void> complete(const WorkTables& tables, const Attempt& attempt, const Columns& completion);

    OfflineDataBase& m_database;
    QString m_username;
};

// Whether a saved answer was right.
bool isCorrect(const QVariant& saved);

} // namespace storage
