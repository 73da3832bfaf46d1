/*
 * Carries goods on and off the counter and checks what lies there, what the basket holds and which
 * hint is shown. The player's own items go through the sale tray, while the customer's offers
 * travel as drag payloads through a drop plan, a drop and a confirmation. Both end in the one
 * basket of the trading object, so goods laid out for sale block a purchase, and a pending
 * purchase blocks quick selling. The fixture judges mostly by what is on screen, and lets a moment
 * pass before it looks at the piles.
 */
#include <map>

#include "base/text.h"
#include "counter/open_shop.h"
#include "engine/label.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/bought_goods.h"
#include "rules/trade/trading.h"
#include "screens/art/shop_art.h"
#include "screens/trade/counter_goods_piece.h"
#include "screens/trade/counter_sale_tray.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_exchange_ui.h"
#include "screens/trade/customer_trade_ui.h"

namespace {

constexpr const char* GONE = "这件货物已不在柜台上。";
constexpr const char* SELLS_FIRST = "柜台还有待售商品，请先确认出售或取消，再购买。";

struct Counter : OpenShop {
    CounterTrade& counter() { return front().counter; }
    CounterSaleTray& tray() { return front().sale_tray; }
    std::string toast() { return front().canvas.find_below<Label>("ShopHint")->text(); }
    Int first(const std::string& kind) { return game->state.first_of(kind); }

    // Lifts the demand to 99 in these categories, so that a test about places on the tray isn't
    // decided by what the customer happens to want.
    void want_everything() {
        for (std::string_view category : {"food", "water", "weapon", "household", "material", "tobacco"})
            trading().edit_customer()["demand"][category] = 99;
    }
    // What lies there, from left to right: "meal 2 at 120, water 1 at 25".
    std::string piles() {
        wait(0.1);
        // Keyed by the middle of each piece, so the map itself sorts them from left to right,
        // whatever their order among the children.
        std::map<float, std::string> found;
        for (const Control* shown : tray().shown_children()) {
            auto* piece = dynamic_cast<const CounterGoodsPiece*>(shown);
            const float middle = shown->rect().center().x;
            if (piece && shown->visible())
                found[middle] = format_text("%s %d at %d", piece->payload["kind"], piece->units(), middle);
        }
        std::vector<std::string> texts;
        for (const auto& [middle, text] : found) texts.push_back(text);
        return joined(texts, ", ");
    }
    // Drops the first piece of that kind which the tray would accept, and stops there. If none
    // fits, nothing moves, and the next look at piles() shows it.
    void move_pile(const std::string& kind, float to) {
        for (Control* shown : tray().shown_children()) {
            auto* piece = dynamic_cast<CounterGoodsPiece*>(shown);
            if (piece->payload["kind"] != kind || !tray().can_drop({}, piece->payload)) continue;
            return tray().drop({to, 30}, piece->payload);
        }
    }

    // The extra entries are set last and so replace the usual ones: a "customer" among them makes
    // the payload look as if it came from somebody else.
    Dict carried(const std::string& offer, const Dict& more = {}) {
        Dict payload{{"type", "customer_offer"}, {"id", offer}, {"customer", trading().customer_id()}};
        for (const auto& [key, value] : more.dict()) payload.set(key, value);
        return payload;
    }
    std::string refusal(const Dict& payload) {
        return counter().offer_drop_plan(payload, "shop", {7, 6}).error;
    }
};

}  // namespace

TEST_F(Counter, GoodsOfOneSortLieOnOnePileThatKeepsItsPlace) {
    want_everything();
    const Int meal = first("meal");
    tray().stage(meal, {120, 0});
    // The opening stock has a second stack of meals under the next uid. Dropped at 250, it still
    // joins the pile at 120, because the place belongs to the sort and not to the stack.
    tray().stage(meal + 1, {250, 0});
    EXPECT_EQ(piles(), "meal 2 at 120");
    tray().stage(first("water"), {130, 0});  // where something lies
    EXPECT_EQ(piles(), "water 1 at 25, meal 2 at 120");

    move_pile("water", 110);
    EXPECT_EQ(piles(), "meal 2 at 25, water 1 at 120");
    // A place far beyond the edge is pulled back to the last one that fits, here 269.
    move_pile("water", 1000);
    EXPECT_EQ(piles(), "meal 2 at 25, water 1 at 269");
    trading().remove_one(meal);  // its first stack is taken back
    EXPECT_EQ(piles(), "meal 1 at 25, water 1 at 269");

    trading().next_customer();
    EXPECT_EQ(piles(), "");
}

