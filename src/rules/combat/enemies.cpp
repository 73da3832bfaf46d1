#include "rules/combat/enemies.h"

#include <algorithm>

#include "base/content.h"

namespace Enemies {

static Special special_of(const Content::Row& row) {
    static constexpr std::pair<std::string_view, Special> WORDS[] = {{"", Special::none},
                                                                     {"spit", Special::spit},
                                                                     {"slime", Special::slime},
                                                                     {"charge", Special::charge},
                                                                     {"burst", Special::burst},
                                                                     {"summon", Special::summon},
                                                                     {"throw", Special::throw_follower},
                                                                     {"hide", Special::hide}};
    const auto* word =
        std::ranges::find(WORDS, row.text("special"), [](const auto& pair) { return pair.first; });
    if (word == std::end(WORDS)) row.fault("special", "nobody can do that");
    if (row.is_empty("special") != row.is_empty("special_at")) row.fault("special_at", "for which special?");
    return word->second;
}

static EnemyKind read(const Content::Row& row) {
    EnemyKind enemy;
    enemy.kind = row.text("kind");
    enemy.name = row.text("name");
    if (!row.is_empty("threat")) {
        enemy.threat = row.whole("threat");
        enemy.since = row.whole("since");
        if (enemy.threat < 2 || enemy.threat > 5) row.fault("threat", "2 to 5");
    }
    enemy.health = row.whole("health");
    enemy.speed = row.whole("speed");
    enemy.damage = row.whole("damage");
    enemy.interval = row.whole("interval");
    enemy.special = special_of(row);
    enemy.special_at = row.wholes("special_at");
    enemy.windup = row.whole("windup", 0);
    enemy.followers = row.whole("followers", 0);
    if (!row.is_empty("shot_share")) enemy.shot_share = row.real("shot_share");
    enemy.color = row.color("color");
    enemy.large = !row.is_empty("large");
    const List looks = row.words("looks");
    for (const Value& look : looks.list()) enemy.looks.push_back(look);
    enemy.trait = row.text("trait");
    return enemy;
}

static const Content::Once<std::vector<EnemyKind>> ENEMIES([] {
    std::vector<EnemyKind> enemies;
    for (const Content::Row& row : Content::Table("enemies.tsv")) enemies.push_back(read(row));
    return enemies;
});

const std::vector<EnemyKind>& all() { return *ENEMIES; }

const EnemyKind& get(const std::string& kind) {
    static const EnemyKind NOBODY;
    const auto found = std::ranges::find(*ENEMIES, kind, &EnemyKind::kind);
    return found == ENEMIES->end() ? NOBODY : *found;
}

std::vector<const EnemyKind*> drawn_for(Int threat, Int revision) {
    std::vector<const EnemyKind*> drawn;
    for (const EnemyKind& enemy : *ENEMIES)
        if (enemy.threat > 0 && enemy.threat <= threat && enemy.since <= revision) drawn.push_back(&enemy);
    return drawn;
}

}  // namespace Enemies
