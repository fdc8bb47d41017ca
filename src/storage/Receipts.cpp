/*
 * Ties the fate of a request to the results store. A receipt for answers marks them as sent once
 * the service accepts them, and otherwise does nothing. A receipt for a completion also keeps two
 * sets up to date for the whole program, from which the synchronisation learns what it must leave
 * alone.
 */
#include "storage/Receipts.h"

#include "app/communication/RemoteAnswer.h"
#include "storage/OfflineMobileDataController.h"

namespace storage {

namespace {

class AnswersReceipt : public app::Receipt
{
public:
    explicit AnswersReceipt(std::function<void()> onAccepted)
        : m_onAccepted(std::move(onAccepted))
    {
    }
    void answered(const QVariant& result) override
    {
        if (app::isAccepted(result))
            m_onAccepted();
    }

private:
    std::function<void()> m_onAccepted;
};

// Only in memory: a killed program forgets them, and the attempts are sent.
QSet<QString> atService;
QSet<QString> givenUp;

class CompletionReceipt : public app::Receipt
{
public:
    CompletionReceipt(Results results, QString itemId)
        : m_results(std::move(results))
        , m_itemId(std::move(itemId))
    {
        atService << m_itemId;
    }
    // Without an accepted answer, the end of the last reference means that the call was given up.
    // The sets are changed before the controller is told, so that whoever hears of it finds them
    // up to date.
    ~CompletionReceipt() override
    {
        if (m_isAccepted)
            return;
        atService.remove(m_itemId);
        givenUp << m_itemId;
        m_results->completionGivenUp();
    }
    Q_DISABLE_COPY_MOVE(CompletionReceipt)

    void answered(const QVariant& result) override
    {
        if (!app::isAccepted(result))
            return;
        // The id stays in atService from here on, so the attempt is not sent again even if its
        // rows are still stored.
        m_isAccepted = true;
        m_results->completionAccepted(m_itemId);
    }

private:
    const Results m_results;
    const QString m_itemId;
    bool m_isAccepted = false;
};

} // namespace

std::shared_ptr<app::Receipt> receiptOfActivityAnswers(const Results& results, const Attempt& activity)
{
    // The newest key is read when the receipt is made, not when it is answered. If that was 7 and
    // answer 8 comes before the reply, only those up to 7 are marked.
    return std::make_shared<AnswersReceipt>([results, newest = results->newestActivityAnswer(activity)] {
        results->activityAnswersAccepted(newest);
    });
}

std::shared_ptr<app::Receipt> receiptOfTestAnswers(const Results& results, const Attempt& test)
{
    return std::make_shared<AnswersReceipt>(
        [results, newest = results->newestTestAnswer(test)] { results->testAnswersAccepted(newest); });
}

std::shared_ptr<app::Receipt> receiptOfCompletion(const Results& results, const QString& itemId)
{
    return std::make_shared<CompletionReceipt>(results, itemId);
}

const QSet<QString>& completionsAtService()
{
    return atService;
}

const QSet<QString>& completionsGivenUp()
{
    return givenUp;
}

} // namespace storage
