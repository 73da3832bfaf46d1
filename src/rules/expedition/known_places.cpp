// What the player knows of the town, and how he learns of more.
#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/survival.h"
#include "rules/hunting/hunting.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trips/field_context.h"

const Content::Once<Exploration::Places> Exploration::INITIAL_PLACES([] {
    return ExplorationLocations::places_known("start");
});
// The places that can be learned of later. unlock_place accepts no others, and radar draws from
// them.
const Content::Once<Exploration::Places> Exploration::INTEL_PLACES([] {
    return ExplorationLocations::places_known("hearsay");
});

namespace {

constexpr const char *STATION = "fishing_station", *SHALLOWS = "reed_shallows", *BAY = "sunken_bay";

// Those that the fisherman tells of, once his commission is done.
bool is_at_the_estuary(const std::string& place) { return is_one_of(place, {SHALLOWS, BAY}); }

// Keeps the order in which places were first added.
void add_once(Exploration::Places& places, const std::string& place) {
    if (std::ranges::find(places, place) == places.end()) places.push_back(place);
}

}  // namespace

// Hidden and finished places are left out. The fixed places come after that filter, so neither
// "deleted" nor a finished journey removes them. The two at the estuary depend on the commission
// alone, even if the record lists them as known.
Exploration::Places Exploration::known_places() const {
    Places places;
    for (const std::string& place : record["known"].list()) {
        if (!record["deleted"].contains(place) && !is_at_the_estuary(place) &&
            !ExplorationStages::finished(*this, place))
            places.push_back(place);
    }
    add_once(places, STATION);
    add_once(places, Hunting::PLACE_ID);
    if (state.inventories["shop"]["fishing_bond"]["completed_day"].whole() > 0) {
        // No test for duplicates is needed, as the loop above has skipped both.
        places.emplace_back(SHALLOWS);
        places.emplace_back(BAY);
    }
    return places;
}

// A hidden place counts as learned already. It comes back through restore_place, not through new
// intelligence.
bool Exploration::may_learn_of(const std::string& place) const {
    return !record["known"].contains(place) && !record["deleted"].contains(place);
}

std::string Exploration::unlock_place(const std::string& place) {
    if (std::ranges::find(*INTEL_PLACES, place) == INTEL_PLACES->end()) return "这份情报无效。";
    if (!may_learn_of(place)) return "这个地点的情报已经获得过了。";
    record.edit("known").push(place);
    return "";
}

void Exploration::remember_trade() {
    // The result is ignored on purpose of the call: once the place is known or hidden, a repeated
    // call changes nothing.
    if (OpeningProfiles::identity(state) == "scavenger") unlock_place("scrapyard");
}

std::string Exploration::radar(const std::string& phase) {
    constexpr Int MINUTES = 120, STAMINA = 20;
    if (!field_context(*this).is_home() || phase != "morning") return "先回店歇一歇，再探测周边吧。";
    if (survival.stamina < STAMINA) return "体力不够了，休息后再探测吧。";
    // A start exactly 120 minutes before midnight is still allowed.
    if (state.minute + MINUTES > GameState::MIDNIGHT) return "今天太晚了，明天再探测吧。";
    Places candidates = *INTEL_PLACES;
    std::erase_if(candidates, [&](const std::string& place) { return !may_learn_of(place); });
    // Checked before the draw, which needs at least one candidate, and before anything is spent.
    if (candidates.empty()) return "周边的地点都已经找到啦。";

    // Day, minute and known places fix the draw, so repeating it from the same state finds the
    // same place.
    Random chance(
        text_hash(format_text("radar:%d:%d:%s", state.day, state.minute, to_text(record["known"]))));
    const auto drawn = static_cast<std::size_t>(chance.index(std::ssize(candidates)));
    // This cannot be refused, because the candidates are from INTEL_PLACES and have passed
    // may_learn_of.
    unlock_place(candidates[drawn]);
    _spend(MINUTES, STAMINA);
    return "";
}

