// An insured outing: what was insured comes home as it was, if the worst happens. So the shop has to be sound
// with it, too.
#include "base/text.h"
#include "rules/day/checks.h"
#include "rules/expedition/equipment_insurance.h"
#include "rules/expedition/exploration.h"
#include "rules/items/game_state.h"

namespace SnapshotChecks {

namespace {

// The bag counts as one of these, since it has to be in the list itself.
constexpr Int MOST_INSURED = 1000;

// Refers to the world and the record, so both must outlive it. The order of the members matters,
// as later ones are worked out from earlier ones: bag 12 gives the grid "container_12", and a
// policy without a start_uid of its own takes that of the outing as its limit.
struct Insurance {
    const SavedWorld& world;
    const Value& entries;  // the policy
    const Value& outing = world.expedition;
    const Value& bag = outing["bag"];
    std::string bag_grid = format_text("container_%d", bag.whole());
    Int first_uid = outing["start_uid"].whole();  // of what was found on the way
    Int limit = entries.get("start_uid", first_uid);
    bool equipment_only = entries["scope"] == "equipment";
};
using Policy = const Insurance&;

// The order counts: items is known to be a table before the bag is looked up in it. With an outing
// that starts at 40 and a next_uid of 55, a limit from 40 to 55 passes.
constexpr Check<Insurance> POLICY[] = {
    {"scope", [](const Value& scope) { return scope == "equipment"; }, "承保范围无效。"},
    {[](Policy policy) {
         return policy.outing["status"] != "home" && policy.entries["items"].is_dict() &&
                policy.entries["inventory"].is_dict();
     },
     "投保记录无效。"},
    {[](Policy policy) {
         const Value& value = policy.entries["value"];
         const Int premium = EquipmentInsurance::premium_for(value.whole());
         return whole<1>(value) && policy.entries["premium"] == premium;
     },
     "保费记录无效。"},
    {[](Policy policy) {
         const Value& items = policy.entries["items"];
         return items.has(policy.bag) && items.size() <= MOST_INSURED;
     },
     "缺少承保背包。"},
    {"start_uid", [](const Value& uid) { return uid.is_whole(); }, "承保时间记录无效。"},
    {[](Policy policy) { return policy.limit >= policy.first_uid && policy.limit <= policy.world.next_uid; },
     "承保时间记录无效。"},
};

std::string item_error(Policy policy, const Key& uid, const Value& item) {
    // Numbers from the limit on were given out after the policy began, so those things can't be
    // insured.
    if (!uid.is_whole() || uid.whole() < 1 || uid.whole() >= policy.limit || !item.is_dict())
        return "承保物品记录无效。";
    // The bag passes wherever it lies, even when only equipment is insured.
    if (policy.bag == uid.whole()) return "";
    const std::string& inventory = item["inventory"];
    const bool is_equipment = is_one_of(inventory, {"worn", "hands"});
    if (!is_equipment && inventory != policy.bag_grid) return "承保物品不在随身装备或背包。";
    return policy.equipment_only && !is_equipment ? "装备保险不承保背包内物品。" : "";
}

}  // namespace

// Plays the worst through on a state of its own: the belongings are lost, the insured ones come
// back, and the shop that remains must pass the checks like any other save.
std::string insurance_error(const SavedWorld& world) {
    const Value& record = world.expedition["insurance"];
    if (!record.is_nothing() && !record.is_dict()) return "投保记录无效。";
    // An empty record means that nothing is insured.
    if (record.empty()) return "";
    const Insurance policy{world, record};
    if (std::string error = first_error<Insurance>(POLICY, policy); !error.empty()) return error;

    for (const auto& [uid, item] : record["items"].dict())
        if (std::string error = item_error(policy, uid, item); !error.empty()) return error;

    GameState state;
    state.inventories = world.inventories;
    state.set_items(world.items, world.places);
    EquipmentInsurance::lose_belongings(state, policy.bag.whole(), record);
    EquipmentInsurance::clear_loot_marks(state);

    // A copy, so that the world being checked stays as it is.
    Value home = world.entries;
    home.set("items", state.items());
    home.set("inventories", state.inventories);
    home.set("exploration", Exploration::empty_record());
    if (home["inventories"]["shop"].has("freight"))  // who is on the road fights with what he has there
        home.edit("inventories")["shop"]["freight"]["trip"] = Dict();
    // The places were worked out for the old items and have to be brought up to those left after
    // the loss.
    ItemPlaces places = world.places;
    places.follow(world.items, state.items());
    const std::string error = validation_error(home, places, world.entries);  // whose items are sound
    return error.empty() ? "" : "承保快照：" + error;
}

}  // namespace SnapshotChecks
