/*
 * Moves the animal by a mood kept in the trail. Forage and observe lead to flee or to warn; warn
 * leads to charge, a blow to pass, pass to flee, and a finished flight back to observe. `advance`
 * builds a Turn for each step of time; its methods change mood and alertness in the record at
 * once, but the place only in `at`, which is written back at the end. Random choices are seeded
 * from the animal, the hunt's `seq` and a counter, so the same record leads to the same choices.
 */
#include "rules/hunting/hunting_awareness.h"

#include <algorithm>
#include <numbers>

#include "base/chance.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/survival.h"
#include "rules/hunting/dead_eye.h"
#include "rules/hunting/forest_ground.h"
#include "rules/hunting/game_animals.h"

namespace HuntingAwareness {

namespace {

// From WATCHFUL on the animal stands and looks; at FULL it is startled.
constexpr double FULL = 100, WATCHFUL = 35;  // alertness
constexpr double WATCH_SECONDS = 4, PASS_SECONDS = 1, WARN_SECONDS = 1.2;
constexpr double TOO_NEAR = 7, COUNTERATTACK_DISTANCE = 12, BLOW_DISTANCE = 2;  // metres
constexpr double CHARGING = 4.5, CHARGING_AROUND = 2.5, PASSING = 6;            // m/s
constexpr double LEASH_ACROSS = 19, LEASH_ALONG = 45;
constexpr double TURN_IN_FLIGHT = 1.15, TURN_AT_REST = 1.8;  // away from what is in its way

bool is_calm(const std::string& mood) { return is_one_of(mood, {"forage", "observe"}); }
bool is_attacking(const std::string& mood) { return is_one_of(mood, {"warn", "charge"}); }

// The time starts again with the mood, since warning, flight and passing are all measured by it.
// `notice` sets the calm moods without this, as `mood_time` doesn't run in them.
void set_mood(const Edit& trail, const char* mood) {
    trail["mood"] = mood;
    trail["mood_time"] = 0.0;
}

// The animal in one step of time.
struct Turn {
    DayCycle& cycle;
    const Edit& hunt;
    const Stretch& now;
    const GameAnimal& animal;
    // These members are initialised from one another in the order in which they stand. `gap` keeps
    // the distance from the beginning of the step, even after `at` has moved.
    const Edit trail = hunt["trail"];
    TrailPoint at = position(trail);
    const TrailPoint player = observer(trail);
    const double gap = (at - player).length();

