/*
 * Finds the sound family and gain of an item by way of two tables: one describes groups of sounds,
 * the other names the group for a kind of item.
 */
#include "screens/art/item_audio_profiles.h"

#include <unordered_map>

#include "base/content.h"
#include "base/text.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/livestock.h"

namespace ItemAudioProfiles {

namespace {

struct Table {
    std::unordered_map<std::string, Profile> groups;
    std::unordered_map<std::string, const Profile*> kinds;
};

Table read() {
    Table table;
    // Groups first, because the kinds point into them. Elements of an unordered_map keep their
    // address while it grows or is moved.
    for (const Content::Row& row : Content::Table("item_sounds.tsv"))
        table.groups[row.text("group")] = {row.text("family"), static_cast<float>(row.whole("gain"))};
    for (const Content::Row& row : Content::Table("items.tsv")) {
        const auto group = table.groups.find(row.text("sound"));
        if (group == table.groups.end()) row.fault("sound", "it names no group of item_sounds.tsv");
        table.kinds.emplace(row.text("kind"), &group->second);
    }
    return table;
}

const Content::Once<Table> TABLE(read);

}  // namespace

const Profile& profile(const Value& item) {
    const std::string& kind = item["kind"];
    const bool dead = Livestock::is_animal(kind) && AnimalLifecycle::is_dead(item);
    // A dead animal sounds like meat, whatever the group of its kind.
    if (dead) return TABLE->groups.at("raw_meat");
    auto found = TABLE->kinds.find(kind);
    // A kind that isn't in the table counts as "stationary".
    return found == TABLE->kinds.end() ? TABLE->groups.at("stationary") : *found->second;
}

}  // namespace ItemAudioProfiles
