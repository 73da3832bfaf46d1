// Keeping order in the shop: the button on the counter's front, what it offers, and handing a thing over to
// another place without carrying it there.
#pragma once

#include <string>

#include "engine/node.h"

class CounterButton;
class ShopBulkUi;
class ShopFront;

class ShopOrganizing : public Node {
public:
    explicit ShopOrganizing(ShopFront& front);

    void organize_shop();                                            // asks how
    void open_bulk_transfer(const std::string& inventory = "shop");  // many stacks at once
    void open_transfer(Int uid);                                     // one thing

    void refresh();

private:
    void _organize(const std::string& inventory, const std::string& done);

    ShopFront& _front;
    ShopBulkUi& _bulk_ui;
    CounterButton* _button;
};
