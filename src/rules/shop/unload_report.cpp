#include "rules/shop/unload_report.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/occupancy.h"

namespace UnloadReport {

// A shop has many crates, so the player is told where this one stands.
static std::string title(const GameState& state, const std::string& inventory) {
    if (inventory == "shop") return "店内地面";
    const Value& box = state.owner_of(inventory);
    const Cell cell = cell_of(box);
    const std::string& around = box["inventory"];
    return state.inventory_name(inventory) + (around == "shop"
                                                  ? format_text("（%d列%d行）", cell.x + 1, cell.y + 1)
                                                  : format_text("（%s内）", state.inventory_name(around)));
}

void record(UnloadReceipt& receipt, const GameState& state, const std::string& destination, Int amount) {
    if (amount <= 0) return;
    receipt.moved += amount;
    auto& destinations = receipt.destinations;
    auto entry = std::ranges::find(destinations, destination, &UnloadReceipt::Destination::inventory);
    if (entry == destinations.end())
        entry = destinations.insert(entry, {destination, title(state, destination)});
    entry->quantity += amount;
}

void finish(UnloadReceipt& receipt, bool preview) {
    receipt.remaining = receipt.is_protected + receipt.kept + receipt.no_space;
    std::string& text = receipt.message;
    text = preview ? format_text("预计入库%d件", receipt.moved) : format_text("已入库%d件", receipt.moved);
    for (const auto& [inventory, name, quantity] : receipt.destinations)
        text += format_text("\n→ %s：%d件", name, quantity);
    if (receipt.remaining == 0) {
        text += "\n" + receipt.source + (preview ? "会卸空。" : "已卸空。");
        return;
    }
    text += format_text("\n%s剩余%d件", receipt.source, receipt.remaining);
    if (receipt.no_space > 0) text += format_text("\n空间不足：%d件，腾出空位后可再卸货。", receipt.no_space);
    if (receipt.is_protected > 0)
        text += format_text("\n留用 / 客人物品：%d件，保持原位。", receipt.is_protected);
    if (receipt.kept > 0) text += format_text("\n出发补给 / 保留物品：%d件，保持原位。", receipt.kept);
}

Dict as_record(const UnloadReceipt& receipt) {
    List destinations;
    for (const auto& [inventory, name, quantity] : receipt.destinations)
        destinations.push(Dict{{"inventory", inventory}, {"name", name}, {"quantity", quantity}});
    return {{"error", receipt.error}, {"message", receipt.message},     {"source", receipt.source},
            {"moved", receipt.moved}, {"remaining", receipt.remaining}, {"protected", receipt.is_protected},
            {"kept", receipt.kept},   {"no_space", receipt.no_space},   {"destinations", destinations}};
}

}  // namespace UnloadReport
