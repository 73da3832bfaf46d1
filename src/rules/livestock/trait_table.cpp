#include "rules/livestock/trait_table.h"

#include <algorithm>

#include "base/content.h"
#include "base/text.h"

static constexpr Int MOST_TRAITS = 3, MOST_BREEDING_TRAITS = 2;
static constexpr double USUAL_MEAT_SHARE = 0.6;

static AnimalTrait read(const Content::Row& row) {
    auto real = [&](std::string_view column, double if_empty) {
        return row.is_empty(column) ? if_empty : row.real(column);
    };
    return {.id = row.text("id"),
            .name = row.text("name"),
            .text = row.text("text"),
            .tone = row.one_of("tone", {"good", "mixed", "bad"}),
            .group = row.text("group"),
            .feed = real("feed", 1),
            .gain = real("gain", 1),
            .adult_gain = real("adult_gain", 1),
            .cap = real("cap", 1),
            .damage = real("damage", 1),
            .meat_share = real("meat", 0),
            .breeding = row.whole("breeding", 0) != 0,
            .female = row.whole("female", 0) != 0};
}

TraitTable::TraitTable(const std::string& file) {
    for (const Content::Row& row : Content::Table(file)) _rows.push_back(read(row));
}

const AnimalTrait* TraitTable::find(const std::string& id) const {
    auto found = std::ranges::find(_rows, id, &AnimalTrait::id);
    return found == _rows.end() ? nullptr : &*found;
}

bool TraitTable::allowed_for_sex(const std::string& id, const std::string& sex) const {
    const AnimalTrait* trait = find(id);
    return trait && !(trait->female && sex == "male");
}

std::string TraitTable::names(const Value& ids, std::string_view separator) const {
    std::vector<std::string> names;
    for (const Value& id : ids.list()) {
        if (const AnimalTrait* trait = find(id)) names.push_back(trait->name);
    }
    return joined(names, separator);
}

double TraitTable::multiplier(const Value& ids, Factor factor) const {
    double all = 1;
    for (const Value& id : ids.list()) {
        if (const AnimalTrait* trait = find(id)) all *= trait->*factor;
    }
    return all;
}

double TraitTable::meat_share(const Value& ids) const {
    for (const Value& id : ids.list()) {
        if (const AnimalTrait* trait = find(id); trait && trait->meat_share > 0) return trait->meat_share;
    }
    return USUAL_MEAT_SHARE;
}

bool TraitTable::compatible(const Value& selected, const std::string& id, const std::string& sex) const {
    if (!allowed_for_sex(id, sex) || selected.contains(id) || selected.size() >= MOST_TRAITS) return false;
    const AnimalTrait& added = *find(id);
    Int breeding = 0;
    for (const Value& other_id : selected.list()) {
        const AnimalTrait* other = find(other_id);
        if (!other) continue;
        if (!added.group.empty() && other->group == added.group) return false;
        if (other->breeding) ++breeding;
    }
    return !added.breeding || breeding < MOST_BREEDING_TRAITS;
}

bool TraitTable::valid(const Value& ids, const std::string& sex) const {
    List before;
    for (const Value& id : ids.list()) {
        if (!compatible(before, id, sex)) return false;
        before.push(id);
    }
    return ids.is_list();
}

bool TraitTable::draw_from(List& selected, const Value& candidates, Random& random,
                           const std::string& sex) const {
    List fitting;
    for (const Value& id : candidates.list()) {
        if (compatible(selected, id, sex)) fitting.push(id);
    }
    if (fitting.empty()) return false;
    selected.push(fitting[random.index(fitting.size())]);
    return true;
}

bool TraitTable::draw_any(List& selected, Random& random, const std::string& sex) const {
    List all;
    for (const AnimalTrait& trait : _rows) all.push(trait.id);
    return draw_from(selected, all, random, sex);
}

List TraitTable::random_traits(Random& random, Int count, const std::string& sex) const {
    double drawn = random.real();  // also when the count is given, so that what follows stays the same
    if (count < 0) count = drawn < 0.15 ? 0 : drawn < 0.65 ? 1 : drawn < 0.95 ? 2 : 3;
    List traits;
    for (Int left = std::min(count, MOST_TRAITS); left > 0; --left) {
        double luck = random.real();
        std::string_view tone = luck < 0.55 ? "good" : luck < 0.85 ? "mixed" : "bad";
        List of_the_tone;
        for (const AnimalTrait& trait : _rows) {
            if (trait.tone == tone) of_the_tone.push(trait.id);
        }
        if (!draw_from(traits, of_the_tone, random, sex)) draw_any(traits, random, sex);
    }
    return traits;
}
