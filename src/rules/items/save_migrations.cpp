// Shops from earlier versions of the game: whole stacks become today's, and things take their present shapes.
// Grids grow where that needs room. What can't be done is refused, and the stored shop stays as it was.
#include <algorithm>

#include "base/text.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/industry/remote_factory.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/stack_trade_credit.h"

// Those that belong to no thing but to the shop itself, its vehicles and factories, and what is fixed to a
// cage.
static bool has_fixed_size(const GameState& state, const std::string& inventory) {
    const Value& grid = state.inventories[inventory];
    return (grid["owner"] == 0 && inventory != "shop") ||
           is_one_of(grid["kind"], {"feeder", "egg_bin", "manure_bin"});
}

static bool add_row(GameState& state, const std::string& inventory,
                    Int most_rows = GameState::MOST_CELLS_A_SIDE) {
    const Cell size = state.inventories[inventory]["size"].cell();
    if (size.y >= most_rows || has_fixed_size(state, inventory)) return false;
    state.inventories.edit(inventory)["size"] = Cell(size.x, size.y + 1);
    return true;
}

static bool add_row_or_column(GameState& state, const std::string& inventory) {
    if (add_row(state, inventory)) return true;
    const Cell size = state.inventories[inventory]["size"].cell();
    if (size.x >= GameState::MOST_CELLS_A_SIDE || has_fixed_size(state, inventory)) return false;
    state.inventories.edit(inventory)["size"] = Cell(size.x + 1, size.y);
    return true;
}

// What `search` finds, if need be after the grid has grown a few times.
static Cell search_growing(const auto& search, const auto& grow) {
    Cell cell = search();
    while (cell == GameState::NO_CELL && grow()) cell = search();
    return cell;
}

// Onto the shop's floor, which grows: there it is no find of an outing any more. False when even that is
// full.
static bool bring_home(GameState& state, Int uid) {
    const auto search = [&] { return state.first_space(state.item(uid)["kind"], "shop", false, uid); };
    const Cell cell =
        search_growing(search, [&] { return add_row(state, "shop", GameState::MOST_SHOP_ROWS); });
    if (cell == GameState::NO_CELL) return false;
    state.edit_item(uid)["state"].erase("loot_day");
    state.put_at(uid, "shop", cell, false);
    return true;
}

enum class Parted : char { done, too_many_things, no_room };

// Leaves `most` units of a stack where it lies and puts the others beside it, `most` to a stack.
static Parted part(GameState& state, const Value& stack, Int most) {
    const std::string& inventory = stack["inventory"];
    const Int all = stack["quantity"].whole();
    const bool rotated = stack["rotated"].flag();
    if (all <= most) return Parted::done;
    Edit first = state.edit_item(stack["uid"].whole());
    first["quantity"] = most;
    first["state"] = StackTradeCredit::properties_for(stack, most);

    Occupancy occupied = state.occupancy(inventory);
    for (Int offset = most; offset < all; offset += most) {
        if (state.items().size() >= GameState::MOST_ITEMS) return Parted::too_many_things;
        const Int uid = state.next_uid++, quantity = std::min(most, all - offset);
        Dict part = stack;
        part.set("uid", uid);
        part.set("quantity", quantity);
        part.set("state", StackTradeCredit::properties_for(stack, quantity, offset));
        // Stored before it has a place, so that it is judged in the shape of its time and not as a new thing.
        state.store_item(part);
        auto search = [&] {
            return state.first_space(stack["kind"], inventory, rotated, uid, Dict(), &occupied);
        };
        auto grow = [&] {
            const bool grown = add_row_or_column(state, inventory);
            occupied = state.occupancy(inventory, uid);
            return grown;
        };
        const Cell cell = search_growing(search, grow);
        if (cell == GameState::NO_CELL) {
            if (!bring_home(state, uid)) return Parted::no_room;
            continue;
        }
        state.put_at(uid, inventory, cell, rotated);
        occupied.mark(state.item(uid));
    }
    return Parted::done;
}

static Parted part_all(GameState& state) {
    const Value stacks = state.items();
    for (const auto& [uid, stack] : stacks.dict()) {
        const Parted parted = part(state, stack, state.stack_limit(stack["kind"]));
        if (parted != Parted::done) return parted;
    }
    RemoteFactory::keep_promises(state);
    return Parted::done;
}

std::string GameState::unstack_food() {
    const Parted parted = part_all(*this);
    if (parted == Parted::too_many_things) return "旧堆叠拆分超过物品上限，原存档已保留。";
    return parted == Parted::no_room ? "旧堆叠拆分空间不足，原存档已保留。" : "";
}

std::string GameState::enable_individual_items() {
    if (individual_items) return "";
    GameState copy = *this;
    copy.individual_items = true;
    const Parted parted = part_all(copy);
    if (parted == Parted::too_many_things) return "旧库存拆分后超出存档物品上限，原物资已保留。";
    if (parted == Parted::no_room) return "旧库存拆分所需空间超出上限，原物资已保留。";
    take_over(copy);
    individual_items = true;
    return "";
}

