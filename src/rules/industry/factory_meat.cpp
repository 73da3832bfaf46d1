/*
 * Takes meat from a stack by weight and turns a noted part back into a thing. Both return false
 * where a piece finds no cell.
 */
#include "rules/industry/factory_meat.h"

#include "rules/items/game_state.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/livestock/livestock.h"
#include "rules/shop/shop_quick_actions.h"

bool take_meat(GameState& state, Int uid, Int grams) {
    // With pieces of 500 g, 1200 g are two whole pieces and a cut of 200 g. Of three pieces the
    // last shrinks to 300 g; of four, one more is taken and a piece of 300 g is added.
    const Int mass = Livestock::mass(state.item(uid)), cut = grams % mass;
    if (grams >= mass) ShopQuickActions::take(state, uid, grams / mass);
    // This comes before the next look at the stack, which may be gone by now.
    if (cut == 0) return true;
    if (state.item(uid)["quantity"] == 1) {
        state.edit_item(uid)["state"]["mass_g"] = mass - cut;
        return true;
    }
    const Value stack = state.item(uid);
    Dict rest = StackTradeCredit::properties_for(stack, 1);
    rest.set("mass_g", mass - cut);
    ShopQuickActions::take(state, uid, 1);
    const bool rotated = stack["rotated"].flag();
    const std::string& kind = stack["kind"];
    const Cell cell = state.first_space(kind, stack["inventory"], rotated, 0, rest);
    return cell != GameState::NO_CELL && state.add_item(kind, stack["inventory"], cell, 1, rest, rotated) > 0;
}

bool unpack_meat(GameState& state, const Value& part, const std::string& inventory) {
    const std::string& kind = part["kind"];
    Dict properties = part["props"];
    properties.set("mass_g", part["mass"]);
    const Cell cell =
        state.first_space(kind, inventory, false, 0, GameState::creation_properties(kind, properties));
    return cell != GameState::NO_CELL && state.add_item(kind, inventory, cell, 1, properties) > 0;
}
