/*
 * Fills the shop's facilities from public stock, one after another by priority. For each of them
 * allocate looks up a supply function in the FACILITIES table and runs it on a copy of the game
 * state. An empty answer makes the copy the real state, while a refusal drops it, so no facility
 * is left half filled. The next one therefore sees the stock that the earlier ones left over. The
 * supply functions work out what is missing and move it in or use it up, without undoing anything
 * themselves when they fail.
 */
#include "rules/livestock/night_supply.h"

#include <algorithm>
#include <tuple>

#include "base/text.h"
#include "rules/facilities/cooking.h"
#include "rules/facilities/purification.h"
#include "rules/facilities/stove_cooking.h"
#include "rules/facilities/supplies.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/shop/shop_quick_actions.h"

namespace {

// What anybody may take, the oldest stacks first.
bool is_public(const GameState& state, const Value& item) {
    // What the player has kept back, what is no longer usable and what lies in any other kind of
    // inventory is left alone.
    return !StorageRules::is_kept(item) && FoodQuality::usable(item) &&
           is_one_of(state.inventory_kind(item["inventory"]), {"shop", "crate", "bag"});
}

std::vector<Int> public_stock(const GameState& state, const std::string& kind) {
    // Uids are gathered before anything moves, so callers can change the items while they go
    // through the list.
    std::vector<Int> stacks;
    for (const auto& [uid, item] : state.items().dict())
        if (item["kind"] == kind && is_public(state, item)) stacks.push_back(uid.whole());
    return stacks;
}

std::string shortage(const std::string& kind, Int missing) {
    return format_text("公共库存缺少%s %d。", ItemCatalog::name_of(kind), missing);
}

// Into a grid, or used up on the spot.
std::string take(GameState& state, const std::string& kind, Int needed, const std::string& destination = "") {
    // Callers may pass a plain difference: zero or less means that enough is there already.
    if (needed <= 0) return "";
    // With individual items, water that is used up on the spot is measured in millilitres, so the
    // units are converted. Water that goes into a grid still moves as items below.
    if (state.individual_items && kind == "water" && destination.empty())
        return LivingResources::take_water(state, kind, needed * Farming::ML_PER_WATER_UNIT) ? ""
                                                                                             : "净水不足。";
    for (const Int uid : public_stock(state, kind)) {
        // Stacks are emptied in turn: a need of 5 takes 3 from a stack of 3, then 2 from the next.
        // A shortage shows only after the stacks before it are gone, which is why the caller must
        // work on a copy.
        const Int units = std::min(needed, state.item(uid)["quantity"].whole());
        if (destination.empty())
            state.use_up(uid, units);
        else if (ShopQuickActions::move_units(state, uid, destination, units) < units)
            return "设施内放不下补料。";
        needed -= units;
        if (needed == 0) return "";
    }
    return shortage(kind, needed);
}

std::string supply_soil(GameState& state, Int soil) {
    constexpr Int FERTILIZER = 30;
    const Value trough = state.item(soil);
    std::vector<Value> growing = Farming(state).crops(soil);
    // Ripe crops are left out before the needs are worked out, so they ask for neither water nor
    // fertilizer.
    std::erase_if(growing, Farming::ripe);
    const GrowthNeeds needs = Farming::talent_needs(state, trough, growing);
    const Int water = std::max<Int>(0, needs.water - trough["state"]["water"].whole());
    const Int missing = std::max<Int>(0, needs.fertility - trough["state"]["fertility"].whole());
    // Sacks are whole, so the number is rounded up: 35 points missing need (35 + 29) / 30 = 2
    // sacks, which give 60.
    const Int sacks = (missing + FERTILIZER - 1) / FERTILIZER;
    if (std::string refusal = take(state, "water", water); !refusal.empty()) return refusal;
    if (std::string refusal = take(state, "fertilizer", sacks); !refusal.empty()) return refusal;
    Edit filled = state.edit_item(soil)["state"];
    filled["water"] += water;
    // Rounding up can give more than the soil holds; what goes over the limit is lost.
    filled["fertility"] = std::min(Farming::FULL_FERTILITY, filled["fertility"].whole() + sacks * FERTILIZER);
    return "";
}

// In the first shops, where animals ate what lay in their cage. Today they are fed by hand.
std::string supply_cage(GameState& state, Int cage) {
    const Husbandry husbandry(state);
    const Int needed = std::max<Int>(0, husbandry.feed_requirement(cage) - husbandry.stored_feed(cage));
    const std::string inside = state.inner_id(cage);
    Int feed = 0;
    // Feed is counted beforehand and only what exists is asked for, so that grain can make up the
    // rest: with 5 needed and 3 feed in stock, 2 grain are taken. If the grain falls short too,
    // the whole cage is refused.
    for (const Int uid : public_stock(state, "feed")) feed += state.item(uid)["quantity"].whole();
    feed = std::min(feed, needed);
    const std::string refusal = take(state, "feed", feed, inside);
    return refusal.empty() ? take(state, "grain", needed - feed, inside) : refusal;
}

Int units_in(const GameState& state, const std::string& inventory, const std::string& kind) {
    Int units = 0;
    for (const Value& item : state.contents(inventory)) {
        // Kept items don't count towards the need, even though they lie inside and take up room.
        if (item["kind"] == kind && !StorageRules::is_kept(item)) units += item["quantity"].whole();
    }
    return units;
}

// Spent ones stay where they are.
std::string add_filters(GameState& state, const std::string& inside, Int uses) {
    for (const Value& item : state.contents(inside)) {
        // The uses left in filters already inside are subtracted first. If they cover the need,
        // the loop below moves nothing.
        if (!StorageRules::is_kept(item)) uses -= item["state"]["uses"].whole();
    }
    for (const std::string& kind : ItemCatalog::kinds_by(&ItemDefinition::filters)) {
        for (const Int uid : public_stock(state, kind)) {
            const Int left = state.item(uid)["state"]["uses"].whole();
            // Filters go in whole until the need is covered: with 6 uses missing, two filters of 5
            // are moved and 4 uses are left over. Running out of filters isn't reported here; the
            // preview at the end of supply_purifier has to judge that.
            if (uses <= 0 || left <= 0) continue;
            const Cell cell = state.first_space(kind, inside, false, uid);
            if (cell == GameState::NO_CELL) return "设施内放不下滤芯。";
            if (std::string refusal = state.move_item(uid, inside, cell, false); !refusal.empty())
                return refusal;
            uses -= left;
        }
    }
    return "";
}

std::string supply_purifier(GameState& state, Int purifier) {
    const std::string inside = state.inner_id(purifier);
    const Int litres = state.item(purifier)["state"]["batch"].whole();
    // Without a batch there is nothing to prepare, which counts as success.
    if (litres == 0) return "";
    const Int missing = litres - units_in(state, inside, "raw_water");
    if (std::string refusal = take(state, "raw_water", missing, inside); !refusal.empty()) return refusal;
    if (std::string refusal = add_filters(state, inside, Purification::filter_uses(state.item(purifier)));
        !refusal.empty())
        return refusal;
    // The filled purifier is asked for its own verdict, and any error it gives makes allocate drop
    // the transfer.
    return Purification(state).preview(purifier).error;
}

// Pieces of meat and bottles of water go in whole. What the stove doesn't take is passed over.
std::string supply_stove(GameState& state, Int stove) {
    const Cooking cooking(state);
    const auto recipe = cooking.tonight(stove);
    // A stove with no recipe for tonight needs nothing and counts as supplied.
    if (!recipe) return "";
    const std::string inside = state.inner_id(stove);
    const Dict there = find_supplies(state.contents(inside), recipe->inputs, {}, recipe->fish_only).stock;
    const Dict items = state.items();
    const std::vector<Int> uids = StorageRules::spare_first(state);
    for (const auto& [key, amount] : recipe->inputs.dict()) {
        const std::string input(key.text());
        // What already lies in the stove is subtracted, so only the difference comes from the
        // stock.
        Int missing = amount.whole() - there[key].whole();
        for (const Int uid : uids) {
            if (missing <= 0) break;
            const Value& item = items[uid];
            // supply_of answers for the whole stack, so it is divided by the quantity to learn
            // what a single unit gives.
            const Int of_one = supply_of(item, input, recipe->fish_only) / item["quantity"].whole();
            if (of_one <= 0 || !is_public(state, item) || !belongs_in(state, item, inside)) continue;
            // Rounded up to whole units, but no more than the stack has: 250 missing at 100 a unit
            // takes 3, and missing falls to -50, which ends the search for this input.
            const Int units = std::min(item["quantity"].whole(), (missing + of_one - 1) / of_one);
            if (ShopQuickActions::move_units(state, uid, inside, units) < units)
                return StoveCooking::why_full(state, inside, "设施内放不下补料。");
            missing -= units * of_one;
        }
        if (missing > 0) return shortage(input, missing);
    }
    // Having all inputs isn't enough: if the stove still names an obstacle, the supplies stay in
    // the stock.
    return cooking.obstacle(stove);
}

struct Supplied {
    std::string_view kind;
    Int priority;
    std::string (*supply)(GameState& state, Int facility);
};
// Whatever has no row here never takes part, and its default priority is 0. The gaps between the
// numbers leave room for priorities in between.
constexpr Supplied FACILITIES[] = {
    {"cage", 10, supply_cage},
    {"soil", 20, supply_soil},
    {"stove", 30, supply_stove},
    {"purifier", 40, supply_purifier},
};

const Supplied* find(const std::string& kind) {
    const auto* found = std::ranges::find(FACILITIES, kind, &Supplied::kind);
    return found == std::end(FACILITIES) ? nullptr : found;
}

bool takes_part(const GameState& state, const Value& item) {
    // With individual items, cages are left out even when their auto_supply is set.
    const bool is_fed_by_hand = state.individual_items && item["kind"] == "cage";
    return find(item["kind"]) && !is_fed_by_hand && item["state"]["auto_supply"].flag();
}

}  // namespace

