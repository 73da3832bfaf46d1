// Outings from before places had rooms: one street with a few stretches, on which one can only go on. Nobody
// sets out like that any more; shops that were saved on the way come home by these rules.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class Exploration;

namespace OldStreet {

struct Node {
    std::string_view id, name;
    bool has_fight = false;
    std::vector<std::string_view> next;
    std::string_view hint, danger;
};
const Node* find(const std::string& id);
List ways_on(const std::string& node);

inline constexpr Int STEP_MINUTES = 60, STEP_STAMINA = 20;  // to the next stretch
std::string advance(Exploration& exploration, const std::string& destination);
bool meets_somebody(Exploration& exploration, const std::string& node);
Int danger_level(const Exploration& exploration);  // 0 to 2
double encounter(Int danger);

// Areas by the stretch on which they lie, and searching them.
void enter_area(Exploration& exploration);
Dict area_info(const Exploration& exploration);
Dict pool(Exploration& exploration);
std::string search_node(Exploration& exploration);
void prepare_loot(Exploration& exploration, const std::string& node);

// What records of those days lack. A fight that was lost already ends at home.
void migrate(Exploration& exploration);

}  // namespace OldStreet
