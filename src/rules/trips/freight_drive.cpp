#include "rules/trips/freight_drive.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/industry/career_perks.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_departure.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/road_fight.h"
#include "rules/trips/vehicles.h"

namespace FreightTrade {

static constexpr Int MOST_ON_THE_ROAD = 18, LANE_COOLDOWN = 3;

static constexpr const char* ALONE[] = {"walker", "runner",   "spitter", "slime",  "charger",
                                        "bomber", "summoner", "thrower", "stalker"};
constinit const std::span<const char* const> DRIVE_ZOMBIES = ALONE;

Dict fresh_drive() {
    return {{"ticks", 0},          {"lane", 1},     {"paused", true}, {"wave", 0},
            {"obstacles", List()}, {"cooldown", 0}, {"safe_lane", 1}};
}

Int side_length(const GameState& state, const std::string& vehicle) {
    static const Dict LENGTHS{{"truck", 680}, {"standard", 731}, {"box", 765}, {"heavy", 816}};
    return LENGTHS.get(Vehicles::body_of(state, vehicle), 731);
}

// Waves.

namespace {

constexpr Int BLOCK = 8;

// The free lane stays the same for a block of waves. For the last half of them the next one is free already.
void choose_free_lanes(Edit drive, Random& random) {
    const auto near = [&](Int lane) {
        return random.whole(std::max<Int>(0, lane - 1), std::min<Int>(2, lane + 1));
    };
    const Int wave = drive["wave"].whole(), phase = wave % BLOCK;
    Int free = drive.get("safe_lane", drive["lane"].whole());
    if (wave == 0)
        free = near(free);
    else if (phase == 0)
        free = drive.get("next_lane", free);
    if (phase == BLOCK / 2) drive["next_lane"] = near(free);
    drive["safe_lane"] = free;
}

std::vector<Int> blocked_lanes(const Value& drive, bool surrounded) {
    std::vector<Int> lanes{0, 1, 2};
    if (surrounded) return lanes;
    const Int free = drive["safe_lane"].whole();
    std::erase(lanes, free);
    if (drive["wave"].whole() % BLOCK >= BLOCK / 2) std::erase(lanes, drive.get("next_lane", free));
    return lanes;
}

Dict make_obstacle(Int lane, Int wave, bool is_first_of_worst, Random& random) {
    const Int roll = random.whole(0, 99);
    Int kind = roll < 45 ? ZOMBIE : roll < 85 ? GROUP : roll < 95 ? BRUTE : ROADBLOCK;
    if (is_first_of_worst) kind = ZOMBIE;
    Dict obstacle{{"lane", lane}, {"kind", kind}, {"x", DRIVE_START}, {"wave", wave}, {"hit", false}};
    if (kind == ZOMBIE) obstacle.set("enemy", ALONE[random.index(std::size(ALONE))]);
    if (kind == GROUP) obstacle.set("enemy", "walker");
    if (kind == BRUTE) obstacle.set("enemy", "brute");
    return obstacle;
}

}  // namespace

void spawn_wave(Edit drive, Int level, Int seed, bool surrounded) {
    constexpr Int STRIDE = 1301;
    const Int wave = drive["wave"].whole();
    Random random(sum(seed, wave * STRIDE));
    choose_free_lanes(drive, random);
    std::vector<Int> lanes = blocked_lanes(drive, surrounded), order;
    while (!lanes.empty()) {
        const auto next = lanes.begin() + random.index(static_cast<Int>(lanes.size()));
        order.push_back(*next);
        lanes.erase(next);
    }
    for (Int lane : order) {
        if (drive["obstacles"].size() >= MOST_ON_THE_ROAD) break;
        drive["obstacles"].push(make_obstacle(lane, wave, level == 2 && wave == 0, random));
    }
    drive["wave"] = wave + 1;
}

bool is_surrounded(const Value& call, const std::string& profession) {
    return call["level"] == 2 && profession != "transport_owner";
}

// Collisions.

static bool is_immune(double chance, Int seed, Int tick, const Value& obstacle, Int slot) {
    const Int kind = obstacle.get("kind", ROADBLOCK);
    if (chance <= 0 || kind < ZOMBIE || kind >= ROADBLOCK) return false;
    return Random(text_hash(format_text("freight-collision-v1:%d:%d:%d:%d:%d:%d", seed, tick,
                                        obstacle.get("wave", -1), obstacle["lane"].whole(), kind, slot)))
               .real() < chance;
}

Dict collision_record(const std::string& profession, Int seed, Int tick, const Value& obstacle, Int slot) {
    const bool immune =
        is_immune(CareerPerks::zombie_collision_immunity(profession), seed, tick, obstacle, slot);
    const Int kind = std::clamp<Int>(obstacle["kind"].whole(), ZOMBIE, ROADBLOCK);
    return {{"tick", tick},
            {"wave", obstacle.get("wave", -1)},
            {"lane", obstacle["lane"].whole()},
            {"kind", kind},
            {"slot", slot},
            {"immune", immune},
            {"damage", immune ? 0 : DRIVE_DAMAGE[kind]}};
}

// Older drives only remember the last collision.
bool obstacle_hit(const Value& drive, const Value& obstacle) {
    if (obstacle.has("hit")) return obstacle["hit"].flag();
    const Value& last = drive["last_collision"];
    return obstacle["x"].whole() <= DRIVE_NOSE && last.is_dict() &&
           last["wave"] == obstacle.get("wave", -1) && last["lane"] == obstacle["lane"] &&
           last["kind"] == obstacle["kind"];
}

namespace {

// The truck on its road, for one step.
struct Road {
    GameState& state;
    const Edit record = edit_data(state), trip = record["trip"], drive = trip["drive"],
               obstacles = drive["obstacles"];
    const std::string profession = OpeningProfiles::identity(state);
    const Int seed = trip["demand"]["seed"].whole(), level = trip["demand"]["level"].whole();
    const Int rear = DRIVE_NOSE - side_length(state, FreightDelivery::trip_vehicle(trip));

