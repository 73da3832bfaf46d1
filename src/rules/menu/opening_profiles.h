// Who opens a shop: thirteen professions, and what each of them brings along.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;
class Trading;

struct Profession {
    std::string id, name, hint, story, assets, perk;  // all but the id are for the player
    std::string brief_perk, brief_assets;             // the same for his card
    Int cash = 0;
    List facilities, plans;  // kinds, and recipes known from the start
    Dict goods;              // kind to units, in the order in which they are unpacked
    List bag;                // the kinds of these that he has in his bag
    Dict basket;             // kind to the units of these in his bicycle's basket
    std::string weapon;
    std::string contact, faction;  // who already thinks well of the player; the faction may be ""
    Int friendship = 0, reputation = 0;
    std::string animal;  // of which there are grown ones of these sexes; or ""
    List sexes;
    bool announced = false;  // can be looked at, but has no shop yet: a name, a hint and brief_assets
};

// What is packed for the first day, besides the profession's own things.
struct StartingBag {
    std::string id, name, text;
    Int cash = 0;
    Dict goods;  // kind to units
};

// A line about what a shop begins with.
struct StartingThing {
    std::string text, kind;  // the kind is that of its picture; "" for none
};

namespace OpeningProfiles {

const std::vector<Profession>& careers();      // in the order of the new shop's cards
const std::vector<Profession>& professions();  // those of them that can open a shop
std::span<const StartingBag> bags();
const Profession* find_profession(const std::string& id);  // a career; null for an unknown one
const StartingBag* find_bag(const std::string& id);        // the same
bool is_profession(const std::string& id);
inline bool is_bag(const std::string& id) { return find_bag(id) != nullptr; }
Dict starter_goods(const Profession& job);                          // with the weapon that everybody has
Dict common_furniture();                                            // what every shop has, kind to units
Dict common_provisions();                                           // the same
std::vector<StartingThing> starting_things(const Profession& job);  // all of it

std::string identity(const GameState& state);  // the profession's id; "" for a shop without one
std::string name_in(const Value& save);        // the profession's name, as a saved shop has it

// What a profession has been given since the shop was opened. Lines for the morning report.
Lines grant_profession_facilities(GameState& state);

void setup_trade(Trading& trading);  // who already knows the player
void visitors(Trading& trading);     // the first day's first customer is a friend

}  // namespace OpeningProfiles
