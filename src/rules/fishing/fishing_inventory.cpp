#include "rules/fishing/fishing_inventory.h"

#include <algorithm>
#include <cmath>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/fishing/fish_food.h"
#include "rules/fishing/fish_stats.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/fishing/fishing_reach.h"
#include "rules/fishing/fishing_station.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/items/proficiency.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/livestock.h"
#include "rules/trade/trading.h"
#include "rules/trips/carried.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/merchant_visit.h"

namespace FishingInventory {

using FishingCapacity::CATCH_GRID;

static bool is_on_a_trip(const DayCycle& shop) {
    return FreightTrade::active(shop.state) || MapMerchants::active(shop.state);
}

std::string ready_error(const DayCycle& shop) {
    if (shop.phase == "open" || !shop.trading.basket.empty()) return "请先结束营业和柜台交易。";
    if (is_on_a_trip(shop)) return "请先结束当前外出行程。";
    const Exploration& outing = shop.exploration();
    return outing.active() && outing.record["status"] != "route" ? "请先结束当前战斗或返程。" : "";
}

bool at_home(const DayCycle& shop) { return !shop.exploration().active() && !is_on_a_trip(shop); }

std::vector<Int> bags(const DayCycle& shop) {
    const GameState& state = shop.state;
    const FieldContext here = field_context(shop.exploration());
    if (!here.is_home()) return state.has_item(here.bag) ? std::vector{here.bag} : std::vector<Int>();
    std::vector<Int> on_floor;
    for (const Value& item : state.contents("shop"))
        if (ItemCatalog::is_bag(item)) on_floor.push_back(item["uid"].whole());
    std::ranges::sort(on_floor);
    return on_floor;
}

static Dict fresh_fish(const Value& caught) {
    return {{"species_id", caught["id"]},       {"fish_mass_g", caught["weight_g"]},
            {"length_cm", caught["length_cm"]}, {"catch_id", caught["uid"]},
            {"catch_day", caught["day"]},       {"quality", caught["quality"]}};
}

static bool is_stored(const GameState& state, const Value& catch_id) {
    return std::ranges::any_of(state.items().dict(), [&](const auto& entry) {
        return entry.value["kind"] == "fresh_fish" && entry.value["state"]["catch_id"] == catch_id;
    });
}

std::string queue_pending(DayCycle& shop) {
    if (std::string refusal = ready_error(shop); !refusal.empty()) return refusal;
    GameState& state = shop.state;
    const Value caught = FishingProfile::record(state)["pending"];
    if (caught.empty()) return "";
    if (!state.inventories.has(CATCH_GRID))
        state.inventories.set(CATCH_GRID, Dict{{"size", Cell(8, 6)}, {"kind", CATCH_GRID}, {"owner", 0}});
    if (is_stored(state, caught["uid"])) return "这条鱼已经收取，请重新打开鱼获。";
    const Dict fish = fresh_fish(caught);
    if (std::string fault = catch_error(caught, state.day); !fault.empty()) return fault;
    if (std::string full = FishingCapacity::insertion_error(state, "fresh_fish", fish); !full.empty())
        return full;
    const auto [cell, rotated] = state.first_spot("fresh_fish", CATCH_GRID, false, 0, fish);
    if (cell == GameState::NO_CELL) return "鱼获格已满，先打开背包整理；这条鱼仍保留。";
    if (state.add_item("fresh_fish", CATCH_GRID, cell, 1, fish, rotated) == 0)
        return "鱼获暂存失败，这条鱼仍保留。";
    const Int value = to_whole(ItemValues::item_value("fresh_fish", fish));
    Proficiency::award(state, "fishing", Proficiency::fishing_xp_for(value));
    Edit profile = FishingProfile::edit(state);
    profile["pending"] = Dict();
    profile["xp"] += 10;
    return "";
}

std::vector<std::string> targets(const DayCycle& shop) {
    const Exploration& outing = shop.exploration();
    if (outing.active())
        return Carried::inventories(shop.state, outing.record["bag"].whole(), outing.vehicle());
    std::vector<std::string> inside;
    for (const Int bag : bags(shop)) inside.push_back(shop.state.inner_id(bag));
    return inside;
}

static std::string target_error(const DayCycle& shop, const std::string& target) {
    const std::vector<std::string> allowed = targets(shop);
    return std::ranges::find(allowed, target) == allowed.end() ? "请选择本次背包或载具。" : "";
}

static constexpr const char* NOTHING_PACKED = "没有可收取的鱼，或所选格子已满。";

static bool pack(GameState& state, Int fish, const std::string& target) {
    const auto [cell, rotated] = state.first_spot("fresh_fish", target, false, fish);
    return cell != GameState::NO_CELL && state.move_item(fish, target, cell, rotated).empty();
}

std::string collect_all(DayCycle& shop, const std::string& target) {
    if (std::string refusal = ready_error(shop); !refusal.empty()) return refusal;
    if (std::string refusal = target_error(shop, target); !refusal.empty()) return refusal;
    bool has_moved = false;
    for (const Value& fish : shop.state.contents(CATCH_GRID))
        if (pack(shop.state, fish["uid"].whole(), target)) has_moved = true;
    return has_moved ? "" : NOTHING_PACKED;
}

std::string pack_pending(DayCycle& shop, const std::string& target) {
    if (std::string refusal = target_error(shop, target); !refusal.empty()) return refusal;
    const Int fish = shop.state.next_uid;
    if (std::string refusal = queue_pending(shop); !refusal.empty()) return refusal;
    return pack(shop.state, fish, target) ? "" : NOTHING_PACKED;
}

std::string release_pending(DayCycle& shop) {
    if (std::string refusal = ready_error(shop); !refusal.empty()) return refusal;
    if (!FishingProfile::record(shop.state)["pending"].empty())
        FishingProfile::edit(shop.state)["pending"] = Dict();
    return "";
}

std::vector<Value> fish_in_bags(const DayCycle& shop) {
    const GameState& state = shop.state;
    const bool is_home = at_home(shop);
    std::vector<std::string> places;
    for (const Int bag : bags(shop)) places.push_back(state.inner_id(bag));
    if (is_home) places.emplace_back(CATCH_GRID);
    std::vector<Value> all;
    for (const auto& [uid, item] : state.items().dict()) {
        if (item["kind"] != "fresh_fish" || state.inventory_kind(item["inventory"]) == "aquarium") continue;
        const bool lies_there = std::ranges::find(places, item["inventory"].text()) != places.end();
        if (!lies_there && !(is_home && StorageRules::shop_accessible(state, uid.whole(), true))) continue;
        const Value& fish = item["state"];
        all.push_back(Dict{{"uid", uid.whole()},
                           {"id", fish["species_id"]},
                           {"weight_g", fish["fish_mass_g"]},
                           {"length_cm", fish["length_cm"].number()},
                           {"quality", fish.get("quality", "鲜活")},
                           {"day", fish["catch_day"]}});
    }
    std::ranges::sort(all, {}, [](const Value& fish) { return fish["uid"].whole(); });
    return all;
}

static bool has_knife(const GameState& state) {
    return FishingProfile::record(state)["supplies"]["knife"].whole() > 0 ||
           std::ranges::any_of(state.items().dict(), [&](const auto& entry) {
               return entry.value["kind"] == "boning_knife" &&
                      StorageRules::shop_accessible(state, entry.key.whole(), true);
           });
}

static std::string processing_refusal(const DayCycle& shop, const Value& fish) {
    if (std::string refusal = ready_error(shop); !refusal.empty()) return refusal;
    if (!at_home(shop)) return "请回家后处理鱼获。";
    const GameState& state = shop.state;
    const std::string& lies_in = fish["inventory"];
    if (state.inventory_kind(lies_in) == "aquarium") return "请先从鱼缸取回这条鱼，再处理。";
    if (!has_knife(state)) return FishFood::NO_KNIFE;
    const bool is_here =
        lies_in == CATCH_GRID || StorageRules::shop_accessible(state, fish["uid"].whole(), true);
    if (fish["kind"] != "fresh_fish" || !is_here) return "找不到店内这条鱼。";
    if (StorageRules::is_protected(fish)) return "这条鱼已留用，请先取消留用。";
    if (std::string fault = item_error(fish, state.day); !fault.empty()) return fault;
    return FishFood::processing_error(FishStats::species_id(fish["state"]),
                                      FishStats::weight_g(fish["state"]));
}

static bool store(GameState& state, const std::string& kind, const Dict& meat) {
    for (const std::string& place : StorageRules::destinations(state, kind)) {
        const Cell cell = state.first_space(kind, place, false, 0, meat);
        if (cell != GameState::NO_CELL && state.add_item(kind, place, cell, 1, meat) > 0) return true;
    }
    return false;
}

std::string process(DayCycle& shop, Int uid) {
    GameState& state = shop.state;
    const Value item = state.item(uid), &fish = item["state"];
    if (std::string refusal = processing_refusal(shop, item); !refusal.empty()) return refusal;
    const std::string species = FishStats::species_id(fish);
    const Int grams = FishStats::weight_g(fish), edible = FishFood::edible_grams(species, grams);
    if (edible <= 0) return "这条鱼没有可处理的鱼肉，原鱼仍保留。";
    state.remove_item_tree(uid);
    for (const Value& piece : Livestock::pieces(edible)) {
        const Dict meat{{"mass_g", piece["mass_g"]},  {"species", "fish"},
                        {"fish_species_id", species}, {"fish_source_weight_g", grams},
                        {"fish_yield_g", edible},     {"born_day", state.day}};
        if (!store(state, piece["kind"], meat)) return "店铺和储物箱放不下鱼肉，整条鱼保持原状。";
    }
    return "";
}

bool is_fresh_catch(const Value& item, const Value& outing) {
    return item["kind"] == "fresh_fish" && item["uid"].whole() >= outing["start_uid"].whole();
}

Int unpacked(const GameState& state) {
    const bool one_hangs_there = !FishingProfile::record(state)["pending"].empty();
    return std::ssize(state.contents(CATCH_GRID)) + (one_hangs_there ? 1 : 0);
}

std::string lost_tonight(const GameState& state) {
    const Int fish = unpacked(state);
    return fish > 0 ? format_text("钓点的鱼篓里还有%d条鱼，过了夜就没了。", fish) : "";
}

std::string left_behind(const DayCycle& shop) {
    const Int left = unpacked(shop.state);
    if (left == 0) return "";
    return format_text("鱼篓里还有%d条鱼没收进背包，带不回家。", left) +
           (FishingStation::at_station(shop) ? "点「返回」，进「到码头钓鱼」，在「背包」里收好。"
                                             : "想要的话，先回钓点，在「背包」里收好。");
}

void discard_unclaimed(GameState& state) {
    for (const Value& fish : state.contents(CATCH_GRID)) state.remove_item_tree(fish["uid"].whole());
    const Value& profile = FishingProfile::record(state);
    if (profile["pending"].empty() && profile["fish"].empty()) return;
    Edit emptied = FishingProfile::edit(state);
    emptied["pending"] = Dict();
    emptied["fish"] = List();  // where old shops keep their catch: it fills the creel as well
}

std::string item_error(const Value& item, Int day) {
    constexpr Int MOST_GRAMS = 1000000, LONGEST_CM = 1000, MOST_LETTERS = 32;
    const Value &fish = item["state"], &length = fish["length_cm"], &quality = fish["quality"];
    if (fish.has("_legacy_fish_grid_policy")) return "鱼获占格标记无效。";
    if (item["kind"] != "fresh_fish") return fish.has("fish_mass_g") ? "鱼获重量字段无效。" : "";
    const bool is_known = fish["species_id"].is_text() && FishStats::species(fish["species_id"]).exists();
    if (item["quantity"] != 1 || !is_known) return "鱼获种类或数量无效。";
    if (!fish["fish_mass_g"].is_whole(1, MOST_GRAMS)) return "鱼获重量无效。";
    if (!std::isfinite(length.number()) || length.number() <= 0 || length.number() > LONGEST_CM)
        return "鱼获长度无效。";
    if (!fish["catch_day"].is_whole(1, day)) return "鱼获日期无效。";
    if (!fish["catch_id"].is_whole(1, INT64_MAX)) return "鱼获流水无效。";
    const bool has_quality = quality.is_text() && length_of(quality.text()) <= MOST_LETTERS;
    return fish.has("quality") && !has_quality ? "鱼获状态无效。" : "";
}

std::string catch_error(const Value& caught, Int day) {
    return item_error(Dict{{"kind", "fresh_fish"}, {"quantity", 1}, {"state", fresh_fish(caught)}}, day);
}

}  // namespace FishingInventory
