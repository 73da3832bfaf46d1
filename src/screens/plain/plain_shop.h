// The shop alone, for whoever can't carry things about: one column with the day's buttons, one grid at a
// time, the chosen thing with all that can be done with it, and a list in place of the counter. Whoever
// changes a rule tries it here in ten seconds.
//
// No rule is written here. What can be done stands in tables (plain_panel.h): the day's in day_buttons.cpp,
// that of a thing in thing_buttons.cpp, that of a facility in facility_buttons.cpp.
#pragma once

#include "screens/day/main.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/plain/plain_panel.h"

class ExplorationPanel;
class PlainCounter;
class RentEnding;
class ShopGrid;
class SmoothScroll;

class PlainShop : public Main {
public:
    explicit PlainShop(SaveStore store);
    PlainShop(SaveStore store, const SaveSnapshot& first_morning);

    // What the player looks into, and what he has chosen there.
    std::string inventory = "shop";
    Int chosen = 0;
    Cell bed = GameState::NO_CELL;  // an empty one, to sow
    Int moving = 0;
    bool turned = false;  // the thing that moves

    void look_into(const std::string& inventory);
    void choose(Int uid);
    void pick_out(Int uid);  // by a button far from what can be done with it
    void begin_move();
    void turn();
    void cancel_move();

    // The grid, or in its place the list of the counter; and above the grid a panel for the shop's plans.
    void serve(bool at_counter);
    bool is_serving() const;
    void open_plans(const PlainPanel* panel);

    PlainCounter& counter() const { return *_counter; }
    ExplorationPanel& outside() const { return *_outside; }  // the town, in place of the column

    // A step that is saved, and what the player reads then: on the day's line, below the things, or on the
    // counter.
    enum class About { day, things, counter };
    struct Words {
        std::string done;
        std::string refused;  // before the reason
        std::string saved = "已保存";
        std::string unsaved;  // on the same line, before the reason
    };
    bool take(About about, const Words& words, const std::function<std::string()>& step);
    // A rule that has no action of its own, on a copy of the shop.
    bool change(About about, const std::string& done, const DayCycle::Operation& rule);
    bool change(const std::string& done, const DayCycle::Operation& rule) {
        return change(About::things, done, rule);
    }
    bool explore(About about, const Words& words, const std::string& action, const Value& argument = {});
    void tell(About about, const std::string& text);

    // Before what can't be undone. With an obstacle the player reads it, and can't agree.
    using Question = ExplorationConfirmation::Question;
    ExplorationConfirmation& ask(Question question, const std::string& obstacle,
                                 std::function<void()> accepted);
    void inform(const std::string& title, const std::string& text);

    void preview_day();
    void show_report();
    void restart();

    // The things on the shop's floor by which the player finds his way: "储物箱 #12" where there are several.
    std::string place_name(const std::string& inventory) const;
    std::string grid_name(const std::string& inventory) const;         // also of his hands and of a vehicle
    List places(std::initializer_list<std::string_view> kinds) const;  // their grids, the oldest first

    bool occupied() const override;
    bool back() override;
    bool may_close() override;
    void first_look(PointerEvent& event) override;

protected:
    bool is_seen() const override;
    void show_world() override;
    void show_save_warning() override;
    void draw(Canvas& canvas) override;

private:
    void _build();
    void _add_things(Column& column);
    void _add_outside();
    void _tap(Cell cell);
    void _put_down(Cell cell);
    void _show_column();
    void _forget_what_is_gone();
    void _show_things();
    void _hint(const std::string& text);
    Label& _line(About about) const;
    Routine _repeat_out_of_sight(Label& line);
    void _show_saved(const std::string& how);
    void _finish_day();

    SmoothScroll* _column;
    Label *_status, *_news, *_saved;
    PlainPanelView *_day, *_tabs, *_plans, *_ways, *_facility, *_thing;
    Column* _things;
    Label *_display, *_location, *_message;
    ShopGrid* _grid;
    PlainCounter* _counter;
    ExplorationPanel* _outside;
    const PlainPanel* _open_plans = nullptr;
    RentEnding* _rent_ending = nullptr;
    std::string _learnt;  // in the step that is being taken
    Panel* _echo;
    Running _echoing;
    Weak<Control> _touched;  // last; it stays where it is when what lies above it grows
};
