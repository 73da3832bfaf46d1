// Repair kits: they mend a part of the wear, one kit at a time, at home or between two fights.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/value.h"

class GameState;

namespace FieldRepair {

struct Kit {
    std::string_view kind;
    Int restore;  // points of durability
    bool weapons, armor;
    Int level = 3;  // of the best equipment that it can mend
};
const Kit* find_kit(const std::string& kind);  // null for what is none
Int durability(const Value& equipment);        // left to it, of Repair::AS_NEW

// Why a kit can't be used on a piece, or "". Away from home both are carried along: the kit in the bag, the
// piece there, in the hands or on the body.
std::string preview(const GameState& state, Int kit, Int target, const std::string& bag, bool in_combat,
                    bool at_home = false);
std::string use(GameState& state, Int kit, Int target, const std::string& bag, bool in_combat,
                bool at_home = false);

// All kits of a kind that a piece could be mended with now. The first of them is to be used.
struct Supply {
    Value first;
    Int count;
};
std::vector<Supply> supplies(const GameState& state, Int target, const std::string& bag,
                             bool at_home = false);

}  // namespace FieldRepair
