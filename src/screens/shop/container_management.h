// What can be done with a box as a whole: a number on its lid, tidying it, bringing in what lies on the
// floor.
#pragma once

#include <string>

class ShopFront;
class TextField;

namespace ContainerManagement {

bool is_managed(const std::string& inventory_kind);
void open_inventory(ShopFront& front, const std::string& inventory);

// A key of the small keyboard beside the label's field: a digit, "backspace" or "clear".
void number_key(TextField& field, const std::string& key);

}  // namespace ContainerManagement
