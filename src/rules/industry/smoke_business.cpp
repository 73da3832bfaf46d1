#include "rules/industry/smoke_business.h"

#include "base/chance.h"
#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/menu/opening_profiles.h"

Int SmokeBusiness::bonus(GameState& state, const std::string& batch) {
    constexpr double LUCK = 0.25;
    if (OpeningProfiles::identity(state) != "mechanic") return 0;
    const Int batches = state.inventories["shop"]["smoke_batch_serial"].whole();
    state.inventories.edit("shop")["smoke_batch_serial"] = batches + 1;
    return Random(text_hash(format_text("smoke:%d:%s", batches, batch))).real() < LUCK ? 1 : 0;
}
