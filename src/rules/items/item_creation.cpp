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

static void add_missing(Dict& state, const KeyView& key, Value value) {
    if (!state.has(key)) state.set(key, std::move(value));
}

Dict GameState::creation_properties(const std::string& kind, const Value& properties) {
    Dict state = properties;
    if (HuntingPelts::supports(kind)) state.set("pelt_grid_version", 2);
    if (kind.starts_with("fishing_rod_")) {
        state.erase("durability");
        add_missing(state, "fishing_tackle_slots", List{"", ""});
        add_missing(state, "fishing_tackle_uses", List{0, 0});
    }
    if (kind == "meat_medium") state.set("medium_horizontal", true);
    if (kind == "rat" || kind == "chicken") state.set("body_grid", true);
    if (kind == "rat") add_missing(state, "rat_horizontal", true);
    return state;
}

static void complete_animal(const std::string& kind, Dict& state) {
    Int age = state.get("age", 0);
    const Dict at_birth{{"sex", "female"},  {"age", 0},         {"growth", age},    {"health", 100},
                        {"satiety", 100},   {"hungry_days", 0}, {"breeding", true}, {"pregnant", false},
                        {"pregnancy", 0},   {"cooldown", 0},    {"locked", false},  {"dead", false},
                        {"traits", List()}, {"life_age", age}};
    for (const auto& [key, value] : at_birth.dict()) add_missing(state, key, value);
    if (kind == "rat") state.set("traits", RatTraits::for_sex(state["traits"], state["sex"]));
    state.set("weight_g", Livestock::weight(Dict{{"kind", kind}, {"state", state}}));
}

static void complete_filter(const GameState& game, Dict& state) {
    bool water_shop = game.inventories["shop"]["opening"]["id"] == "water";
    if (water_shop && !state.has("filter_bonus")) {
        if (state.get("uses", 6) == 6) state.set("uses", 8);
        state.set("filter_bonus", true);
    }
    add_missing(state, "uses", water_shop ? 8 : 6);
}

// What an item of its kind always carries. Given values stay.
static void complete(const GameState& game, const std::string& kind, Dict& state) {
    if (ItemCatalog::get_definition(kind).category == "weapon" || Armor::is_armor(kind))
        add_missing(state, "durability", 100);
    if (kind == "egg" && state["fertilized"].flag())
        add_missing(state, "hatch_seed", Outside::chance().bits());
    if (kind == "rat" || kind == "chicken") complete_animal(kind, state);
    if (kind == "stove") state.set("recipe", to_text(state.get("recipe", "")));
    if (kind == "water_pit") {
        state.set("water_ml", state.get("water_ml", 0));
        state.set("water_day", state.get("water_day", game.day));
    }
    if (kind == "purifier") add_missing(state, "batch", 0);
    if (kind == "concentrated_fertilizer") add_missing(state, "fertility_units", 120);
    if (kind == "longlife_filter") add_missing(state, "uses", 60);
    if (kind == "filter") complete_filter(game, state);
    if (kind == "water_bucket") {
        add_missing(state, "water", 0);
        state.set("capacity", 6);
    }
    if (kind == "cage" || kind == "coop") add_missing(state, "hygiene", 100);
    if (kind == "soil") {
        add_missing(state, "water", 0);
        add_missing(state, "fertility", 100);
    }
}

// What goes into a pickle jar begins to pickle, and is worth half as much again when it is done.
Value pickled(const std::string& kind, Int day) {
    Int price = ItemCatalog::get_definition(kind).price;
    return Dict{{"pickled_on", day}, {"pickle_value", ceiled(static_cast<double>(price) * 1.5)}};
}

Int GameState::add_item(const std::string& kind, const std::string& inventory, Cell cell, Int quantity,
                        const Value& properties, bool rotated) {
    bool from_the_opening =
        properties["starter_aquarium"].flag() && inventories["shop"]["opening"]["id"] == "fisher";
    if (kind == "aquarium" && !properties["ordered_aquarium"].flag() && !from_the_opening) return 0;
    const ItemDefinition& definition = ItemCatalog::get_definition(kind);
    if (!definition.exists() || quantity < 1 || quantity > stack_limit(kind)) return 0;
    Dict state = creation_properties(kind, properties);
    if (!placement_error(kind, inventory, cell, rotated, 0, state).empty()) return 0;

    std::string stored_kind = kind;
    if (inventory_kind(inventory) == "pickle_jar" && kind != "pickling_veg" && kind != "heirloom_pickles") {
        stored_kind = "pickling_veg";
        state = pickled(kind, day);
    } else if (kind == "heirloom_pickles" && !state.has("pickled_on")) {
        state = Dict{{"pickled_on", day}, {"pickle_value", definition.price}};
    }
    complete(*this, kind, state);

    Int uid = next_uid++;
    Dict item{{"uid", uid},         {"kind", stored_kind}, {"inventory", inventory},
              {"x", cell.x},        {"y", cell.y},         {"quantity", quantity},
              {"rotated", rotated}, {"state", state},      {"inner", ""}};
    if (definition.has_inside()) {
        std::string inner = format_text("container_%d", uid);
        item.set("inner", inner);
        inventories.set(inner, Dict{{"size", FacilityUpgrade::item_capacity_size(item)},
                                    {"kind", definition.container_kind},
                                    {"owner", uid}});
    }
    store_item(item);
    if (kind == "workbench") {
        Int unlocked = inventories["shop"].get("workbench_unlock", 1);
        inventories.edit("shop")["workbench_unlock"] = std::max(unlocked, FacilityUpgrade::level(item));
    }
    changed();
    return uid;
}
