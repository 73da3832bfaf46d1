/*
 * Packs a new shop from options bought with points, and works out what the lasting ones do on
 * later days. A selection is checked by validation_error, then apply writes it into the shop's
 * "opening" record together with the day. The later effects read that record through enabled and
 * days_open. Draws hash the day or an item's uid instead of rolling dice, so the same state gives
 * the same answer when asked twice. Goods go through give or give_packed, which stop at the first
 * stack that finds no place.
 */
#include "rules/menu/opening_supplies.h"

#include <algorithm>

#include "base/chance.h"
#include "base/content.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/industry/salvage_box.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/trading.h"

namespace OpeningSupplies {

// Anything at all in the "special" column marks an option as special; the text itself is not
// looked at.
static const Content::Once<std::vector<SupplyOption>> OPTIONS([] {
    std::vector<SupplyOption> options;
    for (const Content::Row& row : Content::Table("opening_supplies.tsv"))
        options.push_back({.id = row.text("id"),
                           .name = row.text("name"),
                           .text = row.text("text"),
                           .caption = row.text("caption"),
                           .icon = row.text("icon"),
                           .cost = row.whole("cost"),
                           .special = !row.is_empty("special"),
                           .goods = row.amounts("goods")});
    return options;
});

static constexpr Int CASH_UNIT = 30;

static const Value& opening(const GameState& state) { return state.inventories["shop"]["opening"]; }

const std::vector<SupplyOption>& options() { return *OPTIONS; }

// The pointer leads into OPTIONS itself, so it is not the caller's to free.
const SupplyOption* find_option(const KeyView& id) {
    const auto found = std::ranges::find(*OPTIONS, id.text(), &SupplyOption::id);
    return found == OPTIONS->end() ? nullptr : &*found;
}

// Every id must be a known one, because the option is used without a null check. validation_error
// therefore calls this only after its loop has looked at each id.
Int cost(const Value& selection) {
    Int points = 0;
    for (const auto& [id, count] : selection.dict()) points += find_option(id)->cost * count.whole();
    return points;
}

// "cash" is an option like the others, but its count is paid out as money: 3 of them give 90.
Int cash(const Value& selection) { return CASH_UNIT * selection["cash"].whole(); }

// The first rule that is broken gives the message; "" means that the selection is valid. With a
// bonus of 4, an ordinary option may be taken up to 12 times and everything together may cost 12,
// but the special ones must still fit into the basic 8.
std::string validation_error(const Value& selection, Int bonus) {
    if (bonus < 0 || bonus > BONUS_CAP) return "永久补给点无效。";
    if (!selection.is_dict()) return "携带物选择无效。";
    Int for_special = 0;
    for (const auto& [id, count] : selection.dict()) {
        const SupplyOption* option = find_option(id);
        if (!option || !count.is_whole()) return "携带物条目无效。";
        // The count is bounded before cost multiplies it. Zero is refused too, so an option that
        // isn't taken must be absent.
        if (!count.is_whole(1, option->special ? 1 : BUDGET + bonus)) return "携带数量无效。";
        if (option->special) for_special += option->cost;
    }
    if (for_special > BUDGET) return "特殊物件只能使用基础8点。";
    return cost(selection) > BUDGET + bonus ? "携带点数不足。" : "";
}

Dict adjusted(const Value& selection, const std::string& id, Int units, Int bonus) {
    Dict changed = selection;
    const Int count = selection[id].whole() + units;
    // An option that falls to nothing is erased, since validation_error refuses a count of 0.
    count > 0 ? changed.set(id, count) : void(changed.erase(id));
    // Taking out is always allowed: the points may have become fewer meanwhile.
    return units < 0 || validation_error(changed, bonus).empty() ? changed : Dict(selection);
}

bool enabled(const GameState& state, const std::string& id) {
    return opening(state)["supplies"][id].whole() > 0;
}

// Splits the units into stacks: 25 of a kind that stacks to 10 become 10, 10 and 5. The properties
// go into the search as well as into the new item, so that the space is sought for the very thing
// that is added.
bool give(GameState& state, const std::string& kind, Int count, const Value& properties) {
    const Int most = state.stack_limit(kind);
    for (Int left = count; left > 0; left -= most) {
        const Cell cell = state.first_space(kind, "shop", false, 0, properties);
        if (cell == GameState::NO_CELL) return false;
        if (state.add_item(kind, "shop", cell, std::min(left, most), properties) == 0) return false;
    }
    return true;
}

// Stops at the first kind that doesn't fit; the kinds after it are not tried.
bool give_all(GameState& state, const Value& goods) {
    return std::ranges::all_of(goods.dict(), [&](const auto& each) {
        return give(state, std::string(each.key.text()), each.value.whole());
    });
}

// Puts one stack, no larger than the stack limit, into the first crate in the shop that has a
// space for it. "inner" names the container inside the crate.
static bool pack(GameState& state, const std::string& kind, Int units) {
    for (const Value& crate : state.contents("shop")) {
        if (crate["kind"] != "crate") continue;
        const Cell cell = state.first_space(kind, crate["inner"]);
        if (cell != GameState::NO_CELL) return state.add_item(kind, crate["inner"], cell, units) > 0;
    }
    return false;
}

// Crates that stand there already are filled first, and a new one is put down only when none of
// them takes the next stack. False means that there was no place for another crate, or that the
// stack didn't go into it either.
bool give_packed(GameState& state, const std::string& kind, Int count) {
    const Int most = state.stack_limit(kind);
    for (Int left = count; left > 0; left -= most) {
        const Int units = std::min(left, most);
        if (pack(state, kind, units)) continue;
        if (!give(state, "crate", 1) || !pack(state, kind, units)) return false;
    }
    return true;
}

// A selection that isn't valid changes nothing. If goods run out of room later, the record and the
// goods placed so far remain, but no money is paid.
bool apply(GameState& state, const Value& selection, Int bonus) {
    if (!validation_error(selection, bonus).empty()) return false;
    Edit record = state.inventories.edit("shop")["opening"];
    record["supplies"] = selection;
    record["supply_bonus"] = bonus;
    // days_open counts from this day, and with it the letter and the maps.
    record["start_day"] = state.day;
    for (const auto& [id, count] : selection.dict()) {
        const SupplyOption& option = *find_option(id);
        // Once there are permanent points, ordinary goods go into crates; special ones lie on the
        // floor in any case.
        const bool packed = bonus > 0 && !option.special;
        for (const auto& [key, units] : option.goods.dict()) {
            const std::string kind(key.text());
            // An option with 2 units of a kind, taken 3 times, is handed over as 6 at once, so
            // that they share stacks.
            const Int all = units.whole() * count.whole();
            if (!(packed ? give_packed(state, kind, all) : give(state, kind, all))) return false;
        }
    }
    state.cash += cash(selection);
    return true;
}

Int cat_bonus(const GameState& state) {
    if (!enabled(state, "cat")) return 0;
    // The hash leaves 0 to 99, and 30 of these values draw a customer. The day is the only input,
    // so the answer holds all day.
    return text_hash(format_text("lucky-cat:%d", state.day)) % 100 < 30 ? 1 : 0;
}

// 0 on the day of opening. A record without a start day counts from day 1.
static Int days_open(const GameState& state) { return state.day - opening(state).get("start_day", 1); }

// Two days after the opening and every third day from then on: a shop opened on day 1 gets the
// merchant on days 3, 6 and 9.
bool letter_day(const GameState& state) { return enabled(state, "letter") && days_open(state) % 3 == 2; }

// Somebody of today who has something to sell comes a second time, as the merchant of the letter. What he
// asks for and what he has to tell he keeps for his own visit.
void add_visitors(Trading& trading) {
    const auto& queue = trading.customers.list();
    // The mark set further down keeps a second call on the same day from adding another merchant.
    const bool is_here =
        std::ranges::any_of(queue, [](const Value& customer) { return customer["opening_visitor"].flag(); });
    // An empty queue has to be turned away here, because the draw below divides by its size.
    if (!letter_day(trading.state) || queue.empty() || is_here) return;

    const auto has_goods = [](const Value& customer) {
        return CustomerTradeRoles::sells(customer) && !customer["offers"].empty();
    };
    const Int drawn = text_hash(format_text("letter:%d", trading.state.day)) % trading.customers.size();
    Value merchant = trading.customers[drawn];
    // If the one who was drawn has nothing to sell, the first in the queue who has takes his
    // place. If there is none, the drawn one stays.
    if (!has_goods(merchant)) {
        const auto other = std::ranges::find_if(queue, has_goods);
        if (other != queue.end()) merchant = *other;
    }
    merchant.set("trade_role", "both");
    merchant.set("name", "介绍信商人 · " + merchant["name"].text());
    merchant.set("opening_visitor", true);
    // The suffix keeps his id apart from that of the customer he was taken from.
    if (merchant.has("id")) merchant.set("id", merchant["id"].text() + "_introduction");
    merchant.set("request", Dict());
    merchant.erase("story_node");
    CustomerSocial::say(merchant, DialogueCopy::person(merchant, "hobby"));
    // He can spend at least 100: a budget of 40 is raised, one of 250 stays.
    merchant.set("budget", std::max<Int>(100, merchant["budget"].whole()));
    trading.customers.push(merchant);
}

// The vegetables turn into pickles in place: only the kind changes, so the item keeps its uid.
static void finish_pickles(GameState& state, Lines& news) {
    for (const Int uid : state.uids()) {
        const Value& item = state.item(uid);
        if (item["kind"] != "pickling_veg" || FoodQuality::pickling_days(item, state.day) > 0) continue;
        state.edit_item(uid)["kind"] = "heirloom_pickles";
        news.push_back("祖传腌菜已腌好，可以拖出来了。");
    }
}

// The places that a new map could show: no other map that lies about shows them.
static std::vector<std::string> unmapped_places(const DayCycle& cycle) {
    std::vector<std::string> places;
    for (const std::string& place : *Exploration::INTEL_PLACES) {
        // All items of the state are searched, not just those on the shop's floor.
        const bool has_map = std::ranges::any_of(cycle.state.items().dict(), [&](const auto& entry) {
            return entry.value["kind"] == "intel" && entry.value["state"]["place"] == place;
        });
        if (!has_map && cycle.exploration().may_learn_of(place)) places.push_back(place);
    }
    return places;
}

static void receive_map(DayCycle& cycle, Lines& news) {
    const Int day = cycle.state.day, elapsed = days_open(cycle.state);
    // Every second day, beginning two days after the opening. The test for less than 2 is needed
    // because 0 is even as well.
    if (!enabled(cycle.state, "gps") || elapsed < 2 || elapsed % 2 != 0) return;
    const std::vector<std::string> places = unmapped_places(cycle);
    if (places.empty()) return;
    const auto drawn = static_cast<std::size_t>(text_hash(format_text("gps:%d", day))) % places.size();
    if (give(cycle.state, "intel", 1, Dict{{"place", places[drawn]}})) {
        news.push_back("GPS收到一张随机地图，已放入店内，点击查看。");
    } else {
        // A single map either fits or doesn't, so nothing of it lies in the shop when the place is
        // unlocked directly.
        cycle.exploration().unlock_place(places[drawn]);
        news.push_back("店内已满，GPS地图直接记到大地图上。");
    }
}

Lines morning(DayCycle& cycle) {
    Lines news;
    finish_pickles(cycle.state, news);
    receive_map(cycle, news);
    return news;
}

// The place is read before the item is removed. A map with an unknown place is refused first, and
// so is kept.
static std::string read_map(DayCycle& cycle, Int uid) {
    const std::string place = cycle.state.item(uid)["state"]["place"];
    if (std::ranges::find(*Exploration::INTEL_PLACES, place) == Exploration::INTEL_PLACES->end())
        return "这张地图没有有效地点。";
    cycle.exploration().unlock_place(place);  // one that is known already stays as it was
    cycle.state.remove_item_tree(uid);
    return "";
}

static std::string open_parcel(GameState& state, Int uid) {
    static const Dict CONTENTS[] = {
        {{"water", 2}, {"biscuit", 2}},  {{"scrap", 5}, {"metal_waste", 5}}, {{"cigarette", 2}},
        {{"medkit", 1}, {"bandage", 1}}, {{"seed", 5}, {"fertilizer", 3}},   {{"towel", 5}, {"biscuit", 2}},
    };
    // The uid and the profession settle the contents, so waiting for another day doesn't change
    // what is in a parcel.
    const std::string seed = format_text("parcel:%d:%s", uid, OpeningProfiles::identity(state));
    // Removed first, so that its own space is free for the contents.
    state.remove_item_tree(uid);
    const bool fits = give_all(state, CONTENTS[text_hash(seed) % std::ssize(CONTENTS)]);
    return fits ? "" : "店内空间不足，请整理后再打开；包裹不会消耗。";
}

// Returns what to tell the player if it can't be opened, or "". A salvage box comes before the
// test for being away, so it goes to SalvageBox on an expedition too; everything else waits for
// the return.
std::string use(DayCycle& cycle, Int uid) {
    const std::string kind = cycle.state.item(uid)["kind"];
    if (kind == "salvage_box") return SalvageBox::open(cycle, uid);
    if (cycle.is_away()) return "请回店后打开。";
    if (kind.empty()) return "物品已不在这里。";
    if (kind == "intel") return read_map(cycle, uid);
    return kind == "mystery_parcel" ? open_parcel(cycle.state, uid) : "这件物品不能打开。";
}

}  // namespace OpeningSupplies
