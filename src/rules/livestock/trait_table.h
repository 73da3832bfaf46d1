// The traits that one kind of animal can be born with, and which of them go together: three at most, one of a
// group, two that touch breeding.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/chance.h"
#include "base/value.h"

struct AnimalTrait {
    std::string id, name, text;  // the text tells the player what it does
    std::string tone;            // "good", "mixed" or "bad"
    std::string group;           // empty: it belongs to none
    // On what an animal eats, what it gains every night and once it is grown, the weight it can reach, and
    // what hunger does to it.
    double feed = 1, gain = 1, adult_gain = 1, cap = 1, damage = 1;
    double meat_share = 0;  // of its weight; 0: the usual share
    bool breeding = false, female = false;
};

class TraitTable {
public:
    using Factor = double AnimalTrait::*;

    explicit TraitTable(const std::string& file);  // in content/

    const std::vector<AnimalTrait>& rows() const { return _rows; }
    const AnimalTrait* find(const std::string& id) const;
    bool allowed_for_sex(const std::string& id, const std::string& sex) const;  // only males go without some

    // Lists of ids, from here on.
    std::string names(const Value& ids, std::string_view separator = " · ") const;
    double multiplier(const Value& ids, Factor factor) const;
    double meat_share(const Value& ids) const;
    bool compatible(const Value& selected, const std::string& id, const std::string& sex = "") const;
    bool valid(const Value& ids, const std::string& sex = "") const;

    // Adds one of the candidates that go with the selected ones; false when none does. A candidate that
    // stands in the list twice is twice as likely.
    bool draw_from(List& selected, const Value& candidates, Random& random, const std::string& sex) const;
    bool draw_any(List& selected, Random& random, const std::string& sex) const;
    List random_traits(Random& random, Int count, const std::string& sex) const;  // count -1: by chance

private:
    std::vector<AnimalTrait> _rows;
};
