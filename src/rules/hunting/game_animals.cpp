#include "rules/hunting/game_animals.h"

#include <algorithm>

const GameAnimal* Hunting::find_animal(const std::string& id) {
    const auto found = std::ranges::find(ANIMALS, id, &GameAnimal::id);
    return found == std::end(ANIMALS) ? nullptr : found;
}
