// Every kind of thing there is, five on a page of the handbook, by categories. Each category stays open where
// the player has leafed to.
#pragma once

#include <map>
#include <string>

#include "engine/node.h"
#include "screens/kit/page_turner.h"

class ShopFront;

class ItemCodex : public Node {
public:
    explicit ItemCodex(ShopFront& front);

    static inline bool gives_samples = false;  // of things that are still drafts, to the makers of the game

    void open();  // all things, from the first page on

private:
    void _show();
    void _choose_category();
    void _show_kind(const std::string& kind);
    void _add_sample(const std::string& kind);

    ShopFront& _front;
    std::string _category;
    std::map<std::string, PageTurner> _turners;  // by category
};
