/*
 * Plays a trip as a short film over the map. The constructor works out how long it lasts from the
 * distance and the vehicle, builds the texts, the map and the bar, and shows the first picture
 * itself. After that each call of play sets the route, the figures and the bar from one share
 * between 0 and 1. The day is held as const and only read, so the figures are reckoned afresh from
 * it each time.
 */
#include "screens/map/map_journey.h"

#include "base/text.h"
#include "engine/scene.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/survival.h"
#include "rules/trips/field_context.h"
#include "rules/trips/vehicles.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/touch_action_button.h"
#include "screens/map/location_card.h"

// About 7 seconds for a way of length 1. Sites lie between 0 and 1, so a way of 0.5 takes about
// 3.5 seconds on foot.
static constexpr double SECONDS_ON_FOOT = 1536.0 / 220;  // across the whole map

// The factor multiplies time, not speed: 0.5 halves the film. A vehicle that isn't found counts as
// 1, the pace on foot.
static double seconds_for(const MapJourney::Trip& trip) {
    const Vehicles::Definition* vehicle = Vehicles::find(trip.vehicle);
    const double pace = vehicle ? vehicle->time_factor : 1;
    const MapRoutes::Route way{ExplorationMap::site_for(trip.from), ExplorationMap::site_for(trip.to)};
    return static_cast<double>(MapRoutes::length(way)) * SECONDS_ON_FOOT * pace;
}

static std::string title_of(const std::string& site) {
    if (site == "shop") return "小卖部";
    const std::string name = Sites::name(Sites::of_pin(site));
    return name.empty() ? "目的地" : name;
}

MapJourney::MapJourney(const DayCycle& cycle, const Trip& trip)
    : Interlude("MapJourney", seconds_for(trip)), _cycle(cycle), _trip(trip) {
    const bool goes_home = trip.to == "shop";
    auto& layer = add<Layer>(45);
    layer.touch = Touch::stop;
    auto& frame = layer.add<Panel>(FieldUiStyle::panel());
    frame.fill();
    auto& column = frame.add<Column>(8.f);
    LocationCard::text(column, "前往 · " + title_of(trip.to), 20);
    const std::string arrival =
        trip.minutes == 0
            ? ""
            : format_text(" · 预计%s%s", cycle.state.time_text(cycle.state.minute + trip.minutes),
                          goes_home ? "返店" : "抵达");
    LocationCard::text(column, Vehicles::name_of(cycle.state, trip.vehicle) + arrival, 15);
    _resources = &LocationCard::text(column, "", 15, "JourneyResources");
    _map = &column.add<ExplorationMap>();
    _map->setup(cycle);
    _map->select(trip.to);
    _route = {_map->place_of(trip.from), _map->place_of(trip.to)};
    LocationCard::text(
        column,
        format_text("%s → %s · %s", title_of(trip.from), title_of(trip.to), goes_home ? "返程中" : "赶路中"),
        16);
    _progress = &column.add<ProgressBar>();
    _progress->style->thickness = 8.f;
    auto& skip = column.add<TouchActionButton>("跳过动画", "SkipJourney");
    FieldUiStyle::button(skip);
    skip.set_least_size({0, 48});
    on_later(skip.pressed, [this] { this->skip(); });
    // Must stay last, since play writes through _map, _resources and _progress, which are plain
    // pointers until set above.
    play(0, 0);
}

void MapJourney::play(double seconds, double share) {
    // Cuts off fractions: of 45 minutes, half the way shows 22.
    auto paid = [&](Int whole) { return static_cast<Int>(static_cast<double>(whole) * share); };
    _map->set_journey(_route, share, seconds);
    _resources->set_text(format_text("%s · 体力 %d",
                                     _cycle.state.time_text(_cycle.state.minute + paid(_trip.minutes)),
                                     _cycle.survival().stamina - paid(_trip.stamina)));
    _progress->set_value(share);
}
