// Every item of a saved world, and every find that has come home with the player but lies in no table yet.
#include <array>

#include "base/text.h"
#include "rules/business/order_business.h"
#include "rules/day/checks.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/brewing.h"
#include "rules/facilities/cooking.h"
#include "rules/facilities/water_pit.h"
#include "rules/fishing/fish_food.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/items/water_value.h"
#include "rules/items/weapon_traits.h"
#include "rules/livestock/chicken_traits.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/incubation.h"
#include "rules/livestock/livestock.h"
#include "rules/livestock/night_supply.h"
#include "rules/livestock/rat_traits.h"
#include "rules/livestock/seed_traits.h"
#include "rules/trade/buy_sign.h"

namespace SnapshotChecks {

namespace {

// What a row gets to see: the item, the world around it, and the key it was saved under, so that
// the key can be compared with the uid in the record.
struct SavedItem : Goods {
    Int uid;  // under which it is saved; 0 when that is no number
};
using Item = const SavedItem&;

// Four slots, of which the unused ones stay empty: only("rat") fills one and leaves three. A fifth
// name would not compile.
struct Kinds {
    std::array<std::string_view, 4> names;
};
consteval Kinds only(auto... names) { return {{names...}}; }
constexpr Kinds ANIMALS = only("rat", "chicken");

// A check for some kinds only, or for all.
struct Row : Check<SavedItem> {
    using Check::Check;
    // Takes the kinds off the front and hands the rest to Check as it is. A row written without
    // kinds goes through the inherited constructors instead and leaves kinds empty.
    consteval Row(const Kinds& wanted, const auto&... check) : Check(check...), kinds(wanted) {}
    // An empty first slot means that the row is for every kind.
    bool concerns(std::string_view kind) const {
        return kinds.names[0].empty() || std::ranges::find(kinds.names, kind) != kinds.names.end();
    }
    Kinds kinds{};
};

// What the tests ask.
const std::string& grid_kind(Item item, const KeyView& grid) { return item.world.inventories[grid]["kind"]; }

// Of a unit of something, kept until it is a whole one.
bool share(const Value& value) {
    // 0 and 0.75 pass, 1 does not, since it would be a whole unit already. The type is tested
    // first, so text never gets as far as the comparison.
    return (value.is_whole() || value.is_real()) && value.number() >= 0 && value.number() < 1;
}

bool is_liquid(const Value& ml, Item item) {
    // A kind with a capacity of its own, say 500, may hold 0 to 500. The two kinds of water may do
    // without one and then hold up to 1000.
    const Int capacity = item.definition.water_ml;
    return (capacity > 0 || is_one_of(item.kind, {"water", "raw_water"})) &&
           ml.is_whole(0, capacity > 0 ? capacity : 1000);
}

bool is_stock(const Value& amount, Item item, const char* key,
              std::initializer_list<std::string_view> kinds) {
    // The key names both the field and its limit, and the limit is asked for this very record, not
    // just for its kind. The kind is tested first, so a tank_ml on a cage is refused whatever its
    // amount.
    return is_one_of(item.kind, kinds) && amount.is_whole(0, FacilityUpgrade::limit(item.record, key));
}

bool has_supply_plan(Item item) {
    // Looks at both fields at once and is the test of both their rows, so neither field can be
    // saved without the other.
    return NightSupply::default_priority(item.kind) > 0 && item.entries["auto_supply"].is_flag() &&
           item.entries["supply_priority"].is_whole(0, 99);
}

bool comes_from_fish(Item item) {
    // As with the supply plan, two rows share this test, so source weight and yield must come
    // together. The row on their sizes further down builds on it.
    return FishFood::is_fish_meat(item.record) && item.entries["fish_source_weight_g"].is_whole() &&
           item.entries["fish_yield_g"].is_whole();
}

bool is_piece_of_meat(const Value& grams, Item item) {
    // A kind that is not in the table gives the end, which must be ruled out before its grams are
    // read. For a piece listed with 500 grams, 1 to 500 pass.
    auto size = std::ranges::find(Livestock::MEAT, item.kind, &Livestock::MeatSize::kind);
    return size != std::end(Livestock::MEAT) && grams.is_whole(1, size->grams);
}

bool needs_grid(Item item) {
    // A rod may be saved without a grid although its kind has an inside. Once it names one, it is
    // held to the same rules as any container.
    const bool simple_rod = item.kind.starts_with("fishing_rod_") && item.record["inner"] == "";
    return item.definition.has_inside() && !simple_rod;
}

// An item is tested from top to bottom and the first error ends it, so the order carries meaning:
// the first rows settle that record and entries have their shape, and the later ones read them
// without asking again. A row with a field but no kinds is for a field that an item may lack, and
// mostly also refuses it on kinds that have no use for it.
constexpr Row ROWS[] = {
    {[](Item item) { return item.uid >= 1 && item.record.is_dict(); }, "存档物品标识无效。"},
    {[](Item item) {
         // A range from uid to uid leaves one value: the number in the record must be the key it
         // is saved under.
         return item.record["uid"].is_whole(item.uid, item.uid) && item.definition.exists() &&
                item.entries.is_dict() && item.record["inner"].is_text() &&
                item.record["inventory"].is_text();
     },
     "存档物品结构无效。"},
    {[](Item item) {
         return item.record["x"].is_whole() && item.record["y"].is_whole() &&
                item.record["quantity"].is_whole();
     },
     "存档物品位置或数量无效。"},
    {[](Item item) { return item.record["rotated"].is_flag(); }, "存档物品朝向无效。"},
    {"unload_keep", whole<0, 10000>, "卸货补给记录无效。"},
    {[](Item item) { return OrderBusiness::item_error(item.record, item.world.day); }},
    {[](Item item) { return HuntingPelts::item_error(item.record); }},
    {"buy_tags",
     [](const Value& tags, Item item) { return item.kind == "buy_sign" && BuySign::valid_saved(tags); },
     "求购标签无效。"},
    {[](Item item) { return SeedTraits::traits_error(item.kind, item.entries); }},
    {[](Item item) { return Brewing::validation(item.record, item.world.day); }},
    {[](Item item) { return Incubation::item_error(item.record, item.world.day); }},
    {"facility_level", is_level<SavedItem>, "设施等级无效。"},
    {"box_number",
     [](const Value& number, Item item) {
         return StorageRules::is_numbered(item.kind) && StorageRules::valid_box_number(number);
     },
     "箱子数字标签无效。"},
    {"auto_storage",
     [](const Value& open, Item item) {
         // Goes by the kind of the grid inside, not by the kind of the item, so anything that
         // holds such a grid may have the setting.
         return open.is_flag() &&
                is_one_of(grid_kind(item, item.record["inner"]), {"crate", "equipment_storage"});
     },
     "容器自动收纳设置无效。"},
    {"auto_supply", has_supply_plan, "存档设施补料安排无效。"},
    {"supply_priority", has_supply_plan, "存档设施补料安排无效。"},

    // What things hold.
    {"liquid_ml", is_liquid, "存档资源容量无效。"},
    {"water_remainder",
     [](const Value& ml, Item item) { return item.kind == "water_bucket" && ml.is_whole(0, 999); },
     "存档资源容量无效。"},
    {"feed_kcal",
     [](const Value& kcal, Item item) { return is_stock(kcal, item, "feed_kcal", {"cage", "coop"}); },
     "存档资源容量无效。"},
    {"drink_ml", [](const Value& ml, Item item) { return is_stock(ml, item, "drink_ml", {"cage", "coop"}); },
     "存档资源容量无效。"},
    {"tank_ml", [](const Value& ml, Item item) { return is_stock(ml, item, "tank_ml", {"stove"}); },
     "存档资源容量无效。"},
    {"burn_units",
     [](const Value& units, Item item) { return is_stock(units, item, "burn_units", {"stove"}); },
     "存档资源容量无效。"},
    {"irrigation_remainder",
     [](const Value& ml, Item item) { return item.kind == "soil" && ml.is_whole(0, 249); },
     "存档资源容量无效。"},
    {only("soil"),
     [](Item item) {
         // A unit of water counts 250 ml, and the remainder holds what is short of the next one,
         // hence its highest value of 249 above. Water 3 with remainder 100 makes 850 ml, which is
         // what the limit is compared with.
         const Int ml =
             sum(product(item.entries["water"].whole(), 250), item.entries["irrigation_remainder"].whole());
         return ml <= FacilityUpgrade::limit(item.record, "soil_water");
     },
     "灌溉水缸超过容量。"},
    {only("water_bucket"),
     [](Item item) { return WaterValue::stored(item.kind, item.entries) <= WaterValue::capacity(item.kind); },
     "水桶超过容量。"},
    {only("pickling_veg", "heirloom_pickles"),
     [](Item item) {
         // The day it was pickled can be today but not later. This holds for both kinds, while the
         // next row ties only the unfinished one to its jar.
         return item.entries["pickled_on"].is_whole(1, item.world.day) &&
                item.entries["pickle_value"].is_whole(1, 10000);
     },
     "腌菜记录无效。"},
    {only("pickling_veg"),
     [](Item item) { return grid_kind(item, item.record["inventory"]) == "pickle_jar"; },
     "腌制蔬菜必须留在坛内。"},

    // Weapons, and what comes of animals and fish.
    {"weapon_traits", [](Item item) { return WeaponTraits::validation_error(item.record); }},
    {"first_spent",
     [](const Value& spent, Item item) { return Weapons::base_profile(item.kind) && spent.is_flag(); },
     "首发记录无效。"},
    {"weight_g",
     [](const Value& grams, Item item) {
         // The bounds differ by kind: 2000 grams pass for a chicken but not for a rat. Any other
         // kind is refused for having the field at all.
         return (item.kind == "rat" && grams.is_whole(1, 1200)) ||
                (item.kind == "chicken" && grams.is_whole(1, 3600));
     },
     "动物体重无效。"},
    {"fish_source_weight_g", comes_from_fish, "鱼肉来源记录无效。"},
    {"fish_yield_g", comes_from_fish, "鱼肉来源记录无效。"},
    {"fish_source_weight_g",
     [](const Value& source, Item item) {
         // The three weights must not grow along the way: a fish of 900 grams that yielded 500 may
         // have left a piece of 300, but not one of 600.
         const Value& yield = item.entries["fish_yield_g"];
         return source.is_whole(1, 1000000) && yield.is_whole(1, source.whole()) &&
                item.entries["mass_g"].whole() <= yield.whole();
     },
     "鱼肉来源重量无效。"},
    {[](Item item) {
        // Caught fish are known by their kind or by their fish_mass_g, so a thing of another kind
        // that carries this field is tested as a fish too. The rest pass untested.
        const bool caught = item.kind == "fresh_fish" || item.entries.has("fish_mass_g");
        return caught ? FishingInventory::item_error(item.record, item.world.day) : "";
    }},
    {[](Item item) { return FishingRods::item_error(item.record); }},
    {"medium_horizontal", flag, "肉块方向标记无效。"},
    {"mass_g", is_piece_of_meat, "肉块重量无效。"},

    // Marks, and the grid inside.
    {"dirty",
     [](const Value& dirty, Item item) {
         return (item.kind == "water_bucket" || item.definition.water_ml > 0) && dirty.is_flag();
     },
     "水质状态无效。"},
    {"locked", flag, "存档留用标记无效。"},
    {"personal",
     [](const Value& personal, Item item) {
         // Setting something aside needs a kind that can be reserved and the locked mark as well.
         // A mark that is false passes on anything, and the row above has seen to it that locked
         // is a flag.
         const bool may_be = Survival::can_reserve(item.kind) && item.entries["locked"].flag();
         return personal.is_flag() && (may_be || !personal.flag());
     },
     "存档个人预留物资无效。"},
    {[](Item item) {
         // The name of the grid follows from the number: item 12 must have "container_12", and the
         // world must hold that grid. As numbers differ, two items can't claim the same one. The
         // next row is the other half: whatever needs no grid must name none.
         const Value& inner = item.record["inner"];
         return !needs_grid(item) ||
                (inner == "container_" + std::to_string(item.uid) && item.world.inventories.has(inner));
     },
     "存档设施缺少内部库存。"},
    {[](Item item) { return needs_grid(item) || item.record["inner"] == ""; }, "普通物品不能拥有内部库存。"},

    // What things of a kind can't be without.
    {ANIMALS, "life_age", whole<0, 1000000>, "动物日龄无效。"},
    {ANIMALS,
     [](Item item) {
         return are_counts(item.entries,
                           {"age", "growth", "health", "satiety", "hungry_days", "pregnancy", "cooldown"});
     },
     "存档生长状态无效。"},
    {only("water_pit"), [](Item item) { return are_counts(item.entries, {"water_ml", "water_day"}); },
     "存档生长状态无效。"},
    {only("purifier"), [](Item item) { return are_counts(item.entries, {"batch"}); }, "存档生长状态无效。"},
    {only("filter", "longlife_filter"), [](Item item) { return are_counts(item.entries, {"uses"}); },
     "存档生长状态无效。"},
    {only("concentrated_fertilizer"), [](Item item) { return are_counts(item.entries, {"fertility_units"}); },
     "存档生长状态无效。"},
    {only("water_bucket"), [](Item item) { return are_counts(item.entries, {"water", "capacity"}); },
     "存档生长状态无效。"},
    {only("cage", "coop"), [](Item item) { return are_counts(item.entries, {"hygiene"}); },
     "存档生长状态无效。"},
    {only("soil"), [](Item item) { return are_counts(item.entries, {"water", "fertility"}); },
     "存档生长状态无效。"},
    {only("crop"), [](Item item) { return are_counts(item.entries, {"progress", "required", "harvests"}); },
     "存档生长状态无效。"},
    {"growth_next_uid",
     [](const Value& uid, Item item) {
         // Any number given out so far will do, up to next_uid - 1. Whether an item still has it
         // is not looked at, so one that is gone does no harm to the save.
         return item.kind == "soil" && whole<0>(uid) && uid.whole() < item.world.next_uid;
     },
     "土槽供给轮换记录无效。"},
    {only("purifier"),
     [](Item item) { return item.entries["batch"].whole() <= FacilityUpgrade::limit(item.record, "batch"); },
     "存档净水容量或次数无效。"},
    {only("filter"), "uses", whole<0, 8>, "存档净水容量或次数无效。"},
    {only("longlife_filter"), "uses", whole<0, 60>, "存档净水容量或次数无效。"},
    {only("water_bucket"),
     [](Item item) {
         // The capacity has to be exactly 6, so the bound on the water can be written as a plain
         // 6, too.
         return item.entries["capacity"].is_whole(6, 6) && item.entries["water"].is_whole(0, 6);
     },
     "存档净水容量或次数无效。"},
    {only("water_pit"),
     [](Item item) {
         // The store and its day belong to a single pit, so a stack is refused. The day may be
         // today at the latest.
         return item.record["quantity"].is_whole(1, 1) &&
                item.entries["water_ml"].is_whole(0, WaterPit::capacity(item.record)) &&
                item.entries["water_day"].is_whole(1, item.world.day);
     },
     "集水桶储量或日期无效。"},
    {only("concentrated_fertilizer"),
     [](Item item) {
         // Must be a single piece with something left in it: at 0 units it may no longer be in the
         // save.
         return item.record["quantity"].is_whole(1, 1) && item.entries["fertility_units"].is_whole(1, 120);
     },
     "浓缩肥料剩余额度无效。"},

    // Age, wear, and what has been earned with it.
    {"born_day", is_batch_day<SavedItem>, "存档食品批次日期无效。"},
    {"durability", is_durability<SavedItem>, "存档武器耐久无效。"},
    {"loaded", is_magazine<SavedItem>, "存档武器弹匣数量无效。"},
    {"talent_wear", share, "天赋小数累计无效。"},
    {"talent_feed", share, "天赋小数累计无效。"},
    {"talent_gain", share, "天赋小数累计无效。"},
    {"talent_water", share, "天赋小数累计无效。"},
    {"talent_fertility", share, "天赋小数累计无效。"},
    {"adult_xp_paid", flag, "动物成长经验标记无效。"},
    {"trade_xp_paid", flag, "物品交易经验标记无效。"},
    {StackTradeCredit::FIELD, [](Item item) { return StackTradeCredit::validation_error(item.record); }},

    {only("stove"),
     [](Item item) {
         // Text first, as only then is there a name to look up. An empty one stands for no recipe
         // and passes without asking Cooking.
         const Value& recipe = item.entries["recipe"];
         return recipe.is_text() && (recipe == "" || Cooking::is_recipe(recipe));
     },
     "存档炉灶配方无效。"},
    {ANIMALS,
     [](Item item) {
         // All four are required of an animal, even locked, which other things may leave out.
         const Value& state = item.entries;
         return state["dead"].is_flag() && state["breeding"].is_flag() && state["pregnant"].is_flag() &&
                state["locked"].is_flag();
     },
     "存档动物状态不完整。"},
    {ANIMALS, [](Item item) { return item.entries["sex"] == "male" || item.entries["sex"] == "female"; },
     "存档动物性别无效。"},
    {only("chicken"), "traits", [](const Value& traits) { return ChickenTraits::valid(traits); },
     "存档鸡词条无效。"},
    {only("rat"), "traits", [](const Value& traits) { return RatTraits::valid(traits); },
     "存档老鼠词条无效。"},
    {only("rat"), "father_traits", [](const Value& traits) { return RatTraits::valid(traits); },
     "存档老鼠词条无效。"},
    {only("rat"), "litter_count", whole<0>, "存档老鼠育种状态无效。"},
    {only("rat"), "mother_uid", whole<0>, "存档老鼠育种状态无效。"},
    {only("rat"), "father_uid", whole<0>, "存档老鼠育种状态无效。"},
    {only("rat"), "late_fed", whole<0>, "存档老鼠育种状态无效。"},
    {only("rat"), "breeding_seed", whole<0>, "存档老鼠育种状态无效。"},
    {only("rat"), "litter_count", whole<1, 4>, "存档产仔数量无效。"},
    {only("crop"),
     [](Item item) { return Crops::find(item.entries["species"]) && item.entries["required"].whole() >= 1; },
     "存档作物种类无效。"},
};

}  // namespace

// The checks that concern each kind, by its place in the catalogue.
static const std::vector<const Row*>& rows_for(const ItemDefinition& definition) {
    // Worked out once, on the first call, so that an item later meets only the rows for its kind.
    // The language lets just one thread do this while others wait, which matters as trials may run
    // on any thread.
    static const std::vector<std::vector<const Row*>> BY_KIND = [] {
        std::vector<std::vector<const Row*>> by_kind;
        for (const ItemDefinition& known : ItemCatalog::definitions()) {
            std::vector<const Row*>& rows = by_kind.emplace_back();
            for (const Row& row : ROWS) {
                // Pointers into ROWS stay good, as that table lives as long as the program. They
                // are added in its order, which keeps the shape tests in front.
                if (row.concerns(known.kind)) rows.push_back(&row);
            }
        }
        return by_kind;
    }();
    // An unknown kind has no place of its own and borrows the rows of the first one. The rows for
    // all kinds are among them, and the one on structure refuses it for not existing.
    const ItemDefinition* known = definition.exists() ? &definition : &ItemCatalog::definitions().front();
    // The distance from the start of the catalogue is the index, so definition has to be the
    // catalogue's own entry and not a copy.
    return BY_KIND[static_cast<std::size_t>(known - ItemCatalog::definitions().data())];
}

static std::string item_error(const SavedWorld& world, const Value& record, Int uid) {
    const SavedItem item{{world, record}, uid};
    for (const Row* row : rows_for(item.definition)) {
        if (std::string error = row->error(item); !error.empty()) return error;
    }
    return "";
}

// As items in the bag that they were put in.
static std::vector<Value> returned_finds(const Value& expedition) {
    std::vector<Value> finds;
    for (const Value& find : expedition["pending"].list()) {
        // Finds without a number, or with nothing left of them, are no items and are passed over.
        if (!find.has("returned_uid") || find["quantity"].whole() <= 0) continue;
        // Shaped like a saved item, so that the same rows can test it. As inner is empty, a kind
        // that needs a grid is refused by the row on inner grids.
        finds.push_back(Dict{{"uid", find["returned_uid"]},
                             {"kind", find["kind"]},
                             {"state", find["state"]},
                             {"quantity", find["quantity"]},
                             {"rotated", find["rotated"]},
                             {"inner", ""},
                             {"inventory", format_text("container_%d", expedition["bag"].whole())},
                             {"x", find["cell"].cell().x},
                             {"y", find["cell"].cell().y}});
    }
    return finds;
}

std::string items_error(const SavedWorld& world) {
    const std::vector<Value> finds = returned_finds(world.expedition);
    for (auto find = finds.begin(); find != finds.end(); ++find) {
        const Value& uid = (*find)["uid"];
        // Compares each find only with those before it, which is enough to meet every pair: with
        // 7, 9, 7 the third one finds the first. Numbers of items already in the tables are ruled
        // out next, changed or not.
        const bool again =
            std::any_of(finds.begin(), find, [&](const Value& other) { return other["uid"] == uid; });
        if (again || world.items.has(uid)) return "搜索物资编号重复。";
    }
    Int highest = 0;
    // Goes through the changed items only, and highest takes in just these and the finds.
    for (const auto& [key, item] : world.changed_items.dict()) {
        highest = std::max(highest, key.whole());
        // A key that is no number arrives here as 0 and falls at the first row, which wants at
        // least 1.
        if (std::string error = item_error(world, item, key.whole()); !error.empty()) return error;
    }
    for (const Value& find : finds) {
        if (std::string error = item_error(world, find, find["uid"].whole()); !error.empty()) return error;
        highest = std::max(highest, find["uid"].whole());
    }
    // The next number must be one that is not in use: with 41 as the highest, 42 passes and 41
    // does not. Without items or finds it still has to be at least 1.
    return world.next_uid > highest ? "" : "存档的物品编号会发生重复。";
}

}  // namespace SnapshotChecks
