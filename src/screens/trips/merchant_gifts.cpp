/*
 * Lets the player give tobacco or drink that he carries to the arms dealer, one piece at a time.
 * The list is built from the game's state, with a previewed quote behind each button; a press asks
 * for confirmation, and the confirmed quote goes to the game as "merchant_gift", after which the
 * list is built again. The card's own button returns to the store and refreshes it, while the back
 * action leaves the store as well.
 */
#include "screens/trips/merchant_gifts.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/carried.h"
#include "rules/trips/merchant_friendship.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/trips/merchant_store.h"
#include "screens/trips/trip_gear.h"

namespace {

constexpr float HEIGHT = 700;
constexpr Size PICTURE{52, 52}, GIVE{108, 56};

class GiftsCard : public LocationCard {
public:
    // The card is added as a child of the store, so the references to the store and its panel hold
    // as long as the card does. The first _show() comes last, because it writes into the head and
    // the list made before it.
    GiftsCard(ExplorationPanel& panel, MerchantStore& store)
        : LocationCard({.title = "给军火商送礼",
                        .name = "MerchantGifts",
                        .height = HEIGHT,
                        .back = [&store] { store.leave(); }}),
          _panel(panel),
          _store(store) {
        TripGear::add_cash(column(), panel.game.state);
        _head = &text(column(), "", 16, "GiftsHead");
        auto& list = column().add<SmoothScroll>("GiftsScroll");
        list.down = Fit::expand();
        _gifts = &list.add<Column>(8.f);
        _notice = &text(column(), "", 15, "GiftsNotice");
        _notice->set_least_size({0, 22});
        // A gift takes something out of the storage and can raise the friendship that goods are
        // locked behind, so the store has to be drawn again. free() comes after that, since the
        // store is reached through this card.
        action(column(), "返回军火商", "BackToArms", [this] {
            _store.refresh();
            free();
        });
        _show();
    }

private:
    void _show() {
        const GameState& state = _panel.game.state;
        const Dict friendship = MapMerchants::friendship(state);
        _head->set_text(format_text("好感 %d / 100 · 今日还能收%d次\n只收烟酒，请提前装进本次背包或载具。",
                                    friendship["score"].whole(),
                                    MapMerchants::MOST_GIFTS - friendship["gifts"].whole()));
        // All rows go, because a gift changes more than its own row: the score and the gifts left
        // today count in every caption and quote.
        _gifts->free_children();
        const std::vector<Value> gifts =
            MapMerchants::possible_gifts(state, _panel.bag_uid, _panel.departure_vehicle);
        for (const Value& gift : gifts) _add(gift, friendship);
        if (gifts.empty()) text(*_gifts, "这次没带可赠送的烟酒。回店装进背包或载具，再来送礼。");
    }

    void _add(const Value& gift, const Value& friendship) {
        const GameState& state = _panel.game.state;
        const Int uid = gift["uid"].whole();
        // Each row is previewed by itself, so one gift can be refused while another is open. The
        // button keeps this quote, and the same one is confirmed and sent.
        const Dict quote =
            MapMerchants::preview_gift(_panel.game.cycle, uid, _panel.bag_uid, _panel.departure_vehicle);
        auto& row = _gifts->add<Row>(8.f);
        row.add<PictureView>(ShopArt::item_texture(gift), PICTURE).down = Fit::center();
        text(row,
             format_text("%s ×%d · 喜欢\n价值%d · 来自%s", ItemCatalog::name_of(gift["kind"]),
                         gift["quantity"].whole(), MapMerchants::gift_value(gift),
                         Carried::inventory_name(state, gift["inventory"])),
             15)
            .fill_row();
        std::string caption = format_text("送1件\n好感+%d", quote["gain"].whole());
        // The limit of the day is tested before the full friendship. When both hold he reads that
        // today is full.
        if (friendship["gifts"].whole() >= MapMerchants::MOST_GIFTS)
            caption = "今日已满\n明天再来";
        else if (friendship["score"].whole() >= MapMerchants::MOST_FRIENDSHIP)
            caption = "好感已满\n不用送礼";
        auto& give = action(row, caption, format_text("GiveGift%d", uid), [this, quote] { _ask(quote); });
        give.wrap();
        give.set_least_size(GIVE);
        give.set_enabled(quote["error"].text().empty(), quote["error"]);
    }

    void _ask(const Value& quote) {
        const Value& gift = quote["item"];
        // Accepting doesn't give at once but hands _give() to later(), so that the rows aren't
        // torn down and rebuilt in the middle of the dialog's own callback.
        ExplorationConfirmation::ask(
            *this,
            {.name = "ConfirmGift",
             .title = "确认送礼",
             .text = format_text("从%s赠送1件%s，增加%d好感。\n今天还可送%d次。",
                                 Carried::inventory_name(_panel.game.state, gift["inventory"]),
                                 ItemCatalog::name_of(gift["kind"]), quote["gain"].whole(),
                                 MapMerchants::MOST_GIFTS - quote["relationship"]["gifts"].whole()),
             .accept = "赠送1件",
             .cancel = "再想想"},
            [this, quote] { later([this, quote] { _give(quote); }); });
    }

    // The gain is told from the quote, because the item itself may be gone after the gift. The
    // list is rebuilt after a refusal as well, as that can mean the state is no longer what the
    // rows show.
    void _give(const Value& quote) {
        const std::string refusal = _panel.game.act("merchant_gift", quote);
        _notice->set_text(refusal.empty() ? format_text("礼物已送出 · 好感增加%d。", quote["gain"].whole())
                                          : refusal);
        _show();
    }

    ExplorationPanel& _panel;
    MerchantStore& _store;
    Label *_head, *_notice;
    Column* _gifts;
};

}  // namespace

void MerchantGifts::open(ExplorationPanel& panel, MerchantStore& store) {
    store.add<GiftsCard>(panel, store);
}
