// Loading a shop, opening and closing it, and whether one may rest.
#include "rules/business/phone_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/day/day_cycle.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/industry/remote_factory.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/husbandry.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/trading.h"

namespace {

// Kept apart from restore(), which plan_night also calls for its copy; this belongs to loading
// alone.
void finish_loading(DayCycle& cycle) {
    FacilityUpgrade::expand_legacy_spaces(cycle.state);
    cycle.state.changed();
}

}  // namespace

std::string DayCycle::load_from(SaveStore& store) {
    const std::vector<SaveStore::Slot> slots = store.candidates();
    // An older save in the other slot doesn't help: playing on from there would write over this one.
    if (!slots.empty() && SnapshotChecks::is_of_later_version(slots[0].snapshot->world()))
        return SnapshotChecks::LATER_VERSION;
    for (const auto& slot : slots) {
        // The first slot that can be restored is taken. A refused restore() returns before it
        // touches this shop, so the next slot can be tried on the same object.
        if (!restore(*slot.snapshot).empty()) continue;
        finish_loading(*this);
        store.protect_loaded(slot.slot);
        return "";
    }
    // None is sound. One whose things overlap is mended, tried on a copy, written into the other slot, and
    // only then taken: the damaged one stays on the disk.
    for (const auto& slot : slots) {
        const LayoutCheck mended = prepare_layout_snapshot(*slot.snapshot);
        // Only a slot in which something was moved counts as mended; without that there is nothing
        // new to write.
        if (!mended.error.empty() || mended.moved == 0) continue;
        if (Shop copy; !copy.cycle.restore(mended.snapshot).empty()) continue;
        // The protected slot must be set before write(), so that the damaged save is not the one
        // written over. If writing is refused, the old protection is put back and this shop is
        // still as it was.
        const int protected_before = std::exchange(store.protected_slot, slot.slot);
        if (std::string refusal = store.write(mended.snapshot); !refusal.empty()) {
            store.protected_slot = protected_before;
            return refusal;
        }
        if (std::string refusal = restore(mended.snapshot); !refusal.empty()) return refusal;
        finish_loading(*this);
        return "";
    }
    return "没有可读取的有效存档，现有进度没有改变。";
}

std::string DayCycle::open_shop() {
    if (weekly().ended()) return LEASE_ENDED;
    if (std::string refusal = away_refusal("open_shop"); !refusal.empty()) return refusal;
    if (phone_orders().blocks_opening()) return "订来的东西还在柜台上，拖回库存后就能迎客了。";
    if (phase != "morning") return "今天已经开过店了。";
    if (state.minute >= LAST_OPENING) return TOO_LATE;

    // The refusals all lie above this line, so from here on the opening goes through to the end.
    phase = "open";
    RemoteFactory::staff_today(state);
    trading.trading_open = true;
    trading.lock_display();
    FishingBond::attach(trading);
    trading.schedule_remaining_hours();
    changed();
    return "";
}

std::string DayCycle::close_shop() {
    if (weekly().ended()) return LEASE_ENDED;
    // This is asked before the phase, so a customer's things left in the shop refuse the closing
    // even when it is not open.
    const auto& items = state.items().dict();
    if (std::ranges::any_of(items,
                            [](const auto& entry) { return StorageRules::is_customers_own(entry.value); }))
        return "哎哎，我的装备还在你这儿呢，修好还我再关门吧。";
    if (phase != "open") return "还没开张呢，拉一下门边的把手吧。";

    phase = "evening";
    CustomerVisits::send_away(trading);
    trading.trading_open = false;
    trading.clear_basket();
    changed();
    return "";
}

std::string DayCycle::night_gate() const {
    if (weekly().ended()) return LEASE_ENDED;
    if (std::string refusal = away_refusal("rest"); !refusal.empty()) return refusal;
    // The phase "morning" passes as well as "evening", so a day can be ended without opening the
    // shop.
    if (phase == "open") return "店还开着呢，先拉下卷帘门，再安心休息吧。";
    if (weekly().wants_answer())
        return "今天该交租了。到电话的关系里找陆掌柜，付租金或商量延期，再安心休息吧。";
    return husbandry.crowding();
}
