// Outside the shop, over the whole window: the door with the map of the town, the rooms of a place, its
// fights, and the way home. It shows one page at a time, which follows from the outing's record, and holds
// what belongs to all of them: a line that tells what came of the last step, the card above the page, and the
// one road by which anything out there is changed.
//
//     panel.open_preparation();                            // the door
//     panel.dispatch("search_point", point["id"]);         // and the search is seen before its finds
//     LocationCard& card = panel.open_card({.title = "定位"});
//
// Each part does its own work and knows the others through this one.
#pragma once

#include <functional>
#include <string>

#include "base/holds.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "screens/expedition/outing_page.h"
#include "screens/map/location_card.h"
#include "screens/map/map_journey.h"

class DepartureSetup;
class Destinations;
class Exploration;
class FieldEquipment;
class FieldPack;
class FoundThings;
class Main;
class OutingClock;
class OutingSteps;
class PictureView;

class ExplorationPanel : public Control {
public:
    explicit ExplorationPanel(Main& game);

    Main& game;
    const Exploration& outing;  // the living one: nothing here changes it

    void open_preparation();  // the door, with the map of the town
    void close();             // one step homewards: from a place to the question before the way home
    void leave_door();        // he went out and is back already
    void enter_shop(const std::string& told = "");  // he is home again
    Signal<> opened;
    Signal<const std::string&> closed;  // with what there is to tell of the way home, or ""
    Signal<> backpack_wanted;           // he has none, and orders one by telephone

    // While he stands in a place he may look at its room, at the map, at the water where he fishes, or at
    // what he would bring home.
    enum class View { place, map, water, way_home };
    View current_view() const { return _view; }
    void look_at(View view);
    void step_back();  // from what he would bring home
    bool is_at_door() const { return _is_at_door; }

    // Where he stands, as a text that changes when he goes on. Its hint is read once.
    std::string place_key() const;
    std::string read_hint;

    // With what he goes out next. Away from home it is what he has with him.
    Int bag_uid = 0;
    std::string departure_vehicle = "walk";
    void choose_gear(Int bag, const std::string& vehicle);  // also for when the game is opened again
    bool shops_into_vehicle = false;                        // with merchants, or into the bag
    std::string discovered_place;                           // by the radar just now: the map shows it

    OutingSteps& steps;
    OutingClock& clock;          // of what runs: a fight
    Destinations& destinations;  // the cards of places, with "出发"
    DepartureSetup& departure;   // what he takes along, and the last questions before he goes
    FieldEquipment& equipment;   // the cards of things, and repairs on the way
    FoundThings& finds;          // what lies on the ground
    FieldPack& pack;             // what he has with him

    // An action of explore_action, with the way, the walk or the search that belongs to it. `then` hears its
    // refusal, or "". While he watches something, nothing happens.
    using Answer = std::function<void(const std::string& refusal)>;
    void dispatch(const std::string& action, const Value& argument = {}, Answer then = nullptr);
    void request(const std::string& action, const Value& argument, const std::string& question);
    void ask(const std::string& question, std::function<void()> accepted);

    // While he watches something: whoever plays it holds this.
    Holds playing;
    bool is_playing() const { return playing.any(); }

    // What came of his last step stands above the page until the next one. Otherwise the page may advise him.
    void say(const std::string& text);
    const std::string& said() const { return _said; }
    void advise(const std::string& text);

    // The card above the page, one at a time. The page isn't built anew beneath it.
    LocationCard& open_card(const LocationCard::Shape& shape);
    template <std::derived_from<Layer> Card, class... Args>
    Card& open_above(Args&&... args) {
        close_card();
        Card& card = add<Card>(std::forward<Args>(args)...);
        _card = card;
        return card;
    }
    void close_card();
    Layer* card() const { return _card.get(); }
    bool is_covered() const;  // he reads or packs something above the page, or is asked

    // The way across the map, before the trip is made. `arrived` isn't called when it was broken off, or when
    // the world has changed meanwhile.
    void play_map_journey(const MapJourney::Trip& trip, std::function<void()> arrived);
    Routine travel(MapJourney::Trip trip, bool& arrived);

    void explain(const std::string& name, const std::string& title, const std::string& text);
    void show_travel_error(const std::string& reason);
    void show_return_error(const std::string& reason, std::function<void()> retry);

    // Why he can't go out: he has no bag at hand; or whatever else, wherever he wants to go.
    static const char *const NO_BACKPACK, *const STORED_BACKPACK;
    std::string backpack_notice() const;
    std::string departure_notice() const;
    bool can_depart() const;  // as far as the hour and his bag go
    void order_backpack();
    void show_behind(const Picture& place);  // a page that doesn't fill the window says what lies beneath it
    void add_status_button(Row& row);        // how he is, and what he wears

    // For the host, which knows when. Out in the town the panel shows itself.
    void refresh();
    void show_save_warning();  // as the shop does, which he doesn't see: a step or the last save has failed

    bool back() override;
    void notice(Notice notice) override;

private:
    void _build(const OutingPageRow& row);
    void _show_line();
    void _leave_shop();

    bool _is_at_door = false;
    bool _is_outdated = false;  // the page beneath the card
    const OutingPageRow* _row = nullptr;
    View _view = View::place;
    View _way_home_from = View::place;
    std::string _node;  // where the page shows him
    std::string _said, _advice;
    Weak<Layer> _card;
    PictureView* _behind;
    Panel* _frame;
    Panel* _told;  // above the page
    Label* _line;
    Control *_retry, *_unsaved;
    Column* _content;
    OutingPage* _page = nullptr;
};
