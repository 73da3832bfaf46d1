/*
 * Grows the crops in soil troughs by night and turns ripe ones into products and seeds.
 * growth_preview() decides which plants a trough can feed; the player's texts and the night both
 * use it, so a forecast and its outcome follow the same rule. settle_day() then pays for the
 * chosen plants and advances them, once for each day. harvest() does all its work on a copy of the
 * state and takes it over when everything has found room.
 */
#include "rules/livestock/farming.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/proficiency.h"
#include "rules/items/put_units.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/seed_traits.h"
#include "rules/menu/opening_profiles.h"

std::vector<Value> Farming::crops(Int soil) const {
    std::vector<Value> plants = state.contents(state.inner_id(soil));
    std::erase_if(plants, [](const Value& item) { return item["kind"] != "crop"; });
    return plants;
}

// Progress may reach or pass what is required; a crop that requires 0 would be ripe at once.
bool Farming::ripe(const Value& crop) {
    return crop["state"]["progress"].whole() >= crop["state"]["required"].whole();
}

static const Crop* species_of(const Value& plant) {
    return plant["kind"] == "crop" ? Crops::find(plant["state"]["species"]) : nullptr;
}

// What a growing choice of plants takes, counted on with every one that joins.

namespace {

// The cost belongs to the group and can't be added up plant by plant, because rounding and savings
// depend on how many there are. So plants are added one at a time and the totals worked out anew
// on each call.
class Demand {
public:
    Demand(const GameState& state, const Value& soil)
        : _tank(soil["state"]),
          _is_thrifty(FacilityUpgrade::level(soil) == FacilityUpgrade::TOP_LEVEL),
          _water_skill(Proficiency::effect(state, "water")),
          _fertility_skill(Proficiency::effect(state, "fertility")) {}

    void add(const Value& plant) {
        ++_plants;
        _water_saved += SeedTraits::value(plant, "dry");
        _fertility_saved += SeedTraits::value(plant, "fertile");
    }
    double water() const {
        // A plant takes 1 water, or 0.75 in a trough of the top level, rounded up for the group: 5
        // plants take 4 instead of 5. Fertility is 2 or 1.5, so 8 instead of 10.
        return _less(_is_thrifty ? ceiled(0.75 * _plants) : _plants, _water_saved) * _water_skill;
    }
    double fertility() const {
        return _less(_is_thrifty ? ceiled(1.5 * _plants) : 2 * _plants, _fertility_saved) * _fertility_skill;
    }
    GrowthNeeds needs() const {
        return {Proficiency::cost(_tank, "talent_water", water()),
                Proficiency::cost(_tank, "talent_fertility", fertility())};
    }
    bool is_met() const {
        const GrowthNeeds needed = needs();
        return needed.water <= _tank["water"].whole() && needed.fertility <= _tank["fertility"].whole();
    }

private:
    // `saved` is the sum of what each plant does without, in per cent.
    double _less(Int amount, Int saved) const {
        // Averages the savings over the plants. Two of five that save 25 each give 50 / 500, a
        // tenth off the whole amount. With no plants the share is 0, which avoids a division by
        // zero.
        const double share = _plants > 0 ? static_cast<double>(saved) / (100. * _plants) : 0;
        return static_cast<double>(amount) * (1 - share);
    }

    Value _tank;
    bool _is_thrifty;
    double _water_skill, _fertility_skill;
    int _plants = 0;
    Int _water_saved = 0, _fertility_saved = 0;
};

}  // namespace

static Demand demand_of(const GameState& state, const Value& soil, const std::vector<Value>& plants) {
    Demand demand(state, soil);
    for (const Value& plant : plants) demand.add(plant);
    return demand;
}

GrowthNeeds Farming::talent_needs(const GameState& state, const Value& soil,
                                  const std::vector<Value>& plants) {
    return demand_of(state, soil, plants).needs();
}

GrowthPlan Farming::growth_preview(Int uid) const {
    const Value& soil = state.item(uid);
    GrowthPlan plan{.growing = crops(uid)};
    // Ripe plants neither grow nor take anything, so they drop out before the demand is counted.
    std::erase_if(plan.growing, ripe);
    const Demand all = demand_of(state, soil, plan.growing);
    plan.full = all.needs();
    if (all.is_met()) {
        plan.chosen = plan.growing;
        plan.needs = plan.full;
        return plan;
    }
    // Once around, from where the last short night ended. Who costs too much is passed over.
    Demand chosen(state, soil);
    const std::size_t count = plan.growing.size();
    // If the marked plant has been harvested or is ripe by now, it isn't found and the round
    // starts at the first.
    auto first = std::ranges::find(plan.growing, soil["state"]["growth_next_uid"],
                                   [](const Value& plant) { return plant["uid"]; });
    const auto start =
        first == plan.growing.end() ? 0 : static_cast<std::size_t>(first - plan.growing.begin());
    for (std::size_t step = start; step < start + count; ++step) {
        const Value& plant = plan.growing[step % count];
        // Tries the plant on a copy, so that one that costs too much leaves no trace in the
        // demand. In a top-level trough a fourth plant can join without more water, as 3 and 4
        // plants both round up to 3.
        Demand with = chosen;
        with.add(plant);
        if (!with.is_met()) continue;
        chosen = with;
        plan.chosen.push_back(plant);
        // Overwritten with each plant chosen, so it ends as the one after the last. With A, B and
        // C, a start at B and enough for two, B and C grow and A is first next time.
        plan.next_uid = plan.growing[(step + 1) % count]["uid"].whole();
    }
    plan.needs = chosen.needs();
    return plan;
}

