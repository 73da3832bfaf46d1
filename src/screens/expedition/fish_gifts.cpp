#include "screens/expedition/fish_gifts.h"

#include "base/text.h"
#include "rules/fishing/fish_stats.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/fishing/fishing_station.h"
#include "rules/trade/trading.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/kit/smooth_scroll.h"

static void close(ExplorationPanel& panel) {
    panel.close_card();
    panel.game.refresh();
}

static void give(ExplorationPanel& panel, const Dict& quote) {
    const std::string refusal = panel.game.act("fishing_gift", quote);
    FishGifts::open(panel, refusal.empty() ? format_text("老韩收下了鱼，好感 +%d。", quote["friendship_gain"])
                                           : "未送出：" + refusal);
}

static void ask(ExplorationPanel& panel, const Dict& quote) {
    const Dict bond = FishingBond::record(panel.game.state);
    const bool is_his_wish = FishingBond::is_open(bond) && FishingBond::accepts_fish(bond, quote["item"]);
    ExplorationConfirmation::ask(
        panel,
        {.name = "FishingGiftConfirm",
         .title = "把这条鱼送给老韩？",
         .text =
             format_text("这条鱼价值 %.2f，老韩好感预计 +%d。\n%s", quote["value"], quote["friendship_gain"],
                         is_his_wish ? "他托你找的就是它：等他到店里来买才算数，送了不算。"
                                     : "确认后整条鱼会从背包交给老韩。"),
         .accept = "送给老韩"},
        [&panel, quote] { give(panel, quote); });
}

void FishGifts::open(ExplorationPanel& panel, const std::string& told) {
    constexpr float LEAST_HEIGHT = 500, LEAST_LIST = 140;
    const DayCycle& cycle = panel.game.cycle;
    if (const std::string refusal = FishingStation::gift_access_error(cycle); !refusal.empty())
        return panel.say(refusal);
    Column& rows = panel
                       .open_card({.title = "给老韩送鱼",
                                   .name = "FishingGiftCard",
                                   .height = LEAST_HEIGHT,
                                   .back = [&panel] { close(panel); }})
                       .column();
    LocationCard::text(
        rows, format_text("老韩好感 %d / 100", cycle.trading.relationships.score(FishingStation::CONTACT_ID)),
        18, "GiftFriendship");
    LocationCard::text(
        rows, "按整条鱼的实际价值计算：每20价值增加1点（向上取整），每条最多20点。只使用本次背包中的鱼。",
        15);
    if (!told.empty()) LocationCard::text(rows, told, 16, "FishingGiftNotice");
    auto& list = rows.add<SmoothScroll>("FishingGiftList");
    list.set_least_size({0, LEAST_LIST});
    list.down = Fit::expand();
    auto& all = list.add<Column>(8.f);
    for (const Value& fish : FishingInventory::fish_in_bags(cycle)) {
        const Dict quote = FishingStation::gift_quote(cycle, fish["uid"].whole());
        const std::string caption = format_text(
            "%s · %.3f kg\n价值 %.2f · 预计好感 +%d", FishStats::name(fish["id"]),
            static_cast<double>(fish["weight_g"].whole()) / 1000, quote["value"], quote["friendship_gain"]);
        LocationCard::action(all, caption, format_text("GiftFish%d", fish["uid"]), [&panel, quote] {
            ask(panel, quote);
        }).set_enabled(quote["error"] == "", quote["error"]);
    }
    if (all.children().empty())
        LocationCard::text(all, "随身背包里还没有鱼。先去码头钓一条，收进背包后再来。");
    LocationCard::action(rows, "返回地图", "GiftBackToStation", [&panel] { close(panel); });
}
