// Whom the shop knows, what they have ordered, and what the town thinks of it.
#pragma once

#include <string>

#include "engine/node.h"

class ShopFront;

class RelationshipOrdersUi : public Node {
public:
    explicit RelationshipOrdersUi(ShopFront& front) : Node("RelationshipOrdersUi"), _front(front) {}
    // "contacts", "orders" or "reputation"; opened from the "phone" or the "book", to which it leads back.
    void open(const std::string& page = "orders", const std::string& source = "", const std::string& message = "");

private:
    ShopFront& _front;
};
