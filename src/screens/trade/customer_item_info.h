// About a thing that isn't the player's yet: what a customer offers, at the counter or for a swap. It lies
// above everything in the shop until it is read.
#pragma once

#include <string>

#include "engine/containers.h"
#include "engine/scene.h"

class ShopFront;

class CustomerItemInfo : public Layer {
public:
    // `context` is what the caller has to say about it, such as its price.
    static void open(ShopFront& front, const Value& item, const std::string& context);

    CustomerItemInfo(ShopFront& front, const Value& item, const std::string& context);
    bool back() override;
    void pointer(PointerEvent& event) override;

protected:
    void draw(Canvas& canvas) override;
};