std::string Exploration::delete_place(const std::string& place) {
    if (is_at_the_estuary(place)) return "这是老韩告知的入海口钓点，不能删除。";
    if (place == Hunting::PLACE_ID) return "林缘猎场是常驻地点，不能删除。";
    if (place == STATION) return "湖湾渔站是常驻服务地点，不能删除。";
    if (!field_context(*this).is_home()) return "请先回到店铺。";
    // Going by the visible places refuses those already hidden or finished, and so keeps "deleted"
    // free of duplicates.
    const Places known = known_places();
    if (std::ranges::find(known, place) == known.end()) return "找不到这个地点。";
    // The place also stays in "known"; known_places leaves it out because of this entry.
    record.edit("deleted").push(place);
    return "";
}

Exploration::Places Exploration::hidden_places() const {
    Places hidden;
    for (const std::string& place : record["deleted"].list()) {
        const ExplorationLocations::Place& row = ExplorationLocations::place(place);
        // Ids that the tables do not have are dropped, and so are places with a service, which
        // therefore cannot be restored.
        if (!row.id.empty() && row.service.empty()) add_once(hidden, place);
    }
    return hidden;
}

std::string Exploration::restore_place(const std::string& place) {
    if (!field_context(*this).is_home()) return "先回店后再恢复地点。";
    const Places hidden = hidden_places();
    if (std::ranges::find(hidden, place) == hidden.end()) return "这个地点没有被隐藏。";
    // The list is built anew without the place, which removes it even if it was entered twice.
    List still_hidden;
    for (const Value& other : record["deleted"].list())
        if (other != place) still_hidden.push(other);
    record.set("deleted", still_hidden);
    // Without this, a place that was hidden but not listed as known would stay invisible after
    // being restored.
    if (!record["known"].contains(place)) record.edit("known").push(place);
    return "";
}

Int Exploration::progress_of(const std::string& place) const {
    constexpr Int A_NODE = 5;  // in records from when every stretch of the street was noted
    const Value& progress = record["progress"][place];
    // A list counts 5 for each entry, up to 100: 7 entries give 35, and 25 still give 100. Newer
    // records hold the number itself.
    return progress.is_list() ? std::min<Int>(100, A_NODE * progress.size()) : progress.whole();
}

// Describes the place for the player before he sets out. The entrance is the room of the stage he
// has reached, where he would go on, and not necessarily the first room.
Dict Exploration::departure_search_status(const std::string& place) const {
    const ExplorationLocations::Place& row = ExplorationLocations::place(place);
    Dict status{
        {"text", ""},    {"entrance_searched", false}, {"entrance_partial", false}, {"all_searched", false},
        {"searched", 0}, {"total", row.rooms}};
    // A place without rooms has no journey to report, and keeps the blank values.
    if (row.rooms == 0) return status;

    const Value journey = ExplorationStages::journal(*this, place);
    const Int stage = journey["stage"].whole();
    const Value& entrance = journey["rooms"][std::to_string(stage)];
    const Int unsearched = ExplorationStages::room_status(entrance).unsearched;
    // A room that does not exist yet must not pass as searched, hence the test for a dict.
    const bool is_searched = entrance.is_dict() && unsearched == 0;
    status.set("entrance_searched", is_searched);
    // With 4 points, 1 to 3 unsearched count as partial; 4 mean untouched and 0 mean searched.
    status.set("entrance_partial", unsearched > 0 && unsearched < entrance["cache"]["remaining"].size());
    status.set("searched", std::ranges::count_if(journey["rooms"].dict(), [](const auto& room) {
                   return ExplorationStages::room_status(room.value).unsearched == 0;
               }));
    // Asked of ExplorationStages and not derived from the count above: searched rooms may still
    // have things lying in them.
    status.set("all_searched", ExplorationStages::finished(*this, place));

    std::string text =
        journey.empty() ? "尚未进入。\n离开后可接续，已搜物资不刷新。" : "返回仍在原地图，已搜物资不刷新。";
    if (is_searched && stage < row.rooms) text += "\n当前区域已搜完，可继续深入。";
    if (stage == row.rooms) text += "\n还有物资待处理，可返回继续搜索。";
    // A finished place gets its own text, whatever was put together above.
    status.set("text", status["all_searched"].flag() ? "该地点已探索完成。" : text);
    return status;
}
