// "状态" out in the town and at the door: how the player is, what he wears and holds, and all that he has
// with him to change it.
//
//     OutingStatus::open(game, bag, vehicle, [&] { refresh(); });
#pragma once

#include <functional>
#include <string>

#include "screens/kit/field_modal.h"
#include "screens/kit/smooth_scroll.h"

class Main;

class OutingStatus : public FieldModal {
public:
    // The bag and the vehicle count at the door; on the way they are those of the outing. Nothing opens while
    // the shop is being saved, and no second one.
    static void open(Main& game, Int bag = 0, const std::string& vehicle = "walk",
                     std::function<void()> closed = nullptr);

    OutingStatus(Main& game, Int bag, std::string vehicle);
    void refresh();

private:
    enum class Tab { status, equipment };
    void _turn_to(Tab tab);
    void _show_luggage(Column& page) const;
    void _show_rod(Column& page);
    void _show_hands(Column& page);
    void _show_choices(Column& page);
    void _add_actions(Control& row, const Value& item);
    void _add_action(Control& row, const std::string& caption, const std::string& name, bool possible,
                     const char* kind, Int uid, Int slot);
    void _change(const char* kind, Int uid, Int slot);
    void _act(const char* action, const Value& argument, const char* done);

    Main& _game;
    Int _bag;
    std::string _vehicle, _notice;
    Tab _tab = Tab::status;
    Int _slot = 0;
    Row* _tabs;
    SmoothScroll* _list;
    Column* _page;
};
