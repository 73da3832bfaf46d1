// Boxes and bags: their labels, what goes into them by itself, and getting it out again.
#include "base/text.h"
#include "rules/day/explore_tables.h"
#include "rules/expedition/exploration.h"
#include "rules/items/storage_rules.h"
#include "rules/shop/shop_bulk_actions.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trade/trading.h"
#include "rules/trips/cargo.h"

namespace {

std::string set_box_number(DayCycle& shop, const Value& label) {
    if (shop.is_away()) return "请回家后再设置箱子标签。";
    if (!label["uid"].is_whole() || !StorageRules::valid_box_number(label["number"]))
        return "标签只能填写1～4位数字，留空可清除。";
    const Int box = label["uid"].whole();
    if (!StorageRules::is_numbered(shop.state.item(box)["kind"])) return "请选择储物箱、分类箱或设备收纳柜。";
    if (!StorageRules::shop_accessible(shop.state, box)) return "请使用店内可操作的箱子。";

    const std::string number = label["number"];
    if (number.empty()) {
        shop.state.edit_item(box)["state"].erase("box_number");
        tell(shop, "数字标签已清除。");
    } else {
        shop.state.edit_item(box)["state"]["box_number"] = number;
        tell(shop, "箱子编号已保存：" + number);
    }
    return "";
}

std::string set_auto_storage(DayCycle& shop, const Value& choice) {
    if (shop.is_away()) return "回店后再设置收纳吧。";
    if (!choice["uid"].is_whole() || !choice["enabled"].is_flag()) return "请选择容器和收纳方式。";
    const Int box = choice["uid"].whole();
    if (!is_one_of(shop.state.inventory_kind(shop.state.inner_id(box)), {"crate", "equipment_storage"}))
        return "请选择储物箱或设备收纳柜。";
    if (!StorageRules::shop_accessible(shop.state, box)) return "请使用店内可操作的容器。";

    const bool is_enabled = choice["enabled"].flag();
    shop.state.edit_item(box)["state"]["auto_storage"] = is_enabled;
    tell(shop, is_enabled ? "已参与自动收纳。" : "已关闭自动收纳，仍可手动存取。");
    return "";
}

std::string unlock_item(DayCycle& shop, const Value& uid) {
    if (shop.is_away()) return "回店后再调整留用吧。";
    if (!uid.is_whole() || !ShopQuickActions::accessible(shop.state, uid.whole(), false))
        return "请选择店内物品。";
    Edit item = shop.state.edit_item(uid.whole())["state"];
    if (item.has("repair_owner")) return "客人的物品不能调整留用。";
    if (item.has("factory_hold")) return "本批工厂原料已预留，请交给员工或先取消生产。";

    item["locked"] = false;
    item.erase("personal");
    tell(shop, "已取消留用。");
    return "";
}

std::string bulk_transfer(DayCycle& shop, const Value& plan) {
    if (shop.is_away() || !shop.trading.laid_out().empty()) return "回店并处理柜台交易后再转移。";
    if (!plan.is_dict()) return "请先查看转移计划。";
    return tell(shop, ShopBulkActions::transfer(shop.state, plan));
}

std::string unload_bag(DayCycle& shop, const Value& choice) {
    if (shop.is_away()) return "回店后再操作吧。";
    const Value &bag = choice["bag"], &all = choice["all"];
    if (!bag.is_whole() || !(all.is_flag() || !choice.has("all"))) return "请选择背包和卸货方式。";
    return tell(shop, ShopQuickActions::unload(shop.state, bag.whole(), all.flag()));
}

std::string store_returned_loot(DayCycle& shop, const Value& bag) {
    const Dict& outing = shop.exploration().record;
    if (shop.is_away() || outing["result"].empty()) return "探索返店后才能整理入库。";
    if (!bag.is_whole() || bag != outing["bag"]) return "请选择本次返店的背包。";
    return tell(shop, ShopQuickActions::store_returned_loot(shop.state, bag.whole()));
}

std::string vehicle_transfer(DayCycle& shop, const Value& /*argument*/) {
    return tell(shop, Vehicles::transfer_to_cargo(shop.state, shop.exploration().record));
}

constexpr ExploreAction ACTIONS[] = {
    {"set_box_number", set_box_number},
    {"set_auto_storage", set_auto_storage},
    {"unlock_item", unlock_item},
    {"bulk_transfer", bulk_transfer},
    {"unload_bag", unload_bag},
    {"store_returned_loot", store_returned_loot},
    {"vehicle_transfer", vehicle_transfer},
};

}  // namespace

const std::span<const ExploreAction> BOX_ACTIONS = ACTIONS;
