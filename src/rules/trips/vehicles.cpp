#include "rules/trips/vehicles.h"

#include <algorithm>

#include "base/text.h"
#include "rules/business/business_goal.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"

namespace Vehicles {

const std::vector<Definition> DEFINITIONS = {
    {"bicycle", "旧自行车", 1500, 2.0 / 3.0, 0.65, 0, {4, 2}, false, "轻便省时，不用燃料。"},
    {"tricycle", "货运三轮车", 6500, 4.0 / 9.0, 0.4, 1, {4, 4}, false, "路程更短，需要燃料。"},
    {"truck", "小货车", 18000, 1.0 / 3.0, 0.25, 2, {5, 6}, true, "远行更快，更费燃料。"},
    {"freight_truck",
     "旧大货车",
     24000,
     1.0 / 3.0,
     0.25,
     2,
     {8, 6},
     true,
     "8×6货箱，车载收音机；店外停车，支持求购跑商。"},
};

const std::vector<FreightModel> FREIGHT_MODELS = {
    {"standard", "旧大货车", {8, 6}, 0},
    {"box", "厢式货车", {8, 10}, 18000},
    {"heavy", "重型货车", {8, 14}, 42000},
};

template <class Row>
static const Row* row(const std::vector<Row>& table, const std::string& id) {
    const auto found = std::ranges::find(table, id, &Row::id);
    return found == table.end() ? nullptr : &*found;
}
const Definition* find(const std::string& id) { return row(DEFINITIONS, id); }
const FreightModel* find_model(const std::string& id) { return row(FREIGHT_MODELS, id); }

Dict data(const GameState& state) {
    const Value& record = state.inventories["shop"]["vehicles"];
    if (record.is_dict()) return record;
    return {{"version", 1}, {"owned", Dict()}, {"selected", "walk"}};
}

void ensure(GameState& state) {
    if (!state.inventories.has("shop")) return;
    const Dict record = data(state);
    state.inventories.edit("shop")["vehicles"] = record;
    for (const Definition& vehicle : DEFINITIONS) {
        const std::string id(vehicle.id);
        if (!record["owned"].has(id) || state.inventories.has(cargo_id(id))) continue;
        state.inventories.set(cargo_id(id),
                              Dict{{"size", cargo_size(state, id)}, {"kind", "vehicle"}, {"owner", 0}});
    }
}

std::vector<std::string> options(const GameState& state) {
    const Dict owned = data(state)["owned"];
    std::vector<std::string> ids{"walk"};
    for (const Definition& vehicle : DEFINITIONS) {
        if (owned.has(vehicle.id)) ids.emplace_back(vehicle.id);
    }
    return ids;
}

bool is_option(const GameState& state, const std::string& id) {
    return id == "walk" || (find(id) && data(state)["owned"].has(id));
}

std::string selected(const GameState& state) {
    const std::string id = data(state)["selected"];
    return is_option(state, id) ? id : "walk";
}

void select(GameState& state, const std::string& id) {
    ensure(state);
    state.inventories.edit("shop")["vehicles"]["selected"] = id;
}

std::string cargo_id(const std::string& id) { return "vehicle_" + id; }

static std::string model_in(const Value& record) { return record.get("freight_model", "standard"); }
static std::string dearest_model_in(const Value& record) {
    return record.get("freight_max_model", model_in(record));
}
static Int price_of_model(const std::string& id) {
    const FreightModel* model = find_model(id);
    return model ? model->price : 0;
}

std::string freight_model(const GameState& state) { return model_in(data(state)); }
std::string body_of(const GameState& state, const std::string& id) {
    return id == "freight_truck" ? freight_model(state) : id;
}
std::string name_of(const GameState& state, const std::string& id) {
    if (id == "walk") return "步行";
    if (const FreightModel* model = find_model(body_of(state, id))) return std::string(model->name);
    const Definition* vehicle = find(id);
    return vehicle ? std::string(vehicle->name) : "未知载具";
}

static Cell cargo_size_in(const Value& record, const std::string& id) {
    const Definition* vehicle = find(id);
    const FreightModel* model = id == "freight_truck" ? find_model(model_in(record)) : nullptr;
    return model ? model->size : vehicle ? vehicle->cargo : Cell();
}
Cell cargo_size(const GameState& state, const std::string& id) { return cargo_size_in(data(state), id); }

// Buying.

std::string unlock_error(const GameState& state, const std::string& id) {
    const Value& goal = BusinessGoal::data(state);
    if (id == "tricycle" && goal["license_day"].whole() == 0) return "需要营地供货资格。";
    if (id == "truck" && goal["expanded_day"].whole() == 0) return "扩建后院后才能停放小货车。";
    return "";
}

static std::string purchase_error(const GameState& state, const Definition& vehicle) {
    const std::string id(vehicle.id);
    if (is_option(state, id)) return "已经拥有这辆载具。";
    if (std::string locked = unlock_error(state, id); !locked.empty()) return locked;
    return state.cash < vehicle.price ? format_text("现金不足，还差%d。", vehicle.price - state.cash) : "";
}

Dict purchase_preview(const GameState& state, const std::string& id) {
    const Definition* vehicle = find(id);
    return {
        {"vehicle", id},         {"day", state.day},
        {"cash", state.cash},    {"price", vehicle ? vehicle->price : 0},
        {"record", data(state)}, {"error", vehicle ? purchase_error(state, *vehicle) : "找不到这辆载具。"}};
}

std::string purchase(GameState& state, const Value& expected) {
    const std::string& id = expected["vehicle"];
    const Dict quote = purchase_preview(state, id);
    if (quote != expected) return "资金或载具信息已变化，请重新查看。";
    if (!quote["error"].text().empty()) return quote["error"];
    ensure(state);
    state.cash -= quote["price"].whole();
    state.inventories.edit("shop")["vehicles"]["owned"][id] = state.day;
    ensure(state);  // its cargo space
    return "";
}

Dict equip_preview(const GameState& state, const std::string& id) {
    return {{"vehicle", id}, {"day", state.day}, {"record", data(state)}};
}

std::string equip(GameState& state, const Value& expected) {
    const std::string& id = expected["vehicle"];
    if (!is_option(state, id)) return "请先购买这辆载具。";
    if (equip_preview(state, id) != expected) return "载具状态已变化，请重新查看。";
    select(state, id);
    return "";
}

// The freight truck's bodies.

static bool lies_within(const Value& item, Cell size) {
    const Cell at = cell_of(item), shape = ItemCatalog::item_footprint(item);
    return at.x >= 0 && at.y >= 0 && at.x + shape.x <= size.x && at.y + shape.y <= size.y;
}

static std::string upgrade_error(const GameState& state, const FreightModel& model, Int price) {
    if (!is_option(state, "freight_truck")) return "先购买大货车，再升级车型。";
    if (freight_model(state) == model.id) return "当前已使用这款货车。";
    if (state.cash < price) return "现金不足。";
    const std::vector<Value> cargo = state.contents(cargo_id("freight_truck"));
    if (std::ranges::all_of(cargo, [&](const Value& item) { return lies_within(item, model.size); }))
        return "";
    return format_text("货物超出%s的%d×%d货箱，请先卸货或整理后再切换。", model.name, model.size.x,
                       model.size.y);
}

Dict upgrade_preview(const GameState& state, const std::string& id) {
    const FreightModel* model = find_model(id);
    const Dict record = data(state);
    const Int price = model ? std::max<Int>(0, model->price - price_of_model(dearest_model_in(record))) : 0;
    return {
        {"model", id},        {"day", state.day},
        {"cash", state.cash}, {"record", record},
        {"price", price},     {"error", model ? upgrade_error(state, *model, price) : "找不到这个车型。"}};
}

std::string upgrade(GameState& state, const Value& expected) {
    const std::string& id = expected["model"];
    const Dict quote = upgrade_preview(state, id);
    if (quote != expected) return "资金或车型已变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];
    const std::string dearest = dearest_model_in(quote["record"]);
    state.cash -= quote["price"].whole();
    const Edit record = state.inventories.edit("shop")["vehicles"];
    record["freight_model"] = id;
    record["freight_max_model"] = price_of_model(id) > price_of_model(dearest) ? id : dearest;
    state.inventories.edit(cargo_id("freight_truck"))["size"] = cargo_size(state, "freight_truck");
    return "";
}

// What a save may say.

// A vehicle that had to be earned wasn't bought before.
static bool is_earned(const Value& goal, const KeyView& step, Int bought) {
    return goal[step].whole() != 0 && bought >= goal[step].whole();
}

static std::string owned_error(const Value& owned, Int day, const Value& goal) {
    for (const auto& [id, bought] : owned.dict()) {
        if (!id.is_text() || !find(std::string(id.text())) || !bought.is_whole(1, day))
            return "载具购买日期无效。";
        if (id == "tricycle" && !is_earned(goal, "license_day", bought.whole()))
            return "三轮车购买条件无效。";
        if (id == "truck" && !is_earned(goal, "expanded_day", bought.whole())) return "小货车购买条件无效。";
    }
    return "";
}

std::string validation_error(const Value& record, Int day, const Value& business_goal) {
    const Value& owned = record["owned"];
    if (!record["version"].is_whole(1, 1) || !owned.is_dict() || owned.size() > 4 ||
        !record["selected"].is_text())
        return "载具记录无效。";
    if (std::string error = owned_error(owned, day, business_goal); !error.empty()) return error;
    if (record["selected"] != "walk" && !owned.has(record["selected"])) return "出行载具无效。";
    if (record.has("radio_day") && !record["radio_day"].is_whole(1, day)) return "收音机购买日期无效。";

    const auto is_model = [&](const KeyView& key) {
        return !record.has(key) || (find_model(record[key]) && owned.has("freight_truck"));
    };
    if (!is_model("freight_model")) return "货车车型无效。";
    if (!is_model("freight_max_model")) return "货车已解锁车型无效。";
    const bool was_paid = price_of_model(dearest_model_in(record)) >= price_of_model(model_in(record));
    return was_paid ? "" : "货车当前车型超出已解锁范围。";
}

std::string cargo_error(const std::string& inventory, const Value& record, const Value& shop) {
    const Value& vehicles = shop["vehicles"];
    if (!find_model(model_in(vehicles))) return "货车车型无效。";
    constexpr std::string_view PREFIX = "vehicle_";
    const std::string id = inventory.starts_with(PREFIX) ? inventory.substr(PREFIX.size()) : "";
    const bool is_sound = find(id) && vehicles["owned"].has(id) && record["owner"].is_whole(0, 0) &&
                          record["size"] == cargo_size_in(vehicles, id);
    return is_sound ? "" : "载具货架归属或容量无效。";
}

}  // namespace Vehicles
