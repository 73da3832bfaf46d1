// What lies on the ground, what is in the bag, and how one becomes the other.
#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/items/food_quality.h"
#include "rules/items/item_catalog.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/chicken_traits.h"
#include "rules/livestock/seed_traits.h"
#include "rules/trade/dialogue_copy.h"

namespace {

// Shared by collect and rotate_find. A find that has been emptied keeps its place in "pending"
// with quantity 0, so the indexes of the others do not shift.
constexpr const char* TAKEN = "这份物资已经取完。";

// What a find will be once it lies in the bag. Seeds of one place and day are alike, and so they stack.
Dict properties_of(const Exploration& exploration, const Value& find) {
    const GameState& state = exploration.state;
    const std::string kind = find["kind"];
    const std::string seed = format_text("seed_loot:%d:%s:%s", state.day, exploration.current_place(), kind);
    Dict properties = SeedTraits::new_seed_state(kind, find["state"], text_hash(seed));
    if (kind == "chicken") {
        // The uid counter is read but not advanced here: 12 gives a male, 13 a female. On day 3
        // with counter 12 the traits are drawn from 3 * 1009 + 12 * 37 = 3471. The sex must be set
        // first, since the traits are drawn for it.
        properties.set("sex", state.next_uid % 2 == 0 ? "male" : "female");
        Random chance(state.day * 1009 + state.next_uid * 37);
        if (!properties.has("traits"))
            properties.set("traits", ChickenTraits::random_traits(chance, properties["sex"]));
    }
    // marks_error accepts this mark just on the outing's own day and for a uid in "loot_uids",
    // which is why _take and _top_up both record the uid.
    properties.set("loot_day", state.day);
    return properties;
}

// The far edges are excluded: an item at (2, 1) with a footprint of 2 by 1 covers (2, 1) and (3,
// 1), but not (4, 1).
bool covers(const Value& item, Cell cell) {
    const Cell size = ItemCatalog::item_footprint(item);
    const Int x = cell.x - item["x"].whole(), y = cell.y - item["y"].whole();
    return x >= 0 && y >= 0 && x < size.x && y < size.y;
}

void add_once(Edit list, Int uid) {
    if (!list.contains(uid)) list.push(uid);
}

}  // namespace

// An empty string means success, here and in the other actions. A find that was laid down earlier
// goes to _take_back and gets no new properties. Any other is first added to a stack that matches,
// and takes a space of its own if none does. One call moves one stack at most, so a rest may stay
// on the ground and needs another call.
std::string Exploration::collect(Int index, Cell destination) {
    if (!is_on_route() || index < 0 || index >= record["pending"].size())
        return "请选择当前节点尚未收取的物资。";
    const Value find = record["pending"][index];
    if (find["quantity"].whole() <= 0) return TAKEN;
    if (find.has("returned_uid")) return _take_back(index, destination);
    const Dict properties = properties_of(*this, find);
    return _top_up(index, properties, destination) ? "" : _take(index, properties, destination);
}

// A thing that came out of the bag goes back as it was, under its old uid. Of an old stack, which is more
// than one today, the rest stays on the ground as another thing.
std::string Exploration::_take_back(Int index, Cell destination) {
    const Value find = record["pending"][index];
    const std::string kind = find["kind"], bag = bag_grid();
    const bool rotated = find["rotated"].flag();
    // Each refusal comes before store_item, so a failed return leaves both bag and ground as they
    // were.
    if (std::string error = SeedTraits::traits_error(kind, find["state"]); !error.empty()) return error;
    // NO_CELL means that the player chose no cell. A searched cell goes through placement_error
    // just like a chosen one.
    const Cell cell = destination != GameState::NO_CELL
                          ? destination
                          : state.first_space(kind, bag, rotated, 0, find["state"]);
    if (std::string error = state.placement_error(kind, bag, cell, rotated, 0, find["state"]); !error.empty())
        return error;
    const Value uid = find["returned_uid"];
    // Storing it now would put two things under one uid.
    if (state.has_item(uid.whole())) return "物品已取回，请重新查看。";
    // With 30 on the ground and a limit of 20, 20 go into the bag and 10 stay.
    const Int all = find["quantity"].whole(), taken = std::min(all, state.stack_limit(kind));
    state.store_item(Dict{{"uid", uid},
                          {"kind", kind},
                          {"inventory", bag},
                          {"x", cell.x},
                          {"y", cell.y},
                          {"quantity", taken},
                          {"rotated", rotated},
                          {"state", StackTradeCredit::properties_for(find, taken)},
                          {"inner", ""}});
    const Edit rest = record.edit("pending")[index];
    // Written even when nothing is left: the entry then stays as an empty place that _lay_down can
    // fill again.
    rest["quantity"] = all - taken;
    if (taken == all) return "";
    rest["state"] = StackTradeCredit::properties_for(find, all - taken, taken);
    // The old uid is in the bag again. Without a new one the rest could not be picked up, because
    // has_item would stop it, and returned_error would refuse the save. With uid 7 and the counter
    // at 40, the bag holds 7, the rest becomes 40 and the counter goes to 41.
    rest["returned_uid"] = state.next_uid++;
    return "";
}

