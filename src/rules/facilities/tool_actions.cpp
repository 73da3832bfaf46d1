/*
 * Settles what happens when a picked-up thing is dropped on soil, on a plant or on a device of a
 * facility. Actions return the reason for a refusal, or an empty text once the change is made.
 * Devices are rows of one table: the plan finds the row by name, asks whether the facility has
 * such a device and whether the thing is accepted, and filling runs that plan again before it
 * calls the row's own function. The feeder works apart from the table, as a grid whose food is
 * turned into the home's stored calories in one go.
 */
#include "rules/facilities/tool_actions.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/livestock.h"
#include "rules/livestock/seed_traits.h"

namespace ToolActions {

static bool houses_animals(const Value& facility) { return Livestock::houses_animals(facility["kind"]); }

// The payload tells where the thing lay when it was picked up, so it is held against the state as
// it is now: the uid must still exist, in the same inventory, and the player must not have marked
// it to be kept.
std::string source_error(const GameState& state, const Value& payload) {
    const Value& tool = state.item(payload["uid"].whole());
    if (payload["type"] != "shop_item" || tool.is_nothing()) return "物品已不在原处。";
    if (tool["inventory"] != payload["source"]) return "物品位置已改变。";
    return StorageRules::is_kept(tool) ? "物品已留用。" : "";
}

std::string plant(GameState& state, Int seed, const std::string& soil, Cell cell) {
    const Value planted = state.item(seed);
    if (planted.is_nothing() || !state.inventories.has(soil)) return "找不到种子或土槽。";
    const Crop* crop = Crops::of_seed(planted["kind"]);
    if (!crop || StorageRules::is_kept(planted) || state.inventory_kind(soil) != "soil")
        return "种子需要放进空土格。";
    if (std::string refusal = state.placement_error("crop", soil, cell); !refusal.empty()) return refusal;

    // The crop is added and the seed used up in a copy, which takes the state's place only when
    // both are done. If the crop can't be added, the copy is dropped and the seed is still there.
    GameState copy = state;
    const Dict growth = SeedTraits::crop_state(planted, crop->species, crop->days);
    if (copy.add_item("crop", soil, cell, 1, growth) == 0) return "种植失败，种子已保留。";
    copy.use_up(seed);
    state.take_over(copy);
    state.changed();
    return "";
}

// Ripeness decides between harvesting and uprooting. The sickle is a condition only: its uid isn't
// handed on to the farming.
std::string reap(GameState& state, Int sickle, Int crop) {
    const Value& tool = state.item(sickle);
    if (tool["kind"] != "sickle" || StorageRules::is_kept(tool)) return "需要镰刀。";
    const Value& plant = state.item(crop);
    if (plant["kind"] != "crop") return "这里没有植物。";
    Farming farming(state);
    return Farming::ripe(plant) ? farming.harvest(crop, "shop") : farming.uproot(crop);
}

// Devices

Int soil_water(const Value& soil) {
    // The tank is kept as whole water units plus a remainder in millilitres, so both have to be
    // read to get the true amount.
    const Value& tank = soil["state"];
    return sum(product(tank["water"].whole(), Farming::ML_PER_WATER_UNIT),
               tank["irrigation_remainder"].whole());
}

// The counterpart of soil_water, and the two must split the amount alike. If a unit were 500 ml,
// 1200 ml would be stored as 2 units and a remainder of 200, and read back as 1200. Writing one
// field without the other would change the amount.
void set_soil_water(Edit soil, Int ml) {
    soil["state"]["water"] = ml / Farming::ML_PER_WATER_UNIT;
    soil["state"]["irrigation_remainder"] = ml % Farming::ML_PER_WATER_UNIT;
}

static Int room_for_water(const Value& soil) {
    return difference(FacilityUpgrade::limit(soil, "soil_water"), soil_water(soil));
}

// The same key names the field in the facility's state and the limit to ask for, so a new store
// needs one name for both.
static bool is_full(const Value& facility, const char* store) {
    return facility["state"][std::string_view(store)].whole() >= FacilityUpgrade::limit(facility, store);
}

// Unlike is_full, this asks whether a whole amount fits. Reaching the limit exactly is allowed.
static bool has_room_for(const Value& home, Int kcal) {
    return sum(home["state"]["feed_kcal"].whole(), kcal) <= FacilityUpgrade::limit(home, "feed_kcal");
}

namespace {

// One kind of device. `refusal` returns "" when the thing is accepted, and only then is `fill`
// called. `fill` may therefore be null, but only in a row whose refusal never returns "", as with
// the trough.
struct Device {
    std::string_view name;
    bool (*belongs_to)(const Value& facility);
    const char* (*refusal)(const Value& facility, const Value& given);
    std::string (*fill)(GameState& state, Int facility, Int given);
};

bool is_stove(const Value& facility) { return facility["kind"] == "stove"; }
bool is_soil(const Value& facility) { return facility["kind"] == "soil"; }

// Pours as much as the vessel holds or the tank has room for, whichever is less: from 800 ml with
// room for 300, 300 ml go into the soil and 500 stay in the vessel.
std::string water_soil(GameState& state, Int soil, Int vessel) {
    const Value trough = state.item(soil), source = state.item(vessel);
    const Int ml = std::min(LivingResources::volume(source), room_for_water(trough));
    LivingResources::set_volume(state.edit_item(vessel), LivingResources::volume(source) - ml);
    set_soil_water(state.edit_item(soil), soil_water(trough) + ml);
    state.changed();
    return "";
}

constexpr Device DEVICES[] = {
    {"stove_water", is_stove,
     [](const Value& stove, const Value& given) {
         // Dirty water is turned away here, while the soil's tank below takes it.
         if (LivingResources::volume(given) <= 0 || LivingResources::dirty(given)) return "需要食用水。";
         return is_full(stove, "tank_ml") ? "水箱已满。" : "";
     },
     LivingResources::fill_stove},
    {"stove_fuel", is_stove,
     [](const Value& stove, const Value& given) {
         if (given["kind"] != "fuel") return "这里放燃料。";
         return is_full(stove, "burn_units") ? "燃料仓已满。" : "";
     },
     LivingResources::fill_stove},
    {"feeder", houses_animals,
     [](const Value& home, const Value& given) {
         if (!LivingResources::feeds_animals(given)) return "需要食物或饲料。";
         if (!FoodQuality::usable(given)) return "这份还没加工好，换点能吃的喂吧。";
         // Room for a single unit is enough to accept a stack, so a large stack isn't refused
         // because the whole of it wouldn't fit.
         return has_room_for(home, LivingResources::unit_calories(given)) ? "" : "投食器已满。";
     },
     LivingResources::feed},
    {"trough", houses_animals,
     [](const Value&, const Value&) { return "动物不用单独添水，留着给店里用吧。"; }, nullptr},
    {"water", is_soil,
     [](const Value& soil, const Value& given) {
         if (LivingResources::volume(given) <= 0) return "需要有水的容器。";
         return room_for_water(soil) > 0 ? "" : "水缸已满。";
     },
     water_soil},
    {"fertilizer", is_soil,
     [](const Value& soil, const Value& given) {
         if (!Farming::is_fertilizer(given["kind"])) return "这里放肥料。";
         return soil["state"]["fertility"].whole() < Farming::FULL_FERTILITY ? "" : "肥力已满。";
     },
     [](GameState& state, Int soil, Int given) { return Farming::apply_fertilizer(state, given, soil); }},
};

}  // namespace

// Changes nothing, so it can be asked while a thing is still being dragged. The source is checked
// first, which is why the thing can be looked up at the end without asking again whether it
// exists.
std::string device_plan(const GameState& state, const Value& payload, Int facility,
                        const std::string& device) {
    if (std::string refusal = source_error(state, payload); !refusal.empty()) return refusal;
    const Value& owner = state.item(facility);
    if (owner.is_nothing()) return "设备不存在。";
    const Device* found = std::ranges::find(DEVICES, device, &Device::name);
    if (found == std::end(DEVICES) || !found->belongs_to(owner)) return "不能用于这个设备。";
    return found->refusal(owner, state.item(payload["uid"].whole()));
}

std::string fill_device(GameState& state, const Value& payload, Int facility, const std::string& device) {
    if (std::string refusal = device_plan(state, payload, facility, device); !refusal.empty()) return refusal;
    // The plan has just passed, so the row is sure to be found and its `fill` isn't null: the one
    // row without it refuses everything.
    return std::ranges::find(DEVICES, device, &Device::name)->fill(state, facility, payload["uid"].whole());
}

// The feeder

static const Cell FEEDER(4, 3);

// The id follows from the owner's uid alone, 7 giving "feeder_7", so the grid can be found again
// without a note of it in the cage.
std::string feeder_id(Int owner) { return format_text("feeder_%d", owner); }

// May be called again and again: a feeder that is there is returned as it is, and the state is
// reported as changed only when one is made.
std::string ensure_feeder(GameState& state, Int owner) {
    if (!houses_animals(state.item(owner))) return "";
    const std::string id = feeder_id(owner);
    if (state.inventories.has(id)) return id;
    state.inventories.set(id, Dict{{"size", FEEDER}, {"kind", "feeder"}, {"owner", owner}});
    state.changed();
    return id;
}

// Food that is kept is left out of this sum, whereas process_feed refuses the whole batch because
// of it. The amount shown can therefore be above 0 while feeding is still refused.
Int pending_kcal(const GameState& state, Int owner) {
    Int kcal = 0;
    for (const Value& food : state.contents(feeder_id(owner)))
        if (!StorageRules::is_kept(food)) kcal += LivingResources::calories(food);
    return kcal;
}

// Everything that can refuse comes before the first change, so a refused batch stays in the feeder
// untouched.
std::string process_feed(GameState& state, Int owner) {
    const Value home = state.item(owner);
    if (!houses_animals(home)) return "找不到鼠笼。";
    const std::vector<Value> foods = state.contents(feeder_id(owner));
    if (foods.empty()) return "先拖入食物。";
    Int kcal = 0, of_feed = 0;
    for (const Value& food : foods) {
        if (!LivingResources::feeds_animals(food) || StorageRules::is_kept(food))
            return "请取出非食物或留用的物品。";
        kcal += LivingResources::calories(food);
        // Feed counts in both sums. A batch with 300 kcal of feed and 200 of other food adds 500
        // to feed_kcal and 300 to feed_only_kcal.
        if (food["kind"] == "feed") of_feed += LivingResources::calories(food);
    }
    if (!has_room_for(home, kcal)) return "食槽放不下这一批，请取出部分食物。";

    // The loop runs over a list of its own, so erasing things from the state doesn't disturb it.
    for (const Value& food : foods) state.erase_item(food["uid"].whole());
    Edit store = state.edit_item(owner)["state"];
    store["feed_kcal"] += kcal;
    if (of_feed > 0) store["feed_only_kcal"] += of_feed;
    state.changed();
    return "";
}

}  // namespace ToolActions
