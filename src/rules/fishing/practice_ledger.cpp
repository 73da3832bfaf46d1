/*
 * Keeps a practice angler's whole state in one profile record, data, and a purse, cash, and works
 * on them with the same Angling helpers as RodTackle. Buying adds counts or laid-aside tackle, fit
 * and take_off move tackle between that pile and the equipped rod, and the getters read the result
 * back for a cast. A catch goes from begin_cast to land, which weighs it into pending, and from
 * there to store_pending or release_pending; while pending is filled, no new cast begins. Refusals
 * come back as text and leave the record as it was.
 */
#include "rules/fishing/practice_ledger.h"

#include <algorithm>

#include "rules/fishing/angling.h"
#include "rules/fishing/career_state.h"
#include "rules/fishing/estuary_balance.h"
#include "rules/fishing/fish_food.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/fishing/fishing_station.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/items/item_catalog.h"

static constexpr Int LIMIT_G = 30000;

Dict PracticeLedger::begun() {
    Dict profile = FishingProfile::initial(true);
    profile.erase("bait_inventory_version");
    profile.set("rods", Dict{{"riverwatch", 1}});
    profile.set("secondary_attachments", Dict());
    profile.edit("supplies")["bait"] = 10;
    return profile;
}

const FishingRod& PracticeLedger::rod() const { return RodStats::info(data["equipped"]); }
bool PracticeLedger::has_bait() const {
    return data["supplies"]["bait"].whole() > 0 && data.get("bait_enabled", true);
}

// Names of the records, the rod's two places apart.
static std::string_view fitted_key(Int slot) { return slot == 0 ? "attachments" : "secondary_attachments"; }
// Uses belong to the rod as well as the slot, so changing rods moves no tackle: forest keeps
// forest_tackle_uses and forest_tackle_uses_2 while another rod is in hand.
static std::string uses_key(const std::string& rod, Int slot) {
    return rod + (slot == 0 ? "_tackle_uses" : "_tackle_uses_2");
}

// Buying

std::string PracticeLedger::kind_of(const std::string& id) {
    if (id == "knife") return "boning_knife";
    // RodStats::info falls back to the first rod for an unknown id, so comparing the id it returns
    // is the test for a rod: forest gives fishing_rod_forest, cork gives fishing_cork.
    return (RodStats::info(id).id == id ? "fishing_rod_" : "fishing_") + id;
}

std::string PracticeLedger::buy(const std::string& id) {
    const bool is_rod = RodStats::info(id).id == id, is_tool = id == "bait" || id == "knife";
    if (!is_rod && !is_tool && !TackleStats::info(id)) return "请选择有效渔具。";
    if (is_rod && data["rods"].has(id)) return "已经有这根鱼竿了。";
    const Int price = ItemCatalog::get_definition(kind_of(id)).price;
    if (cash < price) return "现金不足。";
    cash -= price;
    if (TackleStats::info(id)) {
        // New tackle joins the pile that take_off fills, with its full uses, and fit later draws
        // on both alike through take_up.
        Angling::lay_aside(data.edit(), id, CareerState::TACKLE_USES);
    } else {
        data.edit(is_rod ? KeyView("rods") : KeyView("supplies"))[id] += 1;
    }
    return "";
}

std::string PracticeLedger::equip_rod(const std::string& id) {
    if (!data["rods"].has(id)) return "请先装备鱼竿。";
    data.set("equipped", id);
    return "";
}

std::string PracticeLedger::load_bait(bool is_wanted) {
    if (is_wanted && data["supplies"]["bait"].whole() <= 0) return "没有可装入的鱼饵。";
    data.set("bait_enabled", is_wanted);
    return "";
}

std::string PracticeLedger::attachment(Int slot) const { return data[fitted_key(slot)][data["equipped"]]; }

std::vector<std::string> PracticeLedger::active_tackle() const {
    std::vector<std::string> fitted;
    for (const Int slot : {0, 1})
        if (const std::string id = attachment(slot); !id.empty()) fitted.push_back(id);
    return fitted;
}

std::string PracticeLedger::fit(const std::string& tackle, Int slot) {
    const bool has_one = data["supplies"][tackle].whole() > 0;
    std::string refusal = Angling::fitting_error(tackle, has_one, {attachment(0), attachment(1)}, slot);
    if (!refusal.empty()) return refusal;
    data.set(uses_key(data["equipped"], slot), Angling::take_up(data.edit(), tackle));
    data.edit(fitted_key(slot))[data["equipped"]] = tackle;
    return "";
}

