#include "screens/facilities/facility_panels.h"

#include "base/text.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/guide/item_sources.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_quality.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/items/weapons.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/livestock/livestock.h"
#include "rules/shop/storage_actions.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/trading.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_management.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/trait_badges.h"
#include "screens/livestock/gathering_view.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_organizing.h"
#include "screens/trade/counter_trade.h"

static constexpr Size PICTURE{84, 84};
static constexpr Int VALUABLE = 2;  // the grade from which on throwing away is asked about

static std::string name_of(const Value& item) {
    const Crop* crop = item["kind"] == "crop" ? Crops::find(item["state"]["species"]) : nullptr;
    return crop ? crop->name : LivingResources::display_name(item);
}

// Full or empty, whole or worn.
static std::string condition(const Value& item) {
    const std::string& kind = item["kind"];
    const Value& state = item["state"];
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
    if (kind == "crop") return Farming::describe(item);
    if (const std::string use = Farming::use_of(item); !use.empty()) return use;
    if (state.has("durability")) return format_text("耐久 %d/100", state["durability"]);
    const Int calories = LivingResources::calories(item);
    if (calories > 0)
        return format_text("%d kcal%s", calories,
                           FoodNutrition::edible(kind)     ? " · 可食用"
                           : FoodNutrition::feedable(kind) ? " · 可投入食槽"
                                                           : "");
    return "";
}

static std::string hatching(const Value& item) {
    if (item["kind"] != "egg") return "";
    return item["state"]["fertilized"].flag() ? "受精蛋 · 可放入孵蛋器，睡一晚孵出雏鸡。"
                                              : "普通鸡蛋 · 不能孵化。成年公母鸡同舍可产出受精蛋。";
}

// An animal as it is, and what it misses where it is.
static std::string wellbeing(const Main& game, const Value& animal) {
    const std::string& place = game.state.inventory_kind(animal["inventory"]);
    const bool is_home = Livestock::houses_animals(place) || place == "nursery";
    const bool misses_home = !is_home && !AnimalLifecycle::is_dead(animal);
    return game.husbandry.animal_description(animal) +
           (misses_home ? "\n笼外不吃不长，只会变老，请移入笼舍。" : "");
}

