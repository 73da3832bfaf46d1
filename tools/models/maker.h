#pragma once
#include <map>
#include <string>

#include "engine/model.h"
#include "sources.h"

// One line of art/models/models.tsv.
struct Order {
    std::string key;                           // the game's name for it: fish/carp
    std::map<std::string, std::string> words;  // what the line says beside: thick=0.4
};

// What a maker throws (std::runtime_error) says what is wrong with the drawing.
Model make_fish(const Order& order, Sources& sources);
Model make_animal(const Order& order, Sources& sources);
Model make_plant(const Order& order, Sources& sources);
Model make_floor(const Order& order, Sources& sources);
Model make_rod(const Order& order, Sources& sources);
