// Bags before and after an outing: loaded guns and spare ammunition in, everything else out.
#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_organization.h"
#include "rules/items/storage_rules.h"
#include "rules/items/weapons.h"
#include "rules/shop/shop_quick_actions.h"

namespace ShopQuickActions {

static constexpr const char* NO_BAG = "请选择店内背包。";

static bool is_bag_within_reach(const GameState& state, Int uid) {
    return ItemCatalog::is_bag(state.item(uid)) && accessible(state, uid);
}

namespace {

class Ammunition {
public:
    Ammunition(GameState& state, Int bag, const std::vector<std::string>& allowed)
        : _state(state), _bag(state.inner_id(bag)), _allowed(allowed) {}

    void load_guns();
    void pack_spares();
    ActionReport report() const;

private:
    struct Spare {
        std::string kind;
        Int target = 0;  // rounds that should lie in the bag
    };
    void _load(Int gun, const WeaponProfile& profile);
    std::vector<Int> _sources(const std::string& ammo) const;
    void _pack(const Spare& spare);

    GameState& _state;
    const std::string _bag;
    const std::vector<std::string>& _allowed;
    std::vector<Spare> _spares;
    Int _loaded = 0, _missing = 0, _packed = 0, _spares_missing = 0;
    bool _bag_is_full = false;
};

void Ammunition::load_guns() {
    for (const std::string& place : {std::string("hands"), _bag}) {
        for (const Value& weapon : _state.contents(place)) {
            const WeaponProfile profile = Weapons::profile(weapon);
            if (profile.is_ranged() && !profile.draw && profile.usable) _load(weapon["uid"].whole(), profile);
        }
    }
}

void Ammunition::_load(Int gun, const WeaponProfile& profile) {
    auto spare = std::ranges::find(_spares, profile.ammo, &Spare::kind);
    if (spare == _spares.end()) spare = _spares.insert(spare, {profile.ammo});
    spare->target += profile.magazine;

    Int needed = std::max<Int>(0, profile.magazine - _state.item(gun)["state"]["loaded"].whole());
    for (Int source : _sources(profile.ammo)) {
        const Int rounds = std::min(needed, _state.item(source)["quantity"].whole());
        if (rounds == 0) break;
        take(_state, source, rounds);
        Edit weapon = _state.edit_item(gun)["state"];
        weapon["loaded"] += rounds;
        weapon["first_spent"] = false;
        _loaded += rounds;
        needed -= rounds;
    }
    _missing += needed;
}

// The bag's own come first.
std::vector<Int> Ammunition::_sources(const std::string& ammo) const {
    std::vector<Int> sources;
    for (const auto& [uid, item] : _state.items().dict()) {
        const bool is_allowed =
            _allowed.empty() || std::ranges::find(_allowed, item["inventory"].text()) != _allowed.end();
        if (item["kind"] == ammo && is_allowed && !is_protected(item) && accessible(_state, uid.whole()))
            sources.push_back(uid.whole());
    }
    std::ranges::stable_partition(sources, [&](Int uid) { return _state.item(uid)["inventory"] == _bag; });
    return sources;
}

void Ammunition::pack_spares() {
    for (const Spare& spare : _spares) _pack(spare);
}

void Ammunition::_pack(const Spare& spare) {
    Int needed = spare.target;
    for (const Value& item : _state.contents(_bag)) {
        if (item["kind"] == spare.kind && !is_protected(item)) needed -= item["quantity"].whole();
    }
    for (Int source : _sources(spare.kind)) {
        const Int rounds = std::min(needed, _state.item(source)["quantity"].whole());
        if (rounds <= 0 || _state.item(source)["inventory"] == _bag) continue;
        const Int packed = move_units(_state, source, _bag, rounds);
        _bag_is_full |= packed < rounds;
        _packed += packed;
        needed -= packed;
    }
    _spares_missing += std::max<Int>(0, needed);
}

ActionReport Ammunition::report() const {
    if (_spares.empty()) return {"先在左右手安排可用的枪械，再一键装弹。"};
    std::string text = format_text("已装入%d发 · 新带备用%d发", _loaded, _packed);
    if (_missing > 0) {
        text += format_text("\n弹药不足，弹匣还缺%d发。", _missing);
    } else if (_bag_is_full) {
        text += "\n背包放不下全部备用弹，已留在店内。";
    } else if (_spares_missing > 0) {
        text += "\n弹匣已装好，店内备用弹不足。";
    } else {
        text += "\n备用弹已备齐，确认出发后携带。";
    }
    if (_loaded + _packed == 0) return {text};
    return {"", text};
}

}  // namespace

ActionReport prepare_ammo(GameState& state, Int bag, const std::vector<std::string>& allowed) {
    if (!is_bag_within_reach(state, bag)) return {NO_BAG};
    Ammunition ammunition(state, bag, allowed);
    ammunition.load_guns();
    ammunition.pack_spares();
    return ammunition.report();
}

namespace {

enum class Unloading { chosen, everything, after_outing };

}  // namespace

// Where a kind goes. By hand the floor comes first, where the player sees it lie.
static std::vector<std::string> places_for(const GameState& state, const std::string& kind, Unloading how) {
    std::vector<std::string> places = StorageRules::destinations(state, kind);
    if (how != Unloading::after_outing) std::ranges::rotate(places, places.end() - 1);
    return places;
}

static Int put_away(GameState& state, Int uid, const std::string& place, Int count, Unloading how) {
    const Value stack = state.item(uid);
    if (stack["inner"].text().empty())
        return move_units(state, uid, place, count, how != Unloading::everything);
    for (bool rotated : {stack["rotated"].flag(), !stack["rotated"].flag()}) {
        const Cell cell = state.first_space(stack["kind"], place, rotated, uid);
        if (cell != GameState::NO_CELL) return state.move_item(uid, place, cell, rotated).empty() ? count : 0;
    }
    return 0;
}

static void unload_stack(GameState& state, const Value& stack, Unloading how, UnloadReceipt& receipt) {
    const Int quantity = stack["quantity"].whole(), uid = stack["uid"].whole();
    if (is_protected(stack)) {
        receipt.is_protected += quantity;
        return;
    }
    const bool stays = how != Unloading::after_outing && !stack["inner"].text().empty();
    const Int kept = stays ? quantity : how == Unloading::everything ? 0 : StorageRules::kept_units(stack);
    Int left = quantity - kept;
    receipt.kept += kept;
    if (left == 0) return;
    for (const std::string& place : places_for(state, stack["kind"], how)) {
        const Int moved = put_away(state, uid, place, left, how);
        UnloadReport::record(receipt, state, place, moved);
        left -= moved;
        if (left == 0) return;
    }
    receipt.no_space += left;
}

static void tidy_boxes(GameState& state) {
    std::vector<std::string> boxes = StorageRules::destinations(state);
    for (const auto& [uid, item] : state.items().dict()) {
        if (!StorageRules::box_group(item).empty()) boxes.push_back(item["inner"]);
    }
    for (const std::string& box : boxes)
        StorageOrganization::tidy(state, box);  // refuses what is out of reach
}

static UnloadReceipt unload_bag(GameState& state, Int bag, Unloading how) {
    UnloadReceipt receipt;
    if (!is_bag_within_reach(state, bag)) {
        receipt.error = NO_BAG;
        return receipt;
    }
    receipt.source = "背包";
    if (how == Unloading::after_outing) tidy_boxes(state);
    for (const Value& stack : state.contents(state.inner_id(bag))) unload_stack(state, stack, how, receipt);
    if (how == Unloading::after_outing) tidy_boxes(state);
    UnloadReport::finish(receipt);
    if (receipt.moved == 0) {
        receipt.error = receipt.no_space > 0 ? "店铺和箱子已满，物资仍在背包里。"
                                             : "没有待入库物资，补给和留用物品已保留。";
    }
    return receipt;
}

UnloadReceipt unload(GameState& state, Int bag, bool all_items) {
    return unload_bag(state, bag, all_items ? Unloading::everything : Unloading::chosen);
}

UnloadReceipt store_returned_loot(GameState& state, Int bag) {
    return unload_bag(state, bag, Unloading::after_outing);
}

}  // namespace ShopQuickActions
