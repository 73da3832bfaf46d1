// What the player means to buy, laid out pack by pack among the things that he carries. It stands on a copy
// of these alone, so a pack costs no more in a full shop, and any hover of a finger can try one:
//
//     MerchantPlan plan(state, bag, "walk", state.inner_id(bag));
//     std::string refusal = plan.lay("rope", {2, 0});
//     MerchantPlan after = plan;                                  // a drop that is only judged
//     if (after.lay("ammo", cell).empty()) …
//     quote = preview(cycle, "hardware", plan);                   // merchant_purchase.h
//
// A refused step changes nothing. Once something in the shop has changed, begin a new plan and give it the
// layout of the old one.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/items/game_state.h"

class MerchantPlan {
public:
    // Into one of the grids that he has with him: the bag's, or the vehicle's cargo.
    MerchantPlan(const GameState& shop, Int bag, const std::string& vehicle, const std::string& target);

    std::string lay(const std::string& kind, Cell cell, bool rotated = false);  // onto a stack, or free cells
    std::string lay_somewhere(const std::string& kind, Int packs = 1);          // all of them or none
    std::string replace(const Value& layout);                                   // everything that is planned
    std::string take_back(const std::vector<Int>& packs);
    std::string move(const std::vector<Int>& packs, Cell cell);

    // Why something that he carries can't lie there instead, with what is planned.
    std::string arrange_error(Int uid, Cell cell, bool rotated) const;

    const Int bag;
    const std::string vehicle, target;
    const GameState& carried() const { return _carried; }  // as it will be
    const List& layout() const { return _laid.layout; }    // {kind, cell, rotated} for every pack
    Dict cart() const;                                     // kind to packs
    // The packs that went into a thing, by their places in the layout. It is drawn as planned if there are
    // any; the last is the one to take back.
    std::vector<Int> packs_in(Int uid) const;

private:
    struct Laid {
        List layout;
        Dict packs;  // uid to their places
    };
    std::string _lay_all(const Value& layout);

    const Int _first_uid;
    GameState _carried;
    Dict _own;  // things, without what is planned
    Laid _laid;
};

namespace MapMerchants {

// A pack stays together, on a stack that is the same or on cells of its own.
struct LaidPack {
    Int uid = 0;  // of the thing that it is in now
    std::string refusal = {};
};
LaidPack lay_pack(GameState& state, const std::string& kind, const std::string& target, Cell cell,
                  bool rotated);

// Of something carried: onto a stack of its kind, as much as fits, or to other cells.
std::string arrange_item(GameState& state, Int uid, const std::string& target, Cell cell, bool rotated);

}  // namespace MapMerchants
