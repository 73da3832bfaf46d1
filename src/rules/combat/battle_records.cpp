// How the record of a fight is made, and who takes part.
#include <algorithm>
#include <map>

#include "base/chance.h"
#include "base/content.h"
#include "rules/combat/battle_waves.h"
#include "rules/combat/combat.h"
#include "rules/combat/enemies.h"
#include "rules/items/weapon_traits.h"

namespace {

using Roster = std::vector<Combat::Fighter>;
using Pool = std::vector<const EnemyKind*>;

constexpr Int MOST_THREAT = 5;
constexpr Int WAITING = 600;  // ticks; the longest there is, and that of followers

// BattleWaves::find hands out pointers into this vector, so it must not be changed once it is
// filled.
const Content::Once<std::vector<BattleWave>> WAVES([] {
    std::vector<BattleWave> waves;
    for (const Content::Row& row : Content::Table("battle_waves.tsv"))
        waves.push_back({row.text("node"), row.whole("special"), row.words("wave"), row.words("first_wave")});
    return waves;
});

// Parallel lists: the weight at a place belongs to the number of enemies at the same place.
struct Sizes {
    std::vector<Int> enemies, weights;
};
// A threat may have several rows, each adding one possible size. Readers use at(), which throws
// for a threat without rows.
const Content::Once<std::map<Int, Sizes>> SIZES([] {
    std::map<Int, Sizes> sizes;  // by threat
    for (const Content::Row& row : Content::Table("battle_sizes.tsv")) {
        sizes[row.whole("threat")].enemies.push_back(row.whole("enemies"));
        sizes[row.whole("threat")].weights.push_back(row.whole("weight"));
    }
    return sizes;
});

Int count_of(const Roster& roster) { return static_cast<Int>(roster.size()); }

// Takes one random number per fighter, in roster order. Any change to the number or order of draws
// gives other fighters for the same seed, here and in everything drawn afterwards.
void draw_ordinary(Roster& roster, double runners, Random& random) {
    for (Combat::Fighter& fighter : roster) fighter.kind = random.real() < runners ? "runner" : "walker";
}

// The last ones wait for its call. Returns how many.
Int add_followers(Roster& roster, Int caller) {
    // Owners are ids, which are places plus 1, since 0 means nobody. With 6 fighters, a caller at
    // place 2 and 2 followers, places 4 and 5 become walkers with owner 3. Whatever stood there is
    // overwritten, so the roster must be larger than the number of followers.
    const Int followers = Enemies::get(roster[static_cast<std::size_t>(caller)].kind).followers;
    std::fill(roster.end() - followers, roster.end(), Combat::Fighter{"walker", caller + 1});
    return followers;
}

// The pool must hold at least one kind.
const std::string& draw(const Pool& pool, Random& random) {
    return pool[static_cast<std::size_t>(random.index(static_cast<Int>(pool.size())))]->kind;
}

// A threat of 3 gives 4 or 5 fighters, and at most one of them is special, at the head.
Roster road_roster(Int threat, Random& random, Int revision) {
    Roster roster(static_cast<std::size_t>(random.whole(threat + 1, threat + 2)));
    draw_ordinary(roster, 0.25, random);
    if (random.real() >= 0.65) return roster;
    // Draws from the kinds of the highest threat, whatever the threat of this fight; that only
    // sets the size.
    Pool pool = Enemies::drawn_for(MOST_THREAT, revision);
    // A caller with as many followers as there are fighters would be overwritten by them at place
    // 0.
    std::erase_if(pool, [&](const EnemyKind* enemy) { return enemy->followers >= count_of(roster); });
    roster[0].kind = draw(pool, random);
    // For a kind without followers this fills an empty range and changes nothing.
    add_followers(roster, 0);
    return roster;
}

// Draws in a fixed order from one stream: size, ordinary kinds, perhaps a caller with its
// followers, then other specials. Reordering these steps changes the fight that a seed stands for.
Roster place_roster(const std::string& node, Int threat, Random& random, Int revision) {
    const Sizes& sizes = SIZES->at(threat);
    const Int count = sizes.enemies[static_cast<std::size_t>(WeaponTraits::pick(sizes.weights, random))];
    Roster roster(static_cast<std::size_t>(count));
    draw_ordinary(roster, node == "alley" ? 0.4 : 0.25, random);

    // Kept apart so that a fight has one caller at most; the later draws of specials use only the
    // kinds without followers.
    Pool callers, pool;
    for (const EnemyKind* enemy : Enemies::drawn_for(threat, revision))
        (enemy->followers > 0 ? callers : pool).push_back(enemy);
    std::erase_if(callers, [&](const EnemyKind* enemy) { return enemy->followers >= count; });

    // The upper limit of specials, caller included: a threat of 4 allows 3, though fewer may come.
    Int specials = threat - 1, caller = -1, followers = 0;
    // With no fitting caller the random number is not drawn at all, which matters to the draws
    // after it.
    if (!callers.empty() && random.real() < 0.25) {
        const double drawn = random.real() * static_cast<double>(callers.size());
        const EnemyKind& kind = *callers[static_cast<std::size_t>(drawn)];
        // Place 2, or the last one in a smaller roster. With 5 fighters and 3 followers the
        // revision check moves it to place 1, as places 2 to 4 are theirs. The filter on callers
        // keeps the result from going below 0.
        caller = std::min<Int>(2, count - 1);
        // Until revision 2 it could come to stand among its own followers.
        if (revision >= 2) caller = std::min(caller, count - kind.followers - 1);
        roster[static_cast<std::size_t>(caller)].kind = kind.kind;
        followers = add_followers(roster, caller);
        --specials;
    }

    const double chance = node == "warehouse" ? 0.5 : 0.35;
    // Stops before the followers at the end, who must stay walkers. The caller is passed over
    // without using up a random number.
    for (Int index = 0; index < count - followers && specials > 0; ++index) {
        if (index == caller || random.real() >= chance) continue;
        roster[static_cast<std::size_t>(index)].kind = draw(pool, random);
        --specials;
    }
    return roster;
}

// Of the kinds of an old wave the one that calls others, if there is one.
std::vector<Value>::const_iterator caller_in(const std::vector<Value>& wave) {
    return std::ranges::find_if(wave, [](const Value& kind) { return Enemies::get(kind).followers > 0; });
}

// Both kinds of record start from this. The wave_version of 3 stands for the earlier form;
// new_battle_five replaces it with 4.
Dict common_fields(const std::string& node, Int health, Int danger) {
    Dict battle{{"danger", danger},     {"wave_version", 3}, {"node", node},
                {"status", "fighting"}, {"health", health},  {"paused", false}};
    for (const KeyView key :
         {KeyView("ticks"), KeyView("weapon"), KeyView("target"), KeyView("cooldown"),
          KeyView("melee_cooldown"), KeyView("jam"), KeyView("jam_guard"), KeyView("stun"),
          KeyView("stun_guard"), KeyView("reload"), KeyView("retreat"), KeyView("medical_cooldown")})
        battle.set(key, 0);
    battle.set("remote_enabled", true);
    battle.set("wear_grace", List());
    return battle;
}

// Asks max_health, which reads the version and the threat or danger from the record, so those must
// be set before anybody is added.
Dict newcomer(const Value& battle, Int index, const Combat::Fighter& fighter, Int arrival) {
    return {{"id", index + 1},
            {"xp_paid", false},
            {"kind", fighter.kind},
            {"health", Combat::max_health(battle, fighter.kind)},
            {"distance", Combat::start_distance(index)},
            {"cooldown", 0},
            {"spawn_in", fighter.owner > 0 ? WAITING : std::min(WAITING, arrival)},
            {"owner", fighter.owner},
            {"uses", 0},
            {"windup", 0},
            {"hidden", 0}};
}

// One of the first batch is there from the start, the others come one by one.
Int arrival_after(Int first_batch, Int index) {
    // With a first batch of 3, places 0 to 2 come at tick 0, place 3 at 80 and place 4 at 140.
    // From place 12 on, newcomer cuts the 620 and more down to WAITING.
    return index < first_batch ? 0 : 80 + 60 * (index - first_batch);
}

}  // namespace

