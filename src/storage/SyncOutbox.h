#pragma once

#include "platform/amf/Record.h"
#include "storage/OfflineDataBase.h"

#include <QSet>

namespace storage {

struct WorkTables;

// What the results store still holds for the curriculum service, cut into the batches in which it is sent.
class SyncOutbox
{
public:
    struct Batch
    {
        QVariantList activities; // completed ones first
        QVariantList tests;
        bool isEmpty() const { return activities.isEmpty() && tests.isEmpty(); }
    };
    // Completed attempts wait to be sent for the first time, or again because the service asked for it.
    // Unfinished ones go with them, but not while the student is giving answers, which the player sends.
    enum class Completed { New, ToRetry, NewWithoutUnfinished };
    using Condition = std::function<bool(const QString& itemId)>;

    explicit SyncOutbox(OfflineDataBase& database);
    // The last chance to clear what was accepted: the next session would send it again.
    ~SyncOutbox();
    Q_DISABLE_COPY_MOVE(SyncOutbox)

    // A run is a series of batches, in which no item is offered again once it was answered.
    void startRun();
    Result<Batch> nextBatch(const QString& user, int size, Completed completed,
                            const Condition& maySend = {});

    // The service has taken the batch, except for the items that it wants again later. Only the
    // answers that the batch held are cleared.
    Result<void> accepted(const Batch& batch, const QStringList& itemsToRetry);
    // Later attempts at sending start with new items only.
    Result<void> resetRetryItems();

private:
    // One stored attempt: its record for the service and the answer rows that it was made of.
    struct Item
    {
        std::shared_ptr<amf::Record> record;
        QVariantList answers;
        QVariantList answerKeys;
        bool isCompleted = false;
        bool isWanted = false;
    };

    Result<void> clear();
    Result<QStringList> read(const WorkTables& tables, const QString& user, bool isCompleted, bool retry);

    OfflineDataBase& m_database;
    QString m_user;                                  // whose attempts wait
    QHash<QString, Item> m_items;                    // by item id, as last read
    QHash<const WorkTables*, QStringList> m_waiting; // completed attempts read but not yet sent
    QSet<QString> m_accepted;
    QSet<QString> m_postponed;
    QList<OfflineDataBase::Statement> m_clearing; // of accepted items, until it succeeds
};

} // namespace storage
