#include "rules/trade/sign_attraction.h"

#include <algorithm>

#include "rules/guide/item_metadata.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_trade_roles.h"

namespace SignAttraction {

static constexpr Int RELATED = 30, SAME_CATEGORY = 10;
static constexpr Int BELOVED = 20;  // on top, for the one thing somebody comes for

bool is_on_show(const GameState& state, const Value& item) {
    return state.inventory_kind(item["inventory"]) == "showcase" && !StorageRules::is_kept(item) &&
           FoodQuality::usable(item);
}

List goods(const GameState& state) {
    List shown;
    for (const auto& [uid, item] : state.items().dict()) {
        if (is_on_show(state, item) && !shown.contains(item["kind"])) shown.push(item["kind"]);
    }
    return shown;
}

Int match_kind(const std::string& wanted, const std::string& shown) {
    if (wanted == shown) return SAME;
    const Value& tags = ItemMetadata::row(shown)["tags"];
    for (const Value& tag : ItemMetadata::row(wanted)["tags"].list()) {
        if (tags.contains(tag)) return RELATED;
    }
    const std::string& category = ItemCatalog::get_definition(wanted).category;
    return category == ItemCatalog::get_definition(shown).category ? SAME_CATEGORY : 0;
}

Int score(const Persona& persona, const List& shown) {
    if (CustomerTradeRoles::for_contact(persona.id) == "seller") return 0;
    Int best = 0;
    for (const std::string& kind : persona.pool.list()) {
        for (const Value& each : shown.list()) {
            const Int extra = persona.is_special() && each == kind ? BELOVED : 0;
            best = std::max(best, match_kind(kind, each) + extra);
        }
    }
    return best;
}

Personas pick(const Personas& pool, const List& shown, Int start, Int count) {
    struct Drawn {
        const Persona* persona;
        Int score;
    };
    std::vector<Drawn> drawn;
    for (Int turn = 0; turn < std::ssize(pool); ++turn) {
        const Persona* persona = pool[static_cast<std::size_t>(modulo(start + turn, std::ssize(pool)))];
        drawn.push_back({persona, score(*persona, shown)});
    }
    std::ranges::stable_sort(drawn, std::greater(), &Drawn::score);

    Personas picked;
    for (const Drawn& each : drawn) {
        if (std::ssize(picked) < count) picked.push_back(each.persona);
    }
    return picked;
}

std::string wanted(const Persona& persona, const List& shown, const std::string& otherwise) {
    Int best = 0;
    std::string result = otherwise;
    for (const std::string& kind : persona.pool.list()) {
        for (const Value& each : shown.list()) {
            const Int match = match_kind(kind, each);
            if (match <= best) continue;
            best = match;
            result = kind;
        }
    }
    return result;
}

}  // namespace SignAttraction
