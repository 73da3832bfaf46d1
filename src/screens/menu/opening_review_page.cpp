#include "base/text.h"
#include "engine/label.h"
#include "engine/picture_view.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/opening_supplies.h"
#include "rules/menu/release_features.h"
#include "screens/art/approved_art.h"
#include "screens/art/shop_art.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/thing_tile.h"
#include "screens/menu/new_shop_board.h"
#include "screens/menu/new_shop_pages.h"
#include "screens/menu/opening_menu.h"

static constexpr Size PORTRAIT{60, 60};

static void open_door(NewShopPlan& plan) {
    if (!plan.menu.gate.can_play()) return;
    const OpenedShop opened =
        NewShop::open_next(plan.menu.shops, plan.menu.settlements, plan.job, plan.supplies);
    if (opened.error.empty()) return plan.menu.play(opened.prefix, OpeningMenu::Opened::just_now);
    NewShopPages::review_supplies(plan, opened.error);
}

static void add_heading(Column& page, const NewShopPlan& plan) {
    const Profession& job = *OpeningProfiles::find_profession(plan.job);
    const Int cash = ReleaseFeatures::opening_cash(job.cash) + OpeningSupplies::cash(plan.supplies);
    const Int points = OpeningSupplies::BUDGET + plan.menu.settlements.bonus();
    auto& row = page.add<Row>(12.f);
    row.add<PictureView>(ApprovedArt::texture("openings/" + job.id), PORTRAIT);
    auto& words = row.add<Column>(4.f);
    words.fill_row();
    MenuBoard::add_text(words, format_text("%s · 启动现金%d", job.name, cash), 20).style->color =
        ShopMenuStyle::GOLD;
    const Int spent = OpeningSupplies::cost(plan.supplies);
    const std::string left = spent < points ? format_text(" · 还能选%d点", points - spent) : "";
    MenuBoard::add_text(words, format_text("携带物 · %d / %d 点", spent, points) + left, 18);
}

static void list_luggage(Column& page, const Value& supplies) {
    Column& card = ShopMenuStyle::card(page);
    if (supplies.empty()) MenuBoard::add_text(card, "不带额外物品，职业物资照常保留。", 16);
    auto& list = card.add<Grid>(2, Size{8, 6}, "OpeningReviewList");
    for (const auto& [id, count] : supplies.dict()) {
        const SupplyOption& option = *OpeningSupplies::find_option(id);
        ThingTile::add(list, ShopArt::texture(option.icon), format_text("%s ×%d", option.name, count));
    }
}

void NewShopPages::review_supplies(NewShopPlan& plan, const std::string& refusal) {
    const auto back = [&plan] { choose_luggage(plan); };
    NewShopBoard& board = NewShopBoard::open(plan.menu, "准备开店", back);
    Column& page = board.body();
    add_heading(page, plan);
    list_luggage(page, plan.supplies);
    MenuBoard::add_text(page, "永久补给点每次开店都能用，不会消耗；补给较多时装入储物箱。", 15).style->color =
        ShopMenuStyle::MUTED;
    if (!refusal.empty())
        MenuBoard::add_text(page, refusal, 18, "OpeningRefusal").style->color = ShopMenuStyle::WARNING;
    board.add_step("返回调整", "ReviewBack", back);
    board.add_step("推开店门", "BeginOpening", [&plan] { open_door(plan); }, true);
}
