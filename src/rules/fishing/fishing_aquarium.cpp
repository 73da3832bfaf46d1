/*
 * Moves caught fish between the player's storage and a tank at home, and judges whether the tanks
 * in a set of items and inventories are valid. A fish in a tank is an ordinary item whose grid is
 * the tank's inner one, so no separate list has to be kept in step. put_in and take_out both ask
 * error() first, then check the fish, and change the state only in a final move_item. Refusals are
 * texts for the player, and "" means that all is well.
 */
#include "rules/fishing/fishing_aquarium.h"

#include <algorithm>

#include "base/text.h"
#include "rules/business/weekly_business.h"
#include "rules/day/day_cycle.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/items/storage_rules.h"

namespace FishingAquarium {

// The order decides which reason the player reads: first whether he can act at all, then where he
// is, then the tank itself.
std::string error(const DayCycle& shop, Int uid) {
    if (std::string refusal = FishingInventory::ready_error(shop); !refusal.empty()) return refusal;
    if (!FishingInventory::at_home(shop)) return "请回到家里照看鱼缸。";
    const Value& tank = shop.state.item(uid);
    if (tank["kind"] != "aquarium") return "找不到这只鱼缸。";
    if (tank["inventory"] != "shop") return "先把鱼缸放在家中地面。";
    return StorageRules::is_protected(tank) ? "鱼缸已留用，请先取消留用。" : "";
}

// Grids that are no tank's pass at once. For a tank's, the owner of the grid is looked up, because
// error() takes the uid of the tank and not the id of its grid.
std::string grid_error(const DayCycle& shop, const std::string& inventory) {
    const bool is_tank = shop.state.inventory_kind(inventory) == "aquarium";
    return is_tank ? error(shop, shop.state.owner_of(inventory)["uid"].whole()) : "";
}

static void sort_by_age(std::vector<Value>& fish) {
    // The uid stands for age: the smaller one counts as the older.
    std::ranges::sort(fish, {}, [](const Value& one) { return one["uid"].whole(); });
}

std::vector<Value> residents(const GameState& state, Int tank) {
    if (state.item(tank)["kind"] != "aquarium") return {};
    std::vector<Value> fish = state.contents(state.inner_id(tank));
    std::erase_if(fish, [](const Value& one) { return one["kind"] != "fresh_fish"; });
    sort_by_age(fish);
    return fish;
}

static bool lies_in_vehicle(const GameState& state, const Value& fish) {
    const Value* at = &fish;
    // Climbs from the fish to the container around it, and on to the next. A fish in a bag in a
    // crate in a vehicle is found on the third step. The count of steps ends the walk if
    // containers hold each other, since an honest chain can't be longer than there are
    // inventories.
    for (Int steps = 0; steps <= state.inventories.size(); ++steps) {  // more go round in a circle
        const std::string& grid = (*at)["inventory"];
        const std::string& kind = state.inventory_kind(grid);
        if (kind == "vehicle") return true;
        const Value& owner = state.owner_of(grid);
        const bool is_open = is_one_of(kind, {"bag", "crate", "equipment_storage"});
        // Any closed or protected container on the way ends the search, even when a vehicle lies
        // further out. A tank isn't among the open kinds, so fish in a tank aboard a vehicle don't
        // count.
        if (!is_open || owner.is_nothing() || StorageRules::is_protected(owner)) return false;
        at = &owner;
    }
    return false;
}

static bool is_available(const GameState& state, const Value& fish) {
    return fish["kind"] == "fresh_fish" &&
           (StorageRules::shop_accessible(state, fish["uid"].whole(), true) || lies_in_vehicle(state, fish));
}

std::vector<Value> available(const GameState& state) {
    std::vector<Value> fish;
    // Protected fish are listed as well if they can be reached; put_in is where they are refused.
    for (const auto& [uid, item] : state.items().dict())
        if (is_available(state, item)) fish.push_back(item);
    sort_by_age(fish);
    return fish;
}

std::string put_in(DayCycle& shop, Int tank, Int uid) {
    GameState& state = shop.state;
    if (std::string refusal = error(shop, tank); !refusal.empty()) return refusal;
    // The number of fish is the limit, not the room: the grid has 6 by 6 cells, yet a sixth fish
    // is turned away here.
    if (std::ssize(residents(state, tank)) >= CAPACITY) return FULL;
    const Value& fish = state.item(uid);
    if (fish["kind"] != "fresh_fish") return "请选择一条钓获的鱼。";
    if (!is_available(state, fish)) return "请从店内、背包或载具选择鱼。";
    if (StorageRules::is_protected(fish)) return "这条鱼已留用，请先取消留用。";
    const Cell cell = state.first_space("fresh_fish", state.inner_id(tank), false, uid);
    return cell == GameState::NO_CELL ? "鱼缸已经装满。"
                                      : state.move_item(uid, state.inner_id(tank), cell, false);
}

std::string take_out(DayCycle& shop, Int tank, Int uid) {
    GameState& state = shop.state;
    if (std::string refusal = error(shop, tank); !refusal.empty()) return refusal;
    const Value& fish = state.item(uid);
    if (fish.is_nothing() || fish["inventory"] != state.inner_id(tank)) return "这条鱼已经不在缸里。";
    if (StorageRules::is_protected(fish)) return "这条鱼已留用，请先取消留用。";
    std::vector<std::string> places;
    // Bags come before the places in the shop, and the first grid with a spot wins.
    for (const Int bag : FishingInventory::bags(shop)) places.push_back(state.inner_id(bag));
    std::ranges::copy(StorageRules::destinations(state, "fresh_fish"), std::back_inserter(places));
    for (const std::string& place : places) {
        // Unlike in put_in, the spot may need the fish turned, so `rotated` must reach move_item
        // together with the cell.
        const auto [cell, rotated] = state.first_spot("fresh_fish", place, false, uid);
        if (cell != GameState::NO_CELL) return state.move_item(uid, place, cell, rotated);
    }
    return "背包和店内没有位置，这条鱼仍在缸里。";
}

std::string missed_by_opening(const DayCycle& shop) {
    const GameState& state = shop.state;
    const Int rent = shop.weekly().missing_tonight();
    const auto swims = [&](const Table::Entry& item) {
        return item.value["kind"] == "fresh_fish" &&
               state.inventory_kind(item.value["inventory"]) == "aquarium";
    };
    // Both are needed for a warning: rent still missing tonight, and at least one fish in some
    // tank.
    if (rent == 0 || std::ranges::none_of(state.items().dict(), swims)) return "";
    return format_text("今晚须结清的租金还差%d。\n鱼缸里的鱼，开店前取出来才能卖。", rent);
}

static std::string tank_error(const Value& inside, const Value& items, const Value& opening,
                              const std::vector<Value>& fish, bool has_old_sizes) {
    const Value &tank = items[inside["owner"].whole()], &state = tank["state"];
    // The mark of a starter tank counts only in a game with the fisher's opening. Under another
    // opening the tank must be marked as ordered.
    const bool is_fishers = state["starter_aquarium"].flag() && opening["id"] == "fisher";
    if (tank["quantity"] != 1 || (!state["ordered_aquarium"].flag() && !is_fishers))
        return "鱼缸必须来自电话订购或钓鱼佬开局。";
    // 10 by 1 is accepted for old saves only; 6 by 6 always is.
    const bool is_of_size = inside["size"] == INNER_SIZE || (has_old_sizes && inside["size"] == Cell(10, 1));
    if (tank["kind"] != "aquarium" || !is_of_size) return "鱼缸内部容量无效。";
    const bool are_fish = std::ranges::all_of(fish, [&](const Value& uid) {
        const Value& one = items[uid.whole()];
        return one["kind"] == "fresh_fish" && one["quantity"] == 1;
    });
    if (!are_fish) return "鱼缸只能养真实钓获的鱼。";
    return std::ssize(fish) > CAPACITY ? "鱼缸最多养5条鱼。" : "";
}

// Every tank has its grid: that is judged before.
std::string validation_error(const Value& items, const Value& inventories, const ItemPlaces& places,
                             bool has_old_sizes) {
    for (const auto& [id, inside] : inventories.dict()) {
        if (inside["kind"] != "aquarium") continue;
        // The opening is kept with the shop's inventory, so that entry is needed to judge a tank
        // anywhere. The first fault found ends the check.
        const std::string fault = tank_error(inside, items, inventories["shop"]["opening"],
                                             places.in(std::string(id.text())), has_old_sizes);
        if (!fault.empty()) return fault;
    }
    return "";
}

}  // namespace FishingAquarium
