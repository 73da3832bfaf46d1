#include "rules/livestock/rat_traits_migration.h"

#include "rules/livestock/rat_traits.h"

namespace RatTraitsMigration {

// An item, or goods that would become one.
static void repair(Edit entry) {
    const Value& traits = entry["state"]["traits"];
    if (entry["kind"] != "rat" || entry["state"]["sex"] != "male" || !traits.is_list()) return;
    List allowed = RatTraits::for_sex(traits, "male");
    if (allowed.size() < traits.size()) entry["state"]["traits"] = allowed;
}

static void repair_items(Edit items) {
    const Value all = items;  // a copy: items change on the way
    for (const auto& [uid, item] : all.dict()) {
        if (item["kind"] == "rat") repair(items[uid]);
    }
}

static void repair_everywhere(Edit snapshot) {
    repair_items(snapshot["items"]);
    repair_items(snapshot["exploration"]["insurance"]["items"]);

    Edit customers = snapshot["customers"], finds = snapshot["exploration"]["pending"];
    for (Int customer = 0; customer < customers.size(); ++customer) {
        Edit offers = customers[customer]["offers"];
        for (Int offer = 0; offer < offers.size(); ++offer) repair(offers[offer]);
    }
    for (Int find = 0; find < finds.size(); ++find) {
        if (finds[find].has("returned_uid")) repair(finds[find]);
    }
}

void migrate(Edit snapshot) {
    repair_everywhere(snapshot);
    // The receipt of the last purchase keeps the world from before and after it.
    Edit receipt = snapshot["inventories"]["shop"]["merchant_reset"];
    for (KeyView moment : {KeyView("before"), KeyView("after")}) {
        if (!receipt[moment].is_dict()) continue;
        Value world = receipt[moment];
        repair_everywhere(world);
        receipt.set(moment, world);
    }
}

}  // namespace RatTraitsMigration
