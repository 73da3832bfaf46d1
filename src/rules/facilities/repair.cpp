#include "rules/facilities/repair.h"

#include <algorithm>

#include "base/text.h"
#include "rules/facilities/supplies.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/menu/opening_supplies.h"
#include "rules/shop/shop_quick_actions.h"

bool RepairAttraction::available(const GameState& state) {
    return std::ranges::any_of(state.contents("shop"), [](const Value& item) {
        return item["kind"] == "repair_bench" && !StorageRules::is_kept(item);
    });
}

Dict Repair::requirements_for(const std::string& kind, Int durability, Int points) {
    const Int lost = std::max<Int>(0, AS_NEW - durability);
    Dict units;
    for (const auto& [material, reach] : ItemCatalog::get_definition(kind).mended_with.dict()) {
        const Int restored = points * reach.whole();
        units.set(material, (lost + restored - 1) / restored);
    }
    return units;
}

static bool may_mend(const GameState& state, const Value& bench, Int level) {
    return FacilityUpgrade::level(bench) >= level || OpeningSupplies::enabled(state, "manual");
}

static std::string units_of(const KeyView& material, Int units) {
    return format_text("%s ×%d", ItemCatalog::name_of(material), units);
}

// Adds what is needed and what is there, and says so.
static void plan_materials(Dict& plan, const Supplies& found) {
    std::string text = plan["text"], missing;
    Int cost = 0, available = 0;
    for (const auto& [material, required] : plan["requirements"].dict()) {
        const Int units = required.whole(), there = found.stock[material].whole();
        cost += units;
        available += there;
        text += format_text("\n%s（已放 %d）", units_of(material, units), there);
        if (there >= units) continue;
        missing += (missing.empty() ? "还缺：" : "、") + units_of(material, units - there);
    }
    plan.set("cost", cost);
    plan.set("available", available);
    plan.set("materials", found.materials);
    plan.set("stock", found.stock);
    plan.set("text", text);
    plan.set("error", missing);
}

Dict Repair::preview(Int uid) const {
    Dict plan{{"error", ""},     {"uid", uid},          {"inventory", ""},
              {"before", 0},     {"after", AS_NEW},     {"cost", 0},
              {"available", 0},  {"materials", List()}, {"requirements", Dict()},
              {"stock", Dict()}, {"text", ""},          {"reason", ""}};
    auto refused = [&](const std::string& reason) {
        plan.set("error", reason);
        return plan;
    };
    const Value& equipment = _state.item(uid);
    const std::string& kind = equipment["kind"];
    const Int level = ItemCatalog::equipment_level(kind);
    if (level == 0) return refused("请选择需要维修的装备。");
    plan.set("inventory", equipment["inventory"]);
    if (_state.inventory_kind(equipment["inventory"]) != "repair_bench")
        return refused("先把装备和零件放入同一维修台。");
    const Value& wear = equipment["state"]["durability"];
    const Value durability = wear.is_nothing() ? Value(AS_NEW) : wear;
    if (!durability.is_whole(0, AS_NEW)) return refused("装备耐久无效，不能维修。");
    plan.set("before", durability);
    const Value& bench = _state.owner_of(equipment["inventory"]);
    if (!may_mend(_state, bench, level)) {
        plan.set("reason", "level");
        return refused(format_text("需要 %d 级维修台。", level));
    }

    const Int points = FacilityUpgrade::limit(bench, "repair_points");
    plan.set("requirements", requirements_for(kind, durability.whole(), points));
    plan.set("text", format_text("%s：耐久 %d → 100。", ItemCatalog::name_of(kind), durability.whole()));
    plan_materials(plan, find_supplies(_state.contents(equipment["inventory"]), plan["requirements"]));
    return durability == AS_NEW ? refused("装备已经完好，不需要消耗零件。") : plan;
}

std::string Repair::repair(Int uid) {
    const Dict plan = preview(uid);
    if (plan["error"] != "") return plan["error"];
    use_supplies(_state, plan["materials"]);
    _state.edit_item(uid)["state"]["durability"] = AS_NEW;
    _state.changed();
    return "";
}

bool Repair::shop_material(const GameState& state, const Value& item) {
    const Value* thing = &item;
    for (Int steps = 0; steps <= state.inventories.size(); ++steps) {  // more of them only lead in a circle
        if (thing->is_nothing() || StorageRules::is_kept(*thing) || (*thing)["state"].has("factory_hold"))
            return false;
        const Value& inventory = (*thing)["inventory"];
        if (inventory == "shop") return true;
        if (state.inventory_kind(inventory) != "crate") return false;
        thing = &state.owner_of(inventory);
    }
    return false;
}

std::string Repair::quick_add(Int uid) {
    const Dict plan = preview(uid);
    if (plan["reason"] != "") return plan["error"];
    if (plan["requirements"].empty() || plan["before"] == AS_NEW) return "请先放入需要维修的装备。";
    return fill_materials(plan["inventory"], plan["requirements"], plan["stock"]);
}

std::string Repair::fill_materials(const std::string& inventory, const Value& requirements,
                                   const Value& stock) {
    if (lacks_nothing(requirements, stock)) return LACKS_NOTHING;
    bool added = false;
    const Dict items = _state.items();
    for (const auto& [kind, required] : requirements.dict()) {
        Int missing = required.whole() - stock[kind].whole();
        for (const auto& [uid, item] : items.dict()) {
            if (missing <= 0) break;
            if (item["kind"] != kind.text() || !shop_material(_state, item)) continue;
            const Int units = std::min(missing, item["quantity"].whole());
            if (ShopQuickActions::move_units(_state, uid.whole(), inventory, units) < units)
                return "台内空间不足，请先拖出多余物品。";
            missing -= units;
            added = true;
        }
    }
    if (!added) return "店铺地面和储物箱中没有可补充的未留用材料。";
    _state.changed();
    return "";
}
