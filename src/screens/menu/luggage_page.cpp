/*
 * Builds the page on which the player spends points on supplies for a new shop. Nothing is updated
 * in place: a press on a card, a tab or a step button changes the shared NewShopPlan and calls
 * choose_luggage again, which opens a new board from the plan. The option in plan.supply decides
 * which tab is shown, which card is marked and what the lower card describes.
 */
#include "base/text.h"
#include "engine/label.h"
#include "rules/menu/opening_supplies.h"
#include "screens/art/shop_art.h"
#include "screens/kit/menu_popup.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/thing_tile.h"
#include "screens/menu/new_shop_board.h"
#include "screens/menu/new_shop_pages.h"
#include "screens/menu/opening_menu.h"
#include "screens/menu/picture_card.h"
#include "screens/menu/point_beads.h"

using ShopMenuStyle::GOLD, ShopMenuStyle::MUTED;

static constexpr int COLUMNS = 4, ROWS = 3;
static constexpr float CARD = 88, GAP = 6;
static constexpr Size PICTURE{52, 52}, STEP{64, 50};

static void look_at(NewShopPlan& plan, const std::string& id) {
    plan.supply = id;
    NewShopPages::choose_luggage(plan);
}

static void count_points(Column& page, const NewShopPlan& plan, Int bonus) {
    // With a bonus of 3 and supplies that cost 5, the label shows BUDGET - 2 of BUDGET + 3.
    const Int all = OpeningSupplies::BUDGET + bonus;
    auto& row = page.add<Row>(14.f);
    const Int left = all - OpeningSupplies::cost(plan.supplies);
    row.add<Label>(format_text("剩余 %d / %d 点", left, all), Font{22}, "OpeningBudget").style->color = GOLD;
    row.add<PointBeads>(plan.supplies, bonus).across = Fit::expand();
    auto& notes = page.add<Column>(0.f);
    // The base figure is written out in this text and not read from BUDGET, so the two have to be
    // changed together.
    const std::string points = format_text("基础8点 + 永久%d点 · 永久点限普通补给", bonus);
    MenuBoard::add_text(notes, points, 14, "OpeningPermanentBudget").style->color = MUTED;
    MenuBoard::add_text(notes, "永久点获取：主菜单选择店铺 → 结算店铺。结算后该店结束经营。", 14,
                        "OpeningPermanentSource")
        .style->color = MUTED;
}

static void add_card(Grid& cards, NewShopPlan& plan, const SupplyOption& option) {
    auto& card = cards.add<PictureCard>(ShopArt::texture(option.icon), option.caption, "Supply_" + option.id,
                                        option.id == plan.supply);
    card.set_least_size({0, CARD});
    card.tooltip = option.text;
    // look_at frees the page that holds this card, hence on_later. The handler keeps references,
    // so the plan and the list of options have to outlive the card.
    card.on_later(card.pressed, [&plan, &option] { look_at(plan, option.id); });
    card.add_note(format_text("%d点", option.cost), Align::begin, "SupplyCost_" + option.id);
    if (const Int count = plan.supplies[option.id].whole(); count > 0)
        card.add_note(format_text("×%d", count), Align::end).style->color = GOLD;
}

static void add_steps(Column& card, NewShopPlan& plan, const std::string& id, Int bonus) {
    auto& row = card.add<Row>(10.f);
    // The outcome of a press is worked out now and stored in the button. If adjusted() gives back
    // the same supplies, the button is disabled, so the limits lie in the rules and not here. The
    // stored copy stays right because a press builds the page anew.
    const auto add_step = [&](const char* caption, const char* name, Int units) {
        const Dict changed = OpeningSupplies::adjusted(plan.supplies, id, units, bonus);
        auto& button = wood_button(row, caption, name, [&plan, changed] {
            plan.supplies = changed;
            NewShopPages::choose_luggage(plan);
        });
        button.across = Fit();
        button.style->least = STEP;
        button.style->font = Font{22};
        button.set_enabled(changed != plan.supplies);
    };
    add_step("－", "RemoveSupply", -1);
    const std::string amount = format_text("已选 %d份", plan.supplies[id].whole());
    auto& label = row.add<Label>(amount, Font{18}, "OpeningSupplyAmount");
    label.align = Align::center;
    label.fill_row();
    add_step("＋", "AddSupply", 1);
}

static void describe(Column& page, const SupplyOption& option) {
    auto& row = page.add<Row>(10.f);
    ThingTile::cell(row, ShopArt::texture(option.icon), PICTURE);
    auto& words = row.add<Column>(3.f);
    words.fill_row();
    MenuBoard::add_text(words, format_text("%s · 每份%d点", option.name, option.cost), 18);
    MenuBoard::add_text(words, option.text, 15, "SupplyDescription");
}

void NewShopPages::choose_luggage(NewShopPlan& plan) {
    const Int bonus = plan.menu.settlements.bonus();
    // Used without a check for null: plan.supply has to be the id of an existing option, and so do
    // the ids that the tabs pick below.
    const SupplyOption& shown = *OpeningSupplies::find_option(plan.supply);
    const auto back = [&plan] { choose_job(plan); };
    NewShopBoard& board = NewShopBoard::open(plan.menu, "带什么去开店？", back);
    Column& page = board.body();
    count_points(page, plan, bonus);

    auto& tabs = page.add<Row>(8.f);
    board.add_tab(tabs, "补给与材料", "OpeningSupplyGroup_basic", !shown.special,
                  [&plan] { look_at(plan, "water"); });
    board.add_tab(tabs, "特殊物件", "OpeningSupplyGroup_special", shown.special,
                  [&plan] { look_at(plan, "sign"); });
    auto& cards = page.add<Grid>(COLUMNS, Size{GAP, GAP}, "OpeningSupplyGrid");
    // 3 * (88 + 6) - 6 = 276: three rows and the two gaps between them, kept even when a group has
    // fewer cards.
    cards.set_least_size({0, ROWS * (CARD + GAP) - GAP});  // nothing below moves with the tabs
    for (const SupplyOption& option : OpeningSupplies::options())
        if (option.special == shown.special) add_card(cards, plan, option);

    Column& card = ShopMenuStyle::card(page);
    describe(card, shown);
    add_steps(card, plan, shown.id, bonus);
    board.add_step("返回职业", "OpeningLuggageBack", back);
    board.add_step("确认携带", "ConfirmSupplies", [&plan] { review_supplies(plan); }, true);
}
