// Every kind of thing there is, and what follows from the kind alone: its shape on a grid, its stacks, its
// level.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

struct ItemDefinition {
    std::string kind, name, category;
    std::string shown_as;        // the category in which the player finds it
    std::string found_at;        // the sort of search point, where its category doesn't tell; or ""
    Cell size;                   // columns and rows, unrotated
    bool changes_shape = false;  // by its state: it grows, or is weighed
    std::string color;           // RRGGBB, behind it on a grid and where a picture is missing
    Int price = 0;
    Int limit = 1;                                   // units of a stack
    Int stack = 1;                                   // the same in the first shops
    Int old_food_limit = 0, old_material_limit = 0;  // and in later ones; 0: as today
    bool draft = false, rare = false;
    Int min_threat = 0;          // the expedition threat from which on it is found; 0: none
    Cell inside;                 // of its own grid at level 1; 0 x 0: it holds nothing
    std::string container_kind;  // of its own grid
    std::string blueprint;       // the recipe it teaches
    bool order_only = false, catch_only = false, cook_only = false;
    bool starter_only = false;  // the shop's own source of water: no customer gets it
    Int armor = 0;
    Int bench = 0;       // see equipment_level
    Dict mended_with;    // material to how much more of the wear a unit of it restores than one of the first
    Int fertility = 0;   // what one unit gives to a soil trough
    bool keeps = false;  // food without a date
    bool raw = false;    // food that nobody has made anything of yet
    bool can_rotate = true;
    std::vector<std::string> goes_into;  // the kinds of facilities that take nothing but such things
    std::string unpack_to;
    Int water_ml = 0;
    Int filters = 0;  // the litres of water that a new one cleans

    bool exists() const { return !kind.empty(); }
    bool has_inside() const { return inside.x > 0; }
    // Neither furniture nor alive.
    bool is_goods() const { return category != "facility" && category != "animal" && category != "crop"; }
};

namespace ItemCatalog {

const std::vector<ItemDefinition>& definitions();  // in the order of the catalogue's pages

const ItemDefinition& get_definition(const KeyView& kind);  // a blank row for an unknown kind
const std::string& name_of(const KeyView& kind);
std::string item_category(const std::string& kind);              // as the player sees it: a bag is equipment
std::vector<std::string> kinds_by(Int ItemDefinition::* worth);  // all that have such a worth, least first

// The shape of a kind with a state that need not belong to an item yet, and of an item that lies somewhere.
// They differ for things from old shops: what lies somewhere without the mark of the new shape has the old
// one.
Cell footprint(const std::string& kind, bool rotated = false, const Value& properties = Dict(),
               bool lies_somewhere = false);
Cell item_footprint(const Value& item);
bool can_rotate(const Value& item);

bool is_bag(const Value& item);                // that one takes along on an outing
Int stack_limit(const std::string& kind);      // at least 1
Int equipment_level(const std::string& kind);  // the repair bench a weapon or armour needs; 0: neither

}  // namespace ItemCatalog
