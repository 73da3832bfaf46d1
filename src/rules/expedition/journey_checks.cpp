// Whether the saved rooms of all places can be trusted.
#include "rules/day/checks.h"
#include "rules/expedition/area_caches.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_regions.h"
#include "rules/expedition/exploration_stages.h"

namespace ExplorationStages {

namespace {

using SnapshotChecks::Check, SnapshotChecks::first_error;

// One place, with all its rooms.
struct Journey {
    // The record of this one place, not of the whole outing.
    const Value& entries;
    std::string place;
    Int day = 0;  // of the outing
    // The same place in the record judged before, or nothing. Rooms still shared with it are not
    // judged again.
    const Value& sound;
    // A record without "furthest" is taken to have gone no deeper than its present stage.
    Int deepest = entries.get("furthest", entries["stage"].whole());
};

// Written back, the number must give the same text. "3" passes, while "03" and "3x" both read as 3
// and fail. Rooms are looked up by that plain form, so another spelling would not be found.
bool is_number_to(const Key& key, Int most) {
    const std::string text(key.text());
    const Int number = std::atoll(text.c_str());
    return number >= 1 && number <= most && std::to_string(number) == text;
}

// Wraps the room in two small records, so that the checks for areas and for ground finds serve
// here unchanged.
std::string room_error(const Value& room, const Journey& journey) {
    const Value &cache = room["cache"], &ground = room["ground"];
    if (!room["encounter"].is_flag() || !room["resolved"].is_flag() || !cache.is_dict() ||
        !ground.is_list() || ground.size() > Exploration::MOST_FINDS)
        return "存档分段物资无效。";
    if (!cache["generated_day"].is_whole(1, journey.day)) return "存档分段生成日期无效。";
    const std::string key = AreaCaches::key(journey.place, cache["area"]);
    // The cache is judged as of the day it was made, which may be before the outing. Rules version
    // 1 is needed, or the area check would return at once. There are no "journeys" in it, so the
    // call to validation at its end does not come back here.
    const Dict as_area{{"rules_version", 1}, {"day", cache["generated_day"]}, {"areas", Dict{{key, cache}}}};
    if (std::string error = Exploration::area_cache_validation_error(as_area); !error.empty()) return error;
    // The status "route" lets finds lie there, and tutorial uid 0 needs no list of loot. With no
    // items given, uids are not compared with the bag.
    const Dict as_ground{{"status", "route"}, {"rules_version", 1},         {"day", journey.day},
                         {"pending", ground}, {"first_gun_secured", false}, {"tutorial_uid", 0}};
    return Exploration::loot_validation_error(as_ground, Dict(), Dict());
}

std::string rooms_error(const Value& rooms, const Journey& journey) {
    for (const auto& [number, room] : rooms.dict()) {
        if (!is_number_to(number, journey.deepest) || !room.is_dict()) return "存档分段房间无效。";
        if (room.shares_with(journey.sound["rooms"][number])) continue;
        if (std::string error = room_error(room, journey); !error.empty()) return error;
    }
    return "";
}

constexpr Check<Journey> JOURNEY[] = {
    {[](const Journey& journey) { return journey.entries.is_dict() && supported(journey.place); },
     "存档分段地点无效。"},
    {[](const Journey& journey) {
         const Value& record = journey.entries;
         return record["total"] == count(journey.place) &&
                record["stage"].is_whole(1, count(journey.place)) && record["completed"].is_flag();
     },
     "存档分段进度无效。"},
    {"furthest",
     [](const Value& room, const Journey& journey) {
         // With stage 2 of 5, values from 2 to 5 are valid.
         return room.is_whole(journey.entries["stage"].whole(), journey.entries["total"].whole());
     },
     "存档最深探索段无效。"},
    {"completed",
     [](const Value& completed, const Journey& journey) {
         // Completed requires that the last stage was reached, not that the player stands there
         // now.
         return !completed.flag() || journey.entries["total"] == journey.deepest;
     },
     "存档地点尚未到达尽头。"},
    {[](const Journey& journey) {
         // Since the numbers run from 1 to the deepest stage, there can be no more rooms than
         // that.
         return journey.entries["rooms"].is_dict() && journey.entries["rooms"].size() <= journey.deepest;
     },
     "存档分段地图无效。"},
    {"rooms", rooms_error},
};

}  // namespace

// Judges each journey by itself, then whether the current place agrees with the status of the
// outing. Records without "journeys" pass.
std::string validation(const Value& record, const Value& sound) {
    if (record.has("stage_mode") && !record["stage_mode"].is_flag()) return "存档分段模式无效。";
    if (!record.has("journeys")) return "";
    const Value& journeys = record["journeys"];
    if (!journeys.is_dict() || journeys.size() > ExplorationRegions::areas().size())
        return "存档分段地点无效。";
    for (const auto& [place, entries] : journeys.dict()) {
        const Journey journey{entries, std::string(place.text()), record["day"].whole(),
                              sound["journeys"][place]};
        if (std::string error = first_error<Journey>(JOURNEY, journey); !error.empty()) return error;
    }
    if (!record["stage_mode"].flag()) return "";
    const Value& here = journeys[record["location"]];
    const bool is_out = record["status"] != "home";
    const Value& room = here["rooms"][std::to_string(here["stage"].whole())];
    // At home the current place just needs its journey. On an outing it must also be unfinished
    // and have a room for the present stage.
    if (!here.is_dict() || (is_out && (here["completed"].flag() || !room.is_dict())))
        return "存档当前分段无效。";
    if (!is_out || !record.has("region_context")) return "";
    // The stored room may lag behind the record while the player is in it. So the room is also
    // judged as it would be stored on leaving, unless that makes no difference. The empty last
    // value means that nothing counts as judged before.
    const Value left = as_he_leaves_it(room, record);
    const std::string place = record["location"];
    return left == room ? "" : room_error(left, {here, place, record["day"].whole(), Value()});
}

}  // namespace ExplorationStages
