#pragma once

#include "app/communication/FrameworkEvents.h"
#include "app/communication/IFramework.h"

namespace storage {

class OfflineMobileDataController;

// Hears what the curriculum service answers to the attempts that the player completes online, and tells the
// results store. A completion is known by its item id, the last argument of its request.
class CompletionReceipts
{
public:
    CompletionReceipts(app::IFramework& framework, OfflineMobileDataController& results);
    ~CompletionReceipts();
    Q_DISABLE_COPY_MOVE(CompletionReceipts)

private:
    void onResult(const app::FrameworkResultEvent& event);
    void onFault(const app::FrameworkFaultEvent& fault);
    void onGlobalFault(const QVariantList& arguments);

    app::IFramework& m_framework;
    OfflineMobileDataController& m_results;
};

} // namespace storage
