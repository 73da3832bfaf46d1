#include "screens/facilities/use_page.h"

#include "base/text.h"
#include "rules/combat/medical.h"
#include "rules/expedition/survival.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/living_resources.h"
#include "rules/livestock/livestock.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_management.h"
#include "screens/facilities/facility_panels.h"
#include "screens/facilities/thing_page.h"
#include "screens/facilities/water_pages.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using FacilityButtonStyle::Role;

bool UsePage::can_use(const Value& item) {
    const std::string& kind = item["kind"];
    return LivingResources::vessel(item) || FoodNutrition::is_meal(kind) || Medical::usable(kind) ||
           is_one_of(kind, {"fuel", "feed"});
}

static void take_medicine(ShopFront& front, Int uid) {
    if (!ShopQuickActionsView::run(front, "medicine", uid)) return;
    front.close_popup();
    front.toast(format_text("已使用医疗用品。生命 %d / 100", front.game.cycle.survival().health));
}

static void eat(ShopFront& front, Int uid) {
    if (!ShopQuickActionsView::run(front, "eat", uid)) return;
    front.close_popup();
    front.toast(front.game.cycle.survival().meal_hint());
}

static void add_meal(ShopFront& front, Control& page, Int uid) {
    const Survival& player = front.game.cycle.survival();
    const Int left = std::max<Int>(0, Survival::DAILY_MEAL_LIMIT - player.meals_eaten);
    const std::string obstacle = player.meal_obstacle(front.game.state, uid);
    front.label(page, player.meal_hint(), 18, "DailyMealCount");
    if (!obstacle.empty() && left > 0) front.label(page, obstacle, 15, "MealObstacle");
    auto& button = ShopQuickActionsView::button(
        front, page, format_text("食用 · 今日剩余%d份", left), "EatFood", [&front, uid] { eat(front, uid); },
        Role::primary);
    if (!obstacle.empty()) button.set_enabled(false, obstacle);
}

// Units that a facility takes: the living world changes at once.
static void put_into(ShopFront& front, Int facility, Int uid) {
    GameState& state = front.game.state;
    if (!front.can_act()) return;
    const bool is_fuel = state.item(uid)["kind"] == "fuel";
    const std::string refusal = is_fuel ? LivingResources::fill_stove(state, facility, uid)
                                        : LivingResources::feed(state, facility, uid);
    if (!refusal.empty()) return front.toast(refusal);
    FacilityPanels::open_management(front, state.inner_id(facility));
}

static void add_stoves(ShopFront& front, Control& page, Int fuel) {
    const GameState& state = front.game.state;
    for (const auto& [uid, stove] : state.items().dict())
        if (stove["kind"] == "stove")
            ShopQuickActionsView::button(
                front, page,
                format_text("添加燃料 #%d\n燃料 %d / %d 份", uid, stove["state"]["burn_units"].whole(),
                            FacilityUpgrade::limit(stove, "burn_units")),
                format_text("FuelStove%d", uid),
                [&front, fuel, into = uid.whole()] { put_into(front, into, fuel); });
    if (page.children().empty()) front.label(page, "还没有炉灶，先在工作台制造或从顾客处购买。");
}

static void add_homes(ShopFront& front, Control& page, Int feed) {
    const GameState& state = front.game.state;
    for (const auto& [uid, home] : state.items().dict())
        if (Livestock::houses_animals(home["kind"]))
            ShopQuickActionsView::button(
                front, page,
                format_text("投喂 %s #%d\n食槽 %d / %d kcal", LivingResources::display_name(home), uid,
                            LivingResources::stored_kcal(state, home),
                            FacilityUpgrade::limit(home, "feed_kcal")),
                format_text("FeedHome%d", uid),
                [&front, feed, into = uid.whole()] { put_into(front, into, feed); });
    if (page.children().empty()) front.label(page, "还没有鼠笼或鸡笼，先在工作台制造或从顾客处购买。");
}

void UsePage::use(ShopFront& front, Int uid) {
    const Value item = front.game.state.item(uid);
    const std::string& kind = item["kind"];
    if (!can_use(item)) return;
    if (LivingResources::vessel(item)) return WaterPages::open(front, uid);
    if (Medical::usable(kind)) return take_medicine(front, uid);
    Column& page = ThingPage::open(front, uid, "使用 · " + LivingResources::display_name(item), use);
    if (FoodNutrition::is_meal(kind)) add_meal(front, page, uid);
    if (kind == "fuel") add_stoves(front, page, uid);
    if (kind == "feed") add_homes(front, page, uid);
    ThingPage::lead_back(front, "返回", [&front, uid] { FacilityPanels::open_item(front, uid); });
}
