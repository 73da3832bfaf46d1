// Fishing for practice, without a shop: money, rods, tackle and a creel of its own, and nothing of it is
// saved. The records are those of a FishingProfile from before rods and bait were things.
#pragma once

#include <string>
#include <vector>

#include "base/chance.h"
#include "base/value.h"
#include "rules/fishing/rod_stats.h"

class PracticeLedger {
public:
    Dict data = begun();
    Int cash = 500;

    // Each returns the refusal, or "".
    std::string buy(const std::string& id);             // a rod, a piece of tackle, "bait" or "knife"
    static std::string kind_of(const std::string& id);  // as the item catalogue calls it
    std::string equip_rod(const std::string& id);
    std::string fit(const std::string& tackle, Int slot);
    std::string load_bait(bool is_wanted);
    void take_off(Int slot);  // it keeps the casts that are left in it

    const FishingRod& rod() const;
    bool has_bait() const;
    std::string attachment(Int slot) const;
    std::vector<std::string> active_tackle() const;
    double window_size() const;

    std::string cast_error() const;
    Dict begin_cast(Random& chance);  // what has bitten; empty when he can't cast
    void land(const Value& caught);
    std::string store_pending();
    void release_pending();
    std::string process_fish(Int catch_id);

private:
    static Dict begun();
    void _empty(Int slot);
    void _wear_tackle();
    Int _creel_g() const;
};
