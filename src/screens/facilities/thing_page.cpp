#include "screens/facilities/thing_page.h"

#include "base/text.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_quality.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/shop/storage_actions.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/trading.h"
#include "screens/business/weekly_merchant.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_panels.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/kit/facility_button_style.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_organizing.h"
#include "screens/trade/counter_trade.h"

using FacilityButtonStyle::Role;

static constexpr Int VALUABLE = 2;  // the grade from which on throwing away is asked about

Column& ThingPage::open(ShopFront& front, Int uid, const std::string& caption, const Show& show,
                        float width) {
    const GameState& state = front.game.state;
    Column& page = front.open_popup({.width = width}, caption);
    front.popup.tie_to(uid);
    front.windows.make_way(uid);
    front.popup.refresh = [&front, &state, uid, show, items = state.items(),
                           grids = TutorialProgress::without_record(state.inventories)] {
        if (!state.has_item(uid)) return front.close_popup();
        if (!(state.items() == items && TutorialProgress::without_record(state.inventories) == grids))
            show(front, uid);
    };
    return page;
}

void ThingPage::lead_back(ShopFront& front, const std::string& caption, std::function<void()> back) {
    FacilityButtonStyle::apply(front.button(front.popup.fixed_footer(), caption, "ThingPageBack", back));
    front.popup.back = std::move(back);
}

// What the hands do

// What is laid out for a customer waits for him.
static bool is_laid_out(const ShopFront& front, Int uid) { return front.counter.laid_out().has(uid); }

void FacilityPanels::toggle_kept(ShopFront& front, Int uid) {
    Main& game = front.game;
    if (!front.can_act()) return;
    if (is_laid_out(front, uid)) return front.toast(Trading::LAID_OUT);
    game.state.toggle_lock(uid);
    open_item(front, uid);
}

static void rotate(ShopFront& front, Int uid) {
    Main& game = front.game;
    if (!front.perform([&] { return StorageActions::rotate_item(game.cycle, game.save_store, uid); })) return;
    FacilityPanels::open_item(front, uid);
    front.toast("已旋转。");
}

static void split(ShopFront& front, Int uid, Int amount) {
    Main& game = front.game;
    if (!front.perform([&] { return StorageActions::split_item(game.cycle, game.save_store, uid, amount); }))
        return;
    FacilityPanels::open_item(front, uid);
    front.toast(format_text("已拆分 %d 个，放入当前容器。", amount));
}

static void open_split(ShopFront& front, Int uid, Int amount) {
    const Value item = front.game.state.item(uid);
    const Int most = item["quantity"].whole() - 1;
    if (most < 1) return;
    Column& page = front.open_popup({.width = 340}, "拆分 · " + LivingResources::display_name(item));
    auto& stepper = page.add<Row>(10.f);
    auto step = [&](const std::string& caption, const std::string& name, Int next) {
        auto& button =
            front.button(stepper, caption, name, [&front, uid, next] { open_split(front, uid, next); });
        button.set_least_size({56, 44});
        button.set_enabled(next >= 1 && next <= most);
    };
    step("−", "SplitMinus", amount - 1);
    auto& shown = front.label(stepper, format_text("%d", amount), 22, "SplitAmount");
    shown.across = Fit::expand();
    shown.align = shown.align_down = Align::center;
    step("＋", "SplitPlus", amount + 1);
    front.label(page, "拆出的物品放在当前容器的空位。");
    auto& confirm =
        front.button(page, "确认拆分", "ConfirmSplit", [&front, uid, amount] { split(front, uid, amount); });
    FacilityButtonStyle::apply(confirm, FacilityButtonStyle::Role::primary);
    front.button(page, "取消", [&front, uid] { FacilityPanels::open_item(front, uid); });
}

static std::string refusal_to_discard(const ShopFront& front, const Value& item) {
    const Int uid = item["uid"].whole();
    if (std::string refusal = StoryItemRules::disposal_error(front.game.state, uid); !refusal.empty())
        return refusal;
    if (is_laid_out(front, uid)) return Trading::LAID_OUT;
    const bool lives = is_one_of(item["kind"], {"rat", "crop"});
    return StorageRules::is_kept(item) || !item["inner"].text().empty() || lives
               ? "请先处理留用或设施内的物品。"
               : "";
}

static void discard(ShopFront& front, Int uid) {
    Main& game = front.game;
    if (!front.can_act()) return;
    game.state.erase_item(uid);
    game.state.changed();
    front.close_popup();
    front.toast("已丢弃物品");
}

static bool is_valuable(const Value& item) { return ItemQuality::grade(item["kind"]) >= VALUABLE; }

