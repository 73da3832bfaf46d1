#include "rules/shop/shop_bulk_actions.h"

#include <set>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_organization.h"
#include "rules/items/storage_rules.h"
#include "rules/shop/bulk_plan.h"
#include "rules/shop/shop_quick_actions.h"

namespace ShopBulkActions {

bool inventory_accessible(const GameState& state, const std::string& inventory) {
    const std::string& kind = state.inventory_kind(inventory);
    if (inventory == "shop" || kind == "vehicle") return true;
    const Value& owner = state.owner_of(inventory);
    return StorageRules::is_storage(kind) && !StorageRules::is_protected(owner) &&
           ShopQuickActions::accessible(state, owner["uid"].whole());
}

bool transferable(const GameState& state, Int uid) {
    const Value& item = state.item(uid);
    return !item.is_nothing() && item["inner"].text().empty() &&
           !is_one_of(item["kind"], {"crop", "rat", "chicken"}) && !StorageRules::is_protected(item) &&
           !item["state"].has("factory_hold") && inventory_accessible(state, item["inventory"]);
}

static Dict move_stack(GameState& copy, Int uid, const std::string& destination) {
    const Value stack = copy.item(uid);
    const Int moved = StorageOrganization::move(copy, uid, destination);
    const Int remaining = stack["quantity"].whole() - moved;
    const char* reason = !StorageRules::accepts(copy, destination, stack["kind"]) ? "分类不符"
                         : remaining > 0                                          ? "空间不足"
                                                                                  : "";
    return {{"uid", uid},
            {"kind", stack["kind"]},
            {"moved", moved},
            {"remaining", remaining},
            {"reason", reason}};
}

static std::string move_stacks(GameState& copy, const Value& asked, List& lines) {
    const std::string &source = asked["source"], &destination = asked["destination"];
    if (source == destination || !inventory_accessible(copy, source) ||
        !inventory_accessible(copy, destination))
        return "请选择店内、背包或载具中的不同库存。";
    if (asked["uids"].empty()) return "请先选择物品。";
    std::set<Int> seen;
    Int moved = 0;
    for (const Value& chosen : asked["uids"].list()) {
        const Int uid = chosen.whole();
        const bool is_there = copy.item(uid)["inventory"] == source;
        if (!seen.insert(uid).second || !is_there || !transferable(copy, uid))
            return "所选物品已变化，或包含留用物资。";
        lines.push(move_stack(copy, uid, destination));
        moved += lines[lines.size() - 1]["moved"].whole();
    }
    return moved > 0 ? "" : "目标没有可用空间，或不接收这些物品。";
}

static Dict carry_over(GameState& copy, const Value& asked) {
    Dict quote = BulkPlan::begin_quote(
        copy, {{"source", asked["source"]}, {"destination", asked["destination"]}, {"uids", asked["uids"]}});
    List lines;
    quote.set("error", move_stacks(copy, asked, lines));
    Int moved = 0, remaining = 0;
    for (const Value& line : lines.list()) {
        moved += line["moved"].whole();
        remaining += line["remaining"].whole();
    }
    quote.set("moved", moved);
    quote.set("remaining", remaining);
    quote.set("lines", lines);
    return quote;
}

static constexpr BulkPlan TRANSFER{carry_over, "uids", "转移计划无效。", "库存或容量已变化，请重新确认。"};

Dict transfer_preview(const GameState& state, const std::string& source, const std::string& destination,
                      const List& uids) {
    return TRANSFER.preview(state, {{"source", source}, {"destination", destination}, {"uids", uids}});
}

ActionReport transfer(GameState& state, const Value& expected) {
    if (std::string refusal = TRANSFER.carry_out(state, expected); !refusal.empty()) return {refusal};
    return {"", format_text("已转移%d份，%d份因空间或分类限制留在原处。", expected["moved"],
                            expected["remaining"])};
}

}  // namespace ShopBulkActions
