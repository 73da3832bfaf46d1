#include "rules/shop/shop_bulk_actions.h"

#include <algorithm>
#include <functional>
#include <set>
#include <tuple>

#include "base/text.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_organization.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/to_come.h"
#include "rules/shop/shop_quick_actions.h"

namespace ShopBulkActions {

static constexpr Int ML_PER_WATER_UNIT = 250, FULL_FERTILITY = 100;
// The best comes last, so that it is kept for when nothing else is left.
static constexpr std::string_view FERTILIZERS[] = {"manure", "zombie_meat", "fertilizer",
                                                   "concentrated_fertilizer"};

std::vector<Int> growing_soils(const GameState& state) {
    std::vector<Int> soils;
    for (const Value& item : state.contents("shop")) {
        if (item["kind"] != "soil" || StorageRules::is_protected(item)) continue;
        const bool is_growing = std::ranges::any_of(state.contents(item["inner"]), [](const Value& plant) {
            return plant["kind"] == "crop" && !Farming::ripe(plant);
        });
        if (is_growing) soils.push_back(item["uid"].whole());
    }
    std::ranges::sort(soils);
    return soils;
}

bool fertilizer_accessible(const GameState& state, Int uid) {
    const Value& item = state.item(uid);
    const Value& marks = item["state"];
    if (StorageRules::is_protected(item) || marks.has("factory_hold") || marks["unload_keep"].whole() > 0)
        return false;
    const bool in_a_bin = item["kind"] == "manure" && state.inventory_kind(item["inventory"]) == "manure_bin";
    return StorageRules::shop_accessible(state, uid) ||
           (in_a_bin && ShopQuickActions::accessible(state, uid, false));
}

bool inventory_accessible(const GameState& state, const std::string& inventory) {
    const std::string& kind = state.inventory_kind(inventory);
    if (inventory == "shop" || kind == "vehicle") return true;
    const Value& owner = state.owner_of(inventory);
    return StorageRules::is_storage(kind) && !StorageRules::is_protected(owner) &&
           ShopQuickActions::accessible(state, owner["uid"].whole());
}

bool transferable(const GameState& state, Int uid) {
    const Value& item = state.item(uid);
    return !item.is_nothing() && item["inner"].text().empty() &&
           !is_one_of(item["kind"], {"crop", "rat", "chicken"}) && !StorageRules::is_protected(item) &&
           !item["state"].has("factory_hold") && inventory_accessible(state, item["inventory"]);
}

// Cares for one trough after the other, until one refuses or was no good choice.
static std::string care_for(const GameState& state, const Value& soils,
                            const std::function<std::string(Int soil)>& care) {
    if (soils.empty()) return "店内没有需要照料的种植土槽。";
    std::set<Int> seen;
    for (const Value& uid : soils.list()) {
        const Value& soil = state.item(uid.whole());
        const bool is_choice =
            soil["kind"] == "soil" && soil["inventory"] == "shop" && !StorageRules::is_protected(soil);
        if (!is_choice || !seen.insert(uid.whole()).second) return "请选择店内未留用的土槽。";
        if (std::string refusal = care(uid.whole()); !refusal.empty()) return refusal;
    }
    return "";
}

// Every quote begins with what was asked for and the tables as they were.
static Dict begin_quote(const GameState& state, Dict asked) {
    asked.set("items", state.items());
    asked.set("inventories", state.inventories);
    return asked;
}

// Water.

static std::vector<Int> water_sources(const GameState& state) {
    std::vector<std::tuple<bool, Int>> sources;  // dirty ones first
    for (const auto& [uid, item] : state.items().dict()) {
        const bool holds_water = LivingResources::vessel(item) && LivingResources::volume(item) > 0;
        if (holds_water && item["quantity"] == 1 && fertilizer_accessible(state, uid.whole()))
            sources.emplace_back(!LivingResources::dirty(item), uid.whole());
    }
    std::ranges::sort(sources);
    std::vector<Int> uids;
    for (const auto& [is_clean, uid] : sources) uids.push_back(uid);
    return uids;
}

namespace {

struct Amounts {
    Int dirty_ml = 0, clean_ml = 0;
    Int ml() const { return dirty_ml + clean_ml; }
};

}  // namespace

static Amounts draw_water(GameState& copy, const std::vector<Int>& sources, Int needed) {
    Amounts drawn;
    for (Int source : sources) {
        const Value& vessel = copy.item(source);
        const Int volume = LivingResources::volume(vessel), ml = std::min(needed - drawn.ml(), volume);
        if (ml <= 0) continue;
        (LivingResources::dirty(vessel) ? drawn.dirty_ml : drawn.clean_ml) += ml;
        LivingResources::set_volume(copy.edit_item(source), volume - ml);
    }
    return drawn;
}

static Int water_in(const Value& soil) {
    const Value& tank = soil["state"];
    return sum(product(tank["water"].whole(), ML_PER_WATER_UNIT), tank["irrigation_remainder"].whole());
}

static Dict pour_out(GameState& copy, const Value& asked) {
    Dict quote = begin_quote(copy, {{"soils", asked["soils"]}});
    const std::vector<Int> sources = water_sources(copy);
    Int filled = 0, remaining = 0;
    Amounts poured;
    std::string error = care_for(copy, asked["soils"], [&](Int soil) {
        const Int held = water_in(copy.item(soil));
        const Int needed = difference(FacilityUpgrade::limit(copy.item(soil), "soil_water"), held);
        const Amounts drawn = draw_water(copy, sources, needed);
        if (drawn.ml() < needed) ++remaining;
        if (drawn.ml() == 0) return "";
        ++filled;
        poured.dirty_ml += drawn.dirty_ml;
        poured.clean_ml += drawn.clean_ml;
        Edit tank = copy.edit_item(soil)["state"];
        tank["water"] = (held + drawn.ml()) / ML_PER_WATER_UNIT;
        tank["irrigation_remainder"] = (held + drawn.ml()) % ML_PER_WATER_UNIT;
        return "";
    });
    if (error.empty() && filled == 0) error = "没有可用水，或所选土槽水缸已满。";
    quote.set("error", error);
    quote.set("filled", filled);
    quote.set("remaining", remaining);
    quote.set("ml", poured.ml());
    quote.set("dirty_ml", poured.dirty_ml);
    quote.set("clean_ml", poured.clean_ml);
    return quote;
}

// Fertilizer.

static std::vector<Int> fertilizer_sources(const GameState& state) {
    std::vector<std::tuple<std::ptrdiff_t, Int>> sources;
    for (const auto& [uid, item] : state.items().dict()) {
        const auto* kind = std::ranges::find(FERTILIZERS, item["kind"].text());
        if (kind != std::end(FERTILIZERS) && fertilizer_accessible(state, uid.whole()))
            sources.emplace_back(kind - std::begin(FERTILIZERS), uid.whole());
    }
    std::ranges::sort(sources);
    std::vector<Int> uids;
    for (const auto& [rank, uid] : sources) uids.push_back(uid);
    return uids;
}

static List fertilizer_costs(const Value& before, const GameState& copy) {
    List costs;
    for (const auto& [uid, item] : before.dict()) {
        if (std::ranges::find(FERTILIZERS, item["kind"].text()) == std::end(FERTILIZERS)) continue;
        const Value& now = copy.item(uid.whole());
        const Int quantity = item["quantity"].whole() - now["quantity"].whole();
        const Int units = item["state"]["fertility_units"].whole() - now["state"]["fertility_units"].whole();
        if (quantity > 0 || units > 0)
            costs.push(Dict{{"kind", item["kind"]}, {"quantity", quantity}, {"units", units}});
    }
    return costs;
}

static Dict spread_fertilizer(GameState& copy, const Value& asked) {
    Dict quote = begin_quote(copy, {{"soils", asked["soils"]}});
    const std::vector<Int> sources = fertilizer_sources(copy);
    Int filled = 0, remaining = 0;
    std::string error = care_for(copy, asked["soils"], [&](Int soil) -> std::string {
        auto fertility = [&] { return copy.item(soil)["state"]["fertility"].whole(); };
        const Int before = fertility();
        for (Int source : sources) {
            while (copy.has_item(source) && fertility() < FULL_FERTILITY) {
                std::string refusal = Farming::apply_fertilizer(copy, source, soil);
                if (!refusal.empty()) return refusal;
            }
        }
        if (fertility() > before) ++filled;
        if (fertility() < FULL_FERTILITY) ++remaining;
        return "";
    });
    if (error.empty() && filled == 0) error = "没有可用肥料，或所选土槽肥力已满。";
    quote.set("error", error);
    quote.set("filled", filled);
    quote.set("remaining", remaining);
    quote.set("costs", fertilizer_costs(quote["items"], copy));
    return quote;
}

// Transfers.

static Dict move_stack(GameState& copy, Int uid, const std::string& destination) {
    const Value stack = copy.item(uid);
    const Int moved = StorageOrganization::move(copy, uid, destination);
    const Int remaining = stack["quantity"].whole() - moved;
    const char* reason = !StorageRules::accepts(copy, destination, stack["kind"]) ? "分类不符"
                         : remaining > 0                                          ? "空间不足"
                                                                                  : "";
    return {{"uid", uid},
            {"kind", stack["kind"]},
            {"moved", moved},
            {"remaining", remaining},
            {"reason", reason}};
}

static std::string move_stacks(GameState& copy, const Value& asked, List& lines) {
    const std::string &source = asked["source"], &destination = asked["destination"];
    if (source == destination || !inventory_accessible(copy, source) ||
        !inventory_accessible(copy, destination))
        return "请选择店内、背包或载具中的不同库存。";
    if (asked["uids"].empty()) return "请先选择物品。";
    std::set<Int> seen;
    Int moved = 0;
    for (const Value& chosen : asked["uids"].list()) {
        const Int uid = chosen.whole();
        const bool is_there = copy.item(uid)["inventory"] == source;
        if (!seen.insert(uid).second || !is_there || !transferable(copy, uid))
            return "所选物品已变化，或包含留用物资。";
        lines.push(move_stack(copy, uid, destination));
        moved += lines[lines.size() - 1]["moved"].whole();
    }
    return moved > 0 ? "" : "目标没有可用空间，或不接收这些物品。";
}

static Dict carry_over(GameState& copy, const Value& asked) {
    Dict quote = begin_quote(
        copy, {{"source", asked["source"]}, {"destination", asked["destination"]}, {"uids", asked["uids"]}});
    List lines;
    quote.set("error", move_stacks(copy, asked, lines));
    Int moved = 0, remaining = 0;
    for (const Value& line : lines.list()) {
        moved += line["moved"].whole();
        remaining += line["remaining"].whole();
    }
    quote.set("moved", moved);
    quote.set("remaining", remaining);
    quote.set("lines", lines);
    return quote;
}

// Quotes, and what they lead to.

namespace {

struct Work {
    Dict (*try_out)(GameState& copy, const Value& asked);
    const char* chosen;  // the entry of a quote that lists the uids
    const char *invalid, *outdated;
};
constexpr Work WATERING{pour_out, "soils", "补水计划无效。", "土槽或存水已变化，请重新确认。"};
constexpr Work FERTILIZING{spread_fertilizer, "soils", "补肥计划无效。", "土槽或肥料已变化，请重新确认。"};
constexpr Work TRANSFER{carry_over, "uids", "转移计划无效。", "库存或容量已变化，请重新确认。"};

}  // namespace

static Dict preview(const GameState& state, const Work& work, const Dict& asked) {
    GameState copy = state;
    return work.try_out(copy, asked);
}

// Only the items are taken over: the new player's course doesn't count what is moved in bulk.
static std::string carry_out(GameState& state, const Work& work, const Value& expected) {
    for (const Value& uid : expected[std::string_view(work.chosen)].list()) {
        if (!uid.is_whole()) return work.invalid;
    }
    GameState copy = state;
    const Dict quote = work.try_out(copy, expected);
    if (quote["error"] != "") return quote["error"];
    if (!(quote == expected)) return work.outdated;
    state.set_items(copy.items());
    return "";
}

Dict water_preview(const GameState& state, const List& soils) {
    return preview(state, WATERING, {{"soils", soils}});
}

ActionReport water(GameState& state, const Value& expected) {
    if (std::string refusal = carry_out(state, WATERING, expected); !refusal.empty()) return {refusal};
    auto liters = [&](KeyView amount) { return LivingResources::liters(expected[amount].whole()); };
    return {"", format_text("已为%d个土槽补水，共%s（污水%s、净水%s），%d个仍未补满。", expected["filled"],
                            liters("ml"), liters("dirty_ml"), liters("clean_ml"), expected["remaining"])};
}

Dict fertilizer_preview(const GameState& state, const List& soils) {
    return preview(state, FERTILIZING, {{"soils", soils}});
}

ActionReport fertilize(GameState& state, const Value& expected) {
    if (std::string refusal = carry_out(state, FERTILIZING, expected); !refusal.empty()) return {refusal};
    return {"", format_text("已为%d个土槽补肥，%d个仍未补满。", expected["filled"], expected["remaining"])};
}

Dict transfer_preview(const GameState& state, const std::string& source, const std::string& destination,
                      const List& uids) {
    return preview(state, TRANSFER, {{"source", source}, {"destination", destination}, {"uids", uids}});
}

ActionReport transfer(GameState& state, const Value& expected) {
    if (std::string refusal = carry_out(state, TRANSFER, expected); !refusal.empty()) return {refusal};
    return {"", format_text("已转移%d份，%d份因空间或分类限制留在原处。", expected["moved"],
                            expected["remaining"])};
}

}  // namespace ShopBulkActions
