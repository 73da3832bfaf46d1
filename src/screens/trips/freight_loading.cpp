#include "screens/trips/freight_loading.h"

#include <algorithm>

#include "base/text.h"
#include "engine/button.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/trips/carried.h"
#include "rules/trips/freight_demand_limits.h"
#include "rules/trips/freight_sale.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/kit/goods_scroll.h"

using namespace FreightTrade;

static constexpr float GRID_WIDTH = 408, GREATEST_CELL = 48, LEAST_LIST = 100;
static constexpr Int HOME_COLUMNS = 8;
static const std::string HOME = "freight_home_preview";

// A side

FreightLoadingGrid::FreightLoadingGrid(FreightLoading& page, bool cargo) : _page(page), _is_cargo(cargo) {
    warm_grid = !cargo;
}

Value FreightLoadingGrid::drag_payload(Point from) {
    Value payload = IllustratedGrid::drag_payload(from);
    if (payload.is_nothing()) return payload;
    payload.set("type", _is_cargo ? "freight_cargo" : "freight_pack");
    payload.set("source", _page._game.state.item(payload["uid"].whole())["inventory"]);
    return payload;
}

IllustratedGrid::Judgement FreightLoadingGrid::judge(Cell pointed, const Value& payload) const {
    const Cell cell = landing(pointed, payload);
    const bool fits = _page._step(_is_cargo, payload, cell).error.empty();
    const Value& item = _page._game.state.item(payload["uid"].whole());
    // At home it goes wherever there is room for it.
    const Rect place = _is_cargo ? area(cell, ItemCatalog::item_footprint(item)) : area({0, 0}, dimensions());
    return {place, fits, fits};
}

void FreightLoadingGrid::drop(Point at, const Value& payload) {
    invalidate_drag_preview();
    const Cell cell = landing(cell_at(at), payload);
    later([this, payload, cell] { _page._carry(_is_cargo, payload, cell); });
}

// The page

FreightLoading::FreightLoading(Main& game, Int call, Load load, std::function<void(const std::string&)> say)
    : Column(7.f, "FreightLoadingView"),
      _game(game),
      _call(call),
      _load(std::move(load)),
      _say(std::move(say)) {
    down = Fit::expand();
    _state = &ExpeditionTheme::add_text(*this, "", 16);
    _state->name = "FreightPackingRisk";
    _above = &_add_grid("FreightHomeGrid", false);
    _add_targets();
    _below = &_add_grid("FreightCargoGrid", true);
    _sum = &ExpeditionTheme::add_text(*this, "", 15, ExpeditionTheme::GOLD);
    _sum->name = "FreightLoadingSummary";
    refresh();
}

FreightLoadingGrid& FreightLoading::_add_grid(const char* name, bool cargo) {
    auto& list = add<GoodsScroll>(std::string(name) + "Scroll", LEAST_LIST);
    list.down = Fit::expand(cargo ? 1 : 1.15f);  // a bag of five rows is seen whole
    auto& grid = list.add_grid<FreightLoadingGrid>(*this, cargo);
    grid.name = name;
    on(grid.cell_selected, [this, &grid](Cell cell) {
        if (const Int uid = grid.item_at(cell)) _tell_of(uid);
    });
    return grid;
}

void FreightLoading::_add_targets() {
    auto& row = add<Row>(8.f, "FreightCargoControls");
    for (const std::string& grid : Carried::inventories(_game.state, _load.bag, _load.vehicle)) {
        auto& target =
            row.add<Button>(Carried::inventory_name(_game.state, grid), "LoadInto_" + grid, [this, grid] {
                _load.inventory = grid;
                refresh();
            });
        target.across = Fit::expand();
        _targets.push_back(&target);
    }
    if (_targets.empty())
        ExpeditionTheme::add_text(
            row, Carried::inventory_name(_game.state, Vehicles::cargo_id("freight_truck")), 16);
}

// What he sees

bool FreightLoading::_may_go(const Value& item) const {
    const GameState& state = _game.state;
    if (!item["inner"].text().empty() || item["state"].has("factory_hold") ||
        Carried::is_protected(state, item))
        return false;
    if (_call > 0 && !accepts(item, demand(state, _call))) return false;
    if (_call == 0 && !FreightDemandLimits::find(ItemCatalog::get_definition(item["kind"]).category))
        return false;
    const std::string &where = item["inventory"], &target = _below->drag_inventory();
    if (where == target) return false;
    const std::vector<std::string> carried = Carried::inventories(state, _load.bag, _load.vehicle);
    return std::ranges::find(carried, where) != carried.end() ||
           StorageRules::shop_accessible(state, item["uid"].whole());
}

std::vector<Value> FreightLoading::_goods() const {
    std::vector<Value> goods;
    for (const auto& [uid, item] : _game.state.items().dict())
        if (_may_go(item)) goods.push_back(item);
    std::ranges::sort(goods, {}, [](const Value& item) { return item["uid"].whole(); });
    return goods;
}

