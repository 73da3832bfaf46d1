// Who opens a shop: thirteen professions, and what each of them brings along.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;
class Trading;

struct Job {
    std::string id, name, hint, story, starting_assets, perk;  // all but the id are for the player
    Int cash = 0;
    List facilities, plans;  // kinds, and recipes known from the start
    Dict goods;              // kind to units, in the order in which they are unpacked
    std::string starter_melee;
    std::string contact, faction;  // who already thinks well of the player; the faction may be ""
    Int friendship = 0, reputation = 0;
    std::string animal;  // of which there are two adults, of these sexes; or ""
    List sexes;
};

// What is packed for the first day, besides the profession's own things.
struct StartingBag {
    std::string id, name, text;
};

namespace OpeningProfiles {

const std::vector<Job>& jobs();
const std::vector<StartingBag>& bags();
const Job* find_job(const std::string& id);  // null for an unknown one
bool is_job(const std::string& id);
bool is_bag(const std::string& id);

Dict starter_goods(const Job& job);  // with the weapon that everybody has

// The shop on its first morning, before the first customers. Nothing when a single thing finds no place.
std::optional<GameState> create(const std::string& id, const std::string& bag);
std::optional<GameState> create_selected(const std::string& id, const Value& selection, Int bonus = 0);

std::string identity(const GameState& state);  // the profession's id, or ""
bool add(GameState& state, const std::string& kind, Int count, const Value& properties = Dict());

// What a profession has been given since the shop was opened. Lines for the morning report.
Lines grant_profession_facilities(GameState& state);

void setup_trade(Trading& trading);  // who already knows the player
void visitors(Trading& trading);     // the first day's first customer is a friend

}  // namespace OpeningProfiles