// Onto a stack that was found on this outing; what came from home stays apart.
bool Exploration::_top_up(Int index, const Value& properties, Cell destination) {
    const Value find = record["pending"][index];
    const std::string kind = find["kind"];
    const Int limit = state.stack_limit(kind);
    if (limit <= 1) return false;
    const Dict sort = FoodQuality::stack_state(kind, properties);
    for (const Value& stack : state.contents(bag_grid())) {
        // With a chosen cell just the stack lying over it will do; without one, the first that
        // fits.
        const bool is_meant = destination == GameState::NO_CELL || covers(stack, destination);
        const Int room = limit - stack["quantity"].whole();
        if (!is_meant || room <= 0 || stack["kind"] != kind) continue;
        if (FoodQuality::stack_state(kind, stack["state"]) != sort) continue;
        // A find of 5 onto a stack with room for 3 leaves 2 on the ground, and the call still
        // counts as a success.
        const Int count = std::min(find["quantity"].whole(), room);
        StackTradeCredit::add(state.edit_item(stack["uid"].whole()), count, properties);
        record.edit("pending")[index]["quantity"] -= count;
        add_once(record.edit("loot_uids"), stack["uid"].whole());
        // Leaving at once also means that the contents are not walked any further after one of
        // them was edited.
        return true;
    }
    return false;
}

std::string Exploration::_take(Int index, const Value& properties, Cell destination) {
    const Value find = record["pending"][index];
    const std::string kind = find["kind"], bag = bag_grid();
    GameState::Spot spot{destination, find["rotated"].flag()};
    if (destination == GameState::NO_CELL) {
        // The search may settle on another rotation than that of the find, so cell and rotation
        // are taken over together.
        spot = state.first_spot(kind, bag, spot.rotated, 0, properties);
        if (spot.cell == GameState::NO_CELL) return DialogueCopy::line("S304");
    }
    const Int count = std::min(state.stack_limit(kind), find["quantity"].whole());
    const Int uid = state.add_item(kind, bag, spot.cell, count, properties, spot.rotated);
    // Uid 0 is a refusal. Nothing has been recorded yet, so the find keeps its full quantity.
    if (uid == 0) return "物资暂时无法放入背包。";
    record.edit("loot_uids").push(uid);
    // The uid must be in "loot_uids" as well, or the check of "tutorial_uid" refuses the save.
    if (find["tutorial"].flag()) record.set("tutorial_uid", uid);
    record.edit("pending")[index]["quantity"] -= count;
    return "";
}

std::string Exploration::rotate_carried(Int uid) {
    if (!is_on_route()) return "请在探索或搜索时整理物品。";
    const Value& item = state.item(uid);
    if (item.is_nothing()) return "物品已经移走。";
    const std::vector<std::string> carried = carried_grids();
    if (std::ranges::find(carried, item["inventory"].text()) == carried.end())
        return "只能旋转本次随身背包或载具里的物品。";
    if (!ItemCatalog::can_rotate(item)) return "这件物品不需要旋转。";
    const Cell cell(item["x"].whole(), item["y"].whole());
    // A move to its own cell with the rotation flipped, so the rules for placing decide whether it
    // fits. Their refusal is replaced by a plainer one.
    const std::string refusal = state.move_item(uid, item["inventory"], cell, !item["rotated"].flag());
    return refusal.empty() ? "" : "这里转不开，请先挪开旁边的物品。";
}

