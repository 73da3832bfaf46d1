/*
 * Weighs animals and meat, and turns one into the other with a knife. Butchering an animal and
 * cutting a piece follow one scheme: the checks come first and answer with a message for the
 * player, then a copy of the game state is changed, and the copy replaces the real state once
 * every piece has found room. An empty string means success. Piece sizes come from the MEAT table,
 * and an animal's yield from its weight times the ratio of its traits.
 */
#include "rules/livestock/livestock.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/animal_traits.h"

namespace Livestock {

static constexpr Int SMALL_PIECE_G = 100, ADULT_AGE = 3;

static const MeatSize* size_of(const std::string& kind) {
    auto found = std::ranges::find(MEAT, kind, &MeatSize::kind);
    return found == std::end(MEAT) ? nullptr : found;
}

bool is_animal(const std::string& kind) { return is_one_of(kind, {"rat", "chicken"}); }
bool houses_animals(const std::string& kind) { return is_one_of(kind, {"cage", "coop"}); }
bool is_meat(const std::string& kind) { return size_of(kind) != nullptr; }

std::string marks(const Value& animal) {
    if (!is_animal(animal["kind"])) return "";
    const std::string traits = AnimalTraits::names(animal);
    return (animal["state"]["sex"] == "male" ? "公" : "母") + (traits.empty() ? "" : " · " + traits);
}

// Takes the first size that is large enough, so MEAT must stay sorted from small to large: 100 g
// is rat_meat, 101 g is meat_medium, and anything above 400 g is still meat_large.
std::string meat_kind(Int grams) {
    for (const MeatSize& size : MEAT) {
        if (grams <= size.grams) return std::string(size.kind);
    }
    return "meat_large";
}

Int mass(const Value& item) {
    const MeatSize* size = size_of(item["kind"]);
    return size ? item["state"].get("mass_g", size->grams) : 0;
}

// A weight_g in the state wins over the usual weight. Without one, a chicken of age 2 weighs 250 g
// and one of age 3 weighs 1800 g; every other kind is weighed like a rat.
Int weight(const Value& item) {
    const Value& state = item["state"];
    bool adult = state["age"].whole() >= ADULT_AGE;
    Int usual = item["kind"] == "chicken" ? (adult ? 1800 : 250) : (adult ? 400 : 80);
    return state.get("weight_g", usual);
}

std::vector<Value> pieces(Int grams) {
    std::vector<Value> cut;
    while (grams > 0) {
        // Takes the largest size that still fits, and what is under 100 g becomes a last small
        // piece: 750 g gives 400, 200, 100 and 50.
        Int piece = grams >= 400 ? 400 : grams >= 200 ? 200 : std::min(grams, SMALL_PIECE_G);
        cut.push_back(Dict{{"kind", meat_kind(piece)}, {"mass_g", piece}});
        grams -= piece;
    }
    return cut;
}

Int meat_of(const Value& animal) {
    const double grams = static_cast<double>(weight(animal)) * AnimalTraits::meat_ratio(animal);
    // At least 1 g, so that cuts never comes back empty and a butchered animal leaves some meat.
    return std::max<Int>(1, rounded(grams));
}

std::vector<Value> cuts(const Value& animal) { return pieces(meat_of(animal)); }

static std::string knife_refusal(const Value& knife) {
    if (knife["kind"] != "boning_knife" || StorageRules::is_kept(knife)) return "需要剔骨刀。";
    return knife["state"].get("durability", 100) > 0 ? "" : "剔骨刀已损坏，先修好再分肉吧。";
}

static std::string lay_down(GameState& state, const std::string& kind, const std::string& inventory,
                            const Value& properties, const char* no_room) {
    // The cell is searched with the piece's own properties, the same that it is then added with.
    // An answer of 0 from add_item counts as a failure.
    Cell cell = state.first_space(kind, inventory, false, 0, properties);
    if (cell == GameState::NO_CELL) return no_room;
    return state.add_item(kind, inventory, cell, 1, properties) == 0 ? "肉块放置失败。" : "";
}

std::string butcher(GameState& state, Int knife, Int animal) {
    if (std::string refusal = knife_refusal(state.item(knife)); !refusal.empty()) return refusal;
    const Value body = state.item(animal);
    if (!is_animal(body["kind"])) return "请把刀拖到动物身上。";
    if (AnimalLifecycle::is_dead(body)) return "死亡动物不能作为食材。";
    if (StorageRules::is_protected(body)) return "动物已留用，请先取消留用后再宰杀。";

    GameState copy = state;
    for (const Value& piece : cuts(body)) {
        Dict properties{{"mass_g", piece["mass_g"]}, {"species", body["kind"]}, {"born_day", copy.day}};
        std::string refusal =
            lay_down(copy, piece["kind"], "shop", properties, "店铺放不下肉块，请先腾出位置。");
        if (!refusal.empty()) return refusal;
    }
    // The animal goes last, so its own place isn't free while the pieces are being laid down.
    copy.erase_item(animal);
    state.take_over(copy);
    state.changed();
    return "";
}

std::string cut_meat(GameState& state, Int knife, Int meat) {
    if (std::string refusal = knife_refusal(state.item(knife)); !refusal.empty()) return refusal;
    const Value piece = state.item(meat);
    if (!is_meat(piece["kind"])) return "请把刀拖到肉块上。";
    if (StorageRules::is_kept(piece)) return "这块肉已留用，取消留用后再分肉吧。";
    if (mass(piece) <= SMALL_PIECE_G) return "这块肉已经是小份了。";

    GameState copy = state;
    Dict properties = StackTradeCredit::properties_for(piece, 1);
    // The small pieces inherit the properties of the old one but for this one, and for mass_g,
    // which is set anew for each.
    properties.erase("medium_horizontal");
    // Here the old piece goes first, unlike in butcher, so that the portions can use the room it
    // leaves.
    copy.use_up(meat);
    // 250 g gives 100, 100 and 50, each laid down as rat_meat whatever animal it came from.
    for (Int left = mass(piece); left > 0; left -= SMALL_PIECE_G) {
        properties.set("mass_g", std::min(left, SMALL_PIECE_G));
        std::string refusal =
            lay_down(copy, "rat_meat", piece["inventory"], properties, "放不下切好的肉，请先腾出位置。");
        if (!refusal.empty()) return refusal;
    }
    state.take_over(copy);
    state.changed();
    return "";
}

}  // namespace Livestock
