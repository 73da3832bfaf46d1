/*
 * Works out how a set of soil troughs can be filled with water or fertilizer, and sows seeds into
 * a single one. The two planning functions act on the world they are given and return a quote of
 * what they did; BulkPlan constants wrap them for the previews and for the real action. Both list
 * their sources once, then let care_for serve the troughs in the order asked, so early troughs can
 * use up what later ones would need. Sowing has no plan and changes the state directly.
 */
#include "rules/livestock/field_care.h"

#include <algorithm>
#include <functional>
#include <set>
#include <tuple>

#include "base/text.h"
#include "rules/facilities/tool_actions.h"
#include "rules/facilities/water_pit.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/farming.h"
#include "rules/shop/bulk_plan.h"
#include "rules/shop/shop_quick_actions.h"

namespace ShopBulkActions {

// One unripe crop is enough to list a trough. Empty troughs, those where everything is ripe, and
// protected ones are left out.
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
    // These marks rule an item out wherever it lies: a "factory_hold" by merely being there,
    // "unload_keep" only when above zero.
    if (StorageRules::is_protected(item) || marks.has("factory_hold") || marks["unload_keep"].whole() > 0)
        return false;
    // Manure that still lies in a manure bin has a second way to qualify. Everything else has to
    // pass the shop's own access check.
    const bool in_a_bin = item["kind"] == "manure" && state.inventory_kind(item["inventory"]) == "manure_bin";
    return StorageRules::shop_accessible(state, uid) ||
           (in_a_bin && ShopQuickActions::accessible(state, uid, false));
}

// Cares for one trough after the other, until one refuses or was no good choice.
static std::string care_for(const GameState& state, const Value& soils,
                            const std::function<std::string(Int soil)>& care) {
    // An empty text means that every trough was served. A refusal stops the round at once, but
    // troughs served before it stay changed in the world passed in, so callers must treat a
    // non-empty result as a failure of the whole.
    if (soils.empty()) return "店内没有需要照料的种植土槽。";
    std::set<Int> seen;
    for (const Value& uid : soils.list()) {
        const Value& soil = state.item(uid.whole());
        const bool is_choice =
            soil["kind"] == "soil" && soil["inventory"] == "shop" && !StorageRules::is_protected(soil);
        // The insertion fails for a uid that was seen before, so the list 7, 7 is refused at its
        // second entry instead of counting one trough twice.
        if (!is_choice || !seen.insert(uid.whole()).second) return "请选择店内未留用的土槽。";
        if (std::string refusal = care(uid.whole()); !refusal.empty()) return refusal;
    }
    return "";
}

// Water.

// The rain barrel is one, too.
static Int water_in(const Value& source) {
    return WaterPit::stands_in_shop(source) ? WaterPit::held(source) : LivingResources::volume(source);
}
static bool is_dirty(const Value& source) {
    return WaterPit::stands_in_shop(source) || LivingResources::dirty(source);
}

// Rain first, which costs nothing and is there again tomorrow. Clean water comes last.
static std::vector<Int> water_sources(const GameState& state) {
    // False sorts before true, so the order is the pit (false, false), other dirty water (false,
    // true), then clean water (true, true). The uid settles ties, which keeps the order the same
    // for the same stock.
    std::vector<std::tuple<bool, bool, Int>> sources;
    for (const auto& [uid, item] : state.items().dict()) {
        // Only single items count as sources, because drawing writes one new volume for the whole
        // item.
        if (water_in(item) > 0 && item["quantity"] == 1 && fertilizer_accessible(state, uid.whole()))
            sources.emplace_back(!is_dirty(item), !WaterPit::stands_in_shop(item), uid.whole());
    }
    std::ranges::sort(sources);
    std::vector<Int> uids;
    for (const auto& source : sources) uids.push_back(std::get<Int>(source));
    return uids;
}

namespace {

struct Amounts {
    Int rain_ml = 0, dirty_ml = 0, clean_ml = 0;  // rain is dirty, too
    Int ml() const { return dirty_ml + clean_ml; }
};

}  // namespace