// Compares the tank with what all growing plants would need, not with the needs of those chosen.
static std::string what_is_short(const GrowthPlan& plan, const Value& soil) {
    std::vector<std::string> lacks;
    if (soil["state"]["water"].whole() < plan.full.water) lacks.emplace_back("缺水");
    if (soil["state"]["fertility"].whole() < plan.full.fertility) lacks.emplace_back("缺肥");
    return joined(lacks, "、");
}

// "" when all of them will grow.
static std::string shortage(const GrowthPlan& plan, const Value& soil) {
    const std::size_t paused = plan.growing.size() - plan.chosen.size();
    if (paused == 0) return "";
    return format_text("土槽%s，%d株生长、%d株暂停。", what_is_short(plan, soil), plan.chosen.size(), paused);
}

Lines Farming::poor_fields() const {
    Lines lines;
    for (const Value& item : state.contents("shop")) {
        // Troughs with "auto_supply" are left out of this warning, though the night still reports
        // their shortages.
        if (item["kind"] != "soil" || item["state"]["auto_supply"].flag()) continue;
        const std::string line = shortage(growth_preview(item["uid"].whole()), item);
        if (!line.empty()) lines.push_back(line);
    }
    return lines;
}

// The night

static void pay_for_growth(GameState& state, Int uid, const GrowthPlan& plan) {
    // Counts the demand again instead of using plan.needs, which has already been through
    // Proficiency::cost(); the cost is taken below from the raw amounts.
    const Demand demand = demand_of(state, state.item(uid), plan.chosen);
    Edit tank = state.edit_item(uid)["state"];
    tank["water"] -= Proficiency::cost(tank, "talent_water", demand.water(), true);
    tank["fertility"] -= Proficiency::cost(tank, "talent_fertility", demand.fertility(), true);
    if (plan.next_uid > 0) tank["growth_next_uid"] = plan.next_uid;
}

static void grow(Farming& farming, Int soil, MorningNews& news) {
    GameState& state = farming.state;
    const GrowthPlan plan = farming.growth_preview(soil);
    // Comes before the return below, so a trough in which nothing can grow is still reported.
    if (std::string line = shortage(plan, state.item(soil)); !line.empty())
        news.tell(MorningNews::failed, line);
    if (plan.chosen.empty()) return;
    pay_for_growth(state, soil, plan);
    for (const Value& plant : plan.chosen) {
        const Int uid = plant["uid"].whole();
        state.edit_item(uid)["state"]["progress"] += 1;
        // Asks the state again, because the plan was made before the progress went up. Ripe plants
        // are not in the plan, so a plant is announced on the night it ripens and not again.
        if (!Farming::ripe(state.item(uid))) continue;
        if (const Crop* species = species_of(plant))
            news.tell(MorningNews::gained, format_text("%s成熟了，可以收获。", species->name));
    }
}

Settlement Farming::settle_day(Int day) {
    // Refuses the last settled day and any before it, so that no night makes the crops grow twice.
    if (day <= last_settled_day) return {.error = "这一天的种植已经结算。"};
    MorningNews news;
    for (const Value& item : state.contents("shop"))
        if (item["kind"] == "soil") grow(*this, item["uid"].whole(), news);
    last_settled_day = day;
    return {.news = news};
}

// The harvest

static constexpr Int FARMERS_SHARE = 5;  // he gets one unit more for so many that he has reaped

// Of the plain yield, over all the years of the shop.
static Int farmers_units(const GameState& state) {
    return state.inventories["shop"]["harvest_units"].whole();
}
static bool is_farmer(const GameState& state) { return OpeningProfiles::identity(state) == "farmer"; }

static Int bonus_units(const GameState& state, const Crop& species, Random& random) {
    Int units = 0;
    if (is_farmer(state)) {
        const Int before = farmers_units(state);
        // Counts the multiples of five that this harvest passes. With 4 units reaped before and a
        // yield of 3, it is 7 / 5 - 4 / 5 = 1 in whole numbers; the remainder carries over to
        // later harvests.
        units = sum(before, species.yield) / FARMERS_SHARE - before / FARMERS_SHARE;
    }
    // This roll is made for everybody, so the rolls for aroma that follow from the same generator
    // don't depend on who the player is.
    return units + (random.real() < Proficiency::effect(state, "harvest") ? 1 : 0);
}

