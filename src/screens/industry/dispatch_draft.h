// Which goods are to travel between the warehouse and the shop, laid out on a copy of the world. Nothing
// moves before the plan is sent.
//
// A stack joins others on the far side as a whole or not at all, and only such as have been there all along.
// It stays in its old place then, and it and those that it joins can't be moved until the next `reset`.
#pragma once

#include <string>
#include <vector>

#include "rules/items/game_state.h"

class DispatchDraft {
public:
    explicit DispatchDraft(const GameState& state) : world(state), _original(state.items()) {}
    void reset(const GameState& state);

    GameState world;  // as it would be

    bool can_move(Int uid) const;
    bool fit(Int uid, const std::string& inventory);  // wherever there is room; false: nowhere

    // Put down by hand. What is carried may have been sent elsewhere meanwhile, by a key.
    std::string drop_error(const Value& carried, const std::string& inventory, Cell cell) const;
    void drop(Int uid, const std::string& inventory, Cell cell);

    List moves() const;  // as IndustrialPark::dispatch_preview wants them
    bool joins_any() const { return !_joining.empty(); }
    bool is_planned(Int uid) const { return _joins(uid) || _has_moved(uid); }

private:
    struct Joining {
        Int uid = 0;  // 0: it can't
        std::string inventory;
        Cell cell;   // of the first stack that it joins
        Dict units;  // uid of a stack to what it takes
    };
    Joining _join(Int uid, const std::string& inventory, Int first = 0) const;
    Joining _join_at(Int uid, const std::string& inventory, Cell cell) const;
    Int _promised(Int stack) const;  // units that others bring it
    bool _joins(Int uid) const;
    bool _has_moved(Int uid) const;

    Value _original;  // the things as they lay at first
    std::vector<Joining> _joining;
};
