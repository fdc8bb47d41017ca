#pragma once

#include "app/communication/FrameworkEvents.h"
#include "app/communication/IFramework.h"

namespace storage {

class OfflineMobileDataController;

// Hears what the curriculum service answers to the answers that the player submits and to the attempts that
// it completes online, and tells the results store. The last argument of a request says what it was about.
class Receipts
{
public:
    Receipts(app::IFramework& framework, OfflineMobileDataController& results);
    ~Receipts();
    Q_DISABLE_COPY_MOVE(Receipts)

private:
    void onSubmitted(const app::FrameworkResultEvent& event);
    void onResult(const app::FrameworkResultEvent& event);
    void onFault(const app::FrameworkFaultEvent& fault);
    void onGlobalFault(const QVariantList& arguments);

    app::IFramework& m_framework;
    OfflineMobileDataController& m_results;
};

} // namespace storage
