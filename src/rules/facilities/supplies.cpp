#include "rules/facilities/supplies.h"

#include "rules/facilities/station_recipes.h"
#include "rules/fishing/fish_food.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/livestock.h"

using StationRecipes::Measure;

static constexpr Int FULL_BOTTLE_ML = 1000;

Int supply_of(const Value& thing, const std::string& input, bool fish_only) {
    if (StorageRules::is_kept(thing) || !FoodQuality::usable(thing)) return 0;
    const Int quantity = thing["quantity"].whole();
    const Measure measure = StationRecipes::measure(input);
    if (measure == Measure::millilitres)
        return LivingResources::dirty(thing) ? 0 : LivingResources::volume(thing) * quantity;
    if (measure == Measure::grams) {
        const bool is_meat = fish_only ? FishFood::is_fish_meat(thing) : Livestock::is_meat(thing["kind"]);
        return is_meat ? Livestock::mass(thing) * quantity : 0;
    }
    if (thing["kind"] != input) return 0;
    return input != "raw_water" || LivingResources::volume(thing) == FULL_BOTTLE_ML ? quantity : 0;
}

bool belongs_in(const GameState& state, const Value& thing, const std::string& grid) {
    const std::string refusal =
        state.placement_error(thing["kind"], grid, Cell(0, 0), false, thing["uid"].whole());
    return refusal.empty() || refusal == GameState::OUT_OF_ROOM || refusal == GameState::OVERLAP;
}

static Int loaded_of(const Value& stove, const std::string& input) {
    if (input == "fuel") return stove["burn_units"].whole();
    return input == "water" ? stove["tank_ml"].whole() : 0;
}

Supplies find_supplies(const std::vector<Value>& things, const Value& requirements, const Value& loaded,
                       bool fish_only) {
    Supplies found;
    for (const auto& [kind, required] : requirements.dict()) {
        const std::string input(kind.text());
        const bool by_unit = StationRecipes::measure(input) == Measure::units;
        Int stock = loaded_of(loaded, input), missing = required.whole() - stock;
        for (const Value& thing : things) {
            const Int there = supply_of(thing, input, fish_only), taken = std::min(missing, there);
            stock += there;
            missing -= taken;
            if (taken > 0 && by_unit) found.materials.push(Dict{{"uid", thing["uid"]}, {"quantity", taken}});
        }
        found.stock.set(kind, stock);
        if (missing > 0) found.enough = false;
    }
    return found;
}

bool lacks_nothing(const Value& requirements, const Value& stock) {
    return std::ranges::all_of(requirements.dict(), [&](const auto& input) {
        return stock[input.key].whole() >= input.value.whole();
    });
}

void use_supplies(GameState& state, const Value& materials) {
    for (const Value& line : materials.list()) state.use_up(line["uid"].whole(), line["quantity"].whole());
}

// What is left of a piece becomes the kind of meat that it now weighs, beside the stack that it was part of.
static bool cut(GameState& state, Int uid, Int left_grams) {
    const Value piece = state.item(uid);
    const std::string grid = piece["inventory"], kind = Livestock::meat_kind(left_grams);
    if (piece["quantity"].whole() > 1) {
        Dict rest = GameState::creation_properties(kind, StackTradeCredit::properties_for(piece, 1));
        rest.set("mass_g", left_grams);
        state.use_up(uid);
        const Cell cell = state.first_space(kind, grid, false, 0, rest);
        return state.add_item(kind, grid, cell, 1, rest) > 0;
    }
    Edit rest = state.edit_item(uid);
    rest["kind"] = kind;
    rest["state"]["mass_g"] = left_grams;
    if (piece["kind"] == "meat_large" && kind == "meat_medium") {
        rest["state"]["medium_horizontal"] = true;
        state.put_at(uid, grid, cell_of(piece), false);
    }
    return true;
}

bool take_meat(GameState& state, const std::string& grid, Int grams, bool fish_only,
               const std::function<void(const Value& piece)>& tell) {
    for (const Value& piece : state.contents(grid)) {
        if (grams <= 0) break;
        if (supply_of(piece, StationRecipes::ANY_MEAT, fish_only) <= 0) continue;
        if (tell) tell(piece);
        const Int uid = piece["uid"].whole(), pieces = piece["quantity"].whole();
        const Int mass = std::max<Int>(1, Livestock::mass(piece)),
                  whole_ones = std::min(pieces, grams / mass);
        state.use_up(uid, whole_ones);
        grams -= whole_ones * mass;
        if (whole_ones < pieces && grams > 0) return cut(state, uid, mass - grams);
    }
    return true;
}
