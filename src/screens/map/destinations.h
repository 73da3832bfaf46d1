// The card of a place, which opens when the player picks it on the map: what the way costs, what may wait
// there, and "出发". It is a picture of that moment: picked again, it is a new one.
#pragma once

#include <map>
#include <string>

#include "engine/containers.h"

class Button;
class ExplorationPanel;
class LocationCard;

class Destinations : public Node {
public:
    explicit Destinations(ExplorationPanel& panel) : Node("Destinations"), _panel(panel) {}

    void select(const std::string& pin);  // of the map; "shop" leads home

    // Whether he wants his equipment insured for the way to a place. Other equipment asks anew.
    std::map<std::string, bool> insurance_choices;

private:
    struct Trip {
        Int there = 0, back = 0;  // minutes
        Int stamina = 0;
        Int fuel = 0, missing_fuel = 0;
        std::string vehicle;
    };
    struct Card;
    static const Card CARDS[];
    Trip _quote(const std::string& place) const;
    void _open_place(const std::string& place);
    void _open_station(const std::string& place);
    void _open_woods();

    void _describe(Column& rows, const std::string& place, const Trip& trip) const;
    void _add_progress(Column& rows, const std::string& place) const;
    void _add_resources(Column& rows, const std::string& place) const;
    Button& _add_insurance(Column& rows, const std::string& place);
    void _add_departure(Column& rows, const std::string& place, const Trip& trip);
    void _add_remedy(Column& rows);
    void _add_hiding(Column& rows, const std::string& place);
    std::string _worries(const std::string& place, const Trip& trip) const;
    std::string _readiness(const std::string& place, const Trip& trip) const;
    std::string _refusal(const std::string& place, bool insured = false) const;

    ExplorationPanel& _panel;
};
