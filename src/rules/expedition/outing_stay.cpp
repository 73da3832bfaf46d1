// An outing as a way of being out.
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/survival.h"
#include "rules/hunting/hunting.h"
#include "rules/trips/stays.h"
#include "rules/trips/travel.h"
#include "rules/trips/way.h"

namespace {

std::optional<Point> site(const std::string& place) {
    const Point* at = place == "shop" ? nullptr : ExplorationGeography::site(place);
    return at ? std::optional(*at) : std::nullopt;
}

std::string music(const Exploration& outing) {
    if (outing.record["status"] == "combat") return "battle";
    return outing.current_place() == Hunting::PLACE_ID ? "hunting" : "explore";
}

std::optional<FieldContext> now(const Exploration& outing) {
    if (!outing.active()) return std::nullopt;
    const Value& transport = outing.record["transport"];
    const std::string place = outing.current_place();
    return FieldContext{
        .site = "explore_" + (place.empty() ? Vehicles::NEAREST : place),
        .bag = outing.record["bag"].whole(),
        .vehicle = outing.vehicle(),
        .fuel_credit = transport.get("fuel_credit", Ways::return_share(transport["fuel"].whole())),
        .return_minutes = outing.return_minutes(),
        .obstacle = outing.travel_error(),
        .music = music(outing)};
}

// Whatever else he can't do out there says so itself.
std::string refusal(const Exploration& /*outing*/, const std::string& step) {
    if (step == "prepare_loadout") return "现在不能整理出发行装。";
    return step == "depart_loadout" ? "现在不能整理出发清单。" : "";
}

constexpr Stay::Answer ANSWERS[] = {{"industry", "请先结束当前探索。"}};

std::vector<Sites::Pin> pins(const Exploration& outing) {
    std::vector<Sites::Pin> all;
    for (const std::string& place : outing.known_places()) all.push_back({place});
    all.push_back({"shop"});
    return all;
}

void wait(Exploration& outing) {
    if (!outing.active() || outing.is_waiting()) return;
    outing.survival.health = outing.player_health();
    outing.record.set("paused", true);
}

}  // namespace

constinit const Stay OUTING_STAY{
    .prefix = "explore_",
    .site = site,
    .name = [](const std::string& place) { return ExplorationLocations::place(place).name; },
    .now = now,
    .pins = pins,
    .leave = wait,
    .refusal = refusal,
    .answers = ANSWERS};
