// What else a customer wants: to come again, to have his special wish laid out, or his own things back.
#pragma once

#include <string>

#include "base/value.h"

class Control;
class ShopFront;

namespace CustomerServiceUi {

void customer_entry(ShopFront& front, Control& parent);     // his buttons on the customer's card
void news_entry(ShopFront& front, Control& parent);         // the one of them for who has news to sell
void complaint(ShopFront& front, const std::string& line);  // he says it

void arrange(ShopFront& front, const std::string& action);  // "later", "regular", "substitute" or "cancel"
void select_custom(ShopFront& front);

// Equipment that he left here to be repaired, when the shop still did that.
void return_item(ShopFront& front, Int uid);
void cancel_repair(ShopFront& front);

}  // namespace CustomerServiceUi
