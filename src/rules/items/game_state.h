// The world of one shop: every item on every grid, the money and the time.
//
// Grids nest: the shop's floor holds a crate, the crate's own grid holds a bag, the bag's grid holds goods.
// An inventory is one such grid; its record also says who owns it, and the record of "shop" carries
// everything else that belongs to the shop. Nothing here fails loudly: a refusal is a sentence for the
// player, or 0, or no cell.
//
// Work that may be refused halfway happens on a copy, `GameState copy = state`, and what came of it is taken
// over when all went well.
#pragma once

#include <string>
#include <vector>

#include "base/signal.h"
#include "base/value.h"
#include "rules/items/item_places.h"
#include "rules/items/occupancy.h"

class GameState {
public:
    static constexpr Int MOST_ITEMS = 5000;
    static constexpr Int MOST_CELLS_A_SIDE = 24, MOST_SHOP_ROWS = 48;  // of a grid
    static inline const Cell NO_CELL{-1, -1};
    // Others tell these two refusals, which are only about room, from all the rest.
    static constexpr const char* OUT_OF_ROOM = "位置不够，试试旋转或换一格。";
    static constexpr const char* OVERLAP = "这块位置已经有物品了。";

    Dict inventories;  // id to {size, kind, owner}
    Int next_uid = 1;  // above every uid there is; uids are never used again
    Int cash = 150;
    Int day = 1;
    static constexpr Int MORNING = 7 * 60, MIDNIGHT = 24 * 60;
    static constexpr Int LAST_MINUTE = 30 * 60;  // at 6:00 the clock waits for him to sleep
    Int minute = MORNING;                        // of the day; goes on past midnight until the player sleeps

    // How things stack: the first shops had whole stacks, and old saves are judged by the limits of their
    // time.
    bool individual_items = false;
    bool legacy_food_stacks = false, legacy_material_stacks = false;

    // Told after every operation on items below that changed something. Whoever changes fields or uses
    // put_at, store_item and edit_item tells it himself when he is done.
    Signal<> changed;
    Dict side_values;  // what a screen reads right after an action; not saved

    // The items: read here, changed through `edit_item`. Only `put_at` writes where an item lies.
    const Value& items() const { return _items; }
    const Value& item(Int uid) const { return _items[uid]; }  // nothing when there is none
    bool has_item(Int uid) const { return _items.has(uid); }
    std::vector<Int> uids() const;  // of all items, the oldest first, whatever their order in the table
    Int first_of(const std::string& kind) const;  // the oldest; 0 when there is none
    Int units_of(const std::string& kind) const;  // in all its stacks, wherever they lie
    Edit edit_item(Int uid) { return _items.edit(uid); }
    void set_items(const Value& items);  // the whole table at once
    void set_items(const Value& items, const ItemPlaces& places);
    void store_item(const Value& item);     // under its uid: in its old place of the order, or last
    void erase_item(Int uid);               // the record alone, see remove_item_tree
    void take_over(const GameState& copy);  // its items and inventories, but not its money and time
    void put_at(Int uid, const std::string& inventory, Cell cell, bool rotated);

    // What lies in an inventory, as it is now and in table order; who covers a cell (0: nobody).
    std::vector<Value> contents(const std::string& inventory) const;
    Int item_at(const std::string& inventory, Cell cell, Int ignored_uid = 0) const;

    // An item's own grid, or "". A cage has more: its nursery, feeder and bins are among `grids_of`.
    std::string inner_id(Int uid) const { return item(uid)["inner"]; }
    std::vector<std::string> grids_of(Int uid) const;
    const Value& owner_of(const KeyView& inventory) const {
        return item(inventories[inventory]["owner"].whole());
    }
    const std::string& inventory_kind(const KeyView& inventory) const {
        return inventories[inventory]["kind"];
    }

    // Placing.
    void start_new_game();
    Int stack_limit(const std::string& kind) const;

    // Why a thing may not lie there, or "". `ignored_uid` is the item that moves (0 for a new one): its own
    // cells never block it. It is judged by `properties`, or by its own state when they are empty. With an
    // occupancy, that decides which cells are free instead of the items.
    std::string placement_error(const std::string& kind, const std::string& inventory, Cell cell,
                                bool rotated = false, Int ignored_uid = 0, const Value& properties = Dict(),
                                const Occupancy* occupied = nullptr) const;
    // The first cell, row by row, where it may lie as it is turned.
    Cell first_space(const std::string& kind, const std::string& inventory, bool rotated = false,
                     Int ignored_uid = 0, const Value& properties = Dict(),
                     const Occupancy* occupied = nullptr) const;
    // The same, turned the other way where it only fits so.
    struct Spot {
        Cell cell;
        bool rotated;
    };
    Spot first_spot(const std::string& kind, const std::string& inventory, bool rotated = false,
                    Int ignored_uid = 0, const Value& properties = Dict()) const;
    Occupancy occupancy(const std::string& inventory, Int ignored_uid = 0) const;

    static Dict creation_properties(const std::string& kind, const Value& properties);
    Int add_item(const std::string& kind, const std::string& inventory, Cell cell, Int quantity = 1,
                 const Value& properties = Dict(), bool rotated = false,
                 const Occupancy* occupied = nullptr);  // its uid; 0 when refused
    std::vector<Value> remove_item_tree(Int uid);       // with everything inside; the item itself first

    // Arranging.
    std::string move_error(Int uid, const std::string& inventory, Cell cell, bool rotated) const;
    std::string move_item(Int uid, const std::string& inventory, Cell cell, bool rotated);
    std::string merge_error(Int source_uid, Int target_uid) const;
    std::string merge_items(Int source_uid, Int target_uid);
    std::string split_item(Int uid, Int amount);
    void use_up(Int uid, Int units = 1);  // eaten, burnt or built in; doesn't tell `changed`
    // The oldest stack takes from the younger ones until it is full, then the next. How many were used up.
    Int merge_stacks(const std::string& inventory, bool merge_loot = true);
    std::string organize_inventory(const std::string& inventory, bool merge_loot = false);
    std::string organize_shop();
    void toggle_lock(Int uid);
    std::string discard_spoiled(Int uid);
    std::string discard_spent_filter(Int uid);
    void expand_departure_bags();
    bool advance_animal_growth(Int uid);  // false: nowhere to grow

    std::string inventory_name(const std::string& inventory) const;
    // Faults of layout and ownership, of all items or of some.
    std::vector<std::string> invariant_errors() const { return invariant_errors(_items); }
    std::vector<std::string> invariant_errors(const Value& among) const;
    std::string time_text(Int at = -1) const;

    // Shops from earlier versions (save_migrations.cpp).
    std::string unstack_food();
    std::string enable_individual_items();
    std::string migrate_animal_sizes();
    std::string migrate_fish_sizes();
    std::string migrate_pelt_sizes();

private:
    void _begin_pickling(Edit item) const;  // if it has come into a pickle jar

    Dict _items;  // uid to record
    ItemPlaces _places;
};
