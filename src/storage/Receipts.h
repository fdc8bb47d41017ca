#pragma once

#include "app/communication/FrameworkEvents.h"
#include "storage/Attempt.h"

#include <QSet>

namespace storage {

class OfflineMobileDataController;

// The receipts of what the player sends to the curriculum service. They tell the results store what the
// service has, and keep the store open until they know.
using Results = std::shared_ptr<OfflineMobileDataController>;

// For the answers in progress that the store holds now.
std::shared_ptr<app::Receipt> receiptOfActivityAnswers(const Results& results, const Attempt& activity);
std::shared_ptr<app::Receipt> receiptOfTestAnswers(const Results& results, const Attempt& test);

// For a completed attempt, which is under way as long as this lives. When it was given up,
// SynchronizeActions::COMPLETION_GIVEN_UP says so.
std::shared_ptr<app::Receipt> receiptOfCompletion(const Results& results, const QString& itemId);

// The completed attempts that are under way or that the service has, of whatever session: no synchronisation
// may send these.
const QSet<QString>& completionsAtService();
// Those whose calls were given up, delivered since or not.
const QSet<QString>& completionsGivenUp();

} // namespace storage
