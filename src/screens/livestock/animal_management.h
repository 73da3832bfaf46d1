// The care of one herd, in a window that stays open while food is carried to it: its feeder, the bins for
// what it leaves, and the young that found no place.
#pragma once

#include "screens/facilities/device_card.h"
#include "screens/shop/shop_window.h"

class TouchActionButton;

class AnimalManagement : public ShopWindow {
public:
    static void open(ShopFront& front, Int home);  // a cage or a coop
    static void feed(ShopFront& front, Int home);  // what waits in its feeder

    AnimalManagement(ShopFront& front, Int home);
    void refresh() override;

private:
    void _add_bins(Control& cards);
    void _add_actions(Control& column);

    DeviceCard *_feeder, *_eggs = nullptr, *_manure;
    Label* _tonight;
    TouchActionButton* _waiting;
};
