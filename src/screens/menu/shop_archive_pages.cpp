#include "screens/menu/shop_archive_pages.h"

#include <algorithm>

#include "base/text.h"
#include "engine/label.h"
#include "engine/rule.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/opening_supplies.h"
#include "rules/menu/saved_shops.h"
#include "rules/menu/shop_archive.h"
#include "screens/kit/menu_popup.h"
#include "screens/kit/page_turner.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/turning_row.h"
#include "screens/menu/new_shop_pages.h"
#include "screens/menu/opening_menu.h"
#include "screens/menu/shop_archive_card.h"

namespace {

constexpr Int CARDS = 3;
constexpr float GAP = 10;

// Where the player is among them. Every page hands it on to the next.
struct Archive {
    OpeningMenu& menu;
    PageTurner pages{CARDS};
    std::string notice;  // what came of the last one that was closed
};

struct Chosen {
    std::string prefix;
    Int number;
};

void show_list(Archive archive);
void show_shop(const Archive& archive, const Chosen& shop);
void show_settlement(const Archive& archive, const Chosen& shop, const std::string& error = "");

// For what can't be undone.
TouchActionButton& warning_button(Control& parent, const std::string& caption, const std::string& name,
                                  std::function<void()> action) {
    auto& button = wood_button(parent, caption, name, std::move(action));
    button.style->color = button.style->color_hover = button.style->color_pressed = ShopMenuStyle::WARNING;
    return button;
}

// The list

void show_list(Archive archive) {
    OpeningMenu& menu = archive.menu;
    const std::vector<ShopArchiveEntry> shops = ShopArchive::entries(menu.preferences);
    MenuPopup& popup = menu.open_popup("我的店铺");
    popup.add_text(format_text("%d 家店铺 · 永久补给 %d / %d点", std::ssize(shops), menu.settlements.bonus(),
                               OpeningSupplies::BONUS_CAP),
                   15);
    if (!archive.notice.empty()) popup.add_text(archive.notice, 15).style->color = ShopMenuStyle::GOLD;

    // As high as a full page, so that the buttons below stay where they are.
    auto& cards = popup.body().add<Column>(GAP, "ShopCardSlots");
    cards.set_least_size({0, CARDS * (ShopArchiveCard::HEIGHT + GAP) - GAP});
    for (const ShopArchiveEntry& shop : archive.pages.page_of(shops))
        cards.add<ShopArchiveCard>(
            shop, [archive, chosen = Chosen{shop.prefix, shop.number}] { show_shop(archive, chosen); });
    if (shops.empty()) {
        auto& nothing = cards.add<Label>("这里还没有店铺档案。\n开一家新店，让第一盏灯亮起来。", Font{19});
        nothing.wrap();
        nothing.align = nothing.align_down = Align::center;
        nothing.down = Fit::expand();
    }

    const auto turn = [archive](Int place) mutable {
        archive.pages.turn_to(place);
        show_list(archive);
    };
    TurningRow{{"‹ 上一页", "PreviousShops"},
               {"下一页 ›", "NextShops"},
               archive.pages.place(),
               archive.pages.pages(),
               turn}
        .add_to(popup.footer(), [](Button& way) { FacilityButtonStyle::apply(way); });
    auto& ways = popup.footer().add<Row>(GAP);
    wood_button(ways, "开一家新店", "ArchiveNewShop", [&menu] { NewShopPages::choose_job(menu); }, true);
    wood_button(ways, "返回", "ArchiveBack", [&menu] { menu.close_popup(); });
}

// One of them

bool has_lost_lease(const Value& save) { return save["weekly"]["ended_day"].whole() > 0; }

void show_shop(const Archive& archive, const Chosen& shop) {
    auto back = [archive] { show_list(archive); };
    MenuPopup& popup = archive.menu.open_popup(format_text("店铺 %02d", shop.number), back);
    const Value save = archive.menu.shops.valid_save(shop.prefix).world();
    const bool readable = !save.is_nothing();
    if (readable) {
        popup.add_text(format_text("%s · %s\n现金 %d", OpeningProfiles::name_in(save),
                                   SavedShops::standing(save), save["cash"]),
                       18);
        popup.add_text(has_lost_lease(save) ? "这家店不能再开门了，还可以结算换补给点。"
                                            : "要开始经营这家店铺吗？");
    } else {
        popup.add_text("档案暂时无法读取，无法结算；原文件已保留。");
    }
    Column& choices = popup.footer();
    auto play = [&menu = archive.menu, prefix = shop.prefix] { menu.play(prefix); };
    wood_button(choices, "开始经营", "StartSelectedShop", play, true).set_enabled(readable);
    wood_button(choices, "返回店铺列表", "BackToShops", back);
    choices.add<Rule>();
    warning_button(choices, "结算店铺", "SettleSelectedShop", [archive, shop] {
        show_settlement(archive, shop);
    }).set_enabled(readable);
}

// Closing it

void describe(MenuPopup& popup, const SettlementQuote& quote) {
    popup.add_text(format_text("现金 %d + 全部物品 %d", quote.cash, quote.items), 18, "SettlementAssets");
    popup.add_text(
        format_text("起步资产 −%d · 欠费 −%d\n可换点价值 %d", quote.capital, quote.debt, quote.net), 17,
        "SettlementNet");
    popup.add_text("物品按数量、剩余水量、肉重、品质、耐久与升级估值；店内、背包、车篮、厂库等均计入。", 14);
    popup.add_text("3000 / 8000 / 2万 / 5万 / 10万\n分别获得 1 / 2 / 3 / 4 / 5 点，取最高一档。", 15);
    popup
        .add_text(format_text("本次获得 +%d 永久补给点\n累计 %d → %d 点（上限%d）", quote.earned, quote.bonus,
                              quote.after, OpeningSupplies::BONUS_CAP),
                  19, "SettlementReward")
        .style->color = ShopMenuStyle::GOLD;
    popup.add_text(
        "基础8点保留；永久点每次开店都可用，仅用于普通补给。结算后这家店铺结束经营，不能重复领取。", 15);
    if (quote.legacy) popup.add_text("旧店铺按职业和携带物还原起步资产；测试现金不参与换点。", 14);
    if (quote.bonus == OpeningSupplies::BONUS_CAP)
        popup.add_text("永久点数已满，本次不再增加。", 15);
    else if (quote.after == OpeningSupplies::BONUS_CAP)
        popup.add_text("结算后将达到上限30点。", 15);
}

// What he has paid for and doesn't have yet: it is worth waiting for.
std::string still_to_come(const Value& world) {
    const Value& shop = world["inventories"]["shop"];
    const auto any_has = [&](const KeyView& mark) {
        return std::ranges::any_of(world["items"].dict(),
                                   [&](const auto& entry) { return entry.value["state"].has(mark); });
    };
    std::vector<std::string> names;
    if (!shop["phone_orders"]["orders"].empty()) names.push_back("电话订的货");
    if (!shop["factory"]["orders"].empty()) names.push_back("旧工厂的罐头");
    if (any_has("brew_batch")) names.push_back("在酿的酒");
    if (any_has("incubation")) names.push_back("在孵的蛋");
    if (!shop["visitor_loans"].empty()) names.push_back("借出的钱");
    if (!shop["small_orders"]["rewards"].empty()) names.push_back("没领的谢礼");
    return joined(names, "、");
}

void settle(Archive archive, const Chosen& shop, const SettlementQuote& shown) {
    OpeningMenu& menu = archive.menu;
    const SettlementQuote quote =
        ShopArchive::settle(menu.shops, menu.settlements, menu.preferences, shop.prefix, shown);
    if (!quote.error.empty()) return show_settlement(archive, shop, quote.error);
    archive.notice = format_text("店铺已结算，获得%d永久补给点，现有%d / %d点。", quote.earned, quote.after,
                                 OpeningSupplies::BONUS_CAP);
    menu.home();
    show_list(archive);
}

void show_settlement(const Archive& archive, const Chosen& shop, const std::string& error) {
    OpeningMenu& menu = archive.menu;
    auto back = [archive, shop] { show_shop(archive, shop); };
    MenuPopup& popup = menu.open_popup(format_text("结算店铺 %02d", shop.number), back);
    const SaveSnapshot save = menu.shops.valid_save(shop.prefix);
    const SettlementQuote quote = menu.settlements.quote(shop.prefix, save);
    if (!quote.error.empty()) {
        popup.add_text(quote.error);
        wood_button(popup.footer(), "返回店铺", "CancelShopSettlement", back);
        return;
    }
    describe(popup, quote);
    const Value& world = save.world();
    const bool is_over = has_lost_lease(world);
    if (!world["weekly"]["bills"].empty()) popup.add_text("欠陆掌柜的不用补交，也不从价值里扣。", 15);
    if (const std::string missing = still_to_come(world); !missing.empty())
        popup.add_text(missing + (is_over ? "不计入。" : "不计入，先收到手或退款，再结算。"), 15);
    if (!error.empty())
        popup.add_text(error, 16, "ShopSettlementError").style->color = ShopMenuStyle::WARNING;
    wood_button(popup.footer(), is_over ? "暂不结算" : "继续经营，暂不结算", "CancelShopSettlement", back,
                true)
        .take_focus();
    warning_button(popup.footer(), "确认结算", "ConfirmShopSettlement",
                   [archive, shop, quote] { settle(archive, shop, quote); });
}

}  // namespace