    void choose_a_way() const;
    void notice() const;
    void roam();
    void stay_near_home();
    void live();
    void flee();
    void pass();
    void charge();
    void hit(TrailPoint way) const;
};

// The counter is raised first so that each choice has a seed of its own. Picks 0 to 2 walk, 3
// stands and 4 stands looking about. The order of the draws belongs to the result: swapping two
// would change the walks.
void Turn::choose_a_way() const {
    trail["choices"] += 1;
    Random chance(text_hash(
        format_text("forest-roam:%s:%d:%d", animal.id, hunt["seq"].whole(), trail["choices"].whole())));
    const Int pick = chance.whole(0, 4);
    trail["heading"] = chance.real() * 2 * std::numbers::pi;
    trail["roam_left"] = chance.real(2.0, 4.5);
    trail["roam_speed"] = pick <= 2 ? animal.roaming : 0.0;
    trail["looking"] = pick == 4 || trail["alertness"].real() >= WATCHFUL;
}

// Out of sight alertness falls by 3 a second, and by 2 more when the player is silent and the
// animal isn't looking, but not below its floor. The test for nearness comes last, so that nothing
// lowers it again.
void Turn::notice() const {
    const double floor = trail["alert_floor"].real();
    const bool looking = trail["looking"].flag();
    double alertness = trail["alertness"].real();
    if (now.visible)
        alertness = std::clamp(alertness + now.seconds * gain(gap, now.noise, looking), 0.0, FULL);
    else
        alertness = std::max(floor, alertness - 3 * now.seconds);
    if (now.noise == 0 && !looking) alertness = std::max(floor, alertness - 2 * now.seconds);
    if (now.visible && gap < TOO_NEAR) alertness = FULL;
    trail["alertness"] = alertness;

    if (alertness >= WATCHFUL) {
        trail["looking"] = true;
        trail["mood"] = "observe";
        hunt["phase"] = "alert";
    } else if (trail["mood"] == "observe") {
        trail["mood"] = "forage";
        hunt["phase"] = "alive";
    }
}

// With its home at 30 it may be anywhere from 0 to 75 along the trail. `s` is held first, because
// the middle of the ground across is taken at the held `s`. Touching a bound turns it half round,
// or it would go on pushing against it.
void Turn::stay_near_home() {
    const double home = trail["home_s"].real();
    TrailPoint held;
    held.s = std::clamp(at.s, std::max(0.0, home - LEASH_ALONG), home + LEASH_ALONG);
    const double middle = ForestGround::center_x(held.s);
    held.x = std::clamp(at.x, middle - LEASH_ACROSS, middle + LEASH_ACROSS);
    if ((held - at).length() > 0.001) trail["heading"] += std::numbers::pi;
    at = held;
}

// When blocked it only turns, and chooses a new way within a second at the latest.
void Turn::roam() {
    if (now.blocked) {
        trail["heading"] += TURN_AT_REST;
        trail["roam_left"] = std::min(trail["roam_left"].real(), 1.0);
        return;
    }
    const double metres = trail["roam_speed"].real() * now.seconds;
    at = at + TrailPoint::heading(trail["heading"].real()) * metres;
    stay_near_home();
}

// While `watch_left` runs after a flight, full alertness doesn't startle it, which gives the
// player time to aim. It stands still as long as it looks.
void Turn::live() {
    trail["roam_left"] -= now.seconds;
    if (trail["roam_left"].real() <= 0) choose_a_way();
    notice();
    if (trail["alertness"].real() >= FULL && trail["watch_left"].real() <= 0)
        startled(hunt);
    else if (!trail["looking"].flag())
        roam();
}

// It runs straight away from the player, or at an angle when something is in the way, until its
// `flight` is over. The floor set then is 55 after the first flight, 65 after the second and 75
// from the third on. All lie above WATCHFUL, so this animal doesn't go back to foraging.
void Turn::flee() {
    const TrailPoint away = (at - player).unit();
    at = at + (now.blocked ? away.turned(TURN_IN_FLIGHT) : away) * (animal.fleeing * now.seconds);
    if (trail["mood_time"].real() < animal.flight) return;

    // It stops and looks back. From now on it trusts nobody.
    const double wary = std::min(75.0, 45 + 10 * trail["flights"].number());
    set_mood(trail, "observe");
    trail["roam_speed"] = 0.0;
    trail["looking"] = true;
    for (const KeyView key : {KeyView("alert_floor"), KeyView("alertness")}) trail[key] = wary;
    for (const KeyView key : {KeyView("watch_left"), KeyView("roam_left")}) trail[key] = WATCH_SECONDS;
    // Its home moves to where it stopped; otherwise the leash would pull it back to the old place
    // at the next step.
    trail["home_x"] = at.x;
    trail["home_s"] = std::max(0.0, at.s);
    hunt["phase"] = "alert";
    hunt["message"] = "猎物停下警戒，保持距离，追近后瞄准要害。";
}

// It runs on in the direction of the blow, about 6 metres in all, before it flees. Fleeing at once
// would lead away from the player, back the way it came.
void Turn::pass() {
    at = at + TrailPoint{trail["pass_x"].real(), trail["pass_s"].real()} * (PASSING * now.seconds);
    if (trail["mood_time"].real() >= PASS_SECONDS) set_mood(trail, "flee");
}

// The distance is measured after the move, so a blow can fall in the same step that closes the
// gap.
void Turn::charge() {
    TrailPoint way = (player - at).unit();
    if (now.blocked) way = way.turned(TURN_IN_FLIGHT);
    at = at + way * ((now.blocked ? CHARGING_AROUND : CHARGING) * now.seconds);
    if ((player - at).length() <= BLOW_DISTANCE) hit(way);
}

// A blow leaves at least 1 health, and the message tells the true loss: with 3 health and a blow
// of 10 it says 2. The flight is counted here, because `pass` goes over to fleeing without
// `startled`.
void Turn::hit(TrailPoint way) const {
    Int& health = cycle.survival().health;
    const Int before = std::exchange(health, std::max<Int>(1, health - animal.blow));
    trail["pass_x"] = way.x;
    trail["pass_s"] = way.s;
    set_mood(trail, "pass");
    trail["impacts"] += 1;
    trail["flights"] += 1;
    trail["watch_left"] = 0.0;
    hunt["phase"] = "alert";
    hunt["message"] = format_text("冲撞受伤，生命 -%d。猎物冲了过去，转身还能追。", before - health);
    Hunting::clear_marks(hunt);
    Hunting::end_dead_eye(hunt);
}

}  // namespace

TrailPoint position(const Value& trail) {
    const double s = trail["animal_s"].real();
    return {trail.get("animal_x", ForestGround::center_x(s)), s};
}
TrailPoint observer(const Value& trail) {
    const double s = trail["s"].real();
    return {trail.get("player_x", ForestGround::center_x(s)), s};
}

// `animal_s` must be set before. With `roam_left` at 0 the first calm step chooses a way at once.
void spawn(const Edit& trail, const std::string& animal, Int seq) {
    Random chance(text_hash(format_text("forest-home:%s:%d", animal, seq)));
    const double s = trail["animal_s"].real(), x = ForestGround::center_x(s) + chance.real(-2.5, 2.5);
    const double heading = chance.real() * 2 * std::numbers::pi;
    const Dict fresh{{"animal_x", x},      {"heading", heading}, {"home_x", x},      {"home_s", s},
                     {"roam_left", 0.0},   {"roam_speed", 0.0},  {"choices", 0},     {"looking", false},
                     {"alertness", 0.0},   {"mood", "forage"},   {"mood_time", 0.0}, {"flights", 0},
                     {"alert_floor", 0.0}, {"watch_left", 0.0},  {"impacts", 0},     {"pass_x", 0.0},
                     {"pass_s", 1.0},      {"placed", true}};
    for (const auto& [key, value] : fresh.dict()) trail[key] = value;
}

// `spawn` would reset the mood to foraging, so the recorded one is kept and put back. Later
// entries are added only where they are missing, and an animal already in flight counts as having
// fled once.
void ensure(const Edit& hunt) {
    const Edit trail = hunt["trail"];
    if (!trail.has("animal_x")) {
        const std::string mood = trail["mood"];
        spawn(trail, hunt["animal"], hunt["seq"].whole());
        trail["mood"] = mood;
    }
    const Dict later{{"flights", trail["mood"] == "flee" ? 1 : 0},
                     {"alert_floor", 0.0},
                     {"watch_left", 0.0},
                     {"impacts", 0},
                     {"pass_x", 0.0},
                     {"pass_s", 1.0}};
    for (const auto& [key, value] : later.dict())
        if (!trail.has(key)) trail[key] = value;
}

// A step sounds by the square of its speed, so whoever creeps is heard less; but he is always seen.
double gain(double distance, double noise, bool looking) {
    // At 35 metres nearness is 0.5: a noise of 1 adds 3 * 0.3 = 0.9 a second, and 4.2 once it
    // looks. Beyond 70 metres the first factor stays at 1, so alertness still grows a little.
    constexpr double SIGHT = 70, STANDING = 0.2;
    const double nearness = std::clamp(1 - distance / SIGHT, 0.0, 1.0);
    return (1 + 8 * nearness * nearness) * std::max(STANDING, noise) * (looking ? 1.4 : 0.3);
}

// It defends itself only if it can strike, has no hits, wasn't startled by a shot and is within 12
// metres; otherwise it flees. One that is already warning or charging keeps its mood, or the
// warning would start over. In flight or passing only alertness and phase change.
void startled(const Edit& hunt, bool by_shot) {
    ensure(hunt);
    const Edit trail = hunt["trail"];
    trail["alertness"] = FULL;
    hunt["phase"] = "alert";
    const std::string mood = trail["mood"];
    if (is_one_of(mood, {"flee", "pass"})) return;
    const GameAnimal* animal = Hunting::find_animal(hunt["animal"]);
    const bool defends_itself = !by_shot && hunt["wounds"]["hits"].whole() == 0 && animal &&
                                animal->blow > 0 &&
                                (position(trail) - observer(trail)).length() <= COUNTERATTACK_DISTANCE;
    if (defends_itself && is_attacking(mood)) return;
    set_mood(trail, defends_itself ? "warn" : "flee");
    trail["watch_left"] = 0.0;
    if (!defends_itself) trail["flights"] += 1;
}

// The order lets one step carry several changes: an animal startled in `live` already runs in the
// same step. An attacker farther off than 12 metres is startled again; the trail still holds its
// old place, so it gives up and flees.
void advance(DayCycle& cycle, const Edit& hunt, const Stretch& stretch) {
    ensure(hunt);
    const GameAnimal* animal = Hunting::find_animal(hunt["animal"]);
    if (!animal) return;
    Turn turn{cycle, hunt, stretch, *animal};
    const Edit trail = turn.trail;
    trail["watch_left"] = std::max(0.0, trail["watch_left"].real() - stretch.seconds);
    if (is_calm(trail["mood"])) turn.live();
    if (is_attacking(trail["mood"]) && turn.gap > COUNTERATTACK_DISTANCE) startled(hunt);
    if (!is_calm(trail["mood"])) trail["mood_time"] += stretch.seconds;
    if (trail["mood"] == "warn" && trail["mood_time"].real() >= WARN_SECONDS) set_mood(trail, "charge");
    if (trail["mood"] == "flee")
        turn.flee();
    else if (trail["mood"] == "pass")
        turn.pass();
    else if (trail["mood"] == "charge")
        turn.charge();
    trail["animal_x"] = turn.at.x;
    trail["animal_s"] = std::max(0.0, turn.at.s);
}

}  // namespace HuntingAwareness
