#include "rules/facilities/supplies.h"

#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"

Supplies find_supplies(const std::vector<Value>& things, const Value& requirements) {
    Supplies found;
    for (const auto& [kind, required] : requirements.dict()) {
        Int stock = 0, missing = required.whole();
        for (const Value& thing : things) {
            if (thing["kind"] != kind.text() || StorageRules::is_kept(thing)) continue;
            const Int units = std::min(missing, thing["quantity"].whole());
            stock += thing["quantity"].whole();
            missing -= units;
            if (units > 0) found.materials.push(Dict{{"uid", thing["uid"]}, {"quantity", units}});
        }
        found.stock.set(kind, stock);
        if (missing > 0) found.enough = false;
    }
    return found;
}

void use_supplies(GameState& state, const Value& materials) {
    for (const Value& line : materials.list()) state.use_up(line["uid"].whole(), line["quantity"].whole());
}
