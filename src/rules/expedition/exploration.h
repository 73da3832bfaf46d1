// Going out into the town: the way to a place, who waits there, searching it, what is carried home, and the
// way back. All that is known of the town and of the outing lies in one record, which is saved.
//
// An outing lasts from the door to the door, and may lead from place to place. Most places are walked through
// room by room: ExplorationStages keeps them as they were left.
//
//     std::string refusal = exploration.depart(bag, "morning", "homes");
//     exploration.search_point(exploration.search_points()[0]["id"]);   // its finds lie on the ground then
//     exploration.collect(0);                                           // the first of them, into the bag
//     exploration.return_home();
//
// Whatever is refused may be half done: actions work on a copy of the shop. Quotes, points and places only
// read; screens ask them of the living shop.
#pragma once

#include <string>
#include <vector>

#include "base/content.h"
#include "base/value.h"
#include "rules/items/game_state.h"

class Survival;
struct FieldContext;

class Exploration {
public:
    Exploration(GameState& shop, Survival& player) : record(empty_record()), state(shop), survival(player) {}

    Dict record;
    static Dict empty_record();

    // What the player knows of the town.
    using Places = std::vector<std::string>;
    static const Content::Once<Places> INITIAL_PLACES, INTEL_PLACES;  // from the start; by hearsay
    Places known_places() const;                                      // on his map
    Places hidden_places() const;                                     // taken off it
    bool may_learn_of(const std::string& place) const;                // neither known nor hidden
    std::string unlock_place(const std::string& place);
    void remember_trade();  // a scavenger has known his scrapyard for years
    std::string delete_place(const std::string& place);
    std::string restore_place(const std::string& place);
    std::string radar(const std::string& phase);
    Int progress_of(const std::string& place) const;  // in percent

    // What there is still to do in a place: text, entrance_searched, entrance_partial, all_searched and,
    // counted in rooms, searched and total.
    Dict departure_search_status(const std::string& place) const;

    // Where he is. The status is "home", "route" or, while somebody bars his way, "combat".
    bool active() const { return record["status"] != "home"; }
    bool is_on_route() const { return record["status"] == "route"; }
    bool is_waiting() const {
        return record["paused"].flag();
    }  // he is elsewhere: with a merchant, or on the road
    std::string current_place() const { return place_of(record); }  // the last one, when he is at home
    static std::string place_of(const Value& outing);
    std::string vehicle() const { return vehicle_of(record); }  // that he took, or "walk"
    static std::string vehicle_of(const Value& outing);
    std::string current_node() const;  // on the old street
    List choices() const;              // the ways on: {id, name, kind, ...}
    std::string bag_grid() const { return state.inner_id(record["bag"].whole()); }

    // Setting out, from the shop or from where he is. The phase is the shop's. No place stands for the old
    // street. A quote is {vehicle, place, walking, travel, fuel, available, error, stamina}, and more when it
    // leads on from another place.
    static constexpr Int LAST_DEPARTURE = 22 * 60;
    static constexpr const char* ONLY_BEFORE_OPENING = "营业后不能再外出，休息后明天出发。";
    Dict departure_trip(Int bag, const std::string& place, const std::string& vehicle) const;
    std::string departure_error(Int bag, const std::string& phase, const std::string& place = "",
                                bool insured = false, const std::string& vehicle = "walk") const;
    std::string travel_error() const;  // why he can't leave this place yet
    std::string depart(Int bag, const std::string& phase, const std::string& place = "", bool insured = false,
                       const std::string& vehicle = "walk");

    // On the way: deeper into the place, and home again.
    std::string advance(const std::string& destination);
    void arrive(const std::string& node);
    void meet(Dict battle);    // somebody: a new fight, which begins when he is ready
    Int danger_level() const;  // 1 to 5
    Int danger_for(const std::string& place, Int minute) const;
    double encounter_chance() const;
    Int return_minutes() const;
    Int minutes_inside(const std::string& place) const;  // back from the room in which he would begin there
    bool has_time_for(Int minutes) const;                // and for the way home, before midnight
    std::string return_home();
    void finish_return(const std::string& outcome, Int minutes = -1);  // "returned", "withdrawn", "defeated"
    void settle_return_loot(const std::string& outcome);               // finds become goods like any other
    void end(const Dict& result);        // he is home, and what he had left there is gone
    std::string cost_of_defeat() const;  // of the last outing, or ""

    // Searching. A point is {id, name, category, position, searched, cost_minutes, cost_stamina, ...}.
    Dict area_info() const;
    List search_points() const;
    std::string search_point(const std::string& id);
    std::string search_location();  // all that is left

    // What lies on the ground, by its place in the list of finds, and the bag. A find that was taken leaves
    // its place empty, so the others don't move.
    static constexpr Int MOST_FINDS = 96;
    Int units_on_ground() const { return units_of(record["pending"]); }
    static Int units_of(const Value& finds);
    std::string collect(Int find, Cell destination = GameState::NO_CELL);
    std::string transfer_search(const Value& drag);  // {source, target, index or uid, cell}
    std::string rotate_find(Int find);
    std::string rotate_carried(Int uid);
    std::string discard_loot(Int uid);
    std::string abandon_loot();
    std::vector<std::string> carried_grids() const;  // of the bag and the vehicle

    // A fight, as Combat knows it, and medicine in it or after it.
    std::string battle_action(const std::string& action, const Value& argument = {});
    std::string use_medicine(Int uid);

    // Saved records: the first fault, or "". `sound` is an earlier record without one, or nothing: rooms that
    // are still the same need no second look.
    static std::string validation_error(const Value& outing, Int day, const Value& items,
                                        const std::string& phase);
    static std::string battle_validation_error(const Value& outing, const Value& items);
    static std::string return_validation_error(const Value& outing, const Value& items, Int next_uid);
    static std::string area_cache_validation_error(const Value& outing, const Value& sound = {});
    static std::string loot_validation_error(const Value& outing, const Value& items,
                                             const Value& marked);  // of the items, those that may be finds

    // For the modules of the rules.
    GameState& state;
    Survival& survival;
    bool has_five_levels() const { return record["rules_version"] == 1; }  // records of today have
    Int player_health() const;                                             // as the last fight left him
    void lay_on_ground(const Value& finds);

private:
    Dict _onward_trip(const FieldContext& here, Int bag, const std::string& place,
                      const std::string& vehicle) const;
    void _insure(Int bag, bool on_the_way);
    void _reach(const std::string& place, const Dict& areas_of_today);
    bool _meets_somebody(const std::string& node);
    void _begin_fight(const std::string& node);
    void _spend(Int minutes, Int stamina);
    const Value& _area_cache() const;
    void _prepare_pool();
    std::string _take_back(Int find, Cell destination);
    std::string _lay_down(Int uid, Cell cell);
    bool _top_up(Int find, const Value& properties, Cell destination);
    std::string _take(Int find, const Value& properties, Cell destination);
    std::string _fight(class Combat& fight, const std::string& action, const Value& argument);
    void _win();
};