void ShopArchivePages::open(OpeningMenu& menu) { show_list({menu}); }

void ShopArchivePages::offer_new_ledger(OpeningMenu& menu, const std::string& error) {
    MenuPopup& popup = menu.open_popup("重新打开店铺？");
    popup.add_text("结算记录读不出来，所以店铺都进不去，新店也开不了。可以把它放到一边，另记一份：", 18);
    const SettlementLedger left = menu.settlements.what_is_left();
    const std::string closed =
        left.closed.empty() ? "结算过的店铺" : format_text("%d家店铺仍是结算过的，其余", left.closed.size());
    popup.add_text(
        format_text("· 各店铺的存档原样保留，可以继续经营。\n"
                    "· 永久补给点从%d开始。\n"
                    "· %s会回到列表，可以再经营、再结算。\n"
                    "· 读不出来的记录不会删除。",
                    left.bonus, closed));
    if (!error.empty()) popup.add_text(error, 16).style->color = ShopMenuStyle::WARNING;
    wood_button(popup.footer(), "先不动它", "KeepLedger", [&menu] { menu.close_popup(); }, true).take_focus();
    warning_button(popup.footer(), "另记一份，打开店铺", "BeginLedgerAnew", [&menu] {
        const std::string refusal = menu.settlements.begin_anew();
        if (!refusal.empty()) return offer_new_ledger(menu, refusal);
        menu.home();
    });
}
