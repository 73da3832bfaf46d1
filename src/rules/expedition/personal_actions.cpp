// The player himself: what he eats, wears and holds, and the few things that he sets as he likes.
#include <algorithm>

#include "rules/combat/combat.h"
#include "rules/combat/combat_equipment.h"
#include "rules/combat/home_equipment.h"
#include "rules/day/explore_tables.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/outing_equipment.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/field_repair.h"
#include "rules/items/armor.h"
#include "rules/items/item_catalog.h"
#include "rules/menu/opening_supplies.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trade/buy_sign.h"
#include "rules/trade/trading.h"
#include "rules/trips/carried.h"
#include "rules/trips/field_context.h"

namespace {

// Whoever is away eats what he has brought. At home no place is named: he may eat from any.
std::vector<std::string> larder(const DayCycle& shop) {
    const FieldContext now = field_context(shop.exploration());
    return now.is_home() ? std::vector<std::string>()
                         : Carried::inventories(shop.state, now.bag, now.vehicle);
}

std::string eat(DayCycle& shop, const Value& food) {
    if (!food.is_whole()) return "请选择要吃的食物。";
    if (is_fighting(shop)) return "战斗中不能吃东西，请先脱离战斗。";
    return shop.survival().eat(shop.state, food.whole(), larder(shop));
}

std::string opening_use(DayCycle& shop, const Value& uid) {
    if (!uid.is_whole()) return "请选择携带物。";
    return OpeningSupplies::use(shop, uid.whole());
}

std::string buy_sign(DayCycle& shop, const Value& choice) {
    if (shop.is_away()) return "请回店设置求购牌。";
    return BuySign::configure(shop.state, choice);
}

std::string unload_weapon(DayCycle& shop, const Value& weapon) {
    if (shop.is_away()) return "请回店后再卸下弹药。";
    if (is_trading(shop)) return "先处理或取消柜台货单，再卸下弹药。";
    if (!weapon.is_whole()) return "请选择要卸弹的武器。";
    return tell(shop, HomeEquipment::unload(shop.state, weapon.whole()));
}

std::string home_weapon(DayCycle& shop, const Value& choice) {
    if (shop.is_away()) return "回店后再配装。";
    if (!choice["uid"].is_whole() || !choice["slot"].is_whole()) return "请选择装备与手持位置。";
    return HomeEquipment::equip(shop.state, choice["uid"].whole(), choice["slot"].whole());
}

std::string home_repair(DayCycle& shop, const Value& choice) {
    if (shop.is_away()) return "回店后再使用店内维修包。";
    if (is_trading(shop)) return Trading::LAID_OUT;
    if (!choice["kit"].is_whole() || !choice["target"].is_whole()) return "请选择维修包和装备。";
    return FieldRepair::use(shop.state, choice["kit"].whole(), choice["target"].whole(), "", false, true);
}

std::string field_repair(DayCycle& shop, const Value& choice) {
    if (!choice["kit"].is_whole() || !choice["target"].is_whole()) return "请选择维修包和装备。";
    const Int kit = choice["kit"].whole();
    std::string bag = carried_bag(shop);
    if (!shop.is_away()) {
        bag = shop.state.item(kit)["inventory"];
        if (shop.state.has_item(kit) && shop.state.inventory_kind(bag) != "bag")
            return "请把维修包和装备放入随身背包。";
    }
    return FieldRepair::use(shop.state, kit, choice["target"].whole(), bag, is_fighting(shop));
}

// What is taken off changes places with what is put on. Taken off alone, it goes into the bag or, at home, to
// the floor.
std::string armor(DayCycle& shop, const Value& choice) {
    if (!choice.is_whole()) return "请选择护甲。";
    if (is_fighting(shop)) return shop.exploration().battle_action("armor", choice);  // it takes him a second
    const Int worn = Armor::worn(shop.state), uid = choice.whole() > 0 ? choice.whole() : worn;
    const std::string lies_in = shop.state.item(uid)["inventory"];
    if (shop.is_away()) {
        const std::string bag = carried_bag(shop);
        if (!shop.state.has_item(uid) || (lies_in != bag && lies_in != "worn"))
            return "只能更换随身携带的护甲。";
        return Armor::toggle(shop.state, uid, bag);
    }
    if (!shop.state.has_item(uid) || uid == worn) return Armor::toggle(shop.state, uid, "shop");
    if (!HomeEquipment::accessible(shop.state, uid)) return "请选择店内可用的护甲。";
    return Armor::toggle(shop.state, uid, lies_in);
}

// The bag that a weapon belongs to. One in the hands belongs to the bag that goes along.
std::string bag_of(const DayCycle& shop, const Value& weapon) {
    if (weapon["inventory"] != "hands") return weapon["inventory"];
    if (shop.is_away()) return carried_bag(shop);
    const std::vector<Value> floor = shop.state.contents("shop");
    const auto bag = std::ranges::find_if(floor, ItemCatalog::is_bag);
    return bag == floor.end() ? "" : (*bag)["inner"].text();
}

std::string field_weapon(DayCycle& shop, const Value& uid) {
    if (is_fighting(shop)) return "请通过战斗装备槽操作。";
    const Value& weapon = shop.state.item(uid.whole());
    if (weapon.is_nothing()) return "请选择武器。";
    const std::string bag = bag_of(shop, weapon);
    if (shop.state.inventory_kind(bag) != "bag") return "请选择随身手持或背包里的装备。";
    if (shop.is_away() && bag != carried_bag(shop)) return "只能操作随身装备或背包。";
    return CombatEquipment::toggle(shop.state, bag, uid.whole());
}

std::string preload(DayCycle& shop, const Value& uid) {
    if (is_fighting(shop)) return "战斗中请使用换弹。";
    const Int bag = uid.whole();
    if (!ItemCatalog::is_bag(shop.state.item(bag))) return "请选择背包。";
    if (shop.is_away()) return CombatEquipment::preload_all(shop.state, shop.state.inner_id(bag));
    return tell(shop, ShopQuickActions::prepare_ammo(shop.state, bag));
}

std::string outing_equip(DayCycle& shop, const Value& choice) {
    if (!choice.is_dict()) return "装备操作无效。";
    return OutingEquipment::equip(shop, choice);
}

std::string combat_speed(DayCycle& shop, const Value& speed) { return Combat::set_speed(shop.state, speed); }

constexpr ExploreAction ACTIONS[] = {
    {"eat", eat},
    {"opening_use", opening_use},
    {"buy_sign", buy_sign},
    {"unload_weapon", unload_weapon},
    {"home_weapon", home_weapon},
    {"home_repair", home_repair},
    {"field_repair", field_repair},
    {"armor", armor},
    {"field_weapon", field_weapon},
    {"preload", preload},
    {"outing_equip", outing_equip},
    {"combat_speed", combat_speed},
};

}  // namespace

const std::span<const ExploreAction> PERSONAL_ACTIONS = ACTIONS;
