// Whom the shop knows, what they have ordered, and what the town thinks of it: three pages behind one row of
// tabs.
#pragma once

#include <functional>

class ShopFront;

namespace RelationshipOrdersUi {

enum class Page { contacts, orders, reputation };

void open(ShopFront& front, Page page, std::function<void()> back = nullptr);  // to the page that led here

}  // namespace RelationshipOrdersUi
