/*
 * Puts goods away in boxes: collect takes loose ones from the shop floor into one box, while
 * organize tidies boxes, brings in what may leave its place and tidies again. Both, like move,
 * hand each stack to a Carrier, which merges it into like stacks where it can and lays the rest on
 * a free cell. A Carrier relies on its kept Rooms until its own carry drops them, so nothing else
 * may change those boxes while it is in use.
 */
#include "rules/items/storage_organization.h"

#include <map>
#include <set>
#include <unordered_map>
#include <vector>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"

namespace StorageOrganization {

namespace {

// Carries many stacks into boxes. What room a box has is worked out once and kept until something moves
// there: in a shop full of crates almost every question is answered by "none".
class Carrier {
public:
    explicit Carrier(GameState& state) : _state(state) {}
    bool has_room(const std::string& box, const std::string& kind);  // a free cell or a stack to top up
    Int carry(Int uid, const std::string& box);                      // units that left the stack

private:
    struct Room {
        Occupancy occupied;
        std::set<std::string> open_stacks;  // the kinds of those that take more
    };
    Room& _room_in(const std::string& box);
    void _top_up(Int uid, const std::string& box);
    bool _put_down(Int uid, const std::string& box);

    GameState& _state;
    std::unordered_map<std::string, Room> _rooms;
};

Carrier::Room& Carrier::_room_in(const std::string& box) {
    // The first question about a box creates an empty Room, which is filled below; later ones get
    // it as it stands. The reference holds only until carry erases the entry.
    auto [found, is_new] = _rooms.try_emplace(box);
    Room& room = found->second;
    if (!is_new) return room;
    room.occupied = _state.occupancy(box);
    for (const Value& item : _state.contents(box)) {
        const bool is_open = item["quantity"].whole() < _state.stack_limit(item["kind"]);
        // Protected stacks are left out because _top_up passes them by; counting them would
        // promise room that carry can't use.
        if (is_open && !StorageRules::is_protected(item)) room.open_stacks.insert(item["kind"]);
    }
    return room;
}

bool Carrier::has_room(const std::string& box, const std::string& kind) {
    const Room& room = _room_in(box);
    return !room.occupied.is_full() || room.open_stacks.contains(kind);
}

Int Carrier::carry(Int uid, const std::string& box) {
    // Kept from before the move: the quantity and inventory it had are needed below, when the item
    // may have shrunk, moved or gone.
    const Value stack = _state.item(uid);
    if (stack.is_nothing() || !StorageRules::accepts(_state, box, stack["kind"])) return 0;
    if (stack["inner"].text().empty()) _top_up(uid, box);
    // A stack that vanished was merged completely and needs no cell, so _put_down is not asked. If
    // 5 of 12 units merged and no cell is free, 7 are left and 5 have moved.
    const bool all_moved = !_state.has_item(uid) || _put_down(uid, box);
    const Int left = all_moved ? 0 : _state.item(uid)["quantity"].whole();
    const Int moved = stack["quantity"].whole() - left;
    if (moved > 0) {
        // Both ends have changed, the inventory it came from and the box, so both are worked out
        // afresh when next asked about.
        _rooms.erase(stack["inventory"].text());
        _rooms.erase(box);
    }
    return moved;
}

void Carrier::_top_up(Int uid, const std::string& box) {
    for (const Value& like : _state.contents(box)) {
        if (like["kind"] != _state.item(uid)["kind"] || StorageRules::is_protected(like)) continue;
        _state.merge_items(uid, like["uid"].whole());
        if (!_state.has_item(uid)) return;
    }
}

bool Carrier::_put_down(Int uid, const std::string& box) {
    const std::string kind = _state.item(uid)["kind"].text();
    const bool as_it_lies = _state.item(uid)["rotated"].flag();
    for (bool rotated : {as_it_lies, !as_it_lies}) {
        // Topping up only adds units to stacks that already have their cells, so the kept
        // occupancy still holds here.
        const Cell cell = _state.first_space(kind, box, rotated, uid, Dict(), &_room_in(box).occupied);
        // Only a missing cell leads on to the other direction; a move that is refused ends the
        // attempt at once.
        if (cell != GameState::NO_CELL) return _state.move_item(uid, box, cell, rotated).empty();
    }
    return false;
}

}  // namespace

std::string target_error(const GameState& state, const std::string& inventory) {
    if (!is_one_of(state.inventory_kind(inventory), {"crate", "equipment_storage"}))
        return "请选择储物箱或设备收纳柜。";
    const Value& owner = state.owner_of(inventory);
    bool usable =
        !StorageRules::is_protected(owner) && StorageRules::shop_accessible(state, owner["uid"].whole());
    return usable ? "" : "请使用店内未留用的储物箱。";
}

std::string tidy(GameState& state, const std::string& inventory) {
    std::string refusal = target_error(state, inventory);
    return refusal.empty() ? state.organize_inventory(inventory) : refusal;
}

// What may be put away: neither kept nor promised to the factory, no furniture, nothing alive, no container.
static bool is_loose(const Value& item) {
    return !StorageRules::is_protected(item) && !item["state"].has("factory_hold") &&
           item["inner"].text().empty() && ItemCatalog::get_definition(item["kind"]).is_goods();
}

static std::string collected(const StorageReport& report, const std::string& box) {
    if (report.moved == 0 && report.remaining == 0) return "店内地面没有可收纳的物资，留用和随身物品已保留。";
    if (report.moved == 0) return format_text("箱内空间不足，%d份物资仍在店内地面。", report.remaining);
    std::string message = format_text("已收纳%d份到%s。", report.moved, box);
    if (report.remaining > 0) message += format_text("放不下的%d份仍在店内地面。", report.remaining);
    return message;
}

StorageReport collect(GameState& state, const std::string& inventory) {
    if (std::string refusal = target_error(state, inventory); !refusal.empty()) return {refusal};
    if (state.inventory_kind(inventory) == "equipment_storage")
        return {"设备收纳柜请手动放入设备，物资请收纳到储物箱。"};
    StorageReport report;
    Carrier carrier(state);
    for (const Value& item : state.contents("shop")) {
        // What is skipped here counts neither as moved nor as remaining, so the message speaks
        // only of goods this box would accept.
        if (!is_loose(item) || !StorageRules::accepts(state, inventory, item["kind"])) continue;
        const Int moved = carrier.carry(item["uid"].whole(), inventory);
        report.moved += moved;
        report.remaining += item["quantity"].whole() - moved;
    }
    report.message = collected(report, state.inventory_name(inventory));
    return report;
}

// Asks only whether the box accepts the kind, not target_error as collect and organize do. The
// Carrier is new for each call and so has no outdated Room.
Int move(GameState& state, Int uid, const std::string& box) { return Carrier(state).carry(uid, box); }

static std::vector<std::string> usable_boxes(const GameState& state) {
    std::vector<std::string> boxes;
    for (const auto& [uid, item] : state.items().dict()) {
        const std::string& inner = item["inner"].text();
        if (target_error(state, inner).empty()) boxes.push_back(inner);
    }
    return boxes;
}

// Goods stay in sorted boxes, and in boxes that the player has switched off.
static bool may_leave(const GameState& state, const Value& item, bool by_itself) {
    if (!is_loose(item) || !StorageRules::shop_accessible(state, item["uid"].whole())) return false;
    const Value& container = state.owner_of(item["inventory"]);
    // An inventory that belongs to no item has no box rules that could hold the goods back.
    if (container.is_nothing()) return true;
    // The player's switch counts only when no box was named; a call for one particular box takes
    // goods from switched-off boxes too.
    return StorageRules::box_group(container).empty() &&
           (!by_itself || StorageRules::auto_storage_allowed(state, container["uid"].whole()));
}

// Into the first box that takes it whole. What is left never goes further down the list than it lies now.
static void bring(GameState& state, Carrier& carrier, Int uid, const std::vector<std::string>& boxes) {
    const std::string from = state.item(uid)["inventory"].text(), kind = state.item(uid)["kind"].text();
    for (const std::string& box : boxes) {
        // The list runs from the best place down. For a stack in B and the list A, B, C, only A is
        // tried, and reaching B ends the search.
        if (box == from || box == "shop") return;
        if (!carrier.has_room(box, kind)) continue;
        carrier.carry(uid, box);
        // A box may have taken only some of the units; the rest still lie where they were and try
        // the next box.
        if (!state.has_item(uid) || state.item(uid)["inventory"] == box) return;
    }
}

static void bring_all(GameState& state, const std::string& only_box) {
    Carrier carrier(state);
    std::map<std::string, std::vector<std::string>> homes;  // of each group of goods
    for (Int uid : state.uids()) {
        const Value& item = state.item(uid);
        if (!may_leave(state, item, only_box.empty())) continue;
        // Starts as a list of one, the named box. Without a named box it is replaced by the
        // destinations of the first item met in the group, which then serve the whole group.
        auto [home, is_new] = homes.try_emplace(StorageRules::group(item["kind"]), 1, only_box);
        if (is_new && only_box.empty()) home->second = StorageRules::destinations(state, item["kind"]);
        bring(state, carrier, uid, home->second);
    }
}

std::string organize(GameState& state, const std::string& box) {
    if (!box.empty()) {
        if (std::string refusal = target_error(state, box); !refusal.empty()) return refusal;
    }
    const std::vector<std::string> boxes = box.empty() ? usable_boxes(state) : std::vector{box};
    auto tidy_boxes = [&] {
        for (const std::string& each : boxes) state.organize_inventory(each);
    };
    // Has to come before bring_all, whose Carrier is made only there: a Room kept from before the
    // tidying would show cells that are no longer right.
    tidy_boxes();
    // An equipment cabinet is tidied and nothing more; no goods are brought to it.
    if (state.inventory_kind(box) == "equipment_storage") return "";
    bring_all(state, box);
    tidy_boxes();
    // The shop floor is arranged only when no box was named, and last, after goods have left it.
    // Its message is the one returned; those of the boxes are dropped.
    return box.empty() ? state.organize_inventory("shop") : "";
}

}  // namespace StorageOrganization
