// Every inventory of a saved world: a grid, and who it belongs to.
#include "base/text.h"
#include "rules/day/checks.h"
#include "rules/industry/industrial_park.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/livestock.h"
#include "rules/trips/vehicles.h"

namespace SnapshotChecks {

namespace {

// One inventory with its owner already looked up, as the checks below want it. It is built before
// anything is known to be valid, which works because reads don't fail. The members depend on those
// above them: the owner needs the uid, and the uid needs the entries, so their order has to stay.
struct SavedGrid {
    const SavedWorld& world;
    const Key& key;
    const Value& entries;
    std::string id{key.text()};
    const std::string& kind = entries["kind"];
    Cell size = entries["size"].cell();
    Int owner_uid = entries["owner"].whole();
    const Value& owner = world.items[owner_uid];

    // Grids that exist without an item to own them, known by their kind or by their fixed id.
    bool is_anybodys() const {
        return is_one_of(kind, {"vehicle", "factory_warehouse", "factory_parcel", "fishing_catch"}) ||
               is_one_of(id, {"shop", "promotion", "worn", "hands"});
    }
    // A feeder that belongs to item 12 must have the id feeder_12.
    bool is_called(const std::string& prefix) const { return id == prefix + "_" + std::to_string(owner_uid); }
    bool is_in_a_cage() const { return Livestock::houses_animals(owner["kind"]); }
};
using Grid = const SavedGrid&;

// A grid of a kind that isn't listed here fails the size check, so a new kind has to be added
// before worlds with it can load.
constexpr std::string_view KINDS[] = {"factory_warehouse",
                                      "factory_parcel",
                                      "vehicle",
                                      "equipment_storage",
                                      "hands",
                                      "pickle_jar",
                                      "shop",
                                      "crate",
                                      "bag",
                                      "cage",
                                      "coop",
                                      "soil",
                                      "nursery",
                                      "showcase",
                                      "worn",
                                      "purifier",
                                      "stove",
                                      "workbench",
                                      "repair_bench",
                                      "processing_bench",
                                      "boiler",
                                      "brewery",
                                      "incubator",
                                      "aquarium",
                                      "fishing_bait_slot",
                                      "fishing_catch",
                                      "feeder",
                                      "egg_bin",
                                      "manure_bin"};

// These hold for every grid, whatever its kind. The structure comes first, since the later tests
// take the size and owner as given. The loadout is tested twice for the same reason: that it is a
// list of two, then that both are whole numbers from 0 up.
constexpr Check<SavedGrid> CHECKS[] = {
    {[](Grid grid) {
         return grid.key.is_text() && grid.entries.is_dict() && grid.entries["size"].is_cell() &&
                grid.entries["owner"].is_whole();
     },
     "存档容器结构无效。"},
    {[](Grid grid) {
         // Only the shop has its own limit for rows. Its columns are bound like those of any other
         // grid.
         const Int most_rows = grid.kind == "shop" ? GameState::MOST_SHOP_ROWS : GameState::MOST_CELLS_A_SIDE;
         return std::ranges::find(KINDS, grid.kind) != std::end(KINDS) && grid.size.x >= 1 &&
                grid.size.y >= 1 && grid.size.x <= GameState::MOST_CELLS_A_SIDE && grid.size.y <= most_rows;
     },
     "存档容器尺寸无效。"},
    {[](Grid grid) { return grid.is_anybodys() || !grid.owner.is_nothing(); }, "存档容器没有所属物品。"},
    {"combat_loadout", [](const Value& weapons) { return weapons.is_list() && weapons.size() == 2; },
     "背包装备记录无效。"},
    {"combat_loadout", [](const Value& weapons) { return std::ranges::all_of(weapons.list(), whole<0>); },
     "背包装备编号无效。"},
};

// What holds for the first kind of grid that it is.
struct Case : Check<SavedGrid> {
    // The first argument decides whether the rule is for this grid, and the rest make up the check
    // itself.
    consteval Case(bool (*fits)(Grid), const auto&... check) : Check(check...), applies(fits) {}
    bool (*applies)(Grid grid);
};

// The grid has the kind, no owner, and one of the given sizes.
bool is_nobodys(Grid grid, std::string_view kind, std::initializer_list<Cell> sizes) {
    return grid.kind == kind && grid.owner_uid == 0 && std::ranges::find(sizes, grid.size) != sizes.end();
}

// The first that fits is the only one asked, so special grids must stand before the last, which
// fits everything. Feeders, bins and nurseries could not pass that one beside a cage's main grid,
// as an item names only one inner grid. The shop passes its own size, so just its kind and owner
// are judged here.
const Case CASES[] = {
    {[](Grid grid) { return StorageRules::is_factory(grid.kind); },
     [](Grid grid) -> std::string {
         // The missing park is reported by itself, before the inventory is compared with it.
         const Value& industry = grid.world.shop["industry"];
         if (!grid.world.shop.has("industry")) return "工厂库存缺少产业园。";
         return IndustrialPark::inventory_error(grid.id, grid.entries, industry);
     }},
    {[](Grid grid) { return grid.kind == "vehicle"; },
     [](Grid grid) { return Vehicles::cargo_error(grid.id, grid.entries, grid.world.shop); }},
    {[](Grid grid) { return grid.kind == "fishing_catch"; },
     [](Grid grid) { return grid.id == "fishing_catch" && is_nobodys(grid, "fishing_catch", {{8, 6}}); },
     "鱼获暂存格归属或尺寸无效。"},
    {[](Grid grid) { return grid.id == "shop"; },
     [](Grid grid) { return is_nobodys(grid, "shop", {grid.size}); }, "存档店铺归属无效。"},
    {[](Grid grid) { return grid.id == "worn"; },
     [](Grid grid) { return is_nobodys(grid, "worn", {{2, 2}}); }, "护甲装备位无效。"},
    {[](Grid grid) { return grid.id == "hands"; },
     [](Grid grid) { return is_nobodys(grid, "hands", {{24, 12}}); }, "手持装备位无效。"},
    {[](Grid grid) { return grid.id == "promotion"; },
     [](Grid grid) { return is_nobodys(grid, "showcase", {{3, 2}, {4, 3}}); }, "宣传招牌格子无效。"},
    {[](Grid grid) { return is_one_of(grid.kind, {"egg_bin", "manure_bin"}); },
     [](Grid grid) -> std::string {
         const bool in_coop = grid.owner["kind"] == "coop";
         // Two sizes pass: 6 by 4 for any cage, and besides that 2 by 2 in a coop or 4 by 1
         // elsewhere.
         const Cell old_size = in_coop ? Cell(2, 2) : Cell(4, 1);
         const bool sized = grid.size == Cell(6, 4) || grid.size == old_size;
         if (!grid.is_in_a_cage() || !grid.is_called(grid.kind) || !sized) return "产物收集区归属无效。";
         // Manure may be collected in any cage, eggs only in a coop.
         return grid.kind == "egg_bin" && !in_coop ? "鸡蛋区需要属于鸡笼。" : "";
     }},
    {[](Grid grid) { return grid.kind == "feeder"; },
     [](Grid grid) { return grid.is_in_a_cage() && grid.is_called("feeder") && grid.size == Cell(4, 3); },
     "投食设备归属无效。"},
    {[](Grid grid) { return grid.kind == "nursery"; },
     [](Grid grid) { return grid.is_in_a_cage() && grid.is_called("nursery"); }, "待安置区不属于有效鼠笼。"},
    {[](Grid) { return true; },
     [](Grid grid) {
         // The link has to hold both ways: the grid names its owner, and the owner's inner names
         // the grid. Where the item's definition gives no container kind, the grid must have the
         // kind of the item itself.
         const std::string& owner_kind = grid.owner["kind"];
         const std::string& holds = ItemCatalog::get_definition(owner_kind).container_kind;
         return grid.owner["inner"] == grid.id && grid.kind == (holds.empty() ? owner_kind : holds);
     },
     "容器与设施归属不一致。"},
};

}  // namespace

std::string containers_error(const SavedWorld& world) {
    for (const auto& [id, record] : world.inventories.dict()) {
        const SavedGrid grid{world, id, record};
        // The general checks come first, so the special ones can rely on a sound size and owner.
        if (std::string error = first_error<SavedGrid>(CHECKS, grid); !error.empty()) return error;
        // The last case fits every grid, so there is always one to find. Without it this would
        // point past the end.
        auto fitting = std::ranges::find_if(CASES, [&](const Case& rule) { return rule.applies(grid); });
        if (std::string error = fitting->error(grid); !error.empty()) return error;
    }
    return "";
}

}  // namespace SnapshotChecks
