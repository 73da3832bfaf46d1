// The two grids of a merchant's store: the shelf with what he offers, and the bag or vehicle below it, where
// what the player means to buy lies already, faded. Neither changes anything: the store judges each drop and
// carries it out.
#pragma once

#include "screens/kit/illustrated_grid.h"

class MerchantStore;

class MerchantGrid : public IllustratedGrid {
public:
    MerchantGrid(MerchantStore& store, std::string name) : IllustratedGrid(std::move(name)), _store(store) {}

    // What is carried is one of these, with its kind, its rotation and the merchant; and what is only planned
    // with the places of its packs in the plan.
    static constexpr const char *OFFER = "merchant_offer", *PLANNED = "merchant_pending",
                                *OWNED = "merchant_owned";
    Value drag_payload(Point from) override;

protected:
    Judgement judge(Cell pointed, const Value& payload) const override;
    std::string carry_out(Cell pointed, const Value& payload) override;
    void dress(ItemSprite& sprite) const override;

    MerchantStore& _store;
};

// What is locked or sold out lies there faded, can't be lifted, and says why when it is tapped.
class MerchantShelf : public MerchantGrid {
public:
    using MerchantGrid::MerchantGrid;

    struct Offer {
        std::string kind;
        Int price = 0, packs = 0;  // that are left
        Int friendship = 0;        // that he asks for and the player lacks; 0: he sells it to him
    };
    void show_goods(const std::vector<Offer>& goods, const GameState& shop, int least_rows);
    std::string kind_at(Cell cell) const;

    Value drag_payload(Point from) override;
    void touch_press(Point window) override;
    bool can_touch_drag() const override { return _is_on_offer(item_at(_touched)); }

protected:
    void dress(ItemSprite& sprite) const override;

private:
    void _lay_out(const std::vector<Offer>& goods, const GameState& shop);
    bool _is_on_offer(Int uid) const;

    GameState _shelf;  // a pack of each
    Cell _touched = GameState::NO_CELL;
};