const BattleWave* BattleWaves::find(const std::string& node) {
    const auto found = std::ranges::find(*WAVES, node, &BattleWave::node);
    return found == WAVES->end() ? nullptr : &*found;
}

bool BattleWaves::is_on_road(const std::string& node) { return node.starts_with("freight_"); }

Int Combat::arrival(Int index) { return arrival_after(3, index); }
// Repeats 1200, 1500, 1800, so nobody starts beyond FARTHEST.
Int Combat::start_distance(Int index) { return 1200 + index % 3 * 300; }

// Uses no random numbers: place and danger alone settle the wave.
List Combat::wave_kinds(const std::string& node, Int danger) {
    const BattleWave* row = BattleWaves::find(node);
    if (!row) return {};
    List wave = row->wave;
    // Fixed at revision 1, whatever the current one is, because the index below counts places in
    // this list and another list would shift it.
    Pool specials = Enemies::drawn_for(MOST_THREAT, 1);
    std::erase_if(specials, [](const EnemyKind* enemy) { return !enemy->is_special(); });
    // Wraps around the list: with 5 specials, a row's 4 and a danger of 2 make 8, which is place
    // 3.
    const Int special = modulo(row->special + 2 * danger, static_cast<Int>(specials.size()));
    wave.set(node == "warehouse" ? 3 : 2, specials[static_cast<std::size_t>(special)]->kind);
    if (danger > 0)
        for (const char* kind : {"brute", "runner"}) wave.push(kind);
    if (danger > 1)
        for (const char* kind : {"walker", "slime"}) wave.push(kind);
    // The last two turn into walkers because new_battle marks the end of the wave as followers.
    // This has to come after the additions for danger, which lengthen the wave.
    if (caller_in(wave.list()) != wave.list().end())
        for (Int last = 1; last <= 2; ++last) wave.set(wave.size() - last, "walker");
    return wave;
}

