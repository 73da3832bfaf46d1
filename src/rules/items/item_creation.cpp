// How a new item comes into the world: its state at birth and its own grid.
#include "base/outside.h"
#include "base/text.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/items/armor.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/livestock.h"
#include "rules/livestock/rat_traits.h"

// What things of a kind carry from the start, unless they come with it.
static const Dict AT_BIRTH{
    {"stove", Dict{{"recipe", ""}}},
    {"water_pit", Dict{{"water_ml", 0}}},
    {"purifier", Dict{{"batch", 0}}},
    {"concentrated_fertilizer", Dict{{"fertility_units", 120}}},
    {"longlife_filter", Dict{{"uses", 60}}},
    {"water_bucket", Dict{{"water", 0}}},
    {"cage", Dict{{"hygiene", 100}}},
    {"coop", Dict{{"hygiene", 100}}},
    {"soil", Dict{{"water", 0}, {"fertility", 100}}},
};
// Growth, life age and weight are not listed, because complete_animal derives them from the rest
// of the state.
static const Dict ANIMAL_AT_BIRTH{
    {"sex", "female"},  {"age", 0},         {"health", 100},     {"satiety", 100},
    {"hungry_days", 0}, {"breeding", true}, {"pregnant", false}, {"pregnancy", 0},
    {"cooldown", 0},    {"locked", false},  {"dead", false},     {"traits", List()},
};

// Fills gaps only, so whatever the caller or an earlier step has set wins.
static void add_missing(Dict& state, const Value& entries) {
    for (const auto& [key, value] : entries.dict()) {
        if (!state.has(key)) state.set(key, value);
    }
}

// Sets what the shape depends on, because add_item needs it before it tests the place; the other
// defaults wait for complete. Marks written with set override the caller's, those from add_missing
// don't.
Dict GameState::creation_properties(const std::string& kind, const Value& properties) {
    Dict state = properties;
    // Without this mark size_of would give the pelt its old shape as soon as it lies somewhere.
    // The same goes for the mark of medium meat below.
    if (HuntingPelts::supports(kind)) state.set("pelt_grid_version", 2);
    if (kind.starts_with("fishing_rod_")) {
        // A durability passed in is dropped here. A new one of 100 comes from complete, if the
        // kind is a weapon or armour.
        state.erase("durability");
        add_missing(state, Dict{{"fishing_tackle_slots", List{"", ""}}, {"fishing_tackle_uses", List{0, 0}}});
    }
    if (kind == "meat_medium") state.set("medium_horizontal", true);
    if (kind == "rat" || kind == "chicken") state.set("body_grid", true);
    if (kind == "rat") add_missing(state, Dict{{"rat_horizontal", true}});
    return state;
}

// The order matters: age must be there before growth and life_age copy it, and sex before the
// traits are fitted to it. Weight comes last, as it is computed from the state so far. An animal
// passed with age 12 and no growth starts with growth 12.
static void complete_animal(const std::string& kind, Dict& state) {
    add_missing(state, ANIMAL_AT_BIRTH);
    add_missing(state, Dict{{"growth", state["age"]}, {"life_age", state["age"]}});
    if (kind == "rat") state.set("traits", RatTraits::for_sex(state["traits"], state["sex"]));
    state.set("weight_g", Livestock::weight(Dict{{"kind", kind}, {"state", state}}));
}

// A shop that opened with water treatment gets more out of every filter.
static void complete_filter(Dict& state, bool water_shop) {
    add_missing(state, Dict{{"uses", water_shop ? 8 : 6}});
    // The mark shows that the extra uses have been dealt with, so a filter that brings it keeps
    // its count as it is.
    if (!water_shop || state.has("filter_bonus")) return;
    // Only a count of exactly 6 is raised. A filter that comes with 5 uses keeps 5, but is marked
    // all the same.
    if (state["uses"] == 6) state.set("uses", 8);
    state.set("filter_bonus", true);
}

