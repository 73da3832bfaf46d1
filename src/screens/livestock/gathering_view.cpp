#include "screens/livestock/gathering_view.h"

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/livestock.h"
#include "rules/shop/shop_quick_actions.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_panels.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using FacilityButtonStyle::Role;

namespace ShopQuickActionsView {

static std::function<void()> opens_item(ShopFront& front, Int uid) {
    return [&front, uid] { FacilityPanels::open_item(front, uid); };
}

// An action after which there is nothing left to look at.
static std::function<void()> ends_with(ShopFront& front, const std::string& action, Int uid) {
    return [&front, action, uid] {
        if (run(front, action, uid)) front.close_popup();
    };
}

void crop(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    const Value& plant = state.item(uid);
    const Value& growth = plant["state"];
    const Int nights = std::max<Int>(0, growth["required"].whole() - growth["progress"].whole());
    const std::string no_sickle =
        ShopQuickActions::tool(state, "sickle") == 0 ? "需要一把可用、未留用的镰刀。" : "";
    const std::string kept = ShopQuickActions::is_protected(plant) ? "已留用，暂不能收割。" : "";
    const std::string unripe = Farming::ripe(plant) ? "" : format_text("未成熟 · 还需%d天。", nights);
    const std::string& obstacle = !unripe.empty() ? unripe : !kept.empty() ? kept : no_sickle;
    const Int soil = state.inventories[plant["inventory"]]["owner"].whole();
    front.label(front.popup.custom(), front.game.farming.report(soil), 15, "SoilReport");

    Row& row = action_row(front, obstacle.empty() ? "自动使用镰刀，收成放入店铺。" : obstacle);
    forbid(button(front, row, "收割", "QuickHarvest", ends_with(front, "quick_harvest", uid), Role::primary),
           obstacle);
    forbid(button(front, row, "拔除", "QuickUproot", [&front, uid] { confirm(front, uid, false); }),
           no_sickle.empty() ? kept : no_sickle);
}

static bool is_waiting(const GameState& state, const Value& animal) {
    return state.inventory_kind(animal["inventory"]) == "nursery";
}

void animal(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    const Value& body = state.item(uid);
    const bool dead = AnimalLifecycle::is_dead(body), kept = ShopQuickActions::is_protected(body);
    const std::string obstacle = dead   ? "动物已死亡，不能宰杀。"
                                 : kept ? "已留用，取消留用后可宰杀。"
                                 : ShopQuickActions::tool(state, "boning_knife") == 0
                                     ? "需要一把可用、未留用的剔骨刀。"
                                     : "";
    Row& row = action_row(front, obstacle.empty() ? "自动使用剔骨刀，宰杀前会确认。" : obstacle);
    forbid(
        button(
            front, row, "宰杀", "QuickButcher", [&front, uid] { confirm(front, uid, true); }, Role::primary),
        obstacle);
    if (dead || is_waiting(state, body))
        forbid(button(front, row, dead ? "清理遗体" : "交给收购者 · 3", "RecoverPendingAnimal",
                      [&front, uid] { confirm_recovery(front, uid); }),
               kept ? "已留用，请先取消留用。" : "");
    if (StorageRules::is_kept(body))
        button(front, row, "取消留用", "QuickUnlockAnimal", [&front, uid] {
            if (run(front, "unlock_item", uid)) FacilityPanels::open_item(front, uid);
        });
    else if (!dead)
        button(front, row, "留用", "KeepItem", [&front, uid] { FacilityPanels::toggle_kept(front, uid); });
}

void confirm(ShopFront& front, Int uid, bool butcher) {
    const GameState& state = front.game.state;
    const std::string tool = butcher ? "boning_knife" : "sickle";
    if (!state.has_item(uid)) return;
    if (ShopQuickActions::tool(state, tool) == 0) return front.toast(ShopQuickActions::tool_error(tool));

    const std::string question = butcher ? "确认宰杀" : "确认拔除";
    Column& page = front.open_popup({}, question);
    if (butcher) {
        const Value& animal = state.item(uid);
        front.label(page, format_text("预计获得 %d 克肉，放入店铺。", Livestock::meat_of(animal)), 18);
        const bool pregnant = animal["state"]["pregnant"].flag();
        front.label(page, std::string("宰杀后动物会消失。") + (pregnant ? "这只动物正在怀孕。" : ""), 15);
    } else {
        front.label(page, "拔除后作物消失，不会获得收成。", 18);
    }
    auto& answers = page.add<Row>(10.f);
    button(front, answers, "返回", "CancelQuickDestruction", opens_item(front, uid));
    button(front, answers, question, butcher ? "ConfirmQuickButcher" : "ConfirmQuickUproot",
           ends_with(front, butcher ? "quick_butcher" : "uproot_crop", uid), Role::primary);
}

void confirm_recovery(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    const Value& animal = state.item(uid);
    const bool dead = AnimalLifecycle::is_dead(animal), waits = is_waiting(state, animal);
    if (!dead && !waits) return;
    Column& page = front.open_popup({}, !dead ? "转交待安置幼鼠" : waits ? "清理待安置遗体" : "清理遗体");
    front.label(page,
                !dead   ? "将这只幼鼠交给收购者，获得3现金。"
                : waits ? "清理这只幼鼠的遗体，不会得到现金。"
                        : "清理这只动物的遗体，不会得到现金。",
                18);
    auto& answers = page.add<Row>(10.f);
    button(front, answers, "返回", "CancelPendingRecovery", opens_item(front, uid));
    button(front, answers, dead ? "确认清理" : "确认转交", "ConfirmPendingRecovery",
           ends_with(front, "recover_rat", uid), Role::primary);
}

}  // namespace ShopQuickActionsView
