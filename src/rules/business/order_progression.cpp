/*
 * Decides what sort of booking an offer becomes, and keeps the score once one is bought in full.
 * `enrich` draws a tier from a weighted pool, lets `wish` choose the subject and then looks up the
 * reward, all with one random stream, so the order and number of draws are part of the result.
 * `finish` raises the counts and sets the reward aside; the counts of camp bookings in turn let
 * caravans into the pool. The two tables at the top hold the rules, and `extra_validation` checks
 * a saved record against the same names.
 */
#include "rules/business/order_progression.h"

#include <algorithm>
#include <vector>

#include "base/text.h"
#include "rules/business/order_requirements.h"
#include "rules/business/small_orders.h"
#include "rules/facilities/blueprints.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"

namespace OrderProgression {

namespace {

constexpr Int WELL_KNOWN = 100;  // the reputation from which on caravans come more often

struct Speciality {
    std::string_view facility;
    Int level;
    std::string_view focus;
    // Both go into the requirement line. The mode is empty for water, which gets a plain line
    // without one.
    const char *kind, *mode;
};
// Each row that the shop meets is one chance in the draw. A level 3 stove meets both stove rows,
// so beside a purifier it makes "food" two chances out of three.
constexpr Speciality SPECIALITIES[] = {{"soil", 1, "farm", "grain", "count"},
                                       {"purifier", 1, "water", "water", ""},
                                       {"stove", 2, "food", "meal", "kcal"},
                                       {"stove", 3, "food", "meal", "kcal"},  // a good one speaks for itself
                                       {"repair_bench", 1, "repair", "crowbar", "value"},
                                       {"brewery", 1, "smoke", "rice_wine", "value"}};

// The first booking of such a sort brings a blueprint that the shop lacks, every other one the material.
struct Milestone {
    // The focus is empty for camp and caravan, just as `enrich` leaves it in such offers. There is
    // no row for small bookings, so they bring no reward.
    std::string_view tier, focus;
    // In order of preference. Where one is listed, the second pointer is null and `reward` has to
    // skip it.
    const char* blueprints[2];
    const char* material;