static void complete(const GameState& game, const std::string& kind, Dict& state) {
    const std::string& category = ItemCatalog::get_definition(kind).category;
    add_missing(state, AT_BIRTH[kind]);
    if (category == "weapon" || Armor::is_armor(kind)) add_missing(state, Dict{{"durability", 100}});
    if (category == "animal") complete_animal(kind, state);
    if (kind == "egg" && state["fertilized"].flag())
        add_missing(state, Dict{{"hatch_seed", Outside::chance().bits()}});
    if (kind == "water_pit") add_missing(state, Dict{{"water_day", game.day}});
    if (kind == "water_bucket") state.set("capacity", 6);
    if (kind == "filter") complete_filter(state, game.inventories["shop"]["opening"]["id"] == "water");
    if (kind == "heirloom_pickles" && !state.has("pickled_on")) {
        Int value = ItemCatalog::get_definition(kind).price;
        // Replaces the whole state, so other entries that were passed in are gone. Pickles that
        // bring their own pickled_on keep everything.
        state = Dict{{"pickled_on", game.day}, {"pickle_value", value}};
    }
}

void GameState::_begin_pickling(Edit item) const {
    if (inventory_kind(item["inventory"]) != "pickle_jar") return;
    if (item["kind"] == "pickling_veg" || item["kind"] == "heirloom_pickles") return;
    // Has to be read before the kind is overwritten, since the value comes from what was put into
    // the jar: a price of 7 gives 10.5, rounded up to 11.
    Int price = ItemCatalog::get_definition(item["kind"]).price;
    item["kind"] = "pickling_veg";
    item["state"] = Dict{{"pickled_on", day}, {"pickle_value", ceiled(static_cast<double>(price) * 1.5)}};
}

// An ordered aquarium is allowed in any shop, a starter one only where the shop opened as a
// fisher's.
static bool may_have_aquarium(const GameState& game, const Value& properties) {
    bool is_fisher = game.inventories["shop"]["opening"]["id"] == "fisher";
    return properties["ordered_aquarium"].flag() || (is_fisher && properties["starter_aquarium"].flag());
}

// Returns the new uid, or 0 for a refusal. The refusals all come before complete and next_uid, so
// a refused item uses up no uid and leaves no inner grid behind.
Int GameState::add_item(const std::string& kind, const std::string& inventory, Cell cell, Int quantity,
                        const Value& properties, bool rotated, const Occupancy* occupied) {
    const ItemDefinition& definition = ItemCatalog::get_definition(kind);
    if (!definition.exists() || quantity < 1 || quantity > stack_limit(kind)) return 0;
    if (kind == "aquarium" && !may_have_aquarium(*this, properties)) return 0;
    Dict state = creation_properties(kind, properties);
    // The 0 stands in the place of a uid, which the item doesn't have yet. The state must already
    // carry the marks of its shape.
    if (!placement_error(kind, inventory, cell, rotated, 0, state, occupied).empty()) return 0;

    complete(*this, kind, state);
    Int uid = next_uid++;
    Dict item{{"uid", uid},         {"kind", kind},   {"inventory", inventory},
              {"x", cell.x},        {"y", cell.y},    {"quantity", quantity},
              {"rotated", rotated}, {"state", state}, {"inner", ""}};
    // Comes before store_item, so that in a pickle jar the item is stored under its new kind and
    // state.
    _begin_pickling(item);
    if (definition.has_inside()) {
        std::string inner = format_text("container_%d", uid);
        // Item and grid refer to each other: the item with uid 12 names container_12 as its inner,
        // and that inventory names 12 as its owner.
        item.set("inner", inner);
        inventories.set(inner, Dict{{"size", FacilityUpgrade::item_capacity_size(item)},
                                    {"kind", definition.container_kind},
                                    {"owner", uid}});
    }
    store_item(item);
    if (kind == "workbench") {
        Int unlocked = inventories["shop"].get("workbench_unlock", 1);
        // The unlocked level never falls: with 3 unlocked, a new bench of level 1 leaves it at 3.
        inventories.edit("shop")["workbench_unlock"] = std::max(unlocked, FacilityUpgrade::level(item));
    }
    changed();
    return uid;
}
