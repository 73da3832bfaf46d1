// A view in which one model stands as large as fits. A finger turns it: across around its height, up and down
// to look from above and below.
#pragma once

#include "engine/models.h"
#include "engine/world_view.h"
#include "screens/fishing/rod.h"
#include "screens/fishing/species_motion.h"
#include "screens/hunting/vital_surface.h"

class Turntable : public WorldView {
public:
    explicit Turntable(std::string name = "Turntable");

    void show(const std::string& key);
    Figure* figure() const { return _figure; }  // null when there is no such model
    const std::string& shown_key() const { return _key; }

    void turn_to(float yaw, float pitch);  // in degrees; 0, 0: from the side, its head to the right
    void move_to(double seconds, std::size_t clip = 0);  // as it moves by itself
    void show_organs();                                  // brain and heart, through its skin
    void look_closer(float share);                       // only so much of its height, from below

    void pointer(PointerEvent& event) override;
    void notice(Notice notice) override;

private:
    void _place();
    void _place_organs();

    std::string _key;
    Figure* _figure = nullptr;
    SpeciesBinding _fish;  // if it is one
    std::optional<Rod> _rod;
    std::optional<VitalSurface> _vitals;  // while its organs are shown
    std::vector<Figure*> _organs;
    Bounds _around;  // at rest
    float _yaw = 0, _pitch = 0;
};
