// What the fisherman has brought along for the player: once he has been heard out it lies on the counter, and
// his rod is shown first.
#pragma once

#include <string>

#include "engine/node.h"

class ShopFront;

class FishingBondUi : public Node {
public:
    explicit FishingBondUi(ShopFront& front) : Node("FishingBondUI"), _front(front) {}
    void refresh();

private:
    void _show_rod(const std::string& customer);
    void _lay_down(const std::string& gift, const std::string& customer);

    ShopFront& _front;
    bool _is_showing = false;
    Running _waits;  // the disk has refused: not again at once
};
