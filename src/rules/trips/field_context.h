// Where the player is, and what holds there. Every way of being out is a row (stays.h), and everybody who
// wants to know asks here: the quotes of ways, the map, the pages out there, the shop that waits at home.
//
//     const FieldContext here = field_context(exploration);
//     if (!here.is_home() && here.bag == bag) …
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/value.h"

class Exploration;

struct FieldContext {
    std::string site = "shop";
    Int bag = 0;  // that he carries
    std::string vehicle = "walk";
    Int fuel_credit = 0;  // reserved for the way home
    Int return_minutes = 0;
    std::string obstacle;  // why he can't go on from there yet, or ""
    std::string music = "explore";

    bool is_home() const { return site == "shop"; }
};
FieldContext field_context(const Exploration& exploration);

// Why he can't take a step of explore_action from where he is, or "".
std::string field_refusal(const Exploration& exploration, const std::string& step);
// What the shop answers while he is out: its usual words, unless his stay has others for what he asks; or "".
std::string away_refusal(const Exploration& exploration, const std::string& asked, const std::string& usual);

// Ends his stay, before he sets out for another place. An outing waits until he is back or goes on with it.
void leave_field(Exploration& exploration);

// Places of the town by their ids: "shop", "explore_homes", "freight_2". Saved ways begin at one.
namespace Sites {

std::optional<Point> find(const std::string& id);  // 0 to 1 across and down the map; none: it isn't one
std::string name(const std::string& id);           // for the player

// On the map the pin of a place to search bears its name only, "homes". All others are called as their site.
struct Pin {
    std::string id;
    std::string caption = {};  // where the name is too long for the map
    std::string rim = {};      // its colour, RRGGBB; that of places unless it is another kind
    Point aside = {};          // so far beside its place, where it would cover another
    std::string title = {};    // in a list of places, where its name would not do
    std::string hint = {};     // what a mouse that rests on it reads
};
std::string of_pin(const std::string& pin);
std::vector<Pin> pins(const Exploration& exploration);  // that he sees now; the last lies on top

}  // namespace Sites