TEST_F(Counter, HasRoomForSixSorts) {
    want_everything();
    for (const char* kind : {"rice", "soap", "scrap", "wood"})
        game->state.add_item(kind, "shop", game->state.first_space(kind, "shop"));
    const Int meal = first("meal");
    for (Int uid : {meal, first("water"), first("biscuit"), first("cigarette"), first("rice"), first("soap")})
        tray().stage(uid);
    EXPECT_EQ(trading().basket.size(), 6) << toast();
    tray().stage(first("scrap"));
    EXPECT_EQ(toast(), "柜台已满。先成交，或点击物品取回一件。");
    // Room is counted in sorts, not in basket entries: a seventh sort is refused, but a second
    // stack of meals joins its pile and makes the seventh entry.
    tray().stage(meal + 1);
    EXPECT_EQ(trading().basket.size(), 7);
}

TEST_F(Counter, WhatIsCarriedOffItIsStillThere) {
    // The first row is a payload that is accepted, shown by an empty refusal. The others each have
    // one thing that doesn't match the present customer, his offers, their places on the table or
    // the basket.
    const struct {
        const char* what;
        Dict payload;
        const char* refusal;
    } cases[] = {
        {"an offer", carried("raw_water", {{"table_slot", 2}}), ""},
        {"of somebody who has left", carried("raw_water", {{"customer", "1_9"}}), GONE},
        {"that nobody made", carried("gold"), GONE},
        {"from another's place", carried("raw_water", {{"table_slot", 0}}), GONE},
        {"with a basket of before", carried("feed", {{"basket", Dict{{"feed", 2}}}}), GONE},
    };
    for (const auto& [what, payload, expected] : cases) EXPECT_EQ(refusal(payload), expected) << what;
    // The feed itself is still on offer, so the refusal now comes from the meal that waits to be
    // sold.
    tray().stage(first("meal"));
    EXPECT_EQ(refusal(carried("feed")), SELLS_FIRST);
}

TEST_F(Counter, TakesNothingInToBeMended) {
    const Dict knife{{"type", "customer_repair"}, {"kind", "small_knife"}};
    game->state.add_item("repair_bench", "shop", {7, 5});
    wait(0.1);  // he says hello
    counter().drop_offer(knife, "shop", {5, 6});
    EXPECT_EQ(trading().customer()["social"]["speech"][0], StorageRules::CUSTOMERS_OWN);
    counter().drop_offer(knife, "shop", {7, 5});
    EXPECT_EQ(toast(), "维修委托已取消。");
}

TEST_F(Counter, TheCellIsForTheOfferThatWasCarriedThere) {
    trading().edit_customer()["offers"].push(
        Dict{{"id", "rat"}, {"kind", "rat"}, {"quantity", 1}, {"price", 5}, {"state", Dict{{"age", 30}}}});
    const Dict rat = carried("rat");
    // The shape is taken from the plan before anything is bought, and the item that arrives must
    // cover just as many cells.
    const Cell shape = counter().offer_drop_plan(rat, "shop", {5, 6}).shape;
    counter().drop_offer(rat, "shop", {5, 6});
    counter().confirm_trade();
    const Int bought = game->state.item_at("shop", {5, 6});
    EXPECT_EQ(ItemCatalog::item_footprint(game->state.item(bought)), shape) << toast();

    counter().drop_offer(carried("feed"), "shop", {7, 6});
    // The cell {7, 6} was chosen for the feed. With the feed gone from the basket, the scrap
    // bought in its stead must find another place, and item_at gives 0 for the cell left empty.
    trading().remove_one("feed");
    trading().add_to_basket("scrap");
    counter().confirm_trade();
    EXPECT_NE(first("scrap"), 0) << toast();
    EXPECT_EQ(game->state.item_at("shop", {7, 6}), 0);
}