void PracticeLedger::take_off(Int slot) {
    const std::string id = attachment(slot);
    if (id.empty()) return;
    // Laid aside first, since _empty erases the count that is passed on here.
    Angling::lay_aside(data.edit(), id, data[uses_key(data["equipped"], slot)].whole());
    _empty(slot);
}

void PracticeLedger::_empty(Int slot) {
    data.erase(uses_key(data["equipped"], slot));
    data.edit(fitted_key(slot)).erase(data["equipped"]);
}

void PracticeLedger::_wear_tackle() {
    for (const Int slot : {0, 1}) {
        if (attachment(slot).empty()) continue;
        const std::string key = uses_key(data["equipped"], slot);
        const Int left = data[key].whole() - 1;
        data.set(key, left);
        // A piece with 1 use left drops to 0 on this cast and leaves the slot at once; with 2 it
        // stays with 1.
        if (left <= 0) _empty(slot);
    }
}

double PracticeLedger::window_size() const {
    // Half the width: riverwatch with cork and bait gives 0.052 + 0.006 + 0.002 = 0.060.
    return rod().window + TackleStats::window_bonus(active_tackle()) + (has_bait() ? 0.002 : 0);
}

// Fishing

Int PracticeLedger::_creel_g() const {
    Int grams = 0;
    for (const Value& fish : data["fish"].list()) grams += fish["weight_g"].whole();
    return grams;
}

std::string PracticeLedger::cast_error() const {
    if (!data["pending"].empty()) return "先把刚钓到的鱼收进鱼篓，或将它放生。";
    if (!data["rods"].has(data["equipped"])) return "请先装备鱼竿。";
    // A creel of exactly 30000 g is full here, though store_pending still lets a fish fill it to
    // that mark: 29000 g takes one of 1000 g, and the next cast is refused.
    const bool is_full = data["fish"].size() >= FishingCapacity::COUNT_LIMIT || _creel_g() >= LIMIT_G;
    return is_full ? "鱼篓已满，先回家整理鱼获。" : "";
}

Dict PracticeLedger::begin_cast(Random& chance) {
    if (!cast_error().empty()) return {};
    const FishSpecies fish = Angling::draw_at_lake(data, rod(), 1, chance);
    const Int grams = EstuaryBalance::roll_weight(fish, FishingStation::PLACE_ID, false, chance);
    const Dict caught = Angling::hooked(data.edit(), fish.id, grams, 1);
    // Spent after the draw, which so still has this bait in the record it gets. Bait and tackle
    // are used up by the bite, whether or not the fish is landed later.
    if (has_bait()) data.edit("supplies")["bait"] -= 1;
    _wear_tackle();
    return caught;
}

void PracticeLedger::land(const Value& caught) {
    if (data["pending"].empty()) data.set("pending", Angling::weighed(data.edit(), caught));
}

std::string PracticeLedger::store_pending() {
    const Value caught = data["pending"];
    const Int grams = caught["weight_g"].whole();
    if (grams > FishingCapacity::NEW_FISH_LIMIT_G) return FishingCapacity::TOO_HEAVY;
    if (data["fish"].size() >= FishingCapacity::COUNT_LIMIT || _creel_g() + grams > LIMIT_G)
        return "鱼篓装不下。这条鱼会保留，可先回家腾出空间。";
    if (caught.empty()) return "";
    data.edit("fish").push(caught);
    data.edit("xp") += 10;
    release_pending();
    return "";
}

void PracticeLedger::release_pending() { data.set("pending", Dict()); }

std::string PracticeLedger::process_fish(Int catch_id) {
    if (data["supplies"]["knife"].whole() <= 0) return FishFood::NO_KNIFE;
    List kept;
    std::string refusal = "找不到店内这条鱼。";
    for (const Value& fish : data["fish"].list()) {
        const std::string& species = fish["id"];
        const Int grams = fish["weight_g"].whole();
        if (fish["uid"] == catch_id) refusal = FishFood::processing_error(species, grams);
        // Keeps the fish unless it is the wanted one and may be cut. The text starts as not found,
        // and a match replaces it with the verdict of processing_error, which is empty for leave
        // to go on.
        if (fish["uid"] != catch_id || !refusal.empty()) {
            kept.push(fish);
            continue;
        }
        const Int meat = FishFood::edible_grams(species, grams);
        data.edit("meat_g") += meat;
        data.edit("remainder_g") += grams - meat;
    }
    data.set("fish", kept);
    return refusal;
}
