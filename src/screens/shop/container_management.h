// What can be done with a box or a bench as a whole: a number on its lid, tidying it, bringing in what is
// needed, upgrading it.
#pragma once

#include <functional>
#include <string>

#include "base/numbers.h"

class ShopFront;
class TextField;

namespace ContainerManagement {

bool is_managed(const std::string& inventory_kind);
void open_inventory(ShopFront& front, const std::string& inventory);

// For a facility whose own page or window comes first, and its grid only behind this.
struct Workplace {
    bool can_quick_add = false;
    std::function<void()> quick_add;  // none while nothing could be put in
    std::function<void()> leave;      // before its grid opens
    std::function<void()> back;       // none for a window, which still stands behind the page
};
void open_facility(ShopFront& front, Int uid, const Workplace& from);

// A key of the small keyboard beside the label's field: a digit, "backspace" or "clear".
void number_key(TextField& field, const std::string& key);

}  // namespace ContainerManagement
