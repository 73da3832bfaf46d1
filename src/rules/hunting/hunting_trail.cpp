#include "rules/hunting/hunting_trail.h"

#include <algorithm>
#include <cmath>

#include "base/chance.h"
#include "base/outside.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/hunting/dead_eye.h"
#include "rules/hunting/forest_ground.h"
#include "rules/hunting/game_animals.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting.h"
#include "rules/hunting/hunting_awareness.h"
#include "rules/hunting/hunting_pelts.h"

namespace HuntingTrail {

using HuntingAwareness::observer, HuntingAwareness::position;

// The day.

static const std::string& animal_for(Int pick) {
    for (const GameAnimal& animal : Hunting::animals())
        if ((pick -= animal.chance) < 0) return animal.id;
    return Hunting::animals().front().id;
}

static Dict draw_day(const Value& shop, Int day) {
    constexpr double TWO = 0.6;
    Random chance(text_hash(format_text("trail:%d:%d", shop["hunting_seed"].whole(), day)));
    const int count = chance.real() < TWO ? 2 : 1;
    List slots;
    for (int slot = 0; slot < count; ++slot) {
        const std::string& drawn = animal_for(chance.whole(0, 99));
        const bool is_lesson = slot == 0 && !shop["hunting_taught"].flag();
        const double at = slot == 0 ? chance.real(80, 100) : chance.real(260, 300);
        slots.push(Dict{{"at", at}, {"animal", is_lesson ? "rabbit" : drawn}});
    }
    return {{"day", day}, {"distance", 0.0}, {"used", 0}, {"slots", slots}};
}

Dict daily(DayCycle& cycle) {
    constexpr Int SEEDS = Int{1} << 32;
    const Edit shop = cycle.state.inventories.edit("shop");
    if (!shop.has("hunting_seed")) shop["hunting_seed"] = Outside::chance().whole(1, SEEDS);
    if (shop["hunting_day"]["day"].whole() != cycle.state.day)
        shop["hunting_day"] = draw_day(shop, cycle.state.day);
    return Dict(shop["hunting_day"]);
}

// Hunts from before there was a trail find their animal on it.
static Dict first_trail(const Value& hunt) {
    const bool is_near = is_one_of(hunt["animal"], {"rabbit", "pheasant"});
    const bool has_animal = is_one_of(hunt["phase"], {"alive", "alert", "dead", "searched"});
    return {{"version", 1},
            {"s", 0.0},
            {"player_x", 0.0},
            {"walked", 0.0},
            {"animal_s", !has_animal ? 0.0
                         : is_near   ? 14.0
                                     : 24.0},
            {"mood", hunt["phase"] == "alert" ? "warn" : "forage"},
            {"mood_time", 0.0},
            {"elapsed", 0.0}};
}

void ensure(DayCycle& cycle, const Edit& hunt) {
    const Dict today = daily(cycle);
    const Edit trail = hunt["trail"];
    if (!trail.is_dict()) {
        if (const Int met = hunt["seq"].whole(); met > 0) {
            const Edit shop = cycle.state.inventories.edit("shop");
            shop["hunting_day"]["used"] =
                std::max(today["used"].whole(), std::min(met, today["slots"].size()));
            shop["hunting_taught"] = true;
        }
        hunt["trail"] = first_trail(hunt);
        hunt["deadline"] = 0;
    } else if (!trail.has("player_x")) {
        trail["player_x"] = ForestGround::center_x(trail["s"].real());
        trail["walked"] = trail["s"].real();
    }
    HuntingAwareness::ensure(hunt);
}

bool has_tracks(const DayCycle& cycle) {
    const Value& today = cycle.state.inventories["shop"]["hunting_day"];
    return today["used"].whole() < today["slots"].size();
}

bool is_hunted_out(const DayCycle& cycle) {
    return cycle.state.inventories["shop"]["hunting_day"]["day"] == cycle.state.day && !has_tracks(cycle);
}

double distance(const Value& hunt) {
    const Value& trail = hunt["trail"];
    return trail.is_dict() ? (position(trail) - observer(trail)).length() : 0;
}

std::string range_error(const DayCycle& cycle, const Value& hunt) {
    const Int reach = Hunting::range_for(cycle.state.item(hunt["weapon"].whole())["kind"]);
    return distance(hunt) > static_cast<double>(reach) ? "超出射程，推动摇杆靠近猎物。" : "";
}

// A minute for each metre of the day's walking, and strength, as soon as the next stretch is begun.
struct Price {
    Int stamina, minutes;
};
static Price price_of(const DayCycle& cycle, double metres) {
    const double before = cycle.state.inventories["shop"]["hunting_day"]["distance"].real(),
                 after = before + metres;
    return {ceiled_loosely(after / METRES_FOR_STAMINA) - ceiled_loosely(before / METRES_FOR_STAMINA),
            ceiled_loosely(after) - ceiled_loosely(before)};
}

std::string walk_error(const DayCycle& cycle, double metres) {
    constexpr Int SPARE_MINUTES = 10;
    const Price price = price_of(cycle, metres);
    if (cycle.survival().health <= TOO_HURT) return "伤势过重，请先回家。";
    if (cycle.survival().stamina < price.stamina) return "体力不足，请回家或补充口粮。";
    const bool has_time = cycle.exploration().has_time_for(
        price.minutes + ceiled(metres / METRES_FOR_MINUTE_BACK) + SPARE_MINUTES);
    return has_time ? "" : "天色太晚，请带着收获回家。";
}

Int metres_for(Int stamina) {
    return std::max<Int>(0, stamina - Hunting::SEARCH_STAMINA) * METRES_FOR_STAMINA;
}

// There and back. The last step takes a whole minute on both ways.
Int metres_within(Int minutes) {
    return std::max<Int>(0, minutes - Hunting::SEARCH_MINUTES - 1) * METRES_FOR_MINUTE_BACK /
           (METRES_FOR_MINUTE_BACK + 1);
}

// A step.

namespace {

bool is_share(const Value& value, double most) {  // written so that what is no number fails
    return value.is_real() && value.real() >= 0 && value.real() <= most;
}
bool is_direction(const Value& value) {
    return value.is_point() && std::abs(TrailPoint::of(value.point()).length() - 1) <= 0.01;
}

struct Walk {
    DayCycle& cycle;
    const Edit& hunt;
    const Value& argument;
    const Edit trail = hunt["trail"];
    const std::string phase = hunt["phase"];
    double metres = 0;

