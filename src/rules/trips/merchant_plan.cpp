#include "rules/trips/merchant_plan.h"

#include <algorithm>

#include "rules/items/food_quality.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/trips/carried.h"
#include "rules/trips/merchants.h"

static GameState only_carried(const GameState& shop, Int bag, const std::string& vehicle) {
    GameState carried;
    carried.inventories = shop.inventories;
    carried.next_uid = shop.next_uid;
    carried.day = shop.day;
    carried.individual_items = shop.individual_items;
    carried.legacy_food_stacks = shop.legacy_food_stacks;
    carried.legacy_material_stacks = shop.legacy_material_stacks;
    Dict things;
    if (shop.has_item(bag)) things.set(bag, shop.item(bag));
    for (const std::string& inventory : Carried::inventories(shop, bag, vehicle))
        for (const Value& thing : shop.contents(inventory)) things.set(thing["uid"], thing);
    carried.set_items(things);
    return carried;
}

MerchantPlan::MerchantPlan(const GameState& shop, Int bag, const std::string& vehicle,
                           const std::string& target)
    : bag(bag),
      vehicle(vehicle),
      target(target),
      _first_uid(shop.next_uid),
      _carried(only_carried(shop, bag, vehicle)),
      _own(_carried.items()) {}

std::string MerchantPlan::lay(const std::string& kind, Cell cell, bool rotated) {
    const auto [uid, refusal] = MapMerchants::lay_pack(_carried, kind, target, cell, rotated);
    if (!refusal.empty()) return refusal;
    if (!_laid.packs.has(uid)) _laid.packs.set(uid, List());
    _laid.packs.edit(uid).push(_laid.layout.size());
    _laid.layout.push(Dict{{"kind", kind}, {"cell", cell}, {"rotated", rotated}});
    return "";
}

std::string MerchantPlan::lay_somewhere(const std::string& kind, Int packs) {
    const List before = layout();
    const Int units = MapMerchants::pack_size(kind), limit = _carried.stack_limit(kind);
    const Dict properties = MapMerchants::properties(kind, _carried.day);
    const Dict pack{{"kind", kind}, {"state", properties}};
    for (Int pack_number = 0; pack_number < packs; ++pack_number) {
        const std::vector<Value> things = _carried.contents(target);
        const auto stack = std::ranges::find_if(things, [&](const Value& thing) {
            return thing["quantity"].whole() + units <= limit && FoodQuality::same_stack(thing, pack);
        });
        const GameState::Spot spot = stack == things.end()
                                         ? _carried.first_spot(kind, target, false, 0, properties)
                                         : GameState::Spot{cell_of(*stack), (*stack)["rotated"].flag()};
        if (spot.cell != GameState::NO_CELL && lay(kind, spot.cell, spot.rotated).empty()) continue;
        _lay_all(before);
        return vehicle == "walk" ? "背包放不下，请少买几件。" : "存储空间放不下，请减少数量或切换载具。";
    }
    return "";
}

std::string MerchantPlan::_lay_all(const Value& layout) {
    _carried.set_items(_own);
    _carried.next_uid = _first_uid;
    _laid = {};
    for (const Value& pack : layout.list()) {
        if (std::string refusal = lay(pack["kind"], pack["cell"].cell(), pack["rotated"].flag());
            !refusal.empty())
            return refusal;
    }
    return "";
}

std::string MerchantPlan::replace(const Value& layout) {
    const List before = this->layout();
    std::string refusal = _lay_all(layout);
    if (!refusal.empty()) _lay_all(before);
    return refusal;
}

std::string MerchantPlan::take_back(const std::vector<Int>& packs) {
    List left;
    for (Int at = 0; at < layout().size(); ++at)
        if (std::ranges::find(packs, at) == packs.end()) left.push(layout()[at]);
    return replace(left);
}

std::string MerchantPlan::move(const std::vector<Int>& packs, Cell cell) {
    List moved = layout();
    for (Int at : packs) moved.edit(at)["cell"] = cell;
    return replace(moved);
}

std::string MerchantPlan::arrange_error(Int uid, Cell cell, bool rotated) const {
    GameState tried = _carried;
    return MapMerchants::arrange_item(tried, uid, target, cell, rotated);
}

Dict MerchantPlan::cart() const {
    Dict cart;
    for (const Value& pack : layout().list()) cart.set(pack["kind"], cart[pack["kind"]].whole() + 1);
    return cart;
}

std::vector<Int> MerchantPlan::packs_in(Int uid) const {
    std::vector<Int> packs;
    for (const Value& pack : _laid.packs[uid].list()) packs.push_back(pack.whole());
    return packs;
}

namespace MapMerchants {

LaidPack lay_pack(GameState& state, const std::string& kind, const std::string& target, Cell cell,
                  bool rotated) {
    if (!state.inventories.has(target)) return {.refusal = "请选择自己的存储空间。"};
    const Int units = pack_size(kind), there = state.item_at(target, cell);
    const Dict bought = properties(kind, state.day);
    if (there == 0) {
        const Int uid = state.add_item(kind, target, cell, units, bought, rotated);
        return {uid, uid == 0 ? "这里放不下这件商品。" : ""};
    }
    const Value& stack = state.item(there);
    const bool fits = FoodQuality::same_stack(stack, Dict{{"kind", kind}, {"state", bought}}) &&
                      stack["quantity"].whole() + units <= state.stack_limit(kind);
    if (!fits) return {.refusal = "这里已有物品，请换一个空位。"};
    StackTradeCredit::add(state.edit_item(there), units, bought);
    return {.uid = there};
}

std::string arrange_item(GameState& state, Int uid, const std::string& target, Cell cell, bool rotated) {
    const Int there = state.item_at(target, cell, uid);
    const std::string kind = state.item(uid)["kind"];
    const bool joins = there > 0 && state.item(there)["kind"] == kind && state.stack_limit(kind) > 1;
    return joins ? state.merge_items(uid, there) : state.move_item(uid, target, cell, rotated);
}

}  // namespace MapMerchants