namespace {

// Things side by side, each on the first free place, in as many rows as they need.
class Shelf {
public:
    explicit Shelf(Int rows) : _taken(static_cast<std::size_t>(rows)) {}
    bool keep(Cell cell, Cell shape) { return _take(cell.y, shape.y, _columns(shape) << cell.x); }
    Cell put(Cell shape) {
        for (Int row = _first;; ++row) {
            for (Int column = 0; column + shape.x <= HOME_COLUMNS; ++column)
                if (_take(row, shape.y, _columns(shape) << column)) return {column, row};
        }
    }
    Int rows() const { return std::ssize(_taken); }

private:
    static unsigned _columns(Cell shape) { return (1u << static_cast<unsigned>(shape.x)) - 1; }
    bool _take(Int row, Int height, unsigned mask) {
        if (std::ssize(_taken) < row + height) _taken.resize(static_cast<std::size_t>(row + height));
        const auto begin = _taken.begin() + row;
        if (std::any_of(begin, begin + height, [&](unsigned taken) { return taken & mask; })) return false;
        std::for_each(begin, begin + height, [&](unsigned& taken) { taken |= mask; });
        while (_first < std::ssize(_taken) &&
               _taken[static_cast<std::size_t>(_first)] == (1u << HOME_COLUMNS) - 1)
            ++_first;
        return true;
    }
    std::vector<unsigned> _taken;
    Int _first = 0;  // rows before it are full
};

}  // namespace

// Nothing moves under the finger: what was there keeps its place, and what comes back finds a free one.
void FreightLoading::_show_goods(float edge) {
    Shelf shelf(_rows);
    const std::vector<Value> goods = _goods();
    Dict laid;
    const auto lay = [&](Value item, Cell cell) {
        item.set("inventory", HOME);
        item.set("x", cell.x);
        item.set("y", cell.y);
        laid.set(item["uid"], item);
    };
    for (const Value& item : goods) {
        const Value& before = _home.item(item["uid"].whole());
        if (before.is_nothing()) continue;
        const Cell cell(before["x"].whole(), before["y"].whole());
        if (shelf.keep(cell, ItemCatalog::item_footprint(item))) lay(item, cell);
    }
    for (const Value& item : goods)
        if (!laid.has(item["uid"])) lay(item, shelf.put(ItemCatalog::item_footprint(item)));
    _rows = shelf.rows();
    const Cell size(HOME_COLUMNS, _rows);
    _home.inventories = Dict{{HOME, Dict{{"size", size}, {"kind", "bag"}, {"owner", 0}}}};
    _home.day = _game.state.day;
    _home.set_items(laid);
    _above->open_inventory(_home, HOME, this);
    _above->set_least_size(size * edge);
}

void FreightLoading::_show_cargo(float edge) {
    _below->open_inventory(
        _game.state, _load.inventory.empty() ? Vehicles::cargo_id("freight_truck") : _load.inventory, this);
    _below->set_least_size(_below->dimensions() * edge);
}

void FreightLoading::_tell_of(Int uid) const {
    const Value& item = _game.state.item(uid);
    std::string text = format_text("%s ×%d", LivingResources::display_name(item), item["quantity"]);
    if (_call > 0) {
        const Value call = demand(_game.state, _call);
        text += accepts(item, call) ? format_text(" · 对方每份出%d", unit_price(item, call)) : " · 对方不收";
    } else if (item["inventory"] != _below->drag_inventory()) {
        text += " · 按住，拖进货箱";
    }
    _say(text);
}

std::string FreightLoading::_income() const {
    if (_call == 0) return "";
    const std::vector<Value> goods = Carried::goods(_game.state, _load.bag, _load.vehicle);
    return format_text(" · 参考收入%d", income(goods, demand(_game.state, _call)));
}

std::string FreightLoading::_facts() const {
    const GameState& state = _game.state;
    if (_call > 0) {
        const Value call = demand(state, _call);
        return format_text("%s · %s · %s", level_of(call).name, multiplier_label(call), demand_label(call));
    }
    const Cell size = Vehicles::cargo_size(state, "freight_truck");
    return format_text("货箱%d×%d · 耐久%d/100", size.x, size.y, data(state).get("condition", 100));
}

void FreightLoading::refresh() {
    const float edge = std::min(GREATEST_CELL, std::floor(GRID_WIDTH / static_cast<float>(HOME_COLUMNS)));
    _show_cargo(edge);
    _show_goods(edge);
    for (Button* target : _targets)
        ExpeditionTheme::tile(*target, target->name == "LoadInto_" + _load.inventory);
    _state->set_text(_facts());
    _sum->set_text(
        format_text("可配货%d件 · 已装%d件", std::ssize(_above->entries()), std::ssize(_below->entries())) +
        _income());
}

// What he does

FreightLoading::Step FreightLoading::_step(bool to_cargo, const Value& payload, Cell cell) const {
    const GameState& state = _game.state;
    const Int uid = payload["uid"].whole();
    if (!_game.can_act()) return {"请先处理当前操作或存档提示。"};
    if (!is_one_of(payload["type"], {"freight_pack", "freight_cargo"})) return {"这里不是这件货物的目标。"};
    if (state.item(uid)["inventory"] != payload["source"]) return {"货物来源已变化，请重新拖动。"};
    const Dict plan = to_cargo ? pack_preview(state, _call, uid, cell, _load)
                               : unpack_preview(state, uid, _load.bag, _load.vehicle);
    return {plan["error"], to_cargo ? "freight_pack_at" : "freight_unpack_one", plan};
}

// Judged once more: something may have happened since he let go of it.
void FreightLoading::_carry(bool to_cargo, const Value& payload, Cell cell) {
    const Step step = _step(to_cargo, payload, cell);
    std::string refusal = step.error;
    if (refusal.empty()) refusal = _game.act(step.name, step.plan);
    if (!refusal.empty())
        _say(refusal);
    else if (_call > 0)
        _tell_of(payload["uid"].whole());
    refresh();
}

void FreightLoading::drag_finished(const std::string& error) {
    if (!error.empty()) _say(error);
}
