// Getting ready to go out: which bag and vehicle, what he holds and wears, loaded guns and supplies. All of
// it is arranged on a draft, which its owner carries out in the shop once it is `accepted`.
#pragma once

#include <string>

#include "rules/expedition/departure_loadout.h"
#include "screens/map/location_card.h"

class FieldModal;
class SmoothScroll;

class LocationLoadout : public LocationCard {
public:
    LocationLoadout(const GameState& shop, Int bag, const std::string& vehicle,
                    const FieldContext& here = {});

    Signal<> accepted;  // `closed`: nothing comes of it
    const DepartureLoadout& draft() const { return _draft; }
    const std::string& vehicle() const { return _vehicle; }

    void say(const std::string& text);  // what came of the last step

private:
    void _add_travel();
    void _add_equipment();
    void _add_footer();

    void _refresh();
    void _show_hand(Int hand);
    void _show_armor();
    void _choose_rod();
    void _show_things();
    bool _is_listed(const Value& item) const;

    std::string _perform(const Value& operation, const std::string& success);
    void _open_supplies();
    void _open_detail(Int uid);
    void _describe(FieldModal& card, const Value& item) const;
    void _add_wearing(FieldModal& card, const Value& item);
    void _open_empty(const std::string& title);
    std::string _source_of(const Value& item) const;

    DepartureLoadout _draft;
    std::string _vehicle;

    Row* _hands = nullptr;
    Column* _armor = nullptr;
    Button* _rod = nullptr;
    SmoothScroll* _list = nullptr;
    Grid* _things = nullptr;
    Label *_nothing = nullptr, *_notice = nullptr;
};
