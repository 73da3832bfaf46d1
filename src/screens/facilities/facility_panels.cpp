#include "screens/facilities/facility_panels.h"

#include "base/text.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/guide/item_sources.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_quality.h"
#include "rules/items/living_resources.h"
#include "rules/items/weapons.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/livestock.h"
#include "rules/shop/storage_actions.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/trading.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/trait_badges.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_organizing.h"
#include "screens/shop/shop_quick_actions_view.h"
#include "screens/trade/counter_trade.h"

static constexpr Size PICTURE{84, 84};
static constexpr Int VALUABLE = 2;  // the grade from which on throwing away is asked about

static std::string name_of(const Value& item) {
    const Crop* crop = item["kind"] == "crop" ? Crops::find(item["state"]["species"]) : nullptr;
    return crop ? crop->name : LivingResources::display_name(item);
}

// Full or empty, whole or worn, young or old.
static std::string condition(const Value& item) {
    const std::string& kind = item["kind"];
    const Value& state = item["state"];
    if (Livestock::is_animal(kind))
        return format_text("%s · %d g", AnimalLifecycle::phase(item), Livestock::weight(item));
    if (LivingResources::vessel(item)) {
        const Int ml = LivingResources::volume(item);
        const char* content = ml <= 0                        ? "空瓶"
                              : LivingResources::dirty(item) ? "污水，不可饮用或烹饪"
                                                             : "食用水";
        return format_text("%s / %s · %s", LivingResources::liters(ml),
                           LivingResources::liters(LivingResources::capacity(item)), content);
    }
    if (is_one_of(kind, {"filter", "longlife_filter"})) {
        const Int uses = state["uses"].whole();
        return format_text("剩余过滤次数：%d%s", uses, uses > 0 ? "" : " · 已耗尽，请更换滤芯。");
    }
    if (state.has("durability")) return format_text("耐久 %d/100", state["durability"]);
    const Int calories = LivingResources::calories(item);
    if (calories > 0)
        return format_text("%d kcal%s", calories, FoodNutrition::edible(kind) ? " · 可食用" : "");
    return "";
}

void FacilityPanels::open_item(Int uid) {
    const Value item = _front.game.state.item(uid);
    const std::string& kind = item["kind"];
    if (item.is_nothing()) return;
    if (!item["inner"].text().empty()) return _front.windows.open_container_window(item["inner"]);
    Column& page = _front.open_popup(PopupMode::item, name_of(item));
    _front.popup.allow_outside = true;  // a tap on the thing brings it back
    _front.popup.source_item_uid = uid;
    _shown = item;
    _front.selected_uid = uid;
    _front.game.refresh();
    _describe(page, item);
    if (kind == "crop") return ShopQuickActionsView::crop(_front, uid);
    if (Livestock::is_animal(kind)) return ShopQuickActionsView::animal(_front, uid);
    _add_actions(page, item);
}

void FacilityPanels::refresh() {
    if (!_front.popup.shows(PopupMode::item)) return;
    const Int uid = _shown["uid"].whole();
    if (!_front.game.state.has_item(uid)) return _front.close_popup();
    if (!(_front.game.state.item(uid) == _shown)) open_item(uid);
}

void FacilityPanels::_describe(Control& page, const Value& item) {
    const GameState& state = _front.game.state;
    const std::string& kind = item["kind"];
    auto& head = page.add<Row>(12.f);
    head.add<PictureView>(ShopArt::item_texture(item, state.day), PICTURE, "ItemPicture").down =
        Fit::center();
    auto& facts = head.add<Column>(4.f);
    facts.fill_row();
    auto tell = [&](const std::string& text, float size, const std::string& name) {
        if (!text.empty()) _front.label(facts, text, size, name);
    };
    tell(format_text("当前数量 %d · 堆叠上限 %d", item["quantity"], state.stack_limit(kind)), 14,
         "StackInfo");
    tell(Weapons::headline(item), 14, "ItemWeaponDamage");
    tell(condition(item), 14, "ItemCondition");
    tell(item["state"]["locked"].flag() ? "已留用 · 不出售，不作材料" : "", 14, "ItemKept");

    _front.label(page, LivingResources::introduction(item), 16, "ItemIntroduction");
    if (const std::string source = ItemSources::of(kind); !source.empty()) _front.label(page, source, 14);
    if (auto& badges = TraitBadges::attach(page, _front, item); badges.entries().empty()) badges.free();
}

namespace {

struct Action {
    const char *caption, *name;
    bool possible;
    std::function<void()> work;
};

}  // namespace

static void add_rows(ShopFront& front, Control& page, const std::vector<Action>& actions) {
    const std::size_t in_a_row = actions.size() == 4 ? 2 : 3;
    Row* row = nullptr;
    for (std::size_t at = 0; at < actions.size(); ++at) {
        const Action& action = actions[at];
        if (at % in_a_row == 0) row = &page.add<Row>(8.f);
        auto& button = front.button(*row, action.caption, action.name, action.work);
        button.across = Fit::expand();
        button.set_enabled(action.possible);
    }
}

