#include "screens/business/merchant_invoice.h"

#include <algorithm>
#include <cmath>

#include "base/text.h"
#include "engine/rule.h"
#include "rules/business/order_business.h"
#include "rules/business/weekly_business.h"
#include "rules/facilities/facility_recycling.h"
#include "rules/industry/factory_plans.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/weapons.h"
#include "screens/art/shop_art.h"
#include "screens/business/weekly_merchant.h"
#include "screens/day/main.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_trade_ui.h"
#include "screens/trade/trade_colors.h"

using namespace TradeColors;
using Change = WeeklyMerchant::Change;

static constexpr Size PICTURE{50, 50}, STEP{52, 44};

// A row stays as long as the invoice is open, also when all of it was taken back: nothing moves under the
// finger.
using Rows = std::vector<Int>;
static void show(ShopFront& front, Rows rows, Point scrolled);

static void show_again(ShopFront& front, const Rows& rows) {
    show(front, rows, front.popup.scroll().offset());
}

// A line

static std::string caption_of(const Value& item) {
    std::string name = LivingResources::display_name(item);
    if (LivingResources::vessel(item) && LivingResources::volume(item) == 0 &&
        name.find("空") == std::string::npos)
        name += " · 空";
    if (FacilityUpgrade::has_upgrades(item["kind"]))
        name += format_text(" · Lv.%d", FacilityUpgrade::level(item));
    if (const auto* improvement = OrderBusiness::find(item["state"]["order_mod"]))
        name += std::string(" · ") + improvement->name;
    return name;
}

static std::string facility_note(const Value& item) {
    const bool is_improved = FacilityUpgrade::level(item) > 1 || item["state"].has("order_mod");
    std::string note = is_improved ? "按设施底价八折收购，升级材料与改造费用不另计。" : "";
    if (FacilityRecycling::holds_supplies(item)) note += FacilityRecycling::SUPPLIES_GO_ALONG;
    return note;
}

// What one might wonder about in its price.
static std::string price_note(const Value& item) {
    const std::string& kind = item["kind"];
    if (LivingResources::vessel(item))
        return format_text("存水 %s / %s", LivingResources::liters(LivingResources::volume(item)),
                           LivingResources::liters(LivingResources::capacity(item)));
    if (ItemCatalog::get_definition(kind).category == "facility") return facility_note(item);
    const WeaponProfile* weapon = Weapons::base_profile(kind);
    const Int rounds = item["state"]["loaded"].whole();
    if (weapon && weapon->is_ranged() && rounds > 0)
        return format_text("随武器弹药 %d 发已计入报价，将一并出售；想保留请先返回，再点击武器卸弹。",
                           rounds);
    return "";
}

static void describe(ShopFront& front, Control& parent, const WeeklyMerchant::Line& line) {
    const Value& item = front.game.state.item(line.key);
    if (item.is_nothing()) {
        front.label(parent, "物品已不在库存，请移除后重新选择。").style->color = WARNING;
        return;
    }
    const double value = front.game.cycle.weekly().base_value(line.key);
    front.label(parent,
                format_text("%s\n底价 %d → 收购单价 %d", caption_of(item),
                            static_cast<Int>(std::llround(value)), line.price),
                15);
    if (const std::string note = price_note(item); !note.empty())
        front.label(parent, note, 15).style->color = MUTED;
    const std::string loss =
        FacilityRecycling::last_of_its_kind(front.game.state, item, front.merchant.sale_basket());
    if (!loss.empty()) front.label(parent, loss, 15).style->color = WARNING;
}

static void add_steps(ShopFront& front, Control& parent, const WeeklyMerchant::Line& line, const Rows& rows) {
    auto& steps = parent.add<Grid>(2, Size{6, 6});
    steps.down = Fit::center();
    const auto add = [&](const char* caption, const char* name, Change change, bool possible) {
        const auto act = [&front, rows, key = line.key, change] {
            front.merchant.change_quantity(key, change);
            Rows left = rows;
            if (change == Change::remove) std::erase(left, key);
            show_again(front, left);
        };
        auto& button = front.customer_ui.button(steps, caption, name, act);
        button.style->least = STEP;
        button.set_enabled(possible && front.game.can_act());
    };
    const bool more = front.game.state.has_item(line.key) && line.quantity < line.maximum;
    add("−", "Less", Change::minus, line.quantity > 0);
    add("＋", "More", Change::plus, more);
    add("全选", "All", Change::all, more);
    add("移除", "Remove", Change::remove, true);
}

static void add_line(ShopFront& front, Control& list, const WeeklyMerchant::Line& line, const Rows& rows) {
    auto& row = list.add<Row>(8.f, format_text("Sale_%d", line.key));
    ThingTile::cell(row, ShopArt::item_texture(front.game.state.item(line.key)), PICTURE).down =
        Fit::center();
    auto& words = row.add<Column>(2.f);
    words.fill_row();
    words.down = Fit::center();
    describe(front, words, line);
    front
        .label(words,
               format_text("已选 %d / %d · 小计 %d", line.quantity, line.maximum, line.price * line.quantity),
               15)
        .style->color = line.quantity > 0 ? GOLD : MUTED;
    add_steps(front, row, line, rows);
}

