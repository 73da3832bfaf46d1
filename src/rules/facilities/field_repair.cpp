/*
 * Mends weapons and armour with kits, in the field or at home. The rules all lie in preview: use
 * asks it again before it changes anything, and supplies asks it about each kit to list those that
 * would serve. At home the shop's reach decides which things count, elsewhere it is what he
 * carries.
 */
#include "rules/facilities/field_repair.h"

#include <algorithm>

#include "base/text.h"
#include "rules/combat/home_equipment.h"
#include "rules/facilities/repair.h"
#include "rules/items/armor.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"

namespace FieldRepair {

static constexpr Kit KITS[] = {
    {.kind = "advanced_repair_kit", .restore = 80, .weapons = true, .armor = true},
    {.kind = "weapon_repair_kit", .restore = 45, .weapons = true, .armor = false},
    {.kind = "armor_repair_kit", .restore = 45, .weapons = false, .armor = true},
};

const Kit* find_kit(const std::string& kind) {
    const Kit* kit = std::ranges::find(KITS, kind, &Kit::kind);
    return kit == std::end(KITS) ? nullptr : kit;
}

// Equipment without a written durability counts as new.
Int durability(const Value& equipment) { return equipment["state"].get("durability", Repair::AS_NEW); }

// The kit has to lie in the bag itself, while the target may also be worn or in his hands.
static bool are_carried(const Value& kit, const Value& target, const std::string& bag) {
    return kit["inventory"] == bag && is_one_of(target["inventory"], {bag, "worn", "hands"});
}

std::string preview(const GameState& state, Int kit_uid, Int target_uid, const std::string& bag,
                    bool in_combat, bool at_home) {
    if (in_combat) return "战斗中无法维修，请在安全的探索间隙使用。";
    const Value &used = state.item(kit_uid), &target = state.item(target_uid);
    if (used.is_nothing() || target.is_nothing()) return "维修包或装备已不存在。";
    const Kit* kit = find_kit(used["kind"]);
    if (!kit || StorageRules::is_protected(used)) return "请选择未留用的维修包。";
    if (at_home) {
        if (!HomeEquipment::accessible(state, kit_uid) || !HomeEquipment::accessible(state, target_uid))
            return "请选择店内物资和自己的装备。";
    } else if (!are_carried(used, target, bag)) {
        return "只能使用随身维修包维修随身装备。";
    }
    const std::string& kind = target["kind"];
    const Int level = ItemCatalog::equipment_level(kind);
    // This has to come before the next check, which takes whatever isn't armour for a weapon;
    // level 0 keeps other things out.
    if (StorageRules::is_customers_own(target) || level == 0) return "请选择自己的武器或护甲。";
    if (!(Armor::is_armor(kind) ? kit->armor : kit->weapons)) return "维修包类型与装备不符。";
    if (level > kit->level) return "维修包等级不足。";
    return durability(target) >= Repair::AS_NEW ? "装备已经完好。" : "";
}

std::string use(GameState& state, Int kit_uid, Int target_uid, const std::string& bag, bool in_combat,
                bool at_home) {
    std::string refusal = preview(state, kit_uid, target_uid, bag, in_combat, at_home);
    if (!refusal.empty()) return refusal;
    // Worked out while the kit is still there to be read. From 20, a kit of 45 makes 65; a sum
    // above AS_NEW is cut down to it.
    const Int restored = durability(state.item(target_uid)) + find_kit(state.item(kit_uid)["kind"])->restore;
    state.edit_item(target_uid)["state"]["durability"] = std::min(Repair::AS_NEW, restored);
    state.use_up(kit_uid);
    state.changed();
    return "";
}

// One entry for each kind of kit, shown by the first stack found: stacks of 2 and 3 make one entry
// with a count of 5. For a target that is as good as new the list is empty, since preview refuses
// every kit.
std::vector<Supply> supplies(const GameState& state, Int target, const std::string& bag, bool at_home) {
    std::vector<Supply> found;
    for (const auto& [uid, item] : state.items().dict()) {
        if (!find_kit(item["kind"]) || !preview(state, uid.whole(), target, bag, false, at_home).empty())
            continue;
        const auto known =
            std::ranges::find(found, item["kind"], [](const Supply& supply) { return supply.first["kind"]; });
        if (known == found.end())
            found.push_back({item, item["quantity"].whole()});
        else
            known->count += item["quantity"].whole();
    }
    return found;
}

}  // namespace FieldRepair
