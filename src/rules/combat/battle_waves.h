// Who comes to which place, in fights of every version.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

struct BattleWave {
    std::string node;
    Int special = 0;        // the place of its own special enemy in the list of all
    List wave, first_wave;  // kinds; the very first version had fewer
};

namespace BattleWaves {

const BattleWave* find(const std::string& node);  // null where nobody ever fights
bool is_on_road(const std::string& node);

}  // namespace BattleWaves
