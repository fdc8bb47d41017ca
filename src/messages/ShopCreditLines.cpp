#include "messages/ShopCreditLines.h"

namespace messages {

// An activity earns 5 for a won game and 10 for a high score, beside its certificate.
static ShopCreditLines linesOfTotal(int total)
{
    using Lines = ShopCreditLines;
    ShopCreditLines lines{.total = total};
    int rest = total;
    for (const auto& [certificate, points] :
         {std::pair(Lines::Gold, 250), {Lines::Silver, 150}, {Lines::Bronze, 100}}) {
        if (total < points)
            continue;
        lines.certificate = certificate;
        lines.certificatePoints = points;
        rest -= points;
        break;
    }
    // No more than both can be earned at once, so the greatest totals count as both.
    if (lines.certificate == Lines::Gold && rest > 15)
        rest = 15;
    const bool isGameAlone = rest == 5 && lines.certificate == Lines::NoCertificate;
    if (rest == 10 || rest == 15)
        lines.highScore = 10;
    if (rest == 15 || isGameAlone)
        lines.game = 5;
    return lines;
}

ShopCreditLines shopCreditLines(int total, int certificateType,
                                const std::shared_ptr<app::wire::ShopCredit>& credit)
{
    if (!credit && certificateType < 0)
        return linesOfTotal(total);
    ShopCreditLines lines{.total = total};
    if (certificateType >= ShopCreditLines::Bronze && certificateType <= ShopCreditLines::Gold)
        lines.certificate = ShopCreditLines::Certificate(certificateType);
    if (!credit)
        return lines;
    if (lines.certificate != ShopCreditLines::NoCertificate)
        lines.certificatePoints = std::max(0, credit->CertificateCredit);
    lines.highScore = std::max(0, credit->HighScoreCredit);
    lines.game = std::max(0, credit->GamePointCredit);
    return lines;
}

} // namespace messages
