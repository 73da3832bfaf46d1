/*
 * Works out what the animals in the shop's cages and coops need and turns it into text for the
 * player. A home's residents live in its "inner" inventory and young without a place in a separate
 * nursery inventory; feed is reckoned over both. Per-animal figures from animal_feed() are summed
 * by feed_kcal_requirement(), which report() and hungry_homes() set against stored_kcal().
 * Everything is read afresh from the shared GameState, and apart from recover_rat(),
 * toggle_breeding() and feed_kcal_requirement() with `apply`, the methods here leave it unchanged.
 */
#include "rules/livestock/husbandry.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/living_resources.h"
#include "rules/items/proficiency.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/animal_traits.h"
#include "rules/livestock/livestock.h"
#include "rules/menu/opening_profiles.h"

// Used when a mother's state has no "litter_count".
static constexpr Int USUAL_LITTER = 2;

// Who lives where

std::vector<Value> Husbandry::cages() const {
    std::vector<Value> homes = state.contents("shop");
    std::erase_if(homes, [](const Value& item) { return !Livestock::houses_animals(item["kind"]); });
    return homes;
}

std::vector<Value> Husbandry::rats(const std::string& inventory) const {
    std::vector<Value> animals = state.contents(inventory);
    std::erase_if(animals, [](const Value& item) { return !Livestock::is_animal(item["kind"]); });
    return animals;
}

// Cage 7 gives "nursery_7". This is a different inventory from the home's "inner", so the young in
// it do not count as residents in report().
std::string Husbandry::nursery(Int cage) { return format_text("nursery_%d", cage); }
std::vector<Value> Husbandry::waiting(Int cage) const { return rats(nursery(cage)); }

// A dead animal in a nursery counts as well, since rats() filters by kind and not by life; the
// home stays crowded until the body is gone.
Int Husbandry::crowded_home() const {
    for (const Value& home : cages()) {
        const Int uid = home["uid"].whole();
        if (!waiting(uid).empty()) return uid;
    }
    return 0;
}

bool Husbandry::mature(const Value& animal) {
    return animal["state"]["growth"].whole() >= AnimalLifecycle::ADULT_GROWTH;
}

// Food

double Husbandry::animal_feed(const Value& animal) const {
    // Age is tested before maturity, so an elderly animal gets the elderly portion whatever its
    // growth. An adult chicken of a "chicken_keeper" needs 200 * 0.75 = 150 kcal before traits and
    // proficiency. The result keeps its fraction, and death is not looked at here: callers have to
    // leave out the dead.
    const bool chicken = AnimalTraits::is_chicken(animal);
    const double portion = AnimalLifecycle::elderly(animal) ? (chicken ? 250 : 130)
                           : mature(animal)                 ? (chicken ? 200 : 100)
                                                            : (chicken ? 100 : 50);
    const double care = chicken && OpeningProfiles::identity(state) == "chicken_keeper" ? 0.75 : 1;
    return portion * care * AnimalTraits::multiplier(animal, &AnimalTrait::feed) *
           Proficiency::effect(state, "feed");
}

Int Husbandry::feed_kcal_requirement(Int cage, bool apply) const {
    const Value& home = state.item(cage);
    double kcal = 0;
    // Young in the nursery eat from the same store as the residents, so leaving them out would
    // make the home look better supplied than it is.
    for (const std::string& inventory : {home["inner"].text(), nursery(cage)}) {
        for (const Value& animal : rats(inventory))
            kcal += AnimalLifecycle::is_dead(animal) ? 0 : animal_feed(animal);
    }
    // Without `apply` the cost is reckoned from a read-only state, so showing a page does not
    // shift the fraction carried between nights. Passing `apply` for a mere display would.
    return apply ? Proficiency::cost(state.edit_item(cage)["state"], "talent_feed", kcal, true)
                 : Proficiency::cost(home["state"], "talent_feed", kcal);
}

// Adding 99 before the division rounds up: 100 kcal is 1 portion, 101 kcal is 2, and 0 stays 0.
Int Husbandry::portions(Int kcal) { return (kcal + KCAL_A_PORTION - 1) / KCAL_A_PORTION; }

Int Husbandry::feed_requirement(Int cage) const { return portions(feed_kcal_requirement(cage)); }

Int Husbandry::stored_feed(Int cage) const {
    const Value& home = state.item(cage);
    // Whole portions only, rounded down: 250 kcal in store reads as 2, while a need of 250 reads
    // as 3. Use the kcal figures to decide whether food suffices.
    if (state.individual_items) return LivingResources::stored_kcal(state, home) / KCAL_A_PORTION;
    Int units = 0;
    for (const Value& item : state.contents(home["inner"])) {
        // In this mode one unit of feed or grain counts as one portion, and spoilt food as none.
        if (is_one_of(item["kind"], {"feed", "grain"}) && FoodQuality::usable(item))
            units += item["quantity"].whole();
    }
    return units;
}

