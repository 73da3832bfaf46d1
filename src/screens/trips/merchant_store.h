// The store of the merchant with whom the player is: the shelf above, and below it his bag or his vehicle, in
// which he lays out what he means to buy. Nothing is his before he pays, and as long as he stays he can give
// back what he bought last.
//
//     panel.open_above<MerchantStore>(panel);
#pragma once

#include <optional>

#include "rules/trips/merchant_plan.h"
#include "rules/trips/merchants.h"
#include "screens/map/location_card.h"
#include "screens/trips/merchant_grid.h"

class ExplorationPanel;
class SmoothScroll;
class TransactionFeedback;

class MerchantStore : public LocationCard, public GridOwner {
public:
    explicit MerchantStore(ExplorationPanel& panel);

    const MapMerchants::Merchant& merchant;
    void leave();
    void refresh();  // the world has changed

    // For its grids: what a drop would come to, and the drop itself. It returns the refusal, or "".
    struct Drop {
        std::string refusal;
        Cell shape{1, 1};
        bool tells_refusal = false;  // he hears it when he lets go
    };
    Drop judge(const Value& payload, bool onto_shelf, Cell cell) const;
    std::string take(const Value& payload, bool onto_shelf, Cell cell);
    List packs_in(Int uid) const;  // of the plan, that went into a thing below

    void entered() override;
    void notice(Notice notice) override;
    void drag_finished(const std::string& error) override;
    Value drag_preview_context() const override { return _revision; }

private:
    // What becomes of what he has planned and not paid.
    static constexpr const char* GIVEN_BACK = "待购货物已退回店铺，没有扣款。";

    void _add_top();
    void _add_fisher();
    void _add_shelf();
    void _add_tabs();
    void _add_storage();
    void _add_footer();
    Button& _add_tab(Row& row, const std::string& caption, const std::string& name,
                     std::function<void()> pressed);

    void _fill_room();
    void _describe_fisher();
    void _show();
    void _show_shelf();
    void _show_storage();
    void _show_reset();
    void _say(const std::string& text) { _notice->set_text(text); }

    std::string _change(MerchantPlan& plan, const Value& payload, bool onto_shelf, Cell cell) const;
    std::string _move_error(Int uid, Cell cell, bool rotated) const;
    void _move(Int uid, Cell cell, bool rotated);

    void _choose(const std::string& kind);
    void _tap(Cell cell);
    void _switch(bool to_vehicle);
    void _begin_plan(List layout);
    void _ask_to_buy();
    void _buy(const Value& quote);
    void _settle();
    void _give_fish();
    void _reset();

    ExplorationPanel& _panel;
    const Int _bag;
    const std::string _vehicle;
    std::optional<MerchantPlan> _plan, _carried;  // the second without anything planned
    GameState _shown;                             // what he carries, as it will be
    std::string _tapped;                          // the kind of thing on the shelf
    Int _revision = 0;                            // of the plan

    Label *_stock = nullptr, *_cash = nullptr, *_friendship = nullptr, *_item = nullptr, *_space = nullptr,
          *_bill = nullptr, *_notice = nullptr, *_about_fisher = nullptr;
    Button *_bag_tab = nullptr, *_reset_button = nullptr, *_vehicle_tab = nullptr, *_buy_button = nullptr,
           *_gift_button = nullptr;
    MerchantShelf* _shelf = nullptr;
    SmoothScroll* _shelf_list = nullptr;
    MerchantGrid* _storage = nullptr;
    TransactionFeedback* _coin = nullptr;
};
