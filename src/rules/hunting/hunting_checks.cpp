// What a save may say of a hunt, of the shop's days in the wood, and of what lies beside an animal.
#include <cmath>

#include "base/text.h"
#include "rules/day/checks.h"
#include "rules/hunting/dead_eye.h"
#include "rules/hunting/game_animals.h"
#include "rules/hunting/hunting.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/hunting/hunting_trail.h"
#include "rules/livestock/livestock.h"

namespace {

using SnapshotChecks::Check, SnapshotChecks::are_counts, SnapshotChecks::first_error, SnapshotChecks::flag,
    SnapshotChecks::whole;

// Farther than anybody walks and later than anybody hunts: the wood and its clock can still reckon with them.
constexpr double ENDLESS = 1e6;
constexpr Int LATEST_MS = 1'000'000'000'000'000;

// What is no number fails, too.
bool is_real(const Value& value, double least = -ENDLESS, double most = ENDLESS) {
    // NaN fails both comparisons and infinity lies beyond ENDLESS, so neither gets through.
    return value.is_real() && value.real() >= least && value.real() <= most;
}
bool is_real_or_absent(const Value& record, const KeyView& key, double least = -ENDLESS,
                       double most = ENDLESS) {
    return !record.has(key) || is_real(record[key], least, most);
}
template <std::size_t N>
bool are_real(const Value& record, const KeyView (&keys)[N], double least = -ENDLESS) {
    return std::ranges::all_of(keys, [&](const KeyView& key) { return is_real(record[key], least); });
}
bool are_times(const Value& record, std::initializer_list<KeyView> keys) {
    return std::ranges::all_of(keys, [&](const KeyView& key) { return whole<0, LATEST_MS>(record[key]); });
}
// Lengths from 0.99 to 1.01 pass, which leaves room for rounding: (0.6, 0.8) does, (1, 1) doesn't.
bool is_unit(double x, double y) { return std::abs(std::hypot(x, y) - 1) <= 0.01; }

// The trail, and the animal on it.
struct Trail {
    const Value& entries;
};

// An animal that is passing has struck before, so at least one impact must be recorded. Its
// direction must have length 1, since it is multiplied by the speed and a longer one would throw
// the animal too far.
bool is_sound_charge(const Value& trail) {
    if (!is_real_or_absent(trail, "pass_x") || !is_real_or_absent(trail, "pass_s")) return false;
    return trail["mood"] != "pass" ||
           (trail["impacts"].whole() >= 1 && is_unit(trail["pass_x"].real(), trail["pass_s"].real()));
}

// Version and mood come first, then the places and times that no trail can do without, none of
// them below 0.
constexpr Check<Trail> TRAIL[] = {
    {[](const Value& trail) {
         return trail["version"] == 1 &&
                is_one_of(trail["mood"], {"forage", "observe", "flee", "warn", "charge", "pass"});
     },
     "林路状态无效。"},
    {[](const Value& trail) { return are_real(trail, {"s", "animal_s", "elapsed", "mood_time"}, 0); },
     "林路位置或计时无效。"},
    {[](const Value& trail) {
         // A trail with the player's own `player_x` must also say how far he has walked. One
         // without it is accepted, as the middle of the ground stands in for it.
         return !trail.has("player_x") || (is_real(trail["player_x"]) && is_real(trail["walked"], 0));
     },
     "林间前进账本无效。"},
};
// These rows are asked only when the animal has a place of its own in the record.
constexpr Check<Trail> ANIMAL[] = {
    {[](const Value& trail) {
         return are_real(trail,
                         {"animal_x", "home_x", "home_s", "heading", "roam_left", "roam_speed", "alertness"});
     },
     "林间动物位置或警惕状态无效。"},
    {[](const Value& trail) {
         // Alertness keeps to the 0 to 100 within which the animal's behaviour reckons.
         return is_real(trail["alertness"], 0, 100) && is_real(trail["home_s"], 0) &&
                is_real(trail["roam_speed"], 0) && whole<0>(trail["choices"]) && flag(trail["looking"]);
     },
     "林间动物行为状态无效。"},
    {"placed", flag, "动物落点状态无效。"},
    {"flights", whole<0>, "猎物追逐记录无效。"},
    {"impacts", whole<0>, "冲撞记录无效。"},
    {is_sound_charge, "冲撞方向无效。"},
    {[](const Value& trail) {
         // The bounds are those that a finished flight can write: a floor of at most 75 and a
         // watch of at most 4 seconds. Both may be missing, because they are filled in when the
         // hunt goes on.
         return is_real_or_absent(trail, "alert_floor", 0, 75) &&
                is_real_or_absent(trail, "watch_left", 0, 4);
     },
     "猎物警戒记录无效。"},
};

// The animal is judged only after the trail itself has passed. Without `animal_x` it isn't judged
// at all, since such a record gets a fresh animal later.
std::string trail_error(const Value& trail) {
    std::string error = first_error<Trail>(TRAIL, {trail});
    return error.empty() && trail.has("animal_x") ? first_error<Trail>(ANIMAL, {trail}) : error;
}

// The hunt itself.
struct Hunt {
    const Value& entries;
    // Null for an unknown animal. It is looked up from `entries`, which therefore has to be
    // declared before it.
    const GameAnimal* animal = Hunting::find_animal(entries["animal"]);
};

// Exactly the three entries that `set_paused` writes; a further one makes the clock invalid.
bool is_clock(const Value& time) {
    return time.is_dict() && time.size() == 3 && are_times(time, {"at", "stamp"}) && flag(time["paused"]);
}

// The counts bound one another: after 3 shots there can be at most 3 hits, and with 2 hits at most
// 2 in the body. A fourth entry is allowed here and looked at in a row of its own.
bool are_wounds(const Value& wounds, const Hunt& hunt) {
    return wounds.is_dict() && (wounds.size() == 3 || wounds.size() == 4) &&
           wounds["hits"].is_whole(0, hunt.entries["shots"].whole()) &&
           wounds["body"].is_whole(0, wounds["hits"].whole()) && flag(wounds["rough"]);
}

// The order of the rows matters. The record must be known as a dictionary and its animal as found
// before a later row reads that animal's health, and the plain counts are checked before they are
// compared.
constexpr Check<Hunt> HUNT[] = {
    {[](const Value& hunt) { return hunt.is_dict(); }, "狩猎记录无效。"},
    {[](const Hunt& hunt) {
         return hunt.animal && is_one_of(hunt.entries["phase"], {"ready", "walking", "alive", "alert", "dead",
                                                                 "searched", "escaped"});
     },
     "狩猎目标无效。"},
    {"trail", trail_error},
    {[](const Value& hunt) {
         return are_counts(hunt, {"weapon", "seq", "kills", "shots", "health"}) &&
                are_times(hunt, {"ready_at", "deadline"});
     },
     "狩猎状态无效。"},
    {[](const Hunt& hunt) {
         // No animal has more health than its kind, and each kill needs an animal that was met:
         // with `seq` 2 there are at most 2 kills.
         return hunt.entries["health"].whole() <= hunt.animal->health &&
                hunt.entries["kills"].whole() <= hunt.entries["seq"].whole();
     },
     "狩猎计数无效。"},
    {[](const Value& hunt) { return hunt["health"] == 0 || !is_one_of(hunt["phase"], {"dead", "searched"}); },
     "猎物结算状态无效。"},
    {[](const Value& hunt) { return hunt["message"].is_text(); }, "狩猎提示无效。"},
    {"time", is_clock, "狩猎计时无效。"},
    {[](const Value& hunt) { return HuntingPelts::hunt_error(hunt); }},
    {"wounds", are_wounds, "猎物受创记录无效。"},
    {"wounds", [](const Value& wounds) { return wounds.size() == 3 || flag(wounds["precise"]); },
     "猎物精准命中记录无效。"},

    {"marks", [](const Value& marks) { return marks.is_list() && marks.size() <= Hunting::MAX_MARKS; },
     "狩猎标记无效。"},
    {"marks",
     [](const Value& marks) {
         // A mark has just a zone and an offset, so a third entry fails even when those two are
         // right.
         return std::ranges::all_of(
             marks.list(), [](const Value& mark) { return mark.size() == 2 && Hunting::is_mark(mark); });
     },
     "狩猎标记位置无效。"},
    {"marks",
     [](const Value& marks, const Hunt& hunt) { return marks.empty() || Hunting::is_alive(hunt.entries); },
     "猎物标记状态无效。"},
    {"volley",
     [](const Value& volley, const Hunt& hunt) {
         // A volley can be under way only while marks are left to shoot at.
         return flag(volley) && (!volley.flag() || !hunt.entries["marks"].empty());
     },
     "标记射击状态无效。"},

    {"dead_eye",
     [](const Value& moment) { return moment.is_dict() && (moment.size() == 4 || moment.size() == 5); },
     "死神之眼记录无效。"},
    {"dead_eye",
     [](const Value& moment) { return moment.size() == 4 || is_real(moment["clock_scale"], 0, 0); },
     "死神之眼计时倍率无效。"},
    {"dead_eye",
     [](const Value& moment) { return are_times(moment, {"start", "end", "ready_at", "offset"}); },
     "死神之眼时间无效。"},
    {"dead_eye",
     [](const Value& moment) {
         // The moment may end early but not run beyond its full length, while the next one is
         // always reckoned from its start. An offset no larger than the start keeps the weapon
         // clock from falling below 0 when the moment begins.
         const Int start = moment["start"].whole();
         return moment["end"].is_whole(start, sum(start, Hunting::DEAD_EYE_DURATION_MS)) &&
                moment["ready_at"] == sum(start, Hunting::DEAD_EYE_COOLDOWN_MS) &&
                moment["offset"].whole() <= start;
     },
     "死神之眼时长无效。"},
};

// The days.
struct Days {
    const Value& entries;  // the shop's record
    Int today;
};

// The first encounter lies 80 to 100 along the way and the second 260 to 300, each with an animal
// that can be hunted.
bool is_slot(const Value& slots, Int place) {
    const Value& slot = slots[place];
    const double least = place == 0 ? 80 : 260, most = place == 0 ? 100 : 300;
    return slot.is_dict() && Hunting::find_animal(slot["animal"]) && is_real(slot["at"], least, most);
}

constexpr Check<Days> DAYS[] = {
    {"hunting_seed", whole<1>, "猎场种子无效。"},
    {"hunting_taught", flag, "狩猎教学记录无效。"},
    {"hunting_day",
     [](const Value& day, const Days& days) {
         // Anything but a list counts as no slots and fails. With two slots, 0, 1 or 2 may be
         // used, and the day itself can't lie after today.
         const Int slots = day["slots"].is_list() ? day["slots"].size() : 0;
         return day["day"].is_whole(1, days.today) && slots >= 1 && slots <= 2 &&
                day["used"].is_whole(0, slots) && is_real(day["distance"], 0);
     },
     "当日狩猎额度无效。"},
    {"hunting_day",
     [](const Value& day) {
         // The second slot is read only if there is one; the row above has already held their
         // number to one or two.
         return is_slot(day["slots"], 0) && (day["slots"].size() == 1 || is_slot(day["slots"], 1));
     },
     "狩猎遭遇计划无效。"},
};

// What was taken from an animal.
struct Spoil {
    const Value& entries;
    Int day;
    // Refers into `entries`, so the find must outlive the Spoil.
    const Value& state = entries["state"];
};

// The state is either empty or has a quality and no unknown entries. Comparing sizes finds
// strangers: quality, price version and one other entry make 3, of which 2 are known, so it fails.
// `HuntingPelts` then judges the values.
bool is_pelt(const Spoil& find) {
    constexpr KeyView KEYS[] = {"pelt_quality", "pelt_price_version", "pelt_grid_version"};
    const Value& state = find.state;
    const auto known = std::ranges::count_if(KEYS, [&](const KeyView& key) { return state.has(key); });
    return find.entries["quantity"].is_whole(0, 1) && find.entries["tutorial"] == false &&
           (state.empty() || (state.has("pelt_quality") && state.size() == known)) &&
           HuntingPelts::item_error(find.entries).empty();
}

constexpr Check<Spoil> MEAT[] = {
    {[](const Value& find) {
         // The three kinds of meat that may lie there; a find of another kind stops here.
         return find["tutorial"] == false &&
                is_one_of(find["kind"], {"rat_meat", "meat_medium", "meat_large"});
     },
     "猎物掉落种类无效。"},
    {[](const Spoil& find) {
         return find.state.size() == 2 && find.state["mass_g"].is_whole() &&
                find.state["born_day"].is_whole();
     },
     "猎物肉块属性无效。"},
    {[](const Spoil& find) {
         const Value& grams = find.state["mass_g"];
         // A piece weighs 1 to 400 grams, as `spoils` cuts it, and its kind must be the one that
         // belongs to its weight. It has to be born on the day that the caller names.
         return grams.is_whole(1, 400) && find.state["born_day"] == find.day &&
                find.entries["kind"] == Livestock::meat_kind(grams.whole());
     },
     "猎物肉块重量或日期无效。"},
};

}  // namespace

// The offset lies within a circle of radius 1 around the zone's middle. The small surplus lets a
// point on the rim pass despite rounding.
bool Hunting::is_mark(const Value& mark) {
    const Point offset = mark["offset"].point();
    return is_one_of(mark["zone"], {"head", "heart"}) && mark["offset"].is_point() &&
           std::hypot(offset.x, offset.y) <= 1.001f;
}

// An outing on which no weapon was chosen has no hunt, and that is valid.
std::string Hunting::validation_error(const Value& expedition) {
    const Value& hunt = expedition["hunting"];
    return hunt.is_nothing() ? "" : first_error<Hunt>(HUNT, {hunt});
}

// The kind decides which rules apply: a supported pelt is judged as one, and anything else must
// pass as meat.
std::string Hunting::loot_error(const Value& find, Int day) {
    const Spoil spoil{find, day};
    if (HuntingPelts::supports(find["kind"])) return is_pelt(spoil) ? "" : "猎物皮毛掉落无效。";
    return first_error<Spoil>(MEAT, spoil);
}

// `today` is the latest day that the plan in the shop's record may bear.
std::string HuntingTrail::day_error(const Value& shop, Int today) {
    return first_error<Days>(DAYS, {shop, today});
}
