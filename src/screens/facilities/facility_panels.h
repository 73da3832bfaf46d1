// The pages of single things: what it is, how it is, and what can be done with it.
#pragma once

#include <string>

#include "base/value.h"
#include "engine/containers.h"

class ShopFront;

class FacilityPanels : public Node {
public:
    explicit FacilityPanels(ShopFront& front) : Node("FacilityPanels"), _front(front) {}

    void open_item(Int uid);             // or its window, if it has an inside
    void request_item_discard(Int uid);  // asks first when it is worth something
    void refresh();                      // the open page tells what has become of its thing

private:
    void _describe(Control& page, const Value& item);
    void _add_actions(Control& page, const Value& item);
    void _toggle_kept(Int uid);
    void _rotate(Int uid);
    void _open_split(Int uid, Int amount);
    void _split(Int uid, Int amount);
    void _ask_before_discard(const Value& item);
    void _discard(Int uid);

    ShopFront& _front;
    Value _shown;  // the thing on the page, as it was told
};