static void ask_before_discard(ShopFront& front, const Value& item) {
    const std::string& kind = item["kind"];
    const char* what = item["quantity"].whole() > 1 ? "整叠" : "这件物品";
    const ExplorationConfirmation::Question question{
        .name = "ValuableDiscardConfirmation",
        .title = is_valuable(item) ? "丢弃高品质物品" : "丢弃整叠物品",
        .text = format_text("%s · %s色品质 × %d\n确认丢弃%s？丢弃后无法找回。", ItemCatalog::name_of(kind),
                            ItemQuality::name(ItemQuality::grade(kind)), item["quantity"], what),
        .accept = "确认丢弃",
        .cancel = "保留物品",
        .layer = 120};
    ExplorationConfirmation::ask(front, question, [&front, item] {
        const Int uid = item["uid"].whole();
        if (!(front.game.state.item(uid) == item)) return front.toast("物品已变化，请重新查看后再丢弃。");
        discard(front, uid);
    });
}

void FacilityPanels::request_item_discard(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    if (!front.can_act() || !state.has_item(uid)) return;
    const Value& item = state.item(uid);
    if (std::string refusal = refusal_to_discard(front, item); !refusal.empty()) return front.toast(refusal);
    const bool is_trifle = !is_valuable(item) && item["quantity"].whole() == 1;
    is_trifle ? discard(front, uid) : ask_before_discard(front, item);
}

// The buttons for it

static void add_button(ShopFront& front, Row& row, const ThingAction& action) {
    auto& button = front.button(row, action.caption, action.name, action.work);
    FacilityButtonStyle::apply(button, action.is_first ? Role::primary : Role::secondary);
    button.across = Fit::expand();
    button.tooltip = action.hint;
    button.set_enabled(action.possible, action.why_not);
}

static void add_rows(ShopFront& front, const std::vector<ThingAction>& actions) {
    const std::size_t in_a_row = actions.size() == 4 ? 2 : 3;
    Row* row = nullptr;
    for (std::size_t at = 0; at < actions.size(); ++at) {
        if (at % in_a_row == 0) row = &front.popup.fixed_footer().add<Row>(8.f);
        add_button(front, *row, actions[at]);
    }
}

static void add_handling(ShopFront& front, const Value& item, std::vector<ThingAction>& actions) {
    const Main& game = front.game;
    const Int uid = item["uid"].whole();
    const bool kept = StorageRules::is_kept(item), at_home = !game.cycle.is_away();
    if (!StorageRules::is_customers_own(item) && !item["state"].has("factory_hold"))
        actions.push_back({kept ? "取消留用" : "留用", "KeepItem",
                           [&front, uid] { FacilityPanels::toggle_kept(front, uid); }});
    actions.push_back(
        {"转移到…", "TransferItem", [&front, uid] { ShopOrganizing::open_transfer(front, uid); }, at_home});
    if (const Int quantity = item["quantity"].whole(); game.state.stack_limit(item["kind"]) > 1)
        actions.push_back({"拆分", "SplitItem",
                           [&front, uid, quantity] { open_split(front, uid, quantity / 2); },
                           at_home && quantity > 1});
    if (ItemCatalog::can_rotate(item))
        actions.push_back({"旋转", "RotateItem", [&front, uid] { rotate(front, uid); }, at_home});
    actions.push_back({.caption = "丢弃",
                       .name = "DiscardItem",
                       .work = [&front, uid] { FacilityPanels::request_item_discard(front, uid); },
                       .possible = !kept && item["inner"].text().empty(),
                       .why_not = "请先处理留用或设施内的物品。",
                       .hint = "整叠的，和蓝色及以上品质的，丢弃前会再次确认"});
}

void ThingPage::add_actions(ShopFront& front, const Value& item, std::vector<ThingAction> own) {
    const Int uid = item["uid"].whole();
    const Dict as_carried{{"type", "shop_item"}, {"uid", uid}, {"source", item["inventory"]}};
    for (ThingAction& action : own) {
        if (!is_laid_out(front, uid)) break;
        action.possible = false;
        action.why_not = Trading::LAID_OUT;
    }
    const bool somebody_buys =
        front.merchant.counter_active() || CustomerTradeRoles::buys(front.game.trading.customer());
    if (somebody_buys && front.counter.can_drop_on_counter(as_carried))
        own.push_back({.caption = "放上柜台",
                       .name = "SellItem",
                       .work = [&front, uid] { front.counter.sell_item(uid); },
                       .is_first = true});

    const auto others = std::ranges::stable_partition(own, &ThingAction::is_first);
    std::vector<ThingAction> hands(others.begin(), others.end());
    own.erase(others.begin(), own.end());
    if (!own.empty()) {
        auto& row = front.popup.fixed_footer().add<Row>(8.f);
        for (const ThingAction& action : own) add_button(front, row, action);
    }
    add_handling(front, item, hands);
    add_rows(front, hands);
}