// Where a thing could lie in its own inventory, if it can without moving. Taken out of the items, it counts
// as new.
static Cell find_place(const GameState& state, const Value& item, bool rotated, const Value& properties) {
    const std::string &kind = item["kind"], &inventory = item["inventory"];
    const Int uid = state.has_item(item["uid"].whole()) ? item["uid"].whole() : 0;
    const Cell cell = cell_of(item);
    if (state.placement_error(kind, inventory, cell, rotated, uid, properties).empty()) return cell;
    return state.first_space(kind, inventory, rotated, uid, properties);
}

// Things that stood upright lie down. What finds no room for that is turned, which covers the cells it had.
static void lay_down(GameState& state, const std::string& kind, const KeyView& mark) {
    const Value old_items = state.items();
    for (const auto& [key, item] : old_items.dict()) {
        if (item["kind"] != kind || item["state"][mark].flag()) continue;
        Dict lying = item["state"];
        lying.set(mark, true);
        Cell cell = find_place(state, item, false, lying);
        const bool turned = cell == GameState::NO_CELL && !item["rotated"].flag();
        if (cell == GameState::NO_CELL) cell = cell_of(item);
        state.edit_item(key.whole())["state"] = lying;
        state.put_at(key.whole(), item["inventory"], cell, turned);
    }
}

std::string GameState::migrate_animal_sizes() {
    lay_down(*this, "rat", "rat_horizontal");
    lay_down(*this, "meat_medium", "medium_horizontal");
    const Value old_items = items(), old_inventories = inventories;
    List brought_home;
    for (const auto& [key, animal] : old_items.dict()) {
        const bool has_body = animal["kind"] == "rat" || animal["kind"] == "chicken";
        if (!has_body || animal["state"]["body_grid"].flag()) continue;
        const std::string& inventory = animal["inventory"];
        const bool rotated = animal["rotated"].flag();
        Dict grown = animal["state"];
        grown.set("body_grid", true);
        const Cell cell = search_growing([&] { return find_place(*this, animal, rotated, grown); },
                                         [&] { return add_row(*this, inventory); });
        edit_item(key.whole())["state"] = grown;
        if (cell != NO_CELL) {
            put_at(key.whole(), inventory, cell, rotated);
        } else if (has_fixed_size(*this, inventory) && bring_home(*this, key.whole())) {
            brought_home.push(key.whole());
        } else {
            set_items(old_items);
            inventories = old_inventories;
            return "动物占格升级空间不足，原存档已保留。";
        }
    }
    side_values.set("animal_migration_home_uids", brought_home);
    return "";
}

static std::vector<Value> take_out(GameState& state, bool (*chosen)(const Value& item)) {
    std::vector<Value> taken;
    for (Int uid : state.uids()) {
        if (chosen(state.item(uid))) taken.push_back(state.item(uid));
    }
    for (const Value& item : taken) state.erase_item(item["uid"].whole());
    return taken;
}

// Back to where it was, or turned, or onto the shop's floor, which grows. False when there is no place.
static bool put_back(GameState& state, const Value& item) {
    bool rotated = item["rotated"].flag();
    std::string inventory = item["inventory"];
    auto search = [&] { return state.first_space(item["kind"], inventory, rotated, 0, item["state"]); };
    Cell cell = find_place(state, item, rotated, item["state"]);
    if (cell == GameState::NO_CELL) {
        rotated = !rotated;
        cell = search();
    }
    if (cell == GameState::NO_CELL) {
        rotated = false;
        inventory = "shop";
        cell = search_growing(search, [&] { return add_row(state, inventory, GameState::MOST_SHOP_ROWS); });
    }
    if (cell == GameState::NO_CELL) return false;
    state.store_item(item);
    state.put_at(item["uid"].whole(), inventory, cell, rotated);
    return true;
}

std::string GameState::migrate_fish_sizes() {
    const Value old_inventories = inventories;
    for (const auto& [id, grid] : old_inventories.dict()) {
        if (grid["kind"] == "aquarium") inventories.edit(id)["size"] = Cell(6, 6);
    }
    for (const Value& fish :
         take_out(*this, [](const Value& item) { return item["kind"] == "fresh_fish"; })) {
        if (!put_back(*this, fish)) return "旧鱼获占格升级空间不足，原存档已保留。";
    }
    return "";
}

std::string GameState::migrate_pelt_sizes() {
    auto is_old = [](const Value& item) {
        return HuntingPelts::supports(item["kind"]) && item["state"].get("pelt_grid_version", 1) < 2;
    };
    List brought_home;
    for (Value pelt : take_out(*this, is_old)) {
        pelt.edit("state")["pelt_grid_version"] = 2;
        if (!put_back(*this, pelt)) return "旧皮毛占格升级空间不足，原存档已保留。";
        const bool moved = pelt["inventory"] != item(pelt["uid"].whole())["inventory"];
        if (moved) brought_home.push(pelt["uid"]);
    }
    side_values.set("pelt_migration_home_uids", brought_home);
    return "";
}