// Takes from the sources in their order until the need is met. A need of 1000 ml with 300 of rain,
// 500 dirty and 600 clean draws 300, 500 and 200. It may return less than was asked, and nothing
// when the need is zero.
static Amounts draw_water(GameState& copy, const std::vector<Int>& sources, Int needed) {
    Amounts drawn;
    for (Int uid : sources) {
        const Value source = copy.item(uid);
        const Int ml = std::min(needed - drawn.ml(), water_in(source));
        // The list of sources isn't renewed between troughs, so those emptied earlier are passed
        // over here, as are all that follow once the need is met.
        if (ml <= 0) continue;
        (is_dirty(source) ? drawn.dirty_ml : drawn.clean_ml) += ml;
        if (WaterPit::stands_in_shop(source)) {
            // Rain has already been counted as dirty water above. This is a share of that amount,
            // which is why ml() leaves it out of its sum.
            drawn.rain_ml += ml;
            copy.edit_item(uid)["state"]["water_ml"] -= ml;
        } else {
            LivingResources::set_volume(copy.edit_item(uid), water_in(source) - ml);
        }
    }
    return drawn;
}

static Dict pour_out(GameState& copy, const Value& asked) {
    Dict quote = BulkPlan::begin_quote(copy, {{"soils", asked["soils"]}});
    const std::vector<Int> sources = water_sources(copy);
    Int filled = 0, remaining = 0;
    Amounts poured;
    std::string error = care_for(copy, asked["soils"], [&](Int soil) {
        const Int held = ToolActions::soil_water(copy.item(soil));
        const Int needed = difference(FacilityUpgrade::limit(copy.item(soil), "soil_water"), held);
        const Amounts drawn = draw_water(copy, sources, needed);
        // A trough that needs 500 ml and gets 200 counts as filled and as remaining. One that was
        // full already needs nothing and counts as neither.
        if (drawn.ml() < needed) ++remaining;
        // A dry source list is no refusal: the empty text lets care_for go on to the next trough.
        if (drawn.ml() == 0) return "";
        ++filled;
        poured.rain_ml += drawn.rain_ml;
        poured.dirty_ml += drawn.dirty_ml;
        poured.clean_ml += drawn.clean_ml;
        ToolActions::set_soil_water(copy.edit_item(soil), held + drawn.ml());
        return "";
    });
    // A plan that would do nothing is turned into an error, unless care_for has already given a
    // more exact one.
    if (error.empty() && filled == 0) error = "没有可用水，或所选土槽水缸已满。";
    quote.set("error", error);
    quote.set("filled", filled);
    quote.set("remaining", remaining);
    quote.set("ml", poured.ml());
    quote.set("rain_ml", poured.rain_ml);
    quote.set("dirty_ml", poured.dirty_ml);
    quote.set("clean_ml", poured.clean_ml);
    return quote;
}

// Fertilizer.

static std::vector<Int> fertilizer_sources(const GameState& state) {
    // The best comes last, so that it is kept for when nothing else is left.
    const std::vector<std::string> kinds = ItemCatalog::kinds_by(&ItemDefinition::fertility);
    std::vector<std::tuple<std::ptrdiff_t, Int>> sources;
    for (const auto& [uid, item] : state.items().dict()) {
        const auto kind = std::ranges::find(kinds, item["kind"].text());
        // The place in the sorted kinds serves as the rank, so sources are ordered by kind first
        // and by uid within a kind.
        if (kind != kinds.end() && fertilizer_accessible(state, uid.whole()))
            sources.emplace_back(kind - kinds.begin(), uid.whole());
    }
    std::ranges::sort(sources);
    std::vector<Int> uids;
    for (const auto& [rank, uid] : sources) uids.push_back(uid);
    return uids;
}

// Finds the cost by comparing the items as they were quoted at the start with the same uids
// afterwards, so the spreading itself needs no bookkeeping.
static List fertilizer_costs(const Value& before, const GameState& copy) {
    List costs;
    for (const auto& [uid, item] : before.dict()) {
        if (!Farming::is_fertilizer(item["kind"])) continue;
        const Value& now = copy.item(uid.whole());
        const Int quantity = item["quantity"].whole() - now["quantity"].whole();
        const Int units = item["state"]["fertility_units"].whole() - now["state"]["fertility_units"].whole();
        // Either difference is enough for an entry: a stack that gave 2 pieces shows quantity 2,
        // and a concentrated one that went from 120 to 90 shows units 30.
        if (quantity > 0 || units > 0)
            costs.push(Dict{{"kind", item["kind"]}, {"quantity", quantity}, {"units", units}});
    }
    return costs;
}

