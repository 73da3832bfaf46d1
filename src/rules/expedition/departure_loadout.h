// Packing for an outing, on a copy of the shop: which bag, what goes into it and into the vehicle, what he
// wears and holds. Nothing in the shop moves until he sets out; then the same steps are taken there, if the
// shop is still as it was.
//
//     DepartureLoadout draft(state);
//     std::string refusal = draft.perform(Dict{{"type", "slot"}, {"index", 0}, {"uid", knife}});
//     explore_action(cycle, store, "prepare_loadout", draft.packet());
//
// Where he packs on his way, as with a merchant, he has only what he carries.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/items/game_state.h"
#include "rules/trips/field_context.h"

class DepartureLoadout {
public:
    explicit DepartureLoadout(const GameState& source, Int preferred_bag = 0, FieldContext here = {});

    // The bag an outing would take: the preferred one if it lies on the floor, else the largest; 0: none.
    static Int select_bag(const GameState& source, Int preferred = 0);

    // A step: {type: "bag", "preload", "rod", "arrange", "slot", "armor", "move" or "pack", ...}. A refused
    // one changes nothing.
    std::string perform(const Value& operation);
    std::string move(Int uid, bool into_bag, Int count = 1);
    std::string arrange_error(const Value& operation) const;  // what such a step would answer

    // All of it, and taking the same steps in the shop.
    Dict packet() const;
    static std::string apply(GameState& target, const Value& packet, const FieldContext& here = {});

    GameState state;  // as it will be
    Int bag_uid = 0;
    std::string preload_message;  // what was loaded last
    bool is_away() const { return !_here.is_home(); }
    bool has_changes() const { return !_operations.empty(); }
    const List& operations() const { return _operations; }

    std::vector<Int> bags() const;  // that he may choose
    std::string inventory() const { return state.inner_id(bag_uid); }
    static std::string cargo_of(const std::string& vehicle);  // its inventory, or "" on foot
    std::vector<Int> slots() const;                           // what the hands hold, 0 for nothing that works
    bool accessible(Int uid) const;                           // he can take it
    bool portable(Int uid) const;                             // and carry it
    bool storage_accessible(const std::string& grid, const std::string& vehicle) const;

private:
    void _settle_hands();
    std::string _vehicle_error(const Value& vehicle) const;
    std::string _choose_bag(const Value& operation);
    std::string _preload(const Value& operation);
    std::string _take_rod(const Value& operation);
    bool _turned(const Value& operation) const;
    std::string _arrange(const Value& operation);
    std::string _take_in_hand(const Value& operation);
    std::string _change_armor(const Value& operation);
    std::string _move(const Value& operation);
    std::string _pack(const Value& operation);
    std::string _transfer(Int uid, const std::string& destination, Int count, Cell cell = GameState::NO_CELL);

    struct Step;
    static const std::vector<Step> STEPS;

    FieldContext _here;
    Int _initial_bag = 0;
    Dict _expected_items, _expected_inventories;  // of the shop, as packing began
    List _operations;
};
