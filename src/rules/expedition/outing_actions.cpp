// Out of the door, through the town, and home again with what was found.
#include <algorithm>

#include "rules/day/explore_tables.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/survival.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/cargo.h"
#include "rules/trips/field_context.h"
#include "rules/trips/vehicles.h"

namespace {

std::string forage(DayCycle& shop, const Value& destination) {
    if (shop.is_away()) return "请先回到店里。";
    if (shop.phase != "morning") return "先收好店，再去附近找找吧。";
    if (!destination.is_nothing() && !destination.is_text()) return "请选择接收物资的位置。";
    return shop.survival().forage(shop.state, destination.is_text() ? destination.text() : "shop");
}

std::string prepare_loadout(DayCycle& shop, const Value& plan) {
    if (shop.phase != "morning") return "现在不能整理出发行装。";
    if (!plan.is_dict()) return "请选择出发行装。";
    const std::string vehicle = plan.has("vehicle") ? plan["vehicle"].text() : Vehicles::selected(shop.state);
    const std::vector<std::string> owned = Vehicles::options(shop.state);
    if (std::ranges::find(owned, vehicle) == owned.end()) return "请选择已经拥有的载具。";
    const FieldContext here = field_context(shop.exploration());
    if (!here.is_home() && here.vehicle != vehicle) return "已经在外面，请使用本次携带的载具。";
    std::string refusal = DepartureLoadout::apply(shop.state, plan, here);
    if (refusal.empty()) Vehicles::select(shop.state, vehicle);
    return refusal;
}

bool is_flag_or_absent(const Value& record, const KeyView& key) {
    return record[key].is_flag() || !record.has(key);
}
bool is_text_or_absent(const Value& record, const KeyView& key) {
    return record[key].is_text() || !record.has(key);
}

std::string set_out(DayCycle& shop, const Value& trip) {
    return shop.exploration().depart(trip["bag"].whole(), shop.phase, trip["place"], trip["insured"].flag(),
                                     trip.get("vehicle", "walk"));
}

std::string depart_loadout(DayCycle& shop, const Value& plan) {
    if (shop.phase != "morning") return "现在不能整理出发清单。";
    if (!plan["place"].is_text() || !is_flag_or_absent(plan, "insured")) return "请选择地点和背包。";
    if (!is_text_or_absent(plan, "vehicle")) return "请选择出行方式。";
    const FieldContext here = field_context(shop.exploration());
    if (std::string refusal = DepartureLoadout::apply(shop.state, plan, here); !refusal.empty())
        return refusal;
    return set_out(shop, plan);
}

std::string depart(DayCycle& shop, const Value& trip) {
    if (trip.is_whole()) return shop.exploration().depart(trip.whole(), shop.phase);
    if (!trip.is_dict()) return "请选择背包。";
    if (!trip["bag"].is_whole() || !trip["place"].is_text()) return "请选择地点和背包。";
    if (!is_flag_or_absent(trip, "insured")) return "投保选项无效。";
    if (!is_text_or_absent(trip, "vehicle")) return "请选择出行方式。";
    return set_out(shop, trip);
}

// As much as finds room. What doesn't fit keeps nothing else from being taken, and what he has put down
// himself comes last: he made room with it.
std::string collect_all(DayCycle& shop, const Value& /*argument*/) {
    if (!is_on_route(shop)) return "现在不能收取物资。";
    Exploration& exploration = shop.exploration();
    const auto lying = [&](Int find) { return exploration.record["pending"][find]; };
    bool took_something = false;
    for (const bool was_put_down : {false, true}) {
        for (Int find = 0; find < exploration.record["pending"].size(); ++find) {
            if (lying(find).has("returned_uid") != was_put_down) continue;
            while (lying(find)["quantity"].whole() > 0 && exploration.collect(find).empty())
                took_something = true;
        }
    }
    if (took_something) return "";
    return exploration.units_on_ground() > 0 ? "背包放不下，先腾出些空位。" : "物资已取完。";
}

std::string organize_bag(DayCycle& shop, const Value& /*argument*/) {
    if (!is_on_route(shop)) return "请在搜索后整理。";
    return shop.state.organize_inventory(carried_bag(shop), true);
}

// Whatever still lies there is given up.
std::string finish_place(DayCycle& shop, const Value& is_confirmed) {
    Exploration& exploration = shop.exploration();
    if (!is_confirmed.flag() || !ExplorationStages::current(exploration) || !is_on_route(shop))
        return "请确认结束当前地点。";
    if (!ExplorationStages::all_searched(exploration)) return "还有区域未搜索，请先返回区域搜完。";
    exploration.record.set("pending", List());
    const std::string place = exploration.current_place();
    const Value rooms = exploration.record["journeys"][place]["rooms"];
    for (const auto& [number, room] : rooms.dict())
        exploration.record.edit("journeys")[place]["rooms"][number]["ground"] = List();
    return exploration.return_home();
}

std::string return_to_shop(DayCycle& shop, const Value& store_finds) {
    if (!store_finds.is_flag()) return "请选择是否快速入库。";
    const Dict& outing = shop.exploration().record;
    if (shop.exploration().active()) {
        if (std::string refusal = shop.exploration().return_home(); !refusal.empty()) return refusal;
    } else if (outing["result"].empty()) {
        return "请先完成本次探索。";
    }

    const Int bag = outing["bag"].whole();
    const bool is_empty = shop.state.contents(shop.state.inner_id(bag)).empty();  // lost, or never filled
    std::string message = is_empty ? "已返回店铺。" : "已返回店铺，物资保留在背包中。";
    if (store_finds.flag() && !is_empty) {
        const UnloadReceipt stored = ShopQuickActions::store_returned_loot(shop.state, bag);
        message = stored.error.empty() ? stored.message : stored.error;  // full: the finds stay in the bag
    }
    // The vehicle was unloaded when the outing ended, but he may have put more into it since.
    UnloadReceipt cargo = Vehicles::unload_cargo(shop.state, shop.exploration().vehicle(), true);
    for (const Value& earlier : outing["result"]["cargo_report"]["destinations"].list())
        UnloadReport::record(cargo, shop.state, earlier["inventory"], earlier["quantity"].whole());
    UnloadReport::finish(cargo);
    tell(shop, cargo.moved + cargo.remaining > 0 ? message + "\n" + cargo.message : message);
    return "";
}

constexpr ExploreAction ACTIONS[] = {
    {"radar", [](DayCycle& shop, const Value&) { return shop.exploration().radar(shop.phase); }},
    {"forage", forage},
    {"prepare_loadout", prepare_loadout},
    {"depart_loadout", depart_loadout},
    {"depart", depart},
    {"advance",
     [](DayCycle& shop, const Value& destination) {
         return destination.is_text() ? shop.exploration().advance(destination) : "请选择前方路线。";
     }},
    {"revisit_area",
     [](DayCycle& shop, const Value& stage) {
         return stage.is_whole() ? ExplorationStages::revisit(shop.exploration(), stage.whole())
                                 : "请选择已到达的区域。";
     }},
    {"medicine",
     [](DayCycle& shop, const Value& uid) {
         return uid.is_whole() ? shop.exploration().use_medicine(uid.whole()) : "请选择急救包。";
     }},
    {"rotate_carried",
     [](DayCycle& shop, const Value& uid) {
         return uid.is_whole() ? shop.exploration().rotate_carried(uid.whole()) : "请选择要旋转的物品。";
     }},
    {"rotate_find",
     [](DayCycle& shop, const Value& find) {
         return find.is_whole() ? shop.exploration().rotate_find(find.whole()) : "请选择要旋转的物品。";
     }},
    {"search_transfer",
     [](DayCycle& shop, const Value& drag) { return shop.exploration().transfer_search(drag); }},
    {"collect_all", collect_all},
    {"organize_bag", organize_bag},
    {"collect",
     [](DayCycle& shop, const Value& find) {
         return find.is_whole() ? shop.exploration().collect(find.whole()) : "请选择物资。";
     }},
    {"discard_loot",
     [](DayCycle& shop, const Value& uid) {
         return uid.is_whole() ? shop.exploration().discard_loot(uid.whole()) : "请选择物资。";
     }},
    {"delete_place",
     [](DayCycle& shop, const Value& place) {
         return place.is_text() ? shop.exploration().delete_place(place) : "请选择地点。";
     }},
    {"restore_place",
     [](DayCycle& shop, const Value& place) {
         return place.is_text() ? shop.exploration().restore_place(place) : "请选择隐藏地点。";
     }},
    {"search_point",
     [](DayCycle& shop, const Value& point) {
         return point.is_text() ? shop.exploration().search_point(point) : "请选择搜索点。";
     }},
    {"search", [](DayCycle& shop, const Value&) { return shop.exploration().search_location(); }},
    {"abandon_loot", [](DayCycle& shop, const Value&) { return shop.exploration().abandon_loot(); }},
    {"return", [](DayCycle& shop, const Value&) { return shop.exploration().return_home(); }},
    {"finish_place", finish_place},
    {"return_to_shop", return_to_shop},
};

}  // namespace

const std::span<const ExploreAction> OUTING_ACTIONS = ACTIONS;
