// What all pages about a single thing share: how they stand in the popup, and the buttons at their foot.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/containers.h"

class ShopFront;

struct ThingAction {
    std::string caption, name;
    std::function<void()> work;
    bool possible = true;
    std::string why_not = "";  // when it isn't
    bool is_first = false;     // what the thing is there for stands above what hands do with anything
    std::string hint = "";     // when it is
};

namespace ThingPage {

// A tap on the thing brings the page back to the middle. `show` builds it anew whenever something in the shop
// has changed; when the thing is gone, the page closes.
using Show = std::function<void(ShopFront& front, Int uid)>;
Column& open(ShopFront& front, Int uid, const std::string& caption, const Show& show, float width = 340);

// For a page behind that of the thing: a button at its foot, and the key for it, lead back.
void lead_back(ShopFront& front, const std::string& caption, std::function<void()> back);

// To the counter, kept, handed over, split, turned and thrown away; with the thing's own actions.
void add_actions(ShopFront& front, const Value& item, std::vector<ThingAction> own);

}  // namespace ThingPage
