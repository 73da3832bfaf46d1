// Which items lie in which inventory, in the order of the item table. That order decides which crate is
// filled first, so it is kept exactly.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "base/value.h"

class ItemPlaces {
public:
    void rebuild(const Value& items);
    void add(Int uid, const std::string& inventory);  // a new item, last in the table
    void remove(Int uid, const std::string& inventory);
    void move(Int uid, const std::string& from, const std::string& to);

    std::vector<Int> in(const std::string& inventory) const;
    Int count(const std::string& inventory) const;

private:
    struct Place {
        Int arrival, uid;
    };
    std::unordered_map<std::string, std::vector<Place>> _inventories;
    Int _next_arrival = 0;
};
