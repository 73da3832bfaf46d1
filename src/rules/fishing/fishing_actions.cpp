// What the player does with rods, bait and fish.
#include "rules/day/explore_tables.h"
#include "rules/expedition/outing_equipment.h"
#include "rules/fishing/career_state.h"
#include "rules/fishing/casting.h"
#include "rules/fishing/fishing_aquarium.h"
#include "rules/fishing/fishing_bait.h"
#include "rules/fishing/fishing_chum.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/fishing/fishing_loadout.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/fishing/fishing_station.h"

namespace {

// Bait that finds no room yet stays a number; that isn't held against the rods.
std::string migrate(DayCycle& shop, const Value& /*argument*/) {
    // The rods come first, and a refusal there leaves the bait untouched. What the bait has to say
    // is only told to the player, and the action still succeeds.
    if (std::string refusal = FishingRods::migrate(shop); !refusal.empty()) return refusal;
    tell(shop, FishingBait::migrate(shop));
    return "";
}

// {rod, bag, keep_carried}: the bag that it goes into.
std::string choose_rod(DayCycle& shop, const Value& choice) {
    // Asked before the rod is looked at, so while outing equipment is blocked that reason is the
    // one the player reads.
    if (std::string refusal = OutingEquipment::blocked(shop); !refusal.empty()) return refusal;
    const Int rod = choice["rod"].whole();
    // Only a number above 0 is checked for reach. 0 or less names no rod to look for and goes
    // straight on to equip.
    if (rod > 0 && !FishingRods::accessible(FishingReach(shop), rod)) return "这根鱼竿已不在可用库存中。";
    return FishingLoadout::equip(shop.state, rod, choice["bag"].whole(), choice["keep_carried"].flag());
}

// Looking at a rod is choosing it, wherever it lies.
std::string open_rod(DayCycle& shop, const Value& rod) {
    // Reach is judged before migrate, so a rod that can't be opened changes nothing in the state.
    if (!FishingRods::accessible(FishingReach(shop), rod.whole()))
        return "鱼竿不在当前可用的背包或家中库存。";
    // Must stay ahead of select: FishingBait::migrate offers old bait first to the rod selected at
    // that moment, which is still the previous one.
    if (std::string refusal = migrate(shop, {}); !refusal.empty()) return refusal;
    FishingRods::select(shop.state, rod.whole());
    return "";
}

// Gives each action of the table the same level, `announced`. `run` is a plain function pointer,
// so a lambda passed here must not capture anything.
constexpr ExploreAction row(std::string_view name, std::string (*run)(DayCycle&, const Value&)) {
    return {name, run, DayCycle::Levels::announced};
}

// The lambdas turn the one argument of an action into what the rule function takes: a record with
// named fields where two things are chosen, the bare value where one is, and nothing where the
// state already tells. The names are the keys of the actions, so renaming one means changing
// whoever asks for it.
constexpr ExploreAction ACTIONS[] = {
    row("fishing_migrate", migrate),
    row("fishing_choose_rod", choose_rod),
    row("fishing_open_rod", open_rod),
    row("fishing_load_bait",
        [](DayCycle& shop, const Value& choice) {
            // Rod and bait are both plain numbers, so swapping them would compile without
            // complaint.
            return FishingBait::load_into(shop, choice["rod"].whole(), choice["bait"].whole());
        }),
    row("fishing_unload_bait",
        [](DayCycle& shop, const Value& rod) { return FishingBait::unload(shop, rod.whole()); }),
    row("fishing_fit_tackle",
        [](DayCycle& shop, const Value& choice) {
            return RodTackle::equip(shop, choice["id"], choice["slot"].whole());
        }),
    row("fishing_remove_tackle",
        [](DayCycle& shop, const Value& slot) { return RodTackle::remove(shop, slot.whole()); }),
    row("fishing_chum", [](DayCycle& shop, const Value&) { return FishingChum::activate(shop); }),
    row("fishing_cast", Cast::carry_out),
    row("fishing_land", Landing::carry_out),
    row("fishing_lose", [](DayCycle& shop, const Value&) { return Cast::lose(shop); }),
    row("fishing_queue", [](DayCycle& shop, const Value&) { return Landing::try_again(shop); }),
    row("fishing_pack",
        [](DayCycle& shop, const Value& target) { return FishingInventory::pack_pending(shop, target); }),
    row("fishing_release",
        [](DayCycle& shop, const Value&) { return FishingInventory::release_pending(shop); }),
    row("fishing_collect",
        [](DayCycle& shop, const Value& target) { return FishingInventory::collect_all(shop, target); }),
    row("fishing_process",
        [](DayCycle& shop, const Value& fish) { return FishingInventory::process(shop, fish.whole()); }),
    row("fishing_gift", FishingStation::gift),
    row("aquarium_put",
        [](DayCycle& shop, const Value& choice) {
            // The tank comes first and the fish second, here and in aquarium_take; both are uids
            // of the same type.
            return FishingAquarium::put_in(shop, choice["tank"].whole(), choice["fish"].whole());
        }),
    row("aquarium_take",
        [](DayCycle& shop, const Value& choice) {
            return FishingAquarium::take_out(shop, choice["tank"].whole(), choice["fish"].whole());
        }),
};

}  // namespace

// Only a view of ACTIONS, which must therefore keep static storage.
const std::span<const ExploreAction> FISHING_ACTIONS = ACTIONS;
