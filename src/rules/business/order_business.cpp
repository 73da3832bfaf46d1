/*
 * Offers the improvements in OPTIONS, pays out waiting rewards and checks what an improvement
 * leaves in a saved item. A quote from `preview` carries the refusal together with the state it
 * was based on; `apply` makes the quote again and goes ahead when both are equal, so nothing is
 * paid on outdated terms. Bookings counted by OrderProgression::finish open the options, and the
 * rewards it sets aside are handed out by `claim`. `apply` ends with `expand_food_boxes`, which
 * brings the grid of a newly improved crate in line with its mark.
 */
#include "rules/business/order_business.h"

#include <algorithm>

#include "base/text.h"
#include "rules/business/small_orders.h"
#include "rules/facilities/output_storage.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"

namespace OrderBusiness {

static constexpr Int ENOUGH = 2;  // bookings
static constexpr Int FIRST_DAY = 21, FIRST_DAY_OF_CAPACITY = 14;
static constexpr Int MOST_ROWS = 18, MORE_ROWS = 2;
static constexpr Int CLAIMED_AT_ONCE = 5;

const Option* find(const Value& id) {
    const auto* found = std::ranges::find_if(OPTIONS, [&](const Option& each) { return id == each.id; });
    return found == std::end(OPTIONS) ? nullptr : found;
}

// `focus` is looked up in the same table for tiers and for foci: "water" counts bookings about
// water, "camp" and "caravan" count bookings of that tier.
bool is_reached(const GameState& state, const Option& option) {
    return SmallOrders::data(state)["counts"][option.focus].whole() >= ENOUGH;
}

static Int rows(const GameState& state) { return state.inventories["shop"]["size"].cell().y; }

// The first reason found is the one told, with cash last. `item` matters for facilities alone; for
// "storage" and "capacity" the uid can stay 0.
static std::string error(const GameState& state, const Option& option, const Value& item) {
    const std::string_view id = option.id, kind = option.kind;
    const Int first_day = id == "capacity" ? FIRST_DAY_OF_CAPACITY : FIRST_DAY;
    if (state.day < first_day || !is_reached(state, option)) return "完成两次对应合作后再来看看吧。";
    if (kind != "shop") {
        if (item["kind"] != kind || item["inventory"] != "shop" || StorageRules::is_kept(item))
            return "请选店内未留用的对应设施。";
        if (item["state"]["order_mod"] == id) return "这台已经改造好了。";
    }
    if (id == "storage" && rows(state) >= MOST_ROWS) return "仓储已经扩建到上限。";
    if (id == "capacity" && SmallOrders::limit(state) == SmallOrders::HIGH_LIMIT)
        return "已经可以同时接三份约定。";
    return state.cash < option.price ? "现金还差一些，攒够再来吧。" : "";
}

// An unknown id keeps the error and price 0 that are set here. The day, cash, counts, item and
// size are there for the comparison in `apply`: if one of them changes, the old quote no longer
// matches.
Dict preview(const GameState& state, const std::string& id, Int uid) {
    const Dict record = SmallOrders::data(state);
    Dict quote{{"id", id},
               {"uid", uid},
               {"day", state.day},
               {"cash", state.cash},
               {"error", "找不到这项合作改造。"},
               {"price", 0},
               {"counts", Dict(record["counts"])},
               {"item", Dict(state.item(uid))},
               {"size", state.inventories["shop"]["size"]},
               {"capacity", SmallOrders::limit(state)}};
    if (const Option* option = find(id)) {
        quote.set("price", option->price);
        quote.set("error", error(state, *option, state.item(uid)));
    }
    return quote;
}

std::string apply(GameState& state, const Value& expected) {
    const std::string id = expected["id"];
    const Int uid = expected["uid"].whole();
    const Dict quote = preview(state, id, uid);
    // Asked before the comparison, so that the player hears the actual reason and not just that
    // something changed.
    if (std::string refusal = quote["error"]; !refusal.empty()) return refusal;
    if (quote != expected) return "设施或合作条件变了，再确认一下吧。";
    state.cash -= quote["price"].whole();
    if (id == "capacity") {
        SmallOrders::raise_limit(state);
    } else if (id == "storage") {
        const Cell size = quote["size"].cell();
        // The width stays. With 15 rows the shop grows to 17, and the next time to 18, not 19.
        state.inventories.edit("shop")["size"] = Cell(size.x, std::min(MOST_ROWS, size.y + MORE_ROWS));
    } else {
        state.edit_item(uid)["state"]["order_mod"] = id;
    }
    expand_food_boxes(state);
    state.changed();
    return "";
}

std::string claim(GameState& state, const Value& expected) {
    // The whole table must be as it was shown. A second click with the old table is refused,
    // because the first claim has changed it.
    const Dict rewards = SmallOrders::data(state)["rewards"];
    if (rewards.empty() || rewards != expected) return "奖励记录已经变了，再看看吧。";
    Dict left = rewards;
    // Shared by all kinds in the order of the table: of 3 and 4 waiting units, 3 and 2 are placed,
    // and 2 of the second kind stay for the next claim.
    Int allowance = CLAIMED_AT_ONCE;
    for (const auto& [kind, count] : rewards.dict()) {
        const Int units = std::min(allowance, count.whole());
        if (units > 0 && !OutputStorage::place(state, std::string(kind.text()), units).empty())
            return "店里放不下这批奖励，腾出空位后再领吧。";
        allowance -= units;
        left.set(kind, count.whole() - units);
        if (left[kind] == 0) left.erase(kind);
    }
    // Written after the loop. A refusal in the middle leaves the record whole although earlier
    // kinds are already placed, which is why such a state has to be thrown away.
    SmallOrders::edit_data(state)["rewards"] = left;
    return "";
}

void expand_food_boxes(GameState& state) {
    // The loop walks a value of its own, since `widen` changes the state meanwhile.
    const Dict grids = state.inventories;
    for (const auto& [id, grid] : grids.dict()) {
        const Value& box = state.item(grid["owner"].whole());
        if (box["kind"] == "crate" && box["state"]["order_mod"] == "cold")
            FacilityUpgrade::widen(state, box["uid"].whole());
    }
}

std::string item_error(const Value& item, Int day) {
    const Value& properties = item["state"];
    if (properties.has("order_mod")) {
        const Option* option = find(properties["order_mod"]);
        // The mark must belong to this kind of facility: "water" on a crate is refused.
        if (!option || item["kind"] != option->kind) return "设施合作改造无效。";
    }
    for (const std::string_view key : {"cold_days", "cold_last_day"}) {
        if (!properties.has(key)) continue;
        if (!FoodQuality::carries_batch_day(item["kind"])) return "非食品不能带冷藏记录。";
        // Neither the count of cold days nor the last of them can lie beyond today.
        if (!properties[key].is_whole(0, day)) return "冷藏记录无效。";
    }
    return "";
}

}  // namespace OrderBusiness