Int Husbandry::stored_kcal(Int cage) const {
    // Asks for the kcal directly instead of multiplying stored_feed(), which would lose the part
    // below a full portion: 250 would become 200.
    return state.individual_items ? LivingResources::stored_kcal(state, state.item(cage))
                                  : stored_feed(cage) * KCAL_A_PORTION;
}

// Young and weight

Int Husbandry::litter(const Value& mother) { return mother["state"].get("litter_count", USUAL_LITTER); }

Int Husbandry::gestation_days() const { return OpeningProfiles::identity(state) == "rat_keeper" ? 2 : 3; }

Int Husbandry::pregnancy_days(const Value& animal) const {
    // Each trait counts as 1 or 0, so having both cancels out. A "rat_keeper" with a quick rat
    // would come to 2 - 1 = 1, which the minimum lifts back to 2.
    const Int longer = RatTraits::has(animal, "many"), shorter = RatTraits::has(animal, "quick_pregnancy");
    return std::max<Int>(2, gestation_days() + longer - shorter);
}

Int Husbandry::daily_gain(const Value& animal, const std::vector<Int>& housemates, bool only_feed,
                          Int at) const {
    const bool chicken = AnimalTraits::is_chicken(animal);
    // `at` matters for the elderly test alone; maturity below is read from the animal's present
    // growth.
    double grams = AnimalLifecycle::elderly(animal, at) ? (chicken ? 20 : 5) : (chicken ? 100 : 25);
    grams *= AnimalTraits::multiplier(animal, &AnimalTrait::gain);
    if (mature(animal)) grams *= AnimalTraits::multiplier(animal, &AnimalTrait::adult_gain);
    if (AnimalTraits::has(animal, "picky")) grams *= only_feed ? 1.2 : 0.9;

    const Int mother = animal["state"]["mother_uid"].whole();
    // The bonus needs a growing animal whose mother is alive and in the same home. A young rat
    // without other modifiers gains 25 * 1.15 = 28.75, so 29 g. The mother is looked up only after
    // her uid was found among the housemates.
    if (!mature(animal) && std::ranges::find(housemates, mother) != housemates.end()) {
        const Value& nurse = state.item(mother);
        if (!AnimalLifecycle::is_dead(nurse) && RatTraits::has(nurse, "milk")) grams *= 1.15;
    }
    // However small the factors make it, the gain is at least 1 g.
    return std::max<Int>(1, rounded(grams));
}

// For the player

std::string Husbandry::home_name(Int home) const {
    const Value& item = state.item(home);
    const std::string name = state.inventory_name(item["inner"]);
    // The home itself is among those counted, so 1 means that no other home of its kind stands in
    // the shop.
    const bool is_the_only_one = std::ranges::count_if(cages(), [&](const Value& other) {
                                     return other["kind"] == item["kind"];
                                 }) <= 1;
    return is_the_only_one ? name : format_text("%s #%d", name, home);
}

std::string Husbandry::crowding() const {
    const Int home = crowded_home();
    if (home == 0) return "";
    return format_text(
        "%s #%d 还有%d只幼鼠待安置。打开笼子管理里的「待安置幼鼠」，移入空笼或交给收购者后再休息。",
        state.inventory_name(state.inner_id(home)), home, waiting(home).size());
}

Lines Husbandry::hungry_homes() const {
    Lines lines;
    for (const Value& home : cages()) {
        // Compared in kcal, not in portions: a need of 350 against 300 in store reports 50
        // missing, and an exact match reports nothing.
        const Int uid = home["uid"].whole(), missing = feed_kcal_requirement(uid) - stored_kcal(uid);
        if (missing > 0)
            lines.push_back(format_text("%s：还缺 %d kcal 食物，动物会挨饿。", home_name(uid), missing));
    }
    return lines;
}

std::string Husbandry::report(Int cage) const {
    const Value& home = state.item(cage);
    // The dead are included, so a body still takes up a place in the count of residents shown
    // below.
    const std::vector<Value> residents = rats(home["inner"]);
    std::string text = format_text("住户 %d / %d\n食物 %d kcal · 今晚需要 %d kcal", residents.size(),
                                   FacilityUpgrade::limit(home, "population"), stored_kcal(cage),
                                   feed_kcal_requirement(cage));
    Int expected = 0;
    for (const Value& animal : residents) {
        const Value& body = animal["state"];
        // Counts the litters one step from birth: with 3 days of pregnancy, a rat at 2 is included
        // and one at 1 is not.
        const bool due = body["pregnancy"].whole() >= pregnancy_days(animal) - 1;
        if (body["pregnant"].flag() && due) expected += litter(animal);
    }
    if (expected > 0) text += format_text("\n预计出生 %d 只，请预留空间。", expected);
    if (const std::size_t young = waiting(cage).size(); young > 0)
        text += format_text("\n%d 只幼鼠待安置：请移入空笼或交给收购者。", young);
    return text;
}