    explicit Road(GameState& shop) : state(shop) {
        for (Int slot = 0; slot < obstacles.size(); ++slot)
            if (!obstacles[slot].has("hit")) obstacles[slot]["hit"] = obstacle_hit(drive, obstacles[slot]);
    }

    // Whatever stands in his lane at this stretch of it.
    void collide(Int beyond, Int lane) {
        for (Int slot = 0; slot < obstacles.size(); ++slot) {
            const Edit obstacle = obstacles[slot];
            const Int x = obstacle["x"].whole();
            if (x <= beyond || x > DRIVE_NOSE || obstacle["lane"] != lane || obstacle["hit"].flag()) continue;
            obstacle["hit"] = true;
            const Dict receipt = collision_record(profession, seed, drive["ticks"].whole(), obstacle, slot);
            drive["last_collision"] = receipt;
            record["condition"] = std::max<Int>(0, record["condition"].whole() - receipt["damage"].whole());
        }
    }

    void tick() {
        const Int interval = level == 2 ? 10 : 14;
        drive["ticks"] += 1;
        drive["cooldown"] = std::max<Int>(0, drive["cooldown"].whole() - 1);
        if ((drive["ticks"].whole() - 1) % interval == 0)
            spawn_wave(drive, level, seed, is_surrounded(trip["demand"], profession));
        for (Int slot = 0; slot < obstacles.size(); ++slot) obstacles[slot]["x"] -= DRIVE_SPEED;
        collide(DRIVE_NOSE - DRIVE_SPEED, drive["lane"].whole());
        List ahead;
        for (const Value& obstacle : obstacles.list())
            if (obstacle["x"].whole() > rear) ahead.push(obstacle);
        drive["obstacles"] = ahead;
    }

    bool is_broken() const { return record["condition"].whole() == 0; }
};

void break_down(DayCycle& cycle) {
    constexpr Int DELAY = 30;
    cycle.state.minute = std::min(GameState::LAST_MINUTE, cycle.state.minute + DELAY);
    begin_battle(cycle, "road");
}

}  // namespace

// Steps.

std::string pause_drive(DayCycle& cycle, const Value& wish) {
    if (!is_at(cycle.state, "driving")) return "没有进行中的驾驶。";
    edit_data(cycle.state)["trip"]["drive"]["paused"] = wish.get("paused", true);
    return "";
}

std::string change_lane(DayCycle& cycle, const Value& wish) {
    if (!is_at(cycle.state, "driving") || trip(cycle.state)["drive"]["paused"].flag()) return "先开始驾驶。";
    if (trip(cycle.state)["drive"]["cooldown"].whole() > 0) return "";
    Road road(cycle.state);
    const Int before = road.drive["lane"].whole(), step = std::clamp<Int>(wish["step"].whole(), -1, 1);
    const Int lane = std::clamp<Int>(before + step, 0, 2);
    road.drive["lane"] = lane;
    road.drive["cooldown"] = LANE_COOLDOWN;
    if (lane == before || road.drive["ticks"].whole() == 0) return "";
    road.collide(road.rear, lane);
    if (road.is_broken()) break_down(cycle);
    return "";
}

std::string drive_on(DayCycle& cycle, const Value& stretch) {
    if (!is_at(cycle.state, "driving")) return "没有进行中的驾驶。";
    if (trip(cycle.state)["drive"]["paused"].flag()) return "";
    Road road(cycle.state);
    for (Int left = std::clamp<Int>(stretch.get("ticks", 1), 1, MOST_TICKS_AT_ONCE); left > 0; --left) {
        road.tick();
        if (road.is_broken()) {
            break_down(cycle);
            break;
        }
        if (road.drive["ticks"].whole() >= DRIVE_TICKS) {
            arrive(cycle);
            break;
        }
    }
    return "";
}

}  // namespace FreightTrade
