// What can be ordered by telephone, and what it costs there: about half as much again as it is worth, and
// twice for what is built or taught.
//
// An order keeps its price and the version of the rules that made it. Every load works it out again, so a
// price in the catalogue of things can't change under orders that are still open: old versions stay as they
// are.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

struct PhoneGoods {
    std::string kind;        // of the order
    Int day = 1;             // from which on it can be ordered
    Int pack = 1;            // units in one parcel
    std::string item_kind;   // what comes
    std::string other_name;  // than that of the thing
    std::string use;         // what equipment does
    bool vessel = false;     // for water, without any: as many as one can pay
    bool equipment = false;  // stands or hangs in the shop; its price never moves

    bool exists() const { return !kind.empty(); }

    static constexpr Int PRICE_VERSION = 5;
    std::string name(Int version = PRICE_VERSION) const;  // the first versions sold cartridges one by one
    Int units(Int version = PRICE_VERSION) const { return version >= PRICE_VERSION ? pack : 1; }
    Dict item_state() const;
    std::string group() const;  // "设备", "补给" or "材料"

    // What the list says on a day. An event in the town and a good name in trade change it after that.
    Int price(Int on_day, Int version = PRICE_VERSION) const;
    double event_factor(const GameState& state) const;
    double discount(const GameState& state) const;
    static Int charge(Int price, double event_factor, double discount);

    static const std::vector<PhoneGoods>& all();
    static const PhoneGoods& find(const std::string& kind);  // a blank one when it can't be ordered
};