// On false, part of the units may already lie in the inventory. Callers therefore work on a state
// that can be thrown away.
static bool put_all(GameState& state, const std::string& kind, const std::string& inventory, Int count,
                    const Value& properties) {
    return put_units(state, kind, inventory, count, properties) == count;
}

static bool store_products(GameState& state, const Value& plant, const Crop& species,
                           const std::string& destination) {
    // Seeded by the plant and its number of harvests, so trying again after a lack of room can't
    // change the luck, while each regrowth rolls afresh.
    Random random(plant["uid"].whole() * 1009 + plant["state"]["harvests"].whole() * 37);
    Int units = species.yield + bonus_units(state, species, random) + SeedTraits::value(plant, "yield");
    Int aromatic = 0;
    if (species.species == "tobacco") {
        const double chance = static_cast<double>(SeedTraits::value(plant, "aroma")) / 100;
        // Aromatic units replace plain ones: if one of 4 turns out aromatic, 3 plain ones remain.
        for (Int unit = 0; unit < units; ++unit) aromatic += random.real() < chance ? 1 : 0;
    }
    const Dict properties = SeedTraits::product_state(plant);
    return put_all(state, "aromatic_tobacco", destination, aromatic, properties) &&
           put_all(state, species.product, destination, units - aromatic, properties);
}

Int Farming::seed_reward(const Value& crop) {
    const Crop* species = species_of(crop);
    if (!species) return 0;
    Random random(crop["uid"].whole() * 104729 + crop["state"]["harvests"].whole() * 13007 + 7919);
    // The chance of a second seed. A crop that is harvested once and has a "seeds" trait of 20
    // gets 0.1 + 0.2, so two seeds in 30% of cases and one otherwise.
    const double second =
        (species->regrows() ? 0.05 : 0.1) + static_cast<double>(SeedTraits::value(crop, "seeds")) / 100;
    return random.real() < 1 - second ? 1 : 2;
}

static bool store_seeds(GameState& state, const Value& plant, const Crop& species,
                        const std::string& destination) {
    Dict properties;
    // The seeds inherit the traits of the plant they come from.
    if (const Value& traits = plant["state"]["seed_traits"]; !traits.empty())
        properties.set("seed_traits", traits);
    return put_all(state, species.seed, destination, Farming::seed_reward(plant), properties);
}

// It begins anew, or has given all it had.
static void cut_down(GameState& state, const Value& plant, const Crop& species) {
    const Int uid = plant["uid"].whole(), harvests = plant["state"]["harvests"].whole() + 1;
    // With max_harvests of 3 the plant regrows after the first and second harvest and is removed
    // at the third.
    if (!species.regrows() || (species.max_harvests > 0 && harvests >= species.max_harvests))
        return state.erase_item(uid);
    Edit growth = state.edit_item(uid)["state"];
    growth["progress"] = 0;
    // At least one night, because with 0 required it would be ripe again immediately.
    growth["required"] = std::max<Int>(1, species.repeat - SeedTraits::value(plant, "repeat"));
    growth["harvests"] = harvests;
}

std::string Farming::harvest(Int crop, const std::string& destination) {
    const Value plant = state.item(crop);
    const Crop* species = species_of(plant);
    if (!species) return "找不到作物。";
    if (!ripe(plant)) return "作物还没有成熟。";

    // Products and seeds must both fit. If either fails, the copy is dropped and the real state
    // has neither lost the crop nor gained part of the harvest.
    GameState copy = state;
    if (!store_products(copy, plant, *species, destination)) return "收获位置放不下，作物仍留在土里。";
    if (!store_seeds(copy, plant, *species, destination)) return "种子也需要放置的位置，先腾点地方再收吧。";
    cut_down(copy, plant, *species);
    // Counted after the products are stored, since bonus_units() needs the total from before this
    // harvest. Bonus units don't count towards it.
    if (is_farmer(copy))
        copy.inventories.edit("shop")["harvest_units"] = sum(farmers_units(copy), species->yield);
    Proficiency::award(copy, "farming", 10 + 2 * species->yield);
    state.take_over(copy);
    state.changed();
    return "";
}

// Needs no ripeness and gives neither products nor seeds.
std::string Farming::uproot(Int crop) {
    if (state.item(crop)["kind"] != "crop") return "找不到作物。";
    state.erase_item(crop);
    state.changed();
    return "";
}

std::string Farming::growth_status(Int soil) const {
    const GrowthPlan plan = growth_preview(soil);
    // Nothing growing can mean an empty trough or one with ripe crops alone, so the full list of
    // crops tells them apart.
    if (plan.growing.empty()) return crops(soil).empty() ? "把种子拖进空土格。" : "有成熟作物待收割。";
    const std::string lacks = what_is_short(plan, state.item(soil));
    if (lacks.empty()) return "过夜生长 · 水肥充足";
    return format_text("今晚可长 %d / %d 株 · %s", plan.chosen.size(), plan.growing.size(), lacks);
}
