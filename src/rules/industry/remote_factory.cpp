// What a batch of cans costs, and how it comes to the shop day after day.
#include "rules/industry/remote_factory.h"

#include <algorithm>
#include <map>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/livestock.h"
#include "rules/shop/shop_quick_actions.h"

namespace RemoteFactory {

// Quotes a batch of cans and carries every batch through its days. preview works out meat, price
// and dates without changing anything, and "order" later recomputes it to see whether the player's
// copy still holds. morning drives the rest: meat that is due comes into stock, batches move on,
// as many as fit are started, and what is still queued is put off by a day. All of it reads and
// writes one record, kept under the shop's inventory as "factory", with edit_data as the way to
// change it.
bool own(const GameState& state) { return state.inventories["shop"].has("factory"); }
const Value& data(const GameState& state) { return state.inventories["shop"]["factory"]; }
Edit edit_data(GameState& state) { return state.inventories.edit("shop")["factory"]; }

// The record keeps the first day of use for each build, so one that was bought on day 10 and takes
// 4 days counts from day 14 on. Zero means that it was never bought.
bool available(const GameState& state, const std::string& build) {
    const Int ready = data(state)["builds"][build].whole();
    return ready > 0 && state.day >= ready;
}

Int capacity(const GameState& state) { return available(state, "worker") ? 20 : 10; }

Int mass_of(const Value& parts) {
    Int grams = 0;
    for (const Value& part : parts.list()) grams += part["mass"].whole();
    return grams;
}
Int stock_mass(const GameState& state) { return mass_of(data(state)["stock"]); }

// A stack weighs the mass of one piece times the pieces in it.
Int grams_of(const Value& meat) { return Livestock::mass(meat) * meat["quantity"].whole(); }

// Starts from all uids and strikes out whatever isn't meat, is protected, lies elsewhere than in
// the shop or a crate, or can't be reached from the shop.
std::vector<Int> home_sources(const GameState& state) {
    std::vector<Int> uids = state.uids();
    std::erase_if(uids, [&](Int uid) {
        const Value& item = state.item(uid);
        const std::string& place = state.inventory_kind(item["inventory"]);
        return !Livestock::is_meat(item["kind"]) || ShopQuickActions::is_protected(item) ||
               !is_one_of(place, {"shop", "crate"}) || !StorageRules::shop_accessible(state, uid);
    });
    return uids;
}

// The first day on which the line has room for so many cans, next to what is planned already.
static Int estimated_start(const GameState& state, Int count, Int ready) {
    // Cans planned for each day. A start that has passed counts for today, since that work is
    // still to be done. With room for 10, and 5 cans planned on day 5 and 10 on day 6, a batch of
    // 10 wanted from day 5 gets day 7. The search ends because a batch of 5 or 10 fits any empty
    // day.
    std::map<Int, Int> planned;
    for (const Value& batch : data(state)["orders"].list())
        if (is_one_of(batch["status"], {"waiting", "transit", "queued", "producing"}))
            planned[std::max(state.day, batch["start"].whole())] += batch["count"].whole();
    while (planned[ready] + count > capacity(state)) ++ready;
    return ready;
}

// The quote

static Int pig_meat_left(const GameState& state) {
    if (!available(state, "pig")) return 0;
    // pig_used belongs to pig_day only. After 200g taken today 400g are left, but the same 200g
    // from an earlier day leave the full 600g.
    const bool began_today = data(state)["pig_day"] == state.day;
    return std::max<Int>(0, PIG_GRAMS_A_DAY - (began_today ? data(state)["pig_used"].whole() : 0));
}

// Fills the need from one source after another: stock, pigs, the player's meat, and the market for
// the rest. Ten cans need 1000g; with 300g in stock and 600g from the pigs, 100g remain for home
// or for buying.
static void find_meat(const GameState& state, Dict& quote, bool use_home) {
    Int needed = quote["count"].whole() * GRAMS_A_CAN;
    const auto take = [&](Int there) {
        const Int taken = std::min(needed, there);
        needed -= taken;
        return taken;
    };
    quote.set("stock", take(stock_mass(state)));
    quote.set("industry", take(pig_meat_left(state)));
    Int from_home = 0;
    List parts;
    for (Int uid : use_home ? home_sources(state) : std::vector<Int>()) {
        const Int grams = take(grams_of(state.item(uid)));
        // Once the need is met take gives zero, and no further stack gets reserved for nothing.
        if (grams == 0) break;
        parts.push(Dict{{"uid", uid}, {"mass", grams}});
        from_home += grams;
    }
    quote.set("parts", parts);
    quote.set("home_g", from_home);
    // What nobody could give is bought, so the four sources add up to the need exactly. The check
    // of a saved batch relies on that sum.
    quote.set("buy_g", needed);
}

struct MeatPrice {
    Int coins, grams;

