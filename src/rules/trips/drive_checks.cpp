// What a save may say of a drive. Its last collision is drawn again.
#include "rules/combat/enemies.h"
#include "rules/day/checks.h"
#include "rules/trips/freight_drive.h"

namespace FreightTrade {

using SnapshotChecks::Check, SnapshotChecks::first_error, SnapshotChecks::flag, SnapshotChecks::whole;

namespace {

constexpr Int MOST_OBSTACLES = 24;  // that there ever were
constexpr Int MOST_TICKS = 350;     // and no tick brings more than a wave

struct SavedDrive {
    const Value& entries;
    Int seed;
    const std::string& profession;
    Int waves = entries["wave"].whole();
};
using Drive = const SavedDrive&;

bool is_receipt(const Value& last) {
    constexpr KeyView NUMBERS[] = {"tick", "wave", "lane", "kind", "slot", "damage"};
    return last.is_dict() && last.size() == 7 && last["immune"].is_flag() &&
           std::ranges::all_of(NUMBERS, [&](const KeyView& key) { return last[key].is_whole(); });
}

bool is_within_drive(const Value& last, Drive drive) {
    return last["tick"].is_whole(1, drive.entries["ticks"].whole()) &&
           last["wave"].is_whole(-1, drive.waves - 1) && whole<0, 2>(last["lane"]) &&
           whole<ZOMBIE, ROADBLOCK>(last["kind"]) && whole<0, MOST_OBSTACLES - 1>(last["slot"]);
}

bool is_drawn(const Value& last, Drive drive) {
    return last ==
           collision_record(drive.profession, drive.seed, last["tick"].whole(), last, last["slot"].whole());
}

struct SavedObstacle {
    const Value& entries;
    Drive drive;
};
using Obstacle = const SavedObstacle&;

constexpr Check<SavedObstacle> OBSTACLE[] = {
    {[](Obstacle obstacle) {
         const Value& entries = obstacle.entries;
         return whole<0, 2>(entries["lane"]) && whole<ZOMBIE, ROADBLOCK>(entries["kind"]) &&
                whole<DRIVE_FARTHEST_REAR + 1, DRIVE_START>(entries["x"]);
     },
     "驾驶障碍无效。"},
    {"hit", flag, "驾驶碰撞标记无效。"},
    {"wave", [](const Value& wave, Obstacle obstacle) { return wave.is_whole(0, obstacle.drive.waves - 1); },
     "驾驶来袭波次无效。"},
    {"enemy",
     [](const Value& enemy, Obstacle obstacle) {
         const bool is_known =
             std::ranges::find(Enemies::all(), enemy.text(), &EnemyKind::kind) != Enemies::all().end();
         return is_known && obstacle.entries["kind"] != ROADBLOCK;
     },
     "驾驶僵尸种类无效。"},
};

constexpr Check<SavedDrive> DRIVE[] = {
    {[](Drive drive) {
         const Value& entries = drive.entries;
         return whole<0, MOST_TICKS>(entries["ticks"]) && whole<0, 2>(entries["lane"]) &&
                entries["paused"].is_flag() && whole<0, MOST_TICKS>(entries["wave"]) &&
                whole<0, 3>(entries["cooldown"]) && entries["obstacles"].is_list() &&
                entries["obstacles"].size() <= MOST_OBSTACLES;
     },
     "驾驶状态无效。"},
    {"safe_lane", whole<0, 2>, "驾驶避让车道无效。"},
    {"next_lane", whole<0, 2>, "驾驶预留车道无效。"},
    {"last_collision", is_receipt, "驾驶碰撞回执无效。"},
    {"last_collision", is_within_drive, "驾驶碰撞回执超出范围。"},
    {"last_collision", is_drawn, "驾驶碰撞结果与职业或路线不一致。"},
    {[](Drive drive) -> std::string {
        for (const Value& obstacle : drive.entries["obstacles"].list())
            if (std::string error = first_error<SavedObstacle>(OBSTACLE, {obstacle, drive}); !error.empty())
                return error;
        return "";
    }},
};

}  // namespace

std::string drive_error(const Value& trip, const std::string& profession) {
    return first_error<SavedDrive>(DRIVE, {trip["drive"], trip["demand"]["seed"].whole(), profession});
}

}  // namespace FreightTrade