static Dict spread_fertilizer(GameState& copy, const Value& asked) {
    // The quote has to be begun before anything is spread: its items are the "before" that
    // fertilizer_costs compares with.
    Dict quote = BulkPlan::begin_quote(copy, {{"soils", asked["soils"]}});
    const std::vector<Int> sources = fertilizer_sources(copy);
    Int filled = 0, remaining = 0;
    std::string error = care_for(copy, asked["soils"], [&](Int soil) -> std::string {
        // Asked anew each time, since every application changes the soil.
        auto fertility = [&] { return copy.item(soil)["state"]["fertility"].whole(); };
        const Int before = fertility();
        for (Int source : sources) {
            // A source may be used up here or by an earlier trough, so its existence is checked
            // before each application. The loop relies on every accepted application either
            // raising fertility or using up the source.
            while (copy.has_item(source) && fertility() < Farming::FULL_FERTILITY) {
                std::string refusal = Farming::apply_fertilizer(copy, source, soil);
                if (!refusal.empty()) return refusal;
            }
        }
        // As with water, a trough that gained something but isn't full counts in both numbers.
        if (fertility() > before) ++filled;
        if (fertility() < Farming::FULL_FERTILITY) ++remaining;
        return "";
    });
    if (error.empty() && filled == 0) error = "没有可用肥料，或所选土槽肥力已满。";
    quote.set("error", error);
    quote.set("filled", filled);
    quote.set("remaining", remaining);
    quote.set("costs", fertilizer_costs(quote["items"], copy));
    return quote;
}

// Seeds.

static std::vector<Value> seed_stacks(const GameState& state, const std::string& seed) {
    std::vector<Value> stacks;
    for (const auto& [uid, item] : state.items().dict())
        if (item["kind"] == seed && fertilizer_accessible(state, uid.whole())) stacks.push_back(item);
    return stacks;
}

Int seeds_at_hand(const GameState& state, const std::string& seed) {
    Int seeds = 0;
    // Counts the same stacks that sow() draws from, so this is the most it can plant.
    for (const Value& stack : seed_stacks(state, seed)) seeds += stack["quantity"].whole();
    return seeds;
}

Int sow(GameState& state, Int soil, const std::string& seed) {
    const std::string bed = state.inner_id(soil);
    Int sown = 0;
    for (const Value& stack : seed_stacks(state, seed)) {
        // The quantity is read once, before planting starts to change the stack. With stacks of 2
        // and 5 seeds and 4 free cells, the first gives 2, the second gives 2, and the next
        // attempt is refused.
        for (Int left = stack["quantity"].whole(); left > 0; --left, ++sown) {
            // The free cell is sought again for every seed, because the one before has just taken
            // its place. Any refusal ends the sowing with the count reached so far.
            const Cell cell = state.first_space("crop", bed);
            if (!ToolActions::plant(state, stack["uid"].whole(), bed, cell).empty()) return sown;
        }
    }
    return sown;
}

// Plans, and what they lead to.

static constexpr BulkPlan WATERING{pour_out, "soils", "补水计划无效。", "土槽或存水已变化，请重新确认。"};
// Preview and action both go through this one constant, so they share the same planning function.
static constexpr BulkPlan FERTILIZING{spread_fertilizer, "soils", "补肥计划无效。",
                                      "土槽或肥料已变化，请重新确认。"};

Dict water_preview(const GameState& state, const List& soils) {
    return WATERING.preview(state, {{"soils", soils}});
}

ActionReport water(GameState& state, const Value& expected) {
    if (std::string refusal = WATERING.carry_out(state, expected); !refusal.empty()) return {refusal};
    // The amounts told are read from the accepted plan and not measured again, so this must come
    // after carry_out has agreed to it.
    auto liters = [&](KeyView amount) { return LivingResources::liters(expected[amount].whole()); };
    return {"", format_text("已为%d个土槽补水，共%s（污水%s、净水%s），%d个仍未补满。", expected["filled"],
                            liters("ml"), liters("dirty_ml"), liters("clean_ml"), expected["remaining"])};
}

Dict fertilizer_preview(const GameState& state, const List& soils) {
    return FERTILIZING.preview(state, {{"soils", soils}});
}

ActionReport fertilize(GameState& state, const Value& expected) {
    if (std::string refusal = FERTILIZING.carry_out(state, expected); !refusal.empty()) return {refusal};
    return {"", format_text("已为%d个土槽补肥，%d个仍未补满。", expected["filled"], expected["remaining"])};
}

}  // namespace ShopBulkActions