    // For example "professional:water", or "camp:" without a focus. These strings are saved in
    // `rewarded` and checked on validation, so another form would invalidate existing records.
    std::string id() const { return std::string(tier) + ":" + std::string(focus); }
};
constexpr Milestone MILESTONES[] = {
    {"camp", "", {"bp_longlife_filter"}, "filter_membrane"},
    {"professional", "water", {"bp_longlife_filter", "bp_advanced_repair_kit"}, "filter_membrane"},
    {"professional", "smoke", {"bp_brew_wine", "bp_brew_spirits"}, "precision_bearing"},
    {"professional", "food", {"bp_advanced_repair_kit", "bp_riot_shield"}, "precision_bearing"},
    {"professional", "farm", {"bp_advanced_repair_kit", "bp_riot_shield"}, "precision_bearing"},
    {"professional", "repair", {"bp_advanced_repair_kit", "bp_riot_shield"}, "precision_bearing"},
    {"caravan", "", {"bp_military_rifle", "bp_riot_shield"}, "precision_bearing"},
};

// Goes by `tier_of`, so a booking with an unknown tier counts as small and gets null here.
const Milestone* milestone_of(const Value& booking) {
    const std::string& focus = booking["focus"];
    const auto* found = std::ranges::find_if(MILESTONES, [&](const Milestone& each) {
        return each.tier == tier_of(booking).id && each.focus == focus;
    });
    return found == std::end(MILESTONES) ? nullptr : found;
}

// The item goes by its own kind, the learned recipe by the name in its definition. Both are asked,
// because a learned blueprint need not be lying about as an item any more.
bool is_owned(const GameState& state, const std::string& blueprint) {
    const std::string& recipe = ItemCatalog::get_definition(blueprint).blueprint;
    return state.first_of(blueprint) != 0 || Blueprints::learned(state).contains(recipe);
}

// One such facility in the shop's own grid is enough, but it must not be one that is marked as
// kept.
bool stands_ready(const GameState& state, const Speciality& speciality) {
    return std::ranges::any_of(state.contents("shop"), [&](const Value& item) {
        return item["kind"] == speciality.facility && !StorageRules::is_kept(item) &&
               FacilityUpgrade::level(item) >= speciality.level;
    });
}

// The result follows the order of the table, so the same shop and the same draw give the same
// choice. The pointers lead into a constant table and stay valid.
std::vector<const Speciality*> specialities(const GameState& state) {
    std::vector<const Speciality*> ready;
    for (const Speciality& speciality : SPECIALITIES) {
        if (stands_ready(state, speciality)) ready.push_back(&speciality);
    }
    return ready;
}

// The tiers that may come, each as often as it is likely.
std::vector<const Tier*> pool(const GameState& state, Int reputation) {
    // The names are bound by position and must be as many as there are tiers: a fifth tier won't
    // compile here, but two that swap places would go unnoticed.
    const auto& [small, camp, professional, caravan] = TIERS;
    const Value& shop = state.inventories["shop"];
    const bool hears_the_radio = shop["order_radio_ready"].flag();
    std::vector<const Tier*> pool;
    // A tier's chance is its number of entries. On day 30, with licence, radio, a speciality, two
    // camp bookings and a reputation of 100, there are 2 + 3 + 2 + 2 + 4 = 13 entries, 4 of them
    // for caravans.
    const auto add = [&](const Tier& tier, std::size_t times) { pool.insert(pool.end(), times, &tier); };
    // Without a condition, so that the pool is not empty when `enrich` draws from it.
    add(small, 2);
    // The licence brings camps whatever the day is; the radio has to wait for the tier's first
    // day. With both there are five entries.
    if (shop["business_goal"]["license_day"].whole() > 0) add(camp, 3);
    if (hears_the_radio && state.day >= camp.first_day) add(camp, 2);
    if (state.day >= professional.first_day && !specialities(state).empty()) add(professional, 2);
    // `finish` counts these, so two camp bookings must have been bought in full before a caravan
    // can ask.
    const bool is_proved = SmallOrders::data(state)["counts"]["camp"].whole() >= 2;
    if (hears_the_radio && state.day >= caravan.first_day && is_proved)
        add(caravan, reputation >= WELL_KNOWN ? 4 : 2);
    return pool;
}

// What an offer is about. Draws without a use belong to the stream: without them all that follows would
// change.
Dict neighbours_wish(const std::string& kind, Random& chance) {
    // Potatoes become a biscuit line as well: a line with a mode is matched by category, and its
    // kind just has to belong to that category.
    if (is_one_of(kind, {"biscuit", "potato"})) {
        const char* mode = chance.whole(0, 3) == 0 ? "value" : "kcal";
        chance.whole(2, 4);
        return OrderRequirements::metric("biscuit", mode);
    }
    if (chance.whole(0, 9) == 0) {
        chance.whole(2, 3);
        return OrderRequirements::metric("crowbar", "value");
    }
    return kind == "water" ? OrderRequirements::line(kind) : OrderRequirements::metric(kind, "count");
}

// Reads the offer's `kind` for small bookings, so that has to be filled in beforehand. For
// professional ones it also writes `focus`, which `milestone_of` needs afterwards.
Dict wish(const GameState& state, Edit offer, const Tier& tier, Random& chance) {
    if (tier.id == "small") return neighbours_wish(offer["kind"], chance);
    if (tier.id == "professional") {
        // Can't be empty here: `pool` lets professional bookings in just when the same call finds
        // something, and the state doesn't change in between.
        const auto ready = specialities(state);
        const Speciality& chosen = *ready[static_cast<std::size_t>(chance.index(std::ssize(ready)))];
        offer["focus"] = chosen.focus;
        if (chosen.focus == "water") return OrderRequirements::line(chosen.kind);
        return OrderRequirements::metric(chosen.kind, chosen.mode);
    }
    const bool is_caravan = tier.id == "caravan";
    chance.whole(is_caravan ? 6 : 2, is_caravan ? 8 : 4);
    chance.whole(is_caravan ? 4 : 3, is_caravan ? 6 : 5);
    return OrderRequirements::line("water");  // or something else: that is seen with its amount
}

// The first listed blueprint that the shop lacks, as long as this milestone is unpaid; otherwise
// the material. The first professional water booking of a shop that owns the longlife filter's
// blueprint promises the repair kit's, and every later one a membrane.
std::string reward(const GameState& state, const Milestone& milestone) {
    const bool was_paid = SmallOrders::data(state)["rewarded"].contains(milestone.id());
    for (const char* blueprint : milestone.blueprints) {
        if (!was_paid && blueprint && !is_owned(state, blueprint)) return blueprint;
    }
    return milestone.material;
}

}  // namespace

const Tier& tier_of(const Value& booking) {
    const auto* found = std::ranges::find(TIERS, booking["tier"].text(), &Tier::id);
    return found == std::end(TIERS) ? TIERS[0] : *found;
}

void enrich(const GameState& state, Edit offer, Random& chance, Int reputation) {
    const auto likely = pool(state, reputation);
    const Tier& tier = *likely[static_cast<std::size_t>(chance.index(std::ssize(likely)))];
    offer["tier"] = tier.id;
    // Cleared before `wish`, which sets it for professional offers alone. Otherwise `milestone_of`
    // would compare a leftover.
    offer["focus"] = "";
    // A professional offer issued on day 21 is due on day 26.
    offer["due"] = offer["issued"].whole() + tier.days;
    offer["lines"] = List{wish(state, offer, tier, chance)};
    // Must come after `wish`, because the milestone depends on the focus chosen there.
    const Milestone* milestone = milestone_of(offer);
    offer["reward"] = milestone ? reward(state, *milestone) : "";
    offer["reward_count"] = milestone ? 1 : 0;
}

// Completions

namespace {

// A booking with a focus counts for that one. Without it the lines tell, each focus once: two food
// lines and one of water give "food" and "water", and goods of other categories give nothing.
std::vector<std::string> foci_of(const Value& booking) {
    if (!booking["focus"].text().empty()) return {booking["focus"].text()};
    std::vector<std::string> foci;
    for (const Value& line : booking["lines"].list()) {
        const std::string& category = ItemCatalog::get_definition(line["kind"]).category;
        const std::string focus = line["kind"] == "water" ? "water" : category == "food" ? "food" : "";
        if (!focus.empty() && std::ranges::find(foci, focus) == foci.end()) foci.push_back(focus);
    }
    return foci;
}

// A blueprint that the shop has come by since then is of no use to it.
std::string paid_reward(const GameState& state, const Value& rewards, const std::string& promised) {
    const bool is_blueprint = !ItemCatalog::get_definition(promised).blueprint.empty();
    // A blueprint that still waits among the rewards counts as owned too, or two open bookings
    // could both pay out the same one. Materials are paid as promised.
    const bool is_useless = is_blueprint && (rewards.has(promised) || is_owned(state, promised));
    return is_useless ? "precision_bearing" : promised;
}

}  // namespace

// Counts come first, so a booking without a reward counts as well. The caller has to see to it
// that this runs once for each booking, because nothing here remembers which ones were finished.
std::string finish(GameState& state, const Value& booking) {
    Edit record = SmallOrders::edit_data(state);
    // The first finished booking finds no tables yet; they are created here so that the additions
    // below have something to add to.
    for (const std::string_view table : {"counts", "rewards"}) {
        if (!record.has(table)) record[table] = Dict();
    }
    if (!record.has("rewarded")) record["rewarded"] = List();
    // Tiers and foci share one table. A professional water booking adds one to "professional" and
    // one to "water".
    record["counts"][tier_of(booking).id] += 1;
    for (const std::string& focus : foci_of(booking)) record["counts"][focus] += 1;

    const std::string promised = booking["reward"];
    if (promised.empty()) return "";
    const std::string paid = paid_reward(state, record["rewards"], promised);
    record["rewards"][paid] += booking["reward_count"];
    const Milestone* milestone = milestone_of(booking);
    // Marked as paid even if the blueprint was replaced by a bearing: the milestone is used up
    // either way. The list must stay free of duplicates, since `milestones_error` refuses them.
    if (milestone && !record["rewarded"].contains(milestone->id())) record["rewarded"].push(milestone->id());
    return paid;
}

// Saves

std::string rewards_text(const Value& booking) {
    // For a camp booking that brings a membrane this reads 25%, followed by the membrane's name
    // and ×1.
    const std::string text = format_text("整单完成另付%d%%", tier_of(booking).premium);
    const std::string& reward = booking["reward"];
    return reward.empty()
               ? text
               : text + format_text(" · %s×%d", ItemCatalog::name_of(reward), booking["reward_count"]);
}

bool is_reward(const std::string& kind) {
    return kind.starts_with("bp_") || is_one_of(kind, {"filter_membrane", "precision_bearing"});
}

namespace {

bool are_counts(const Value& table) {
    return std::ranges::all_of(table.dict(), [](const Table::Entry& entry) {
        return entry.key.is_text() && entry.value.is_whole(0, 1000000);
    });
}

bool is_counted(const Table::Entry& entry) {
    const std::string_view name = entry.key.text();
    return std::ranges::find(TIERS, name, &Tier::id) != std::end(TIERS) ||
           std::ranges::find(FOCI, name) != std::end(FOCI);
}

// The prefix alone would let an invented "bp_" name through, so the thing must exist in the
// catalogue as well.
bool is_waiting_reward(const Table::Entry& entry) {
    const std::string kind(entry.key.text());
    return is_reward(kind) && ItemCatalog::get_definition(kind).exists();
}

std::string milestones_error(const Value& rewarded) {
    const auto& paid = rewarded.list();
    const auto is_known = [](const Value& id) {
        return std::ranges::any_of(MILESTONES, [&](const Milestone& each) { return id == each.id(); });
    };
    for (auto id = paid.begin(); id != paid.end(); ++id) {
        // Searches the part of the list before this entry; finding it there means that it is
        // written down twice.
        if (!is_known(*id) || std::find(paid.begin(), id, *id) != id) return "合作奖励里程碑无效。";
    }
    return rewarded.is_list() ? "" : "合作奖励里程碑无效。";
}

}  // namespace

// Each part may be missing, as in a shop that hasn't finished a booking yet. What is there has to
// be right.
std::string extra_validation(const Value& record) {
    if (record.has("capacity") &&
        !record["capacity"].is_whole(SmallOrders::USUAL_LIMIT, SmallOrders::HIGH_LIMIT))
        return "约定数量上限无效。";
    for (const std::string_view name : {"counts", "rewards"}) {
        const Value& table = record[name];
        if (!record.has(name)) continue;
        if (!table.is_dict()) return "合作记录无效。";
        // Before the names are looked at, because this also makes sure that the keys are text.
        if (!are_counts(table)) return "合作数量无效。";
        const bool counts = name == "counts";
        if (!std::ranges::all_of(table.dict(), counts ? is_counted : is_waiting_reward))
            return counts ? "合作类别无效。" : "合作奖励无效。";
    }
    return record.has("rewarded") ? milestones_error(record["rewarded"]) : "";
}

}  // namespace OrderProgression
