// The park's kinds of factories, its record, and what becomes of older ones.
#include "rules/industry/industrial_park.h"

#include <algorithm>

#include "base/content.h"
#include "base/text.h"
#include "rules/industry/career_perks.h"
#include "rules/industry/factory_meat.h"
#include "rules/industry/industrial_storage.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/livestock.h"

// Turns a row of the table into a kind. A group outside the three listed, or an input the catalog
// doesn't know, is a matter for the row's own error handling.
static FactoryKind read(const Content::Row& row) {
    FactoryKind kind{.id = row.text("id"),
                     .name = row.text("name"),
                     .group = row.one_of("group", {"raw", "food", "daily"}),
                     .unit = row.text("unit"),
                     .product = row.text("product"),
                     .hint = row.text("hint"),
                     .capacity = row.whole("capacity"),
                     .output = row.whole("output"),
                     .wage = row.whole("wage"),
                     .maintenance = row.whole("maintenance"),
                     .price = row.whole("price"),
                     .inputs = row.amounts("inputs"),
                     .source = row.text("source")};
    // "meat" is no kind in the catalog but stands for every meat product, counted in grams, so it
    // is let through.
    for (const auto& [input, amount] : kind.inputs.dict())
        if (input != "meat" && !ItemCatalog::get_definition(input).exists())
            row.fault("inputs", "no such thing");
    return kind;
}
// Rows keep the order of the table, and that is the order kinds() hands out; moving a row there
// changes who works first.
static const Content::Once<std::vector<FactoryKind>> KINDS([] {
    std::vector<FactoryKind> kinds;
    for (const Content::Row& row : Content::Table("factories.tsv")) kinds.push_back(read(row));
    return kinds;
});