void FacilityPanels::_add_actions(Control& page, const Value& item) {
    const Main& game = _front.game;
    const Int uid = item["uid"].whole();
    const bool kept = item["state"]["locked"].flag(), at_home = !game.cycle.is_away();
    const Dict as_carried{{"type", "shop_item"}, {"uid", uid}, {"source", item["inventory"]}};
    if (CustomerTradeRoles::buys(game.trading.customer()) && _front.counter.can_drop_on_counter(as_carried)) {
        auto& sell =
            _front.button(page, "放上柜台", "SellItem", [this, uid] { _front.counter.sell_item(uid); });
        FacilityButtonStyle::apply(sell, FacilityButtonStyle::Role::primary);
    }

    std::vector<Action> actions;
    if (!item["state"].has("repair_owner") && !item["state"].has("factory_hold"))
        actions.push_back({kept ? "取消留用" : "留用", "KeepItem", true, [this, uid] { _toggle_kept(uid); }});
    actions.push_back(
        {"转移到…", "TransferItem", at_home, [this, uid] { _front.organizing.open_transfer(uid); }});
    if (const Int quantity = item["quantity"].whole(); game.state.stack_limit(item["kind"]) > 1)
        actions.push_back({"拆分", "SplitItem", at_home && quantity > 1,
                           [this, uid, quantity] { _open_split(uid, quantity / 2); }});
    if (ItemCatalog::can_rotate(item))
        actions.push_back({"旋转", "RotateItem", at_home, [this, uid] { _rotate(uid); }});
    actions.push_back({"丢弃", "DiscardItem", !kept, [this, uid] { request_item_discard(uid); }});
    add_rows(_front, page, actions);
}

// What is laid out for a customer waits for him.
static bool is_laid_out(const Main& game, Int uid) {
    return game.trading.mode == "sell" && game.trading.basket.has(uid);
}
static constexpr const char* LAID_OUT = "这笔交易还没处理完，成交或取消后再继续吧。";

void FacilityPanels::_toggle_kept(Int uid) {
    Main& game = _front.game;
    if (!_front.can_act()) return;
    if (is_laid_out(game, uid)) return _front.toast(LAID_OUT);
    game.state.toggle_lock(uid);
    open_item(uid);
}

void FacilityPanels::_rotate(Int uid) {
    Main& game = _front.game;
    if (!_front.perform([&] { return StorageActions::rotate_item(game.cycle, game.save_store, uid); }))
        return;
    open_item(uid);
    _front.toast("已旋转。");
}

void FacilityPanels::_open_split(Int uid, Int amount) {
    const Value item = _front.game.state.item(uid);
    const Int most = item["quantity"].whole() - 1;
    if (most < 1) return;
    Column& page = _front.open_popup(PopupMode::split, "拆分 · " + name_of(item));
    auto& stepper = page.add<Row>(10.f);
    auto step = [&](const std::string& caption, const std::string& name, Int next) {
        auto& button = _front.button(stepper, caption, name, [this, uid, next] { _open_split(uid, next); });
        button.set_least_size({56, 44});
        button.set_enabled(next >= 1 && next <= most);
    };
    step("−", "SplitMinus", amount - 1);
    auto& shown = _front.label(stepper, format_text("%d", amount), 22, "SplitAmount");
    shown.across = Fit::expand();
    shown.align = shown.align_down = Align::center;
    step("＋", "SplitPlus", amount + 1);
    _front.label(page, "拆出的物品放在当前容器的空位。");
    auto& confirm =
        _front.button(page, "确认拆分", "ConfirmSplit", [this, uid, amount] { _split(uid, amount); });
    FacilityButtonStyle::apply(confirm, FacilityButtonStyle::Role::primary);
    _front.button(page, "取消", [this, uid] { open_item(uid); });
}

void FacilityPanels::_split(Int uid, Int amount) {
    Main& game = _front.game;
    if (!_front.perform([&] { return StorageActions::split_item(game.cycle, game.save_store, uid, amount); }))
        return;
    open_item(uid);
    _front.toast(format_text("已拆分 %d 个，放入当前容器。", amount));
}

void FacilityPanels::request_item_discard(Int uid) {
    const GameState& state = _front.game.state;
    if (!_front.can_act() || !state.has_item(uid)) return;
    const std::string refusal = StoryItemRules::disposal_error(state, uid);
    if (!refusal.empty()) return _front.toast(refusal);
    if (ItemQuality::grade(state.item(uid)["kind"]) < VALUABLE) return _discard(uid);
    _ask_before_discard(state.item(uid));
}

void FacilityPanels::_ask_before_discard(const Value& item) {
    const std::string& kind = item["kind"];
    const ExplorationConfirmation::Question question{
        .name = "ValuableDiscardConfirmation",
        .title = "丢弃高品质物品",
        .text = format_text("%s · %s色品质 × %d\n确认丢弃这件物品？丢弃后无法找回。",
                            ItemCatalog::get_definition(kind).name,
                            ItemQuality::name(ItemQuality::grade(kind)), item["quantity"]),
        .accept = "确认丢弃",
        .cancel = "保留物品",
        .layer = 120};
    ExplorationConfirmation::ask(*this, question, [this, item] {
        const Int uid = item["uid"].whole();
        if (!(_front.game.state.item(uid) == item)) return _front.toast("物品已变化，请重新查看后再丢弃。");
        _discard(uid);
    });
}

void FacilityPanels::_discard(Int uid) {
    Main& game = _front.game;
    const Value& item = game.state.item(uid);
    if (!_front.can_act()) return;
    if (is_laid_out(game, uid)) return _front.toast(LAID_OUT);
    const bool lives = is_one_of(item["kind"], {"rat", "crop"});
    if (item["state"]["locked"].flag() || !item["inner"].text().empty() || lives)
        return _front.toast("请先处理留用或设施内的物品。");
    game.state.erase_item(uid);
    game.state.changed();
    _front.close_popup();
    _front.toast("已丢弃物品");
}
