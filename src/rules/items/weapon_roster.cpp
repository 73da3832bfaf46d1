#include "rules/items/weapon_roster.h"

#include "base/content.h"

namespace WeaponRoster {

static const Content::Once<std::vector<Family>> GROUPS([] {
    std::vector<Family> groups;
    for (const Content::Row& row : Content::Table("weapons.tsv")) {
        const std::string& family = row.text("family");
        if (groups.empty() || groups.back().name != family) groups.push_back({family, {}});
        groups.back().kinds.push_back(row.text("kind"));
    }
    return groups;
});

template <class T>
static const T& in_turn(const std::vector<T>& all, Int turn) {
    return all[static_cast<std::size_t>(modulo(turn, static_cast<Int>(all.size())))];
}

const std::vector<Family>& groups() { return *GROUPS; }

const Family& family_on(Int day) { return in_turn(groups(), day - 1); }

const std::string& featured_on(Int day) {
    return in_turn(family_on(day).kinds, (day - 1) / static_cast<Int>(groups().size()));
}

}  // namespace WeaponRoster
