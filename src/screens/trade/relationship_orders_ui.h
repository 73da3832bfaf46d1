// Whom the shop knows, what they have ordered, and what the town thinks of it.
#pragma once

#include <functional>
#include <string>

#include "base/value.h"
#include "engine/node.h"

class Column;
class ShopFront;

class RelationshipOrdersUi : public Node {
public:
    enum class Page { contacts, orders, reputation };

    explicit RelationshipOrdersUi(ShopFront& front) : Node("RelationshipOrdersUi"), _front(front) {}
    void open(Page page, std::function<void()> back = nullptr);  // to the page that led here

private:
    void _show(Page page, const std::string& message = "");
    void _add_tabs();
    void _add_ways_out(const std::string& message);
    void _explain(Column& page);
    void _show_contacts(Column& page);
    void _show_contact(Column& page, const std::string& contact);
    void _show_reputation(Column& page);
    void _show_order(Column& page);
    void _show_wanted(Column& card, const Value& order);
    void _show_visits(Column& page);
    std::string _delivery_error() const;
    void _deliver_order(const Value& expected);

    ShopFront& _front;
    Page _page = Page::orders;
    std::function<void()> _back;
    bool _explains = false;  // how it all works, until the player has read enough
};