std::string Exploration::rotate_find(Int index) {
    if (!is_on_route() || index < 0 || index >= record["pending"].size()) return "请选择当前搜索物资。";
    const Value find = record["pending"][index];
    if (find["quantity"].whole() <= 0) return TAKEN;
    if (!ItemCatalog::can_rotate(find)) return "这件物品不需要旋转。";
    // Nothing is checked for room here. The flag is the rotation with which _take and _take_back
    // later look for a space.
    record.edit("pending")[index]["rotated"] = !find["rotated"].flag();
    return "";
}

// The drag is untyped, so each field is tested before it is read. From the ground it can go into
// the bag; from the bag it can go to another cell, onto another item or to the ground.
std::string Exploration::transfer_search(const Value& drag) {
    if (!is_on_route() || !drag.is_dict()) return "请在搜索物资时拖动。";
    if (!drag["cell"].is_cell()) return "放置位置无效。";
    const Cell cell = drag["cell"].cell();
    if (drag["source"] == "finds") {
        const bool is_sound = drag["target"] == "bag" && drag["index"].is_whole();
        return is_sound ? collect(drag["index"].whole(), cell) : "请拖入背包。";
    }
    if (drag["source"] != "bag" || !drag["uid"].is_whole()) return "请选择随身物资。";
    const Int uid = drag["uid"].whole();
    const std::string bag = bag_grid();
    // The item may have moved or gone since the drag began.
    if (!state.has_item(uid) || state.item(uid)["inventory"] != bag) return "物品位置已经改变。";
    if (drag["target"] == "bag") {
        const Int there = state.item_at(bag, cell, uid);
        // Another item under the cell means a merge; a free cell means a move that keeps the
        // rotation.
        return there ? state.merge_items(uid, there)
                     : state.move_item(uid, bag, cell, state.item(uid)["rotated"].flag());
    }
    return drag["target"] == "finds" ? _lay_down(uid, cell) : "请拖入搜索区域。";
}

// Out of the bag onto the ground. It keeps its uid, and nobody else gets it meanwhile.
std::string Exploration::_lay_down(Int uid, Cell cell) {
    const Value item = state.item(uid);
    if (!item["inner"].text().empty() || item["state"]["locked"].flag())
        return "容器或留用物品不能留在搜索区域。";
    const Value& ground = record["pending"];
    // The first emptied entry is used again. If there is none, place equals the size of the list
    // and the find is added at the end, as long as the list is shorter than MOST_FINDS.
    const auto free =
        std::ranges::find_if(ground.list(), [](const Value& find) { return find["quantity"].whole() <= 0; });
    const Int place = free - ground.list().begin();
    if (place >= MOST_FINDS) return "搜索区域已经放满。";

    // returned_error asks for just this form: a uid, a rotation flag, a cell, and no tutorial
    // mark.
    const Dict find{
        {"kind", item["kind"]}, {"quantity", item["quantity"]}, {"state", item["state"]},
        {"tutorial", false},    {"returned_uid", uid},          {"rotated", item["rotated"].flag()},
        {"cell", cell}};
    if (place < ground.size())
        record.edit("pending")[place].assign(find);
    else
        record.edit("pending").push(find);
    // Erased last, when the find already carries all that _take_back needs to restore it.
    state.erase_item(uid);
    return "";
}

std::string Exploration::abandon_loot() {
    if (!is_on_route()) return "请先结束战斗。";
    // Things laid down from the bag are in this list too, and go with the rest.
    record.set("pending", List());
    return "";
}

std::string Exploration::discard_loot(Int uid) {
    if (std::string refusal = StoryItemRules::disposal_error(state, uid); !refusal.empty()) return refusal;
    const Value& item = state.item(uid);
    if (!is_on_route() || !record["loot_uids"].contains(uid) || item.is_nothing())
        return "只能在非战斗节点放弃本次战利品。";
    if (StorageRules::is_on_him(item)) return "请先卸下随身装备，再放弃战利品。";
    if (item["state"]["locked"].flag()) return "请先取消留用。";
    // The whole tree is removed below, so a bag has to be empty before it can be given up.
    if (!state.contents(item["inner"]).empty()) return "背包里还有物资，请先取出，再放弃这个背包。";
    state.remove_item_tree(uid);
    return "";
}
