/*
 * Gives shops of one profession a chance of an extra unit per batch, and converts old worlds from
 * the earlier repair trade. bonus() keeps its count of batches in the shop's inventory record.
 * migrate() works on the raw world, and once it has changed one, the revision mark makes a second
 * run return at once.
 */
#include "rules/industry/smoke_business.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/facilities/blueprints.h"
#include "rules/items/game_state.h"
#include "rules/menu/opening_profiles.h"

namespace {

constexpr const char* PROFESSION = "mechanic";

bool waits_for_repair(const Value& customer) { return customer["request"]["type"] == "repair"; }

// He takes his thing along, from wherever it lies.
void send_home(Value& world, Int place) {
    const Value customer = world["customers"][place];
    const Int uid = customer["request"]["item_uid"].whole();
    // Only a thing marked with this customer's own id leaves the world.
    if (uid > 0 && world["items"][uid]["state"]["repair_owner"] == to_text(customer["id"])) {
        world.edit("items").erase(uid);
        world.edit("basket").erase(uid);
    }
    const Edit now = world.edit("customers")[place];
    now["request"] = Dict();
    now.erase("repair_attracted");
    if (customer["social"].has("last_line"))
        now["social"]["last_line"] = "东西我先拿回去了，今天看看别的吧。";
}

}  // namespace

Int SmokeBusiness::bonus(GameState& state, const std::string& batch) {
    constexpr double LUCK = 0.25;
    if (OpeningProfiles::identity(state) != PROFESSION) return 0;
    const Int batches = state.inventories["shop"]["smoke_batch_serial"].whole();
    // The serial rises whether or not the batch is lucky, so the next one rolls from a different
    // text; without it the same recipe would give the same answer each time.
    state.inventories.edit("shop")["smoke_batch_serial"] = batches + 1;
    return Random(text_hash(format_text("smoke:%d:%s", batches, batch))).real() < LUCK ? 1 : 0;
}

void SmokeBusiness::migrate(Value& world) {
    const Value shop = world["inventories"]["shop"], items = world["items"], customers = world["customers"];
    if (shop["smoke_business_revision"].whole() >= 1) return;
    const bool is_his = shop["opening"]["id"] == PROFESSION;
    const auto asks_for_repairs = [](const auto& entry) {
        return entry.value["kind"] == "buy_sign" && entry.value["state"]["buy_tags"].contains("repair");
    };
    // A shop of another trade with no trace of repairs is left as it is, without the revision
    // mark.
    if (!is_his && std::ranges::none_of(customers.list(), waits_for_repair) &&
        std::ranges::none_of(items.dict(), asks_for_repairs))
        return;

    List plans =
        shop.has("learned_blueprints") ? List(shop["learned_blueprints"]) : List(Blueprints::common());
    for (const char* plan : {"premium_cigarette", "brewery"})
        if (is_his && !plans.contains(plan)) plans.push(plan);
    const Edit changed = world.edit("inventories")["shop"];
    if (is_his) changed["learned_blueprints"] = plans;
    changed["smoke_business_revision"] = 1;
    for (Int place = 0; place < customers.size(); ++place)
        if (waits_for_repair(customers[place])) send_home(world, place);
    // The loop walks the items fetched at the start, since world itself is edited inside it.
    for (const auto& entry : items.dict())
        if (asks_for_repairs(entry)) world.edit("items")[entry.key]["state"]["buy_tags"] = List{""};
}