// Bought for cash or for other goods.
TEST_F(Counter, AnimalsKeepTheLooksThatTheyAreOfferedWith) {
    trading().edit_customer()["contact"] = "laozhou";
    want_everything();
    List offers;
    for (const char* id : {"rat_female", "rat_male", "chicken_male"}) {
        // Takes as many characters as stand before the underscore: for "rat_female" that is 3,
        // which leaves "rat".
        const std::string kind(id, std::string_view(id).find('_'));
        // A quantity of 2 is enough for both rounds below, one animal for cash and one by
        // exchange.
        offers.push(
            Dict{{"id", id}, {"kind", kind}, {"quantity", 2}, {"price", 5}, {"state", Dict{{"age", 9}}}});
    }
    trading().edit_customer()["offers"] = offers;
    for (const Value& offer : offers.list()) {
        for (const bool for_cash : {true, false}) {
            // Worked out while the offer still stands, as the looks to compare the bought animal
            // with.
            const Value shown = BoughtGoods::as_item(trading().customer(), trading().offer(offer["id"]));
            const Int before = game->state.next_uid;
            if (for_cash) {
                counter().drop_offer(carried(offer["id"]), "shop", {7, 6});
                counter().confirm_trade();
            } else {
                CustomerExchangeUi::start(front());
                front().popup.find_below<Button>("ExchangeTake")->press();
                page<CustomerExchangeUi>("CustomerExchangeUi").change(offer["id"], 1);
                page<CustomerExchangeUi>("CustomerExchangeUi").commit(false);
            }
            // The newest item has the uid before next_uid. If that was 40 and something was
            // bought, it is now 41 and the item is 40; if nothing was bought, this gives 39 and
            // the assertion stops the test.
            const Int bought = game->state.next_uid - 1;
            ASSERT_GE(bought, before) << toast();
            EXPECT_EQ(ShopArt::item_kind(game->state.item(bought)), ShopArt::item_kind(shown));
            // Clears the animal away again, so that the next one can be dropped on the same cell.
            game->state.erase_item(bought);
        }
    }
}

TEST_F(Counter, TheInvoiceMakesWayForWhatIsCarriedOutOfIt) {
    trading().set_mode("buy");
    // Stands in for a drag out of the invoice: the popup gets the payload as if a finger had
    // lifted it, and must then hide so that the shop can be reached.
    auto carry = [&] {
        counter().open_transaction();
        front().popup.start_drag(carried("feed"));
        counter().begin_offer_drag();
        EXPECT_FALSE(front().popup.visible());
    };
    auto let_go = [&] {
        touch(released, {470, 10});
        wait(0.1);
        return front().popup.visible();
    };
    carry();
    EXPECT_TRUE(let_go());
    carry();
    // Closing during the drag is final, so the release that follows must not bring the invoice
    // back.
    front().close_popup();
    EXPECT_FALSE(let_go());
}

TEST_F(Counter, TappingSellsAsLongAsTheCustomerStandsThere) {
    trading().set_mode("buy");
    trading().add_to_basket("feed");
    counter().toggle_quick_sale();
    EXPECT_EQ(toast(), "先完成或取消柜台上的收购。");
    trading().clear_basket();
    counter().toggle_quick_sale();
    EXPECT_TRUE(counter().quick_sale_cell("shop", {6, 0}));
    EXPECT_EQ(trading().basket.size(), 1);
    // Quick selling was switched on for the customer who leaves here, so a tap on goods must do
    // nothing for the next one.
    trading().next_customer();
    wait(0.1);
    EXPECT_FALSE(counter().quick_sale_cell("shop", {7, 0}));
}

TEST_F(Counter, ForgetsWhatWasPutWithOthers) {
    want_everything();
    const Int pack = first("cigarette");
    // Copies the state of the first pack, so that the two are alike and can be merged.
    const Int other = game->state.add_item("cigarette", "shop", {2, 8}, 1, game->state.item(pack)["state"]);
    tray().stage(pack);
    EXPECT_EQ(piles(), "cigarette 1 at 25");
    // The basket knows the pack by its uid, so after the merge neither the basket nor the tray may
    // still show it.
    EXPECT_EQ(game->state.merge_items(pack, other), "");
    EXPECT_EQ(piles(), "");
    EXPECT_TRUE(trading().basket.empty());
}
