#include "rules/facilities/tool_actions.h"

#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"

std::string ToolActions::source_error(const GameState& state, const Value& payload) {
    const Value& tool = state.item(payload["uid"].whole());
    if (payload["type"] != "shop_item" || tool.is_nothing()) return "物品已不在原处。";
    if (tool["inventory"] != payload["source"]) return "物品位置已改变。";
    return StorageRules::is_kept(tool) ? "物品已留用。" : "";
}
