#include "rules/items/storage_rules.h"

#include <algorithm>

#include "base/text.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/animal_lifecycle.h"

namespace StorageRules {

struct SortedBox {
    std::string_view kind, takes;
};
static constexpr SortedBox BOXES[] = {
    {"ammo_box", "ammo"},         {"weapon_box", "weapon"},   {"food_box", "food"},
    {"material_box", "material"}, {"medical_box", "medical"},
};

std::string box_group(const Value& item) {
    auto found = std::ranges::find(BOXES, item["kind"].text(), &SortedBox::kind);
    return found == std::end(BOXES) ? "" : std::string(found->takes);
}

bool is_kept(const Value& item) { return item["state"]["locked"].flag(); }
bool is_on_him(const Value& item) { return is_one_of(item["inventory"], {"hands", "worn"}); }

bool is_customers_own(const Value& item) { return item["state"].has("repair_owner"); }
bool is_protected(const Value& item) {
    return is_kept(item) || is_customers_own(item) || item["state"]["personal"].flag();
}

Int kept_units(const Value& item) {
    const Int quantity = item["quantity"].whole();
    return std::min(quantity, item["state"].get("unload_keep", quantity));
}

std::string group(const std::string& kind) {
    const ItemDefinition& definition = ItemCatalog::get_definition(kind);
    const std::string& category = definition.category;
    if (kind.starts_with("fishing_rod_")) return "weapon";
    if (kind == "water_bucket") return "material";
    if (is_one_of(category, {"ammo", "medical"})) return category;
    if (is_one_of(category, {"food", "water"})) return "food";
    if (is_one_of(category, {"material", "seed"})) return "material";
    bool gear = is_one_of(category, {"weapon", "equipment", "tool"});
    return gear && !definition.has_inside() ? "weapon" : "";
}

bool is_factory(const std::string& inventory_kind) {
    return inventory_kind == "factory_warehouse" || inventory_kind == "factory_parcel";
}

bool is_station(const std::string& inventory_kind) {
    return is_one_of(inventory_kind, {"stove", "workbench", "repair_bench"});
}

bool accepts(const GameState& state, const KeyView& inventory, const std::string& kind) {
    const Value& grid = state.inventories[inventory];
    std::string wanted = box_group(state.item(grid["owner"].whole()));
    return !grid.is_nothing() && (wanted.empty() || wanted == group(kind));
}

// The walks below go from an item outwards, from owner to owner. Whoever takes more steps than there are
// inventories goes round in a circle, which only a damaged save holds.
static Int most_steps(const GameState& state) { return state.inventories.size(); }

static bool is_box(const std::string& inventory_kind) {
    return is_one_of(inventory_kind, {"crate", "equipment_storage"});
}

bool is_storage(const std::string& inventory_kind) {
    return is_box(inventory_kind) || is_one_of(inventory_kind, {"bag", "showcase"});
}

bool holds_stock(const std::string& inventory_kind) {
    return is_one_of(inventory_kind, {"shop", "crate", "bag", "showcase"});
}

static bool is_anything(const std::string&) { return true; }

static bool leads_to_shop(const GameState& state, Int uid, bool (*is_open)(const std::string&)) {
    const Value* item = &state.item(uid);
    for (Int steps = 0; steps <= most_steps(state) && !item->is_nothing(); ++steps) {
        if (steps > 0 && is_protected(*item)) return false;
        const Value& inventory = (*item)["inventory"];
        if (inventory == "shop") return true;
        if (!is_open(state.inventory_kind(inventory))) return false;
        item = &state.owner_of(inventory);
    }
    return false;
}

bool shop_accessible(const GameState& state, Int uid, bool include_bags) {
    return leads_to_shop(state, uid, include_bags ? is_storage : is_box);
}

std::vector<Int> spare_first(const GameState& state) {
    std::vector<Int> uids = state.uids();
    std::ranges::stable_partition(uids,
                                  [&](Int uid) { return !state.item(uid)["state"]["fertilized"].flag(); });
    std::ranges::stable_partition(uids, [&](Int uid) { return shop_accessible(state, uid); });
    return uids;
}

bool within_shop(const GameState& state, Int uid) { return leads_to_shop(state, uid, is_anything); }

std::string sale_source_error(const GameState& state, Int uid) {
    if (std::string refusal = StoryItemRules::disposal_error(state, uid); !refusal.empty()) return refusal;
    const Value* item = &state.item(uid);
    if (AnimalLifecycle::is_dead(*item)) return "它已经死了，没有人买，清理掉吧。";
    for (Int steps = 0; steps <= most_steps(state); ++steps) {
        if (item->is_nothing()) return "";
        const Value& inventory = (*item)["inventory"];
        if (state.inventory_kind(inventory) == "showcase") return ON_SHOW;
        if (is_protected(*item)) return KEPT;
        item = &state.owner_of(inventory);
    }
    return "物品所在容器无效。";
}

bool auto_storage_allowed(const GameState& state, Int uid) {
    const Value* item = &state.item(uid);
    for (Int steps = 0; steps <= most_steps(state) && !item->is_nothing(); ++steps) {
        if (!(*item)["state"].get("auto_storage", true)) return false;
        const Value& inventory = (*item)["inventory"];
        if (inventory == "shop") return true;
        item = &state.owner_of(inventory);
    }
    return false;
}

static std::string loop_refusal(const GameState& state, const Value& destination, Int uid) {
    const Value* box = &destination;
    for (Int steps = 0; steps <= most_steps(state); ++steps) {
        if (box->is_nothing()) return "";
        if ((*box)["uid"] == uid) return "不能把箱子放进自己或自己的箱子里。";
        box = &state.owner_of((*box)["inventory"]);
    }
    return "容器不能循环嵌套。";
}

std::vector<std::string> destinations(const GameState& state, const std::string& kind) {
    std::vector<Int> boxes;
    for (const auto& [id, inventory] : state.inventories.dict()) {
        if (inventory["kind"] == "crate") boxes.push_back(inventory["owner"].whole());
    }
    std::ranges::sort(boxes);
    std::vector<std::string> sorted, plain;
    std::string wanted = kind.empty() ? "" : group(kind);
    for (Int uid : boxes) {
        const Value& box = state.item(uid);
        if (is_protected(box) || !shop_accessible(state, uid) || !auto_storage_allowed(state, uid)) continue;
        std::string takes = box_group(box);
        if (takes.empty())
            plain.push_back(box["inner"].text());
        else if (takes == wanted)
            sorted.push_back(box["inner"].text());
    }
    sorted.insert(sorted.end(), plain.begin(), plain.end());
    sorted.push_back("shop");
    return sorted;
}

static bool needs_care(const std::string& kind) {
    return is_one_of(ItemCatalog::get_definition(kind).category, {"animal", "crop"});
}

static bool holds_life(const GameState& state, Int uid) {
    for (const std::string& grid : state.grids_of(uid)) {
        for (const Value& item : state.contents(grid)) {
            if (needs_care(item["kind"])) return true;
        }
    }
    return false;
}

std::string nesting_error(const GameState& state, const std::string& kind, const KeyView& inventory,
                          Int uid) {
    const std::string& location = state.inventory_kind(inventory);
    const Value& box = state.owner_of(inventory);
    const std::string& around = state.inventory_kind(box["inventory"]);
    if (location == "crate" && is_one_of(around, {"bag", "vehicle"}))
        return "携带的空箱不能再装物品，请先把箱子放回仓库。";
    if (std::string refusal = loop_refusal(state, box, uid); !refusal.empty()) return refusal;
    const char* const CARE = "先安置动物或收完作物，再收纳设备。";
    if (around == "equipment_storage" && needs_care(kind)) return CARE;  // the cage itself is stored away
    if (location != "equipment_storage") return "";
    if (kind == "equipment_cabinet") return "设备收纳柜不能相互套放。";
    if (ItemCatalog::get_definition(kind).category != "facility")
        return "这里收纳储物箱和设备，物资请放入分类箱。";
    if (uid > 0 && holds_life(state, uid)) return CARE;
    if (state.item(uid)["state"].has("brew_batch")) return "先领取酿造中的成品，再收纳设备。";
    return "";
}

bool is_numbered(const std::string& kind) { return is_box(ItemCatalog::get_definition(kind).container_kind); }

bool valid_box_number(const Value& value) {
    const std::string& label = value.text();
    return value.is_text() && label.size() <= 4 && label.find_first_not_of("0123456789") == std::string::npos;
}

std::string box_number(const Value& item) {
    const Value& label = item["state"]["box_number"];
    return is_numbered(item["kind"].text()) && valid_box_number(label) ? label.text() : "";
}

}  // namespace StorageRules
