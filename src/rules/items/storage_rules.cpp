#include "rules/items/storage_rules.h"

#include <algorithm>
#include <set>

#include "base/text.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"

namespace StorageRules {

static constexpr std::pair<std::string_view, std::string_view> BOXES[] = {{"ammo_box", "ammo"},
                                                                          {"weapon_box", "weapon"},
                                                                          {"food_box", "food"},
                                                                          {"material_box", "material"},
                                                                          {"medical_box", "medical"}};

// The group a sorted box is for; "" for any other item.
static std::string box_group(const Value& item) {
    auto found =
        std::ranges::find(BOXES, item["kind"].text(), &std::pair<std::string_view, std::string_view>::first);
    return found == std::end(BOXES) ? "" : std::string(found->second);
}

bool is_protected(const Value& item) {
    const Value& state = item["state"];
    return state["locked"].flag() || state["personal"].flag() || state.has("repair_owner");
}

std::string group(const std::string& kind) {
    const ItemDefinition& definition = ItemCatalog::get_definition(kind);
    const std::string& category = definition.category;
    if (kind.starts_with("fishing_rod_")) return "weapon";
    if (kind == "water_bucket") return "material";
    if (is_one_of(kind, {"rat_meat", "meat_medium", "meat_large"})) return "food";
    if (category == "ammo") return "ammo";
    if (is_one_of(category, {"weapon", "equipment", "tool"}) && !definition.has_inside()) return "weapon";
    if (is_one_of(category, {"food", "water"})) return "food";
    if (category == "medical") return "medical";
    bool material = is_one_of(category, {"material", "seed", "feed", "fuel"}) ||
                    is_one_of(kind, {"feed", "manure", "fertilizer", "fuel", "filter", "longlife_filter"});
    return material ? "material" : "";
}

static const Value& owner_of(const GameState& state, const std::string& inventory) {
    return state.item(state.inventories[inventory]["owner"].whole());
}

bool accepts(const GameState& state, const std::string& inventory, const std::string& kind) {
    if (!state.inventories.has(inventory)) return false;
    std::string wanted = box_group(owner_of(state, inventory));
    return wanted.empty() || group(kind) == wanted;
}

bool shop_accessible(const GameState& state, Int uid, bool include_bags) {
    if (!state.has_item(uid)) return false;
    std::set<std::string> seen;
    std::string inventory = state.item(uid)["inventory"].text();
    while (inventory != "shop") {
        if (!seen.insert(inventory).second) return false;
        std::string kind = state.inventory_kind(inventory);
        bool open = is_one_of(kind, {"crate", "equipment_storage"}) ||
                    (include_bags && is_one_of(kind, {"bag", "showcase"}));
        const Value& owner = owner_of(state, inventory);
        if (!open || owner.is_nothing() || is_protected(owner)) return false;
        inventory = owner["inventory"].text();
    }
    return true;
}

std::string sale_source_error(const GameState& state, Int uid) {
    if (std::string refusal = StoryItemRules::disposal_error(state, uid); !refusal.empty()) return refusal;
    std::set<Int> seen;
    for (Int at = uid; state.has_item(at);) {
        const Value& item = state.item(at);
        if (!seen.insert(at).second) return "物品所在容器无效。";
        const std::string& inventory = item["inventory"].text();
        if (state.inventory_kind(inventory) == "showcase")
            return "这是招牌展示品，请先取回店内库存，再选择出售。";
        if (is_protected(item)) return "这件物品或所在容器已留用，不能出售。";
        at = state.inventories[inventory]["owner"].whole();
    }
    return "";
}

bool auto_storage_allowed(const GameState& state, Int uid) {
    std::set<Int> seen;
    for (Int at = uid; state.has_item(at);) {
        const Value& item = state.item(at);
        if (!seen.insert(at).second || !item["state"].get("auto_storage", true)) return false;
        if (item["inventory"] == "shop") return true;
        at = state.inventories[item["inventory"]]["owner"].whole();
    }
    return false;
}

std::vector<std::string> destinations(const GameState& state, const std::string& kind) {
    std::vector<Value> boxes;
    for (const auto& [uid, item] : state.items().dict()) {
        if (state.inventory_kind(item["inner"].text()) == "crate") boxes.push_back(item);
    }
    std::ranges::sort(boxes, {}, [](const Value& box) { return box["uid"].whole(); });
    std::vector<std::string> sorted, plain;
    std::string wanted = kind.empty() ? "" : group(kind);
    for (const Value& box : boxes) {
        Int uid = box["uid"].whole();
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

static std::string loop_refusal(const GameState& state, const std::string& destination, Int uid) {
    std::set<std::string> seen;
    std::string inventory = destination;
    while (inventory != "shop" && state.inventories.has(inventory)) {
        if (!seen.insert(inventory).second) return "容器不能循环嵌套。";
        Int owner = state.inventories[inventory]["owner"].whole();
        if (uid > 0 && owner == uid) return "不能把箱子放进自己或自己的箱子里。";
        if (!state.has_item(owner)) break;
        inventory = state.item(owner)["inventory"].text();
    }
    return "";
}

static bool holds_life(const GameState& state, Int uid) {
    for (const auto& [id, grid] : state.inventories.dict()) {
        if (grid["owner"] != uid) continue;
        for (const Value& item : state.contents(std::string(id.text()))) {
            if (is_one_of(item["kind"], {"rat", "chicken", "crop"})) return true;
        }
    }
    return false;
}

std::string nesting_error(const GameState& state, const std::string& kind, const std::string& inventory,
                          Int uid) {
    std::string location = state.inventory_kind(inventory);
    std::string around = state.inventory_kind(owner_of(state, inventory)["inventory"].text());
    if (location == "crate" && is_one_of(around, {"bag", "vehicle"}))
        return "携带的空箱不能再装物品，请先把箱子放回仓库。";
    if (std::string refusal = loop_refusal(state, inventory, uid); !refusal.empty()) return refusal;
    if (location != "equipment_storage") return "";
    if (kind == "equipment_cabinet") return "设备收纳柜不能相互套放。";
    if (ItemCatalog::get_definition(kind).category != "facility")
        return "这里收纳储物箱和设备，物资请放入分类箱。";
    if (uid > 0 && holds_life(state, uid)) return "先安置动物或收完作物，再收纳设备。";
    if (state.item(uid)["state"].has("brew_batch")) return "先领取酿造中的成品，再收纳设备。";
    return "";
}

bool is_numbered(const std::string& kind) {
    return is_one_of(kind, {"crate", "ammo_box", "weapon_box", "food_box", "material_box", "medical_box",
                            "equipment_cabinet"});
}

bool valid_box_number(const Value& value) {
    const std::string& label = value.text();
    return value.is_text() && label.size() <= 4 && label.find_first_not_of("0123456789") == std::string::npos;
}

std::string box_number(const Value& item) {
    const Value& label = item["state"]["box_number"];
    return is_numbered(item["kind"].text()) && valid_box_number(label) ? label.text() : "";
}

}  // namespace StorageRules
