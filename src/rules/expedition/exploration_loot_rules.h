// What lies in an area when one enters it for the first time: how much others have left there, and what is
// found at each search point. The same seed always gives the same finds. Threat levels are 1 to 5.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

namespace ExplorationLootRules {

// Fills an area, as ExplorationRegions::area describes it. The result stays in the saved record, where
// searching empties it.
Dict generate(const std::string& place, const Value& area, Int level, Int seed);

// Takes out what has grown scarce by that day. The last find of a point always stays.
void apply_scarcity(Edit cache, const Value& area, Int level, Int day);

// The kinds that a search point may hold. One that stands there twice is found twice as often.
const std::vector<std::string>& candidates(const std::string& place, const Value& point, Int level);

// A find as it lies there: {kind, quantity, state, tutorial}. Only the first gun of a shop, a worn one, has a
// state and the mark.
Dict new_find(const std::string& kind, Int quantity = 1);
Dict first_gun();

bool special(const std::string& kind);       // precious enough that an area has few, and a trip one of a kind
bool allowed_kind(const std::string& kind);  // whether it can lie anywhere at all
Int total_value(const Value& remaining);     // of all finds, by point

// The trace of others in an area, from 0 (searched many times) to 3 (hardly), and its two phrases, 0 and 1.
bool possible_trace(Int trace, Int level);
std::string phrase(Int trace, Int phrase_id);

}  // namespace ExplorationLootRules
