// The bag around a fight: it is only looked at and tapped, for a weapon finds its own way into a hand.
#pragma once

#include <string>
#include <vector>

#include "screens/kit/illustrated_grid.h"

class CombatInventoryGrid : public IllustratedGrid {
public:
    using IllustratedGrid::IllustratedGrid;

    // A hand fights with it, though it found no room to be drawn from the bag.
    struct Held {
        Int uid;
        const char* hand;
        bool is_ready;
        bool operator==(const Held&) const = default;
    };
    void mark(std::vector<Held> held);

protected:
    void draw_above(Canvas& canvas) override;

private:
    std::vector<Held> _held;
};