namespace IndustrialPark {

const std::vector<FactoryKind>& kinds() { return *KINDS; }

const FactoryKind& kind(const std::string& id) {
    // Static, because callers keep the reference: FactoryInfo holds one to its kind, blank or not.
    static const FactoryKind NONE;
    const auto found = std::ranges::find(*KINDS, id, &FactoryKind::id);
    return found == KINDS->end() ? NONE : *found;
}

// Rounds up twice. 31 batches at 10 a machine take (31 + 9) / 10 = 4 machines, and these (4 + 2) /
// 3 = 2 workers. Batches of 0 or less take nobody. per_machine must be above 0.
Staffing staffing(Int batches, Int per_machine) {
    const Int machines = (std::max<Int>(0, batches) + per_machine - 1) / per_machine;
    return {machines, (machines + MACHINES_PER_WORKER - 1) / MACHINES_PER_WORKER};
}

// An input is met by the very same product, except "meat", which any kind of meat meets.
bool makes(const FactoryKind& factory, const std::string& input) {
    return factory.product == input || (input == "meat" && Livestock::is_meat(factory.product));
}

// The park exists exactly when the shop's record has this key; ensure, migrate_balance and
// migrate_stock all go by it.
bool own(const GameState& state) { return state.inventories["shop"].has("industry"); }
const Value& data(const GameState& state) { return state.inventories["shop"]["industry"]; }
Edit edit_data(GameState& state) { return state.inventories.edit("shop")["industry"]; }

// A further machine costs half the factory's price in whole numbers, but at least 1; 901 gives
// 450. For the cannery it costs the full price, and the scrap station has no machines.
static Int price_of_machine(const FactoryKind& kind) {
    if (kind.is_scrap_station()) return 0;
    return kind.id == "cannery" ? kind.price : std::max<Int>(1, kind.price / 2);
}

FactoryInfo factory_info(const GameState& state, const std::string& id) {
    // A factory that isn't built has no entry here, so the flags read false, the counts 0 and the
    // equipment 1.
    const Value& factory = data(state)["factories"][id];
    FactoryInfo info{.kind = kind(id),
                     .owned = factory["owned"].flag(),
                     .running = factory["running"].flag(),
                     .auto_home_delivery = factory["auto_home_delivery"].flag(),
                     .equipment = factory.get("equipment", 1),
                     .target = factory["target"].whole(),
                     .last_count = factory["last_count"].whole(),
                     .last_day = factory["last_day"].whole()};
    // Leaves before staffing, which would divide by the blank kind's capacity of 0.
    if (!info.kind.exists()) return info;
    info.capacity = info.kind.capacity * info.equipment;
    info.maintenance = info.kind.maintenance * info.equipment;
    info.equipment_price = price_of_machine(info.kind);
    info.employee_wage = CareerPerks::employee_wage(state, EMPLOYEE_BASE_WAGE);
    // A stopped factory keeps its target in the record but needs nobody for it.
    const Int wanted = info.running ? info.target : 0;
    info.staffing = info.kind.is_scrap_station() ? Staffing{0, wanted} : staffing(wanted, info.kind.capacity);
    return info;
}

Int debt(const GameState& state) { return data(state)["maintenance_debt"].whole(); }
std::string with_debt(Int sum, Int old_debt) {
    return format_text("%d", sum) + (old_debt > 0 ? format_text("（含旧欠%d）", old_debt) : "");
}

// The warehouse

Cell warehouse_size(Int level) { return {8, 3 + 3 * level}; }
// Level 1 gives 8 by 6, and each further level adds 3 to the second number: level 2 is 8 by 9.
Cell capacity(const GameState& state) { return warehouse_size(data(state).get("level", 1)); }

// All of these must hold at once. A thing with "factory_hold" in its state is refused here, just
// as IndustrialStorage won't stack it.
bool transferable(const Value& item) {
    const ItemDefinition& thing = ItemCatalog::get_definition(item["kind"]);
    return item["state"].is_dict() && item["inner"] == "" && thing.exists() &&
           !StorageRules::is_protected(item) && !item["state"].has("factory_hold") && thing.is_goods() &&
           thing.kind != "pickling_veg";
}

std::vector<Int> home_sources(const GameState& state) {
    std::vector<Int> uids = state.uids();
    std::erase_if(uids, [&](Int uid) {
        return !transferable(state.item(uid)) || !StorageRules::shop_accessible(state, uid);
    });
    return uids;
}

const std::vector<std::string>& catalog() {
    static const std::vector<std::string> KINDS_TO_ORDER{
        "meat_medium", "feed", "fertilizer", "apple", "metal_waste", "water", "corn", "sugar", "cloth"};
    return KINDS_TO_ORDER;
}

// A kind outside catalog() costs 0 even if the item catalog has a price for it, so 0 means it
// can't be ordered.
Int get_order_price(const std::string& kind) {
    const bool is_sold = std::ranges::find(catalog(), kind) != catalog().end();
    return is_sold ? ItemCatalog::get_definition(kind).price : 0;
}

// The beginning

void ensure(GameState& state, bool starter) {
    // A park that is there stays as it is, so this may be called again; a starter's meat isn't
    // given twice.
    if (own(state)) return;
    const Dict cannery{{"owned", true}, {"running", true}, {"equipment", 1},
                       {"target", 10},  {"last_count", 0}, {"last_day", 0}};
    // last_settled is yesterday, so that tonight still counts as open: founded on day 5, it says
    // 4. The production version must match VERSION in migrate_balance, or a new park would be
    // taken for an old one.
    state.inventories.edit("shop")["industry"] =
        Dict{{"version", 1},          {"production_version", 3},
             {"revision", 0},         {"level", 1},
             {"next_id", 1},          {"last_settled", state.day - 1},
             {"maintenance_debt", 0}, {"factories", Dict{{"cannery", cannery}}},
             {"parcels", List()}};
    // The inventory must exist before meat is placed in it, here or by migrate_stock. Its size
    // belongs to the level 1 set above.
    state.inventories.set(WAREHOUSE, Dict{{"size", warehouse_size(1)}, {"kind", WAREHOUSE}, {"owner", 0}});
    constexpr Int STARTER_MEAT = 5;
    const Dict piece{{"mass_g", 200}};
    // The space is looked up anew for each piece, as the one before has taken its place.
    for (Int made = 0; starter && made < STARTER_MEAT; ++made)
        state.add_item("meat_medium", WAREHOUSE, state.first_space("meat_medium", WAREHOUSE), 1, piece);
    migrate_stock(state);
}

// Machines have grown faster twice. Who had them work all they could has them do so still.
void migrate_balance(GameState& state) {
    constexpr Int VERSION = 3, CANS_BEFORE[] = {2, 5};  // of a machine, in the first and the second version
    const Int version = data(state).get("production_version", 1);
    if (!own(state) || version >= VERSION) return;
    // A copy, because the loop edits the very record it would otherwise be walking through.
    const Value factories = data(state)["factories"];
    for (const auto& [id, factory] : factories.dict()) {
        const Int machines = factory.get("equipment", 1);
        const Edit now = edit_data(state)["factories"][id];
        now["equipment"] = machines;
        // Full work is measured by the old capacity. In version 2, three machines made 3 * 5 = 15:
        // a target of 15 rises to the new full capacity, while 12 was the player's choice and
        // stays.
        const bool worked_fully = factory["target"] == machines * CANS_BEFORE[version <= 1 ? 0 : 1];
        if (id == "cannery" && factory["running"].flag() && worked_fully)
            now["target"] = machines * kind("cannery").capacity;
    }
    // Marks the record as done, so that the next call returns at the check above and doesn't raise
    // targets again.
    edit_data(state)["production_version"] = VERSION;
    edit_data(state)["revision"] += 1;
}

Int migrate_stock(GameState& state) {
    const Value stock = state.inventories["shop"]["factory"]["stock"];
    if (!own(state) || stock.empty()) return 0;
    List stays;
    // The limit on items is asked first, so no part is unpacked once it is reached. A part that
    // finds no room goes back on the list instead of being lost.
    for (const Value& part : stock.list())
        if (!IndustrialStorage::may_add(state, 1) || !unpack_meat(state, part, WAREHOUSE)) stays.push(part);
    const Int moved = stock.size() - stays.size();
    // Nothing has changed, so neither record is written and no revision goes up.
    if (moved == 0) return 0;
    const Edit factory = state.inventories.edit("shop")["factory"];
    factory["stock"] = stays;
    factory["revision"] += 1;
    edit_data(state)["revision"] += 1;
    return moved;
}

}  // namespace IndustrialPark
