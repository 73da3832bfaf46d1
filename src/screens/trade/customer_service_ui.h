// What else a customer wants: to come again, to have his special wish laid out, or his own things back.
#pragma once

#include <string>

#include "engine/control.h"

class ShopFront;

class CustomerServiceUi : public Node {
public:
    explicit CustomerServiceUi(ShopFront& front) : Node("CustomerServiceUi"), _front(front) {}

    void customer_entry(Control& parent);     // his buttons, for the customer's card
    void complaint(const std::string& line);  // he says it

    void arrange(const std::string& action);  // "later", "regular", "substitute" or "cancel"
    void select_custom();

    // Equipment that he left here to be repaired, when the shop still did that.
    void return_item(Int uid);
    void cancel_repair();

private:
    ShopFront& _front;
};
