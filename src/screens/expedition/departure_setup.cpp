#include "screens/expedition/departure_setup.h"

#include "screens/expedition/exploration_panel.h"

void DepartureSetup::attempt(const std::string& place, bool insured) {
    _panel.dispatch("depart", Dict{{"bag", _panel.bag_uid},
                                   {"place", place},
                                   {"insured", insured},
                                   {"vehicle", _panel.departure_vehicle}});
}
