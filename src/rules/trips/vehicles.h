// The vehicles that the shop may own, each with a cargo space of its own that stays for ever. One of them, or
// his feet ("walk"), takes the player out of the shop. How far that gets him, travel.h knows; how cargo comes
// and goes, cargo.h.
//
// A preview is the quote that the player sees. It says `error` when it can't be had, and the action wants it
// back as it was.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace Vehicles {

struct Definition {
    std::string_view id, name;
    Int price;
    double time_factor;  // of the minutes on foot
    double effort;       // of the strength that the way takes on foot
    Int fuel_factor;     // units for every 1,500 metres, there and back
    Cell cargo;
    bool has_enclosed_cab;  // attacked on the road, one drives on instead of fighting
    std::string_view description;
};
extern const std::vector<Definition> DEFINITIONS;
const Definition* find(const std::string& id);  // null for "walk", too

// The bodies of the freight truck. Whoever has paid for a dear one may go back to it for nothing.
struct FreightModel {
    std::string_view id, name;
    Cell size;
    Int price;
};
extern const std::vector<FreightModel> FREIGHT_MODELS;
const FreightModel* find_model(const std::string& id);

Dict data(const GameState& state);  // {version, owned: {id: day}, selected}, also where none was saved
void ensure(GameState& state);      // the record, and a cargo space for every vehicle

std::vector<std::string> options(const GameState& state);  // "walk" and what he owns
bool is_option(const GameState& state, const std::string& id);
std::string selected(const GameState& state);
void select(GameState& state, const std::string& id);
std::string cargo_id(const std::string& id);
Cell cargo_size(const GameState& state, const std::string& id);
std::string freight_model(const GameState& state);
std::string body_of(const GameState& state, const std::string& id);  // its id, or the freight truck's model
std::string name_of(const GameState& state, const std::string& id);  // the freight truck's is its model's

std::string unlock_error(const GameState& state, const std::string& id);
Dict purchase_preview(const GameState& state, const std::string& id);
std::string purchase(GameState& state, const Value& expected);
Dict equip_preview(const GameState& state, const std::string& id);
std::string equip(GameState& state, const Value& expected);
Dict upgrade_preview(const GameState& state, const std::string& model);
std::string upgrade(GameState& state, const Value& expected);

std::string validation_error(const Value& record, Int day, const Value& business_goal);
std::string cargo_error(const std::string& inventory, const Value& record, const Value& shop);

}  // namespace Vehicles
