/*
 * Reads a rat's traits and picks those of a newborn, leaving the trait rules to one shared table
 * made from rat_traits.tsv. Questions about an animal go through ids, which drops what its sex
 * can't have, so names, effects and meat agree with each other. Inheriting turns to the parents
 * first and to the whole table only to make up the number.
 */
#include "rules/livestock/rat_traits.h"

#include <algorithm>

#include "base/content.h"

namespace RatTraits {

static const Content::Once<TraitTable> TRAITS([] { return TraitTable("rat_traits.tsv"); });

const TraitTable& data() { return *TRAITS; }

// An animal without a kind counts as a rat. For other kinds has answers false and multiplier 1.
static bool is_rat(const Value& animal) { return animal.get("kind", "rat") == "rat"; }

List ids(const Value& animal) {
    const Value& state = animal["state"];
    return for_sex(state["traits"], state.get("sex", "female"));
}

std::string names(const Value& animal) { return TRAITS->names(ids(animal)); }

bool has(const Value& animal, const std::string& id) { return is_rat(animal) && ids(animal).contains(id); }

double multiplier(const Value& animal, TraitTable::Factor factor) {
    return is_rat(animal) ? TRAITS->multiplier(ids(animal), factor) : 1;
}

double meat_ratio(const Value& animal) { return TRAITS->meat_share(ids(animal)); }

List for_sex(const Value& traits, const std::string& sex) {
    auto allowed = [&](const Value& id) { return !TRAITS->find(id) || TRAITS->allowed_for_sex(id, sex); };
    if (std::ranges::all_of(traits.list(), allowed)) return traits;  // as it nearly always is: no copy
    List kept;
    for (const Value& id : traits.list()) {
        if (allowed(id)) kept.push(id);
    }
    return kept;
}

bool compatible(const Value& selected, const std::string& id, const std::string& sex) {
    return TRAITS->compatible(selected, id, sex);
}

bool valid(const Value& traits, const std::string& sex) { return TRAITS->valid(traits, sex); }

List inherit(const Value& father, const Value& mother, Random& random, const std::string& sex) {
    double drawn = random.real();
    // One trait in 20% of cases, two in 60%, three in 20%. The order of the draws matters:
    // changing it changes what a given Random yields.
    const Int count = drawn < 0.2 ? 1 : drawn < 0.8 ? 2 : 3;
    List traits;
    auto draw_from = [&](const Value& candidates) {
        return TRAITS->draw_from(traits, candidates, random, sex);
    };

    if (count == 1) {
        bool fathers = random.real() < 0.5;
        // A fair coin picks the parent, and the other one is asked only if the first has nothing
        // to give.
        if (!draw_from(fathers ? father : mother)) draw_from(fathers ? mother : father);
    } else {
        draw_from(father);
        draw_from(mother);
        List both = father;
        for (const Value& id : mother.list()) both.push(id);
        // A second chance for when one parent gave nothing: if the mother has no trait to pass on,
        // the father may give two.
        if (traits.size() < 2) draw_from(both);
    }
    // Ends early when no trait can be added, so the result may hold fewer than count.
    while (traits.size() < count && TRAITS->draw_any(traits, random, sex)) {
    }
    return traits;
}

List random_traits(Random& random, Int count, const std::string& sex) {
    return TRAITS->random_traits(random, count, sex);
}

}  // namespace RatTraits
