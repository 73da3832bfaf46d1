/*
 * Keeps a record of each room of a place and moves the player between them. load_room makes a room
 * on the first visit and copies it into the outing's own record, where play changes it; sync
 * copies it back under the current stage. So sync has to run before the stage changes or stored
 * rooms are judged, as enter and finish_return do. next and revisit check route, stamina and time
 * before they call enter. The last functions edit finds on the ground after an outing and give an
 * older outing its first room.
 */
#include "rules/expedition/exploration_stages.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/expedition/area_caches.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_regions.h"
#include "rules/expedition/survival.h"

namespace ExplorationStages {

namespace {

Edit journey_of(Exploration& exploration) {
    return exploration.record.edit("journeys")[exploration.current_place()];
}

// Rooms are stored under their number as text, so that of the current room is made from the stage.
std::string number_of(const Value& journey) { return std::to_string(journey["stage"].whole()); }

// Rooms count from 1 and the areas of the walk from 0, hence the number less one. Both seeds hold
// only place and number, so the day doesn't change the encounter roll; only the chance that it is
// compared with may differ.
Dict new_room(const Exploration& exploration, Int number) {
    const std::string place = exploration.current_place();
    const Dict area = ExplorationRegions::room(place, number - 1);
    Dict cache =
        AreaCaches::fresh(exploration, area, text_hash(format_text("stage_v1:%s:%d", place, number)));
    cache.set("generated_day", exploration.state.day);
    Random chance(text_hash(format_text("stage_encounter:%s:%d", place, number)));
    const bool encounter = chance.real() < exploration.encounter_chance();
    return {{"cache", cache}, {"ground", List()}, {"encounter", encounter}, {"resolved", false}};
}

// The player walks into another room of the place.
void enter(Exploration& exploration, Int room, const Way& way, bool is_new) {
    // This must come first: sync writes to the room that `stage` names, and after the change below
    // it would put the old room's finds into the new one.
    sync(exploration);
    const Edit journey = journey_of(exploration);
    // Going back to an earlier room must not lower the furthest one.
    journey["furthest"] = std::max(furthest(journey), room);
    journey["stage"] = room;
    exploration.survival.stamina -= way.stamina;
    exploration.state.minute += way.minutes;

    Dict& record = exploration.record;
    const std::string& node = ExplorationLocations::place(exploration.current_place()).route;
    record.set("path", List{"street", node});
    for (const KeyView& list :
         {KeyView("cleared"), KeyView("encounters"), KeyView("searched"), KeyView("pending")})
        record.set(list, List());
    record.set("battle", Dict());
    record.erase("point_search");
    record.erase("searched_points");
    // The mark is true only while arrive runs, and only for a new room; it is taken back at once
    // so that nothing later sees it.
    record.set("talent_travel_paid", is_new);
    exploration.arrive(node);
    record.set("talent_travel_paid", false);
}

// Every find on the ground of every room becomes what `change` makes of it; nothing takes it away. Rooms in
// which nothing changes stay the same records.
template <class Change>
void change_grounds(Exploration& exploration, Change change) {
    const Value journeys = exploration.record["journeys"];
    for (const auto& [place, journey] : journeys.dict()) {
        for (const auto& [number, room] : journey["rooms"].dict()) {
            List ground;
            for (const Value& find : room["ground"].list())
                if (const Value changed = change(find); !changed.is_nothing()) ground.push(changed);
            // Writing only on a difference keeps untouched rooms as the same records, which
            // validation may then take as they are.
            if (ground != room["ground"])
                exploration.record.edit("journeys")[place]["rooms"][number]["ground"] = ground;
        }
    }
}

}  // namespace

Int count(const std::string& place) { return ExplorationLocations::place(place).rooms; }
bool supported(const std::string& place) { return count(place) > 0; }

bool current(const Exploration& exploration) {
    return exploration.record["stage_mode"].flag() && supported(exploration.current_place());
}

Value journal(const Exploration& exploration, const std::string& place) {
    return exploration.record["journeys"][place];
}

Int stage(const Exploration& exploration) {
    return journal(exploration, exploration.current_place()).get("stage", 1);
}

Value room(const Exploration& exploration) {
    const Value journey = journal(exploration, exploration.current_place());
    return journey["rooms"][number_of(journey)];
}

// Once there is a journey, its own mark decides. Progress won't do, because load_room sets it to
// 100 as soon as the last room is entered, with everything in it still unsearched.
bool finished(const Exploration& exploration, const std::string& place) {
    const Value journey = journal(exploration, place);
    return journey.is_dict() ? journey["completed"].flag() : exploration.progress_of(place) >= 100;
}

// A journey from ensure has no `furthest` yet, so the stage and the stored room numbers count as
// well: stage 2 with rooms 1 to 3 gives 3. The keys are read as numbers because as text "10" would
// come before "9".
Int furthest(const Value& journey) {
    Int deepest = journey.get("furthest", journey["stage"].whole());
    for (const auto& [number, room] : journey["rooms"].dict())
        deepest = std::max<Int>(deepest, std::atoll(std::string(number.text()).c_str()));
    return deepest;
}

RoomStatus room_status(const Value& room) {
    return {.unsearched = AreaCaches::unsearched(room["cache"]),
            .units = Exploration::units_of(room["ground"])};
}

// Looks at the outing's own record and not at the stored room, so it is right even before a sync.
bool searched(const Exploration& exploration) {
    const Dict& record = exploration.record;
    return current(exploration) && room(exploration).is_dict() &&
           AreaCaches::unsearched(record["areas"][record["region_context"]["key"]]) == 0;
}

// Judges the stored rooms, so the current one must have been synced. Finds on the ground and
// encounters don't count here; unfinished_rooms looks at those.
bool all_searched(const Exploration& exploration) {
    const Value journey = journal(exploration, exploration.current_place());
    return journey.is_dict() && furthest(journey) == journey["total"].whole() &&
           std::ranges::all_of(journey["rooms"].dict(),
                               [](const auto& room) { return room_status(room.value).unsearched == 0; });
}

// A room is unfinished while its encounter is unresolved, a point is unsearched or a find lies on
// the ground. Numbers without a record are passed over: someone who began at room 3 through older
// progress never had rooms 1 and 2.
std::vector<Int> unfinished_rooms(const Exploration& exploration) {
    std::vector<Int> unfinished;
    const Value journey = journal(exploration, exploration.current_place());
    for (Int number = 1; number <= furthest(journey); ++number) {
        const Value& room = journey["rooms"][std::to_string(number)];
        const RoomStatus status = room_status(room);
        if (room.is_dict() && (!room["resolved"].flag() || status.unsearched > 0 || status.units > 0))
            unfinished.push_back(number);
    }
    return unfinished;
}

// A room without a record costs a flat 60 minutes and 20 stamina. Known rooms cost by distance,
// and going back shortens the way home: from room 4 to a known room 2 takes 20 minutes and 4
// stamina, and `farther` is -20.
Way way_to(const Exploration& exploration, Int room) {
    constexpr Int NEW_MINUTES = 60, NEW_STAMINA = 20, KNOWN_MINUTES = 10, KNOWN_STAMINA = 2;
    const Value journey = journal(exploration, exploration.current_place());
    const Int deeper = room - journey["stage"].whole(), rooms = std::abs(deeper);
    const Int farther = MINUTES_BACK * deeper;
    if (!journey["rooms"].has(std::to_string(room))) return {NEW_MINUTES, NEW_STAMINA, farther};
    return {KNOWN_MINUTES * rooms, KNOWN_STAMINA * rooms, farther};
}

// Does nothing when the journey exists, so it can be called before every use. The place must have
// at least one room, or the bounds of the clamp below would be crossed.
void ensure(Exploration& exploration, const std::string& place) {
    Dict& record = exploration.record;
    if (!record.has("journeys")) record.set("journeys", Dict());
    if (record["journeys"].has(place)) return;
    // Whoever knows the place from before there were rooms goes on where he was.
    const Int known = exploration.progress_of(place), total = count(place);
    // Rounds up to the room that the progress has reached: 50 percent of 5 rooms gives 349 / 100,
    // room 3. No progress gives 0, which the clamp lifts to 1.
    const Int stage = std::clamp<Int>((known * total + 99) / 100, 1, total);
    record.edit("journeys")[place] =
        Dict{{"stage", stage}, {"total", total}, {"completed", known >= 100}, {"rooms", Dict()}};
}

// Lays the current room out in the outing's record, with its cache as the only area and its ground
// as the pending finds. What was there before is overwritten, so it must have been synced.
void load_room(Exploration& exploration) {
    const std::string place = exploration.current_place();
    ensure(exploration, place);
    const Edit journey = journey_of(exploration);
    const std::string number = number_of(journey);
    // A room is made only once; later visits find it as it was left.
    if (!journey["rooms"].has(number))
        journey["rooms"][number] = new_room(exploration, journey["stage"].whole());

    const Value here = journey["rooms"][number];
    const Value& cache = here["cache"];
    const std::string key = AreaCaches::key(place, cache["area"]);
    Dict& record = exploration.record;
    record.set("areas", Dict{{key, cache}});
    record.set("region_context", Dict{{"key", key}, {"area", cache["area"]}, {"hint", cache["hint"]}});
    record.set("pending", here["ground"]);
    // Whole percent of rooms reached, not searched: room 1 of 3 gives 33, and the last gives 100.
    record.edit("progress")[place] = furthest(journey) * 100 / journey["total"].whole();
}

// Finds with no quantity left are dropped from the ground. The encounter is resolved once the
// outing is back on the route; in any other status the mark stays as it was, so leaving a fight
// doesn't clear the room.
Value as_he_leaves_it(Value room, const Value& outing) {
    List ground;
    for (const Value& find : outing["pending"].list())
        if (find["quantity"].whole() > 0) ground.push(find);
    room.set("cache", outing["areas"][outing["region_context"]["key"]]);
    room.set("ground", ground);
    if (outing["status"] == "route") room.set("resolved", true);
    return room;
}

void sync(Exploration& exploration) {
    const Dict& record = exploration.record;
    if (!current(exploration) || !exploration.active() || !record.has("region_context")) return;
    // After ensure the journey has no rooms yet, and then there is nothing to put back.
    if (!room(exploration).is_dict()) return;
    const Value kept = as_he_leaves_it(room(exploration), record);
    if (kept == room(exploration)) return;  // the same record as before needs no second look
    const Edit journey = journey_of(exploration);
    journey["rooms"][number_of(journey)] = kept;
}

// Going deeper is asked for by naming the node where the player already stands. A refusal comes
// back as text and an empty text means that he went.
std::string next(Exploration& exploration, const std::string& destination) {
    if (destination != exploration.current_node()) return "请选择继续深入。";
    if (!exploration.is_on_route()) return "请先结束战斗。";
    const Value journey = journal(exploration, exploration.current_place());
    const Int room = journey["stage"].whole() + 1;
    if (room > journey["total"].whole()) return "前方已无可探索区域，请搜完并处理物资后回家。";

    // Asked before enter, while a missing record still shows that the room is new.
    const bool is_new = !journey["rooms"].has(std::to_string(room));
    const Way way = way_to(exploration, room);
    if (exploration.survival.stamina < way.stamina) return "体力不足，只能回家。";
    // The way home grows by 10 minutes with the next room, so a new one needs time for 70 and not
    // just 60.
    if (!exploration.has_time_for(way.minutes + way.farther)) return "夜深了，该返程休息了。";
    enter(exploration, room, way, is_new);
    return "";
}

// Only rooms with a record can be chosen, deeper ones too. From room 4 back to 2 the time asked
// for is 0, as the 20 minutes of walking are spared on the way home.
std::string revisit(Exploration& exploration, Int target) {
    if (!current(exploration) || !exploration.is_on_route()) return "请先结束战斗，再返回已探索区域。";
    const Value journey = journal(exploration, exploration.current_place());
    const Int here = journey["stage"].whole();
    if (target == here || !journey["rooms"].has(std::to_string(target))) return "请选择其他已经到达的区域。";

    const Way way = way_to(exploration, target);
    if (exploration.survival.stamina < way.stamina) return "体力不足，请先补给或回家。";
    if (!exploration.has_time_for(way.minutes + way.farther)) return "时间不足，请先回家休息。";
    enter(exploration, target, way, false);
    return "";
}

// The sync comes first so that both checks see the room he is leaving. Any outcome but "returned"
// leaves `completed` as it was.
void finish_return(Exploration& exploration, const std::string& outcome) {
    sync(exploration);
    if (outcome == "returned" && current(exploration) && all_searched(exploration) &&
        unfinished_rooms(exploration).empty())
        journey_of(exploration)["completed"] = true;
}

void clear_loot_marks(Exploration& exploration) {
    change_grounds(exploration, [](Value find) -> Value {
        if (!find["state"].has("loot_day") && !find["state"].has("loaded_loot")) return find;
        find.edit("state").erase("loot_day");
        find.edit("state").erase("loaded_loot");
        return find;
    });
}

// `items` is asked by uid. A find that is in it gives nothing back to change_grounds, which takes
// it off the ground; the others stay as they are.
List take_from_grounds(Exploration& exploration, const Value& items) {
    List taken;
    change_grounds(exploration, [&](const Value& find) -> Value {
        if (!items.has(find["returned_uid"])) return find;
        taken.push(find["returned_uid"]);
        return {};
    });
    return taken;
}

// Turns the one area of an older outing into the current room of a new journey. It runs once,
// since afterwards there are journeys, and skips a place fully explored whose outing is over.
void migrate(Exploration& exploration) {
    Dict& record = exploration.record;
    const std::string place = exploration.current_place();
    if (record.has("journeys") || !supported(place) || !record.has("region_context")) return;
    if (!exploration.active() && exploration.progress_of(place) >= 100) return;
    const Value& key = record["region_context"]["key"];
    Value cache = record["areas"][key];
    if (!cache.is_dict()) return;

    ensure(exploration, place);
    cache.set("generated_day", record["day"]);
    const bool is_fighting = record["status"] == "combat";
    const Edit journey = journey_of(exploration);
    // ensure marks a place at 100 percent as completed, but an outing still under way there has
    // yet to finish its room.
    journey["completed"] = false;
    journey["rooms"][number_of(journey)] = Dict{{"cache", cache},
                                                {"ground", record["pending"]},
                                                {"encounter", is_fighting},
                                                {"resolved", !is_fighting}};
    record.set("stage_mode", true);
    record.set("areas", Dict{{key, cache}});
    // Progress now goes by whole rooms: 50 percent of 5 rooms became room 3, so it is set to 60.
    record.edit("progress")[place] = journey["stage"].whole() * 100 / journey["total"].whole();
}

}  // namespace ExplorationStages
