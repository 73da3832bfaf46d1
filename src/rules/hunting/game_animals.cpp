#include "rules/hunting/game_animals.h"

#include <algorithm>

#include "base/content.h"

namespace Hunting {

static constexpr const char* FILE_NAME = "game_animals.tsv";

static vec3 place(const Content::Row& row, std::string_view column) {
    const std::vector<double> numbers = row.reals(column);
    if (numbers.size() != 3) row.fault(column, "it takes three numbers");
    return {numbers[0], numbers[1], numbers[2]};
}

static GameAnimal read(const Content::Row& row) {
    return {.id = row.text("id"),
            .name = row.text("name"),
            .health = row.whole("health"),
            .grams = row.whole("meat"),
            .blow = row.whole("blow", 0),
            .chance = row.whole("chance"),
            .ahead = row.real("ahead"),
            .roaming = row.real("roaming"),
            .fleeing = row.real("fleeing"),
            .flight = row.real("flight"),
            .girth = row.real("girth"),
            .pelt = row.text("pelt"),
            .pelt_price = row.whole("pelt_price"),
            .scale = static_cast<float>(row.real("scale")),
            .thick = static_cast<float>(row.real("thick")),
            .brain = {place(row, "brain"), place(row, "brain_size")},
            .heart = {place(row, "heart"), place(row, "heart_size")}};
}

static const Content::Once<std::vector<GameAnimal>> ANIMALS([] {
    std::vector<GameAnimal> animals;
    Int chances = 0;
    for (const Content::Row& row : Content::Table(FILE_NAME))
        chances += animals.emplace_back(read(row)).chance;
    if (chances != 100)
        throw ContentFault(FILE_NAME, "column chance",
                           "together they are " + std::to_string(chances) + ", not 100");
    return animals;
});

const std::vector<GameAnimal>& animals() { return *ANIMALS; }

const GameAnimal* find_animal(const std::string& id) {
    const auto found = std::ranges::find(*ANIMALS, id, &GameAnimal::id);
    return found == ANIMALS->end() ? nullptr : &*found;
}

}  // namespace Hunting
