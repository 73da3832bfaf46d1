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

std::string fitting_error(const CareerState& angler, const std::string& id, Int slot) {
    if (slot != 0 && slot != 1) return "请选择强化格。";
    if (angler.rod == 0) return "请先装备真实持有的鱼竿。";
    if (angler.tackle_count(id) <= 0) return "没有可安装的配件。";
    if (!angler.attachment(slot).empty()) return "先卸下这个格子里的配件。";
    const std::string other = angler.attachment(1 - slot);
    if (other == id) return "这件配件已经装在鱼竿上了。";
    return TackleStats::compatible(id, other) ? "" : "两种浮漂不能同时安装，请先卸下另一件浮漂。";
}

}  // namespace

std::string equip(DayCycle& shop, const std::string& id, Int slot) {
    const CareerState angler(shop);
    if (std::string refusal = fitting_error(angler, id, slot); !refusal.empty()) return refusal;
    List stored = Angling::stored_wear(angler.data, id);
    Int uses = CareerState::TACKLE_USES;
    if (stored.empty()) {
        shop.state.use_up(sources(angler.reach, id).front());
    } else {
        uses = stored[stored.size() - 1].whole();
        List others;
        for (Int piece = 0; piece < stored.size() - 1; ++piece) others.push(stored[piece]);
        Angling::store_wear(FishingProfile::edit(shop.state), id, others);
    }
    set_slot(shop.state, angler.rod, slot, id, uses);
    return "";
}

std::string remove(DayCycle& shop, Int slot) {
    const CareerState angler(shop);
    const std::string id = angler.attachment(slot);
    if (id.empty()) return "这个格子里没有配件。";
    List stored = Angling::stored_wear(angler.data, id);
    stored.push(angler.uses(slot));
    Angling::store_wear(FishingProfile::edit(shop.state), id, stored);
    set_slot(shop.state, angler.rod, slot, "", 0);
    return "";
}

void wear(GameState& state, Int rod) {
    const Value fitted = state.item(rod)["state"];
    for (const Int slot : {0, 1}) {
        const Int left = fitted["fishing_tackle_uses"][slot].whole() - 1;
        if (left >= 0)
            set_slot(state, rod, slot, left > 0 ? fitted["fishing_tackle_slots"][slot].text() : "", left);
    }
}

}  // namespace RodTackle