Dict Combat::new_battle(const std::string& node, Int health, Int danger) {
    Dict battle = common_fields(node, health, danger);
    const List wave = wave_kinds(node, danger);
    const auto& kinds = wave.list();
    const auto caller = caller_in(kinds);
    const Int followers = caller == kinds.end() ? 0 : Enemies::get(*caller).followers;

    List enemies;
    for (Int index = 0; index < wave.size(); ++index) {
        // With 8 enemies and 2 followers, places 6 and 7 get the caller's id as owner and wait for
        // it.
        const bool follows = index >= wave.size() - followers;
        const Fighter fighter{wave[index].text(), follows ? caller - kinds.begin() + 1 : 0};
        enemies.push(newcomer(battle, index, fighter, arrival(index)));
    }
    battle.set("enemies", enemies);
    return battle;
}

// The second moved callers away from their followers, later ones brought somebody new.
Int Combat::roster_revision() {
    return std::max<Int>(2, std::ranges::max(Enemies::all(), {}, &EnemyKind::since).since);
}

// The same four arguments give the same roster, so a saved fight can be drawn again from its seed
// and revision.
std::vector<Combat::Fighter> Combat::five_roster(const std::string& node, Int threat, Int seed,
                                                 Int revision) {
    Random random(seed);
    return BattleWaves::is_on_road(node) ? road_roster(threat, random, revision)
                                         : place_roster(node, threat, random, revision);
}

Combat::Crowd Combat::crowd(Int threat) {
    const auto [least, most] = std::ranges::minmax(SIZES->at(threat).enemies);
    return {least, most};
}

Dict Combat::new_battle_five(const std::string& node, Int health, Int threat, Int seed) {
    const Roster roster = five_roster(node, threat, seed);
    Dict battle = common_fields(node, health, 0);
    // Set ahead of the enemies: newcomer takes their health from the version and threat. At a
    // threat of 3 each gets 12 more, which would be missing if these came later.
    battle.set("wave_version", 4);
    battle.set("roster_revision", roster_revision());
    battle.set("threat_level", threat);
    battle.set("wave_seed", seed);
    battle.set("total_budget", count_of(roster));
    List enemies;
    for (const Fighter& fighter : roster) {
        const Int index = enemies.size();
        // At a threat of 1 only two are there from the start and the third comes at tick 80.
        enemies.push(newcomer(battle, index, fighter, arrival_after(threat == 1 ? 2 : 3, index)));
    }
    battle.set("enemies", enemies);
    return battle;
}

static bool has_threat(const Value& battle) { return battle["wave_version"] == 4; }

// A threat of 1 adds nothing and one of 5 adds 24; in the earlier form a danger of 2 adds 24 as
// well.
Int Combat::max_health(const Value& battle, const std::string& kind) {
    const Int more =
        has_threat(battle) ? 6 * (battle["threat_level"].whole() - 1) : 12 * battle["danger"].whole();
    return Enemies::get(kind).health + more;
}

Int Combat::ordinary_damage(const Value& battle, const std::string& kind) {
    const Int more = has_threat(battle) ? battle["threat_level"].whole() - 1 : 2 * battle["danger"].whole();
    return Enemies::get(kind).damage + more;
}
