// The telephone: what the shop does beyond its counter. Its first page has a card for each of these things,
// and whatever lies behind a card is a page in the same frame.
//
// A page of the phone is a function in a file of its subject, and a row among the cards leads to it
// (phone_menu.cpp). What the player decides there is a row in business_actions.cpp and goes through `commit`,
// with the quote that he was shown; `success` has the words for it.
//
//     // (an invented page) The night watch, who wants to be paid.
//     void NightWatch::open(ShopFront& front) {
//         const Dict quote = Watch::preview(front.game.state);
//         Column& page = PhoneMenu::page(front, "守夜人");
//         front.label(ShopMenuStyle::card(page), format_text("今晚守夜 %d现金", quote["price"]));
//         if (quote["error"] != "") front.label(page, quote["error"]);  // a dead button doesn't say it
//         front.answer("请他来", "HireWatch",
//                      [&front, quote] { PhoneMenu::commit(front, "watch", quote, [&front] { open(front); });
//                      })
//             .set_enabled(quote["error"] == "", quote["error"]);
//     }
#pragma once

#include <functional>
#include <string>

#include "base/value.h"

class Column;
class ShopFront;
struct TurningRow;

namespace PhoneMenu {

void home(ShopFront& front);   // the first page
void lease(ShopFront& front);  // the landlord's accounts, from wherever the rent is spoken of

// The frame of a page: on top the way back and the cash, below them the column that is returned. `back` is
// for pages behind other pages. Whoever shows what may change meanwhile sets `popup.refresh`, as everywhere.
struct WayBack {
    std::string caption = "电话";  // "": the page has a button for it below, and tools of its own up there
    std::function<void()> go;      // to the first page, unless something else is said
};
Column& page(ShopFront& front, const std::string& caption, WayBack back = {});
inline constexpr const char* TOOLS = "PhoneTools";  // the row for them
// The same, only as high as what it says.
Column& short_page(ShopFront& front, const std::string& caption, WayBack back = {});
// The same over the whole canvas, for what is large: a column that fills it.
Column& full_page(ShopFront& front, const std::string& caption, WayBack back);

void add_turning(ShopFront& front, const TurningRow& row);  // at the foot of a page

// Takes a step of the shop's affairs (`BusinessActions::business_action`), shows what comes `next` and says
// how it went. Refused, it leaves the page as it is. `customer` is whom a step needs at the counter.
void commit(ShopFront& front, const std::string& step, const Value& quote, const std::function<void()>& next,
            const std::string& customer = "");

}  // namespace PhoneMenu
