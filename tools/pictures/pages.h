#pragma once
#include <map>
#include <string>

#include "picture.h"

// The few large pictures that the game loads, with all pictures packed onto them.
class Pages {
public:
    struct Spot {
        int page = 0;
        Box box;
    };

    // Packs in an order of its own, so that the pages come out the same whoever asks.
    explicit Pages(const std::map<std::string, Picture>& pictures);

    const Spot& spot(const std::string& name) const { return _spots.at(name); }
    // Writes page-0.png and so on.
    void write(const std::string& folder) const;

private:
    std::map<std::string, Spot> _spots;
    std::vector<Picture> _pages;
};
