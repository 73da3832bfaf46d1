// Fitting tackle and taking it off. What was taken off never becomes a thing again: it is kept with the casts
// that are left in it, and the last one off goes on first.
#include <algorithm>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/fishing/angling.h"
#include "rules/fishing/career_state.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/fishing/tackle_stats.h"

namespace RodTackle {

// Uids of the pieces that lie within reach, lowest first, so that equip takes the same one for the
// same state; empty for an id that is no tackle.
std::vector<Int> sources(const FishingReach& reach, const std::string& id) {
    if (!TackleStats::info(id)) return {};
    const std::string kind = "fishing_" + id;
    std::vector<Int> pieces;
    for (const auto& [uid, item] : reach.state.items().dict())
        if (item["kind"] == kind && reach.has_inside(item)) pieces.push_back(uid.whole());
    std::ranges::sort(pieces);
    return pieces;
}

namespace {

void set_slot(GameState& state, Int rod, Int slot, const std::string& id, Int uses) {
    Edit fitted = state.edit_item(rod)["state"];
    fitted["fishing_tackle_slots"][slot] = id;
    fitted["fishing_tackle_uses"][slot] = uses;
}

}  // namespace

std::string equip(DayCycle& shop, const std::string& id, Int slot) {
    const CareerState angler(shop);
    // A bad slot goes on to fitting_error even without a rod, so the missing rod is named just for
    // slots that exist.
    if (Angling::is_tackle_slot(slot) && angler.rod == 0) return "请先装备真实持有的鱼竿。";
    const bool has_one = angler.tackle_count(id) > 0;
    std::string refusal =
        Angling::fitting_error(id, has_one, {angler.attachment(0), angler.attachment(1)}, slot);
    if (!refusal.empty()) return refusal;
    Int uses = Angling::take_up(FishingProfile::edit(shop.state), id);
    // 0 means that there was no laid-aside piece to take, so a new item is used up and starts with
    // full uses. front() needs a piece in reach; the count checked above has to vouch for that.
    if (uses == 0) {
        shop.state.use_up(sources(angler.reach, id).front());
        uses = CareerState::TACKLE_USES;
    }
    set_slot(shop.state, angler.rod, slot, id, uses);
    return "";
}

std::string remove(DayCycle& shop, Int slot) {
    const CareerState angler(shop);
    const std::string id = angler.attachment(slot);
    if (id.empty()) return "这个格子里没有配件。";
    Angling::lay_aside(FishingProfile::edit(shop.state), id, angler.uses(slot));
    set_slot(shop.state, angler.rod, slot, "", 0);
    return "";
}

void wear(GameState& state, Int rod) {
    const Value fitted = state.item(rod)["state"];
    for (const Int slot : {0, 1}) {
        // An empty slot has 0 uses and comes to -1, which is skipped. A piece with 1 left comes to
        // 0 and its id is cleared with it; with 5 it stays at 4.
        const Int left = fitted["fishing_tackle_uses"][slot].whole() - 1;
        if (left >= 0)
            set_slot(state, rod, slot, left > 0 ? fitted["fishing_tackle_slots"][slot].text() : "", left);
    }
}

}  // namespace RodTackle
