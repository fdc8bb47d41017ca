/*
 * Shows message boxes side by side on one page: three alerts, a login box and a credits message.
 * Each is filled with sample content first and then scaled and positioned by the same helper, so
 * all share one scale.
 */
#include "gallery/Pages.h"
#include "messages/AlertBox.h"
#include "messages/ReLoginBox.h"
#include "messages/ShopCreditsMessage.h"
#include "platform/style/Texts.h"

using style::text;

void showMessages(display::Group& page)
{
    const auto place = [](display::Component& box, double x, double y) {
        box.setScales(0.78, 0.78);
        box.setPos(x, y);
    };
    // The count down is left empty unless the caller gives one; only the third alert does, with
    // nine seconds.
    const auto message = [&](double x, double y, const QString& title, const QString& words,
                             const messages::MessageButtons& buttons,
                             const messages::CountDown& countDown = {}) {
        auto& box = page.make<messages::AlertBox>();
        box.setMsg(title, words, buttons, countDown);
        place(box, x, y);
    };
    message(40, 20, text("Connection_Title"), text("Go_Online_Msg"),
            {{text("Close")}, {text("Go_Online"), "GO_ONLINE"}});
    // No title and no buttons, so this box has just its words.
    message(40, 230, {}, text("Sync_Data_Full_Failure_Content"), {});
    message(40, 430, text("Connection_Title"), text("Go_Online_Msg"), {{text("Cancel")}}, {.seconds = 9});

    auto& relogin = page.make<messages::ReLoginBox>();
    relogin.setTitle(text("Your_session_timed_out"));
    relogin.setUserName("mia");
    place(relogin, 500, 20);

    auto& credits = page.make<messages::ShopCreditsMessage>(nullptr);
    credits.setFaceSetting({});
    credits.setShopCreditData(messages::shopCreditLines(265, -1, nullptr));
    place(credits, 500, 400);
}
