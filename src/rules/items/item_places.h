// Which items lie in which inventory, in the order of the item table. That order decides which crate is
// filled first, so it is kept exactly. Copies are free, like those of any record.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class ItemPlaces {
public:
    void rebuild(const Value& items);
    void follow(const Value& before, const Value& now);  // from the table that it was made for to another one
    void add(Int uid, const std::string& inventory);     // a new item, last in the table
    void remove(Int uid, const std::string& inventory);
    void move(Int uid, const std::string& from, const std::string& to, const Value& items);

    const std::vector<Value>& in(const std::string& inventory) const {
        return _inventories[inventory].list();
    }

private:
    Dict _inventories;  // id to uids
};
