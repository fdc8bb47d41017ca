#pragma once

#include "app/Orvendel/Results.h"

#include <optional>

namespace messages {

// What the credits box tells: which credits the student has earned, and for what.
struct ShopCreditLines
{
    enum Certificate { NoCertificate, Bronze, Silver, Gold };

    int total = 0;
    Certificate certificate = NoCertificate;
    int certificatePoints = 0; // these three are not shown when they are 0
    int highScore = 0;
    int game = 0;

    bool operator==(const ShopCreditLines&) const = default;
};

// The type is that of the services, or negative; without either the lines follow from the total alone.
ShopCreditLines shopCreditLines(int total, int certificateType,
                                const std::shared_ptr<app::wire::ShopCredit>& credit);

} // namespace messages
