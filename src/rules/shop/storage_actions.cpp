#include "rules/shop/storage_actions.h"

#include "rules/items/item_catalog.h"
#include "rules/trade/trading.h"

namespace {

std::string storage_guard(const DayCycle& cycle) {
    if (cycle.is_away()) return DayCycle::HOME_FIRST;
    return cycle.trading.laid_out().empty() ? "" : Trading::LAID_OUT;  // what he buys may need the room
}

std::string organize(GameState& state, const std::string& inventory) {
    if (inventory.empty()) return StorageOrganization::organize(state);
    if (inventory == "shop") return state.organize_inventory(inventory);
    return StorageOrganization::tidy(state, inventory);
}

}  // namespace

namespace StorageActions {

std::string rotate_item(DayCycle& cycle, SaveStore& store, Int uid) {
    if (cycle.is_away()) return DayCycle::HOME_FIRST;
    if (!ItemCatalog::can_rotate(cycle.state.item(uid))) return "这件物品不需要旋转。";
    return cycle.act(store, [&](DayCycle& copy) {
        const Value item = copy.state.item(uid);
        const std::string refusal =
            copy.state.move_item(uid, item["inventory"], cell_of(item), !item["rotated"].flag());
        return refusal.empty() ? "" : "这里转不开，挪到宽敞一点的地方试试吧。";
    });
}

std::string split_item(DayCycle& cycle, SaveStore& store, Int uid, Int amount) {
    if (cycle.is_away()) return DayCycle::HOME_FIRST;
    if (!cycle.state.has_item(uid)) return "物品已不存在。";
    return cycle.act(store, [&](DayCycle& copy) { return copy.state.split_item(uid, amount); });
}

std::string organize_shop(DayCycle& cycle, SaveStore& store, const std::string& inventory) {
    if (std::string refusal = storage_guard(cycle); !refusal.empty()) return refusal;
    return cycle.act(store, organizing(inventory));
}

DayCycle::Operation organizing(const std::string& inventory) {
    return [inventory](DayCycle& copy) { return organize(copy.state, inventory); };
}

StorageReport collect_storage(DayCycle& cycle, SaveStore& store, const std::string& inventory) {
    if (std::string refusal = storage_guard(cycle); !refusal.empty()) return {refusal};
    StorageReport report;
    const std::string refusal = cycle.act(store, [&](DayCycle& copy) {
        report = StorageOrganization::collect(copy.state, inventory);
        return report.error;
    });
    return refusal.empty() ? report : StorageReport{refusal};
}

std::string add_catalog_sample(DayCycle& cycle, SaveStore& store, const std::string& kind) {
    if (cycle.is_away()) return DayCycle::HOME_FIRST;
    if (!ItemCatalog::get_definition(kind).draft) return "请选择新增物品。";
    return cycle.act(store, [&](DayCycle& copy) {
        const Cell cell = copy.state.first_space(kind, "shop");
        if (cell == GameState::NO_CELL) return "店铺没有足够空位。";
        return copy.state.add_item(kind, "shop", cell) == 0 ? "无法放入物品。" : "";
    });
}

}  // namespace StorageActions