static void describe(ShopFront& front, Control& page, const Value& item) {
    const GameState& state = front.game.state;
    const std::string& kind = item["kind"];
    auto& head = page.add<Row>(12.f);
    head.add<PictureView>(ShopArt::item_texture(item, state.day), PICTURE, "ItemPicture").down =
        Fit::center();
    auto& facts = head.add<Column>(4.f);
    facts.fill_row();
    auto tell = [&](const std::string& text, float size, const std::string& name) {
        if (!text.empty()) front.label(facts, text, size, name);
    };
    tell(format_text("当前数量 %d · 堆叠上限 %d", item["quantity"], state.stack_limit(kind)), 15,
         "StackInfo");
    tell(Weapons::headline(item), 15, "ItemWeaponDamage");
    tell(Livestock::is_animal(kind) ? wellbeing(front.game, item) : condition(item), 15, "ItemCondition");
    tell(hatching(item), 15, "EggHatchingInfo");
    tell(StorageRules::is_kept(item) ? "已留用 · 不出售，不作材料" : "", 15, "ItemKept");

    front.label(page, LivingResources::introduction(item), 16, "ItemIntroduction");
    if (const std::string source = ItemSources::of(kind); !source.empty()) front.label(page, source, 15);
    if (auto& badges = TraitBadges::attach(page, front, item); badges.entries().empty()) badges.free();
    if (Crops::of_seed(kind) && item["state"]["seed_traits"].empty())
        front.label(page, "普通种子 · 暂无词条", 15, "SeedTraits");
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

// What is laid out for a customer waits for him.
static bool is_laid_out(const Main& game, Int uid) {
    return game.trading.mode == "sell" && game.trading.basket.has(uid);
}
static constexpr const char* LAID_OUT = "这笔交易还没处理完，成交或取消后再继续吧。";

void FacilityPanels::toggle_kept(ShopFront& front, Int uid) {
    Main& game = front.game;
    if (!front.can_act()) return;
    if (is_laid_out(game, uid)) return front.toast(LAID_OUT);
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
    Column& page = front.open_popup({.width = 270}, "拆分 · " + name_of(item));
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

static void discard(ShopFront& front, Int uid) {
    Main& game = front.game;
    const Value& item = game.state.item(uid);
    if (!front.can_act()) return;
    if (is_laid_out(game, uid)) return front.toast(LAID_OUT);
    const bool lives = is_one_of(item["kind"], {"rat", "crop"});
    if (StorageRules::is_kept(item) || !item["inner"].text().empty() || lives)
        return front.toast("请先处理留用或设施内的物品。");
    game.state.erase_item(uid);
    game.state.changed();
    front.close_popup();
    front.toast("已丢弃物品");
}

static void ask_before_discard(ShopFront& front, const Value& item) {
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
    ExplorationConfirmation::ask(front, question, [&front, item] {
        const Int uid = item["uid"].whole();
        if (!(front.game.state.item(uid) == item)) return front.toast("物品已变化，请重新查看后再丢弃。");
        discard(front, uid);
    });
}

void FacilityPanels::request_item_discard(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    if (!front.can_act() || !state.has_item(uid)) return;
    const std::string refusal = StoryItemRules::disposal_error(state, uid);
    if (!refusal.empty()) return front.toast(refusal);
    if (ItemQuality::grade(state.item(uid)["kind"]) < VALUABLE) return discard(front, uid);
    ask_before_discard(front, state.item(uid));
}

// The page of a thing

static void add_actions(ShopFront& front, Control& page, const Value& item) {
    const Main& game = front.game;
    const Int uid = item["uid"].whole();
    const bool kept = StorageRules::is_kept(item), at_home = !game.cycle.is_away();
    const Dict as_carried{{"type", "shop_item"}, {"uid", uid}, {"source", item["inventory"]}};
    if (CustomerTradeRoles::buys(game.trading.customer()) && front.counter.can_drop_on_counter(as_carried)) {
        auto& sell =
            front.button(page, "放上柜台", "SellItem", [&front, uid] { front.counter.sell_item(uid); });
        FacilityButtonStyle::apply(sell, FacilityButtonStyle::Role::primary);
    }

    std::vector<Action> actions;
    if (!StorageRules::is_customers_own(item) && !item["state"].has("factory_hold"))
        actions.push_back({kept ? "取消留用" : "留用", "KeepItem", true,
                           [&front, uid] { FacilityPanels::toggle_kept(front, uid); }});
    actions.push_back(
        {"转移到…", "TransferItem", at_home, [&front, uid] { ShopOrganizing::open_transfer(front, uid); }});
    if (const Int quantity = item["quantity"].whole(); game.state.stack_limit(item["kind"]) > 1)
        actions.push_back({"拆分", "SplitItem", at_home && quantity > 1,
                           [&front, uid, quantity] { open_split(front, uid, quantity / 2); }});
    if (ItemCatalog::can_rotate(item))
        actions.push_back({"旋转", "RotateItem", at_home, [&front, uid] { rotate(front, uid); }});
    actions.push_back(
        {"丢弃", "DiscardItem", !kept, [&front, uid] { FacilityPanels::request_item_discard(front, uid); }});
    add_rows(front, page, actions);
}

void FacilityPanels::open_item(ShopFront& front, Int uid) {
    const Value item = front.game.state.item(uid);
    const std::string& kind = item["kind"];
    if (item.is_nothing()) return;
    if (open_facility(front, uid)) return;
    Column& page = front.open_popup({.width = 320}, name_of(item));
    front.popup.allow_outside = true;  // a tap on the thing brings it back
    front.popup.source_item_uid = uid;
    const Value home = front.game.state.owner_of(item["inventory"]);
    front.popup.refresh = [&front, item, home, uid] {
        const GameState& state = front.game.state;
        if (!state.has_item(uid)) return front.close_popup();
        if (!(state.item(uid) == item && state.owner_of(item["inventory"]) == home)) open_item(front, uid);
    };
    front.selected_uid = uid;
    front.game.refresh();
    describe(front, page, item);
    if (kind == "crop") return ShopQuickActionsView::crop(front, uid);
    if (Livestock::is_animal(kind)) return ShopQuickActionsView::animal(front, uid);
    add_actions(front, page, item);
}
