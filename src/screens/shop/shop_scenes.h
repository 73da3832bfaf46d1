// What plays in the doorway: the shutter goes up and down, customers come and go. While a scene plays,
// nothing else can be done.
#pragma once

#include <string>

#include "engine/node.h"

class ShopFront;
class ShopStage;

class ShopScenes : public Node {
public:
    static inline double hold_seconds = 0.85;  // of the lever; the player's choice

    explicit ShopScenes(ShopFront& front);

    void toggle_shop();        // the lever, held long enough
    void ring_counter_bell();  // the next one, please
    void sleep_now();
    void protect_rest_after_close();  // the tap that closed a window over the shutter isn't for the bed
    bool rest_blocked() const;
    void drop_lever();
    void finish_departure(const std::string& customer);  // he has walked out, and has said why

private:
    ShopFront& _front;
};
