/*
 * Answers questions about a chicken's traits from chicken_traits.tsv and decides how many eggs a
 * hen lays. The trait functions hand the ids in the animal's state to one shared table. The egg
 * counts use generators seeded by day and uid, so asking again about an unchanged hen gives the
 * same number.
 */
#include "rules/livestock/chicken_traits.h"

#include "base/content.h"
#include "base/text.h"
#include "rules/livestock/animal_lifecycle.h"

namespace ChickenTraits {

static constexpr Int LAYING_HEALTH = 60, RELIABLE_LAYING_HEALTH = 40;

static const Content::Once<TraitTable> TRAITS([] { return TraitTable("chicken_traits.tsv"); });

const TraitTable& data() { return *TRAITS; }

List ids(const Value& animal) { return animal["state"]["traits"]; }
bool has(const Value& animal, const std::string& id) { return ids(animal).contains(id); }
double multiplier(const Value& animal, TraitTable::Factor factor) {
    return TRAITS->multiplier(ids(animal), factor);
}
double meat_ratio(const Value& animal) { return TRAITS->meat_share(ids(animal)); }

bool compatible(const Value& selected, const std::string& id) { return TRAITS->compatible(selected, id); }
bool valid(const Value& traits) { return TRAITS->valid(traits); }

List random_traits(Random& random, const std::string& sex, Int count) {
    // Any sex other than "female" is passed on as "male".
    return TRAITS->random_traits(random, count, sex == "female" ? "female" : "male");
}

Int laying_health(const Value& animal) {
    return has(animal, "reliable") ? RELIABLE_LAYING_HEALTH : LAYING_HEALTH;
}

Int base_eggs(const Value& animal, Int day) {
    const Value& state = animal["state"];
    // A chicken without a recorded sex counts as female, and one without recorded health as having
    // 100.
    bool laying = !state["dead"].flag() && state.get("sex", "female") == "female" &&
                  state["growth"].whole() >= AnimalLifecycle::ADULT_GROWTH;
    if (!laying || state.get("health", 100) < laying_health(animal)) return 0;

    Random random(day * 100003 + animal["uid"].whole() * 1009);
    // The first trait that matches decides, so the order ranks them. On average they give 0.5, 1.5
    // and 1.25 eggs, against 1 for a hen with none of them.
    if (has(animal, "poor_layer")) return random.real() < 0.5 ? 0 : 1;
    if (has(animal, "prolific")) return random.real() < 0.5 ? 2 : 1;
    if (has(animal, "frequent")) return random.real() < 0.25 ? 2 : 1;
    return 1;
}

Int egg_count(const Value& animal, Int day) {
    const Int eggs = base_eggs(animal, day);
    if (!AnimalLifecycle::elderly(animal)) return eggs;
    // A generator of its own keeps these rolls apart from those in base_eggs().
    Random random(text_hash(format_text("elder_eggs:%d:%d", day, animal["uid"])));
    Int kept = 0;
    // Each egg is kept with a chance of one half, so an old hen with 2 eggs lays 0, 1 or 2.
    for (Int egg = 0; egg < eggs; ++egg) kept += random.real() < 0.5;
    return kept;
}

}  // namespace ChickenTraits