    void measure();
    std::string pay() const;
    void move() const;
    bool meets_somebody() const;
    void meet() const;
    const char* news() const;

private:
    const Value& _plan() const { return cycle.state.inventories["shop"]["hunting_day"]; }
    const Value& _next() const {
        return _plan()["slots"][_plan()["used"].whole()];
    }  // nothing after the last
    bool _has_direction() const { return argument.has("direction"); }
    TrailPoint _direction() const { return TrailPoint::of(argument["direction"].point()); }
    TrailPoint _to_animal() const { return (position(trail) - observer(trail)).unit(); }
};

void Walk::measure() {
    constexpr double BEFORE_CARCASS = 2.8;
    const bool walks = argument["walk"].flag() && !hunt["volley"].flag() && phase != "ready" &&
                       (phase != "searched" || cycle.exploration().units_on_ground() == 0);
    metres = walks ? SPEED * argument["dt"].real() * argument.get("strength", 1.0) : 0;
    if (phase != "dead") return;
    if (!_has_direction() || dot(_direction(), _to_animal()) > 0.01)
        metres = std::min(metres, std::max(0.0, distance(hunt) - BEFORE_CARCASS));
}

std::string Walk::pay() const {
    if (std::string refusal = walk_error(cycle, metres); !refusal.empty()) return refusal;
    const Price price = price_of(cycle, metres);
    cycle.state.inventories.edit("shop")["hunting_day"]["distance"] += metres;
    trail["walked"] += metres;
    cycle.survival().stamina -= price.stamina;
    cycle.state.minute += price.minutes;
    return "";
}

// Along the trail he keeps his distance from its middle.
void Walk::move() const {
    const double s = trail["s"].real();
    if (_has_direction() || is_one_of(phase, {"alive", "alert", "dead"})) {
        const TrailPoint way = (_has_direction() ? _direction() : _to_animal()) * metres;
        trail["player_x"] += way.x;
        trail["s"] = std::max(0.0, s + way.s);
        return;
    }
    trail["player_x"] += ForestGround::center_x(s + metres) - ForestGround::center_x(s);
    trail["s"] = s + metres;
}

bool Walk::meets_somebody() const {
    return metres > 0 && is_one_of(phase, {"walking", "escaped", "searched"}) && _next().is_dict() &&
           _plan()["distance"].real() >= _next()["at"].real();
}

void Walk::meet() const {
    const std::string id = _next()["animal"];
    const GameAnimal& animal = *Hunting::find_animal(id);
    const Edit shop = cycle.state.inventories.edit("shop");
    shop["hunting_day"]["used"] += 1;
    shop["hunting_taught"] = true;
    hunt["seq"] += 1;
    hunt["animal"] = id;
    hunt["health"] = animal.health;
    hunt["phase"] = "alive";
    hunt["wounds"] = Dict{{"hits", 0}, {"body", 0}, {"rough", false}};
    Hunting::clear_marks(hunt);
    for (const KeyView key : {KeyView("pelt_quality"), KeyView("pelt_rules"), KeyView("pelt_roll")})
        hunt.erase(key);
    HuntingPelts::ensure_roll(cycle.state, hunt);
    Hunting::forget_spoils(cycle);
    trail["animal_s"] = trail["s"].real() + animal.ahead;
    HuntingAwareness::spawn(trail, id, hunt["seq"].whole());
    trail["placed"] = false;
    hunt["message"] = format_text("前方发现%s · 松手停步，靠近后射击。", animal.name);
}

const char* Walk::news() const {
    constexpr double INTO_THE_WOOD = 20;
    if (_next().is_nothing()) return NO_TRACKS;
    return _plan()["distance"].real() >= INTO_THE_WOOD ? "前方留着新鲜足迹，继续向林中寻找。"
                                                       : "推动摇杆，留意林间的足迹。";
}

}  // namespace

std::string step(DayCycle& cycle, const Edit& hunt, const Value& argument) {
    constexpr double LONGEST = 0.51, STRONGEST = 1.001;
    const Value &seconds = argument["dt"], &strength = argument["strength"];
    if (!is_share(seconds, LONGEST) || seconds.real() == 0 || !argument["walk"].is_flag())
        return "前进步长无效。";
    if (argument.has("strength") && !is_share(strength, STRONGEST)) return "移动力度无效。";
    if (argument.has("direction") && !is_direction(argument["direction"])) return "前进方向无效。";
    if (Hunting::dead_eye_active(hunt)) return "";  // the wood stands still

    Walk walk{cycle, hunt, argument};
    walk.trail["elapsed"] += seconds.real();
    walk.measure();
    if (walk.metres > 0) {
        if (std::string refusal = walk.pay(); !refusal.empty()) return refusal;
        walk.move();
    }
    if (walk.meets_somebody()) {
        walk.meet();
        return "";
    }
    if (walk.phase == "walking") hunt["message"] = walk.news();
    if (!Hunting::is_alive(hunt)) return "";
    const double push = argument.get("strength", 1.0);
    HuntingAwareness::advance(cycle, hunt,
                              {.seconds = seconds.real(),
                               .noise = walk.metres > 0 ? push * push : 0,
                               .visible = argument.get("visible", true),
                               .blocked = argument.get("blocked", false)});
    return "";
}

std::string continue_walk(DayCycle& cycle, const Edit& hunt, const Value& leaves_finds) {
    if (!is_one_of(hunt["phase"], {"ready", "searched", "escaped", "walking"})) return "请先处理当前猎物。";
    Exploration& outing = cycle.exploration();
    if (outing.units_on_ground() > 0 && !leaves_finds.flag())
        return "还有未收物资，请先收取，或确认留下它们。";
    outing.record.set("pending", List());
    outing.record.erase("point_search");
    hunt["phase"] = "walking";
    hunt.erase("pelt_quality");
    Hunting::clear_marks(hunt);
    daily(cycle);
    hunt["message"] = has_tracks(cycle) ? "推动摇杆寻找新鲜足迹。" : NO_TRACKS;
    return "";
}

// Where a newly met animal stands free and can be seen, the screen knows.
std::string place(DayCycle& /*cycle*/, const Edit& hunt, const Value& argument) {
    constexpr double FARTHEST = 8.01;
    const Edit trail = hunt["trail"];
    const GameAnimal* animal = Hunting::find_animal(hunt["animal"]);
    if (hunt["phase"] != "alive" || !animal || hunt["health"].whole() < animal->health ||
        trail.get("placed", true))
        return "动物已安置。";
    const TrailPoint at = TrailPoint::of(argument["at"].point());
    const bool is_near = (at - position(trail)).length() <= FARTHEST;
    if (argument["seq"] != hunt["seq"] || !argument["at"].is_point() || !(at.s >= 0) || !is_near)
        return "动物落点无效。";
    for (const KeyView key : {KeyView("animal_x"), KeyView("home_x")}) trail[key] = at.x;
    for (const KeyView key : {KeyView("animal_s"), KeyView("home_s")}) trail[key] = at.s;
    trail["placed"] = true;
    return "";
}

}  // namespace HuntingTrail