    // Rounds up to whole coins: 101g at 3 coins for 5g are 303 / 5, so 61. Zero grams still cost
    // nothing.
    Int of(const Value& bought) const { return (bought.whole() * coins + grams - 1) / grams; }
};
// A full day's 600g from the pigs cost 160, or 100 once they are fed from the factory's own feed.
constexpr MeatPrice BOUGHT{3, 5}, FROM_PIGS{4, 15}, FROM_FED_PIGS{1, 6};

// Meat from stock or from home adds nothing to the bill. Five cans of bought meat cost 300 for
// meat, 75 for packing, 75 for labor and 50 for delivery, 500 in all; with the packaging line the
// packing falls to 20.
static void price(const GameState& state, Dict& quote) {
    const MeatPrice& pigs = available(state, "feed") ? FROM_FED_PIGS : FROM_PIGS;
    const Int meat = BOUGHT.of(quote["buy_g"]) + pigs.of(quote["industry"]),
              pack = quote["count"].whole() * (available(state, "packaging") ? 4 : 15);
    quote.set("meat_cost", meat);
    quote.set("pack_cost", pack);
    quote.set("total", meat + pack + quote["labor"].whole() + quote["delivery"].whole());
}

Dict preview(const GameState& state, Int count, bool use_home, const std::string& phase) {
    constexpr Int MOST_BATCHES = 64, LABOR = 15, DELIVERY = 50;
    // Every key is set from the start, so a refused quote has the same shape as a good one. Day,
    // cash and revision are in it because "order" compares the whole: a change in any of them
    // makes an old quote stale.
    Dict quote{{"count", count},
               {"home", use_home},
               {"day", state.day},
               {"cash", state.cash},
               {"revision", data(state)["revision"]},
               {"parts", List()},
               {"stock", 0},
               {"industry", 0},
               {"home_g", 0},
               {"buy_g", 0},
               {"meat_cost", 0},
               {"pack_cost", 0},
               {"labor", product(count, LABOR)},
               {"delivery", DELIVERY},
               {"total", 0},
               {"start", state.day},
               {"due", state.day + DAYS_TO_SHOP},
               {"error", ""}};
    const bool is_size = count == 5 || count == 10;
    if (!own(state)) {
        quote.set("error", "还没有远程工厂。");
    } else if (!is_size || data(state)["orders"].size() >= MOST_BATCHES) {
        quote.set("error", "请选择5罐或10罐，先处理已有的生产记录。");
    }
    if (quote["error"] != "") return quote;

    find_meat(state, quote, use_home);
    price(state, quote);
    // The employee takes meat along while the shop is open, and it is a night on the way.
    const Int days_to_factory = quote["home_g"].whole() == 0 ? 0 : phase == "evening" ? 2 : 1;
    // Without meat from home the line could begin today. On day 10 such meat allows day 11 at the
    // earliest, or day 12 when it is ordered in the evening.
    const Int start = estimated_start(state, count, state.day + days_to_factory);
    quote.set("start", start);
    quote.set("due", start + DAYS_TO_SHOP);
    const Int missing = quote["total"].whole() - state.cash;
    // The figures stay in the quote even when the cash doesn't suffice.
    if (missing > 0) quote.set("error", format_text("现金不足，还差%d。", missing));
    return quote;
}

// The employee, and the days

bool staff_needed(const GameState& state) {
    // Without "industry" in the shop the employee is needed as long as there is a factory. With
    // it, he is needed only while batches or shipments are open.
    const Value& record = data(state);
    return own(state) && (!state.inventories["shop"].has("industry") || !record["orders"].empty() ||
                          !record["raw"].empty());
}

// hand_over compares this day with today, so without it no meat can be handed over.
void staff_today(GameState& state) {
    if (staff_needed(state)) edit_data(state)["staff_day"] = state.day;
}

// Start and due move together, since the saved record is refused when they aren't DAYS_TO_SHOP
// apart.
static void plan(Edit batch, const char* status, Int start) {
    batch["status"] = status;
    batch["start"] = start;
    batch["due"] = start + DAYS_TO_SHOP;
}

// What is due comes into stock, as far as the record takes it. The rest stays on the way.
static Lines receive_meat(GameState& state) {
    Lines news;
    const Edit record = edit_data(state);
    const Value shipments = record["raw"];
    List stock = Value(record["stock"]), travelling;
    for (const Value& shipment : shipments.list()) {
        // Meat on its way back to the player never enters the stock; it waits here until
        // collect_meat fetches it.
        if (shipment["return_home"].flag() || shipment["due"].whole() > state.day) {
            travelling.push(shipment);
            continue;
        }
        // With 255 parts in stock, a shipment of three leaves one there and keeps two.
        List left;
        for (const Value& part : shipment["parts"].list())
            (stock.size() < MOST_PARTS ? stock : left).push(part);
        if (left.size() < shipment["parts"].size()) news.push_back("员工送达备用原料，已进入厂内供货。");
        if (left.empty()) continue;
        travelling.push(shipment);
        // The shipment keeps its id and due day and only its parts shrink, so the next morning
        // tries again.
        travelling.edit()[travelling.size() - 1]["parts"] = left;
    }
    record["stock"] = stock;
    record["raw"] = travelling;
    return news;
}

// A batch may go through several of its states in one morning.
static void advance(GameState& state, Int place, Lines& news) {
    const Edit batch = edit_data(state)["orders"][place];
    const Int today = state.day, count = batch["count"].whole();
    // Meat that is still at home arrives a day after it is handed over, so tomorrow is the
    // earliest start.
    if (batch["status"] == "waiting") plan(batch, "waiting", estimated_start(state, count, today + 1));
    if (batch["status"] == "transit" && batch["raw_due"].whole() <= today) {
        batch["status"] = "queued";
        news.push_back(format_text("本批%dg家中肉料已送到工厂，托运费0。", batch["home_g"].whole()));
    }
    // A batch started on day 5 ships on the morning of day 6 and, due on day 7, arrives then.
    // These are separate ifs so that a batch that is overdue can take both steps at once.
    if (batch["status"] == "producing" && batch["start"].whole() < today) {
        batch["status"] = "shipping";
        news.push_back(format_text("%d罐午餐肉生产完成，员工明日送到家。", count));
    }
    if (batch["status"] == "shipping" && batch["due"].whole() <= today) {
        batch["status"] = "arrived";
        news.push_back(format_text("工厂%d罐午餐肉已到家，满仓可留在待收单。", count));
    }
}

// Those that have all they need, as many as the line can make today.
void start_ready(GameState& state) {
    const Value orders = data(state)["orders"];
    // Counts what was already started today, because "order" calls this again later in the day and
    // the limit is for the whole day.
    Int cans = 0;
    for (const Value& batch : orders.list())
        if (batch["status"] == "producing" && batch["start"] == state.day) cans += batch["count"].whole();
    for (Int place = 0; place < orders.size(); ++place) {
        const Value& batch = orders[place];
        const Int count = batch["count"].whole();
        // A batch that doesn't fit is passed over, not waited for. With room for 10, batches of 5,
        // 10 and 5 let the first and the third start.
        if (batch["status"] != "queued" || batch["start"].whole() > state.day ||
            cans + count > capacity(state))
            continue;
        plan(edit_data(state)["orders"][place], "producing", state.day);
        cans += count;
    }
}

// The order matters: advance comes before start_ready so that a batch whose meat arrives this
// morning can be made today.
Lines morning(GameState& state) {
    if (!own(state)) return {};
    Lines news = receive_meat(state);
    const Int batches = data(state)["orders"].size();
    for (Int place = 0; place < batches; ++place) advance(state, place, news);
    start_ready(state);
    for (Int place = 0; place < batches; ++place) {
        const Edit batch = edit_data(state)["orders"][place];
        // Only those that found no room are put off until tomorrow; a later start stays as it is.
        if (batch["status"] == "queued" && batch["start"].whole() <= state.day)
            plan(batch, "queued", state.day + 1);
    }
    edit_data(state)["revision"] += 1;
    return news;
}

}  // namespace RemoteFactory
