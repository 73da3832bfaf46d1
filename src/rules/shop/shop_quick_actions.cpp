#include "rules/shop/shop_quick_actions.h"

#include <algorithm>

#include "base/text.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"

namespace ShopQuickActions {

bool accessible(const GameState& state, Int uid, bool storage_only) {
    if (state.item(uid)["inventory"] == "hands") return true;
    return storage_only ? StorageRules::shop_accessible(state, uid, true)
                        : StorageRules::within_shop(state, uid);
}

bool is_protected(const Value& item) {
    return StorageRules::is_protected(item) || StoryItemRules::special(item);
}

static bool is_whole_tool(const Value& item) { return item["state"].get("durability", 100) > 0; }

Int tool(const GameState& state, const std::string& kind) {
    for (const auto& [uid, item] : state.items().dict()) {
        if (item["kind"] == kind && !is_protected(item) && is_whole_tool(item) &&
            accessible(state, uid.whole()))
            return uid.whole();
    }
    return 0;
}

std::string tool_error(const std::string& kind) {
    return format_text("店内需要一把可用的%s（未留用、耐久大于0）。", ItemCatalog::name_of(kind));
}

void take(GameState& state, Int uid, Int amount, bool unpaid_first) {
    StackTradeCredit::consume(state.edit_item(uid), amount, unpaid_first);
    if (state.item(uid)["quantity"].whole() == 0) state.erase_item(uid);
}

namespace {

// Units of one stack on their way to another grid.
class Move {
public:
    Move(GameState& state, Int uid, const std::string& destination, Int count, bool unpaid_first)
        : _state(state),
          _uid(uid),
          _from(state.item(uid)["inventory"].text()),
          _destination(destination),
          _into_bag(state.inventory_kind(destination) == "bag"),
          _unpaid_first(unpaid_first),
          _limit(state.stack_limit(state.item(uid)["kind"])),
          _left(std::min(count, state.item(uid)["quantity"].whole())),
          _kept(StorageRules::kept_units(state.item(uid))) {}

    Int carry_out() {
        const Int asked = _left;
        for (const Value& like : _state.contents(_destination)) _top_up(like);
        while (_left > 0 && _put_down()) {
        }
        _note_what_stays();
        return asked - _left;
    }

private:
    void _top_up(const Value& target) {
        const Int part = std::min(_left, _limit - target["quantity"].whole());
        const Value source = _state.item(_uid);
        if (part <= 0 || is_protected(target) || !FoodQuality::same_stack(source, target)) return;
        Edit grown = _state.edit_item(target["uid"].whole());
        if (_into_bag) grown["state"]["unload_keep"] = StorageRules::kept_units(target) + _pass_kept(part);
        StackTradeCredit::add(grown, part, StackTradeCredit::properties_for(source, part, 0, _unpaid_first));
        take(_state, _uid, part, _unpaid_first);
        _left -= part;
    }

    // A whole stack stays the same item. False: there is no room.
    bool _put_down() {
        const Value source = _state.item(_uid);
        const auto [cell, rotated] =
            _state.first_spot(source["kind"], _destination, source["rotated"].flag(), _uid);
        if (cell == GameState::NO_CELL) return false;

        const Int part = std::min(_left, _limit);
        Dict properties = StackTradeCredit::properties_for(source, part, 0, _unpaid_first);
        properties.erase("unload_keep");
        if (_into_bag) properties.set("unload_keep", _pass_kept(part));
        Int uid = _uid;
        if (part < source["quantity"].whole()) {
            uid = _state.next_uid++;
            Dict stack = source;
            stack.set("uid", uid);
            stack.set("quantity", part);
            _state.store_item(stack);
            take(_state, _uid, part, _unpaid_first);
        }
        _state.edit_item(uid)["state"] = properties;
        _state.put_at(uid, _destination, cell, rotated);
        _left -= part;
        return true;
    }

    Int _pass_kept(Int part) {
        const Int passed = std::min(_kept, part);
        _kept -= passed;
        return passed;
    }

    void _note_what_stays() {
        const Value& source = _state.item(_uid);
        if (source["inventory"] != _from || !source["state"].has("unload_keep")) return;
        _state.edit_item(_uid)["state"]["unload_keep"] = std::min(_kept, source["quantity"].whole());
    }

    GameState& _state;
    const Int _uid;
    const std::string _from, _destination;
    const bool _into_bag, _unpaid_first;
    const Int _limit;
    Int _left, _kept;  // units still to move, and those of the stack that an unloading leaves behind
};

}  // namespace

Int move_units(GameState& state, Int uid, const std::string& destination, Int count, bool unpaid_first) {
    const Value& stack = state.item(uid);
    const bool is_there = stack["inventory"] == destination;
    if (stack.is_nothing() || is_there || !StorageRules::accepts(state, destination, stack["kind"])) return 0;
    return Move(state, uid, destination, count, unpaid_first).carry_out();
}

}  // namespace ShopQuickActions
