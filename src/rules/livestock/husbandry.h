// The shop's rats and chickens: what a herd needs, what its pages say, and its night, in which it eats,
// grows, mates, bears young, lays eggs and dies.
//
// A herd lives in a cage or a coop on the shop's floor. Anywhere else animals only grow older.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

class Husbandry {
public:
    explicit Husbandry(GameState& shop) : state(shop) {}
    GameState& state;
    Int last_settled_day = 0;

    // Who lives where. Chickens are among the "rats", and the dead until somebody clears them away.
    std::vector<Value> cages() const;  // and coops
    std::vector<Value> rats(const std::string& inventory) const;
    std::vector<Value> waiting(Int cage) const;  // newborn for which there was no place; nobody rests so long
    static std::string nursery(Int cage);        // where they wait
    Int crowded_home() const;                    // the first with such young, or 0
    static bool mature(const Value& animal);

    // Food for a night. A whole kcal is only asked for when the fractions of earlier nights have added up to
    // it; `apply` writes down what is left over.
    static constexpr Int KCAL_A_PORTION = 100;
    static Int portions(Int kcal);  // as the player reads them: rounded up
    double animal_feed(const Value& animal) const;
    Int feed_kcal_requirement(Int cage, bool apply = false) const;
    static constexpr Int water_requirement(Int /*cage*/) { return 0; }  // animals need none
    Int feed_requirement(Int cage) const;                               // in portions
    Int stored_feed(Int cage) const;                                    // the same
    Int stored_kcal(Int cage) const;

    // Young: how many a pregnant rat expects, and the nights that they take.
    static Int litter(const Value& mother);
    Int gestation_days() const;
    Int pregnancy_days(const Value& animal) const;

    // The grams that it gains tonight if it is fed. `housemates` are uids: its mother may be among them.
    Int daily_gain(const Value& animal, const std::vector<Int>& housemates, bool only_feed,
                   Int at = -1) const;

    // For the player.
    std::string home_name(Int home) const;  // with its number where there are several
    std::string crowding() const;           // why nobody rests: young without a place; or ""
    Lines hungry_homes() const;             // a line for each that has too little for tonight
    std::string report(Int cage) const;
    std::string animal_description(const Value& animal) const;

    Settlement settle_day(Int day);  // the night; on a copy, as all nights

    std::string recover_rat(Int uid);  // to the buyer, for a little money; a body of either kind for nothing

    // For the plain shop.
    void toggle_breeding(Int rat);
    std::string clean_cage(Int cage) const;
};