static const char* sex_name(const Value& animal) {
    const bool male = animal["state"]["sex"] == "male";
    if (AnimalTraits::is_chicken(animal)) return male ? "公鸡" : "母鸡";
    return male ? "公鼠" : "母鼠";
}

static const char* fullness(Int satiety) {
    if (satiety >= 80) return "吃饱了";
    return satiety >= 40 ? "有点饿" : "饿坏了";
}

static std::string laying(const Value& hen) {
    const Int needed = ChickenTraits::laying_health(hen);
    // The first case that fits is shown, so an elderly hen in poor health is told about her health
    // and not about her age.
    const char* eggs = !Husbandry::mature(hen)                   ? "雏鸡长大后开始产蛋"
                       : hen["state"]["health"].whole() < needed ? "健康恢复后再产蛋"
                       : AnimalLifecycle::elderly(hen)           ? "老年减产，喂饱后有机会产蛋"
                                                                 : "喂饱后每晚产蛋，无需公鸡";
    const char* chicks = Husbandry::mature(hen) ? "\n同舍有健康成年公鸡时，产下的受精蛋可孵化。" : "";
    return format_text("\n%s%s", eggs, chicks);
}

// The nights are passed in because they depend on the player's opening profile, which this free
// function cannot reach.
static std::string breeding(const Value& rat, Int nights_to_birth) {
    const Value& body = rat["state"];
    const bool pregnant = body["pregnant"].flag();
    // An elderly rat that is already pregnant still carries her litter, so the note that she
    // conceives no more is held back until she is not.
    std::string text = AnimalLifecycle::elderly(rat) && !pregnant ? "\n老年 · 不再新受孕" : "";
    if (pregnant)
        text += format_text("\n还需 %d 晚生产 · 预计 %d 只幼鼠",
                            std::max<Int>(0, nights_to_birth - body["pregnancy"].whole()),
                            Husbandry::litter(rat));
    else if (const Int rest = body["cooldown"].whole(); rest > 0)
        text += format_text("\n产后休养还需 %d 天", rest);
    return text;
}

std::string Husbandry::animal_description(const Value& animal) const {
    const Value& body = animal["state"];
    if (AnimalLifecycle::is_dead(animal)) return "已死亡 · 请清理";
    std::string text = format_text(
        "%s · %s · 日龄 %d\n%s · 健康 %d\n剩余寿命 %d/%d\n体重 %.2f kg", sex_name(animal),
        AnimalLifecycle::phase(animal), body["age"], fullness(body["satiety"].whole()), body["health"],
        AnimalLifecycle::remaining(animal), AnimalLifecycle::life_span(animal["kind"]).limit,
        static_cast<double>(Livestock::weight(animal)) / 1000);
    // Rounded for one animal by itself, so these figures need not add up to the home's
    // requirement, which sums the fractions first.
    const std::string keep = format_text("\n每晚约 %d kcal\n预计出肉 %d g",
                                         ceiled_loosely(animal_feed(animal)), Livestock::meat_of(animal));
    if (!AnimalTraits::is_chicken(animal)) return text + breeding(animal, pregnancy_days(animal)) + keep;
    return text + keep + (body["sex"] == "male" ? "" : laying(animal));
}

// By hand

std::string Husbandry::recover_rat(Int uid) {
    const Value& animal = state.item(uid);
    const bool dead = AnimalLifecycle::is_dead(animal);
    // A rat may go alive or dead, a chicken only when dead.
    if (animal["kind"] != "rat" && !(dead && AnimalTraits::is_chicken(animal))) return "找不到这只老鼠。";
    if (StorageRules::is_kept(animal)) return "这只鼠已留种，请先取消留用。";
    // A living rat brings 3, a body 0. `dead` was read beforehand because `animal` must not be
    // used once the item is erased.
    state.cash += dead ? 0 : 3;
    state.erase_item(uid);
    state.changed();
    return "";
}

void Husbandry::toggle_breeding(Int rat) {
    if (state.item(rat)["kind"] != "rat") return;
    // A rat without the flag counts as breeding, so its first toggle switches breeding off.
    const bool breeds = state.item(rat)["state"].get("breeding", true);
    state.edit_item(rat)["state"]["breeding"] = !breeds;
    state.changed();
}

// Changes nothing: both outcomes are messages, one for a home and one for any other item.
std::string Husbandry::clean_cage(Int cage) const {
    return Livestock::houses_animals(state.item(cage)["kind"]) ? "粪便会收进盒子，不用单独清洗笼舍。"
                                                               : "找不到这个笼舍。";
}