Int NightSupply::default_priority(const std::string& kind) {
    const Supplied* row = find(kind);
    return row ? row->priority : 0;
}

MorningNews NightSupply::allocate(GameState& state) {
    std::vector<Value> facilities = state.contents("shop");
    // This also guarantees that find below returns a row, since takes_part asks it for the same
    // kind.
    std::erase_if(facilities, [&](const Value& item) { return !takes_part(state, item); });
    std::ranges::sort(facilities, {}, [](const Value& item) {
        // A facility's own supply_priority wins over the default of its kind. Equal priorities are
        // settled by uid, so cage #7 comes before cage #12 and the order is the same each night.
        return std::tuple(item["state"].get("supply_priority", default_priority(item["kind"])),
                          item["uid"].whole());
    });
    MorningNews news;
    for (const Value& facility : facilities) {
        const Int uid = facility["uid"].whole();
        // Copied anew for each facility, so that one refusal undoes nothing that earlier
        // facilities received.
        GameState copy = state;
        const std::string refusal = find(facility["kind"])->supply(copy, uid);
        if (refusal.empty()) state.take_over(copy);
        news.tell(refusal.empty() ? MorningNews::routine : MorningNews::failed,
                  format_text("补料 · %s #%d：%s", ItemCatalog::name_of(facility["kind"]), uid,
                              refusal.empty() ? "所需物资已备齐。" : refusal + " 未转移公共物资。"));
    }
    return news;
}
