/*
 * Seals a box with a seed made from where and when it was found, and later turns it into one item
 * drawn from that seed. properties() writes the record; open() checks it, draws, and swaps the box
 * for the item in the warehouse or the shop. Each refusal comes back as a message and leaves the
 * box in place, while an empty text means it was opened.
 */
#include "rules/industry/salvage_box.h"

#include "base/chance.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/nearby_loot.h"
#include "rules/industry/industrial_park.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"

static constexpr Int MOST_SEED = 1000000000;

namespace SalvageBox {

Dict properties(Int station_seed, Int day, Int worker, Int slot) {
    const Int hash = text_hash(format_text("salvage_box_v1:%d:%d:%d:%d", station_seed, day, worker, slot));
    // is_sealed() accepts seeds from 1 to MOST_SEED, so the remainder is raised by 1.
    return {{"box_version", 1}, {"box_seed", hash % MOST_SEED + 1}, {"box_day", day}};
}

static bool is_sealed(const Value& state, Int day) {
    return state["box_version"] == 1 && state["box_seed"].is_whole(1, MOST_SEED) &&
           state["box_day"].is_whole(1, day);
}

static bool may_lie_in_warehouse(const ItemDefinition& thing) {
    return !thing.has_inside() && thing.is_goods();
}

std::string open(DayCycle& copy, Int uid) {
    GameState& state = copy.state;
    if (copy.is_away()) return "请结束外出后打开盲盒。";
    const Value box = state.item(uid);
    if (box["kind"] != KIND) return "盲盒已不在这里。";
    if (!is_sealed(box["state"], state.day)) return "盲盒记录无效，未消耗物品。";
    const bool in_warehouse = box["inventory"] == IndustrialPark::WAREHOUSE;
    if (!in_warehouse && !StorageRules::shop_accessible(state, uid)) return "请先收货，再打开盲盒。";

    const std::string kind =
        NearbyLoot::draw_reward(box["state"]["box_seed"].whole(), box["state"]["box_day"].whole());
    if (in_warehouse && !may_lie_in_warehouse(ItemCatalog::get_definition(kind)))
        return "厂库无法接收这件物品，请将盲盒运回店铺后打开；盲盒已保留。";

    const GameState before = state;
    // The box goes first so that its own cells count as free for the thing; if there is still no
    // room, take_over(before) brings it back.
    state.erase_item(uid);
    const std::string place = in_warehouse ? IndustrialPark::WAREHOUSE : "shop";
    if (state.add_item(kind, place, state.first_space(kind, place)) > 0) return "";
    state.take_over(before);
    return "空间不足，请整理后再打开；盲盒已保留。";
}

}  // namespace SalvageBox
