/*
 * Checks whether the player may reap, uproot or butcher something in the shop, then hands the work
 * to Farming or Livestock. Each check that fails returns its text as the report's first field; on
 * success that field is empty and the second carries the message. The order of the checks decides
 * which reason the player reads.
 */
#include "rules/livestock/gathering.h"

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/livestock.h"
#include "rules/shop/shop_quick_actions.h"

namespace ShopQuickActions {

ActionReport harvest(GameState& state, Int crop, bool uproot) {
    const Value& plant = state.item(crop);
    if (plant["kind"] != "crop" || !accessible(state, crop, false)) return {"找不到店内作物。"};
    if (is_protected(plant)) return {"作物已留用，请先取消留用。"};
    // Uprooting needs the sickle as well. Only its presence matters here; its uid isn't passed on.
    if (tool(state, "sickle") == 0) return {tool_error("sickle")};
    Farming farming(state);
    std::string refusal = uproot ? farming.uproot(crop) : farming.harvest(crop, "shop");
    if (!refusal.empty()) return {refusal};
    return {"", uproot ? "已拔除作物。" : "收割完成，产物已放入店铺。"};
}

ActionReport harvest_mature(GameState& state, Int soil) {
    if (state.item(soil)["kind"] != "soil" || !accessible(state, soil)) return {"请选择店内土槽。"};
    if (tool(state, "sickle") == 0) return {tool_error("sickle")};
    Farming farming(state);
    Int harvested = 0, refused = 0;
    for (const Value& crop : state.contents(state.inner_id(soil))) {
        if (crop["kind"] != "crop" || !Farming::ripe(crop) || is_protected(crop)) continue;
        // One refusal doesn't end the round, since a later crop may still fit. Of 3 ripe plants
        // with one refused, 2 are reported as harvested and 1 as left.
        ++(farming.harvest(crop["uid"].whole(), "shop").empty() ? harvested : refused);
    }
    // With nothing reaped, the refusals tell a full shop from a trough where nothing was ripe.
    if (harvested == 0) return {refused > 0 ? "店铺放不下，成熟作物仍在土里。" : "暂无可收割的成熟作物。"};
    return {"",
            format_text("已收割%d株", harvested) +
                (refused > 0 ? format_text("，%d株放不下，仍在土里。", refused) : "，未成熟作物继续生长。")};
}

ActionReport butcher(GameState& state, Int animal) {
    const Value& body = state.item(animal);
    if (!Livestock::is_animal(body["kind"]) || !accessible(state, animal, false)) return {"找不到店内动物。"};
    if (is_protected(body)) return {"动物已留用，请先取消留用后再宰杀。"};
    const Int knife = tool(state, "boning_knife");
    // Zero means that no knife was found; any other value is the uid that the butchering needs.
    if (knife == 0) return {tool_error("boning_knife")};
    std::string refusal = Livestock::butcher(state, knife, animal);
    if (!refusal.empty()) return {refusal};
    return {"", "宰杀完成，肉已放入店铺。"};
}

}  // namespace ShopQuickActions