// Below them

static void settle(ShopFront& front, const Dict& quote) {
    const WeeklyBusiness& weekly = front.game.cycle.weekly();
    Column& footer = front.popup.fixed_footer();
    const bool empty = front.merchant.sale_basket().empty();
    const std::string error = empty ? "" : quote["error"].text();
    const Int proceeds = quote["total"].whole(), cash = sum(front.game.state.cash, proceeds);
    footer.add<Rule>();
    if (!error.empty()) front.label(footer, error, 15, "TradeBlockedReason").style->color = WARNING;
    // He is here because of tomorrow's bill. Whoever stopped selling short of it would be in trouble, and the
    // factories take theirs before it comes.
    const Int owed = weekly.owed_by_tomorrow(),
              factories = weekly.bill_comes() ? IndustrialPark::cost_of_tonight(front.game.state, cash) : 0;
    front
        .label(footer,
               format_text("本次收入 %d · 成交后现金 %d\n", proceeds, cash) +
                   (factories > 0 ? format_text("工厂今晚要花 %d · ", factories) : "") +
                   format_text("距缴清%s还差 %d", weekly.owned() ? "维护费" : "租金",
                               std::max<Int>(owed + factories - cash, 0)),
               18, "SaleProceeds")
        .style->color = GOLD;

    CustomerTradeUi& ui = front.customer_ui;
    const bool can_act = front.game.can_act();
    auto& confirm =
        ui.button(footer, "确认出售", "ConfirmSale", [&front, quote] { front.merchant.sell(quote); }, true);
    confirm.style->font = Font{20};
    confirm.set_enabled(can_act && !empty && error.empty(), error);
    auto& row = footer.add<Row>(8.f);
    auto& more = ui.button(row, "继续选货", "ChooseMore", [&front] { front.counter.toggle_quick_sale(); });
    more.across = Fit::expand();
    more.set_enabled(can_act);
    auto& clear = ui.button(row, "清空", "ClearSale", [&front] {
        front.merchant.cancel_sale();
        show(front, {}, {});
    });
    clear.across = Fit::expand();
    clear.set_enabled(can_act && !empty);
}

// The page

static Value what_it_shows(const ShopFront& front) {
    const GameState& state = front.game.state;
    return List{front.merchant.sale_basket(), state.items(), state.inventories, state.cash,
                front.game.cycle.weekly().record};
}

static void show(ShopFront& front, Rows rows, Point scrolled) {
    WeeklyMerchant& merchant = front.merchant;
    const std::vector<WeeklyMerchant::Line>& chosen = merchant.grouped_lines();
    for (const auto& line : chosen) {
        const auto is_like = [&](Int key) { return key == line.key || merchant.same_group(key, line.key); };
        if (std::ranges::none_of(rows, is_like)) rows.push_back(line.key);
    }
    constexpr PopupShape SHAPE{.width = 440,
                               .greatest_height = 700,
                               .top = PopupShape::BOTTOM,
                               .talk = PopupShape::Talk::on_page,
                               .of_wood = true};
    Column& page = front.open_popup(SHAPE, "罗老板 · 八折收货单");
    front.popup.given_up = [&merchant] { merchant.cancel_sale(); };

    front.label(page, "按底价八折收货，确认后统一结算。", 15).style->color = MUTED;
    if (chosen.size() > WeeklyMerchant::ON_THE_COUNTER)
        front.label(page, format_text("已选%d种，桌上展示前6种；本单包含全部已选货物。", std::ssize(chosen)),
                    15);
    auto& list = page.add<Column>(8.f, "WeeklySaleGoods");
    for (const Int key : rows) {
        if (key != rows.front()) list.add<Rule>();
        add_line(front, list, merchant.line_of(key), rows);
    }
    if (rows.empty()) front.label(page, "还没选货。点「继续选货」，从店内或容器里选择要卖的物品。");

    const Dict quote = front.game.cycle.weekly().sale_batch_preview(merchant.sale_basket());
    settle(front, quote);
    front.popup.scroll().set_offset(scrolled);
    // The list can be reached beside its invoice, and the shop's stock may change.
    front.popup.refresh = [&front, rows, shown = what_it_shows(front)] {
        if (!front.merchant.counter_active()) return front.close_popup(false);
        if (what_it_shows(front) != shown) show_again(front, rows);
    };
}

void MerchantInvoice::show_batch(ShopFront& front) {
    if (!front.can_act() || !front.merchant.counter_active()) return;
    front.counter.end_quick_sale();
    show(front, {}, {});
}
