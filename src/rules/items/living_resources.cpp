/*
 * Reads and changes the amounts kept in an item's kind and state: water in vessels, calories in
 * food and troughs, water and fuel in a stove. Changes to a vessel's water end in set_volume,
 * which also resets the mark of dirty water when nothing is left. The actions pour, feed and
 * fill_stove make their checks before they change anything, return a refusal for the player or an
 * empty string, and report success through state.changed(). take_water, consume_feed and
 * mark_water leave that report to their caller. Names and descriptions are chosen from the same
 * amounts.
 */
#include "rules/items/living_resources.h"

#include <algorithm>

#include "base/text.h"
#include "rules/fishing/fish_food.h"
#include "rules/fishing/fish_stats.h"
#include "rules/fishing/flavor_copy.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/guide/item_introductions.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/items/water_value.h"
#include "rules/livestock/livestock.h"

namespace LivingResources {

namespace {

struct SizedBottle {
    std::string_view kind;
    const char *empty, *dirty;  // its names; a clean one is called as in the catalogue
};
// A kind listed here keeps its dirtiness as a flag in its state, counts as drinking water in
// serves_as while clean, and takes its empty and dirty names from its row. A new row therefore
// changes all three at once.
constexpr SizedBottle SIZED_BOTTLES[] = {
    {"water_500ml", "小水瓶（空）", "小瓶污水"},
    {"water_2l", "大水瓶（空）", "大瓶污水"},
    {"water_5l", "水桶（空）", "桶装污水"},
};
constexpr Int KCAL_PER_GRAM_OF_MEAT = 2;

// The result points into the constant table, so it stays valid for the whole run; null means that
// the kind is not one of the sized bottles.
const SizedBottle* find_sized_bottle(const std::string& kind) {
    auto found = std::ranges::find(SIZED_BOTTLES, kind, &SizedBottle::kind);
    return found == std::end(SIZED_BOTTLES) ? nullptr : found;
}

// The other vessels tell by their kind whether they are dirty, "water" or "raw_water".
bool has_dirty_mark(const std::string& kind) { return kind == "water_bucket" || sized_bottle(kind); }

// Things in a factory's inventories can't be poured, fed or loaded into the stove until they are
// brought back to the shop.
bool is_remote(const GameState& state, const Value& item) {
    return StorageRules::is_factory(state.inventory_kind(item["inventory"]));
}

}  // namespace

bool vessel(const Value& item) { return WaterValue::supports(item["kind"]); }
bool sized_bottle(const std::string& kind) { return find_sized_bottle(kind) != nullptr; }
Int capacity(const Value& item) { return WaterValue::capacity(item["kind"]); }
Int volume(const Value& item) { return WaterValue::stored(item["kind"], item["state"]); }
bool dirty(const Value& item) { return WaterValue::dirty(item["kind"], item["state"]); }
std::string liters(Int ml) { return format_text("%.2f L", static_cast<double>(ml) / 1000); }

// Sets the amount and doesn't add to it. A vessel that ends up empty also loses its dirtiness, so
// that it can be filled with clean water again.
void set_volume(Edit item, Int ml) {
    const std::string kind = item["kind"].text();
    if (kind == "water_bucket") {
        // The bucket keeps whole litres and the rest apart: 2350 ml becomes water 2 and
        // water_remainder 350. Both must be written together, or an old remainder would be counted
        // with the new litres.
        item["state"]["water"] = ml / 1000;
        item["state"]["water_remainder"] = ml % 1000;
    } else {
        item["state"]["liquid_ml"] = ml;
    }
    if (ml > 0) return;
    if (has_dirty_mark(kind)) {
        item["state"]["dirty"] = false;
    } else {
        // Without a flag the kind itself says what is inside, so an emptied "raw_water" goes back
        // to "water".
        item["kind"] = "water";
    }
}

// Returns a refusal and changes nothing if the new kind may not lie where the bottle stands. A
// vessel with a flag keeps its kind, so its place needs no second check.
std::string mark_water(GameState& state, Int uid, bool is_dirty) {
    const Value bottle = state.item(uid);
    if (has_dirty_mark(bottle["kind"])) {
        state.edit_item(uid)["state"]["dirty"] = is_dirty;
        return "";
    }
    const std::string kind = is_dirty ? "raw_water" : "water";
    // The bottle's own uid is passed along so that the cells it already covers don't count as
    // taken.
    std::string refusal =
        state.placement_error(kind, bottle["inventory"], cell_of(bottle), bottle["rotated"].flag(), uid);
    if (refusal.empty()) state.edit_item(uid)["kind"] = kind;
    return refusal;
}

std::string pour(GameState& state, Int source, Int target, Int ml) {
    const Value from = state.item(source), to = state.item(target);
    if (source == target || from.is_nothing() || to.is_nothing() || ml <= 0) return "请选择两个容器。";
    if (is_remote(state, from) || is_remote(state, to)) return "远程物资需要先调度回店，不能直接倒水。";
    if (!vessel(from) || !vessel(to)) return "需要盛水容器。";
    if (StorageRules::is_kept(from) || StorageRules::is_kept(to)) return "容器已留用。";
    if (from["quantity"].whole() > 1 || to["quantity"].whole() > 1) return "请先把成叠水瓶拆成单个。";
    // The smallest of wish, supply and room decides. Asked for 1500 ml, with 2000 in the source
    // and a target of capacity 500 that holds 200, it pours 300.
    Int poured = std::min({ml, volume(from), capacity(to) - volume(to)});
    if (poured <= 0) return "水源为空或目标已满。";

    // The target is marked first because this step can still refuse, and no water has moved yet.
    // One dirty side is enough to make the mixture dirty. The mark survives the set_volume below,
    // since the target then holds more than nothing.
    std::string refusal = mark_water(state, target, dirty(from) || dirty(to));
    if (!refusal.empty()) return refusal;
    set_volume(state.edit_item(source), volume(from) - poured);
    set_volume(state.edit_item(target), volume(to) + poured);
    state.changed();
    return "";
}

// Kinds match themselves; beyond that "raw_water" accepts any dirty vessel, and "water" any clean
// sized bottle. A clean "water_bucket" thus isn't drawn on for "water".
static bool serves_as(const Value& item, const std::string& wanted) {
    const std::string& kind = item["kind"];
    if (kind == wanted) return true;
    return (wanted == "raw_water" && dirty(item)) ||
           (wanted == "water" && sized_bottle(kind) && !dirty(item));
}

// Works in two passes. The first gathers the usable vessels and adds up their water, the second
// drains them, so a shortage is found while everything is still untouched. It also keeps edits out
// of the walk over the items. An amount of 0 succeeds and takes nothing.
bool take_water(GameState& state, const std::string& kind, Int ml, const std::string& inventory) {
    std::vector<Value> sources;
    Int there = 0;
    for (const auto& [uid, item] : state.items().dict()) {
        const std::string& lies_in = item["inventory"];
        // Without a named inventory, each one whose kind holds stock is searched. With a name,
        // only that one counts, and if it is a factory's it yields nothing.
        bool in_reach = inventory.empty() ? StorageRules::holds_stock(state.inventory_kind(lies_in))
                                          : lies_in == inventory && !is_remote(state, item);
        if (!in_reach || StorageRules::is_kept(item) || !serves_as(item, kind) || volume(item) <= 0) continue;
        sources.push_back(item);
        there += volume(item);
    }
    if (there < ml) return false;
    for (const Value& source : sources) {
        if (ml <= 0) break;
        // Vessels are drained one after another in the order they were found: 700 ml out of two
        // bottles with 500 each empties the first and leaves 300 in the second.
        Int taken = std::min(ml, volume(source));
        set_volume(state.edit_item(source["uid"].whole()), volume(source) - taken);
        ml -= taken;
    }
    return true;
}

Int calories(const Value& item) {
    const std::string& kind = item["kind"];
    if (kind == "fresh_fish" || FishFood::is_fish_meat(item)) return FishFood::calories(item);
    Int quantity = item["quantity"].whole();
    // A piece of 250 g gives 500 kcal, and a stack of three such pieces 1500.
    if (Livestock::is_meat(kind)) return KCAL_PER_GRAM_OF_MEAT * Livestock::mass(item) * quantity;
    Int percent = 100 + item["state"]["crop_kcal_bonus"].whole();
    // Rounded for one unit and then multiplied, so that unit_calories gets the same unit back by
    // division. With 33 kcal and a bonus of 10 percent, one unit is 36.3, rounded to 36, and three
    // are 108.
    return rounded(static_cast<double>(FoodNutrition::kcal(kind) * percent) / 100) * quantity;
}

// The divisor is at least 1, so a record with quantity 0 doesn't divide by zero.
Int unit_calories(const Value& item) { return calories(item) / std::max<Int>(1, item["quantity"].whole()); }

// An ornamental fish is food by its kind, but gives nothing.
bool feeds_animals(const Value& item) {
    return FoodNutrition::feedable(item["kind"]) && unit_calories(item) > 0;
}

std::string feed(GameState& state, Int cage, Int food) {
    const Value trough = state.item(cage), eaten = state.item(food);
    if (trough.is_nothing() || eaten.is_nothing()) return "物品已移动。";
    if (is_remote(state, eaten)) return "远程饲料请先调度回店。";
    Int kcal = unit_calories(eaten);
    if (!Livestock::houses_animals(trough["kind"]) || !feeds_animals(eaten) || StorageRules::is_kept(eaten))
        return "不能投入这种食物。";
    Int filled = trough["state"]["feed_kcal"].whole() + kcal;
    // A unit goes in whole or not at all: with a limit of 1000 and 950 in the trough, food of 100
    // kcal is refused although 50 would fit.
    if (filled > FacilityUpgrade::limit(trough, "feed_kcal")) return "食槽已满。";

    Edit store = state.edit_item(cage)["state"];
    store["feed_kcal"] = filled;
    // This energy is already part of feed_kcal; the second tally records how much was put in as
    // the kind "feed".
    if (eaten["kind"] == "feed") store["feed_only_kcal"] += kcal;
    state.use_up(food);
    state.changed();
    return "";
}

// In the first shops animals also ate what lay in their cage; today everything goes through the trough.
static std::vector<Value> loose_feed(const GameState& state, const Value& cage) {
    // With individual_items set there is no loose feed, and stored_kcal and consume_feed rely on
    // the trough's own number.
    if (state.individual_items) return {};
    std::vector<Value> found = state.contents(cage["inner"]);
    std::erase_if(found, [](const Value& item) {
        return StorageRules::is_kept(item) || !is_one_of(item["kind"], {"feed", "grain"});
    });
    return found;
}

Int stored_kcal(const GameState& state, const Value& cage) {
    Int kcal = cage["state"]["feed_kcal"].whole();
    for (const Value& item : loose_feed(state, cage)) kcal += calories(item);
    return kcal;
}

// Eats no more than there is, and nothing for a demand below zero. The trough is used first; loose
// units are then turned into trough energy one by one until the meal is covered, and what the last
// unit gives too much stays in the trough.
Int consume_feed(GameState& state, Int cage, Int demand) {
    const Value trough = state.item(cage);
    Int eaten = std::clamp<Int>(demand, 0, std::max<Int>(0, stored_kcal(state, trough)));
    Int filled = trough["state"]["feed_kcal"].whole();
    for (const Value& item : loose_feed(state, trough)) {
        // With 30 in the trough, a demand of 100 and loose units of 50, the total goes 30, 80,
        // 130: two units are used up and 30 kcal remain. The count is taken before the loop
        // because use_up lowers the stack itself.
        for (Int units = item["quantity"].whole(); units > 0 && filled < eaten; --units) {
            filled += unit_calories(item);
            state.use_up(item["uid"].whole());
        }
    }
    if (eaten > 0) state.edit_item(cage)["state"]["feed_kcal"] = filled - eaten;
    return eaten;
}

std::string fill_stove(GameState& state, Int stove, Int source) {
    const Value filled = state.item(stove), supply = state.item(source);
    if (filled.is_nothing() || supply.is_nothing()) return "找不到物品。";
    if (is_remote(state, supply)) return "远程物资请先调度回店。";
    if (filled["kind"] != "stove" || StorageRules::is_kept(supply)) return "无法添加。";
    auto room = [&](const std::string& store) {
        return FacilityUpgrade::limit(filled, store) - filled["state"][store].whole();
    };
    // A dirty vessel fails this test, isn't fuel either, and so ends at the last refusal. Water is
    // poured in as far as the tank has room, and the rest stays in the vessel.
    if (vessel(supply) && !dirty(supply)) {
        Int ml = std::min(volume(supply), room("tank_ml"));
        if (ml <= 0) return "水箱已满或瓶子为空。";
        set_volume(state.edit_item(source), volume(supply) - ml);
        state.edit_item(stove)["state"]["tank_ml"] += ml;
    } else if (supply["kind"] == "fuel") {
        if (room("burn_units") <= 0) return "燃料已满。";
        state.edit_item(stove)["state"]["burn_units"] += 1;
        state.use_up(source);
    } else {
        return "只能添加净水或燃料。";
    }
    state.changed();
    return "";
}

// A species without a name is shown as plain fresh fish, with its weight all the same.
static std::string fish_label(const char* pattern, const std::string& species, Int grams) {
    std::string name = FishStats::name(species);
    return format_chosen(pattern, name.empty() ? "鲜鱼" : name, grams);
}

static std::string vessel_name(const Value& item) {
    const std::string& kind = item["kind"];
    // Emptiness is asked before dirtiness, since an empty vessel has a name of its own in each
    // case.
    bool empty = volume(item) <= 0;
    if (const SizedBottle* bottle = find_sized_bottle(kind)) {
        if (empty) return bottle->empty;
        return dirty(item) ? bottle->dirty : ItemCatalog::name_of(kind);
    }
    bool bucket = kind == "water_bucket";
    if (empty) return bucket ? "水桶" : "水瓶";
    return std::string(dirty(item) ? "污水" : "食用水") + (bucket ? "桶" : "");
}

// A pelt without a recorded quality goes by its ordinary catalogue name and introduction.
static bool is_graded_pelt(const Value& item) {
    return HuntingPelts::supports(item["kind"]) && item["state"].has("pelt_quality");
}

// The first case that fits decides, so a display_name stored in the state is used just for items
// that none of the special cases claim.
std::string display_name(const Value& item) {
    const Value& state = item["state"];
    const std::string& name = ItemCatalog::name_of(item["kind"]);
    if (StoryItemRules::special(item)) return StoryItemRules::NAME;
    if (is_graded_pelt(item))
        return format_text("%s · %s", HuntingPelts::label(state["pelt_quality"].whole()), name);
    if (FishFood::is_fish_meat(item))
        return fish_label("鱼肉〔%s〕 · %d g", FishFood::meat_species(item), Livestock::mass(item));
    if (item["kind"] == "fresh_fish")
        return fish_label("%s · %d g", state["species_id"], state["fish_mass_g"].whole());
    if (vessel(item)) return vessel_name(item);
    return state.get("display_name", name);
}

std::string introduction(const Value& item) {
    const std::string& kind = item["kind"];
    if (StoryItemRules::special(item)) {
        return StoryItemRules::INTRODUCTION + "\n" + StoryItemRules::ABILITY + "\n" + StoryItemRules::NOTICE;
    }
    if (is_graded_pelt(item))
        return HuntingPelts::description(item["state"]) + "\n\n" + ItemIntroductions::of(kind);
    if (FishFood::is_fish_meat(item)) return FlavorCopy::FISH_MEAT;
    // Looked up for whatever item comes, with or without a species, hence the test for exists(). A
    // fresh fish of unknown species falls through to the general introduction.
    const FishSpecies& fish = FishStats::species(item["state"]["species_id"]);
    if (kind == "fresh_fish" && fish.exists()) return fish.flavor;
    if (vessel(item) && volume(item) <= 0) return "空的盛水容器，可以重新装水。装入污水后，水质会标为污水。";
    if (dirty(item)) {
        return "当前装的是污水，不可直接饮用或烹饪。可用于浇地；过滤后才能作为净水使用。混入净水后，整瓶仍是"
               "污水。";
    }
    return ItemIntroductions::of(kind);
}

}  // namespace LivingResources
